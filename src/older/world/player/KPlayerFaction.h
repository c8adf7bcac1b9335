#pragma once
#include <string>

// The school that the player belongs to: a row of `g_Faction`.
struct KPlayerFaction {
  void LeaveFaction() { m_nCurFaction = -1; }
  int GetCurFactionNo() const { return m_nCurFaction; }
  std::string GetCurFactionName() const;

  int m_nCurFaction = -1, m_nFirstFaction = -1;  // -1: none
  int m_nAddTimes = 0;

  // Nothing calls these.
  void Release() { *this = {}; }
  int AddFaction(int series, const char* name);
  int AddFaction(int series, int number);  // 0: refused
  static int OpenCurSkillLevel() { return 1; }
  static void SetSeries(int) {}
  int GetGurFactionCamp() const;
};
