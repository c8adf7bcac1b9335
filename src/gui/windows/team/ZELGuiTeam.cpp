/*
 * Keeps the record of the player's team in step with server messages and sends the player's own
 * team requests. The record belongs to the main character and is reached through team(), which
 * dereferences him, so code that calls it needs a character in the scene. Handlers that add or
 * remove members call RebuildUI(), those that change only values call UpdateUI(), and positions
 * are stored without a redraw. Invitations pass from onInvitation() to AnswerTeam(), with the
 * inviter's name kept in m_inviter between them.
 */
#include "gui/windows/team/ZELGuiTeam.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/popups/Question.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "model/PlayerOptions.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr char kYesOrNo[] = "Đồng ý|1|Enter|Hủy|2|Esc";
constexpr char kHasTeam[] = "Người chơi này đã có đội!";

uint32_t ownId() { return ZELGameScene::getMainPlayer()->m_tempId; }

ZELEntity* entityWithId(uint32_t tempId) {  // never a monster of the same number
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  return scene ? scene->findEntity(ZELGameScene::Kind::Character, tempId) : nullptr;
}

}  // namespace

ZELGuiTeam* ZELGameGuiManager::AddTeam() {
  ZELGuiTeam* const team = window<ZELGuiTeam>();
  return team ? team : keepWindow(ZELGuiTeam::create());
}

ZELGuiTeam* ZELGuiTeam::current() {
  const ZELGameGuiManager* const manager = ZELGameGuiManager::existingInstance();
  return manager ? manager->window<ZELGuiTeam>() : nullptr;
}

OwnTeam& ZELGuiTeam::team() { return ZELGameScene::getMainPlayer()->team(); }

// AddTeamMember() can set teamId before a leader's entry has come, while leaderId is still 0. The
// test of ownId() keeps an own id of 0 from matching it.
bool ZELGuiTeam::IsMainPlayerTeamHead() {
  return team().teamId != 0 && ownId() != 0 && ownId() == team().leaderId;
}

bool ZELGuiTeam::maySetSharing() {
  return !team().members.empty() && IsMainPlayerTeamHead() && team().teamMode == TeamMode::Normal;
}

ZELEntity* ZELGuiTeam::FindCharacterByName(std::string_view name, uint32_t tempId) {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  ZELEntity* const named = scene && !name.empty() ? scene->FindCharacterByName(name) : nullptr;
  return named ? named : entityWithId(tempId);
}

int ZELGuiTeam::GetTeamMemberAmongRange(int cells) {
  if (team().teamId == 0) return 0;
  return static_cast<int>(std::ranges::count_if(team().members, [&](const stTeamMember& member) {
    const ZELEntity* const entity = entityWithId(member.tempId);
    if (!entity) return false;
    const Vec2 way = entity->getMapGrid() - ZELGameScene::getMainPlayer()->getMapGrid();
    // The larger of the two axis distances counts, so the range is a square: with cells 5, an
    // offset of (5, -3) is in and (6, 0) is out.
    return std::max(std::abs(way.x), std::abs(way.y)) <= static_cast<float>(cells);
  }));
}

void ZELGuiTeam::SetAutoJoinTeam(bool on) {
  option::kAutoJoinTeam.set(on);
  app().store.flush();
}

// A character found on the map overrides the stored state, Offline included. Otherwise Offline
// stays, even with hp 0, and for the rest hp alone decides between Dead and OutOfSight.
void ZELGuiTeam::FrameRefreashTeamerStatus(stTeamMember& member) {
  using State = stTeamMember::State;
  if (const ZELEntity* const entity = entityWithId(member.tempId))
    member.state =
        entity->m_dead || entity->m_action == ZELEntityAction::Death ? State::Dead : State::InSight;
  else if (member.state != State::Offline)
    member.state = member.hp == 0 ? State::Dead : State::OutOfSight;
}

// ---- What the server says

