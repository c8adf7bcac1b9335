#pragma once
// The client's copy of the player's ten equipment sets. Edits stay local until the set is saved.
// Every set index is clamped to 0..9.
#include <array>
#include <span>
#include <string>
#include <vector>

#include "engine/scene/Tasks.h"
#include "model/EventNames.h"
#include "model/items/ItemStore.h"
#include "protocol/Outfits.h"

struct OneKeySlotDef {
  uint16_t subSlot, equipCell;
  const char* label;
  bool isMountPart = false;
};

class ZELOneKeyEquip {
 public:
  static constexpr const char* kEventUpdated = events::kOneKeyEquipUpdated;

  static ZELOneKeyEquip* getInstance();
  ZELOneKeyEquip();

  void forgetCharacter();     // also drops unsaved edits
  bool bringsAttack() const;  // one begins as soon as the set is worn
  void forgetAttack();        // cancels it
  void requestFromServer() const;
  void setFromServer(const One_Key_Equip* sets);  // ten of them; sets with unsaved edits are kept
  bool save(int set);                             // false: not connected, and the edits stay pending

  const One_Key_Equip* getSet(int set) const;
  std::string getSetName(int set) const;
  uint32_t getSetSkill(int set) const;                   // 0: none
  const _Object* findSlotItem(int set, int slot) const;  // null: empty, or no longer owned
  bool isConfigured(int set) const;                      // it records at least one item
  bool isSetWorn(int set) const;
  int getCurrentEquippedSetIndex() const;  // the set that is worn, else the last one put on, else -1

  int activeIndex() const { return m_activeIndex; }  // the set that the character window shows
  void setActiveIndex(int set);

  // These raise kEventUpdated.
  void setSetName(int set, const std::string& text);
  void setSetSkill(int set, uint32_t skill);
  void setSlotItem(int set, int slot, uint32_t itemId);
  void clearSet(int set);
  void readWornEquip(int set);
  void equipSet(int set);

  // Nothing calls these.
  static std::span<const OneKeySlotDef, kOutfitSlots> getSlotDefs();
  int countConfiguredSets() const;
  // Where the item goes when it is put on; false if it can't be worn. `preferredSubSlot` -1: none.
  bool resolveEquipCell(const _Object& item, int preferredSubSlot, int& subSlot, int& equipCell) const;

 private:
  struct PendingSwap {
    uint32_t itemId;
    stObjectLocation to;
  };
  using Moves = std::vector<PendingSwap>;

  void markEdited(int set);
  std::optional<stObjectLocation> placeFor(const _Object&, int preferredSubSlot, const Moves& planned) const;
  Moves planMoves(int set) const;
  void castSetSkillWhenReady(uint32_t skill, Moves);

  std::array<One_Key_Equip, kOutfitCount> m_sets{};
  std::array<bool, kOutfitCount> m_dirty{};
  int m_activeIndex = 0, m_lastEquippedIndex = -1;
  mutable uint16_t m_lastWrist = 1, m_lastFinger = 1;  // the sub-slots that were replaced last
  engine::Tasks m_tasks;
};
