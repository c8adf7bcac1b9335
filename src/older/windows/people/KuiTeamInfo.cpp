/*
 * Draws a strip with a frame for each team member and keeps its bars current. UpdateData() assigns
 * people to the frames by id, while update() runs each frame to scale the bars and to find
 * portraits for members who have come into sight. A member's id of 0 marks an unused frame, which
 * update() skips. The game layer opens the strip with the first team record, closes it on null,
 * and moves the task tracker aside and back.
 */
#include "older/windows/people/KuiTeamInfo.h"

#include "core/files/NameHash.h"
#include "core/text/Translate.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/tasks/Kuitasktrace.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

constexpr Size kStrip{120, 250};
constexpr float kHeight = 30;                               // of one member
constexpr uint32_t kMen = 24, kWomen = 11;                  // portraits
constexpr char kFolder[] = "\\spr\\Ui4\\������\\���Ԥ��\\";  // damaged, but that is its name

// 50 of 200 gives 0.25. A maximum of 0 gives 0 instead of a division by zero, and values beyond
// the maximum stay at 1.
float share(int value, int most) {
  return most > 0 ? std::clamp(static_cast<float>(value) / static_cast<float>(most), 0.f, 1.f) : 0;
}

// After a change of the map, the figures of the former one are kept for a while, in no region.
bool isInSight(int npc) { return npc > 0 && Npc[npc].m_RegionIdx >= 0; }

std::string portraitOf(uint32_t id) {
  const bool isMan = ask(query::IsMan{id});
  // The remainder plus one gives 1 to 24 for men and 1 to 11 for women: a man's hash of 50 leads
  // to 3. The member must be in a slot, which update() checks first.
  const uint32_t number = nameHash(Npc[NpcSet->SearchID(id)].m_Name) % (isMan ? kMen : kWomen) + 1;
  return sprFrame(textf("%s%s%u.spr", kFolder, isMan ? "��" : "Ů", number), 0);  // always the same one
}

}  // namespace

bool KuiTeamInfo::init() {
  if (!Layer::init()) return false;
  const std::string ground = sprFrame(std::string(kFolder) + "background.spr", 0);
  // Without the background no frame is made and no updates start; UpdateData() then stops at the
  // first empty frame.
  if (ground.empty()) return true;
  const Vec2 corner{g_GameWorld ? g_GameWorld->m_hud->teamLeft() : 0,
                    size().height - 374};  // below the times of the states
  for (size_t i = 0; i < m_members.size(); ++i) {
    memberListData& member = m_members[i];
    Sprite* const frame = Sprite::create(ground);
    frame->setAnchor({0, 0});
    frame->setVisible(false);
    const auto addPart = [&](const char* picture, Vec2 at) {
      Sprite* const part = Sprite::create(sprFrame(std::string(kFolder) + picture, 0));
      part->setAnchor({0, 0});
      return frame->add(part, at, 1);
    };
    member.portrait = addPart("��1.spr", {1, 1});
    member.life = addPart("blood.spr", {26, 5});
    member.mana = addPart("mana.spr", {26, 2});
    member.name = frame->add(Label::create("", olderText(kWhite, 14)), {26, 14}, 1);
    member.name->setAnchor({0, 0});
    member.name->shrinkToWidth(kStrip.width - 28);
    // The handler keeps the row's number, not an id, because the row may pass to another member
    // later. Hidden frames refuse the touch.
    frame->listen({.began = [this, i, frame](const Touch& touch) {
      if (!frame->isVisible() || !frame->covers(touch.at) || !g_GameWorld) return false;
      const int npc = NpcSet->SearchID(m_members[i].id);
      // A tap on the own row is taken but opens no menu.
      if (npc == Player[1].m_nNpcIndex) return true;
      if (isInSight(npc))
        g_GameWorld->OpenSelNpcDialog(npc, -1);
      else
        tellPlayer(m_members[i].name->text() + " không ở gần đây.");
      return true;
    }});
    // Rows run downwards from the strip's top: the first lies 220 above the corner, the eighth 10.
    member.frame = add(frame, corner + Vec2{0, kStrip.height - kHeight * static_cast<float>(i + 1)});
  }
  startUpdates();
  return true;
}

