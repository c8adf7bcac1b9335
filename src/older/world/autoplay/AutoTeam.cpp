// The team, and the player's line for the chat.
#include <algorithm>
#include <vector>

#include "core/text/Translate.h"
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
constexpr int kCallsInMinute = 30;  // of MHParty, as the options count them

}  // namespace

void AutoPlay::ReplyInvite(int answer) {
  if (const uint32_t inviter = gameLayer().takeWaitingQuestion(kInvitation))
    KPlayerTeam::ReplyInvite(static_cast<int>(inviter), answer);
}

void AutoPlay::MHParty() {
  const AutoOptions& options = *autoOptions;
  KPlayer& player = Player[1];
  if (!player.npc().m_FightMode) return;
  const bool invites = options.on(Auto::TuDongMoiCK);

  if (!player.m_cTeam.m_nFlag) {
    if (invites && options.isRow(Auto::AutoInvite, 2)) ::ask(request::CreateTeam{});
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
    m_tooFew = team.m_nMemNum < least && minutes > 0 ? m_tooFew + 1 : 0;
    if (m_tooFew <= minutes * kCallsInMinute) return;
    KPlayer::LeaveTeam();
    m_tooFew = 0;
    return;
  }

  const int minutes = options.number(Auto::KichMemSoPhutEdit);
  if (options.on(Auto::TuKichMemCK) && minutes > 0) {
    const std::vector<KUiPlayerItem> around = ::ask(query::PlayersAround{});
    for (size_t i = 0; i < m_absent.size(); ++i) {
      const int id = team.m_Member[i].id;
      const bool isHere =
          id < 0 || std::ranges::find(around, static_cast<uint32_t>(id), &KUiPlayerItem::id) != around.end();
      m_absent[i] = isHere ? 0 : m_absent[i] + 1;
      if (m_absent[i] <= minutes * kCallsInMinute) continue;
      m_absent[i] = 0;
      player.TeamKickMember(static_cast<uint32_t>(id));
    }
  }
  if (team.m_nMemNum >= kMostMembers) return;
  if (const uint32_t applicant = gameLayer().takeWaitingQuestion(kApplication)) {
    player.AcceptTeamMember(applicant);
  } else if (invites &&
             (options.isRow(Auto::AutoInvite, 2) || (options.isRow(Auto::AutoInvite, 3) && m_bDoingQuest))) {
    InviteAll();
  }
}

void AutoPlay::InviteAll() {
  if (g_Team[0].m_nMemNum >= kMostMembers) return;
  const std::vector<KUiPlayerItem> around = ::ask(query::PlayersToInvite{});
  if (m_inviteNext > around.size()) m_inviteNext = 0;
  if (m_inviteNext == around.size()) return;  // all have been asked
  const KUiPlayerItem& next = around[m_inviteNext++];
  ::ask(request::InviteToTeam{next.id, next.name});
}

void AutoPlay::ChatNham() {
  constexpr double kCallsInAdvertMinute = 60 / 0.35;
  const AutoOptions& options = *autoOptions;
  const std::string& advert = options.text(Auto::ChatNhamEdit);
  const bool world = options.on(Auto::ChatTheGioiCK);
  if (advert.empty() || (!world && !options.on(Auto::ChatPhuCanCK))) return;
  const int minutes = options.number(Auto::ChatNhamSoPhutEdit);
  if (minutes < 1) {
    m_adverts = 0;
    return;
  }
  if (++m_adverts <= minutes * kCallsInAdvertMinute) return;
  const std::string text = translateUTF8ToTCVN3(advert.c_str());
  gameLayer().PostGameMessage(world ? 1 : 2, world ? 2 : 0, text.c_str(), static_cast<int>(text.size()), 0);
  m_adverts = 0;
}
