// The team's rows in the quest tracker, and their menus.
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Prompts.h"
#include "gui/kit/Widgets.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "model/PlayerOptions.h"
#include "protocol/Relations.h"
#include "protocol/Send.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr float kRowWidth = 140;  // the rows are laid out in this width and scaled to the list's
constexpr float kPortraitWidth = 26;
// The bars are 140 - 42 = 98 wide. They start at x = 38, right of the portrait, and end at 136,
// which leaves a margin of 4.
constexpr Size kBarSize{kRowWidth - 42, 5};
constexpr char kTickKey[] = "zel_team_tick";

struct StateLook {
  const char* text;
  int frame;
};
// Indexed by the number of a member's state. `InSight` is never looked up here, so the other
// states have to be numbered 0 to 2 in this order.
constexpr StateLook kStateLooks[] = {
    {"Tử vong", 2}, {"Rời mạng", 1}, {"Quá xa, ngoài phạm vi 9 ô màn hình", 0}};

TextStyle rowText(float size, Color3B color) {
  return {
      .size = size, .color = color, .outline = 0.6f, .outlineColor = {0, 0, 0, 200}, .font = kit::kPlainFont};
}

// Returns the node for the row's content, which is `kRowWidth` wide.
Node& layOutRow(Panel& row, float listWidth, float height) {
  // In a list 280 wide the unit is 2, so a row of height 40 becomes 80 high. The row itself has
  // the list's size; only the content node is scaled, so its children are placed in the narrow
  // layout.
  const float unit = listWidth / kRowWidth;
  row.setSize({listWidth, height * unit});
  kit::addBackground(row, "UI/comm01/common01_icon_23.png");
  Node* const content = row.add(make<Node>(), {});
  content->setScale(unit);
  return *content;
}

Sprite* addPicture(Node& parent, const stResourceLocation& location, float width, Vec2 at, int z) {
  Sprite* const sprite = parent.add(ZELPakManager::getInstance()->createSprite(location), at, z);
  // Scales by width and keeps the proportions: a picture 64 wide gets the scale 0.5 to be shown at
  // 32. An empty picture is left alone, as its width can't be divided by. The result may be null,
  // so callers that keep it must test it.
  if (sprite && sprite->size().width > 0) sprite->setScale(width / sprite->size().width);
  return sprite;
}

LayerColor* addBar(Node& parent, float y, Color4B color) {
  const Rect place{38, y, kBarSize.width, kBarSize.height};
  // The dark track stays at full width below the coloured bar. Only the bar is returned, for
  // `fillBar` to resize.
  kit::addFill(parent, {0, 0, 0, 140}, place);
  return kit::addFill(parent, color, place, 1);
}

void fillBar(LayerColor& bar, uint32_t value, uint32_t maximum) {
  // With 150 of 200 the share is 0.75 and the bar 73.5 wide. A maximum of 0 gives an empty bar
  // instead of a division by zero, and a value above the maximum doesn't run past the track.
  const float share = maximum ? std::min(static_cast<float>(value) / static_cast<float>(maximum), 1.f) : 0;
  bar.setSize({kBarSize.width * share, kBarSize.height});
}

void showTeamMenu(const std::string& title, const std::vector<kit::MenuEntry>& entries) {
  if (!ZELGameScene::getInstance()) return;
  kit::PopupStyle style = kit::menuStyle("TeamPopupMenu", zorder::kSubPanel);
  style.cancelButton.picture = style.cancelButton.pressed = "UI/UIcommon/Frame_C07_04.png";
  kit::showMenu(title, entries, 1, style);
}

std::string modeText(const OwnTeam& team) {
  // The sharing of experience and items is described only in the normal mode; the other modes have
  // a short text of their own.
  if (team.teamMode != TeamMode::Normal) return team.teamMode == TeamMode::Honor ? "Vinh Dự" : "-";
  return std::string(team.expMode == 0 ? "KN theo cấp" : "KN đặc biệt") +
         (team.itemMode == 0 ? " • Đồ tự do" : " • Đồ luân phiên");
}

