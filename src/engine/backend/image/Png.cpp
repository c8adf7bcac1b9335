/*
 * Converts between PNG files in memory and RGBA pixels through libpng. Errors there end in `fail`,
 * which jumps back to the setjmp at the top of `read` or `write`, and these then return false. The
 * functions that call them own the buffers and the libpng structures and release them on both
 * paths.
 */
#include <png.h>

#include <csetjmp>
#include <cstring>

#include "engine/backend/image/Decode.h"

namespace engine::image {
namespace {

// The part of the file that libpng hasn't read yet; it shrinks from the front.
struct Source {
  Bytes rest;
};

void readBytes(png_structp png, png_bytep to, size_t count) {
  auto* source = static_cast<Source*>(png_get_io_ptr(png));
  // png_error doesn't return, so the copy below never reads past the end.
  if (count > source->rest.size()) png_error(png, "cut off");
  std::memcpy(to, source->rest.data(), count);
  source->rest = source->rest.subspan(count);
}

// libpng requires that an error handler doesn't return.
void fail(png_structp png, png_const_charp) { std::longjmp(png_jmpbuf(png), 1); }
void ignore(png_structp, png_const_charp) {}

// Objects with destructors live in the caller, because longjmp calls no destructors.
bool read(png_structp png, png_infop info, Pixels& pixels) {
  if (setjmp(png_jmpbuf(png))) return false;
  png_set_user_limits(png, kMaxPictureSide, kMaxPictureSide);
  png_set_chunk_malloc_max(png, 8 << 20);
  png_read_info(png, info);
  const int width = static_cast<int>(png_get_image_width(png, info));
  const int height = static_cast<int>(png_get_image_height(png, info));
  const int kind = png_get_color_type(png, info);
  const bool transparent = png_get_valid(png, info, PNG_INFO_tRNS);
  pixels.width = width;
  pixels.height = height;
  // Taken from the file's own format, before the conversions below give every picture an alpha
  // channel.
  pixels.alpha = (kind & PNG_COLOR_MASK_ALPHA) || transparent;
  pixels.bitsPerPixel = png_get_bit_depth(png, info) * png_get_channels(png, info);

  // Keeps a small file from requesting a lot of memory.
  const size_t rest = static_cast<Source*>(png_get_io_ptr(png))->rest.size();
  // All the pixels must come from what is left after the header, so this bounds them before the
  // buffer is allocated.
  if (!canHold(rest, int64_t{width} * height * pixels.bitsPerPixel / 8)) return false;

  // These conversions bring every kind to 8-bit RGBA: palettes, low depths and tRNS are expanded,
  // 16 bits cut to 8, gray spread to three channels, and 255 added where there is no alpha.
  png_set_expand(png);
  png_set_strip_16(png);
  if (!(kind & PNG_COLOR_MASK_COLOR)) png_set_gray_to_rgb(png);
  png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
  // Must come before png_read_update_info. An interlaced file takes 7 passes, others 1.
  const int passes = png_set_interlace_handling(png);
  png_read_update_info(png, info);
  const size_t stride = static_cast<size_t>(width) * 4;
  // The rows are written straight into the buffer, so a different row size would overrun it.
  if (png_get_rowbytes(png, info) != stride) return false;

  pixels.rgba.resize(stride * height);
  // Each pass adds pixels to the rows of the earlier ones, so all passes need the same buffer.
  for (int pass = 0; pass < passes; ++pass)
    for (int y = 0; y < height; ++y) png_read_row(png, pixels.rgba.data() + stride * y, nullptr);
  return true;
}

void append(png_structp png, png_bytep bytes, size_t count) {
  auto& file = *static_cast<std::vector<uint8_t>*>(png_get_io_ptr(png));
  file.insert(file.end(), bytes, bytes + count);
}

// Expects width * height * 4 bytes in `rgba`; the rows are read without a check.
bool write(png_structp png, png_infop info, const Pixels& pixels) {
  if (setjmp(png_jmpbuf(png))) return false;
  // A low level of zlib, which favors speed over size.
  png_set_compression_level(png, 3);
  png_set_IHDR(png, info, pixels.width, pixels.height, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
               PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  png_write_info(png, info);
  for (int y = 0; y < pixels.height; ++y)
    png_write_row(png, pixels.rgba.data() + static_cast<size_t>(y) * pixels.width * 4);
  png_write_end(png, nullptr);
  return true;
}

}  // namespace

std::optional<Pixels> decodePng(Bytes file) {
  Source source{file};
  Pixels pixels;
  png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, fail, ignore);
  png_infop info = png ? png_create_info_struct(png) : nullptr;
  bool good = false;
  if (info) {
    png_set_read_fn(png, &source, readBytes);
    good = read(png, info, pixels);
  }
  // Also right when creation failed, as libpng accepts null here.
  png_destroy_read_struct(&png, &info, nullptr);
  if (!good) return std::nullopt;
  return pixels;
}

std::vector<uint8_t> encodePng(const Pixels& pixels) {
  std::vector<uint8_t> file;
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, fail, ignore);
  png_infop info = png ? png_create_info_struct(png) : nullptr;
  if (info) {
    png_set_write_fn(png, &file, append, [](png_structp) {});
    // Drops a half-written file, so an empty result means failure.
    if (!write(png, info, pixels)) file.clear();
  }
  png_destroy_write_struct(&png, &info);
  return file;
}

}  // namespace engine::image
