#pragma once
#include <array>
#include <cstdint>

class ISkill;

struct KUiSkillData {  // a skill in the lists that windows get
  static constexpr unsigned kWindow = 0x20004, kShortcut = 0x40004;
  unsigned kind = 0;
  int id = 0, level = 0;
};

// The skills of one character. Entries have the indexes 1 to 79; 0 means none.
class KSkillList {
 public:
  static constexpr int kSize = 80, kMaxLevel = 63;
  static constexpr int kWindowSkills = 50, kShortcutSkills = 65;  // the most that a window's list gets

  struct Entry {
    int nSkillId = 0;  // 0: free
    int nLevel = 0;    // learned
    uint32_t nNextCastTime = 0, nNextHorseCastTime = 0;
    int nCurLevel = 0;  // at which it is cast
    int nAddPoint = 0;  // bonus levels from equipment
    int nEnChance = 0, nEnChanceApplied = 0;
    int nStyle = -1;
    int nEqtLimit = 0;
    bool bIsExp = false;  // gains experience
    int nExpNeeded = 0, nCurExp = 0;
  };
  int m_nOwnerNpc = 0;
  std::array<Entry, kSize> m_Skills{};

  static bool isBasic(int id) { return id == 1 || id == 2 || id == 53; }  // always at level 1
  static bool isIndex(int i) { return i > 0 && i < kSize; }
  const Entry& entry(int i) const { return m_Skills[isIndex(i) ? static_cast<size_t>(i) : 0]; }

  int FindSame(int id) const;
  int FindFree() const;
  int GetSkillPosition(int id) const;  // -1: no such id
  int GetLevel(int id) const { return GetLevelByListidx(FindSame(id)); }
  int GetLevelByListidx(int i) const;
  int GetCurrentLevel(int id) const { return GetCurrentLevelByIdx(FindSame(id)); }
  int GetCurrentLevelByIdx(int i) const { return entry(i).nCurLevel; }
  void SetAddPointByIndex(int i, int n);
  void SetSkillEnChance(int id, int n);

  int GetCurSkillExp(int id) const { return GetCurSkillExpByListidx(FindSame(id)); }
  int GetCurSkillExpByListidx(int i) const { return entry(i).nCurExp; }
  int SetCurSkillExp(int i, int n);

  bool CanCast(int id, uint32_t now) const { return CanCastByIndex(FindSame(id), now); }
  bool CanCastByIndex(int i, uint32_t now) const;
  void SetNextCastTimeByIndex(int i, uint32_t t);
  void SetHorseNextCastTimeByIndex(int i, uint32_t t);
  static bool CheckNoSkill(const char* column, int id);

  // Changes. They apply the skill if it is passive.
  int Add(int id, int level, int = 0, int = 0, int addPoint = 0, int curExp = 0, int = 0);  // the index
  void SetSkillLevel(int id, int level);
  int SetLevel(int i, int level);
  int IncreaseLevel(int i, int delta, int noCast, int resetExp);
  void ReEnChance();  // counts anew how much the skills raise each other

  // What the windows list. `out` has room for kWindowSkills or kShortcutSkills.
  int GetSkillSortList(KUiSkillData* out) const;
  int GetLeftSkillSortList(KUiSkillData* out) const { return shortcuts(out, true); }
  int GetRightSkillSortList(KUiSkillData* out) const { return shortcuts(out, false); }

  // For automatic play: the id of the n-th such skill; with n below 1 their number.
  int GetNextSkillState(int n) const;
  int GetNextSkillFight(int n) const;
  int GetNextSkillAura(int n) const;

  // Nothing calls these.
  int GetCount() const;
  int SetSLevel(int id, int n, int add) { return SetSLevelByListidx(FindSame(id), n, add); }
  int SetSLevelByListidx(int i, int n, int add);
  void SetAddPoint(int id, int n) { SetAddPointByIndex(FindSame(id), n); }
  void AddCEnChance(int id, int n);
  int GetSkillExp(int id) const { return GetSkillExpByListidx(FindSame(id)); }  // needed for the next level
  int GetSkillExpByListidx(int i) const;
  void SetSkillExp(int id, int n);
  void SetSkillExpByListidx(int i, int n);
  bool IsSkillExp(int id) const { return IsSkillExpByListidx(FindSame(id)); }
  bool IsSkillExpByListidx(int i) const { return entry(i).bIsExp; }
  int AddSkillExp(int id, int n, int add) { return AddSkillExpByListidx(FindSame(id), n, add); }
  int AddSkillExpByListidx(int i, int n, int add);
  int GetNextCastTime(int id) const { return GetNextCastTimeByIndex(FindSame(id)); }  // -1: none
  int GetNextCastTimeByIndex(int i) const;
  int GetHorseNextCastTime(int id) const { return GetHorseNextCastTimeByIndex(FindSame(id)); }
  int GetHorseNextCastTimeByIndex(int i) const;
  void SetNextCastTime(int id, uint32_t t) { SetNextCastTimeByIndex(FindSame(id), t); }
  void SetHorseNextCastTime(int id, uint32_t t) { SetHorseNextCastTimeByIndex(FindSame(id), t); }
  int SetSkillLevelDirectlyUsingId(unsigned long id, unsigned long level);
  int SetSkillLevelDirectlyUsingIndex(unsigned long i, unsigned long level);
  int Remove(int id);
  void RemoveAllSkill();

 private:
  Entry* at(int i) { return isIndex(i) ? &m_Skills[static_cast<size_t>(i)] : nullptr; }
  static bool isValid(int id);
  static void refresh(Entry&, const ISkill&);
  static void copyExperience(Entry&, const ISkill&);
  void applyPassive(ISkill&) const;
  int shortcuts(KUiSkillData* out, bool left) const;
  template <class Test>
  int pick(int n, Test) const;
};
