#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/engine.h"

// A modal text above one row of buttons. Open it with `ZELGameGuiManager::AddMessageBox`.
class ZELGuiMessageBox : public Layer {
 public:
  struct ButtonEntry {
    std::string label;
    int id = 0;
    std::vector<engine::Key> keys = {};  // "Enter" or "Esc"; the only button always has both
    bool operator==(const ButtonEntry&) const = default;
  };
  // Reads groups of "label|id|key". Without a complete group there is one button "OK" with id 1.
  static std::vector<ButtonEntry> parseButtons(std::string_view spec);

  static ZELGuiMessageBox* create(const std::string& text, const char* spec, bool dim);
  void onButton(int id);
  void closeBox() { removeFromParent(); }                  // runs no callback
  void leaveScreenFree() { m_dimmer->setVisible(false); }  // it isn't modal

  std::function<void(int id)> callback;
  bool autoClose = true;  // false: the box stays after a press until `closeBox`

 private:
  void build(const std::string& text, const char* spec, bool dim);

  engine::Node* m_dimmer = nullptr;
};

// Asks the player to confirm what he has just chosen, with "Đồng ý" and "Hủy".
void askToConfirm(const std::string& question, std::function<void()> onConfirmed);
