/*
 * Shows the emoticons counted in an ini file as a grid and passes the number of the tapped one to
 * `chosen`. A touch on the panel drags it, one beside it removes the whole layer. Choosing a face
 * doesn't close it, so several can be taken in a row.
 */
#include "older/windows/chat/KuiFaceSelector.h"

#include "core/settings/ListCount.h"
#include "engine/scene/Touches.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/kit/Markup.h"

namespace {

constexpr int kColumns = 16;
constexpr float kWidth = 412, kPitch = 26;

}  // namespace

bool KuiFaceSelector::init(Vec2 at, const std::function<void(int face)>& chosen) {
  if (!Layer::init()) return false;
  KIniFile file;  // in some data its name is damaged
  const bool isFound = file.Load("\\Ui\\表情大全.ini") || file.Load("\\Ui\\�����ȫ.ini");
  const int count = isFound ? listCount(file, "List", "Count") : 0;
  // Rounds up: 16 faces need one row, 17 need two. Without the file the count is 0, and one empty
  // row remains.
  const int rows = std::max((count + kColumns - 1) / kColumns, 1);
  m_panel = engine::LayerColor::create({0, 0, 0, 125}, {kWidth, static_cast<float>(rows) * kPitch});
  add(m_panel.get(), at);
  listen({.began =
              [this](const Touch& touch) {
                if (m_drag.begin(m_panel, touch)) return true;
                // The first half of a double click on its key has opened it.
                if (app().touches.followsQuickly()) return false;
                // Removal waits until the touch has been dealt with, as this function belongs to
                // the layer it removes. The weak pointer covers a layer that is gone by then.
                app().later([closed = WeakPtr<Node>(this)] {
                  if (closed) closed->removeFromParent();
                });
                return false;
              },
          .moved = [this](const Touch& touch) { m_drag.move(touch); },
          .ended = [this](const Touch&) { m_drag.end(); },
          .cancelled = [this](const Touch&) { m_drag.end(); }});

  for (int face = 1; face <= count; ++face) {
    // Faces count from 1, cells from 0: face 17 is in column 0 of row 1, at {0, 26}.
    const int column = (face - 1) % kColumns, row = (face - 1) / kColumns;
    m_panel->add(KuiShowSprite::create(emoticonSprite(textf("%02d", face)), {},
                                       [chosen, face](Node*) { chosen(face); }, {.hearsTouches = true}),
                 Vec2{static_cast<float>(column), static_cast<float>(row)} * kPitch);
  }
  return true;
}
