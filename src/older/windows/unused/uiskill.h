#pragma once
#include "older/windows/unused/PopupLayer.h"

// The general popup with the icon of the character's last skill in its middle.
class uiskill : public PopupLayer {
 public:
  static uiskill* create(const std::string& background, bool isSprite) {
    return make<uiskill>(background, isSprite);
  }
  bool init(const std::string& background, bool isSprite);
  void onEnter() override;

  Sprite* getParentNode_Fight() const { return m_fight; }  // the icon
  void setParentNode_Fight(Sprite* icon) { m_fight = icon; }

 private:
  RefPtr<Sprite> m_fight;
};