void ZELGuiTeam::AddTeamMember(const stAddTeamMemberUserCmd& message) {
  const TeamMemberData& data = message.member;
  OwnTeam& own = team();
  own.teamId = message.teamId;
  // Looked up by name because tempId is overwritten below: a player who comes back with a new id
  // updates his old entry instead of getting a second one.
  stTeamMember* member = own.FindMember(data.name.view());
  if (!member) member = &own.members.emplace_back(stTeamMember{.name = data.name.text()});
  member->tempId = data.tempId;
  member->maxHp = data.maxHp;
  member->hp = data.hp;
  member->maxMp = data.maxMp;
  member->mp = data.mp;
  member->face = data.face;
  // Only a starting value, which also clears Offline; FrameRefreashTeamerStatus() corrects it once
  // the character is found.
  member->state = stTeamMember::State::OutOfSight;
  if (data.isLeader) own.leaderId = data.tempId;
  // Not every server names the mode of a team that the player returns to.
  if (own.teamMode == TeamMode::None) own.teamMode = TeamMode::Normal;
  RebuildUI();
}

void ZELGuiTeam::RemoveTeamMember(uint32_t tempId) {
  stTeamMember* const member = team().FindMember(tempId);
  if (!member) return;
  windows().AddClientSystemMessage(textf("%s đã rời đội", member->name.c_str()));
  OwnTeam::Members& members = team().members;
  // Nothing shifts, but the order changes: taking B from A, B, C, D leaves A, D, C. The swap also
  // moves the leaver away from where member points, so his name is used before it.
  std::swap(*member, members.back());
  members.pop_back();
  // One remaining member is no team: when one of two leaves, the size drops to 1 and the rest is
  // cleared.
  if (tempId == ownId() || members.size() <= 1)
    BreakTeam();
  else
    RebuildUI();
}

void ZELGuiTeam::BreakTeam() {
  OwnTeam& own = team();
  own.members.clear();
  own.teamId = own.leaderId = 0;
  own.teamMode = TeamMode::None;
  RebuildUI();
}

void ZELGuiTeam::OnTeamerOffLine(const stTeamMemberOfflineUserCmd& message) {
  if (stTeamMember* const member = team().FindMember(+message.value))
    member->state = stTeamMember::State::Offline;
  UpdateUI();
}

void ZELGuiTeam::RefreshTeamMember(const stFreshTeamMemberUserCmd& message) {
  stTeamMember* const member = team().FindMember(+message.tempId);
  if (!member) return;
  member->maxHp = message.maxHp;
  member->hp = message.hp;
  member->maxMp = message.maxMp;
  member->mp = message.mp;
  UpdateUI();
}

void ZELGuiTeam::takeMode(uint32_t& mode, uint8_t value) {
  // Values above 1 are dropped, and the old mode stays.
  if (value > 1) return;
  mode = value;
  UpdateUI();
}

void ZELGuiTeam::SetTeamPosition(const stReturnTeamMemberPosition& list, const Message& message) {
  for (const auto& entry : message.list<stReturnTeamMemberPosition::Entry>(sizeof list, list.count)) {
    if (stTeamMember* const member = team().FindMember(entry.name.view())) {
      member->mapName = entry.mapName.text();
      member->x = entry.x;
      member->y = entry.y;
    }
  }
}

// ---- Invitations

// An invitation must not change the mode of a team that exists.
void ZELGuiTeam::proposeMode(uint32_t mode) {
  // AddTeamMember() replaces only None with Normal, so a mode stored here before the team exists
  // survives until its first member arrives.
  if (team().teamId == 0) team().teamMode = mode;
}

void ZELGuiTeam::onInvitation(const TeamInvitation& invitation) {
  const uint32_t mode = invitation.mode;
  const std::string inviter = invitation.name.text();
  proposeMode(mode);
  BackUpAnswerUserName(inviter);
  // Another invitation may arrive while the player thinks about this one.
  const auto answer = [inviter, mode](bool accept) {
    // Looked up again when the answer comes, as the object may be gone by then.
    if (ZELGuiTeam* const team = current()) {
      team->BackUpAnswerUserName(inviter);
      team->AnswerTeam(accept, mode);
    }
  };
  const ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  // Accepts before the mode is checked; AnswerTeam() has its own check and sends nothing for a
  // mode above Honor.
  if (option::kAutoJoinTeam.get() || (autoPlay.isPlaying() && autoPlay.auto_in_team)) return answer(true);
  if (mode > TeamMode::Honor) return;

  const bool honor = mode == TeamMode::Honor;
  const std::string question =
      honor ? textf("%s mời bạn gia nhập đội theo chế độ Vinh Dự, bạn có đồng ý không? (trong 30 giây)",
                    inviter.c_str())
            : textf("%s mời bạn gia nhập đội theo chế độ Thường, bạn có đồng ý không? (trong 10 giây)",
                    inviter.c_str());
  // For a player without a team at the time of asking, the question goes stale once teamId becomes
  // nonzero. For one who had a team already it stays open, since his teamId says nothing about
  // this invitation.
  const auto stillOpen = [hadTeam = team().teamId != 0] { return hadTeam || team().teamId == 0; };
  askQuestion(question, answer, kYesOrNo, {.seconds = honor ? 30.f : 10.f, .stillOpen = stillOpen});
}

