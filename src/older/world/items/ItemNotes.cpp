#include "older/world/items/ItemNotes.h"

#include <algorithm>

#include "core/text/Translate.h"
#include "older/world/items/KItem.h"
#include "older/world/objects/KObj.h"
#include "older/world/shell/Deadline.h"

ItemNote ItemNotes::of(uint32_t item) const {
  const auto found = m_notes.find(item);
  return found == m_notes.end() ? ItemNote::Own : found->second.note;
}

ItemNotes::Thing ItemNotes::thingOf(const KObj& object) {
  return {.object = object.m_WorldID,
          .item = static_cast<uint32_t>(object.m_ItemValue),
          .name = translate3(object.m_Name.c_str())};
}

bool ItemNotes::Thing::isFresh() const {
  constexpr int64_t kArrives = 5000;  // ms; later, a friend may have taken it and given it to him
  return Deadline::now() - sinceMs <= kArrives;
}

// What appears in the bag or on the ground soon after that. The number decides, if it is known.
std::vector<ItemNotes::Thing>::iterator ItemNotes::find(std::vector<Thing>& things, uint32_t item,
                                                        const std::string& name) {
  const auto isIt = [item](const Thing& thing) { return item && thing.item == item && thing.isFresh(); };
  const auto found = std::ranges::find_if(things, isIt);
  return found != things.end() ? found : std::ranges::find_if(things, [&](const Thing& thing) {
    return thing.isFresh() && thing.name == name;
  });
}

void ItemNotes::asksFor(const KObj& object, bool byPlayer) {
  if (byPlayer) {  // he has changed his mind
    appears(object);
    std::erase_if(m_thrown, [&](const Thing& thing) { return thing.object == object.m_WorldID; });
  }
  std::erase_if(m_asked, [](const Thing& thing) { return !thing.byPlayer && !thing.isFresh(); });
  auto asked = std::ranges::find(m_asked, object.m_WorldID, &Thing::object);
  if (asked == m_asked.end()) asked = m_asked.insert(asked, thingOf(object));
  asked->byPlayer |= byPlayer;
  asked->sinceMs = Deadline::now();
  std::ranges::stable_partition(m_asked, &Thing::byPlayer);  // what may be either is the player's
}

void ItemNotes::arrived(const KItem& item, bool isEntry) {
  const auto known = m_notes.find(item.ServerId);
  const bool isSame = known != m_notes.end() && known->second.randomSeed == item.RandomSeed;
  if (isEntry && isSame) return;
  const bool isBack = isSame && known->second.note == ItemNote::Own;  // he has lost it before
  bool isFound = false;                                               // by automatic play
  if (const auto asked = find(m_asked, item.ServerId, translate3(item.Name.c_str()));
      !isEntry && asked != m_asked.end()) {
    isFound = !asked->byPlayer && asked->isFresh();
    m_asked.erase(asked);
  }
  m_notes[item.ServerId] = {.note = isFound && !isBack ? ItemNote::NewLoot : ItemNote::Own,
                            .randomSeed = item.RandomSeed};
}

void ItemNotes::throwsAway(const KItem& item) {
  m_thrown.push_back(
      {.item = item.ServerId, .name = translate3(item.Name.c_str()), .sinceMs = Deadline::now()});
}

void ItemNotes::appears(const KObj& object) {
  std::erase_if(m_thrown, [](const Thing& thing) { return !thing.object && !thing.isFresh(); });
  Thing seen = thingOf(object);
  if (const auto thrown = find(m_thrown, seen.item, seen.name); thrown != m_thrown.end())
    *thrown = std::move(seen);
}

bool ItemNotes::isThrownAway(const KObj& object) const {
  return !m_thrown.empty() && std::ranges::any_of(m_thrown, [seen = thingOf(object)](const Thing& thing) {
    return thing.object ? thing.object == seen.object && thing.name == seen.name
                        : seen.item && thing.item == seen.item && thing.isFresh();
  });
}
