// A web server on this machine for tests, and a picture that it can send.
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <thread>

#include "platform/sdl/canvas.h"

// Gives the same answer to everyone who asks.
class WebServer {
 public:
  explicit WebServer(std::string answer) : answer_(std::move(answer)) {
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
  ~WebServer() {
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

inline std::string png(int width, int height) {
  const std::filesystem::path file =
      std::filesystem::temp_directory_path() / ("riftbanner-web-picture-" + std::to_string(getpid()) + ".png");
  SdlCanvas canvas(width, height);
  canvas.clear({200, 40, 20, 255});
  canvas.savePng(file);
  std::ifstream in(file, std::ios::binary);
  std::string bytes{std::istreambuf_iterator<char>(in), {}};
  std::filesystem::remove(file);
  return bytes;
}
