#pragma once
// What the trade window and the two stall windows have in common.
#include "gui/items/ItemCell.h"
#include "gui/items/ItemPopup.h"
#include "gui/kit/Prompts.h"

namespace trade {

inline constexpr BagGrid kStallGrid{7, 6};
inline TextStyle nameStyle(float size) { return {.size = size, .color = {255, 230, 160}}; }

// A panel at the screen's left edge, which leaves room for the bag.
Panel* addSidePanel(Node& window, Size, const std::string& picture, float closeSize,
                    std::function<void()> onClose);
float rightEdgeOf(const Node& panel);  // in world coordinates

struct StallPanel {
  Panel* panel = nullptr;
  Label* title = nullptr;
  ItemGrid* grid = nullptr;
  Button* action = nullptr;
};
StallPanel addStallPanel(Node& window, const std::string& actionTitle, float closeSize,
                         std::function<void()> onClose);

kit::PopupStyle promptStyle(const std::string& name);
// The popup of the cell's item, if it holds one. With a price, it has a line for it.
Node* showCellPopup(const ItemCell&, const std::string& name, std::vector<ItemPopupButton> buttons,
                    std::optional<uint32_t> price = {});
void closeIfOpen(Node* popup);

}  // namespace trade
