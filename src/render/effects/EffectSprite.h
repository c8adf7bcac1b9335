#pragma once
// The one animated sprite of a magic effect, built from the sprite fields of its record.
#include <string>
#include <string_view>

#include "engine/engine.h"

struct MagicDataPropertyLayout;

// What the sprite field of a record names: "123", "pack\123" or "pack/123".
struct EffectSpriteName {
  static EffectSpriteName parse(std::string_view text, int baseFrame);

  std::string pack;  // "": one of the magic packs
  int group = 0;
  bool wanted = false;      // false: the effect has no sprite
  bool projectile = false;  // from the pack "obj"; it is rotated and flies straight to the target
};

class EffectSprite {
 public:
  // Adds the sprite to `effect`, if a pack has it. `direction` is used when `from` equals `to`.
  void build(Node& effect, const MagicDataPropertyLayout&, Vec2 from, Vec2 to, int direction,
             bool fromWeapon);
  void retargetSpriteDirection(int direction);
  void rotateAlong(Vec2 heading);
  void turnTowards(Vec2 heading);  // by choosing one of its directions

  Sprite* sprite() const { return m_sprite; }  // null: none
  bool isProjectile() const { return m_name.projectile; }
  int frameCount() const { return m_frameCount; }
  float frameDelay() const { return m_frameDelay; }  // seconds

 private:
  int directionAlong(Vec2 heading) const;
  void findSprite(int frame, int baseFrame);
  bool tryPack(const std::string& pack, int frame, int baseFrame);
  void playOnce(int animEndMode);

  Sprite* m_sprite = nullptr;
  EffectSpriteName m_name;
  std::string m_spritePack;  // the one that had it
  int m_spriteFrame = 0, m_frameCount = 0;
  float m_frameDelay = 0;
  int m_direction = 0, m_directionCount = 8;
  int m_directionParts = 0;  // 2 or more: one animation holds all directions, one after the other
};
