#pragma once
#include <array>

class KLuaScript;

// Types of golden monsters. All but the boss are known by the color of their names.
namespace GoldType {
inline constexpr int kGreen = 1, kLastBlue = 4, kLastYellow = 11, kLastRed = 16, kBoss = 16;
}

// The golden (elite) forms of monsters, from "\settings\npc\NpcGoldTemplate.txt".
class KNpcGoldTemplate {
 public:
  struct Resistance {
    int value = 0, max = 0;
  };
  struct Row {
    // Factors
    int Exp = 0, Life = 0, LifeReplenish = 0, AttackRating = 0, Defense = 0, MinDamage = 0, MaxDamage = 0;
    // Added
    int Treasure = 0, WalkSpeed = 0, RunSpeed = 0, AttackSpeed = 0, CastSpeed = 0;
    int SkillID = 0, SkillLevel = 0;
    std::array<Resistance, 5> resist{};  // fire, cold, lighting, poison, physics
  };
  int Init();  // 0: no table
  const Row& row(int type) const;
  int m_RowCount = 0;

 private:
  std::array<Row, 31> m_Rows{};  // by type, from 1
};

// Whether a character is golden, and what it was before.
class KNpcGold {
 public:
  void Init(int npcIndex);
  void SetGoldCurrentType(int type, int = 0);  // 1 to 16; others make it plain without changing its values
  void RecoverBackData();
  int GetGoldType() const { return m_GoldApplied ? m_GoldType : 0; }
  void ClientClearState();

  // Nothing calls these.
  void SetGoldType(int capable);
  void SetGoldTypeAndBackData();
  void SetBossTypeAndBackData(int type);
  void RandChangeGold(int flag, int type, int subWorldIdx);
  static int GetGoldNpcLevelDataFromScript(KLuaScript*, const char* key, int series, const char* value,
                                           int level);

 private:
  void apply(int type);

  int m_NpcIndex = 0;
  bool m_GoldCapable = false, m_GoldApplied = false;
  int m_GoldType = 0;
  std::array<KNpcGoldTemplate::Resistance, 5> m_ResistBackup{};

  // Only for functions that nothing calls
  void backUp();
};

// Three shares of experience that lapse when the local player goes away from a monster. Nothing uses
// them.
class KNpcDeathCalcExp {
 public:
  struct Share {
    bool active = false;
    int value = 0, countdown = 0;
  };
  void Init(int npcIndex);
  void Clear() { m_Shares = {}; }
  void Active();  // one tick

  std::array<Share, 3> m_Shares{};

 private:
  int m_NpcIndex = 0;
};
