/*
 * Lays out a text in rows and draws it. The setters only store their values and clear m_arranged;
 * arrange() then does the whole layout at the next question about size or rows, or at the next
 * drawing. It breaks the rows at full letter size, finds a scale if the text must shrink, and
 * places each row from the top down. The results are mutable, so const getters can trigger it.
 */
#include "engine/scene/Label.h"

#include <algorithm>

#include "engine/base/App.h"

namespace engine {
namespace {

constexpr float kSmallest = 1;  // the minimum size of shrinking letters, in points

// The free space before the text. It is negative if the text is larger than its area: with -20,
// centered text sticks out by 10 on both sides.
float placed(float space, Align align) {
  if (align == Align::Start) return 0;
  return align == Align::End ? space : space / 2;
}

}  // namespace

Label* Label::create(const std::string& text, const TextStyle& style) { return make<Label>(text, style); }

bool Label::init(const std::string& text, const TextStyle& style) {
  m_text = text;
  // Must come before any layout, since it sets the font that arrange() dereferences.
  setStyle(style);
  return Widget::init();
}

void Label::setText(const std::string& text) {
  if (text == m_text) return;
  m_text = text;
  m_arranged = false;
}

bool Label::setStyle(const TextStyle& style) {
  Font* font = &fontOf(style);
  // Looked up on each call, so that an unchanged style still reports whether its font exists.
  const bool found = app().fonts.find(style.font.empty() ? app().font : style.font);
  if (font == m_lettering.font && style == m_lettering.style) return found;
  m_lettering.font = font;
  m_lettering.style = style;
  m_arranged = false;
  return found;
}

void Label::setArea(Size area, Align across, Align down) {
  if (area == m_area && across == m_across && down == m_down) return;
  m_area = area;
  m_across = across;
  m_down = down;
  m_arranged = false;
}

void Label::setSize(Size size) { setArea(size, m_across, m_down); }

void Label::setShrink(bool on) {
  if (on == m_shrinks) return;
  m_shrinks = on;
  m_arranged = false;
}

void Label::shrinkToWidth(float width) {
  if (width == m_maxWidth) return;
  m_maxWidth = width;
  m_arranged = false;
}

void Label::arrange() const {
  if (m_arranged) return;
  m_arranged = true;
  Font& font = *m_lettering.font;
  const float full = letterSize(m_lettering.style);
  auto& letters = m_lettering.letters = lettersOf(m_text, font, full);

  // Metrics scale with the size, so halving the size is the same as doubling the area.
  Rows rows = breakRows(letters, m_maxWidth > 0 ? 0 : m_area.width);
  float scale = 1;
  // A side of 0 sets no limit. Rows that report a split count as too wide whatever their width,
  // and 0.01 allows for rounding.
  const auto fits = [&] {
    const float high = static_cast<float>(rows.rows.size()) * font.height * full * scale;
    const bool wide = m_area.width > 0 && (rows.split || rows.width * scale > m_area.width + 0.01f);
    return !wide && (m_area.height <= 0 || high <= m_area.height + 0.01f);
  };
  if (m_maxWidth > 0) {
    // The text was broken without a width limit, so one ratio is enough: 300 wide with a limit of
    // 200 gives 2/3.
    if (rows.width > m_maxWidth) scale = m_maxWidth / rows.width;
  } else if (m_shrinks && !fits()) {
    float low = std::min(1.f, kSmallest / full), high = 1;
    const auto at = [&](float tried) {
      scale = tried;
      rows = breakRows(letters, m_area.width / scale);
    };
    // `high` is a scale that doesn't fit, `low` one that does or the smallest allowed. Eight
    // halvings narrow the gap to 1/256 of the first one.
    for (int step = 0; step < 8; ++step) {
      const float middle = (low + high) / 2;
      at(middle);
      (fits() ? low : high) = middle;
    }
    // The last scale tried may not have fitted, so the rows are broken again at `low`; if even the
    // smallest letters are too large, the text overflows.
    at(low);
  }
  m_lettering.size = full * scale;
  if (scale != 1)
    for (Letter& letter : letters) letter.advance *= scale;

  const float rowHeight = font.height * m_lettering.size;
  m_textSize = {rows.width * scale, rowHeight * static_cast<float>(rows.rows.size())};
  const Size own{m_area.width > 0 ? m_area.width : m_textSize.width,
                 m_area.height > 0 ? m_area.height : m_textSize.height};
  // y grows upward, so rows start at the top edge and go down: a text 40 high centered in 100
  // starts at 70.
  float top = own.height - placed(own.height - m_textSize.height, m_down);
  m_lettering.lines.clear();
  for (const Row& row : rows.rows) {
    const float width = row.width * scale;
    const Vec2 pen{placed(own.width - width, m_across), top - font.ascent * m_lettering.size};
    // An empty row gets no line to draw but still takes its height and counts in m_rows.
    if (row.end > row.begin) m_lettering.lines.push_back({row.begin, row.end, pen, width});
    top -= rowHeight;
  }
  m_rows = static_cast<int>(rows.rows.size());
  m_lettering.changed();
}

Size Label::textSize() const {
  arrange();
  return m_textSize;
}

int Label::rows() const {
  arrange();
  return m_rows;
}

Size Label::size() const {
  // A fixed area answers without a layout.
  if (m_area.width > 0 && m_area.height > 0) return m_area;
  arrange();
  return {m_area.width > 0 ? m_area.width : m_textSize.width,
          m_area.height > 0 ? m_area.height : m_textSize.height};
}

void Label::draw(Painter& painter, const Transform& toScreen) { drawShaded(painter, toScreen, shade()); }

void Label::drawShaded(Painter& painter, const Transform& toScreen, Color4B shade) {
  arrange();
  m_lettering.draw(painter, toScreen, shade, globalZ());
}

}  // namespace engine
