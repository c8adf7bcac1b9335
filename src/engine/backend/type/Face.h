#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_STROKER_H

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// How much of each pixel a shape covers; rows from the top.
struct Coverage {
  int left = 0, top = 0;  // from the pen; top: of the uppermost row above the baseline
  int width = 0, height = 0;
  std::vector<uint8_t> cover;
};

// One font file. Glyphs are identified by their index in it; 0 means missing.
class Face {
 public:
  static std::unique_ptr<Face> open(FT_Library, const std::string& path);
  static std::unique_ptr<Face> open(FT_Library, std::vector<uint8_t> file);
  ~Face();
  Face(const Face&) = delete;
  Face& operator=(const Face&) = delete;

  uint32_t index(char32_t letter) const;
  float advance(uint32_t index) const;  // at size 1
  float ascent() const { return m_ascent; }
  float height() const { return m_height; }
  // In pixels. An outline above 0 gives the letter with its border as one shape.
  Coverage shape(uint32_t index, float size, float fraction, float outline);

 private:
  Face() = default;
  static std::unique_ptr<Face> take(std::unique_ptr<Face>, FT_Library);

  FT_Face m_face = nullptr;
  FT_Stroker m_stroker = nullptr;
  std::vector<uint8_t> m_file;
  float m_ascent = 0, m_height = 0, m_size = 0;
  bool m_drawsVietnamese = true;
};

}  // namespace engine
