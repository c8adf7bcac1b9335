/*
 * Shows one item as a colored field with its picture and, for stacks, a count. `init` stores the
 * object and lets `refresh` do all the drawing, so the base class must be initialized first, as it
 * supplies the size. Later calls of `refresh` reuse the nodes that still fit. The field's color
 * tells the item's state, while the choice and the covering act on the picture itself.
 */
#include "older/windows/items/OlderCell.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/KItem.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr char kUnknown[] = "\\spr\\others\\问号.spr";

// The item's picture, never larger than its cell and never out of shape.
Sprite* fitted(const std::string& path, Size box) {
  std::string frame = sprFrame(path, 0);
  if (frame.empty()) frame = sprFrame(kUnknown, 0);
  Sprite* const sprite = Sprite::create(frame);
  const Size own = sprite->size();
  // The smaller ratio wins, so that both sides fit: a picture of 60 x 40 in a cell of 30 x 30 gets
  // min(1, 0.5, 0.75) = 0.5. The 1 keeps small pictures from being enlarged, and the check above
  // avoids a division by zero.
  if (own.width > 0 && own.height > 0)
    sprite->setScale(std::min({1.f, box.width / own.width, box.height / own.height}));
  return sprite;
}

itemLook::State stateOf(const KUiItemdObject& object) {
  return itemLook::stateOf(object, g_GameWorld && g_GameWorld->getPaintDinhGia());
}

}  // namespace

bool OlderCell::init(const KUiItemdObject& shown, Size size, bool marksWorn) {
  object = shown;
  m_marksWorn = marksWorn;
  if (!KuiEffect::init(size, itemLook::colorOf(itemLook::State::Normal), 0)) return false;
  refresh();
  return true;
}

void OlderCell::refresh() {
  const KItem& item = itemLook::itemOf(object);
  const Size box = size();
  // A new sprite is made only if the path differs, so an unchanged picture keeps its tint and
  // opacity.
  if (const std::string path = itemLook::pictureOf(item, m_marksWorn); !m_picture || path != m_shown) {
    if (m_picture) m_picture->removeFromParent();
    m_picture = add(fitted(m_shown = path, box), {box.width / 2, box.height / 2});
    setName(path);
  }
  upItemColor(itemLook::qualityOf(item));
  setState(stateOf(object));

  const int count = itemLook::countOf(item);
  // The label is made at the first count above zero and then kept; a later zero only empties its
  // text.
  if (count > 0 && !m_count) {
    constexpr float kSmallCell = 30;
    const float letters = box.width < kSmallCell ? 11 : 14;
    m_count =
        add(Label::create("", {.size = letters, .color = kYellow, .outline = 1, .font = _language_FontPath}),
            {}, 1);
    m_count->setAnchor({0, 0});
  }
  showCount();
  if (m_count) setStepping(true);
}

void OlderCell::showCount() {
  if (!m_count) return;
  const int count = itemLook::countOf(itemLook::itemOf(object));
  m_count->setText(count > 0 ? std::to_string(count) : "");
}

// Stacks change without a notice, such as when another one is laid onto them.
void OlderCell::step(float dt) {
  KuiEffect::step(dt);
  showCount();
}

void OlderCell::setState(itemLook::State state) { setDialogColor(itemLook::colorOf(state)); }

void OlderCell::setChosen(bool chosen, float seconds) {
  if (!m_picture) return;
  // A reddening that still runs would go on coloring the picture after the choice has moved away.
  m_picture->stopActions();
  m_picture->setColor(chosen && seconds <= 0 ? kRed : kWhite);
  if (chosen && seconds > 0) m_picture->run(engine::act::tintTo(seconds, kRed));
}

void OlderCell::setCovered(bool covered) {
  if (m_picture) m_picture->setOpacity(covered ? 90 : 255);
  setState(covered ? itemLook::State::Covered : stateOf(object));
}

KUiItemdObject OlderCell::tapped() const {
  KUiItemdObject copy = object;
  // Both corners are converted, so that the width and height are also those on the screen.
  const Vec2 corner = toWorld({0, 0}), opposite = toWorld({size().width, size().height});
  copy.rect = {corner.x, corner.y, opposite.x - corner.x, opposite.y - corner.y};
  copy.position = -1;
  return copy;
}

void moveChoice(WeakPtr<OlderCell>& chosen, OlderCell* cell) {
  // The old choice is cleared first. If `cell` is the one already chosen, it therefore ends up
  // red, not white.
  if (chosen) chosen->setChosen(false);
  chosen = cell;
  if (cell) cell->setChosen(true);
}
