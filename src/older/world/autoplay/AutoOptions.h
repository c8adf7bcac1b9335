#pragma once
// What the player has chosen for automatic play. One table has all options: the dialog's controls, loading
// and saving follow it, and the steps read the values here.
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "core/Global.h"

class KIniFile;

// In the order of the dialog's rows: an option stands below the one before it, on the same page, unless
// `kBlocks` in KuiAutoPlay.cpp begins a block with it. The names are those of the file.
enum class Auto : uint8_t {
  // Life and mana; when it returns to town
  LifeCK,
  Life1,
  Life2,
  Life3,
  ManaCK,
  Mana1,
  Mana2,
  Mana3,
  TPLifeLCK,
  TPLifeEdit,
  TPLifeCK,
  TPManaCK,
  TPDmgEqCK,
  TPDmgEqEdit,
  TPFullResposCK,
  TPFullResposEdit,
  TDUseTTLCK,
  TDUseSkillsCK,
  TDUseGiaiDocCK,
  // Errands in town
  AIFullAutoCK,
  AIBuyLifeCK,
  AmountBlood,
  KindBlood,
  AIBuyManaCK,
  AmountMana,
  KindMana,
  AIBuyGiaiDocCK,
  AmountAntidote,
  KindAntidote,
  AIBanRacCK,
  AISuaDoCK,
  AIMuaTDPCK,
  AIXaPhuCK,
  XaPhu,
  AICatDoCK,
  AIRutTienCK,
  AIRutTienEdit,
  AICatTienCK,
  AICatTienEdit,
  AIPassRuongEdit,
  AINhanDVCK,
  // Fighting
  RadiusEdit,
  FightNearCK,
  FightNearEdit,
  FollowTargetCK,
  FightPlayerCK,
  SelfPK,
  FightNpcCK,
  OverTargetCK,
  HorseAuto,
  NMBuffCK,
  NMBuffEdit,
  NMBuffToDoiCK,
  ChatTheGioiCK,
  ChatPhuCanCK,
  ChatNhamSoPhutEdit,
  ChatNhamEdit,
  // Picking up
  AutoPickUpCK,
  KhongNhatTBCK,
  PickUpRange,
  KhongBoSotCK,
  TrongThanhCK,
  TienDacPhamCK,
  LocTrangBiCK,
  GiuTBGiaCaoCK,
  GiuTBGiaCaoEdit,
  GiuDayChuyenNgocBoiCK,
  NumAttribute,
  SapXepHanhTrangCK,
  // Moving and the team
  DCNgauNhienCK,
  DanhBanDoCK,
  QuanhDiemCK,
  QuanhDiemToaDoEdit,
  PhamViMapEdit,
  DanhQuaiTrenDuongCK,
  QuayQuaiCK,
  DanhTheoToaDoCK,
  TheoSauDTCK,
  KhoangCachTheoSauEdit,
  TuDongMoiCK,
  AutoInvite,
  LoiMoiCK,
  AutoAccept,
  TuKichMemCK,
  KichMemSoPhutEdit,
  TuRoiNhomCK,
  RoiNhomSoMemEdit,
  RoiNhomSoPhutEdit,
  Count
};

struct AutoOption {
  enum Kind : uint8_t { Check, Number, Text, Choice, Password };
  Auto id;
  const char* key;      // in the file
  const char* section;  // there
  Kind kind;
  const char* absent;  // the value without an entry
  int most;            // characters of a number or a text
  const char* label;   // "": none. Only check boxes and `kOwnRow` of KuiAutoPlay.cpp begin a row
  // Of a choice: the beginning of their keys in `strCoreInfo`; "1" to N: those numbers.
  const char* rows = "";
};
std::span<const AutoOption> autoOptionTable();
const AutoOption& optionOf(Auto);
std::vector<std::string> rowsOf(const AutoOption&);  // what can be chosen, ready to show
const char* hintOf(const AutoOption&);               // what an empty field shows

struct AutoPoint {  // around which the character fights
  int map = 0, x = 0, y = 0;
  std::string name;  // of the map
};

struct BoughtPotion {
  Auto buys, name, amount;
};
inline constexpr BoughtPotion kBoughtPotions[] = {
    {Auto::AIBuyLifeCK, Auto::KindBlood, Auto::AmountBlood},
    {Auto::AIBuyManaCK, Auto::KindMana, Auto::AmountMana},
    {Auto::AIBuyGiaiDocCK, Auto::KindAntidote, Auto::AmountAntidote}};

struct AttributeFilter {  // equipment with at least this value is kept
  uint8_t attribute = 0;
  std::string name;
  int least = 0;
};

struct KeptName {
  std::string name;
  uint8_t series = 5;  // 5: any
};

class AutoOptions {
 public:
  bool on(Auto) const;
  int number(Auto) const;  // an empty field counts as its hint; 0 for a text that is no number
  const std::string& text(Auto) const;
  bool isRow(Auto, int row) const;  // whether that row of a choice is chosen, from 1

  void set(Auto, const std::string&);
  void set(Auto, bool);  // of options that exclude each other, the others go off

  bool fightsAroundPoint() const;    // on this map
  bool fightsAnywhere() const;       // also if the point lies on another map
  int potionsToBuy(int kind) const;  // his stock after the errands. 1: life, 2: mana, 3: antidotes
  void fightAroundHere();            // remembers where the own character stands
  void placeAnchor() const;          // tells the own character around which point it fights

  void load();                     // of the own character; makes its file if there is none
  void loadOnce();                 // unless they are loaded already
  void save();                     // of the character whose options were loaded
  bool restoreDefaults();          // false: refused, because automatic play is on
  bool filtersAttributes() const;  // whether the player has chosen any
  std::string file() const;

  AutoPoint m_aroundPoint;
  std::array<int, 3> m_stateSkills{};  // kept up on the own character; 0: none
  std::vector<AttributeFilter> m_attributeFilter;
  std::vector<KeptName> m_keepNames;
  std::vector<std::string> m_dontNeedNames, m_useNames, m_sellNames, m_avoidedPlayers;

 private:
  void loadLists();
  void loadPassword(KIniFile&);

  std::array<std::string, static_cast<size_t>(Auto::Count)> m_values;
  std::string m_loaded;  // the file
  std::string m_savedPassword;
};
inline Global<AutoOptions> autoOptions;

bool isNamed(const std::vector<std::string>& names, const std::string& name);  // in any case
