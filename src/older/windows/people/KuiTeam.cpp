/*
 * Shows the team's members and the players nearby in two lists, with keys that act on whoever is
 * chosen in them. UpdateData() reads the team and its members, sets the box and the keys, and ends
 * with OnRefresh(), which fills the nearby list alone. A tap on a row stores only an id, and act()
 * looks it up in the latest records, so a choice survives a refill but not the person's departure.
 * The game layer opens the window and passes new team records to it.
 */
#include "older/windows/people/KuiTeam.h"

#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "gui/kit/Widgets.h"
#include "older/windows/chat/AskPlayer.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;
// The lower left corners of the keys, in the order of `KuiTeam::Action`.
constexpr PanelPlace kKeys[] = {{W / 2, 163}, {W / 2, 143}, {W / 2, 123},
                                {W / 2, 103}, {W / 2, 83},  {265, H - 207}};
constexpr PanelPlace kNearby{W / 2 + 40, H / 2 - 50};
constexpr engine::Color3B kChosen{255, 255, 0};

// The result points into the vector and holds only until that is filled again. An id of 0 gives
// null even if a record should carry it.
const KUiPlayerItem* personOf(const std::vector<KUiPlayerItem>& people,
                              uint32_t id) {  // null: nobody, or he is gone
  const auto found = std::ranges::find(people, id, &KUiPlayerItem::id);
  return id && found != people.end() ? &*found : nullptr;
}

}  // namespace

// The key pictures must stand in the order of Action, because the other init() picks them by that
// number.
bool KuiTeam::init() {
  const std::string folder = "\\Spr\\Ui3\\组队\\";
  return init({.panel = folder + "组队2.spr",
               .open = folder + "组队开关.spr",
               .keys = {folder + "邀请加入.spr", folder + "踢出队伍.spr", folder + "队长移交.spr",
                        folder + "刷新列表.spr", folder + "离开队伍.spr", folder + "关闭.spr"},
               .scale = 1,
               .row = {110, 18},
               .list = {110, 110},
               .level = {70, 35},
               .box = {90, 13},
               .members = {10, H / 2 - 50},
               .pressed = 2});
}

bool KuiTeam::init(const Look& look) {
  if (!OlderDialog::init({.panel = look.panel, .modal = false, .movable = true})) return false;
  m_look = look;
  panel().setScale(look.scale);
  const Size size = panel().size();
  m_level = addText("", look.level, 12);
  m_level->setAnchor({0, 0});
  m_level->setStyle({.size = 12, .font = "fonts/gb_song.ttf"});
  m_box = engine::CheckBox::create(sprFrame(look.open, 0), sprFrame(look.open, 2));
  m_box->setName("open team");
  m_box->whenChanged([this](bool checked) { selectedBoxStateEvent(checked); });
  panel().add(m_box.get(), look.box, 1);

  m_memberList = panel().add(ListView::create(look.list), look.members.on(size), 1);
  m_nearbyList = panel().add(ListView::create(look.list), kNearby.on(size), 1);
  constexpr const char* kNames[] = {"invite", "kick", "hand over", "refresh", "leave", "close"};
  // The keys are appended in the order of Action, so m_keys[Kick] is the kick key. UpdateData()
  // relies on that.
  for (int i = Invite; i <= Close; ++i) {
    Button* const key = OlderButton::create(sprFrame(look.keys[i], 0), sprFrame(look.keys[i], look.pressed));
    key->setName(kNames[i]);
    key->whenClicked([this, i] { act(static_cast<Action>(i)); });
    // A key of 60 by 20 is moved by {30, 10} from its corner, the closing key of the same size by
    // {30, 0}.
    const Size own = key->size();
    // That of the closing key is the middle of its left edge.
    const Vec2 middle{own.width / 2, i == Close ? 0 : own.height / 2};
    panel().add(key, kKeys[i].on(size) + middle, 1);
    m_keys.emplace_back(key);
  }
  // Comes last, since it writes to the level, the box, both lists and the keys.
  UpdateData(nullptr);
  return true;
}

