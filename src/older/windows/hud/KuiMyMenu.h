#pragma once
#include "engine/engine.h"

// Holds the skill keys, whose tag is their skill. Depending on the key's mode a press casts at once, or a
// small stick aims first.
class KuiMyMenu : public Node {
 public:
  enum Mode {
    AtOnce = 0,       // the skill finds its target
    OnRelease = 1,    // where the stick points
    WhileHeld = 2,    // there again and again
    WhereFacing = 3,  // again and again, in the direction that the character looks
  };
  static KuiMyMenu* create() { return make<KuiMyMenu>(); }
  bool init();
  void update(float) override;

  void setDialogPosition(Vec2 at) { setPosition(at); }
  void setPlayerPoint(Vec2 at) { m_player = at; }  // the own character on the screen
  static int GetModelSkillByID(int skill);         // the mode of its key
  void Active() { m_isActive = true; }
  void Inactive() { m_isActive = false; }  // takes no presses

  // ---- The small stick
  void setSpritePiont(Vec2 at);
  void setSpriteVisible(bool);
  static Vec2 facing(int direction);  // one of 64; a vector of length 1, y up

  // Nothing calls these.
  void setSpriteOpacity(uint8_t opacity) { m_base->setOpacity(opacity); }  // of its ground
  void setSpriteOrder(int z);
  float getAngleSigned() const;  // of its knob, 0 to 360 degrees, counterclockwise
  Vec2 getDirection() const { return (m_center - m_knobAt).normalized(); }
  float getVelocity() const { return m_center.distance(m_knobAt); }

 private:
  bool onTouchBegan(const Touch&);
  void onTouchMoved(const Touch&);
  void onTouchEnded(bool cancelled);
  Node* keyAt(Vec2 world) const;
  void aimAt(Vec2 fromPlayer);
  void cast() const;
  void showMarker(bool) const;
  void updatePos();
  void updateMode();

  int m_skill = 0, m_mode = AtOnce;
  std::optional<uint32_t> m_firstCast;  // of this press, in the world's ticks
  float m_radius = 0;                   // how far the skill reaches, in points
  Vec2 m_player, m_aim;                 // on the screen
  Vec2 m_center, m_knobAt;              // of the small stick
  bool m_isActive = true;
  WeakPtr<Node> m_pressed;
  float m_keyScale = 1;  // while it isn't pressed
  WeakPtr<Sprite> m_base, m_knob, m_ring;
};
