#pragma once
#include "engine/engine.h"

// A board of emotions. One that is dragged onto a character is sent with that character's name, any other
// with the player's own.
class EmotionPanel : public Layer {
 public:
  bool init();

 private:
  void addEmotion(ScrollView&, int id, Vec2 at);
  void showDragged(Frame*, Vec2 at);
  void hideDragged();

  WeakPtr<Sprite> m_dragged;  // beside the panel, in the HUD
};
