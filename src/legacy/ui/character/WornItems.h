#pragma once
#include "legacy/ui/items/CellGrid.h"
#include "world/shell/Codes.h"

struct KUiEquipPlace {  // where a worn item is shown: by the upper left corner of its cell
  int columns, rows;
  float x, y;
};
inline constexpr size_t kEquipPlaces = 15;  // by Gear

// The items that a character wears. They look the same in all windows, at places of each window's own.
class WornItems : public CellGrid {
 public:
  struct Places {
    std::span<const KUiEquipPlace, kEquipPlaces> places;
    float unit;  // of a cell with one column and row
  };
  static WornItems* create(const Places& places, bool draggable) {
    return make<WornItems>(places, draggable);
  }
  bool init(const Places&, bool draggable);

  void UpdateAllEquips(
      Query worn);  // Query::Equipment or ViewedEquipment; costs little if nothing has changed
  void addpicBox(const KUiObjAtPlace&);  // one place
  int chosenItem() const { return chosen() ? chosen()->object.index : 0; }

 protected:
  Rect boxOf(const KUiItemdObject&) const override;

 private:
  Places m_places{
      std::span<const KUiEquipPlace, kEquipPlaces>(static_cast<const KUiEquipPlace*>(nullptr), 15), 0};
  std::array<std::pair<int, int>, kEquipPlaces> m_shown{};  // item and durability
};
