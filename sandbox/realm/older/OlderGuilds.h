#pragma once
// The guilds of the older game, for the services that change or show them.
#include "core/files/Paths.h"
#include "protocol/older/Guilds.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

namespace guildFigure {
enum Figure : uint8_t { kMember, kManager, kDirector, kMaster };
}

struct GuildPerson {
  std::string name, title;
  uint8_t figure = guildFigure::kMember, index = 0;
  std::array<uint8_t, 10> rights{};
  uint32_t level = 1, points = 0;
  bool isWoman = false;
  auto fields() { return std::tie(name, title, figure, index, rights, level, points, isWoman); }
};

struct OlderGuild {
  std::string name, announcement;
  uint8_t camp = 1;
  uint16_t level = 1;
  int32_t money = 0;
  std::vector<GuildPerson> people;
  auto fields() { return std::tie(name, announcement, camp, level, money, people); }

  uint32_t id() const { return g_FileName2Id(name.c_str()); }
  GuildPerson* find(std::string_view person) {
    const auto found = std::ranges::find(people, person, &GuildPerson::name);
    return found == people.end() ? nullptr : &*found;
  }
  std::vector<GuildPerson*> with(int first, int last) {  // by figure, the highest first
    std::vector<GuildPerson*> found;
    for (int figure = last; figure >= first; --figure)
      for (GuildPerson& person : people)
        if (person.figure == figure) found.push_back(&person);
    return found;
  }
  size_t count(guildFigure::Figure figure) const {
    return static_cast<size_t>(std::ranges::count(people, figure, &GuildPerson::figure));
  }
};

std::vector<OlderGuild>& guildsOf(OlderWorld&);
OlderGuild* guildOf(const OlderPlayer&);  // null: the player is in none
bool leads(const OlderPlayer&);           // as its master or a director
bool isGuildMaster(const OlderPlayer&);
bool hasGuildRight(const OlderPlayer&, size_t right);  // of namespace GuildRight; the master has all
bool admitsMembers(const OlderPlayer&);                // whoever leads, and captains
GuildPerson* subordinate(OlderPlayer&, const std::string& name);  // whom the player leads; null: nobody
void setGuildRank(OlderWorld&, GuildPerson&, uint8_t figure, uint8_t index);

bool updateGuildLook(OlderPlayer&);  // what others see of it; true if the camp has changed
void sendCamp(const OlderPlayer&);   // to him and all who see him
void sendOwnGuild(OlderPlayer&);
void refreshGuild(OlderWorld&, const OlderGuild&);  // for all members in the game

template <class Record>
void sendGuildRights(OlderPlayer& player, const GuildPerson& person) {
  Record rights{};
  rights.name.set(person.name);
  std::ranges::copy(person.rights, rights.rights);
  player.send(rights);
}

}  // namespace realm
