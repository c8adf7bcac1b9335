/*
 * Works out which actions a guild window may offer, from the view alone. `rolesOf` starts with
 * nothing allowed and goes from the general to the particular: leaving, the own guild, then the
 * selected member. It returns as soon as the remaining roles can't apply.
 */
#include "older/world/player/GuildRights.h"

#include "older/world/player/KPlayerTong.h"

GuildRoles rolesOf(const GuildView& view) {
  GuildRoles roles{};
  if (view.ownFigure < 0) return roles;
  const auto allow = [&roles](GuildRole role, bool allowed = true) {
    // Permissions only add up: a later false doesn't withdraw a role.
    roles[static_cast<size_t>(role)] |= allowed;
  };
  const auto has = [&view](size_t right) { return view.rights[right] != 0; };
  const bool isMaster = view.ownFigure == static_cast<int>(TongFigure::Master);
  // Ranks are compared as numbers here and in `isLower`, so the order of `TongFigure` matters.
  const bool isLeader = view.ownFigure >= static_cast<int>(TongFigure::Director);
  allow(GuildRole::Leave, !isLeader);
  if (!view.isOwnGuild) {
    allow(GuildRole::DeclareWar);
    return roles;
  }
  for (const GuildRole role : {GuildRole::PayIn, GuildRole::Sort, GuildRole::Online}) allow(role);
  allow(GuildRole::CreateMap, isMaster);
  const bool selects = view.selectedFigure >= 0;
  if (isLeader || selects) {
    allow(GuildRole::ChangeCamp, has(GuildRight::kCamp));
    allow(GuildRole::TitleMen, has(GuildRight::kTitles));
    allow(GuildRole::TitleWomen, has(GuildRight::kTitles));
    allow(GuildRole::Announcement, has(GuildRight::kAnnouncement));
    allow(GuildRole::TakeOut, has(GuildRight::kTakeOut));
  }
  allow(GuildRole::GrandOfficer, isMaster);
  if (!selects) return roles;
  const auto figure = static_cast<TongFigure>(view.selectedFigure);
  const bool isDirector = figure == TongFigure::Director, isLower = figure < TongFigure::Director;
  // Someone below a director needs only the right; for a director, the one who appoints must also
  // be the master.
  allow(GuildRole::Appoint, has(GuildRight::kAppoint) && (isLower || (isDirector && isMaster)));
  allow(GuildRole::TitleMember, has(GuildRight::kTitles) && figure != TongFigure::Member &&
                                    (figure != TongFigure::Master || isMaster));
  // The master can kick a director even without `kKick`.
  allow(GuildRole::Kick, (has(GuildRight::kKick) && isLower) || (isDirector && isMaster));
  allow(GuildRole::HandOver, isMaster && figure != TongFigure::Master);
  allow(GuildRole::Rights, isMaster && isDirector);
  return roles;
}
