#pragma once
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

}  // namespace realm
