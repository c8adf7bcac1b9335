// Where the townspeople of the older game stand, and where its monsters appear.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"

namespace realm {
namespace {

constexpr uint8_t kNeutralCamp = 6, kFoesCamp = 5;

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

struct Group {
  int row;
  const char* name;
  uint8_t series;
  int level, life, damage, count, map;
  const char* area;
};
constexpr Group kGroups[] = {
    {olderTemplate::kBoar, "Lợn rừng", 1, 3, 80, 4, 7, kOlderField, "monsters-1"},
    {olderTemplate::kWolf, "Sói xám", 2, 10, 190, 9, 6, kOlderField, "monsters-2"},
    {olderTemplate::kBuffalo, "Trâu hoang", 4, 20, 460, 16, 5, kOlderField, "monsters-3"},
    {olderTemplate::kBandit, "Sơn tặc", 0, 30, 540, 24, 5, kOlderField, "monsters-4"},
    {olderTemplate::kBuffalo, "Trâu hoang", 4, 40, 780, 34, 5, kOlderSouth, "monsters-1"},
    {olderTemplate::kBandit, "Sơn tặc", 0, 50, 820, 42, 6, kOlderSouth, "monsters-2"},
    {olderTemplate::kTiger, "Hổ vằn", 3, 60, 1260, 54, 5, kOlderSouth, "monsters-3"},
    {olderTemplate::kBullDemon, "Ngưu Ma Vương", 3, 80, 4060, 90, 1, kOlderSouth, "monsters-4"},
};

// The members stand one below the other, alternately left and right, so that no two share a cell.
void addGroup(OlderWorld& world, const Group& group) {
  const SampleMap::Area& area = olderMap(world.base, group.map).areas.at(group.area);
  for (int i = 0; i < group.count; ++i) {
    const Cell cell{area.x + area.width * (1 + i * 2 % 3) / 4,
                    area.y + area.height * (2 * i + 1) / (2 * group.count)};
    world.addNpc({.row = group.row,
                  .name = group.name,
                  .home = olderPlaceOf(group.map, cell),
                  .level = group.level,
                  .camp = kFoesCamp,
                  .series = group.series,
                  .life = group.life,
                  .damage = group.damage,
                  .respawns = true});
  }
}

void populate(OlderWorld& world) {
  for (const Resident& resident : kResidents)
    world.addNpc({.kind = OlderFigure::Talker,
                  .row = resident.row,
                  .name = resident.name,
                  .home = olderSpot(world.base, kOlderTown, resident.spot),
                  .camp = kNeutralCamp});
  for (const Group& group : kGroups) addGroup(world, group);
}

const Service kPopulation{when(events::older::started, populate, start::Npcs)};

}  // namespace
}  // namespace realm
