#include "older/windows/chat/KuiFaceSelector.h"

#include "core/settings/ListCount.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/kit/SprFrame.h"

namespace {

// The files' names, and what became of them in some data.
constexpr struct {
  const char *list, *pictures;
} kNames[] = {{"\\Ui\\表情大全.ini", "\\spr\\ui3\\表情\\%02d.spr"},
              {"\\Ui\\�����ȫ.ini", "\\spr\\ui3\\����\\%02d.spr"}};
constexpr int kColumns = 16;
constexpr float kPitch = 26, kMargin = 5;

}  // namespace

bool KuiFaceSelector::init(float y, const std::function<void(int face)>& chosen) {
  if (!Layer::init()) return false;
  KIniFile file;
  const bool isFound = file.Load(kNames[0].list) || file.Load(kNames[1].list);
  const int count = isFound ? listCount(file, "List", "Count") : 0;
  const int rows = std::max((count + kColumns - 1) / kColumns, 1);
  const Size panel{kColumns * kPitch + 2 * kMargin, static_cast<float>(rows) * kPitch + 2 * kMargin};
  m_panel = engine::LayerColor::create({0, 0, 0, 190}, panel);
  add(m_panel.get(), {(size().width - panel.width) / 2, y});
  listen({.began =
              [this](const Touch& touch) {
                if (m_drag.begin(m_panel, touch)) return true;
                app().later([closed = WeakPtr<Node>(this)] {
                  if (closed) closed->removeFromParent();
                });
                return false;
              },
          .moved = [this](const Touch& touch) { m_drag.move(touch); },
          .ended = [this](const Touch&) { m_drag.end(); },
          .cancelled = [this](const Touch&) { m_drag.end(); }});

  const bool isIntact = !sprFrame(textf(kNames[0].pictures, 1), 0).empty();
  const char* const pictures = kNames[isIntact ? 0 : 1].pictures;
  for (int face = 1; face <= count; ++face) {
    KuiShowSprite* const picture = KuiShowSprite::create(
        textf(pictures, face), {}, [chosen, face](Node*) { chosen(face); }, {.hearsTouches = true});
    const int column = (face - 1) % kColumns, row = (face - 1) / kColumns;
    m_panel->add(picture,
                 Vec2{kMargin, kMargin} + Vec2{static_cast<float>(column), static_cast<float>(row)} * kPitch);
  }
  return true;
}