// Serves both lists. `chosen` is m_member or m_neighbor, and the click handler keeps references to
// it and to the list, so both must outlive the row.
void KuiTeam::addRow(ListView& list, const KUiPlayerItem& person, uint32_t& chosen) {
  Button* const row = Button::create("ui/textbg.png", "ui/state/life_pk.png");
  row->setSlices(true);
  row->setSize(m_look.row);
  row->setTitle(translate(person.name), olderText(person.id == chosen ? kChosen : kWhite, 12));
  row->title()->shrinkToWidth(m_look.row.width - 6);
  row->whenClicked([&list, &chosen, id = person.id, row] {
    // The nearby list can hold a label instead of buttons, hence the cast.
    for (int i = 0; i < list.rows(); ++i)
      if (auto* const other = dynamic_cast<Button*>(list.row(i))) other->title()->setColor(kWhite);
    row->title()->setColor(kChosen);
    chosen = id;
  });
  m_heldRows.watch(*row);
  list.append(row);
}

void KuiTeam::UpdateData(const KUiPlayerTeam* record) {
  // A refill would remove a row that is still being pressed. The record of a postponed call is not
  // stored; the callback given to m_heldRows reads the state from the world instead.
  if (m_heldRows.postponeRefresh()) return;
  m_team = record ? *record : ask(query::Team{}).value_or(KUiPlayerTeam{});
  m_level->setText(std::to_string(ask(query::Leadership{}).level));
  m_box->setChecked(isBoxChecked(m_team));

  m_members = ask(query::TeamMembers{});
  // The list and the team's record can disagree for a while. If the record counts three and only
  // two people come, none is shown rather than a partial team.
  if (m_members.size() != m_team.members) m_members.clear();
  kit::refill(*m_memberList, [this] {
    for (const KUiPlayerItem& member : m_members) addRow(*m_memberList, member, m_member);
  });
  m_keys[Kick]->setEnabled(m_team.captain);
  m_keys[HandOver]->setEnabled(m_team.captain);
  m_keys[Leave]->setEnabled(m_team.members > 0);
  OnRefresh();
}

void KuiTeam::OnRefresh() {
  m_nearby = ask(query::PlayersToInvite{});
  kit::refill(*m_nearbyList, [this] {
    for (const KUiPlayerItem& neighbor : m_nearby) addRow(*m_nearbyList, neighbor, m_neighbor);
  });
  if (!m_nearby.empty()) return;
  Label* const nobody = Label::create(coreText("Team_Nothing_Close"), olderText(kWhite, 12));
  nobody->setArea({m_look.list.width, 0}, Align::Center);
  m_nearbyList->append(nobody);
}

void KuiTeam::askToLeave() {
  askPlayer("Rời tổ đội?", "Rời", [] { ask(request::LeaveTeam{}); });
}

void KuiTeam::act(Action action) {
  const KUiPlayerItem* const neighbor = personOf(m_nearby, m_neighbor);
  const KUiPlayerItem* const member = personOf(m_members, m_member);
  const bool isAboutMember = action == Kick || action == HandOver;
  // The player's own row doesn't count as a choice for kicking or handing over, so it leads to the
  // same message as no choice.
  const bool isOther = member && member->id != Player[1].npc().m_ID;
  if ((action == Invite && !neighbor) || (isAboutMember && !isOther))
    return tellPlayer("Hãy chọn một người trước.");
  switch (action) {
    case Invite:
      // An invitation needs a team, so one is requested first when the player has none.
      if (m_team.members == 0) ask(request::CreateTeam{});
      ask(request::InviteToTeam{neighbor->id, neighbor->name});
      return;
    case Kick: ask(request::KickFromTeam{member->id}); return;
    case HandOver: ask(request::MakeCaptain{member->id}); return;
    case Refresh: return OnRefresh();
    case Leave: return askToLeave();
    case Close: return buttonCallBackFunc();
  }
}

void KuiTeam::selectedBoxStateEvent(bool checked) {
  // The tick is taken back when opening is refused. A refused closing leaves the box unticked.
  if (!ask(request::OpenTeam{checked}) && checked) m_box->setChecked(false);
}

// ---- The game layer's operations

void KgameWorld::mTeamCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // An open window is only raised, which keeps its choice.
  if (Node* const window = dialog(slot::kTeam)) return window->bringToFront();
  open(slot::kTeam, KuiTeam::create());
}

void KgameWorld::UpdateDataTeam(KUiPlayerTeam* record) {
  // Without an open window the record is dropped; a new window asks the world itself.
  if (auto* const window = dialog<KuiTeam>(slot::kTeam)) window->UpdateData(record);
}
