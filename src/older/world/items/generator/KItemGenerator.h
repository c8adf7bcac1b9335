#pragma once
#include <array>

#include "older/world/items/KItemSet.h"
#include "older/world/items/generator/KLibOfBPT.h"

class KItem;
struct KMagicAttrib;

struct ShopTerms {  // how a shop offers an item; values below 1 keep the template's price
  int price = 0, basePrice = 0;
  int bound = 0;
  int currency = 0;
};

// The row of a type in a table that has one row for each of its levels.
int levelRow(int type, int level, int levels);

// Makes an item from the numbers that the server sends, with the very values that the server gave it. For
// that, random numbers must be drawn in exactly the server's order: one draw too many changes all that
// follow. All functions return 0 if there is no such template.
class KItemGenerator {
 public:
  KItemGenerator() { Init(); }
  int Init();  // reads the tables

  // Equipment; the five differ in where their attributes come from.
  int Gen_Equipment(const ItemSource&, KItem*, const ShopTerms* = nullptr);  // a shop's fixed goods
  // Goods that the server describes
  int Gen_EquipmentCilent(const ItemSource&, KItem*);  // the player's items

  // Gold and platinum equipment, by its row
  int GetGoldItemByIndex(const ItemSource&, KItem*);
  int GetPlatinaByIndex(const ItemSource&, KItem*);
  int GetGoldItemByRong(const ItemSource&, KItem*);
  int GetPlatinaItemByRong(const ItemSource&, KItem*);
  int GetGoldItemByRandom(const ItemSource&, KItem*);

  // The rest
  int Gen_Medicine(const ItemSource&, KItem*, const ShopTerms* = nullptr);
  int Gen_Quest(const ItemSource&, KItem*, const ShopTerms* = nullptr);
  int Gen_Mine(const ItemSource&, KItem*, const ShopTerms* = nullptr);
  int Gen_Fusion(const ItemSource&, KItem*);
  int Gen_TownPortal(KItem*);
  int GetMedicineCommonAttrib(int detail, int level, KItem*);

  // Draws up to six attributes; `levels` ends with the first 0.
  int Gen_MagicAttrib(int kind, const int* levels, int series, int luck, KMagicAttrib* six);

  KBASICPROP_MAGICATTRIB* GetMARecord(int i) { return library.GetMARecord(i); }
  KLibOfBPT library;

  // Nothing calls these.
  int Gen_paiEquipment(const ItemSource&, KItem*, const ShopTerms* = nullptr);
  int Gen_EquipmentRong(const ItemSource&, KItem*);
  int Gen_ExistEquipment(const ItemSource&, KItem*);
  int GetEquipmentCommonAttrib(int kind, int particular, int level, int series, KItem*);
};
