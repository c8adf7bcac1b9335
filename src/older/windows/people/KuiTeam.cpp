#include "older/windows/people/KuiTeam.h"

#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/shell/CoreShell.h"

namespace {

constexpr engine::Color3B kChosen{255, 255, 0};

int team(TeamRequest request, uintptr_t parameter = 0, int value = 0) {
  return g_pCoreShell ? g_pCoreShell->TeamOperation(static_cast<unsigned>(request), parameter, value) : 0;
}

KUiPlayerItem* personOf(std::vector<KUiPlayerItem>& people, uint32_t id) {  // null: nobody, or he is gone
  const auto found = std::ranges::find(people, id, &KUiPlayerItem::id);
  return id && found != people.end() ? &*found : nullptr;
}

}  // namespace

bool KuiTeam::init() {
  const std::string folder = "\\Spr\\Ui3\\组队\\";
  return init({.panel = folder + "组队2.spr",
               .open = folder + "组队开关.spr",
               .keys = {folder + "邀请加入.spr", folder + "踢出队伍.spr", folder + "队长移交.spr",
                        folder + "刷新列表.spr", folder + "离开队伍.spr", folder + "关闭.spr"},
               .scale = 1,
               .row = {70, 14},
               .list = {110, 110},
               .level = {70, 35},
               .box = {90, 13},
               .members = {10, -50},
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
  m_box = engine::CheckBox::create(sprFrame(look.open, 0), sprFrame(look.open, 1));
  m_box->setName("open team");
  m_box->whenChanged([this](bool checked) { selectedBoxStateEvent(checked); });
  panel().add(m_box.get(), look.box, 1);

  const auto addList = [&](Vec2 at) {
    ListView* const list = ListView::create(look.list);
    list->setGap(2);
    return panel().add(list, at, 1);
  };
  m_memberList = addList(look.members + Vec2{0, size.height / 2});
  m_nearbyList = addList({size.width / 2 + 40, size.height / 2 - 50});
  constexpr const char* kNames[] = {"invite", "kick", "hand over", "refresh", "leave", "close"};
  for (int i = Invite; i <= Close; ++i) {
    Button* const key = Button::create(sprFrame(look.keys[i], 0), sprFrame(look.keys[i], look.pressed));
    key->setName(kNames[i]);
    key->whenClicked([this, i] { act(static_cast<Action>(i)); });
    const Vec2 at =
        i == Close ? Vec2{265, size.height - 207} : Vec2{size.width / 2, 163 - 20.f * static_cast<float>(i)};
    panel().add(key, at + Vec2{key->size().width, key->size().height} / 2, 1);
    m_keys.emplace_back(key);
  }
  UpdateData(nullptr);
  return true;
}

void KuiTeam::addRow(ListView& list, const KUiPlayerItem& person, uint32_t& chosen) {
  Button* const row = Button::create("ui/textbg.png");
  row->setSlices(true);
  row->setSize(m_look.row);
  row->setTitle(translate(person.name), olderText(person.id == chosen ? kChosen : kWhite, 12));
  row->whenClicked([&list, &chosen, id = person.id, row] {
    for (int i = 0; i < list.rows(); ++i)
      if (auto* const other = dynamic_cast<Button*>(list.row(i))) other->title()->setColor(kWhite);
    row->title()->setColor(kChosen);
    chosen = id;
  });
  list.append(row);
}

void KuiTeam::UpdateData(const KUiPlayerTeam* record) {
  m_team = {};
  if (record) {
    m_team = *record;
  } else if (!team(TeamRequest::Info, noticeData(&m_team))) {
    m_team = {};
  }
  std::array<int, 3> leadership{};
  query(Query::Leadership, leadership.data());
  m_level->setText(std::to_string(leadership[0]));
  m_box->setChecked(isBoxChecked(m_team));

  m_members.assign(m_team.members, {});
  m_memberList->clear();
  if (m_team.members > 0 &&
      team(TeamRequest::Members, noticeData(m_members.data()), m_team.members) != m_team.members)
    m_members.clear();
  for (const KUiPlayerItem& member : m_members) addRow(*m_memberList, member, m_member);
  m_keys[Kick]->setEnabled(m_team.captain);
  m_keys[HandOver]->setEnabled(m_team.captain);
  m_keys[Leave]->setEnabled(m_team.members > 0);
  OnRefresh();
}

void KuiTeam::OnRefresh() {
  m_nearbyList->clear();
  const int count = query<KUiPlayerItem*>(Query::PlayersToInvite, nullptr, 0);
  m_nearby.assign(static_cast<size_t>(std::max(count, 0)), {});
  if (m_nearby.empty()) {
    m_nearbyList->append(Label::create(coreText("Team_Nothing_Close"), olderText(kWhite, 12)));
    return;
  }
  query(Query::PlayersToInvite, m_nearby.data(), count);
  for (const KUiPlayerItem& neighbor : m_nearby) addRow(*m_nearbyList, neighbor, m_neighbor);
}

void KuiTeam::act(Action action) {
  UiSoundPlay_Ui(kClickSound);
  KUiPlayerItem* const neighbor = personOf(m_nearby, m_neighbor);
  KUiPlayerItem* const member = personOf(m_members, m_member);
  switch (action) {
    case Invite:
      if (!neighbor) return;
      if (m_team.members == 0) team(TeamRequest::Create);
      team(TeamRequest::Invite, noticeData(neighbor));
      return;
    case Kick:
      if (member) team(TeamRequest::Kick, noticeData(member));
      return;
    case HandOver:
      if (member) team(TeamRequest::MakeCaptain, noticeData(member));
      return;
    case Refresh: return OnRefresh();
    case Leave: team(TeamRequest::Leave); return;
    case Close: return buttonCallBackFunc();
  }
}

void KuiTeam::selectedBoxStateEvent(bool checked) {
  if (!team(TeamRequest::Open, 0, checked) && checked) m_box->setChecked(false);
}

// ---- The game layer's operations

void KgameWorld::mTeamCallback(Node*) {
  if (isOpen(slot::kTeam)) return;
  UiSoundPlay_Ui(kClickSound);
  open(slot::kTeam, KuiTeam::create());
}

void KgameWorld::UpdateDataTeam(KUiPlayerTeam* record) {
  if (auto* const window = dialog<KuiTeam>(slot::kTeam)) window->UpdateData(record);
}
