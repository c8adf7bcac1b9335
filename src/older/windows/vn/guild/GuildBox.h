#pragma once
#include <functional>
#include <optional>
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
    PanelPlace at = {};  // its lower left corner, unless the box has `rows`
  };
  struct Row {
    PanelPlace middle;
    float gap = 0;
  };
  struct Rows {
    Row choices, keys;  // the keys are "confirm" and "cancel"
  };
  struct Line {
    std::string text = "";
    PanelPlace at = {};  // its lower left corner, or the middle
    float letters = 12;
    bool isCentered = false;
  };
  struct Field {
    Size size = {0, 0};
    PanelPlace at = {};  // its middle
    float letters = 12;
    int mostLetters = 64;
    std::string hint = "", text = "";
  };
  struct Plan {
    const char* panel;
    std::vector<Choice> choices = {};
    int chosen = -1;
    Line line = {};
    const char* title = "";  // a picture
    PanelPlace titleAt = {};
    Field field = {};
    PanelPlace confirmAt = {}, cancelAt = {};
    const char *confirm = "\\ui\\common\\btn_confirm_2.spr", *cancel = "\\ui\\common\\btn_cancel_2.spr";
    std::optional<Rows> rows = {};  // in place of the single places of choices and keys
    std::function<bool(int chosen, const std::string& text)> send;  // false: stays open
  };

 protected:
  bool init(const Plan&);

 private:
  void btnCallBackFunc(int choice);
  void btnConfirmCallBackFunc();
  void placeRow(const std::vector<Button*>&, const Row&);

  Plan m_plan;
  std::vector<Button*> m_buttons;  // children of the panel
  WeakPtr<EditBox> m_field;
};