// A menu may outlive the team object.
std::function<void()> onTeam(std::function<void(ZELGuiTeam&)> action) {
  // The team is looked up when the action runs, not when it is wrapped. If it is gone by then,
  // nothing happens.
  return [action = std::move(action)] {
    if (ZELGuiTeam* const team = ZELGuiTeam::current()) action(*team);
  };
}

void tellOutOfSight() { ZELGameGuiManager::tellPlayer("Người chơi này không ở trong phạm vi 9 ô màn hình"); }

// The scene drops a target beyond the screen's edges at once.
void selectIfOnScreen(ZELEntity& entity) {
  const Vec2 at = entity.toWorld({});
  const Size screen = kit::screenSize();
  // A point exactly on an edge still counts as on the screen.
  if (at.x < 0 || at.y < 0 || at.x > screen.width || at.y > screen.height) return tellOutOfSight();
  ZELGameScene& scene = *ZELGameScene::getInstance();
  scene.selectEntityAsTarget(&entity);
  scene.m_mainPlayer->setAttackTarget(0);  // he is selected to be helped, in every PK mode
}

std::function<void()> onEntity(uint32_t tempId, void (*action)(ZELEntity&)) {
  // Keeps the id instead of a pointer, because the character may leave the scene while the menu is
  // open. The search at the click finds whoever is there then, or tells the player that nobody is.
  return [=] {
    if (ZELEntity* const entity = ZELGuiTeam::FindCharacterByName({}, tempId))
      action(*entity);
    else
      tellOutOfSight();
  };
}

}  // namespace

// The row of one team member. `init` builds the parts that stay, and `show` fills them in at each
// update. It replaces the pictures only if the face or the state has changed since they were
// drawn.
class ZELGuiTeam::MemberRow : public Panel {
 public:
  bool init(float listWidth, uint32_t memberId) {
    if (!Panel::init()) return false;
    tempId = memberId;
    Node& content = layOutRow(*this, listWidth, 40);
    addPicture(content, {"interfaces", 24, 0}, 32, {20, 20}, 1);
    // Empty holders at the same spot, so that `show` can swap a picture without touching the rest.
    // The status lies above the portrait and covers it.
    m_portrait = content.add(make<Node>(), {20, 20}, 2);
    m_status = content.add(make<Node>(), {20, 20}, 3);
    m_leaderMark = addPicture(content, {"interfaces", 24, 1}, 14, {9, 32}, 4);
    // A long status takes two lines; on one it would be too small to read.
    m_name = kit::addTextArea(content, "", rowText(9.5f, {}), {38 + kBarSize.width / 2, 30},
                              {kBarSize.width, 17}, Align::Start);
    m_hpBar = addBar(content, 14, {219, 61, 61});
    m_mpBar = addBar(content, 6, {69, 130, 230});
    m_hp = kit::addLabel(content, "", rowText(7.5f, {}), {kRowWidth - 5, 18}, {1, 0.5f}, 2);
    return true;
  }

  void show(const stTeamMember& member, bool leads) {
    const bool present = member.state == stTeamMember::State::InSight;
    // Null for a member in sight, who gets neither a status picture nor a status text.
    const StateLook* const look = present ? nullptr : &kStateLooks[static_cast<int>(member.state)];
    fillBar(*m_hpBar, member.hp, member.maxHp);
    fillBar(*m_mpBar, member.mp, member.maxMp);
    m_hp->setText(textf("%u/%u", member.hp, member.maxHp));
    // `exchange` stores the new face and returns the one drawn before. At first that is an empty
    // optional, which differs from any face, so the first call draws even face 0.
    if (std::exchange(m_face, member.face) != member.face) {
      m_portrait->removeChildren();
      addPicture(*m_portrait, {"interfaces", 33, member.face}, kPortraitWidth, {}, 0);
    }
    // For a member who comes back into sight the old status picture is removed and none is added.
    if (std::exchange(m_state, member.state) != member.state) {
      m_status->removeChildren();
      if (look) addPicture(*m_status, {"interfaces1", 1, look->frame}, kPortraitWidth, {}, 0);
    }
    // A leader "X" who is offline reads "X (ĐT) - Rời mạng".
    m_name->setText(member.name + (leads ? " (ĐT)" : "") + (look ? std::string(" - ") + look->text : ""));
    m_name->setColor(present ? Color3B{230, 235, 255} : Color3B{170, 170, 170});
    if (m_leaderMark) m_leaderMark->setVisible(leads);
  }

