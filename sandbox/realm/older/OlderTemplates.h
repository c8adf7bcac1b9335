#pragma once
#include <cstdint>

// The rows of sandbox/data/tables/figures.txt.

namespace realm {

namespace olderTemplate {
enum Row {
  kBoar = 0,
  kWolf = 1,
  kBandit = 2,
  kBuffalo = 3,
  kTiger = 4,
  kBullDemon = 5,
  kElder = 10,
  kSmith = 11,
  kHealer = 12,
  kMerchant = 13,
  kStorekeeper = 14,
  kCourier = 15,
  kCook = 16,
  kJeweler = 17,
  kBarber = 18,
  kGroom = 19,
  kGuildSteward = 20,
  kMaster = 21,
  kGuard = 22,
  kBodyguard = 30,
};
}

struct OlderMonster {  // what the realm needs of a monster's row
  int row;
  const char* name;
  uint8_t series;
  int life, lifePerLevel;  // the client works out the same
  int lifeAt(int level) const { return life + lifePerLevel * (level - 1); }
};
inline constexpr OlderMonster kOlderMonsters[] = {{olderTemplate::kBoar, "Lợn rừng", 1, 60, 10},
                                                  {olderTemplate::kWolf, "Sói xám", 2, 80, 12},
                                                  {olderTemplate::kBandit, "Sơn tặc", 0, 120, 14},
                                                  {olderTemplate::kBuffalo, "Trâu hoang", 4, 160, 16},
                                                  {olderTemplate::kTiger, "Hổ vằn", 3, 200, 18},
                                                  {olderTemplate::kBullDemon, "Ngưu Ma Vương", 3, 900, 40}};

// As the rows of sandbox/data/older/settings/npc/NpcGoldTemplate.txt.
struct OlderGold {
  static constexpr int kSpeed = 2;  // map units a tick more than plain ones
  static constexpr int lifeFactor(int row) { return row <= 4 ? 2 : row <= 11 ? 4 : 10; }
};

}  // namespace realm
