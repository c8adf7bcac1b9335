#pragma once
// Names for the rows of the sample tables in sandbox/data/tables/. Ids that the client itself knows are in
// `ItemId` (protocol/ItemKinds.h) and `State` (model/States.h).
#include <cstdint>

namespace realm {

namespace item {
enum : uint32_t {
  IronSword = 1,
  BambooSword,
  LeafHat,
  LeatherArmor,
  ClothShoes,
  JadeRing,
  ClothCoat,
  ClothBelt,
  LeatherBracer,
  SilverNecklace,
  SteelBlade,
  Bow,
  Staff,
  Shield,
  Arrows,
  Fan,
  DragonSword = 21,
  DragonHelmet,
  DragonArmor,
  DragonShield,
  DragonNecklace,
  DragonBracer,
  DragonRing,
  DragonBelt,
  DragonBoots,
  Costume = 31,
  Medal,
  Wings,
  Pendant,
  Horseshoe = 41,
  Reins,
  Saddle,
  HorseArmor,
  Stirrups,
  HorseCard,
  SmallBag = 51,
  LargeBag,
  IronOre = 501,
  Ginseng,
  GoldOre,
  Mushroom,
  BoarMeat,
  Wood = 507,
  Silk = 517,
  Hide = 527,
  RawJade = 537,
  Crystal = 547,
  BoarTusk = 551,
  EldersLetter,
  LargeHpPotion = 578,
  BestHpPotion = 581,
  SmallHpPotion,
  MediumHpPotion,
  GoodHpPotion,
  LargeMpPotion,
  BestMpPotion = 588,
  SmallMpPotion,
  MediumMpPotion,
  LastMpPotion,
  RiceCake = 601,
  MushroomSoup,
  FirstMpDew = 611,
  LastMpDew = 614,
  LifeFlask = 655,
  Silver = 665,
  Gold,
  BonusPoints,
  Dragonfly = 671,
  TownScroll = 675,
  MapScroll,
  StarStone = 681,
  ManaFlask = 685,
  SwordBook = 701,
  ThunderBook,
  AttributeReset = 756,
  SkillReset,
  Fireworks = 1001,
  Rose = 1100,
  Bouquet = 1328,
  Amulet = 18001,
};
}

namespace npc {
enum : uint32_t {
  Boar = 101,
  Wolf,
  Buffalo,
  Bandit,
  Tiger,
  BullKing,
  WolfLeader,
  BanditLeader,
  WhiteTiger,
  GinsengPlant = 201,
  IronVein,
  Hunter = 436,
  Horse = 3201,
  WarHorse = 3203,
  TameWolf = 3301,
  Bodyguard,
  CartoonDog,
  CartoonTiger,
  Elder = 5001,
  Smith,
  Apothecary,
  Grocer,
  Storekeeper,
  Postman,
  Cook,
  Jeweler,
  Barber,
  Groom,
  GuildSteward,
  FamilyElder,
  Official,
  General,
  TempleKeeper,
  Trainer,
  Guard,  // this one and the following are in the east field
  Farmer,
  Shepherd,
  Herbalist,
  Miner,
  Scout,  // in the south field
};
}

namespace skill {
enum : uint32_t {
  FirePalm = 2,
  IceArrow,
  Thunder,
  Healing,
  GoldenBell,
  WindCut,
  LightStep,
  Toughness,
  Whirlwind,
  Rage,
  SwordWave,
  ThousandSwords,
  Calm,
  FireRain,
  IronWall = 101,
  EagleEye = 113,
  BeastTaming = 116,
  SpiritGathering = 122,
  CraneStep = 133,
  FirmEarth = 137,
  Benevolence,
  GreatHealing,
  HealingHand = 151,
  SharedLight,
  GuardedSpirit,
  FedSpirit,
  GoodWishes,
  Smithing = 401,
  Cooking,
  Alchemy,
  Claw = 451,
  Quake,
};
}

namespace buff {
enum : uint16_t { Slowed = 1, Healing, Shielded, Enraged, LightFooted, Blessed, FirstBlessing = 11 };
}

namespace school {
enum : uint32_t { None = 0, Sword = 1, Magic = 3, Summoning = 4, Fan = 5, Any = 9 };
}

// The names of the maps.
inline constexpr char kTown[] = "fenghuangcheng-main", kEastField[] = "dongjiao", kSouthField[] = "nanjiao";

// The bot who stands near the start, for everything that takes two players.
inline constexpr char kPartnerName[] = "TiểuMai";
// The bot who attacks others at the command `attack`.
inline constexpr char kEnemyName[] = "HắcPhong";

}  // namespace realm
