/*
 * Holds the table of toolbar keys and builds a button from one row of it. A row with a member
 * function gets no click here, so whoever builds the bar has to connect it; a row without one gets
 * a click that puts a line of text over the owner.
 */
#include "older/windows/vn/hud/Toolbar.h"

#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/shell/ClientValues.h"

const std::array<ToolbarKey, 9> kToolbarKeys{{{"nhanvat", &KgameWorldVN::mRoleStatusCallback},
                                              {"hanhtrang", &KgameWorldVN::mItemsCallback},
                                              {"vocong", &KgameWorldVN::mSkillsCallback},
                                              {"baodanh", nullptr},
                                              {"banghuu", &KgameWorldVN::mFriendCallback},
                                              {"todoi", &KgameWorldVN::mTeamCallback},
                                              {"banghoi", &KgameWorldVN::mFactionCallback},
                                              {"caidat", &KgameWorldVN::mOptionsCallback},
                                              {"kytrancac1", &KgameWorldVN::mQizCallback, 1}}};

Button* makeToolbarKey(const ToolbarKey& key, float scale, Node& owner) {
  const std::string name = key.name;
  // A trailing 1 is replaced, else a 2 is appended: "kytrancac1" gives "kytrancac2", "nhanvat"
  // gives "nhanvat2".
  const std::string pressed = name.ends_with("1") ? name.substr(0, name.size() - 1) + "2" : name + "2";
  Button* const button =
      Button::create("ui_vn/toolbar/" + name + ".png", "ui_vn/toolbar/" + pressed + ".png");
  button->setName(name);
  button->setScale(key.scale > 0 ? key.scale : scale);
  // The owner is captured by reference, so it must live as long as the button can be clicked.
  if (!key.pressed) button->whenClicked([&owner] { showToolbarHint(owner); });
  return button;
}

void showToolbarHint(Node& owner) {
  constexpr int kAmongWindows = 5;  // above those that are open, under the next one
  Label* const hint =
      owner.add(Label::create("Đại hiệp có thể xem tại Tiếu Ngạo Giang Hồ Lục",
                              {.size = 16, .color = kYellow, .outline = 1, .font = _language_FontPath}),
                {visibleSize.width / 2, visibleSize.height / 2}, kAmongWindows);
  // Two seconds as it is, two seconds of fading, then the label removes itself, so the caller has
  // nothing to clean up.
  hint->run(act::sequence({act::delay(2), act::fadeTo(2, 0), act::removeSelf()}));
}
