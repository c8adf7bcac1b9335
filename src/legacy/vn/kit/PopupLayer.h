#pragma once
#include <functional>
#include <string>

#include "engine/engine.h"

// A message with a picture behind it, an optional title and text, and buttons that all close it.
class PopupLayer : public Layer {
 public:
  static PopupLayer* create(const std::string& picture) {
    return make<PopupLayer>(picture);
  }  // null: missing
  bool init(const std::string& picture);
  void setPanelSize(Size);  // stretches the picture
  void setTitle(const std::string& text, float size);
  void setContentText(const std::string& text, float size, float sideMargin, float heightMargin);
  void setCallbackFunc(std::function<void(Node* button)> pressed) { m_pressed = std::move(pressed); }
  // In the middle of the screen, from where the caller may move it.
  Button* addButton(const std::string& normal, const std::string& pressed, const std::string& title, int tag);

 private:
  void buttonCallback(Node* button);
  Sprite* m_panel = nullptr;
  WeakPtr<Label> m_title, m_text;
  std::function<void(Node*)> m_pressed;
};
