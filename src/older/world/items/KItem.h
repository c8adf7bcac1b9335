#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "core/text/SharedText.h"
#include "older/world/items/KMagicAttrib.h"

class KNpc;
struct ItemCommon;
struct KEQCP_BASIC;
struct KEQCP_REQ;
struct KMACP;
struct KBASICPROP_EQUIPMENT;
struct KBASICPROP_EQUIPMENT_GOLD;
struct KBASICPROP_EQUIPMENT_PLATINA;
struct KBASICPROP_EQUIPMENT_UNIQUE;
struct KBASICPROP_MEDICINE;
struct KBASICPROP_MEDMATERIAL;
struct KBASICPROP_MINE;
struct KBASICPROP_QUEST;
struct KBASICPROP_TOWNPORTAL;
struct KBASICPROP_FUSION;

namespace ItemGenre {
inline constexpr int kEquipment = 0, kMedicine = 1, kMine = 2, kUnusable = 3, kQuest = 4, kTownPortal = 5,
                     kFusion = 6;
}

// `DetailType` of equipment. Where each kind is worn: `GetEquipPlace`.
namespace EquipKind {
inline constexpr int kMelee = 0, kRange = 1, kArmor = 2, kRing = 3, kAmulet = 4, kBoots = 5, kBelt = 6,
                     kHelm = 7, kCuff = 8, kPendant = 9, kHorse = 10, kMask = 11, kCape = 12, kSeal = 13,
                     kOrnament = 14, kCount = 15;
}

// What the generator needs to make the same item as the server. It stays with the item.
struct ItemRecipe {
  uint32_t RandomSeed = 0;
  std::array<int, 6> MagicAttribRow{};  // lines of magicattrib.txt, or the levels to draw attributes of
  std::array<int, 6> RongAttribRow{};   // lines of GoldMagic.txt or magicattrib.txt
  std::array<int, 7> MineValue{};
  int GeneratorTag = 0;
  int Quality = 0;  // 0 to 10: where its values lie between those of the table
};

// An item of the local player, a shop or another player's stall. `Item[slot]` holds them, `ItemSet` hands out
// the slots, and everything else refers to them by slot.
class KItem : public ItemRecipe {
 public:
  int Index = 0;          // its slot; 0: it isn't in use
  uint32_t ServerId = 0;  // by which the server's messages name it

  int Genre = 0, DetailType = 0, ParticularType = 0;
  int ObjectKind = 0;
  int Stackable = 0;
  int Width = 0, Height = 0;  // in cells
  int StallPrice = 0;         // 0: it isn't for sale
  int Price = 0, BasePrice = 0;
  uint8_t PriceCurrency = 0;  // 0 and 1: money, 2: Xu; for the others see ItemRequests.cpp
  // Whether the server has told `PriceCurrency` and `Durability`. Descriptions leave out what it hasn't.
  bool KnowsCurrency = true, KnowsDurability = true;
  int Level = 0;
  int Series = 0;  // 0 to 4
  std::string Name;
  std::string OwnerName;
  std::string Intro;
  std::string IntroRef;  // for descriptions: `Intro`, or what its script answered
  SharedText ImageFile;
  int InForce = 0;  // 0: worn without effect
  int SuitId = 0, SuitFirstId = 0, SuitCount = 0;
  int GoldId = 0;  // above 0 for gold and platinum equipment
  int PlatinaFlag = 0;
  int StackCount = 0;
  int EnhanceLevel = 0;  // 0 to 30
  int Grade = 0;         // 0 normal, 1 to 6 purple, 7 blue, 8 drawn gold
  int ExpireYear = 0, ExpireMonth = 0, ExpireDay = 0, ExpireHour = 0, ExpireMinute = 0;  // year 0: never
  int Tradeable = 0;
  int RongMax = 0, RongLevel = 0, RongValue = 0, RongCount = 0;
  int Bound = 0;
  int LockState = 0;               // an ItemBinding
  int LockTime = 0;                // YYYYMMDDHH
  std::array<int, 4> ItemValue{};  // [1]: the attribute row of a stone or a fusion item
  int IsWhere = 0;                 // refine state of blue equipment
  int ShowParticular = 0;
  int Restriction = 0, RestrictionIsLevel = 0;  // the only map it works on, or a level
  int HorseRes = 0;                             // above 0: replaces its look
  int Durability = -1;                          // -1: it never wears

  std::array<KMagicAttrib, 7> BaseAttrib;
  std::array<KMagicAttrib, 6> RequireAttrib, MagicAttrib, RongAttrib;
  std::array<KMagicAttrib, 2> YinAttrib;                            // of gold equipment, from level 5 and 10
  std::array<KMagicAttrib, 6> MagicAttribBackup, RongAttribBackup;  // before enhancement

  int PaintX = 0, PaintY = 0;

  void SetIndex(int slot) { Index = slot; }
  void Remove() { Index = 0; }

  // Kind and grade
  int IsGold() const { return GoldId; }
  int IsPlatina() const { return PlatinaFlag > 0 && GoldId > 0; }
  int IsPurple() const { return Grade >= 1 && Grade <= 6 ? Grade : 0; }
  int IsBlue() const { return (Grade == 0 || Grade == 7) && GoldId <= 0 && MagicAttrib[0].Type > 0; }
  int getItemKind() const;  // 1 gold, 2 normal or blue, 3 purple, 0 another grade
  bool isPrecious() const;  // gear for which a merchant pays far less than it has cost
  int GetPoint() const { return Grade; }
  int IsRong() const { return RongCount; }
  int GetIsWhere() const { return IsWhere; }
  int GetMagicCount() const;
  int GetTotalMagicLevel() const;  // how many rows its attributes come from