void KuiTeamInfo::UpdateData(const KUiPlayerTeam* record) {
  const KUiPlayerTeam team = record ? *record : ask(query::Team{}).value_or(KUiPlayerTeam{});
  const std::vector<KUiPlayerItem> people = ask(query::TeamMembers{});
  // As long as the list and the team's count differ, all frames are hidden.
  const bool isWhole = people.size() == team.members;
  for (size_t i = 0; i < m_members.size(); ++i) {
    memberListData& member = m_members[i];
    if (!member.frame) return;
    const bool isShown = isWhole && i < people.size();
    member.frame->setVisible(isShown);
    if (!isShown) {
      // Clearing the id also makes the next person in this frame count as new, so that his
      // portrait is set.
      member.id = 0;
      continue;
    }
    const bool isNew = member.id != people[i].id;
    member.id = people[i].id;
    member.name->setText(translate(people[i].name));
    member.name->setStyle(olderText(i == 0 ? kYellow : kWhite, 14));
    if (isNew) showPortrait(member);
  }
}

// Hides the picture of the frame's former member when the new one's is not known yet.
void KuiTeamInfo::showPortrait(const memberListData& member) {
  const auto found = m_portraits.find(member.id);
  member.portrait->setVisible(found != m_portraits.end());
  if (member.portrait->isVisible()) member.portrait->setPicture(found->second);
}

void KuiTeamInfo::memberListData::setPicPersent() {
  const int index = id ? NpcSet->SearchID(id) : 0;
  const bool isOwn = index > 0 && index == Player[1].m_nNpcIndex;
  // The own life bar stays even while the own figure is in no region. Mana is shown for the own
  // character alone.
  life->setVisible(isOwn || isInSight(index));
  mana->setVisible(isOwn);
  // Nobody was found, and both bars are hidden already.
  if (index < 1) return;
  const KNpc& npc = Npc[index];
  life->setScale(share(npc.m_CurrentLife, npc.m_CurrentLifeMax), 1);
  mana->setScale(share(npc.m_CurrentMana, npc.m_CurrentManaMax), 1);
}

void KuiTeamInfo::update(float) {
  for (memberListData& member : m_members) {
    if (!member.id) continue;
    member.setPicPersent();
    // A portrait is worked out once for an id and then kept, also after the member goes out of
    // sight.
    if (m_portraits.contains(member.id) || NpcSet->SearchID(member.id) < 1) continue;
    m_portraits[member.id] = portraitOf(member.id);
    showPortrait(member);
  }
}

void KgameWorld::UpDataToTeamInfo(KUiPlayerTeam* record) {
  const float beside = m_hud->teamLeft() + kStrip.width;
  auto* const tracker = dialog<Kuitasktrace>(slot::kTaskTracker);  // would cover the strip
  const Vec2 at = tracker ? tracker->getcurPosition() : Vec2{};
  auto* strip = dialog<KuiTeamInfo>(slot::kTeamStrip);
  if (!record) {
    // The tracker goes back only if it still stands where the strip had put it; one moved since
    // then stays. This must precede the closing, as the strip holds the old position.
    if (strip && tracker && at.x == beside) tracker->setCurPosition({strip->m_trackerLeft, at.y});
    return close(slot::kTeamStrip);
  }
  if (!strip) {
    open(slot::kTeamStrip, strip = KuiTeamInfo::create_());
    strip->m_trackerLeft = at.x;
    // With the HUD's left at 10, `beside` is 130: a tracker at 40 moves to 130, and the strip
    // remembers 40. One further right is left alone.
    if (tracker && at.x < beside) tracker->setCurPosition({beside, at.y});
  }
  strip->UpdateData(record);
}
