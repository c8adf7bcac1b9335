#pragma once
#include <array>
#include <cstdint>

#include "core/memory/KLinkArray.h"

// What a level gives, by series (metal, wood, water, fire, earth). Values outside the tables are 0.
class KLevelAdd {
 public:
  int Init();                        // 0: a file is missing
  int GetLevelExp(int level) const;  // to reach the next level
  int GetLifePerVitality(int series) const { return value(LifePerVitality, series); }
  int GetStaminaPerVitality(int series) const { return value(StaminaPerVitality, series); }
  int GetManaPerEnergy(int series) const { return value(ManaPerEnergy, series); }
  int GetFireResist(int series, int level) const { return resist(FireResist, series, level); }
  int GetColdResist(int series, int level) const { return resist(ColdResist, series, level); }
  int GetPoisonResist(int series, int level) const { return resist(PoisonResist, series, level); }
  int GetLightResist(int series, int level) const { return resist(LightResist, series, level); }
  int GetPhysicsResist(int series, int level) const { return resist(PhysicsResist, series, level); }

  // Nothing calls these.
  int GetLifePerLevel(int series) const { return value(LifePerLevel, series); }
  int GetStaminaPerLevel(int series) const { return value(StaminaPerLevel, series); }
  int GetManaPerLevel(int series) const { return value(ManaPerLevel, series); }
  int GetLeadExpShare(int series) const { return value(LeadExpShare, series); }

 private:
  enum Column {
    LifePerLevel,
    StaminaPerLevel,
    ManaPerLevel,
    LifePerVitality,
    StaminaPerVitality,
    ManaPerEnergy,
    LeadExpShare,
    FireResist,
    ColdResist,
    PoisonResist,
    LightResist,
    PhysicsResist,
    Columns
  };
  int value(Column, int series) const;
  int resist(Column, int series, int level) const;

  std::array<int, 500> m_LevelExp{};
  std::array<std::array<int, 5>, Columns> m_Values{};
};

// Levels of leadership, 1 to 100.
class KTeamLeadExp {
 public:
  int Init();
  int GetLevel(uint32_t experience, int currentLevel) const;
  int GetMemNumFromLevel(int level) const;
  uint32_t GetLevelExp(int level) const;

  // Nothing calls this.
  int GetMemNumFromExp(uint32_t experience) const;  // how many members may follow

 private:
  struct Level {
    uint64_t experience = 0;
    int members = 1;
  };
  std::array<Level, 100> m_Levels{};
};

struct KNewPlayerAttribute {  // of a new character, by series
  int Init();
  std::array<int, 5> m_nStrength{}, m_nDexterity{}, m_nVitality{}, m_nEngergy{}, m_nLucky{};
};

struct TongCreateRules {  // what founding a guild takes
  int level = 60, leadLevel = 10, money = 500'000, item = -1, campFee = 0;
};

// The records in `Player`, and the tables of levels. The tables read their files at the first use.
class KPlayerSet {
 public:
  KPlayerSet();
  int Init();  // 0: a table is missing

  KLevelAdd m_cLevelAdd;
  KTeamLeadExp m_cLeadExp;
  KNewPlayerAttribute m_cNewPlayerAttribute;
  TongCreateRules m_TongCreate;

  // Nothing calls these.
  int FindFree() const { return m_FreeIdx.GetNext(0); }
  int FindSame(uint32_t playerId) const;
  int FindPlayerID(int npcIndex) const;
  int FindClient(int connection) const;
  int FindNameID(const char* name) const;
  int CheckLiXian(const char* name) const;
  static int FindByTongName(const char*) { return 1; }
  int GetFirstPlayer() { return m_nListCurIdx = m_UseIdx.GetNext(0); }
  int GetNextPlayer() { return m_nListCurIdx = m_nListCurIdx ? m_UseIdx.GetNext(m_nListCurIdx) : 0; }

 private:
  template <class Test>
  int find(Test test) const;

  KLinkArray m_FreeIdx, m_UseIdx;
  int m_nListCurIdx = 0;
};
