// The team, and the player's line for the chat.
#include <algorithm>
#include <vector>

#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

constexpr int kInvitation = 7, kApplication = 8;  // kinds of waiting questions
constexpr int kMostMembers = 7;
constexpr int64_t kMinute = 60'000;

}  // namespace

// The waiting question is taken away whatever the answer is. If none waits, the id is 0 and
// nothing is sent.
void AutoPlay::ReplyInvite(int answer) {
  if (const uint32_t inviter = gameLayer().takeWaitingQuestion(kInvitation))
    KPlayerTeam::ReplyInvite(static_cast<int>(inviter), answer);
}

// Has three cases that exclude each other: without a team he founds or joins one, as a member he
// may leave it, as captain he removes absent members and then fills the places.
void AutoPlay::MHParty() {
  const AutoOptions& options = *autoOptions;
  KPlayer& player = Player[1];
  if (!player.npc().m_FightMode) {
    m_lasting.members = {};  // he has gone away himself
    return;
  }
  // Row 2 invites at any time, row 3 only during a quest. A new team is founded for row 2 alone.
  const bool invites =
      options.on(Auto::TuDongMoiCK) &&
      (options.isRow(Auto::AutoInvite, 2) || (options.isRow(Auto::AutoInvite, 3) && m_bDoingQuest));

  if (!player.m_cTeam.m_nFlag) {
    // A later team starts with an empty list, so the same players can be invited again.
    m_invited.clear();
    m_lasting.smallTeam = {};
    if (invites && options.isRow(Auto::AutoInvite, 2)) ask(request::CreateTeam{});
    if (!options.on(Auto::LoiMoiCK)) return;
    if (options.isRow(Auto::AutoAccept, 1)) ReplyInvite(0);
    if (options.isRow(Auto::AutoAccept, 2)) ReplyInvite(1);
    if (options.isRow(Auto::AutoAccept, 3)) ReplyInvite(m_bDoingQuest);
    return;
  }
  const KTeam& team = g_Team[0];
  if (!player.m_cTeam.isCaptain()) {
    const int least = options.number(Auto::RoiNhomSoMemEdit),
              minutes = options.number(Auto::RoiNhomSoPhutEdit);
    if (!options.on(Auto::TuRoiNhomCK) || least < 1) return;
    // With a least size of 4 and m_nMemNum at 2 the team has 3 people and is too small. It must
    // stay so for longer than the chosen minutes; one call that finds it large enough starts the
    // time again.
    const bool isSmall = team.m_nMemNum + 1 < least && minutes > 0;  // its captain isn't counted there
    if (m_lasting.smallTeam.isOver(minutes * kMinute, isSmall)) KPlayer::LeaveTeam();
    return;
  }

  const int minutes = options.number(Auto::KichMemSoPhutEdit);
  if (options.on(Auto::TuKichMemCK) && minutes > 0) {
    const std::vector<KUiPlayerItem> around = ask(query::PlayersAround{});
    for (size_t i = 0; i < m_lasting.members.size(); ++i) {
      const int id = team.m_Member[i].id;
      Member& member = m_lasting.members[i];
      // Times belong to places in the team. When somebody else takes a place, his absence is
      // counted from the beginning and not from his predecessor's.
      if (member.id != id) member = {.id = id};
      // A negative id marks an empty place; it counts as present, so nobody is removed for it.
      const bool isHere =
          id < 0 || std::ranges::find(around, static_cast<uint32_t>(id), &KUiPlayerItem::id) != around.end();
      if (member.absent.isOver(minutes * kMinute, !isHere)) player.TeamKickMember(static_cast<uint32_t>(id));
    }
  }
  if (team.m_nMemNum >= kMostMembers) return;
  // One applicant is taken per call, and he goes before new invitations.
  if (const uint32_t applicant = gameLayer().takeWaitingQuestion(kApplication)) {
    player.AcceptTeamMember(applicant);
  } else if (invites) {
    InviteAll();
  }
}

// Each player around once. Who goes away and comes back is asked again.
void AutoPlay::InviteAll() {
  if (g_Team[0].m_nMemNum >= kMostMembers || !g_Team[0].m_bOpen) return;
  const std::vector<KUiPlayerItem> around = ask(query::PlayersAround{}),
                                   guests = ask(query::PlayersToInvite{});
  // Must come before the search below, so that a player who has returned counts as new.
  std::erase_if(m_invited, [&](uint32_t id) {
    return std::ranges::find(around, id, &KUiPlayerItem::id) == around.end();
  });
  // Only the first guest not yet asked is invited in each call; the rest follow in later ones.
  const auto next = std::ranges::find_if(guests, [&](const KUiPlayerItem& player) {
    return std::ranges::find(m_invited, player.id) == m_invited.end();
  });
  if (next == guests.end()) return;
  m_invited.push_back(next->id);
  ask(request::InviteToTeam{next->id, next->name});
}

void AutoPlay::ChatNham() {
  const AutoOptions& options = *autoOptions;
  const std::string& advert = options.text(Auto::ChatNhamEdit);
  const bool world = options.on(Auto::ChatTheGioiCK);
  const int minutes = options.number(Auto::ChatNhamSoPhutEdit);
  const bool speaks = !advert.empty() && (world || options.on(Auto::ChatPhuCanCK)) && minutes > 0;
  // Called even when he is not to speak, because that resets the time. So the first line comes
  // after a full interval, not at once. If both channels are chosen, only the world gets it.
  if (m_lasting.silent.isOver(minutes * kMinute, speaks))
    gameLayer().PostGameMessage(world ? 1 : 2, world ? 2 : 0, advert.c_str(), static_cast<int>(advert.size()),
                                0);
}
