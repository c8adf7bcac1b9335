#pragma once
// The sample quests.
#include <span>

#include "sandbox/realm/World.h"

namespace realm {

struct Objective {
  enum Kind {
    Meet,     // only go to the receiver
    Kill,     // `id` is an NPC
    Deliver,  // `id` is an item, which the receiver takes
    Own,      // `id` is an item in the bag or worn, which the player keeps
  };
  Kind kind = Meet;
  uint32_t id = 0, count = 1;
  uint32_t source = 0;  // the NPC at whose place it is done
};

struct Reward {
  uint32_t experience, silver, item = 0, count = 1;
};

struct Quest {
  uint32_t id;         // from 10000 on: a side quest
  uint32_t after = 0;  // the quest that must be done first; 0: none
  const char* name;
  uint32_t level;  // only shown
  uint32_t giver, receiver;
  Objective objective = {};
  Reward reward;
  const char *offer, *thanks;  // what giver and receiver say
  bool isDaily = false;
};

std::span<const Quest> allQuests();
const Quest* findQuest(uint32_t id);  // null if there is none

std::string objectiveLabel(World&, const Quest&);
std::string rewardText(const Reward&);  // without the item

// The description in the client's markup. It refers to these variables; that for a guide, which must also
// hold while the quest isn't running, has no counter.
std::string questText(World&, const Quest&, bool isGuide = false);
inline constexpr char kCounterVariable[] = "count", kNewsVariable[] = "news";

}  // namespace realm
