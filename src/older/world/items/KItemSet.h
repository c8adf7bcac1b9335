#pragma once
#include <array>
#include <cstdint>

#include "core/memory/KLinkArray.h"

class KItem;

// What the server sends of an item: enough to generate the same one here.
struct ItemSource {
  int genre = 0, detail = 0, particular = 0;
  int series = 0, level = 1, luck = 0;
  std::array<int, 6> magic{}, rong{};
  bool hasRows = true;  // false: gold equipment without these
  std::array<int, 7> mine{};
  int tag = 0;
  uint32_t seed = 0;
  int goldId = 0;  // above 0: gold equipment, by its row
  int platina = 0;
  int stack = 1, enhance = 0;
  int mode = 0;                                            // the grade
  int year = 0, month = 0, day = 0, hour = 0, minute = 0;  // when it expires; year 0: never
  int rongCount = 0, refineStep = 0;
};

// Which slots of `Item` are in use. Everything that makes an item here returns its slot, or 0 if all are
// taken.
class KItemSet {
 public:
  enum Wear { Attack, Defend, Move, Equip };

  KItemSet();

  // Any item of the server's messages.
  int Create(const ItemSource&);
  int AddCilentItem(const ItemSource&);  // all but gold
  int AddGold(const ItemSource&);
  int AddRondomGold(const ItemSource&);

  void Remove(int slot);
  int SearchID(uint32_t serverId) const;
  int FindFreeItemSet() const { return m_FreeIdx.GetNext(0); }

  int m_nItemPriceScale = 100, m_nMagicPriceScale = 10, m_nLevelPriceScale = 1000;  // of repairs

  // Nothing calls these.
  int AddOther(const ItemSource&);
  int AddRong(const ItemSource&);
  int Add(const KItem*);  // a copy
  int ReSetItem();        // releases all
  void SetID(int slot);   // a new id, for an item that the server doesn't know
  int GetAbradeRange(int wear, int place) const;

 private:
  template <class Fill>
  int take(ItemSource, Fill fill);
  void use(int slot);
  void loadWear();

  int m_nIDCounter = 100;
  KLinkArray m_FreeIdx, m_UseIdx;
  std::array<std::array<int, 15>, 4> m_nAbradeRange{};
};
