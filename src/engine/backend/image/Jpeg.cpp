#include <cstdio>  // before jpeglib.h, which needs it

#include <jpeglib.h>

#include <csetjmp>

#include "engine/backend/image/Decode.h"

namespace engine::image {
namespace {

struct Faults : jpeg_error_mgr {
  std::jmp_buf back;
};

void fail(j_common_ptr jpeg) { std::longjmp(static_cast<Faults*>(jpeg->err)->back, 1); }

// A small progressive file with thousands of scans of a huge picture would take very long to decode.
constexpr int kMostScans = 100;
void watchScans(j_common_ptr jpeg) {
  if (jpeg->is_decompressor && reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number > kMostScans)
    fail(jpeg);
}

// The smallest of the sizes that libjpeg can decode to, eighths of its own, that covers the place.
unsigned eighthsFor(const jpeg_decompress_struct& jpeg, Size place) {
  unsigned eighths = 1;
  while (eighths < 8 && (static_cast<float>(jpeg.image_width * eighths) < place.width * 8 ||
                         static_cast<float>(jpeg.image_height * eighths) < place.height * 8))
    ++eighths;
  return eighths;
}

bool read(jpeg_decompress_struct& jpeg, Faults& faults, Bytes file, Size place, Pixels& pixels) {
  if (setjmp(faults.back)) return false;
  jpeg_create_decompress(&jpeg);
  jpeg_progress_mgr progress{};
  progress.progress_monitor = watchScans;
  jpeg.progress = &progress;
  jpeg.mem->max_memory_to_use = 512 << 20;
  jpeg_mem_src(&jpeg, file.data(), file.size());
  jpeg_read_header(&jpeg, TRUE);
  if (!fits(jpeg.image_width, jpeg.image_height)) return false;
  // 64 pixels take at least one bit: a small file can't claim a huge picture.
  if (file.size() * 512 < size_t{jpeg.image_width} * jpeg.image_height) return false;
  pixels.bitsPerPixel = 8 * jpeg.num_components;
  const bool inks = jpeg.jpeg_color_space == JCS_CMYK || jpeg.jpeg_color_space == JCS_YCCK;
  jpeg.out_color_space = inks ? JCS_CMYK : JCS_EXT_RGBA;
  jpeg.scale_num = eighthsFor(jpeg, place);
  jpeg.scale_denom = 8;
  jpeg_start_decompress(&jpeg);
  pixels.width = static_cast<int>(jpeg.output_width);
  pixels.height = static_cast<int>(jpeg.output_height);
  const size_t stride = static_cast<size_t>(pixels.width) * 4;
  pixels.rgba.reserve(stride * pixels.height);
  for (int y = 0; y < pixels.height; ++y) {
    pixels.rgba.resize(stride * (y + 1));
    JSAMPROW row = pixels.rgba.data() + stride * y;
    if (jpeg_read_scanlines(&jpeg, &row, 1) != 1) return false;
    if (!inks) continue;
    for (uint8_t* p = row; p != row + stride; p += 4) {  // CMYK files store inverted values
      for (int i = 0; i < 3; ++i) p[i] = static_cast<uint8_t>(p[i] * p[3] / 255);
      p[3] = 255;
    }
  }
  return true;
}

}  // namespace

std::optional<Pixels> decodeJpeg(Bytes file, Size place) {
  Pixels pixels;
  Faults faults{};
  jpeg_decompress_struct jpeg{};
  jpeg.err = jpeg_std_error(&faults);
  faults.error_exit = fail;
  faults.emit_message = [](j_common_ptr, int) {};  // what is damaged or missing becomes gray
  const bool good = read(jpeg, faults, file, place, pixels);
  jpeg_destroy_decompress(&jpeg);
  if (!good) return std::nullopt;
  return pixels;
}

}  // namespace engine::image
