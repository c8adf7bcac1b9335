/*
 * Shows a panel of face pictures in rows of 16 and reports the number of the one clicked to the
 * callback given to init(). The number of faces comes from a settings file. The panel can be
 * dragged, and a touch that the drag does not take removes the selector.
 */
#include "legacy/ui/chat/KuiFaceSelector.h"

#include "core/settings/KIniFile.h"
#include "legacy/ui/kit/KuiShowSprite.h"

namespace {

constexpr char kFile[] = "\\Ui\\�����ȫ.ini";  // damaged, but that is its name
constexpr Size kPanel{426, 234};
constexpr int kColumns = 16;
constexpr float kPitch = 26;

}  // namespace

bool KuiFaceSelector::init(std::function<void(int face)> chosen) {
  if (!Layer::init()) return false;
  m_panel = engine::LayerColor::create({0, 0, 0, 125}, kPanel);
  add(m_panel.get(), {(size().width - kPanel.width) / 2, 120});
  listen({.began =
              [this](const Touch& touch) {
                if (m_drag.begin(m_panel, touch)) return true;
                removeFromParent();
                return false;
              },
          .moved = [this](const Touch& touch) { m_drag.move(touch); },
          .ended = [this](const Touch&) { m_drag.end(); },
          .cancelled = [this](const Touch&) { m_drag.end(); }});

  KIniFile file;
  int count = 0;
  // The count stays 0 if the file does not load, which leaves an empty panel.
  if (file.Load(kFile)) file.GetInteger("List", "Count", 0, &count);
  for (int face = 1; face <= count; ++face) {
    KuiShowSprite* const picture =
        KuiShowSprite::create(textf("\\spr\\ui3\\表情\\%02d.spr", face), {},
                              [chosen, face](Node*) { chosen(face); }, {.hearsTouches = true});
    // Faces count from 1, places from 0: face 17 has place 16, so column 0 of row 1, at (4, 30).
    const auto place = static_cast<float>(face - 1);
    m_panel->add(picture, {4 + kPitch * static_cast<float>((face - 1) % kColumns),
                           4 + kPitch * std::floor(place / kColumns)});
  }
  return true;
}
