#pragma once
#include <functional>
#include <string>

#include "engine/engine.h"

// A general popup: a background, a title, a text, and buttons that all close it. It is laid out when it is
// shown.
class PopupLayer : public Layer {
 public:
  // `isSprite`: frame 0 of a sprite, else a plain picture. Null without it.
  static PopupLayer* create(const std::string& background, bool isSprite) {
    return make<PopupLayer>(background, isSprite);
  }
  bool init(const std::string& background, bool isSprite);
  void onEnter() override;

  // Stretches the background; {}: the picture's own size.
  void setPanelSize(Size size) { m_panelSize = size; }
  void setTitle(const std::string& text, float letters);
  void setContentText(const std::string& text, float letters, float side, float top);  // margins
  void setCallbackFunc(std::function<void(Node* button)> pressed) { m_pressed = std::move(pressed); }
  bool addButton(const std::string& normal, const std::string& selected, const std::string& title, int tag);

  // Its pieces, which may be replaced before it is shown.
  Node* getMenuButton() const { return m_menu; }
  void setMenuButton(Node* menu) { m_menu = menu; }
  Sprite* getSpriteBackGround() const { return m_background; }
  void setSpriteBackGround(Sprite* background) { m_background = background; }
  Sprite* getSprite9BackGround() const { return m_stretched; }  // the one for a set size
  void setSprite9BackGround(Sprite* background) { m_stretched = background; }
  Label* getLabelTitle() const { return m_title; }
  void setLabelTitle(Label* title) { m_title = title; }
  Label* getLabelContentText() const { return m_text; }
  void setLabelContentText(Label* text) { m_text = text; }

 protected:
  std::string m_font;  // of its texts; "": the engine's

 private:
  void buttonCallback(Node* sender);

  RefPtr<Node> m_menu;
  RefPtr<Sprite> m_background, m_stretched;
  RefPtr<Label> m_title, m_text;
  std::function<void(Node*)> m_pressed;
  Size m_panelSize, m_margins;
};
