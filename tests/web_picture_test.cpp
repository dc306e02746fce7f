// A picture from the web, from a server on this machine.
#include "platform/web/web_picture.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <thread>
#include <vector>

#include <jpeglib.h>  // needs what <cstdio> declares

#include "tests/patience.h"
#include "tests/web_server.h"

namespace {

WebPicture::State wait(WebPicture& picture) {
  comes([&] { return picture.advance() != WebPicture::State::coming; });
  return picture.advance();
}

// A grey picture that sharpens from scan to scan; the last one comes several times.
std::string jpeg(unsigned side, int lastScans = 1) {
  jpeg_compress_struct out{};
  jpeg_error_mgr errors;
  out.err = jpeg_std_error(&errors);
  jpeg_create_compress(&out);
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  jpeg_mem_dest(&out, &bytes, &size);
  out.image_width = out.image_height = side;
  out.input_components = 1;
  out.in_color_space = JCS_GRAYSCALE;
  jpeg_set_defaults(&out);
  jpeg_simple_progression(&out);
  jpeg_start_compress(&out, TRUE);
  std::vector<unsigned char> grey(side, 100);
  for (JSAMPROW row = grey.data(); out.next_scanline < side;) jpeg_write_scanlines(&out, &row, 1);
  jpeg_finish_compress(&out);
  jpeg_destroy_compress(&out);
  std::string file(reinterpret_cast<char*>(bytes), size);
  std::free(bytes);
  const size_t last = file.rfind("\xff\xda");
  const std::string scan = file.substr(last, file.size() - 2 - last);
  for (int i = 1; i < lastScans; ++i) file.insert(last, scan);
  return file;
}

}  // namespace

TEST(WebPicture, Arrives) {
  const WebServer server("HTTP/1.0 200 OK\r\n\r\n" + png(30, 20));
  WebPicture picture(server.address());
  ASSERT_EQ(wait(picture), WebPicture::State::here);
  EXPECT_EQ(picture.picture.width(), 30);
  EXPECT_EQ(picture.picture.height(), 20);
  EXPECT_EQ(picture.picture.at(29, 19), (Color{200, 40, 20, 255}));

  const WebServer other("HTTP/1.0 200 OK\r\n\r\n" + jpeg(33));
  WebPicture grey(other.address());
  ASSERT_EQ(wait(grey), WebPicture::State::here);
  EXPECT_EQ(grey.picture.width(), 33);
  EXPECT_EQ(grey.picture.at(32, 32), (Color{100, 100, 100, 255}));
}

TEST(WebPicture, FailsQuietly) {
  const std::string face = png(30, 20), fine = "HTTP/1.0 200 OK\r\n\r\n";
  std::string huge = face;
  huge[17] = 1;  // tells a width of 65566
  // A size that is no size: within a mark that fills, so that only the decoder knows the one that counts.
  std::string twoSizes = jpeg(3000);
  twoSizes.insert(2, std::string("\xff\xff\xfe\0\x0b\xff\xc0\0\x0b\x08\0\x08\0\x08", 14));
  const std::pair<const char*, std::string> cases[] = {
      {"not found", "HTTP/1.0 404 No\r\n\r\n" + face},
      {"no picture", fine + "<html>"},
      {"damaged", fine + face.substr(0, face.size() / 2)},
      {"far too wide", fine + huge},
      {"a drawing behind a PNG's first bytes", fine + face.substr(0, 24) + "<svg width='27000' height='27000'/>"},
      {"a second size", fine + twoSizes},
      {"far too many scans", fine + jpeg(16, 2000)},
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
  for (const std::string& answer : {std::string(), "HTTP/1.0 200 OK\r\n\r\n" + jpeg(2048, 40)}) {
    const WebServer server(answer);
    const auto atOnce = [&server] {
      auto picture = std::make_unique<WebPicture>(server.address());
      for (int i = 0; i < 50; ++i) {  // the second one is being decoded by then
        picture->advance();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
      }
      const auto begun = std::chrono::steady_clock::now();
      picture.reset();
      return std::chrono::steady_clock::now() - begun < std::chrono::milliseconds(100);
    };
    EXPECT_TRUE(atOnce() || atOnce() || atOnce()) << "a busy machine may stop this program in between, once";
  }
}
