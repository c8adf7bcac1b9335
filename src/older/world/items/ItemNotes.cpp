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
          .objectKind = object.m_DataID,
          .name = translate3(object.m_Name.c_str())};
}

bool ItemNotes::Thing::isFresh() const {
  constexpr int64_t kArrives = 5000;  // ms; later, a friend may have taken it and given it to him
  return Deadline::now() - sinceMs <= kArrives;
}

// What comes into the bag soon after that. The number decides, if it is known, and then the name. Gear may
// have another one on the ground, such as "Kiếm [Lv3]".
std::vector<ItemNotes::Thing>::iterator ItemNotes::findAsked(const KItem& item) {
  auto found =
      std::ranges::find_if(m_asked, [&](const Thing& thing) { return thing.hasNumber(item.ServerId); });
  if (found == m_asked.end())
    found = std::ranges::find_if(m_asked, [name = translate3(item.Name.c_str())](const Thing& thing) {
      return thing.isFresh() && thing.name == name;
    });
  if (found == m_asked.end() && item.Genre == ItemGenre::kEquipment)
    found = std::ranges::find_if(
        m_asked, [&](const Thing& thing) { return thing.isFresh() && thing.objectKind == item.ObjectKind; });
  return found;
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
  const Kind kind{.genre = item.Genre,
                  .detail = item.DetailType,
                  .particular = item.ParticularType,
                  .level = item.Level,
                  .series = item.Series,
                  .randomSeed = item.RandomSeed};
  const auto known = m_notes.find(item.ServerId);
  const bool isSame = known != m_notes.end() && known->second.kind == kind;
  if (isEntry && isSame) return;
  ItemNote note = isEntry ? ItemNote::Loot : ItemNote::Own;
  if (const auto asked = findAsked(item); !isEntry && asked != m_asked.end()) {
    const bool isFound = !asked->byPlayer && asked->isFresh();          // by automatic play
    const bool isBack = isSame && known->second.note == ItemNote::Own;  // he has lost it before
    // Once thrown away, it would be picked up again if it can't be recognized on the ground.
    const bool isRecognized = asked->hasNumber(item.ServerId) || asked->name == translate3(item.Name.c_str());
    if (isFound && !isBack) note = isRecognized ? ItemNote::NewLoot : ItemNote::Loot;
    m_asked.erase(asked);
  }
  m_notes[item.ServerId] = {.note = note, .kind = kind};
}

void ItemNotes::throwsAway(const KItem& item) {
  m_thrown.push_back(
      {.item = item.ServerId, .name = translate3(item.Name.c_str()), .sinceMs = Deadline::now()});
}

void ItemNotes::appears(const KObj& object) {
  constexpr int64_t kNothingLiesSoLong = 600'000;  // ms; later, it is something else of that number
  std::erase_if(m_thrown, [](const Thing& thing) {
    return thing.object ? Deadline::now() - thing.sinceMs >= kNothingLiesSoLong : !thing.isFresh();
  });
  const Thing seen = thingOf(object);
  // Something else of that name may have appeared first.
  auto thrown =
      std::ranges::find_if(m_thrown, [&](const Thing& thing) { return thing.hasNumber(seen.item); });
  if (thrown == m_thrown.end())
    thrown = std::ranges::find_if(
        m_thrown, [&](const Thing& thing) { return !thing.object && thing.name == seen.name; });
  if (thrown == m_thrown.end()) return;
  thrown->object = seen.object;
  thrown->name = seen.name;
}

bool ItemNotes::isThrownAway(const KObj& object) const {
  return !m_thrown.empty() && std::ranges::any_of(m_thrown, [seen = thingOf(object)](const Thing& thing) {
    return thing.object ? thing.object == seen.object && thing.name == seen.name : thing.hasNumber(seen.item);
  });
}
