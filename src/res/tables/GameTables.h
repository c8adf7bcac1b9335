#pragma once
// The rows of the game's tables, as stored in "datas/tables/*.tbl": a count, then the rows.
#include <cstddef>
#include <cstdint>

#include "core/text/FixedText.h"

#pragma pack(push, 1)

struct _ObjectBase {  // objectbase.tbl: what all items of one type have in common
  uint32_t id;
  FixedText<32> name;
  uint32_t kind;
  uint32_t maxCount;   // of a stack; below 2 the item doesn't stack
  uint32_t seriesKey;  // equipped items of one kind with equal keys and grades at most one apart form a set
  uint32_t reqLevel;
  uint32_t gradeKey;
  uint32_t reserved56;
  uint32_t addLife, addMana;
  uint32_t reserved68;
  uint32_t physAttackMin;
  uint32_t physAttackMax;  // for a bag: its columns
  uint32_t magicAttackMin;
  uint32_t magicAttackMax;  // for a bag: its rows
  uint32_t physDefence, magicDefence;
  uint32_t attackSpeed, moveSpeed;
  uint32_t hitRate, dodgeRate;  // percent
  uint32_t starUpgradable;      // 0: can't be repaired or upgraded
  uint32_t composeMaxLevel;
  uint32_t composeNext;  // 0: the last of its chain
  uint32_t questUseKind;
  FixedText<32> craftSkill;  // a skill's id and level, as decimal numbers
  FixedText<256> materials;  // decimal numbers with any separators
  uint32_t equipSlot;        // 1 to 9: the equipment slot; 11: an additional bag
  uint32_t value;            // durability for equipment; otherwise an amount that depends on the kind
  int32_t price;             // 0: use price2
  uint32_t wornPicture;
  uint32_t groundFrame;   // the item's picture on the ground
  uint32_t iconFrame;     // its icon in a bag
  uint32_t pictureFrame;  // its large picture
  uint32_t aura;          // 0xRRGGBB; 0 or all bits set: none
  uint8_t reserved448[8];
  FixedText<256> description;
  uint32_t nameColour;  // 0xRRGGBB; the sound of weapons, food and potions
  uint32_t hitSound;
  uint32_t pickupSound;
  int32_t price2;
  uint8_t reserved728[8];
  uint32_t cooldown;    // seconds
  uint32_t priceFlags;  // which currency
  uint32_t wornPicture2;
  uint8_t reserved748[164];
  FixedText<96> extraLine;
};
static_assert(sizeof(_ObjectBase) == 1008 && offsetof(_ObjectBase, materials) == 160 &&
              offsetof(_ObjectBase, equipSlot) == 416 && offsetof(_ObjectBase, description) == 456 &&
              offsetof(_ObjectBase, wornPicture2) == 744 && offsetof(_ObjectBase, extraLine) == 912);

struct _HairStyle {  // hairstyle.tbl
  uint32_t id;
  FixedText<32> name;
  uint32_t characterType;  // 1 or 2
  uint32_t actionPicture;
  uint32_t pictureFrame;
  uint32_t price;  // silver
  uint32_t forNewCharacters;
};
static_assert(sizeof(_HairStyle) == 56);

struct _HairColor {  // HairColour.tbl
  uint32_t id;
  FixedText<32> name;
  uint32_t colour;  // 0xFFRRGGBB
  uint32_t price;
};
static_assert(sizeof(_HairColor) == 44);

struct _HeadList {  // HeadListBase.tbl
  uint32_t id;
  FixedText<16> name;
  uint32_t characterType;  // 1 or 2
  uint32_t picture;
  uint32_t price;
};
static_assert(sizeof(_HeadList) == 32);

struct _NpcBase {  // npcbase.tbl
  uint32_t id;
  FixedText<32> name;
  uint32_t type;
  uint32_t level;
  uint8_t reserved44[8];
  uint32_t bodyAnimation;
  uint32_t picture;  // of mounts and pets
  uint32_t reserved60;
};
static_assert(sizeof(_NpcBase) == 64);

struct KnightTitle {  // knight.tbl
  uint32_t id;
  FixedText<32> title;
  uint32_t threshold;
};
static_assert(sizeof(KnightTitle) == 40);

struct _SkillBase {  // skillbase.tbl; skilllevelbase.tbl has one row for each level
  uint32_t id;
  FixedText<32> name;
  uint32_t level;
  uint32_t school;  // 1 to 8; 9 fits every school
  uint32_t branch;
  uint32_t branchPoints;  // points required in the branch to learn this level
  struct {
    uint32_t id, level;  // 0: none
  } needed[2];
  uint32_t reserved68;
  uint32_t reqLevel;    // of the character
  uint32_t cooldownMs;  // 0 counts as 500
  uint32_t reserved80;
  uint32_t relatedSkill;  // shares that skill's states, hotkey slot and icon
  uint32_t flags;         // 1: cast at once
  uint32_t range;         // 0: the caster; 1, 3: cells ahead; 11: the whole screen
  uint32_t type;          // 3: passive
  uint32_t magicId;       // see ZELPropertyManager
  uint32_t usableRiding;
  uint32_t reserved108;
  uint32_t bookItem;  // needed to learn this level; 0: none
  union {
    uint32_t kind;              // only 0, 1 and 4 have a magic property
    FixedText<32> weaponKinds;  // decimal numbers with any separators; empty: any weapon
  };
  uint8_t reserved148[4];
  uint32_t manaCost, lifeCost;
  uint32_t singleTargetReduction;  // percent
  FixedText<512> extraLine;
  uint32_t neededItem, neededItemCount;
  uint32_t reserved684;
};
static_assert(sizeof(_SkillBase) == 688 && offsetof(_SkillBase, cooldownMs) == 76 &&
              offsetof(_SkillBase, kind) == 116 && offsetof(_SkillBase, manaCost) == 152 &&
              offsetof(_SkillBase, neededItem) == 676);

struct CharTypeInfo {  // built in
  uint32_t type, sex;
  uint32_t bodyPicture;
  uint32_t portraitFrame;
  FixedText<32> className;
  uint32_t groups[6];
  uint8_t reserved72[44];
  uint32_t hairPicture;
};
static_assert(sizeof(CharTypeInfo) == 120);

#pragma pack(pop)
