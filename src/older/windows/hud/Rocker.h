#pragma once
// A ring with a knob that follows the finger.
#include "engine/engine.h"

class Rocker : public Layer {
 public:
  void Active();
  bool isTouched() const { return m_isTouched; }
  float getAngleSigned() const;  // of the knob around the center, 0 to 360 degrees, counterclockwise
  static float getRad(Vec2 from, Vec2 to);  // the same of any direction, in radians
  float getVelocity() const { return m_center.distance(m_target); }

  // Nothing calls these.
  Vec2 getDirection() const;  // from the knob to the center, of length 1
  void Inactive();
  void setTouchEnabled(bool);

 protected:
  void build(Vec2 center, float radius, Sprite* knob, Sprite* ring, bool follows);
  void place(Vec2 center);  // ring and knob
  void pull(Vec2 touch);    // the knob towards a touch, as far as the radius allows
  void release();           // the knob back into the middle
  void showAs(uint8_t opacity);
  virtual void updatePos();  // each frame while it is active
  static bool isTrading();

  Vec2 m_center, m_target;  // m_target: where the knob moves to
  float m_radius = 0;
  bool m_follows = false;  // it moves to where a touch begins
  bool m_isActive = false, m_isTouched = false;
  WeakPtr<Sprite> m_knob, m_ring;
  TouchListener* m_listener = nullptr;
};

// Walks the character in one of 8 directions for as long as it is held.
class HRocker : public Rocker {
 public:
  static HRocker* HRockerWithCenter(Vec2 center, float radius, Sprite* knob, Sprite* ring, bool follows);
  void initWithCenter(Vec2 center, float radius, Sprite* knob, Sprite* ring, bool follows);
  void update(float) override { updateMovement(); }
  bool isPointOnPad(Vec2 at) const;
  static int directionOf(float degrees);  // one of the world's 64

 protected:
  void updatePos() override;

 private:
  bool onTouchBegan(const Touch&);
  void onTouchMoved(const Touch&);
  void onTouchEnded();
  void tapBeside(Vec2 at) const;
  void updateMovement();

  bool m_isHeld = false;         // by a finger
  bool m_skipsFirstMove = true;  // a touch isn't a direction yet
  int m_direction = 0;
};

// The same for aiming: it only moves its knob. Its owner hands it the touches. Nothing uses it.
class KSkillRocker : public Rocker {
 public:
  static KSkillRocker* KSkillRockerWithCenter(Vec2 center, float radius, Sprite* knob, Sprite* ring,
                                              bool follows);
  void initWithCenter(Vec2 center, float radius, Sprite* knob, Sprite* ring, bool follows);
  bool onTouchBegan(const Touch&);
  void onTouchMoved(const Touch&);
  void onTouchEnded();
  void setSpritePiont(Vec2);
  void setSpriteOpacity(int opacity) { showAs(static_cast<uint8_t>(opacity)); }
  void setSpriteVisible(bool visible) { setVisible(visible); }
};
