#pragma once
// An item's tooltip with a column of buttons, above all windows. A touch outside closes it. It also reaches
// another item that lies there, and nothing else.
//
//   showItemPopup(item, {.flags = TipFlag::Price,
//                        .buttons = {{"Lấy ra", [id = item.thisId] { takeOut(id); }}},
//                        .near = cell.topLeftInWorld()});
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "model/items/tooltips/ItemTips.h"

inline constexpr char kItemPopupName[] = "__tip__";
inline constexpr int kItemPopupZ = 9999;

struct ItemPopupButton {
  std::string title;
  std::function<void()> action = {};  // runs after the popup has closed; capture windows as WeakPtr
};

struct ItemPopupOptions {
  unsigned flags = 0;  // TipFlag bits: the price line, the repair cost, usage hints
  std::vector<ItemPopupButton> buttons = {};
  std::optional<Vec2> near = {};      // opens to the lower right of this world point; none: centered
  std::string name = kItemPopupName;  // an open popup of the same name is closed first
  int z = kItemPopupZ;                // at least; it lies above all open windows
  bool closesOnInsideTouch = false;
  float margin = 0;                         // that it keeps from the screen's edges
  std::optional<uint8_t> yellowFrame = {};  // see `frameInYellow`
  const Node* list = nullptr;               // whose rows a touch reaches, too
  Node* footer = nullptr;                   // a line below the tip that stays in sight when that scrolls
};

// Null if the item has no table row.
Node* showItemPopup(const _Object& item, const ItemPopupOptions& options = {});
// The same with any node in place of the tooltip; `flags` is not used.
Node* showTipPopup(Node* content, const ItemPopupOptions& options = {});
void closeItemPopup(const std::string& name = kItemPopupName);
// Some windows show the tooltip in a yellow frame, on black of that opacity.
void frameInYellow(Node& popup, uint8_t opacity);

// For panels with a layout or place of their own: adds the panel to the running scene under that name and
// closes it on a touch outside.
void openAsPopup(Node* panel, const std::string& name = kItemPopupName, int z = kItemPopupZ,
                 bool closesOnInsideTouch = false, const Node* list = nullptr);
// Closes such a popup at a press beside it. False: the press goes on to another item or to a row of the list.
std::function<bool(Vec2)> closingBeside(Node& popup, const Node* list = nullptr);
// The lower-left corner of a popup to the lower right of a world point. A popup that would leave the screen
// is moved to `margin` inside it.
Vec2 popupPositionNear(Vec2 point, Size popup, float margin = 0);
