#include "platform/pictures/picture_file.h"

#include <png.h>

#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>  // needs what <cstdio> declares

namespace {

constexpr int mostScans = 50;  // of a JPEG: ten are usual, and thousands take minutes

Bitmap decodePng(std::string_view file, unsigned most) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  Bitmap picture;
  if (png_image_begin_read_from_memory(&png, file.data(), file.size()) && png.width <= most && png.height <= most) {
    png.format = PNG_FORMAT_RGBA;
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // as all others that don't say how bright they are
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

bool readJpeg(std::string_view file, unsigned most, Jpeg& jpeg, Bitmap& picture) {
  if (setjmp(jpeg.failed)) return false;
  jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
  jpeg_read_header(&jpeg, TRUE);
  if (jpeg.image_width > most || jpeg.image_height > most) return false;
  picture = Bitmap(static_cast<int>(jpeg.image_width), static_cast<int>(jpeg.image_height));
  jpeg.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&jpeg);
  while (jpeg.output_scanline < jpeg.output_height) {
    auto* row = reinterpret_cast<JSAMPROW>(picture.row(static_cast<int>(jpeg.output_scanline)));
    jpeg_read_scanlines(&jpeg, &row, 1);
  }
  return true;
}

Bitmap decodeJpeg(std::string_view file, unsigned most) {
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
  const bool read = readJpeg(file, most, jpeg, picture);
  jpeg_destroy_decompress(&jpeg);
  return read ? picture : Bitmap();
}

}  // namespace

Bitmap decodePicture(std::string_view file, unsigned most) {
  return file.starts_with("\x89PNG") ? decodePng(file, most) : decodeJpeg(file, most);
}