  // `UpdateUI` finds the member of this row by it.
  uint32_t tempId = 0;

 private:
  Node *m_portrait = nullptr, *m_status = nullptr, *m_leaderMark = nullptr;
  Label *m_name = nullptr, *m_hp = nullptr;
  LayerColor *m_hpBar = nullptr, *m_mpBar = nullptr;
  std::optional<uint16_t> m_face;  // as drawn
  std::optional<stTeamMember::State> m_state;
};

ListView* ZELGuiTeam::getTeamListView() {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  // Null as long as there is no scene or it has no quest tracker.
  return scene && scene->m_taskList ? scene->m_taskList->teamListView : nullptr;
}

void ZELGuiTeam::RebuildUI() {
  // Must come before `m_list` changes, because the tick is cancelled on the list that `m_list`
  // still names.
  scheduleTick(false);
  ListView* const list = getTeamListView();
  if (list) list->clear();
  const OwnTeam::Members& members = team().members;
  // An empty team leaves `m_list` null, which keeps `scheduleTick` from starting the tick again.
  m_list = members.empty() ? nullptr : list;
  if (!list) return;
  // The scene and its tracker exist here: otherwise `list` would be null.
  const ZELGameScene& scene = *ZELGameScene::getInstance();
  if (members.empty()) return scene.m_taskList->setActiveTab(ZELGuiTaskList::TabType::Tasks);

  addHeaderRow(*list);
  for (const stTeamMember& member : members) {
    // The player's own character gets no row.
    if (scene.isMainPlayer(member.tempId)) continue;
    MemberRow* const row = make<MemberRow>(list->size().width, member.tempId);
    // Captures the id by value, since the click may come after the member list has changed.
    row->whenClicked([id = member.tempId] { ShowMemberMenu(id); });
    list->append(row);
  }
  scene.m_taskList->setActiveTab(ZELGuiTaskList::TabType::Team);
  if (!scene.m_taskList->panelShown) scene.m_taskList->showPanel();
  scheduleTick(true);
  // The new rows have no names or values yet; this fills them at once instead of half a second
  // later at the first tick.
  UpdateUI();
}

void ZELGuiTeam::addHeaderRow(ListView& list) {
  Panel* const row = Panel::create();
  Node& content = layOutRow(*row, list.size().width, 30);
  kit::addLabel(content, "Thiết lập tổ đội", rowText(9.5f, {255, 230, 80}), {5, 28}, {0, 1});
  m_modeLabel = kit::addFittedLabel(content, "", rowText(8, {200, 220, 200}), {5, 2}, kRowWidth - 10, {0, 0});
  row->whenClicked(ShowSettingsMenu);
  list.append(row);
}

void ZELGuiTeam::scheduleTick(bool on) {
  if (!m_list) return;
  // The tick belongs to the list view and reaches the team through `onTeam`, so it does nothing
  // once the team object is gone. The key lets the other branch cancel it.
  if (on)
    m_list->tasks().every(0.5f, kTickKey, [tick = onTeam(&ZELGuiTeam::UpdateUI)](float) { tick(); });
  else
    m_list->tasks().cancel(kTickKey);
}

