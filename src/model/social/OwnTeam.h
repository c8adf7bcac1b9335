#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "protocol/Team.h"

struct stTeamMember {
  enum class State { Dead, Offline, OutOfSight, InSight };

  std::string name;
  uint32_t tempId = 0;
  uint32_t maxHp = 0, hp = 0, maxMp = 0, mp = 0;
  uint16_t face = 0;
  std::string mapName;  // these three come with the answer to `TeamPositionsRequest`
  int x = -1, y = -1;
  State state = State::OutOfSight;
};

// The team of the player's character.
struct OwnTeam {
  using Members = std::vector<stTeamMember>;

  uint32_t teamId = 0, leaderId = 0;  // 0: in no team
  uint32_t teamMode = TeamMode::None, expMode = 0, itemMode = 0;
  Members members;  // the player included

  stTeamMember* FindMember(uint32_t tempId);  // null: not in the team
  stTeamMember* FindMember(std::string_view name);

 private:
  Members::iterator FindMemberIt(uint32_t tempId);
  Members::iterator FindMemberIt(std::string_view name);
};
