#include "platform/pictures/picture_file.h"

#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>  // needs what <cstdio> declares

namespace {

constexpr int mostScans = 50;  // of a JPEG: ten are usual, and thousands take minutes

// Row by row, since png_image_finish_read muddles the rows of an interlaced file of 16 bits.
bool readPng(std::string_view file, unsigned most, png_struct* png, png_info* info, Bitmap& picture) {
  if (setjmp(png_jmpbuf(png))) return false;
  png_set_read_fn(png, &file, [](png_struct* read, png_byte* to, size_t size) {
    auto& rest = *static_cast<std::string_view*>(png_get_io_ptr(read));
    if (size > rest.size()) png_error(read, "cut off");
    std::copy_n(rest.data(), size, to);
    rest.remove_prefix(size);
  });
  png_set_user_limits(png, most, most);
  png_set_keep_unknown_chunks(png, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);  // texts and the like, which may be endless
  png_read_info(png, info);
  picture = Bitmap(static_cast<int>(png_get_image_width(png, info)), static_cast<int>(png_get_image_height(png, info)));
  png_set_expand(png);
  png_set_scale_16(png);
  png_set_gray_to_rgb(png);
  png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
  for (int passes = png_set_interlace_handling(png); passes > 0; --passes)
    for (int y = 0; y < picture.height(); ++y) png_read_row(png, reinterpret_cast<png_byte*>(picture.row(y)), nullptr);
  return true;
}

Bitmap decodePng(std::string_view file, unsigned most) {
  png_struct* png = png_create_read_struct(
      PNG_LIBPNG_VER_STRING, nullptr, [](png_struct* read, const char*) { png_longjmp(read, 1); },
      [](png_struct*, const char*) {});
  png_info* info = png_create_info_struct(png);
  Bitmap picture;
  if (!info || !readPng(file, most, png, info, picture)) picture = {};
  png_destroy_read_struct(&png, &info, nullptr);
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
  if (!readJpeg(file, most, jpeg, picture)) picture = {};
  jpeg_destroy_decompress(&jpeg);
  return picture;
}

}  // namespace

Bitmap decodePicture(std::string_view file, unsigned most) {
  return file.starts_with("\x89PNG") ? decodePng(file, most) : decodeJpeg(file, most);
}