void ZELGuiTeam::AnswerTeam(bool accept, uint32_t mode) const {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (mode > TeamMode::Honor || !player) return;
  send(TeamAnswer{.inviter = fixedText<32>(m_inviter),
                  .invitee = fixedText<32>(player->m_name),
                  .accept = accept,
                  .mode = mode});
}

void ZELGuiTeam::ToAddTeamMember(const std::string& name, uint32_t mode) {
  if (name.empty()) return;
  proposeMode(mode);
  if (team().FindMember(name))
    windows().AddMessageBox(kHasTeam);
  else if (ZELGameScene::getMainPlayer()->m_name == name)
    windows().AddMessageBox("Đùa sao, không thể tự tổ đội với chính mình!");
  else if (send(TeamInvitation{.name = fixedText<32>(name), .mode = mode}))
    ZELGameGuiManager::tellPlayer("Đang chờ đối phương chấp nhận lời mời!");
}

// A member is recognised by id even out of sight. Anyone else must be on the map, because the
// invitation goes by name and the name comes from the entity; an unknown id does nothing.
void ZELGuiTeam::ToAddTeamMember(uint32_t tempId, uint32_t mode) {
  if (team().FindMember(tempId))
    windows().AddMessageBox(kHasTeam);
  else if (const ZELEntity* const entity = entityWithId(tempId))
    ToAddTeamMember(entity->m_name, mode);
}

// ---- Other requests

void ZELGuiTeam::LeaveTeam() {
  if (team().members.empty()) return;
  // Keeps the id of the team the question was about: asked in team 5 and confirmed in team 8, the
  // request still names 5 and not the newer team.
  const auto leave = [teamId = team().teamId] {
    if (team().teamId != 0 && ownId() != 0)
      send(RemoveTeamMemberMessage{.teamId = teamId, .tempId = ownId()});
  };
  askToConfirm("Bạn thực sự muốn rời đội?", leave);
}

void ZELGuiTeam::KickMember(uint32_t tempId) {
  if (IsMainPlayerTeamHead())
    send(RemoveTeamMemberMessage{.teamId = team().teamId, .tempId = tempId});
  else
    ZELGameGuiManager::tellPlayer("Bạn không phải đội trưởng, không có quyền trục xuất!");
}

void ZELGuiTeam::ChangeLeader(uint32_t tempId) {
  if (IsMainPlayerTeamHead())
    send(ChangeTeamLeaderRequest{.value = tempId});
  else
    ZELGameGuiManager::tellPlayer("Bạn không phải đội trưởng, không thể chuyển quyền!");
}

void ZELGuiTeam::SetExpAssign(uint32_t mode) {
  // The range test must precede the cast to uint8_t, which would turn 256 into 0, a valid mode.
  if (mode > 1 || !maySetSharing()) return;
  const stExpModeTeamMemberUserCmd request{.value = static_cast<uint8_t>(mode)};
  send(request);
  SetExpMode(request);
}

void ZELGuiTeam::SetPickupItemAssing(uint32_t mode) {
  if (mode > 1 || !maySetSharing()) return;
  const stObjModeTeamMemberUserCmd request{.value = static_cast<uint8_t>(mode)};
  send(request);
  // Applied at once through the same path as a server message, so the display changes without
  // waiting for a reply.
  SetItemMode(request);
}

void ZELGuiTeam::RequestTeamPosition() { send(TeamPositionsRequest{}); }
