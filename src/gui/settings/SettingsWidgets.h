#pragma once
// The controls of the settings pages. They are placed by the middle of their left edge.
#include <functional>
#include <string>

#include "engine/engine.h"

namespace settings {

inline constexpr Color3B kHeaderColor{255, 230, 150};
inline constexpr Color3B kFieldColor{200, 200, 200};
inline constexpr Color3B kHintColor{160, 160, 150};
inline constexpr Color3B kValueColor{220, 220, 180};
inline constexpr Color3B kDisabledColor{120, 120, 120};
inline constexpr Vec2 kLeftMiddle{0, 0.5f};
inline constexpr char kFieldPicture[] = "UI/UIcommon/Bg_C02_03.png";

// `maxWidth`: the width that a text may take; it gets smaller letters if it needs more.
inline constexpr float kAnyWidth = 600;

Label* addText(Node& parent, const std::string& text, Vec2 at, float maxWidth = kAnyWidth,
               const TextStyle& = {.size = 15, .color = kFieldColor});
Node* createSectionHeader(const std::string& title);
void addHeader(Node& parent, const std::string& title, Vec2 at);
// `maxWidth` includes the box.
CheckBox* createCheckbox(const std::string& label, Vec2 at, Node& parent, float maxWidth = kAnyWidth,
                         Color3B = {220, 220, 220});
CheckBox* createAutoCheckbox(const std::string& label, Vec2 at, Node& parent, bool initial,
                             std::function<void(bool)> onChange, float maxWidth = kAnyWidth);
// Gray and without effect, for what this client can't do.
CheckBox* addDisabledCheckbox(const std::string& label, Vec2 at, Node& parent, float maxWidth = kAnyWidth);
Slider* createSlider(Vec2 at, float width, Node& parent);
EditBox* createNumberEdit(Vec2 at, float width, Node& parent, int value, int maxLength);
Button* createPickerButton(Vec2 at, float width, Node& parent, const std::string& title);

// A button whose picture is scaled while its title keeps its size. Placed by its center.
Button* addScaledButton(Node& parent, const std::string& title, Vec2 at, const char* normal,
                        const char* pressed, float scale, float titleSize, std::function<void()> onClick);

}  // namespace settings