  // Attributes
  int CheckRequirement(int type) const;
  int GetItemMagicLevel(int i) const;  // base, requirements and magic counted as one list

  static int CheckItemInfo(int genre, int detail, int particular, const char* column);

  // From a row of the item tables. Each assignment sets all common fields.
  KItem& operator=(const KBASICPROP_EQUIPMENT&);
  KItem& operator=(const KBASICPROP_EQUIPMENT_GOLD&);
  KItem& operator=(const KBASICPROP_EQUIPMENT_PLATINA&);
  KItem& operator=(const KBASICPROP_EQUIPMENT_UNIQUE&);
  KItem& operator=(const KBASICPROP_MEDICINE&);
  KItem& operator=(const KBASICPROP_MEDMATERIAL&);
  KItem& operator=(const KBASICPROP_MINE&);
  KItem& operator=(const KBASICPROP_QUEST&);
  KItem& operator=(const KBASICPROP_TOWNPORTAL&);
  KItem& operator=(const KBASICPROP_FUSION&);

  // These return 0 for null and 1 otherwise. They draw random numbers in a fixed order: see ItemGenerator.
  int SetAttrib_CBR(const KBASICPROP_EQUIPMENT*);
  int SetAttrib_CBR(const KBASICPROP_EQUIPMENT_GOLD*);
  int SetAttrib_BCBR(const KBASICPROP_EQUIPMENT_PLATINA*);
  int SetAttrib_RCBR(const KBASICPROP_EQUIPMENT_GOLD*, int withoutFaction);
  int SetAttrib_Base(const KEQCP_BASIC* seven);
  int SetAttrib_Req(const KEQCP_REQ* six, int withoutFaction);
  int SetAttrib_MA(const KMagicAttrib* six);
  int SetAttrib_RON(const KMagicAttrib* six);
  int SetAttrib_Yin(const KMagicAttrib* two);

  // On the wearer. `hidden`: how many of the attributes 1, 3 and 5 are active. `grade`: see `gradePair`.
  void ApplyMagicAttribToNPC(KNpc*, int hidden, const int* grade);
  void RemoveMagicAttribFromNPC(KNpc*, int hidden, const int* grade);
  void ApplyHiddenMagicAttribToNPC(KNpc*, int k);  // k: 1 to 3
  void RemoveHiddenMagicAttribFromNPC(KNpc*, int k);
  std::array<int, 2> gradePair() const;  // the class (1 blue, 2 purple, 3 gold) and its refine state or level

  // Wear, repair, stacks, enhancement, expiry
  int GetMaxDurability() const;  // -1: none
  int CanBeRepaired() const;
  int GetRepairPrice() const;
  int CanStack(int otherSlot) const;  // onto that item
  int Stack(int count);
  int EnChance(int level);
  int EnChanceRong(int level);
  int EnChanceBao(int) { return 1; }
  static int CheckEnChance(const char* column, int value);
  void SetTime(int year, int month, int day, int hour, int minute);
  int CheckItemTime() const;  // 0: it has expired

  // Nothing calls these.
  int IsReceptacle() const { return 1; }
  int HoldItem(int, int, int) const { return 1; }
  const KMagicAttrib* GetRequirement(int i) const;  // null: there is none
  int CheckReqability(int type) const { return CheckRequirement(type); }
  void SetItemMagicLevel(int i, int value);
  int HaveMaigc(int type, int min1, int max1, int min2, int max2, int min3, int max3) const;  // -1: any value
  void Paint(int x, int y, int showCount, int extra, int mode);
  static int ExtractChars(const char* text, int width, std::string* out);
  static int GeteventID(int magicId);
  static int CheckBluePin(int magicId, int value);
  static int CheckWenPin(int magicId, int value);
  int SetMagicAttrib(const KMagicAttrib* six) { return SetAttrib_MA(six); }
  int SetAttrib_MAB(const KMACP* six);
  int SetAttrib_MAC(const int* rows);
  int SetAttrib_Bao(const KMagicAttrib*) { return 1; }
  int SetBaseAttrib(const KMagicAttrib* seven);
  int SetRequireAttrib(const KMagicAttrib* six);
  void SetBackUpMagicAttrib();
  void SetBackUpRmagicAttrib();
  void SetBackUpBmagicAttrib() {}
  int Gen_Equipment_Unique(const KBASICPROP_EQUIPMENT*, const KBASICPROP_EQUIPMENT_UNIQUE*);
  int Abrade(int rate);
  int GetTimeItem(int field) const;  // 0 year to 4 minute
  // Its description, with color tags. `priceDivisor`: the shown price is Price / priceDivisor.
  std::string GetDesc(bool showPrice, int priceDivisor, int activeHidden, int equipped) const;
  void SetItemInfo(int value);  // runs its description script, if it has one

 private:
  KMagicAttrib* attributeAt(int i);
  void setCommon(const ItemCommon&);
  void clearAttributes();
  template <size_t N>
  void take(const KMagicAttrib* from, std::array<KMagicAttrib, N>& to);
  void applyAll(KNpc*, int hidden, const int* grade, int sign);
  void applyHidden(KNpc*, int k, int sign);
  void enhance(std::array<KMagicAttrib, 6>&, const std::array<KMagicAttrib, 6>& backup, int level);
};
