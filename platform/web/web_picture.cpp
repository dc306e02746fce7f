#include "platform/web/web_picture.h"

#include <png.h>

#include <csetjmp>
#include <cstdio>
#include <string_view>
#include <thread>

#include <jpeglib.h>  // needs what <cstdio> declares

#include "platform/web/web_request.h"

namespace {

constexpr unsigned mostPixels = 2048;  // across and down
constexpr int mostScans = 50;          // of a JPEG: ten are usual, and thousands take minutes

bool fits(unsigned width, unsigned height) { return width <= mostPixels && height <= mostPixels; }

Bitmap decodePng(std::string_view file) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  Bitmap picture;
  if (png_image_begin_read_from_memory(&png, file.data(), file.size()) && fits(png.width, png.height)) {
    png.format = PNG_FORMAT_RGBA;
    picture = Bitmap(static_cast<int>(png.width), static_cast<int>(png.height));
    if (!png_image_finish_read(&png, nullptr, picture.row(0), 0, nullptr)) picture = {};
  }
  png_image_free(&png);
  return picture;
}

struct Jpeg : jpeg_decompress_struct {
  jpeg_error_mgr errors;
  jpeg_progress_mgr watch;
  std::jmp_buf failed;  // the decoder knows no other way out
};

[[noreturn]] void giveUp(j_common_ptr jpeg) { std::longjmp(reinterpret_cast<Jpeg*>(jpeg)->failed, 1); }

bool readJpeg(std::string_view file, Jpeg& jpeg, Bitmap& picture) {
  if (setjmp(jpeg.failed)) return false;
  jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
  jpeg_read_header(&jpeg, TRUE);
  if (!fits(jpeg.image_width, jpeg.image_height)) return false;
  picture = Bitmap(static_cast<int>(jpeg.image_width), static_cast<int>(jpeg.image_height));
  jpeg.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&jpeg);
  while (jpeg.output_scanline < jpeg.output_height) {
    auto* row = reinterpret_cast<JSAMPROW>(picture.row(static_cast<int>(jpeg.output_scanline)));
    jpeg_read_scanlines(&jpeg, &row, 1);
  }
  return true;
}

Bitmap decodeJpeg(std::string_view file) {
  Jpeg jpeg{};
  jpeg.err = jpeg_std_error(&jpeg.errors);
  jpeg.errors.error_exit = giveUp;
  jpeg.errors.output_message = [](j_common_ptr) {};
  jpeg_create_decompress(&jpeg);
  jpeg.progress = &jpeg.watch;
  jpeg.watch.progress_monitor = [](j_common_ptr read) {
    if (reinterpret_cast<Jpeg*>(read)->input_scan_number > mostScans) giveUp(read);
  };
  Bitmap picture;
  const bool read = readJpeg(file, jpeg, picture);
  jpeg_destroy_decompress(&jpeg);
  return read ? picture : Bitmap();
}

// Empty when it is damaged or far too large.
Bitmap decode(const std::string& file) { return file.starts_with("\x89PNG") ? decodePng(file) : decodeJpeg(file); }

}  // namespace

WebPicture::WebPicture(const std::string& address) : request_(std::make_unique<WebRequest>(address)) {}
WebPicture::~WebPicture() = default;

WebPicture::State WebPicture::advance() {
  if (state_ != State::coming) return state_;
  if (request_) {
    const std::optional<bool> arrived = request_->advance();
    if (!arrived) return state_;
    if (*arrived) {
      // On a thread that nobody waits for, as the end of a std::async would.
      std::packaged_task<Bitmap()> task([file = std::move(request_->body)] { return decode(file); });
      decoding_ = task.get_future();
      std::thread(std::move(task)).detach();
    }
    request_.reset();
    if (!*arrived) state_ = State::failed;
  } else if (decoding_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    picture = decoding_.get();
    state_ = picture.width() > 0 ? State::here : State::failed;
  }
  return state_;
}
