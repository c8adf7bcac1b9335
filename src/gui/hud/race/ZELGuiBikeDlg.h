#pragma once
// The HUD of the bicycle race: two slots for race cards, and an arrow towards the next waypoint.
#include <array>

#include "engine/engine.h"
#include "protocol/ItemRecord.h"

class ZELMainPlayer;

class ZELGuiBikeDlg : public Layer {
 public:
  static ZELGuiBikeDlg* create() { return make<ZELGuiBikeDlg>(); }
  static const char* itemName(int baseId);  // empty if it is no race card
  // Plays a card on the selected player and those nearby, riders first. False if nothing was sent.
  static bool SendBikeSkill(uint64_t thisId, int baseId);

  bool init();
  void update(float dt) override;
  void close();

  void Clear();
  bool AssignItem(const _Object& item);  // false: no race card, or both slots are taken
  void Additem(int baseId);              // a card that the server hands out
  void useItem(int slot);
  void SetRaceActive(bool active);
  void SetNavArrow(int cellX, int cellY, int hidden);

 private:
  struct Slot {
    int baseId = 0;       // 0: empty
    uint32_t thisId = 0;  // of the card in the bag; 0: not found yet
    Node* node = nullptr;
    Label* label = nullptr;
  };

  void buildSlot(int slot, Vec2 center);
  Slot* freeSlot();
  uint32_t findCard(int baseId) const;
  void setCard(Slot&, int baseId, uint32_t thisId);
  void followRiding(bool riding, float dt);
  void followBag();
  void updateArrow();
  Node* arrowFor(int sector);

  std::array<Slot, 2> m_slots;
  int m_waypointX = 0, m_waypointY = 0;
  bool m_arrowHidden = true;
  bool m_active = false, m_wasRiding = false;
  float m_idleSeconds = 0;
  Node* m_arrow = nullptr;
  int m_arrowSector = -1;
  bool m_arrowIsDrawn = false;  // the pictures are missing, so it is a triangle
};
