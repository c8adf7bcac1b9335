/*
 * Gathers short texts in one Lettering per color, so that draw can paint them color by color.
 * InitializeWithTTF sets the style that a color takes over at its first text, so it belongs before
 * the first DrawSubLable. ClearAllSubLable empties the lists but keeps the entries and their
 * fonts.
 */
#include "older/windows/draw/BatchLable.h"

BatchLable* BatchLable::GetInstance() {
  RefPtr<BatchLable>& label = *g_batch_lable;
  if (!label) label = make<BatchLable>();
  return label;
}

BatchLable* BatchLable::InitializeWithTTF(const std::string& font, float size) {
  ClearAllSubLable();
  m_style = {.size = size, .outline = 1, .font = font};
  return app().fonts.find(font) ? this : nullptr;
}

int BatchLable::DrawSubLable(int x, int y, Color3B color, std::string_view text) {
  if (text.empty()) return 0;
  // The key packs red into the lowest byte: {255, 127, 0} becomes 255 + 127 * 256 = 32767.
  engine::Lettering& texts = m_texts[static_cast<uint32_t>(color.r | color.g << 8 | color.b << 16)];
  if (!texts.font) {
    texts.style = m_style;
    texts.style.color = color;
    texts.font = &engine::fontOf(m_style);
    texts.size = engine::letterSize(m_style);
  }
  const std::vector<engine::Letter> letters = engine::lettersOf(text, *texts.font, texts.size);
  float width = 0;
  for (const engine::Letter& letter : letters) width += letter.advance;
  const size_t first = texts.letters.size();
  texts.letters.insert(texts.letters.end(), letters.begin(), letters.end());
  const float baseline = static_cast<float>(y) + (texts.font->height - texts.font->ascent) * texts.size;
  // The line covers the letters from `first` up to the new end. A text 40 wide at x 100 starts at
  // 80, and 20 is returned.
  texts.lines.push_back({first, texts.letters.size(), {static_cast<float>(x) - width / 2, baseline}, width});
  texts.changed();
  return static_cast<int>(width / 2);
}

void BatchLable::ClearAllSubLable() {
  for (auto& [color, texts] : m_texts) {
    texts.letters.clear();
    texts.lines.clear();
    texts.changed();
  }
}

void BatchLable::draw(engine::Painter& painter, const engine::Transform& toScreen) {
  for (auto& [color, texts] : m_texts) texts.draw(painter, toScreen, shade(), globalZ());
}
