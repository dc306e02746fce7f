// A picture from the web, from a server on this machine.
#include "platform/web_picture.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>

#include "platform/sdl/canvas.h"

namespace {

// Gives the same answer to everyone who asks.
class Server {
 public:
  explicit Server(std::string answer) : answer_(std::move(answer)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
    listen(socket_, 4);
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] {
      for (int caller = 0; (caller = accept(socket_, nullptr, nullptr)) >= 0; close(caller)) {
        char asked[4096];
        if (read(caller, asked, sizeof asked) <= 0) continue;
        for (size_t sent = 0; sent < answer_.size();) {
          const ssize_t more = send(caller, answer_.data() + sent, answer_.size() - sent, MSG_NOSIGNAL);
          if (more <= 0) break;
          sent += static_cast<size_t>(more);
        }
      }
    });
  }
  ~Server() {
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
  }
  std::string address() const { return "http://127.0.0.1:" + std::to_string(port_) + "/face"; }

 private:
  std::string answer_;
  int socket_ = socket(AF_INET, SOCK_STREAM, 0);
  int port_ = 0;
  std::thread thread_;
};

std::string png(int width, int height) {
  const std::filesystem::path file = std::filesystem::temp_directory_path() / "riftbanner-web-picture.png";
  SdlCanvas canvas(width, height);
  canvas.clear({200, 40, 20, 255});
  canvas.savePng(file);
  std::ifstream in(file, std::ios::binary);
  std::string bytes{std::istreambuf_iterator<char>(in), {}};
  std::filesystem::remove(file);
  return bytes;
}

WebPicture::State wait(WebPicture& picture) {
  for (int i = 0; i < 5000 && picture.advance() == WebPicture::State::coming; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return picture.advance();
}

}  // namespace

TEST(WebPicture, Arrives) {
  const Server server("HTTP/1.0 200 OK\r\n\r\n" + png(30, 20));
  WebPicture picture(server.address());
  ASSERT_EQ(wait(picture), WebPicture::State::here);
  EXPECT_EQ(picture.picture.width(), 30);
  EXPECT_EQ(picture.picture.height(), 20);
  EXPECT_EQ(picture.picture.at(29, 19), (Color{200, 40, 20, 255}));
}

TEST(WebPicture, FailsQuietly) {
  const std::string face = png(30, 20), fine = "HTTP/1.0 200 OK\r\n\r\n";
  std::string huge = face;
  huge[17] = 1;  // tells a width of 65566
  const std::pair<const char*, std::string> cases[] = {
      {"not found", "HTTP/1.0 404 No\r\n\r\n" + face},
      {"no picture", fine + "<html>"},
      {"damaged", fine + face.substr(0, face.size() / 2)},
      {"far too wide", fine + huge},
      {"far too long", fine + face + std::string(5 << 20, ' ')},
      {"sent on to a file", "HTTP/1.0 302 There\r\nLocation: file:///etc/hostname\r\n\r\n"},
  };
  for (const auto& [what, answer] : cases) {
    const Server server(answer);
    WebPicture picture(server.address());
    EXPECT_EQ(wait(picture), WebPicture::State::failed) << what;
  }
  for (const char* address : {"", "file:///etc/hostname", "http://127.0.0.1:1/", "no address"}) {
    WebPicture picture(address);
    EXPECT_EQ(wait(picture), WebPicture::State::failed) << address;
  }
}

TEST(WebPicture, IsGivenUpAtOnce) {
  const Server server("");
  const auto begun = std::chrono::steady_clock::now();
  {
    WebPicture picture(server.address());
    picture.advance();
  }
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::milliseconds(200));
}
