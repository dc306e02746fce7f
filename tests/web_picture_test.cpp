// A picture from the web, from a server on this machine.
#include "platform/web_picture.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "tests/web_server.h"

namespace {

WebPicture::State wait(WebPicture& picture) {
  for (int i = 0; i < 5000 && picture.advance() == WebPicture::State::coming; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return picture.advance();
}

}  // namespace

TEST(WebPicture, Arrives) {
  const WebServer server("HTTP/1.0 200 OK\r\n\r\n" + png(30, 20));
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
    const WebServer server(answer);
    WebPicture picture(server.address());
    EXPECT_EQ(wait(picture), WebPicture::State::failed) << what;
  }
  for (const char* address : {"", "file:///etc/hostname", "http://127.0.0.1:1/", "no address"}) {
    WebPicture picture(address);
    EXPECT_EQ(wait(picture), WebPicture::State::failed) << address;
  }
}

TEST(WebPicture, IsGivenUpAtOnce) {
  const WebServer server("");
  const auto begun = std::chrono::steady_clock::now();
  {
    WebPicture picture(server.address());
    picture.advance();
  }
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::milliseconds(200));
}
