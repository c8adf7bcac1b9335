// Where the townspeople of the older game stand, and where its monsters appear.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

// Fills the world with its figures once it has started: townspeople at named spots, monsters in
// groups spread over named areas. Two tables drive this, and the one of the townspeople also
// supplies the courier's list of people to whom he leads a player. A new row there therefore
// appears both in town and in his list.
constexpr uint8_t kNeutralCamp = 6, kFoesCamp = 5;

// The spot is a key that is looked up on the town's map, both to place the person and to bring a
// player beside him.
struct Resident {
  int row;
  const char *name, *spot;
};
constexpr Resident kResidents[] = {
    {olderTemplate::kElder, "Trưởng làng", "elder"},
    {olderTemplate::kSmith, "Thợ rèn", "smith"},
    {olderTemplate::kHealer, "Dược sư", "apothecary"},
    {olderTemplate::kMerchant, "Chủ tạp hóa", "grocer"},
    {olderTemplate::kStorekeeper, "Thủ kho", "banker"},
    {olderTemplate::kCourier, "Dịch sứ", "postman"},
    {olderTemplate::kCook, "Đầu bếp", "innkeeper"},
    {olderTemplate::kJeweler, "Thợ kim hoàn", "jeweler"},
    {olderTemplate::kBarber, "Thợ cắt tóc", "tailor"},
    {olderTemplate::kGroom, "Mã phu", "stable-keeper"},
    {olderTemplate::kGuildSteward, "Tổng quản bang hội", "guild-master"},
    {olderTemplate::kMaster, "Võ sư", "trainer"},
    {olderTemplate::kGuard, "Lính canh", "gate-guard"},
};

// Level and damage hold for each member of the group; life is computed from the level, and the
// area is a key on the given map.
struct Group {
  int row, level, damage, count, map;
  const char* area;
};
// The order matters: a group's position, modulo four, picks the gold of its first member.
// Inserting a row shifts that for the groups after it.
constexpr Group kGroups[] = {
    {olderTemplate::kBoar, 3, 4, 7, kOlderField, "monsters-1"},
    {olderTemplate::kWolf, 10, 12, 6, kOlderField, "monsters-2"},
    {olderTemplate::kBuffalo, 20, 22, 5, kOlderField, "monsters-3"},
    {olderTemplate::kBandit, 30, 33, 5, kOlderField, "monsters-4"},
    {olderTemplate::kBuffalo, 40, 50, 5, kOlderSouth, "monsters-1"},
    {olderTemplate::kBandit, 50, 60, 6, kOlderSouth, "monsters-2"},
    {olderTemplate::kTiger, 60, 84, 5, kOlderSouth, "monsters-3"},
    {olderTemplate::kBullDemon, 80, 200, 1, kOlderSouth, "monsters-4"},
};

// The members stand one below the other, alternately left and right, so that no two share a cell.
void addGroup(OlderWorld& world, const Group& group) {
  constexpr int kGold[] = {1, 3, 6, 13}, kGoldBoss = 16;  // of the first one in each group
  const SampleMap::Area& area = olderMap(world.base, group.map).areas.at(group.area);
  const OlderMonster& monster = kOlderMonsters[group.row];
  for (int i = 0; i < group.count; ++i) {
    // Across, members take one quarter, three quarters and half of the width in turn; downwards,
    // each stands in the middle of its own strip. In an area of 40 by 70 with 7 members the
    // offsets are 10 and 5, 30 and 15, 20 and 25, then 10 and 35. Multiplying before dividing
    // keeps the integer results from collapsing to 0.
    const Cell cell{area.x + area.width * (1 + i * 2 % 3) / 4,
                    area.y + area.height * (2 * i + 1) / (2 * group.count)};
    // Only the first member gets gold: 16 for the bull demon, otherwise by the group's position.
    // The fifth group, at index 4, starts again with 1. The pointer subtraction needs a reference
    // into kGroups itself; a copy of the group would give a meaningless position.
    world.addNpc({.row = group.row,
                  .name = monster.name,
                  .home = olderPlaceOf(group.map, cell),
                  .level = group.level,
                  .camp = kFoesCamp,
                  .series = monster.series,
                  .life = monster.lifeAt(group.level),
                  .damage = group.damage,
                  .respawns = true,
                  .gold = i > 0 ? 0
                          : group.row == olderTemplate::kBullDemon
                              ? kGoldBoss
                              : kGold[(&group - kGroups) % std::size(kGold)]});
  }
}

void populate(OlderWorld& world) {
  for (const Resident& resident : kResidents)
    world.addNpc({.kind = OlderFigure::Talker,
                  .row = resident.row,
                  .name = resident.name,
                  .home = olderSpot(world.base, kOlderTown, resident.spot),
                  .camp = kNeutralCamp});
  // The loop must go by reference, since addGroup derives the position from the address.
  for (const Group& group : kGroups) addGroup(world, group);
}

void leadTo(OlderPlayer& player) {
  std::vector<OlderChoice> choices;
  // The courier is left out, being the one who is asked. The choices may keep references to the
  // residents after this function returns, because the table is static.
  for (const Resident& resident : kResidents)
    if (resident.row != olderTemplate::kCourier)
      choices.push_back({resident.name, [&resident](OlderPlayer& guest) {
                           bringTo(guest, besidePerson(guest.world.base, kOlderTown, resident.spot));
                         }});
  // This last choice has an empty action, so a player can decline.
  choices.push_back({"Thôi", {}});
  askOlder(player, "Đường trong thành ta thuộc cả. Ngươi tìm ai?", std::move(choices));
}

const OlderOffer kWay{olderTemplate::kCourier, "Nhờ dẫn đường", leadTo};

const Service kPopulation{when(events::older::started, populate, start::Npcs)};

}  // namespace
}  // namespace realm
