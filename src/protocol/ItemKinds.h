#pragma once
// The numbers that item records and the item table use. They are plain enums inside namespaces, so that they
// compare with record fields directly: `row->kind == ItemKind::Silver`.
#include <cstdint>

// `stObjectLocation::type`
namespace LocationType {
enum : uint32_t {
  None = 0,  // as the target of a move: destroy the item
  Bag = 1,
  Worn = 2,
  TradeOffer = 5,
  ShopGoods = 7,
  Storage = 8,
  SubBag = 10,  // shares its cells with Bag; `table` tells the container in both
  MakeToBox = 11,
  OwnStall = 12,
  OtherStall = 13,
  StallView = 14,
  TradeTable = 16,
  MedicineBag = 19,
  TreasureWheel = 20,
  WornExtra1 = 21,
  WornExtra2 = 22,
};
}  // namespace LocationType

// `stObjectLocation::y` of a worn item
namespace EquipCell {
enum : uint16_t {
  None = 0,
  Head = 1,
  Body = 2,
  RightHand = 3,
  LeftHand = 4,
  Neck = 5,
  Wrist = 6,   // two sub-slots
  Finger = 7,  // two sub-slots
  Belt = 8,
  Feet = 9,
  SubBag = 11,     // two sub-slots
  MakeToBox = 12,  // two sub-slots
  Jewelry = 13,    // two sub-slots
  Fashion = 15,
  Fashion2 = 16,
  Amulet = 20,
  FirstHorseGear = 31,
  HorseCard = 36,
  Wings = 37,
  Medal = 38,
  DivineWeapon = 39,
  DivineBeast = 41,
  ImperialSword = 42,
  DragonRobe = 43,
  Treasure = 44,
  FirstAlbumCard = 101,
  FirstZodiac = 111,
  Spirit = 123,
};
}  // namespace EquipCell

// Bits of `_Object::kindFlags`
namespace ItemQuality {
enum : uint16_t { Fine = 1, Gold = 2, Holy = 4, SetPiece = 8, Purple = 16 };
}

// Bits of `_ObjectBase::priceFlags`
namespace PriceFlag {
enum : uint32_t { Honor = 1, Gold = 2, Points = 4, Recharge = 8 };
}

// `_ObjectBase::kind`. Kinds that only appear in lists, with no rule of their own, have no name.
namespace ItemKind {
enum : uint32_t {
  Material = 16,  // named by its level
  Potion = 17,
  Food = 19,
  Gold = 20,
  Arrows = 21,  // counted in `dur`
  SubBag = 23,
  Silver = 24,
  WristCharm = 26,
  FingerCharm = 27,
  ThirdCurrency = 30,
  Package = 31,
  TimedItem = 33,
  Quest = 34,
  Gem = 37,
  MakeToBox = 41,
  SkillBook = 44,
  LargeSubBag = 45,
  SkillUpItem = 51,
  TimeCharm = 52,
  HonorCharm = 53,
  TalentBook = 57,
  LifeReserve = 58,
  ManaReserve = 62,
  Fireworks = 63,
  UnsellableQuest = 65,
  StaminaReserve = 72,
  SoulStone = 78,
  Amulet = 80,
  ImperialSword = 88,
  DragonRobe = 89,
  Medal = 90,
  Frost = 91,
  Wings = 93,
  FirstDivineWeapon = 94,
  LastDivineWeapon = 96,
  FirstDivineBeast = 97,
  LastDivineBeast = 98,

  FirstGear = 101,
  ClothArmor = 101,
  LeatherArmor = 102,
  MetalArmor = 103,
  Blade = 104,
  Sword = 105,
  Axe = 106,
  Hammer = 107,
  Staff = 108,
  Bow = 109,
  Fan = 110,
  Stick = 111,
  Shield = 112,
  Helmet = 113,
  Belt = 114,
  Bracer = 115,
  Shoes = 116,
  Necklace = 117,
  Ring = 118,
  LastGear = 118,

  Costume = 119,
  SpecialWeapon = 120,
  FirstFashion = 124,
  LastFashion = 126,
  FirstHorseGear = 130,
  LastHorseGear = 134,
  Dagger = 136,
  GuardSword = 137,
  GuardMirror = 138,
  HorseCard = 140,
  FirstBanner = 141,
  LastBanner = 147,
  LongSpear = 155,
  ShortSpear = 156,
  FirstAlbumCard = 221,
  LastAlbumCard = 230,
  Treasure = 240,
  FirstTalismanStone = 241,
  LastTalismanStone = 246,
  FirstSpiritStone = 247,
  LastSpiritStone = 252,
  Spirit = 260,
  FirstSpiritGear = 261,
  LastSpiritGear = 266,
  FirstZodiac = 280,
  LastZodiac = 291,
};
}  // namespace ItemKind

// `_Object::baseId` of the items that have rules of their own
namespace ItemId {
enum : uint32_t {
  Silver = 665,
  FlyingCharm = 671,
  FixingStone = 678,
  CraftingStone = 679,
  SoulGem = 680,
  MakeToBox = 689,
  StorageChest = 695,
  ArmorGem = 748,
  HelmetGem = 749,
  BeltGem = 750,
  JewelryGem = 751,
  SingleAttributeReset = 755,
  LockStone = 794,
  FineStarStone = 795,
  PerfectStarStone = 799,
  FlyingCharm2 = 909,
  FirstRaceCard = 944,
  LastRaceCard = 949,
  TreasureChest = 963,
  TreasureChest2 = 964,
  SummonToken = 1700,
  FirstStarStone = 2960,
  LastStarStone = 2974,
  RaceTicket = 45678,
  FirstMountLook = 202400,
  LastMountLook = 202438,
};
}  // namespace ItemId
