#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/engine.h"

namespace kit {

struct TabStyle {
  std::string open = "UI/UIcommon/Tab_A6_1.png";
  std::string closed = "UI/UIcommon/Tab_A6_2.png";  // the same as `open`: closed tabs are only darker
  Size size = {};                                   // {}: the picture's
  Vec2 step = {};                                   // from one tab to the next; {}: side by side
  bool upsideDown = false;                          // the pictures, for tabs that hang below a window
  TextStyle text{.size = 15, .color = {235, 225, 195}};
  Color3B openColor{255, 236, 160};
  Color3B closedTint{150, 150, 150};  // of the picture, if there is only one
};

// A row or column of tabs, one of which is open. Its position is the center of the first tab.
class TabRow : public Node {
 public:
  // A click opens the tab and calls `onSelect`, also if it was open already. The first tab starts open.
  static TabRow* create(const std::vector<std::string>& titles, const TabStyle&,
                        std::function<void(int)> onSelect);
  bool init(const std::vector<std::string>& titles, const TabStyle&, std::function<void(int)> onSelect);
  void select(int index);  // without calling `onSelect`
  int selected() const { return m_selected; }
  Button* tab(int index) const { return child<Button>(index); }  // null: none

 private:
  TabStyle m_style;
  std::function<void(int)> m_onSelect;
  int m_selected = 0;
};

}  // namespace kit
