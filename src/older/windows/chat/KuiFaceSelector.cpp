#include "older/windows/chat/KuiFaceSelector.h"

#include "core/settings/ListCount.h"
#include "older/windows/kit/KuiShowSprite.h"

namespace {

constexpr char kFile[] = "\\Ui\\�����ȫ.ini";  // damaged, but that is its name
constexpr int kColumns = 16;
constexpr float kPitch = 26, kMargin = 5;

}  // namespace

bool KuiFaceSelector::init(float y, const std::function<void(int face)>& chosen) {
  if (!Layer::init()) return false;
  KIniFile file;
  const int count = file.Load(kFile) ? listCount(file, "List", "Count") : 0;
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

  for (int face = 1; face <= count; ++face) {
    KuiShowSprite* const picture =
        KuiShowSprite::create(textf("\\spr\\ui3\\表情\\%02d.spr", face), {},
                              [chosen, face](Node*) { chosen(face); }, {.hearsTouches = true});
    const int column = (face - 1) % kColumns, row = (face - 1) / kColumns;
    m_panel->add(picture,
                 Vec2{kMargin, kMargin} + Vec2{static_cast<float>(column), static_cast<float>(row)} * kPitch);
  }
  return true;
}
