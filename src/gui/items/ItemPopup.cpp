/*
 * Opens a node, mostly an item's tooltip, as a popup in the running scene and closes it by name or
 * by touch. showItemPopup builds the tooltip and hands it to showTipPopup, which adds buttons and
 * a footer, lays out the panel, places it and passes it to openAsPopup. That puts it into the
 * scene and listens for presses over the whole scene. A press outside goes to the handler from
 * closingBeside, which closes the popup and decides whether the press may go on to what lies
 * there.
 */
#include "gui/items/ItemPopup.h"

#include <algorithm>

#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemCell.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/Widgets.h"
#include "model/items/ItemUtil.h"

namespace {

// An empty cell doesn't count, so a press on it only closes the popup unless it lies on the list.
bool showsItem(const Node& node) {
  if (const auto* const cell = dynamic_cast<const ItemCell*>(&node)) return cell->item();
  return ZELItemTooltipBuilder::isFilledSlot(node);
}

}  // namespace

Node* showItemPopup(const _Object& item, const ItemPopupOptions& options) {
  return showTipPopup(ZELItemTooltipBuilder::createTooltip(item, GetObjectBase(item.baseId), options.flags),
                      options);
}

Node* showTipPopup(Node* content, const ItemPopupOptions& options) {
  if (!content || !app().scenes.running()) return nullptr;
  std::vector<Button*> buttons;
  for (const ItemPopupButton& entry : options.buttons) {
    buttons.push_back(ZELGameGuiManager::createCommonButton(entry.title));
    // Name and action are copied, because the options needn't exist any more when the click comes.
    buttons.back()->whenClicked([name = options.name, action = entry.action] {
      closeItemPopup(name);
      if (action) action();
    });
  }
  LayerColor* const panel = LayerColor::create({0, 0, 0, 0});
  Node* const footer = options.footer;
  if (footer) {
    constexpr float kMargin = 10;
    panel->add(footer, {kMargin, kMargin});
    // Widens a tip that is narrower than its footer before the layout runs: with a tip of 200 and
    // a footer of 260 the content becomes 260 wide. The height stays.
    content->setSize({std::max(content->size().width, footer->size().width), content->size().height});
  }
  ZELGameGuiManager::relayoutItemTipPanel(panel, content, buttons, footer ? footer->size().height : 0);
  // Needs the panel's size, so it has to follow the layout.
  panel->setPosition(options.near ? popupPositionNear(*options.near, panel->size(), options.margin)
                                  : kit::screenCenter() - kit::centerOf(*panel));
  if (options.yellowFrame) frameInYellow(*panel, *options.yellowFrame);
  openAsPopup(panel, options.name, options.z, options.closesOnInsideTouch, options.list);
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

// Call this while the popup opens: it notes the last node that took a touch as the opener. A later
// press on that opener just closes the popup instead of reaching it again. The list and the opener
// are held weakly because either may be gone by then. The popup is held by reference and must
// outlive the handler.
std::function<bool(Vec2)> closingBeside(Node& popup, const Node* list) {
  return [&popup, list = WeakPtr<const Node>(list),
          opener = WeakPtr<const Node>(app().touches.lastTaker())](Vec2 at) {
    app().touches.closePopup([&popup] { popup.removeFromParent(); }, true);
    const Node* const thing = app().touches.thingAt(at);
    if (thing && thing != opener && (showsItem(*thing) || (list && list->covers(at)))) return false;
    app().touches.forgetPress();
    return true;
  };
}

void openAsPopup(Node* panel, const std::string& name, int z, bool closesOnInsideTouch, const Node* list) {
  Scene* scene = app().scenes.running();
  if (!scene || !panel) return;
  closeItemPopup(name);
  // The area is the whole scene, not the panel, since the listener must also see presses beside
  // the panel.
  panel->listen(
      {.began =
           [panel, closesOnInsideTouch, closeBeside = closingBeside(*panel, list)](const Touch& touch) {
             if (!panel->covers(touch.at)) return closeBeside(touch.at);
             if (closesOnInsideTouch) panel->removeFromParent();
             return true;
           },
       .area = scene});
  panel->whenWheel([](Vec2, float) { return true; });
  scene->addChild(panel, zorder::aboveWindows(*scene, z), name);
}

// With y growing upward, the popup's top edge starts level with the point. On a screen of 800 by
// 600 with margin 10, a popup of 200 by 300 at (700, 200) starts at (710, -100). It would cross
// the right edge, so x becomes 800 - 200 - 10 = 590, and y is raised to 10.
Vec2 popupPositionNear(Vec2 point, Size popup, float margin) {
  constexpr float kGap = 10;
  const Size screen = kit::screenSize();
  Vec2 at{point.x + kGap, point.y - popup.height};
  if (at.x + popup.width > screen.width) at.x = screen.width - popup.width - margin;
  at.y = std::max(at.y, margin);
  // A popup that is nearly as high as the screen has no room for the margin.
  if (at.y + popup.height > screen.height - margin)
    at.y = std::max(screen.height - popup.height - margin, (screen.height - popup.height) / 2);
  // A popup wider than the screen would get a negative x here. Its left edge stays in sight
  // instead.
  return {std::max(at.x, 0.f), at.y};
}
