#pragma once
// Where the local player's items can lie.
#include <cstddef>

// The container codes of `KUiObjAtRegion`.
namespace Container {
inline constexpr int kHand = 1, kQuickItems = 3, kBag = 5, kOwnOffer = 6, kWorn = 8, kShop = 9, kStorage = 11,
                     kBox1 = 12, kBox2 = 13, kBox3 = 14, kCompanion = 15, kGive = 18, kItemBox = 19,
                     kMaterials = 20;
}

// The places of the server's messages and of `ItemPos`.
enum class Place : int {
  None = 0,
  Hand = 1,
  Worn = 2,
  Bag = 3,
  Storage = 4,
  Box1 = 5,
  Box2 = 6,
  Box3 = 7,
  Companion = 8,
  OwnOffer = 9,
  PartnerOffer = 10,
  QuickItems = 11,
  Give = 12,
  ItemBox = 13,
  Materials = 14,
};

struct ItemPos {
  int nPlace = 0;  // a Place
  int nX = 0, nY = 0;
  int nExtra1 = 0, nExtra2 = 0;  // travel with the position; nothing reads them
};

struct PlaceInfo {
  Place place;
  int room;           // of the item list's grids; -1: it has none
  int width, height;  // in cells
  int container;      // 0: the partner's offer has a notice of its own
};
inline constexpr PlaceInfo kPlaces[] = {
    {Place::Hand, -1, 1, 1, Container::kHand},
    {Place::Worn, -1, 1, 15, Container::kWorn},
    {Place::Bag, 0, 5, 6, Container::kBag},
    {Place::Storage, 1, 5, 6, Container::kStorage},
    {Place::Box1, 2, 5, 6, Container::kBox1},
    {Place::Box2, 3, 5, 6, Container::kBox2},
    {Place::Box3, 4, 5, 6, Container::kBox3},
    {Place::Companion, 5, 5, 6, Container::kCompanion},
    {Place::OwnOffer, 6, 6, 2, Container::kOwnOffer},
    {Place::PartnerOffer, 8, 6, 2, 0},
    {Place::QuickItems, 9, 3, 1, Container::kQuickItems},
    {Place::Give, 10, 5, 3, Container::kGive},
    {Place::ItemBox, -1, 1, 100, Container::kItemBox},
    {Place::Materials, 13, 2, 4, Container::kMaterials},
};

constexpr const PlaceInfo* infoOf(Place place) {  // null: no such place
  for (const PlaceInfo& info : kPlaces)
    if (info.place == place) return &info;
  return nullptr;
}

// Where gear is worn.
enum class Gear : int {
  Helm,
  Armor,
  Belt,
  Weapon,
  Boots,
  Cuff,
  Amulet,
  Ring1,
  Ring2,
  Pendant,
  Horse,
  Mask,
  Cape,
  Seal,
  Ornament,
  Count
};
