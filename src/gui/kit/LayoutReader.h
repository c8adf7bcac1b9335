#pragma once
// Builds a window's layout file as a tree of widgets whose tags are the items' ids:
//
//   <gui><dialog rect="0,0,800,480"><controls>
//     <item id="7" type="Button" rect="100,50,120,40" pack="interfaces" group="3" frame="10">Đóng</item>
//   </controls></dialog></gui>
//
// Rectangles are measured from the window's top left corner, and every widget is anchored at its own top
// left. "Image" and "Process" give a Sprite, "Button" and "CloseBox" a Button, "Static" and "EditBox" a
// Label, "MLineTextBox" and "ListBox" a ScrollView, "Table" and "ItemCell" a touchable Panel, "Tab" and
// "ScrollTab" a plain Panel. An item's picture is a child of its widget, named "picture".
#include <string>
#include <string_view>

#include "engine/engine.h"

namespace kit {

// Null if the file is missing or is no layout.
Panel* loadLayout(const std::string& file);
Panel* parseLayout(std::string_view xml);

}  // namespace kit
