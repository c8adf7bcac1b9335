#pragma once
#include "older/windows/items/CellGrid.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/shell/CoreShell.h"

struct KUiEquipPlace {  // where a worn item is shown: by the upper left corner of its cell
  int columns, rows;
  float x, y;
};
inline constexpr size_t kEquipPlaces = 15;  // by Gear
// On the panels of the plain edition, with cells 27 points wide.
inline constexpr KUiEquipPlace kPlainGearPlaces[kEquipPlaces] = {
    {2, 2, 119, 51},  {2, 3, 119, 111}, {2, 1, 119, 199}, {2, 4, 217, 122}, {2, 2, 217, 239},
    {1, 2, 46, 95},   {2, 1, 218, 83},  {1, 1, 46, 153},  {1, 1, 46, 183},  {1, 2, 46, 216},
    {2, 3, 119, 240}, {1, 1, 46, 51},   {1, 1, 46, 305},  {1, 1, 213, 297}, {1, 1, 247, 297}};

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

  void UpdateAllEquips(const query::WornGear&);  // it costs little if nothing has changed
  void addpicBox(const KUiObjAtPlace&);          // one place
  int chosenItem() const { return chosen() ? chosen()->object.index : 0; }

 protected:
  Rect boxOf(const KUiItemdObject&) const override;

 private:
  Places m_places{
      std::span<const KUiEquipPlace, kEquipPlaces>(static_cast<const KUiEquipPlace*>(nullptr), kEquipPlaces),
      0};
  struct Shown {
    int item = 0, durability = 0;
    bool unusable = false;  // the player may have become too weak for it
    bool operator==(const Shown&) const = default;
  };
  std::array<Shown, kEquipPlaces> m_shown{};
};
