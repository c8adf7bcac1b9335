/*
 * Keeps the rules by which a ruler names rivals and fills offices. An office is a title on the
 * character's record, and granting and revoking share one step that replaces the title only if it
 * is the expected one. Candidates are worked out afresh from the players in the game, and
 * mayAppoint() uses the same list, so a name chosen earlier is checked against the present state.
 */
#include "sandbox/realm/world/Court.h"

#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

void replaceTitle(World& world, const std::string& name, const std::string& from, const std::string& to) {
  Character* const character = world.accounts.findCharacter(name);
  if (!character || character->title != from) return;
  character->title = to;
  // characterChanged() needs a player in the game, but the title changes for absent characters
  // too.
  if (Player* const player = world.findPlayer(name)) characterChanged(*player);
}

}  // namespace

const Country* rivalOf(const Player& player, uint32_t countryId) {
  const Country* const country = findCountry(countryId);
  return country && country->forNewCharacters && countryId != player.character.country ? country : nullptr;
}

const Country* targetOfOrder(Player& player, uint32_t countryId) {
  if (!checkKing(player)) return nullptr;
  const Country* const rival = rivalOf(player, countryId);
  if (!rival) refuse(player, "Không thể chọn quốc gia này.");
  return rival;
}

std::vector<std::string> officeCandidates(const Player& ruler) {
  constexpr size_t kMost = 6;
  std::vector<std::string> names;
  // Two passes, people first: with 4 people and 5 bots free, the list holds the 4 and then 2 bots.
  for (const bool areBots : {false, true})
    for (const Player& other : ruler.world.players)
      if (other.isBot == areBots && other.character.country == ruler.character.country &&
          other.character.title.empty() && names.size() < kMost)
        names.push_back(other.name());
  return names;
}

bool mayAppoint(Player& ruler, const std::string& holder, const std::string& name) {
  if (!holder.empty()) return refuse(ruler, holder + " đang giữ chức này.");
  return std::ranges::count(officeCandidates(ruler), name) > 0 ||
         refuse(ruler, "Hiện không thể giao chức này cho " + name + ".");
}

void offerToResign(Dialog& dialog, const std::string& office, void (*resign)(Player&)) {
  dialog.page("Từ chức " + office, [&] {
    dialog.say("Ngài thật muốn từ chức " + office + "?");
    dialog.action("Đúng, từ chức", resign);
  });
}

void grantTitle(World& world, const std::string& name, const std::string& title) {
  replaceTitle(world, name, "", title);
}

void revokeTitle(World& world, const std::string& name, const std::string& title) {
  replaceTitle(world, name, title, "");
}

}  // namespace realm
