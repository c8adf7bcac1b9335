#pragma once
#include <functional>
#include <string>
#include <vector>

#include "older/windows/kit/OlderDialog.h"

// A small dialog of the guild's window: choices, of which the chosen one looks pressed, a field or only a
// name, and two buttons.
class GuildBox : public OlderDialog {
 public:
  struct Choice {
    int value;
    const char* picture;
    Vec2 at;  // from the panel's middle
  };
  struct Plan {
    const char* panel;
    std::vector<Choice> choices = {};
    int chosen = -1;
    std::string name = "";   // of the member
    Vec2 nameAt = {0, 0};    // from the panel's middle
    const char* title = "";  // a picture
    Size field = {0, 0};
    int mostLetters = 64;
    std::string hint = "";  // in the empty field
    Vec2 fieldAt = {0, 0};
    Vec2 confirmAt, cancelAt;
    const char *confirm = "\\ui\\common\\btn_confirm_2.spr", *cancel = "\\ui\\common\\btn_cancel_2.spr";
    std::function<bool(int chosen, const std::string& text)> send;  // false: stays open
  };

 protected:
  bool init(const Plan&);

 private:
  void btnCallBackFunc(int choice);
  void btnConfirmCallBackFunc();

  Plan m_plan;
  std::vector<Button*> m_buttons;  // children of the panel
  WeakPtr<EditBox> m_field;
};
