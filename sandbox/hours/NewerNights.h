#pragma once
// A night of the newer game, put together from a plan.
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "sandbox/hours/Nights.h"

struct NewerPlan {
  using Auto = ZELGuiAutoAttack;
  enum class Company { None, SelectedGuard, FollowedFriend };

  std::string name, group = "support";
  // For the realm. In these, "ME" is he, and "A", "B" and "C" are the others.
  std::vector<std::string> before, once;  // before automatic play, and once it is on
  std::string hourly = "";                // at the beginning of each hour
  std::string often = "";                 // every three seconds
  std::string preset = "veteran";
  std::vector<uint32_t> wears = {};
  std::vector<uint32_t> supports = {};  // skills
  uint32_t strikes = 0;                 // with this skill
  std::vector<bool Auto::*> options = {};
  std::function<void(Auto&)> choose = {};  // changes the other options
  bool fights = true;
  Company company = Company::None;
  std::string mustLive = "";  // "ME A GUARD"; empty: he must kill something in each hour
  int mayFall = 0;            // in the whole night
  // Item and level of stacks that must grow until they are full.
  std::vector<std::pair<uint32_t, uint8_t>> stacks = {};
};

std::unique_ptr<Night> newerNight(NewerPlan);
NightRow newerLot();  // chosen by the seed
