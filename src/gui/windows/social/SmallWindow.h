#pragma once
// What the application, election and permission windows share: a plain modal panel and its rows.
#include <functional>
#include <string>

#include "gui/kit/Widgets.h"

namespace social {

inline constexpr float kListRowHeight = 48;
inline constexpr char kEmptyList[] = "Danh sách trống.";
inline const TextStyle kSmallTitleStyle{.size = 18, .color = kit::kTitleColor, .outline = 2};

// Hides the window and gives it a dimmer and a centered panel.
Panel* addModalPanel(Layer& window, Size, Color4B fill = {20, 18, 20, 240});
Button* addPlainButton(Node& parent, const std::string& title, Vec2 center, Size, float fontSize,
                       std::function<void()> onClick);
// The "X" in the panel's upper right corner, named "close".
void addCloseCorner(Panel&, std::function<void()> onClick);
ListView* addRowList(Panel&, Size);
// Appends a row with a heading and, if there is one, a second line. `textWidth` leaves room for its buttons.
Panel* addListRow(ListView&, const std::string& heading, const std::string& detail, float textWidth);

}  // namespace social
