#pragma once
#include <utility>

namespace realm {

// What other servers do otherwise than this one, and the client must work with too. All off: the sample's own
// ways. Broken answers are faults and belong to FaultInjector.h.
struct Habits {
  bool bagSplits = false;         // stacks are divided and joined only in the bags
  bool olderMarket = false;       // the server opens each page of the market
  bool olderLootNumbers = false;  // things get their number only when they come into a bag
  bool lowNumbers = false;        // a new thing gets the number of one that is used up
  bool groupNews = false;         // who joins a guild or family isn't sent his new look
  bool onlyChanges = false;       // ally and reputation are told when they change, not at each entry
  bool peaceBlows = false;        // in the mode "Hòa bình", players of other countries can be struck
  bool shortData = false;         // after a change, the player gets his main data without his look
  bool entryOrder = false;        // what has no fixed order at an entry comes the other way round
  bool quietStall = false;        // an open stall isn't among the states that its owner is sent
  bool newStacks = false;         // what is given gets a cell of its own, also beside a stack with room
  bool tradeCopies = false;       // what is offered in a trade comes with the receiver's number
  bool tidyNames = false;         // a new character's name gets small letters behind the first one
  bool blankNames = false;        // a new character's name may have a blank
  bool costlyJoining = false;     // who has no country pays for joining one, too
  bool somePositions = false;     // the places of a team's members come one by one
  bool olderTownSkills = false;   // in town, blessings and healing can be cast
  bool olderGiftLocks = false;    // gear from `older-give` can't be traded
  bool olderFullFights = false;   // monsters are thrown back, some are golden, and players have bonuses
  bool rareVitals = false;        // a team hears of its members' life once a minute
  bool olderSlowRest = false;     // life and mana come back ten times as slowly
  bool fullRecords = false;       // long forms of what others look like; the amulet raises skills
  bool fullPeople = false;        // a lively world: bots, monsters, lists and loot as on a full server
  bool farPlayers = false;        // other players are shown from much further away
};

// For the command `habit`. Add new ones at the end, so that a seed of the hours still chooses the same; those
// of the older game alone begin with "older-".
inline constexpr std::pair<const char*, bool Habits::*> kHabits[] = {
    {"bag-splits", &Habits::bagSplits},
    {"older-market", &Habits::olderMarket},
    {"older-loot-numbers", &Habits::olderLootNumbers},
    {"low-numbers", &Habits::lowNumbers},
    {"group-news", &Habits::groupNews},
    {"only-changes", &Habits::onlyChanges},
    {"peace-blows", &Habits::peaceBlows},
    {"short-data", &Habits::shortData},
    {"entry-order", &Habits::entryOrder},
    {"quiet-stall", &Habits::quietStall},
    {"new-stacks", &Habits::newStacks},
    {"trade-copies", &Habits::tradeCopies},
    {"tidy-names", &Habits::tidyNames},
    {"blank-names", &Habits::blankNames},
    {"costly-joining", &Habits::costlyJoining},
    {"some-positions", &Habits::somePositions},
    {"older-town-skills", &Habits::olderTownSkills},
    {"older-gift-locks", &Habits::olderGiftLocks},
    {"older-full-fights", &Habits::olderFullFights},
    {"rare-vitals", &Habits::rareVitals},
    {"older-slow-rest", &Habits::olderSlowRest},
    {"full-records", &Habits::fullRecords},
    {"full-people", &Habits::fullPeople},
    {"far-players", &Habits::farPlayers},
};

}  // namespace realm
