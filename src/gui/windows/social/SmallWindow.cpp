/*
 * Assembles the plain look of the small windows from kit widgets. A window first gets its dimmed
 * panel, then a list inside it, and rows are appended to that list; the builders return what they
 * add, so callers can put more on it.
 */
#include "gui/windows/social/SmallWindow.h"

namespace social {

Panel* addModalPanel(Layer& window, Size size, Color4B fill) {
  window.setVisible(false);
  kit::addDimmer(window, 150);
  Panel* const panel = kit::addBox(window, size, kit::screenCenter(), fill);
  kit::addBorder(*panel, kit::kGoldBorder);
  return panel;
}

Button* addPlainButton(Node& parent, const std::string& title, Vec2 center, Size size, float fontSize,
                       std::function<void()> onClick) {
  return kit::addButton(
      parent,
      {.picture = "UI/UIcommon/Frame_C07_04.png", .size = size, .title = title, .style = {.size = fontSize}},
      center, std::move(onClick));
}

void addCloseCorner(Panel& panel, std::function<void()> onClick) {
  // The centre is set back so that the button, 32 wide and high, keeps 4 from the right edge and 2
  // from the top.
  const Size size = panel.size();
  addPlainButton(panel, "X", {size.width - 20, size.height - 18}, {32, 32}, 15, std::move(onClick))
      ->setName("close");
}

ListView* addRowList(Panel& panel, Size size) {
  ListView* const list = panel.add(ListView::create(size), {10, 10});
  list->setName("list");
  return list;
}

Panel* addListRow(ListView& list, const std::string& heading, const std::string& detail, float textWidth) {
  Panel* const row = Panel::create({list.size().width, kListRowHeight});
  kit::addBackground(*row, "UI/comm01/common01_icon_23.png");
  // A lone heading sits halfway up the row, at 24 of 48. With a detail it moves up to 35, because
  // the detail takes the space from 3 to 27.
  kit::addFittedLabel(*row, heading, {.size = 12, .color = {255, 230, 160}, .font = kit::kPlainFont},
                      {8, detail.empty() ? kListRowHeight / 2 : 35}, textWidth, {0, 0.5f});
  if (!detail.empty())
    kit::addTextArea(*row, detail, {.size = 10, .color = {190, 190, 190}, .font = kit::kPlainFont},
                     {8 + textWidth / 2, 15}, {textWidth, 24}, Align::Start, Align::Start);
  list.append(row);
  return row;
}

}  // namespace social
