/*
 * Keeps the player's school as a row number and takes its camp and name from g_Faction. The first
 * school stays known after leaving, which tells a former member from a newcomer.
 */
#include "older/world/player/KPlayerFaction.h"

#include <algorithm>

#include "older/world/items/KFaction.h"

int KPlayerFaction::AddFaction(int series, const char* name) {
  return AddFaction(series, g_Faction->GetID(series, name));
}

int KPlayerFaction::AddFaction(int series, int number) {
  if (series < 0 || series > 4 || number < 0 || number >= KFaction::kCount) return 0;
  // Only the first joining sets the first school: joining 3 and then 7 leaves 3 as first, 7 as
  // current and a count of 2.
  if (!m_nAddTimes++) m_nFirstFaction = number;
  m_nCurFaction = number;
  return 1;
}

int KPlayerFaction::GetGurFactionCamp() const {
  constexpr int kNewcomer = 0, kFormerMember = 4;
  if (m_nCurFaction < 0) return m_nFirstFaction < 0 ? kNewcomer : kFormerMember;
  return std::max(g_Faction->GetCamp(m_nCurFaction), 0);
}

std::string KPlayerFaction::GetCurFactionName() const {
  // Damaged by a conversion, but the server names it so.
  constexpr char kFormerMember[] = "\xEF\xBF\xBD\xEF\xBF\xBD\xEF\xBF\xBD\xEB\xBD\xAD\xEF\xBF\xBD\xEF\xBF\xBD";
  if (m_nCurFaction < 0 && m_nFirstFaction >= 0) return kFormerMember;
  const KFaction::Record* const faction = g_Faction->record(m_nCurFaction);
  return faction ? faction->Name : std::string();
}
