#pragma once
#include "scene/entities/ZELEntity.h"

// An item on the ground: its picture and a name plate.
class ZELItem : public ZELEntity {
 public:
  static ZELItem* create();
  void loadItemData(uint32_t baseId, const std::string& name, uint16_t flags, uint8_t refine);
  void startDropBounce();

  void update(float dt) override;
  bool usesEntityNameLabel() const override { return false; }
  Rect getTouchBoundingBox() const override;
  bool plateContains(Vec2 point) const;  // in the entity layer; false while it falls

  uint32_t m_itemBaseId = 0;
  uint16_t m_itemFlags = 0;  // its grade: 0 white, 1 blue, 2 gold, 4 green, 16 purple
  uint8_t m_itemLevel = 0;   // its stars, or the level of a material from 0
  uint32_t m_itemExtra = 0;  // the owner's id; 0: anybody may take it

 private:
  bool m_bouncing = false;
  float m_bounceHeight = 0, m_bounceVelocity = 0;
  uint32_t m_landSoundId = 0;
  Node* m_iconNode = nullptr;  // picture and plate; the bounce moves it
  Size m_plateSize;
};
