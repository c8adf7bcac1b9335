/*
 * Tells loot from the player's own gear by a note for each server number. `asksFor` and
 * `playerAsks` start short waits that `arrived` consults when gear comes in; `throwsAway`
 * remembers a name by which `appears` recognizes the object on the ground.
 */
#include "older/world/items/ItemNotes.h"

#include <algorithm>

#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"

ItemNote ItemNotes::of(uint32_t item) const {
  const auto found = m_notes.find(item);
  return found == m_notes.end() ? ItemNote::Own : found->second;
}

void ItemNotes::asksFor(const KObj& object) {
  m_asked.push_back({.objectKind = object.m_DataID});
  m_asked.back().end.start(kArrivesMs);
}

void ItemNotes::arrived(const KItem& item, bool isEntry) {
  if (item.Genre != ItemGenre::kEquipment)
    return;  // else gear that gets its number later would have its note
  if (isEntry) {
    m_notes.try_emplace(item.ServerId, ItemNote::Loot);
    return;
  }
  std::erase_if(m_asked, [](const Asked& asked) { return asked.end.isOver(); });
  const auto asked = std::ranges::find(m_asked, item.ObjectKind, &Asked::objectKind);
  // While the player's own wait runs, new gear counts as his, even if automatic play asked for the
  // same kind.
  if (asked != m_asked.end() && m_byPlayer.isOver()) {
    m_asked.erase(asked);
    m_notes.try_emplace(item.ServerId, ItemNote::NewLoot);
  } else {
    m_notes[item.ServerId] = ItemNote::Own;
  }
}

void ItemNotes::throwsAway(const KItem& item) {
  m_thrown.push_back({.name = translate3(item.Name.c_str())});
  m_thrown.back().end.start(kArrivesMs);
  if (isLoot(item.ServerId)) m_notes.erase(item.ServerId);  // something else may get its number
}

void ItemNotes::appears(KObj& object) {
  std::erase_if(m_thrown, [](const Thrown& thrown) { return thrown.end.isOver(); });
  // Names are compared in translated form on both sides; a match is used up, so two equal items
  // need two entries.
  const auto thrown = std::ranges::find(m_thrown, translate3(object.m_Name.c_str()), &Thrown::name);
  if (thrown == m_thrown.end()) return;
  m_thrown.erase(thrown);
  object.giveUp(Player[1].npc().m_ID);
}
