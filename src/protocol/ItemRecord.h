#pragma once
// The record of one item and the place where it lies. The server fills every field; the client copies it
// whole. The record is packed: index its arrays (`item.gems[i]`) instead of taking pointers or ranges of
// them.
#include <cstddef>
#include <cstdint>

#include "core/text/FixedText.h"
#include "protocol/ItemKinds.h"

#pragma pack(push, 1)

struct stObjectLocation {
  uint32_t type;   // LocationType
  uint32_t table;  // which container: 0 is the main bag, otherwise the `thisId` of a sub-bag or a make-to box
  uint16_t x;      // column; of a worn item the sub-slot, 0 or 1
  uint16_t y;      // row; of a worn item the EquipCell

  bool operator==(const stObjectLocation&) const = default;
  bool isInBag() const { return type == LocationType::Bag || type == LocationType::SubBag; }
  bool isInMainBag() const { return isInBag() && table == 0; }
  bool isWorn() const { return type == LocationType::Worn; }
};

// What one enhancement system adds to an item.
struct ItemBonus {
  uint32_t hp;
  uint32_t pAtkMin, pAtkMax;
  uint32_t mAtkMin, mAtkMax;
  uint32_t pDef, mDef;
};

// Indexes of `_Object::bonus`.
namespace BonusBlock {
enum : int {
  Green,
  Purple,
  FightSoul,
  DragonSlot,
  DragonStar,
  MendStone,
  Medal,  // also divine weapons and beasts
  Frost,  // also wings
  Artifact,
  Refine,
  Glory,
  BeastStone,
  Album,
  DragonDescent,
  DefyHeaven,
  SoulJade,
  ShadowRebirth,
  ImperialSword,
  DragonRobe,
  Treasure,
  Zodiac,
  Spirit,
  SpiritJade,
  DragonPhoenix,
  Shenfu = 31,
  Obsidian,
  GoldStone,
  Count,
};
}  // namespace BonusBlock

struct _Object {
  static constexpr uint32_t kPreviewId =
      0xFFFFFFFF;  // `thisId` of a record that shows an item type, such as shop goods
  static constexpr uint32_t kOpenSocket = 0xFFFFFFFF;  // in `gems`
  static constexpr uint16_t kNoElement = 255;          // in `soulElement`; every value above 4 means none
  static constexpr int kElements = 5, kAttributes = 5, kStates = 12, kChainBonuses = 10, kChainLength = 5,
                       kGems = 6;

  uint32_t thisId;  // the key of an owned item
  uint32_t baseId;  // its `_ObjectBase` row; 0: no item
  FixedText<32> name;
  stObjectLocation location;
  uint32_t count;        // of a money item: the amount
  uint8_t upgradeLevel;  // stars; of a material its level
  uint16_t kindFlags;    // ItemQuality bits
  uint32_t expBonus;
  uint16_t needLevel;
  uint32_t needRebirth;
  uint32_t maxStarsEver;
  uint16_t mendStoneTier;
  uint32_t fightSoulStars;
  uint16_t starGrade;
  uint16_t dragonStarLevel;
  uint16_t medalLevel;
  uint16_t frostLevel;
  uint16_t blessingGrade;
  uint16_t artifactGrade;
  uint16_t wingLevel;
  uint16_t divineWeaponLevel;
  uint16_t rareGrade;
  uint8_t reserved97[6];
  uint16_t kindLevel221;  // level of an album card
  uint16_t dragonDescentTier;
  uint16_t defyHeavenLevel;
  uint16_t soulJadeLevel;
  uint16_t shadowRebirth;
  uint16_t kind88Level;  // of the imperial sword
  uint16_t kind89Level;  // of the dragon robe
  uint8_t reserved117[6];
  uint16_t treasureLevel;
  uint16_t zodiacLevel;
  uint16_t spiritLevel;
  uint16_t spiritJadeInlaysMade;
  uint16_t dragonPhoenixLevel;
  uint8_t reserved133[14];
  uint16_t shenfuInlaysMade;
  uint16_t obsidianInlaysMade;
  uint16_t goldStoneInlaysMade;
  uint16_t refineLevel;
  uint16_t beastStoneInlaysMade;
  uint16_t gloryValue;

  uint32_t hp, mp;  // percent for fashion; of a potion `hp` is its sub-type
  uint32_t hpFlat;  // fashion only
  uint32_t pAtkMin, pAtkMax;
  uint32_t mAtkMin, mAtkMax;
  uint32_t pDef, mDef;
  ItemBonus bonus[BonusBlock::Count];

  uint8_t reserved1147[2];
  uint16_t attackSpeed, moveSpeed;
  uint16_t hitRate, dodgeRate;  // percent, as are all rates below
  uint8_t reserved1157[4];
  uint16_t attrs[kAttributes];   // strength, intelligence, agility, spirit, constitution
  uint16_t attrs2[kAttributes];  // added to `attrs`
  uint16_t soulElement;
  uint16_t prop1183;
  uint16_t hpRegen, mpRegen;
  uint16_t prop1189;
  uint16_t holyStrikeRate, heavyHitRate;
  uint16_t pAtkPct, pDefPct, mAtkPct, mDefPct;
  uint16_t resist[kStates];  // lower chance to suffer each state
  uint16_t markX, markY;     // a recorded map position
  uint8_t reserved1231[2];
  uint16_t prop1233;
  uint8_t reserved1235[36];
  uint16_t skillSeries, skillSeriesBonus;
  uint16_t inflict[kStates];  // added chance to inflict each state
  uint8_t lifeStealRate;
  uint16_t lifeStealAmount;
  uint8_t manaStealRate;
  uint16_t manaStealAmount;
  uint8_t damageToMana;
  uint8_t prop1306, prop1307;
  uint8_t silverDropRate, doubleExpRate, treasureDropRate;
  uint8_t locked;                          // soul lock
  uint8_t sockets[kChainBonuses];          // values of the soul-chain bonuses
  uint16_t soulChainBaseId[kChainLength];  // ends at the first 0
  uint8_t reserved1332[12];
  uint16_t dur;          // durability, uses left, minutes left or arrows left
  uint16_t maxDur;       // 0: the item has no durability
  uint32_t gems[kGems];  // 0: no socket; kOpenSocket; otherwise the gem's base id
  uint32_t price;        // of one unit in a stall or shop
  uint8_t reserved1376[4];
  FixedText<128> maker;  // of a map scroll: the name of the place

  bool isPreview() const { return thisId == kPreviewId; }
};

#pragma pack(pop)

static_assert(sizeof(stObjectLocation) == 12 && sizeof(ItemBonus) == 28 && sizeof(_Object) == 1508);
static_assert(offsetof(_Object, count) == 52 && offsetof(_Object, kindLevel221) == 103 &&
              offsetof(_Object, treasureLevel) == 123 && offsetof(_Object, shenfuInlaysMade) == 147 &&
              offsetof(_Object, bonus) == 195 && offsetof(_Object, attrs) == 1161 &&
              offsetof(_Object, resist) == 1203 && offsetof(_Object, skillSeries) == 1271 &&
              offsetof(_Object, locked) == 1311 && offsetof(_Object, dur) == 1344 &&
              offsetof(_Object, maker) == 1380);
