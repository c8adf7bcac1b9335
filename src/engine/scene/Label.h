#pragma once
#include "engine/picture/Lettering.h"
#include "engine/scene/Widget.h"

namespace engine {

// A text. Any bytes are legal, and missing glyphs come from fallback fonts, so a label never fails. Its width
// is the sum of the advances, leading and trailing blanks included. A row has the font's height, and an empty
// label is one row high. Rows wrap at blanks, and longer words between letters. Sizes are correct at once and
// never depend on the window. `TextStyle` is in picture/Font.h.
class Label : public Widget {
 public:
  static Label* create(const std::string& text, const TextStyle& = {});
  bool init(const std::string& text = "", const TextStyle& = {});
  void setText(const std::string&);  // the same again costs nothing
  const std::string& text() const { return m_text; }
  bool setStyle(const TextStyle&);  // false: the font is missing and a fallback is used
  const TextStyle& style() const { return m_lettering.style; }
  // Its size; rows wrap at the width (0: as much as the text needs).
  void setArea(Size, Align across = Align::Start, Align down = Align::Start);
  void setShrink(bool);       // smaller letters until the text fits the area; never larger ones
  void shrinkToWidth(float);  // smaller letters instead of a wider text; never wraps. 0: no limit
  Size textSize() const;      // of the text itself, whatever the area
  int rows() const;

  Size size() const override;
  void setSize(Size) override;  // the area, aligned as before
  void draw(Painter&, const Transform&) override;

 protected:
  void drawShaded(Painter&, const Transform&, Color4B shade);

 private:
  void arrange() const;

  std::string m_text;
  Size m_area;
  Align m_across = Align::Start, m_down = Align::Start;
  float m_maxWidth = 0;
  bool m_shrinks = false;
  // Derived from the above, on demand.
  mutable bool m_arranged = false;
  mutable Size m_textSize;
  mutable int m_rows = 1;
  mutable Lettering m_lettering;
};

}  // namespace engine
