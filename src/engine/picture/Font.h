#pragma once
// Glyph metrics and pictures. Metrics are for size 1 and never depend on the screen.
#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/picture/Picture.h"

namespace engine {

enum class Align { Start, Center, End };  // left or top, middle, right or bottom

struct TextStyle {
  float size = 16;
  Color3B color = {};
  float outline = 0;
  Color4B outlineColor{0, 0, 0};
  std::string font = {};  // a font file or a ".fnt" sheet, which is scaled and tinted; "": app().font
  bool underline = false;
  uint8_t opacity = 255;
  bool operator==(const TextStyle&) const = default;
};

// A letter's picture, in real pixels.
struct Glyph {
  Texture* texture = nullptr;  // null: nothing to draw
  Rect pixels;                 // in the texture, from its top left
  Rect place;                  // from the pen, which stands on the baseline; y up
  float margin = 0;            // clear pixels around it, for when it is drawn turned or at another size
};

enum class Ink : uint8_t {
  Fill,
  Outline,  // the letter and its border as one shape
  Both      // a white letter on a black border
};

// How a glyph is to be made.
struct Sharpness {
  float size = 16;  // pixels
  float outline = 0;
  float fraction = 0;  // of a pixel that the pen stands to the right of a whole one
  Ink ink = Ink::Fill;
  uint8_t outlineOpacity = 255;  // for Both
};

// A typeface together with its fallback fonts.
class Font {
 public:
  virtual ~Font() = default;
  float height = 1.17f;  // of every row, in font sizes
  float ascent = 0.93f;  // from a row's top to its baseline
  virtual float advance(char32_t letter) = 0;
  virtual float kerning(char32_t, char32_t) { return 0; }  // added between these two
  virtual Glyph glyph(char32_t letter, const Sharpness&) = 0;
};

// All fonts and glyphs, in one store for all texts. Fonts live as long as it does.
class Fonts {
 public:
  virtual ~Fonts() = default;
  virtual Font* find(const std::string& name) = 0;  // null: missing; "": the fallback font
  virtual Glyph solid() = 0;                        // plain white, for lines and boxes
  virtual int generation() const = 0;               // when it changes, earlier glyphs are invalid
};

std::unique_ptr<Fonts> makeFonts();

}  // namespace engine
