/*
 * Keeps one packed block of rankings and hands out pointers into it. Init replaces the whole
 * block, so lists fetched earlier then show the new data. The faction methods share one bounds
 * check, and GetTopTen turns a kind number into a call of the list methods.
 */
#include "older/world/unused/KLadder.h"

#include <cstring>

namespace {

// A faction's entry in an array that begins with "none".
template <class Array>
auto* of(Array& values, int faction) {
  // -1 leads to entry 0 and 9 to entry 10. Faction 10 gives index 11, which is past the end and
  // yields null.
  const auto index = static_cast<size_t>(faction + 1);
  return faction >= -1 && index < values.size() ? &values[index] : nullptr;
}
template <class Array>
int numberOf(Array values, int faction) {  // by value: in the packed record, the numbers are misaligned
  const auto* value = of(values, faction);
  return value ? *value : 0;
}

}  // namespace

int KLadder::Init(const void* data, size_t size) {
  // Only the exact size is accepted, since the bytes are copied straight over the packed record.
  if (!data || size != sizeof m_block) return 0;
  std::memcpy(&m_block, data, size);
  return 1;
}

const LadderList* KLadder::TopTenFacRich(int faction) const { return of(m_block.factionRich, faction); }
const LadderList* KLadder::TopTenFacXu(int faction) const { return of(m_block.factionXu, faction); }
const LadderList* KLadder::TopTenFacMasterHand(int faction) const {
  return of(m_block.factionMasters, faction);
}
int KLadder::GetFacMemberCount(int faction) const { return numberOf(m_block.members, faction); }
int KLadder::GetFacMoneyPercent(int faction) const { return numberOf(m_block.moneyPercent, faction); }
int KLadder::GetFacMasterHandPercent(int faction) const { return numberOf(m_block.masterPercent, faction); }

const LadderList* KLadder::GetTopTen(uint32_t kind) const {
  switch (kind) {
    case 1: return TopTenMasterHand();
    case 2: return TopTenRich();
    case 3: return TopTenKiller();
    case 4: return TopTenXu();
    default: break;
  }
  // Kind 5 is faction -1 and kind 15 is faction 9; the next range starts again at -1 with kind 16.
  if (kind >= 5 && kind <= 15) return TopTenFacMasterHand(static_cast<int>(kind) - 6);
  if (kind >= 16 && kind <= 26) return TopTenFacRich(static_cast<int>(kind) - 17);
  return nullptr;
}
