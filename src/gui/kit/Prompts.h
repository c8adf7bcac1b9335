#pragma once
// Modal popups. Each adds itself to the running scene, replaces the open one of the same name, and is
// returned so that its owner can keep a `WeakPtr` to it. Null: no scene is running.
#include <functional>
#include <string>
#include <vector>

#include "gui/kit/Widgets.h"

namespace kit {

class MoneyFields;

struct PopupStyle {
  std::string name;  // "": one name for each kind of popup
  int z = 0;         // 0: above every open window
  uint8_t dimmer = 160;
  Size size = {};  // {}: the usual size of its kind
  std::string background = "UI/CommonUI/Bg2_bg_100_100.png";
  TextStyle title{.size = 18, .color = kTitleColor, .outline = 2};
  float titleDrop = 24;  // from the panel's top to the title's center
  std::string confirm = "Xác nhận";
  std::string cancel = "Hủy";
  ButtonSpec confirmButton{.picture = "UI/UIcommon/Button_B4_1.png",
                           .pressed = "UI/UIcommon/Button_B4_2.png",
                           .disabled = "UI/UIcommon/Button_B4_3.png",
                           .size = {140, 42},
                           .style = {.size = 17, .color = kButtonTextColor}};
  ButtonSpec cancelButton{.picture = "UI/UIcommon/Button_B5_1.png",  // also for the entries of a menu
                          .pressed = "UI/UIcommon/Button_B5_2.png",
                          .size = {140, 42},
                          .style = {.size = 17, .color = {200, 200, 200}}};
  Vec2 buttonsAt{76, 34};  // their centers, to both sides of the middle and above the panel's bottom
};
enum class SmallButton { Yellow, Red };
ButtonSpec smallButton(SmallButton, Size = {});

// For 320 x 160 boxes with the small yellow and red buttons.
PopupStyle smallPopupStyle(const std::string& name, int z);
PopupStyle silverPopupStyle(const std::string& name, int z);  // for boxes on "Background_E16"
PopupStyle menuStyle(const std::string& name = "menu", int z = 0);

// An empty popup for content of one's own. `panel` is null if no scene is running.
struct Popup {
  Layer* layer = nullptr;
  Panel* panel = nullptr;
};
Popup openPopup(const PopupStyle&, bool closeOnOutsideTap = false);
// Adds the two buttons at the popup's foot. `onConfirm` returns whether the popup closes. Returns the button
// that confirms.
Button* addPopupButtons(const Popup&, const PopupStyle&, std::function<bool()> onConfirm);
// The same for the text of a field, which Enter confirms too. The player can type at once.
void addPopupButtons(const Popup&, const PopupStyle&, TextField&,
                     std::function<bool(const std::string&)> onConfirm);
// The same for an amount of money in đồng.
void addPopupButtons(const Popup&, const PopupStyle&, MoneyFields&, std::function<bool(uint64_t)> onConfirm);

struct TextPrompt {
  std::string title;
  std::string placeholder = "Nhập nội dung...";
  std::string text = {};
  int maxLength = 0;  // letters; 0: no limit
  bool multiline = false;
  PopupStyle style = {};
};
// The player can type at once. `onConfirm` gets the text as typed, also an empty one, and returns whether the
// prompt closes.
Layer* showTextPrompt(const TextPrompt&, std::function<bool(const std::string&)> onConfirm);

struct MoneyPrompt {
  std::string title;
  std::string note = {};  // a second, smaller line
  uint32_t amount = 0;
  float unitSize = 15;  // the letters of "đĩnh", "lượng" and "đồng"
  PopupStyle style = {};
};
// Asks for đĩnh, lượng and đồng. `onConfirm` gets their sum in đồng and returns whether the prompt closes.
Layer* showMoneyPrompt(const MoneyPrompt&, std::function<bool(uint64_t amount)> onConfirm);

// A yes/no box that leaves the window manager's message box alone. It closes before `onYes` runs.
Layer* showQuestion(const std::string& text, std::function<void()> onYes, PopupStyle = {.confirm = "Đồng ý"});

struct MenuEntry {
  std::string label;
  std::function<void()> onSelect;
  bool enabled = true;
};
// A list of buttons. It closes before an entry's `onSelect` runs, and on a tap outside it.
Layer* showMenu(const std::string& title, const std::vector<MenuEntry>&, int columns = 1,
                PopupStyle = menuStyle());

}  // namespace kit
