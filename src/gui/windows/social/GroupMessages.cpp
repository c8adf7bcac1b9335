// What the social window does with the server's guild and family messages, and the requests that have several
// senders.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/social/SocialParts.h"
#include "gui/windows/social/ZELGuiUnoinPower.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "model/social/GroupTraits.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"

using namespace social;

// The message has no content of its own. The id from the traits tells guild from family, as it
// does for the other requests here.
void ZELGuiWorldConn::requestFounding(GroupKind kind) { send(GroupSignal{}, traitsOf(kind).messages.found); }

void ZELGuiWorldConn::sendInvite(GroupKind kind, const std::string& name) {
  send(GroupInvitation{.name = fixedText<32>(name), .groupName = fixedText<32>(group(kind).info.name)},
       traitsOf(kind).messages.invitation);
  ZELGameGuiManager::tellPlayer(traitsOf(kind).inviteSent);
}

// The result decides whether the notice board closes: on false promptBoard keeps it open with the
// text.
bool ZELGuiWorldConn::sendNote(GroupKind kind, const std::string& text) {
  return send(GroupNote{.note = fixedText<255>(text)}, traitsOf(kind).messages.note);
}

// The naming step of founding a group: the name typed here goes out under the `create` id, and
// OnGroupCreated takes over once the group exists.
void ZELGuiWorldConn::OnGroupStatusCheck(GroupKind kind) {
  if (isPromptOpen()) return;  // a late answer; the player is typing something else
  promptName(traitsOf(kind).namePrompt, "", [kind](const std::string& name) {
    send(GroupName{.name = fixedText<32>(name)}, traitsOf(kind).messages.create);
  });
}

// Offers the new leader a first notice. An empty text counts as done, so the board closes without
// sending anything.
void ZELGuiWorldConn::OnGroupCreated(GroupKind kind) {
  const GroupTraits& traits = traitsOf(kind);
  ZELGameGuiManager::tellPlayer(traits.founded);
  promptBoard({.group = traits.noun, .title = traits.guideTitle, .placeholder = traits.guideHint},
              [kind](const std::string& text) { return text.empty() || sendNote(kind, text); });
}

void ZELGuiWorldConn::OnGroupBaseInfo(GroupKind kind, GroupInfo info) {
  group(kind).info = std::move(info);
  refreshGroupUI(kind);
}

// Replaces the whole list, so members missing from the message are dropped.
void ZELGuiWorldConn::OnGroupAllMember(GroupKind kind, const std::vector<GroupMember>& members) {
  group(kind).members.clear();
  for (const GroupMember& member : members) group(kind).members[member.name] = member;
  refreshGroupUI(kind);
}

// If the removed member is the player, the group's info and the global name are cleared as well,
// and the player is told. Otherwise only the member list changes.
void ZELGuiWorldConn::OnGroupMemberBroadcast(GroupKind kind, MemberChange change, const GroupMember& member) {
  group(kind).applyChange(change, member);
  if (change == MemberChange::Removed && member.name == mainPlayerName()) {
    group(kind).info = {};
    (kind == GroupKind::Guild ? g_myUnionName : g_mySeptName).clear();
    ZELGameGuiManager::tellPlayer(traitsOf(kind).expelled);
  }
  refreshGroupUI(kind);
}

void ZELGuiWorldConn::OnGroupNote(GroupKind kind, const GroupNote& record) {
  group(kind).info.note = fixedText<255>(record.note.view()).text();
  refreshGroupUI(kind);
}

void ZELGuiWorldConn::OnGroupLeft(GroupKind kind) {
  // The kind is put back into the fresh Group because the member rows and the member menu read it
  // from there.
  group(kind) = {kind};
  refreshGroupUI(kind);
}

void ZELGuiWorldConn::OnUnionMyPower(const stReturnUnionMemberInfoCmd& record) {
  ties().guild.power = record.power[0];
  refreshGroupUI(GroupKind::Guild);
}

void ZELGuiWorldConn::OnUnionMemberPowerRespond(const stUnionMemberPower& record) {
  ZELGameGuiManager::getInstance()->AddUnoinPowerDialog()->SetPower(record.memberName.text().c_str(),
                                                                    record.power);
}

// The answer is the invitation itself with its `answer` field filled in, kept as a copy until the
// player decides.
void ZELGuiWorldConn::OnGroupAddMemberQuestion(GroupKind kind, const GroupInvitation& invitation) {
  const auto answer = [kind, reply = invitation](bool agreed) mutable {
    reply.answer = agreed ? GroupInvitation::Accepted : GroupInvitation::Declined;
    send(reply, traitsOf(kind).messages.invitation);
  };
  // Without a group at the time of the invitation, the question lapses once the player joins one.
  // With a group already, `hadGroup` is true and the question stays open.
  const auto stillOpen = [kind, hadGroup = group(kind).joined()] {
    return hadGroup || !group(kind).joined();
  };
  askToAgree(textf(traitsOf(kind).invitation, invitation.groupName.text().c_str()), answer,
             {.stillOpen = stillOpen});
}

// A refusal is only reported, and states other than Asked end here. Agreeing sends the applicant
// an ordinary invitation; declining sends nothing.
void ZELGuiWorldConn::OnGroupJoinRequest(GroupKind kind, const GroupApplication& application) {
  const GroupTraits& traits = traitsOf(kind);
  if (application.state == GroupApplication::Refused)
    ZELGameGuiManager::tellPlayer(traits.applicationRefused);
  if (application.state != GroupApplication::Asked) return;
  const std::string applicant = application.name.text();
  askToAgree(textf(traits.application, applicant.c_str()), [kind, applicant](bool agreed) {
    if (!agreed) return;
    send(GroupInvitation{.name = fixedText<32>(applicant)}, traitsOf(kind).messages.invitation);
  });
}

// The ranking becomes a line in the chat, which is why showSettingsMenu brings the chat forward
// after asking for it.
void ZELGuiWorldConn::OnGroupRankResult(GroupKind kind, const Message& ranking) {
  ZELGameGuiManager::getInstance()->AddClientSystemMessage(groupRankingText(kind, ranking));
}
