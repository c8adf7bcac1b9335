/*
 * Sends the viewer one message with the shown character's data and worn items, then a second one
 * if it has a horse.
 */
#include "sandbox/realm/world/Inspection.h"

#include "protocol/CharacterSheet.h"
#include "sandbox/realm/world/Horses.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {

void sendCharacter(Player& viewer, const Player& shown) {
  std::vector<ItemEntry> worn;
  for (const auto& [id, item] : itemsOf(shown))
    if (item.location.isWorn()) worn.push_back({ItemAction::Refresh, item});
  CharacterFullData data = fullDataOf(shown);
  // Must equal the number of entries appended below, so the items are gathered first.
  data.itemCount = static_cast<uint32_t>(worn.size());
  viewer.send(MessageBuilder(data).addAll(std::span(worn)));
  if (const auto horse = horseOf(shown)) viewer.send(ObservedHorse{.value = *horse});
}

}  // namespace realm
