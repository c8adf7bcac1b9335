#pragma once
// Small building blocks of windows. Each `add…` function adds its node to the parent and returns it, never
// null.
#include <functional>
#include <string>

#include "engine/engine.h"

namespace kit {

inline constexpr char kFont[] = "fonts/simli.ttf";  // also the font of every text that names none
inline constexpr char kPlainFont[] = "fonts/Roboto.ttf";
inline constexpr Color4B kBoxColor{24, 20, 16, 240};
inline constexpr Color4B kGoldBorder{204, 153, 51};
inline constexpr Color4B kFocusBorder{255, 217, 102};
inline constexpr Color3B kTitleColor{255, 226, 150};
inline constexpr Color3B kButtonTextColor{255, 240, 210};

Size screenSize();
Vec2 screenCenter();
Vec2 centerOf(const Node&);  // in its own coordinates

// ---- Labels

Label* addLabel(Node& parent, const std::string& text, const TextStyle&, Vec2 at, Vec2 anchor = {0.5f, 0.5f},
                int z = 1);
// One line that gets smaller letters if it is wider than `width`, also after `setText`.
Label* addFittedLabel(Node& parent, const std::string& text, const TextStyle&, Vec2 at, float width,
                      Vec2 anchor = {0.5f, 0.5f}, int z = 1);
// Wraps in the area and gets smaller letters until it fits. The area is centered on `at`.
Label* addTextArea(Node& parent, const std::string& text, const TextStyle&, Vec2 at, Size area,
                   Align across = Align::Center, Align down = Align::Center, int z = 1);

// ---- Buttons

struct ButtonSpec {
  std::string picture;  // a sheet's frame or a file; if it is missing, the button is a plain dark box
  std::string pressed = {};
  std::string disabled = {};
  Size size = {};          // stretched in nine slices; {}: the picture's size
  std::string title = {};  // shrinks to fit
  TextStyle style = {};
  std::string name = {};
  float titleMargin = 8;  // on each side, within which the title has to fit
};
Button* createButton(const ButtonSpec&, std::function<void()> onClick = {});
Button* addButton(Node& parent, const ButtonSpec&, Vec2 center, std::function<void()> onClick, int z = 1);
// The round button with a cross, named "close".
Button* addCloseButton(Node& parent, Vec2 center, std::function<void()> onClick, Size = {}, int z = 20);
// The standard text button, scaled by 0.7.
Button* createCommonButton(const std::string& title);

// ---- Surfaces

// A nine-slice picture as the parent's background; a plain color if the picture is missing.
Widget* addBackground(Node& parent, const std::string& picture, Color4B fallback = kBoxColor, int z = -1);
// A line along the inside of the parent's edge.
Shapes* addBorder(Node& parent, Color4B, float width = 1, int z = 10);
// A filled rectangle that lets touches through.
LayerColor* addFill(Node& parent, Color4B, Rect, int z = 0);
// A plain box that swallows the touches on it. Its children are placed from its lower left corner.
Panel* addBox(Node& parent, Size, Vec2 center, Color4B fill = kBoxColor, int z = 0);
// Covers the screen and swallows all touches and the mouse wheel. `onTap` runs for a tap that nothing above
// took.
LayerColor* addDimmer(Node& parent, uint8_t alpha, std::function<void()> onTap = {}, int z = -1);
// The node takes every touch and wheel turn that begins on it and that its children leave.
void swallowTouches(Node&);

Shapes* createSpinner(const std::string& name);  // a turning ring of dots: the player is to wait

// ---- Text fields

// Sets the touch area. While the field is edited, the background is brighter and has a gold border. This uses
// the field's `whenEdited`; pass further handling as `onEvent`.
void setupInputField(TextField&, LayerColor* background, Size touchSize,
                     std::function<void(FieldEvent)> onEvent = {});
// A field named "input" on a translucent background. `maxLength` counts letters; 0: no limit.
TextField* addInputField(Node& parent, Rect, const std::string& placeholder, int maxLength,
                         const TextStyle& = {.size = 18});
// Empties the list and calls `fill`, without moving the rows that the player is looking at.
void refill(ListView&, const std::function<void()>& fill);
uint32_t numberIn(const TextField&);  // its leading digits; 0 if there are none

template <class Window>
void toggleWindow(Window& window) {  // for windows that are hidden, not removed
  if (window.isVisible()) {
    window.hide();
  } else {
    window.show();
  }
}

}  // namespace kit