void ZELGuiTeam::UpdateUI() {
  OwnTeam& own = team();
  if (own.members.empty()) return;
  // If the tracker has another list view by now, the rows built earlier aren't in it, so they are
  // built anew there. If both are null, the next line ends the update.
  if (m_list.get() != getTeamListView()) return RebuildUI();
  if (!m_list) return;
  if (m_modeLabel) m_modeLabel->setText(modeText(own));
  for (int index = 0; index < m_list->rows(); ++index) {
    // The header is no `MemberRow`, so the cast gives null and the loop passes over it. A row
    // whose member is no longer in the team is skipped as well.
    auto* const row = dynamic_cast<MemberRow*>(m_list->row(index));
    if (stTeamMember* const member = row ? own.FindMember(row->tempId) : nullptr) {
      // Goes first so that whatever it changes in the member is shown in the same pass.
      FrameRefreashTeamerStatus(*member);
      // With team id 0 nobody is marked as leader, even if an id equals `leaderId`.
      row->show(*member, own.teamId != 0 && member->tempId == own.leaderId);
    }
  }
}

void ZELGuiTeam::ShowSettingsMenu() {
  const bool maySet = maySetSharing();
  const bool autoAccept = option::kAutoJoinTeam.get();
  // Keeps the setting that the menu's text was made from, so a click does the opposite of what the
  // entry says, even if the option has changed meanwhile.
  const auto toggleAutoAccept = [autoAccept] {
    SetAutoJoinTeam(!autoAccept);
    ZELGameGuiManager::tellPlayer(!autoAccept ? "Đã BẬT tự động nhận lời mời tổ đội."
                                              : "Đã TẮT tự động nhận lời mời tổ đội.");
  };
  showTeamMenu(
      "Tổ đội",
      {
          {"Rời khỏi đội", LeaveTeam, !team().members.empty()},
          {"Phân phối kinh nghiệm theo cấp độ", onTeam([](ZELGuiTeam& team) { team.SetExpAssign(0); }),
           maySet},
          {"Phân phối kinh nghiệm đặc biệt", onTeam([](ZELGuiTeam& team) { team.SetExpAssign(1); }), maySet},
          {"Vật phẩm tự do nhặt", onTeam([](ZELGuiTeam& team) { team.SetPickupItemAssing(0); }), maySet},
          {"Vật phẩm luân phiên nhặt", onTeam([](ZELGuiTeam& team) { team.SetPickupItemAssing(1); }), maySet},
          {autoAccept ? "Tự động nhận lời mời: BẬT" : "Tự động nhận lời mời: TẮT", toggleAutoAccept},
      });
}

void ZELGuiTeam::ShowMemberMenu(uint32_t tempId) {
  const stTeamMember* const member = team().FindMember(tempId);
  // The member may have left since the row was built; then no menu opens.
  if (!member) return;
  const bool leads = IsMainPlayerTeamHead();
  // The name is copied because `member` points into the team's data, which may change before the
  // entry is clicked. The question takes the name, while the expulsion itself goes by id.
  const auto expel = [tempId, name = member->name] {
    askToConfirm("Đuổi " + name + " khỏi đội?", [tempId] { KickMember(tempId); });
  };
  // Captures nothing, so it converts to the plain function pointer that `onEntity` takes. The name
  // comes from the character found at the click, who therefore has to be in the scene.
  const auto befriend = [](ZELEntity& entity) {
    ZELGuiWorldConn::sendRelationQuestion(RelationType::Friend, entity.m_name);
  };
  showTeamMenu(member->name, {
                                 {"Chọn mục tiêu", onEntity(tempId, selectIfOnScreen)},
                                 {"Đuổi khỏi đội", expel, leads},
                                 {"Chuyển trưởng nhóm", [tempId] { ChangeLeader(tempId); }, leads},
                                 {"Kết bạn", onEntity(tempId, befriend)},
                             });
}
