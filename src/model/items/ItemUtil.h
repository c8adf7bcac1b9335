#pragma once
// What every item window asks about one item: its table row, name, equipment cell and pictures.
// Prices are in ItemPrices.h, money and duration texts in MoneyText.h, questions about the bag in
// ItemStore.h.
#include <optional>
#include <string>

#include "protocol/ItemRecord.h"
#include "res/sprites/ResourceLocation.h"
#include "res/tables/GameTables.h"

inline constexpr char c_szItemGrpPack[] = "data\\items.zip";

const _ObjectBase* GetObjectBase(uint32_t baseId);  // null: no such row
uint32_t kindOfItem(uint32_t baseId);               // 0: no such row

// The row's name, behind the record's prefix ("Hiếm-") if it has one.
std::string BuildDisplayName(const _Object& item);
// The row's name, else the record's, else "Vật phẩm".
std::string plainItemName(const _Object& item);
std::string nameWithCount(const _Object& item);  // "Da thú (50)"; for what concerns the whole stack

// The number that a cell shows: `dur` for arrows, `count` for everything else.
uint32_t shownCount(const _Object& item);
// A record that shows an item type rather than an owned item, such as shop goods.
_Object makePreviewItem(uint32_t baseId, uint32_t count = 1, uint8_t upgradeLevel = 0);

uint16_t IsEquipItem(uint32_t kind);  // the EquipCell of that kind; 0: it can't be worn

// Without a row these return a location that draws nothing.
stResourceLocation GetItemPicLocation(const _Object& item);  // the icon
stResourceLocation GetItemPatternPicLocation(const _Object& item);
stResourceLocation GetObjectImageLocation(const _ObjectBase* row);    // the icon
stResourceLocation GetObjectBasePicLocation(const _ObjectBase* row);  // the large picture

// The picture of a filled socket in group 4 of "data\interfaces.gl"; -1: not a gem.
int gemFrame(uint32_t gemBaseId);
inline constexpr int kOpenSocketFrame = 605;

// Nothing calls these.
const char* ItemKind2String(uint32_t quality);  // null: not a single ItemQuality value
bool IsHandsArm(uint32_t kind);                 // takes both hands
inline bool IsTonic() { return false; }
bool IsCellItemType(uint32_t cell, uint32_t kind);
std::optional<std::string> GetTableContext(uint32_t cell);  // a blank and the cell's name
stResourceLocation GetItemPattern2PicLocation(const _Object& item);
stResourceLocation GetObjectBasePatternPicLocation(const _ObjectBase* row);
stResourceLocation GetObjectBasePattern2PicLocation(const _ObjectBase* row);
