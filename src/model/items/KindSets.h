#pragma once
// Groups of item kinds and ids that several rules share.
#include "model/items/IdSet.h"
#include "protocol/ItemKinds.h"

// Weapons, armor and jewelry of a character.
inline constexpr IdSet kCharacterGearKinds{{ItemKind::FirstGear, ItemKind::LastGear},
                                           {ItemKind::Dagger, ItemKind::GuardMirror},
                                           {ItemKind::FirstBanner, ItemKind::LastBanner},
                                           {ItemKind::LongSpear, ItemKind::ShortSpear}};
inline constexpr IdSet kHorseGearKinds{{ItemKind::FirstHorseGear, ItemKind::LastHorseGear}};
// Everything that takes stars.
inline constexpr IdSet kStarGearKinds = kCharacterGearKinds | kHorseGearKinds;

inline constexpr IdSet kFashionKinds{{ItemKind::FirstFashion, ItemKind::LastFashion}};
// Their attack, life and mana values are percentages.
inline constexpr IdSet kPercentKinds = kFashionKinds | IdSet{ItemKind::Costume};

inline constexpr IdSet kDivineWeaponKinds{{ItemKind::FirstDivineWeapon, ItemKind::LastDivineWeapon}};
inline constexpr IdSet kDivineBeastKinds{{ItemKind::FirstDivineBeast, ItemKind::LastDivineBeast}};
inline constexpr IdSet kAlbumKinds{{ItemKind::FirstAlbumCard, ItemKind::LastAlbumCard}};
inline constexpr IdSet kTreasureKinds{{ItemKind::Treasure, ItemKind::LastSpiritStone}};
inline constexpr IdSet kSpiritKinds{{ItemKind::Spirit, ItemKind::LastSpiritGear}};
inline constexpr IdSet kZodiacKinds{{ItemKind::FirstZodiac, ItemKind::LastZodiac}};

inline constexpr IdSet kMoneyKinds{ItemKind::Silver, ItemKind::Gold};

// Used from the bag, or carried in an equipment cell.
inline constexpr IdSet kCarriedKinds{ItemKind::ThirdCurrency, ItemKind::LifeReserve, ItemKind::ManaReserve,
                                     ItemKind::StaminaReserve};

inline constexpr IdSet kRaceCardIds{{ItemId::FirstRaceCard, ItemId::LastRaceCard}};
inline constexpr IdSet kLeveledStoneIds{ItemId::FixingStone, ItemId::CraftingStone};
