#pragma once
// A night of the older game, put together from a plan.
#include "older/world/autoplay/AutoOptions.h"
#include "sandbox/hours/Nights.h"
#include "sandbox/realm/older/OlderPlaces.h"

struct OlderPlan {
  enum Skill { kAny = 0, kSwords = 10, kFire = 11, kArrow = 53 };
  struct Choice {
    Auto option;
    std::string value;  // "#2": the second row of a list
  };
  using Choices = std::vector<Choice>;
  static const Choices& errands();  // most nights have these

  std::string name;
  int skill = kAny;
  std::string weapon = {};                 // empty: he sets out as he is
  Choices options = {};                    // beside `errands`
  std::vector<std::string> commands = {};  // for the realm; NAME stands for the character
  int potions = 20;                        // of each main sort, at the beginning
  bool isHealer = false;
  unsigned minutesPerEnemy = 0;  // 0: none comes
  std::string account = "veteran";
  int experience = 0;  // more than that of the account
  realm::OlderPlace place = realm::olderPlaceOf(realm::kOlderSouth, {65, 66});  // among the tigers
};

std::unique_ptr<Night> olderNight(OlderPlan);
NightRow olderLot();  // chosen by the seed
