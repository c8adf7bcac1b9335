#include "gui/items/ItemPopup.h"

#include <algorithm>

#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/Widgets.h"
#include "model/items/ItemUtil.h"

Node* showItemPopup(const _Object& item, const ItemPopupOptions& options) {
  return showTipPopup(ZELItemTooltipBuilder::createTooltip(item, GetObjectBase(item.baseId), options.flags),
                      options);
}

Node* showTipPopup(Node* content, const ItemPopupOptions& options) {
  if (!content || !app().scenes.running()) return nullptr;
  std::vector<Button*> buttons;
  for (const ItemPopupButton& entry : options.buttons) {
    buttons.push_back(ZELGameGuiManager::createCommonButton(entry.title));
    buttons.back()->whenClicked([name = options.name, action = entry.action] {
      closeItemPopup(name);
      if (action) action();
    });
  }
  Node* panel = ZELGameGuiManager::buildItemTipPanel(content, buttons);
  panel->setPosition(options.near ? popupPositionNear(*options.near, panel->size(), options.margin)
                                  : kit::screenCenter() - kit::centerOf(*panel));
  if (options.yellowFrame) frameInYellow(*panel, *options.yellowFrame);
  openAsPopup(panel, options.name, options.z, options.closesOnInsideTouch);
  return panel;
}

void frameInYellow(Node& popup, uint8_t opacity) {
  LayerColor* const plate = popup.child<LayerColor>("tipBackground");
  if (!plate) return;
  plate->setOpacity(opacity);
  popup.add(make<Shapes>(), {}, 1)->frame(plate->box(), 2, kYellow);
}

void closeItemPopup(const std::string& name) {
  if (Scene* scene = app().scenes.running()) scene->removeChild(name);
}

void openAsPopup(Node* panel, const std::string& name, int z, bool closesOnInsideTouch) {
  Scene* scene = app().scenes.running();
  if (!scene || !panel) return;
  closeItemPopup(name);
  panel->listen({.began =
                     [panel, closesOnInsideTouch](const Touch& touch) {
                       const auto close = [panel] { panel->removeFromParent(); };
                       if (!panel->covers(touch.at))
                         app().touches.closePopup(close);
                       else if (closesOnInsideTouch)
                         close();
                       return true;
                     },
                 .area = scene});
  panel->whenWheel([](Vec2, float) { return true; });
  scene->addChild(panel, zorder::aboveWindows(*scene, z), name);
}

Vec2 popupPositionNear(Vec2 point, Size popup, float margin) {
  constexpr float kGap = 10;
  const Size screen = kit::screenSize();
  Vec2 at{point.x + kGap, point.y - popup.height};
  if (at.x + popup.width > screen.width) at.x = screen.width - popup.width - margin;
  at.y = std::max(at.y, margin);
  // A popup that is nearly as high as the screen has no room for the margin.
  if (at.y + popup.height > screen.height - margin)
    at.y = std::max(screen.height - popup.height - margin, (screen.height - popup.height) / 2);
  return {std::max(at.x, 0.f), at.y};
}
