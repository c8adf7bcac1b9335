/*
 * Opens a scalable font through FreeType, from a path or from memory, and turns its glyphs into
 * coverage bitmaps. Both `open` functions end in `take`, which rejects unusable fonts and sets the
 * metrics as fractions of the em. Callers map a letter to a glyph index, then pass that to
 * `advance` and `shape`. `shape` changes the size and glyph slot of the shared FreeType face, so
 * calls on one `Face` must not overlap.
 */
#include "engine/backend/type/Face.h"

#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

// Fonts that claim Vietnamese letters and draw them wrong.
constexpr const char* kBrokenVietnameseFonts[] = {"WenQuanYi"};

// Beyond ASCII this covers the accented ranges and the combining marks up to 0x36F; Vietnamese
// needs both blocks, as with ư (0x1B0) and ữ (0x1EEF).
bool isLatin(char32_t letter) {
  return (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z') ||
         (letter >= 0xC0 && letter < 0x370) || (letter >= 0x1E00 && letter < 0x1F00);
}

}  // namespace

std::unique_ptr<Face> Face::open(FT_Library library, const std::string& path) {
  std::unique_ptr<Face> face(new Face);
  if (FT_New_Face(library, path.c_str(), 0, &face->m_face)) return nullptr;
  return take(std::move(face), library);
}

std::unique_ptr<Face> Face::open(FT_Library library, std::vector<uint8_t> file) {
  std::unique_ptr<Face> face(new Face);
  // FreeType reads from this buffer for as long as the face is open, so the face keeps it.
  face->m_file = std::move(file);
  if (FT_New_Memory_Face(library, face->m_file.data(), static_cast<FT_Long>(face->m_file.size()), 0,
                         &face->m_face))
    return nullptr;
  return take(std::move(face), library);
}

std::unique_ptr<Face> Face::take(std::unique_ptr<Face> face, FT_Library library) {
  const FT_Face ft = face->m_face;
  // `units_per_EM` is a divisor here and in `advance`. On each early return the destructor frees
  // what was already made.
  if (!FT_IS_SCALABLE(ft) || !ft->charmap || ft->units_per_EM == 0) return nullptr;
  if (FT_Stroker_New(library, &face->m_stroker)) return nullptr;
  const float em = ft->units_per_EM;
  face->m_ascent = ft->ascender / em;
  // The descender is usually negative: with 1000 units, ascender 800, descender -200 and height
  // 900, the result is 1.0.
  face->m_height = std::max<float>(ft->height, ft->ascender - ft->descender) / em;
  if (!(face->m_height > 0.5f && face->m_height < 4)) {  // invalid metrics
    face->m_ascent = 0.93f;
    face->m_height = 1.17f;
  }
  for (const char* broken : kBrokenVietnameseFonts)
    if (ft->family_name && std::strstr(ft->family_name, broken)) face->m_drawsVietnamese = false;
  // The array includes the literal's terminating zero, which `letter &&` skips.
  for (const char32_t letter : U"ăđơưệữ")
    if (letter && !FT_Get_Char_Index(ft, letter)) face->m_drawsVietnamese = false;
  return face;
}

// The body runs before the members are destroyed, so the font's bytes outlive the FreeType face.
Face::~Face() {
  if (m_stroker) FT_Stroker_Done(m_stroker);
  if (m_face) FT_Done_Face(m_face);
}

// A font without Vietnamese supplies no Latin letters at all, so that no word is drawn in two fonts.
uint32_t Face::index(char32_t letter) const {
  // Index 0 is FreeType's answer for a missing glyph.
  if (!m_drawsVietnamese && isLatin(letter)) return 0;
  return FT_Get_Char_Index(m_face, letter);
}

float Face::advance(uint32_t index) const {
  FT_Fixed units = 0;
  // Unscaled units make the result independent of the size last set by `shape`: 1024 units of 2048
  // give 0.5 em.
  if (FT_Get_Advance(m_face, index, FT_LOAD_NO_SCALE, &units)) return 0;
  return std::clamp(static_cast<float>(units) / m_face->units_per_EM, 0.f, 10.f);
}

Coverage Face::shape(uint32_t index, float size, float fraction, float outline) {
  if (size != m_size) {
    // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel: size 12.5 becomes
    // 800.
    if (FT_Set_Char_Size(m_face, 0, std::lround(size * 64), 72, 72)) return {};
    m_size = size;
  }
  // Hinting would flatten small accents.
  if (FT_Load_Glyph(m_face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
  if (m_face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
  // Shifts the outline by part of a pixel before it is rasterised; 0.25 becomes 16 units.
  FT_Outline_Translate(&m_face->glyph->outline, std::lround(fraction * 64), 0);
  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(m_face->glyph, &glyph)) return {};
  if (outline > 0) {
    FT_Stroker_Set(m_stroker, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                   0);
    // Replaces the glyph with its outside border, so the letter is filled and grows by `outline`
    // all round.
    FT_Glyph_StrokeBorder(&glyph, m_stroker, false, true);
  }
  Coverage shape;
  // On success the bitmap replaces the glyph, on failure the old one stays; either way one
  // `FT_Done_Glyph` frees it.
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
    const auto* picture = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& bitmap = picture->bitmap;
    shape = {picture->left, picture->top, static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {}};
    shape.cover.resize(static_cast<size_t>(bitmap.width) * bitmap.rows);
    // Rows in FreeType's bitmap can be padded, so they are copied singly into a buffer without
    // gaps.
    for (unsigned row = 0; row < bitmap.rows; ++row)
      std::memcpy(&shape.cover[static_cast<size_t>(row) * bitmap.width],
                  bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap.pitch, bitmap.width);
  }
  FT_Done_Glyph(glyph);
  return shape;
}

}  // namespace engine
