/*
 * Lays out buttons that carry their index as id, with a separate caption on each, and shows which
 * one is open through pictures, tint and text color. init() brings the captions to a common size,
 * stores it in m_style and opens the first tab through select(), which restyles every tab.
 */
#include "gui/kit/TabRow.h"

#include "gui/kit/SameLetters.h"
#include "gui/kit/Widgets.h"

namespace kit {
namespace {
constexpr char kCaption[] = "caption";
}

TabRow* TabRow::create(const std::vector<std::string>& titles, const TabStyle& style,
                       std::function<void(int)> onSelect) {
  return make<TabRow>(titles, style, std::move(onSelect));
}

bool TabRow::init(const std::vector<std::string>& titles, const TabStyle& style,
                  std::function<void(int)> onSelect) {
  m_style = style;
  m_onSelect = std::move(onSelect);
  std::vector<Label*> captions;
  for (int index = 0; const std::string& title : titles) {
    Button* const button = createButton({.picture = style.closed, .size = style.size}, [this, index] {
      select(index);
      if (m_onSelect) m_onSelect(index);
    });
    // Not the button's own title, which would take its tint.
    const float width = button->size().width, margin = std::min(16.f, width / 3);
    captions.push_back(addFittedLabel(*button, title, style.text, centerOf(*button), width - margin));
    captions.back()->setName(kCaption);
    const Vec2 step = style.step != Vec2{} ? style.step : Vec2{button->size().width, 0};
    button->setPosition(step * static_cast<float>(index));
    button->setFlip(style.upsideDown, style.upsideDown);
    button->setPressZoom(0);
    addChild(button, 0, index++);
  }
  setSameLetters(captions);
  // select() sets each caption's style from m_style, which would undo the common size if it
  // weren't stored.
  if (!captions.empty()) m_style.text.size = captions.front()->style().size;
  select(0);
  return true;
}

void TabRow::select(int index) {
  m_selected = index;
  // Ends at the first id without a button, so the ids must run from 0 without gaps.
  for (int i = 0; Button* const button = tab(i); ++i) {
    const bool open = i == index;
    button->setPictures(open ? m_style.open : m_style.closed, m_style.open);
    // The tint is needed only if both states share one picture.
    button->setColor(open || m_style.open != m_style.closed ? kWhite : m_style.closedTint);
    TextStyle text = m_style.text;
    if (open) text.color = m_style.openColor;
    button->child<Label>(kCaption)->setStyle(text);
  }
}

}  // namespace kit
