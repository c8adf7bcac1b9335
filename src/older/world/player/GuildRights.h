#pragma once
// What a member of a guild may do in its window.
#include <array>
#include <cstdint>

enum class GuildRole : int {  // the buttons
  HandOver,
  Kick,
  Appoint,
  TitleMen,
  TitleWomen,
  TitleMember,
  ChangeCamp,
  CreateMap,
  DeclareWar,
  GrandOfficer,
  Dismiss,
  PayIn,
  TakeOut,
  Leave,
  Rights,
  Announcement,
  Sort,
  Online,
  Count
};
using GuildRoles = std::array<bool, static_cast<size_t>(GuildRole::Count)>;

namespace GuildRight {  // indexes of the server's ten flags; the others are only stored
inline constexpr size_t kAppoint = 0, kCamp = 1, kTitles = 2, kKick = 3, kAnnouncement = 4, kTakeOut = 5;
}

struct GuildView {
  int ownFigure = 0;  // of TongFigure; -1: in no guild
  std::array<uint8_t, 10> rights{};
  int selectedFigure = -1;  // of the selected member; -1: none
  bool isOwnGuild = true;
};
GuildRoles rolesOf(const GuildView&);
