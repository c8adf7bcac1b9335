#pragma once
#include "legacy/ui/kit/OlderDialog.h"

// A general popup: a background, a title, a text, keys that close it, and the icon of the character's last
// skill in the middle. No window of the game uses it yet.
class uiskill : public OlderDialog {
 public:
  static uiskill* create(const std::string& background) { return make<uiskill>(background); }
  bool init(const std::string& background);

  void setTitle(const std::string& text, float letters);
  void setContentText(const std::string& text, float letters, float side, float top);  // margins
  void setCallbackFunc(std::function<void(int tag)> pressed) { m_pressed = std::move(pressed); }
  bool addButton(const std::string& normal, const std::string& selected, const std::string& title, int tag);

 private:
  std::function<void(int)> m_pressed;
  std::vector<Node*> m_keys;
};
