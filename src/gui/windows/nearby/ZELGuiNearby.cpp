/*
 * Builds a window with two pages of selectable rows and six buttons that act on the selected one.
 * Both refresh methods collect fresh rows and hand them to setRows, which sorts them, carries the
 * selection over and rebuilds the list view. A periodic task, a tab change and a new search text
 * start a refresh. Rows hold copies of names and cells, not entities, so the actions that need an
 * entity look it up again by name. gotoNpc stores a walk target that a second task follows after
 * the window has been hidden.
 */
#include "gui/windows/nearby/ZELGuiNearby.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/quests/QuestActions.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "model/text/SearchKey.h"
#include "protocol/Flowers.h"
#include "protocol/Relations.h"
#include "protocol/Send.h"
#include "protocol/Trade.h"
#include "res/Names.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

// Sizes and positions are design units; buildPanel scales the finished panel to the screen.
constexpr Size kPanelSize{558, 437};
constexpr Size kTabSize{110, 34};
// The list is centred: 26 + 506 leaves 26 of the panel's 558 on the right. Its bottom at 118
// clears the upper buttons, which reach from 74 to 110.
constexpr float kListLeft = 26, kListBottom = 118, kListWidth = 506, kRowHeight = 30;
constexpr Color3B kActiveColor{255, 230, 160};
constexpr size_t kMaxPlayers = 100;
// Being this many steps from the NPC's cell counts as having arrived, see watchWalk.
constexpr int kArrivalCells = 3;

struct PageLook {
  const char* tab;
  const char* detailTitle;
  float headerTop, listHeight;
  float nameShare;  // of the list's width
  Color3B detailColor;
};
// Indexed by TabType, so the order must stay Players, Npcs. The NPC header and list top sit 32
// lower to make room for the search box. On both pages the list ends 6 below the header bar: 348 -
// 28 = 320 against 118 + 196 = 314.
constexpr PageLook kPages[] = {{"Người chơi", "Quan hệ", 348, 196, 0.55f, {230, 235, 255}},
                               {"NPC", "Toạ độ", 316, 164, 0.6f, {200, 220, 255}}};

Sprite* addStretched(Node& parent, const char* picture, Vec2 center, Size size, int z) {
  Sprite* const sprite = parent.add(Sprite::create(picture), center, z);
  sprite->setSlices(true);
  sprite->setSize(size);
  return sprite;
}

// `top` is the bar's upper edge; with a height of 28 the centre lies 14 below it.
void addHeaderBar(Node& page, const char* title, float left, float top, float width) {
  const Vec2 center{left + width / 2, top - 14};
  addStretched(page, "UI/UIcommon/Header_C04_03.png", center, {width, 28}, 1);
  kit::addLabel(page, title, {.size = 15, .color = kit::kTitleColor, .outline = 1}, center, {0.5f, 0.5f}, 2);
}

// `from` and `to` are shares of the list's width. The players' name column, 0 to 0.55, is centred
// at 139.15 and gives its text 278.3 - 4 = 274.3 units, so neighbouring columns don't touch.
void addCell(Node& row, const std::string& text, float from, float to, Color3B color) {
  kit::addFittedLabel(row, text, {.size = 15, .color = color, .outline = 1, .outlineColor = {0, 0, 0, 200}},
                      {(from + to) / 2 * kListWidth, kRowHeight / 2}, (to - from) * kListWidth - 4);
}

// Needs a main player; refreshPlayerList checks for one before it asks. Other relations leave the
// cell empty.
const char* relationText(const std::string& name) {
  switch (ZELGameScene::getMainPlayer()->social().GetRelationType(name)) {
    case RelationType::Spouse: return "Phu thê";
    case RelationType::Friend: return "Hảo hữu";
    case RelationType::Blacklist: return "Sổ đen";
    case RelationType::Enemy: return "Cừu nhân";
    default: return "";
  }
}

// Several guards may have the same name.
const ZELNpc* nearestNpcNamed(const std::string& name, Vec2 cell) {
  // The comparison is strict, so of two equally near NPCs the one met first in the map stays. The
  // result is null when nobody bears the name.
  const ZELNpc* nearest = nullptr;
  for (const auto& [key, entity] : ZELGameScene::getInstance()->m_entities) {
    const auto* const npc = dynamic_cast<const ZELNpc*>(entity);
    // The cast drops entities of other classes and the flag drops characters, so a player who
    // bears the NPC's name isn't taken for it.
    if (!npc || npc->m_isCharacter || npc->m_name != name) continue;
    if (!nearest || stepsBetween(npc->getMapGrid(), cell) < stepsBetween(nearest->getMapGrid(), cell))
      nearest = npc;
  }
  return nearest;
}

// Null outside the game too.
const ZELEntity* entityNamed(const std::string& name) {
  return ZELGameScene::getMainPlayer() ? ZELGameScene::getInstance()->FindCharacterByName(name) : nullptr;
}

}  // namespace

ZELGuiNearby* ZELGameGuiManager::AddNearbyPanel() {
  return openWindow<ZELGuiNearby>({.parent = WindowParent::RunningScene, .z = zorder::kPanel});
}

// Reopening passes the stored tab through show, so the window returns to the page last used, with
// a fresh list.
void ZELGuiNearby::toggle() {
  ZELGuiNearby* const panel = windows().AddNearbyPanel();
  if (panel->isVisible()) {
    panel->hide();
  } else {
    panel->show(panel->m_tab);
  }
}

bool ZELGuiNearby::init() {
  if (!Layer::init()) return false;
  // Comes before buildPanel, which creates its sprites from pictures under UI/UIcommon.
  app().pictures.loadAtlas("UI/UIcommon.plist");
  setVisible(false);
  buildPanel();
  // The task also fires while the window is hidden; the check saves rebuilding a list nobody sees.
  tasks().every(5, "nearby_refresh", [this](float) {
    if (isVisible()) refreshCurrentTab();
  });
  // Has no visibility check, because gotoNpc hides the window while the walk is still going on.
  tasks().every(0.2f, "nearby_walk", [this](float) { watchWalk(); });
  return true;
}

ZELGuiNearby::~ZELGuiNearby() {
  // The box holds this window as its delegate and must not call it once it is destroyed. The
  // pointer is null if init stopped before buildPanel.
  if (m_searchBox) m_searchBox->setDelegate(nullptr);
}

void ZELGuiNearby::show(TabType tab) {
  setVisible(true);
  setActiveTab(tab);
}

void ZELGuiNearby::hide() {
  // Editing ends first, so the box doesn't go on taking input while it is invisible.
  m_searchBox->endEditing();
  setVisible(false);
}

// ---- Layout

void ZELGuiNearby::buildPanel() {
  const Size screen = kit::screenSize();
  kit::addFill(*this, {0, 0, 0, 120}, {0, 0, screen.width, screen.height});
  Panel& panel = *kit::addBox(*this, kPanelSize, kit::screenCenter(), {0, 0, 0, 0}, 1);
  // The smaller ratio decides, so the panel fits both ways and keeps a margin of 8 percent. A
  // screen of 1116 x 874 gives ratios of 2 and 2, hence a scale of 1.84.
  panel.setScale(0.92f * std::min(screen.width / kPanelSize.width, screen.height / kPanelSize.height));
  kit::addBackground(panel, "UI/UIcommon/Background_E16.png");
  kit::addLabel(panel, "Người chơi lân cận", {.size = 20, .color = kActiveColor, .outline = 2}, {279, 413});
  kit::addButton(
      panel, {.picture = "UI/UIcommon/Close_1 .png", .name = "close"}, {530, 413}, [this] { hide(); }, 6)
      ->setScale(0.9f);
  buildPage(panel, Players);
  buildPage(panel, Npcs);

  Node& npcPage = *m_lists[Npcs].page;
  kit::addLabel(npcPage, "Tìm:", {.size = 15, .color = kit::kTitleColor}, {kListLeft, 340}, {0, 0.5f});
  kit::addFill(npcPage, {0, 0, 0, 180}, {72, 326, 460, 28});
  m_searchBox = npcPage.add(EditBox::create({460, 28}), {72, 340}, 1);
  m_searchBox->setAnchor({0, 0.5f});
  m_searchBox->setName("search");
  m_searchBox->setStyle({.size = 15});
  m_searchBox->setPlaceholder("Nhập tên NPC...", {.size = 14, .color = {166, 166, 166}});
  m_searchBox->setMaxLength(100);
  m_searchBox->setReturn(EditBox::Search);
  m_searchBox->setDelegate(this);
  // Filters while a word is still being composed too, so the list doesn't wait for the finished
  // text.
  m_searchBox->whenEdited([this](FieldEvent event) {
    if (event == FieldEvent::Composing) editBoxTextChanged(m_searchBox, m_searchBox->wholeText());
  });

  buildButtons(panel);
  // Must come last: it touches the tabs and pages of both lists and the buttons. If there is no
  // player yet, the refresh it starts leaves the list empty.
  setActiveTab(Players);
}

void ZELGuiNearby::buildPage(Node& panel, TabType type) {
  const PageLook& look = kPages[type];
  List& list = m_lists[type];
  // The tabs stand edge to edge, with centres at 95 and 205.
  const Vec2 tabCenter{95 + kTabSize.width * static_cast<float>(type), 378};
  list.tab = addStretched(panel, "UI/UIcommon/Tab_A4_2.png", tabCenter, kTabSize, 2);
  list.tab->whenClicked([this, type] { setActiveTab(type); });
  list.tabLabel = kit::addLabel(*list.tab, look.tab, {.size = 15, .outline = 1}, kit::centerOf(*list.tab));

  // The page is a bare node at the panel's origin, so its children use panel coordinates and
  // setActiveTab can show or hide them together.
  list.page = panel.add(make<Node>(), {}, 2);
  const float nameWidth = kListWidth * look.nameShare;
  addHeaderBar(*list.page, "Tên", kListLeft, look.headerTop, nameWidth);
  addHeaderBar(*list.page, look.detailTitle, kListLeft + nameWidth, look.headerTop, kListWidth - nameWidth);
  list.view = list.page->add(ListView::create({kListWidth, look.listHeight}), {kListLeft, kListBottom}, 1);
  list.view->setFill({0, 0, 0, 180});
}

void ZELGuiNearby::buildButtons(Node& panel) {
  struct Action {
    const char* title;
    Vec2 at;
    void (ZELGuiNearby::*run)();
    TabType tab = Players;
  };
  const Action actions[] = {
      {"Thêm hảo hữu", {101, 92}, &ZELGuiNearby::onAddFriend},
      {"Tán gẫu", {279, 92}, &ZELGuiNearby::onChat},
      {"Tổ đội", {457, 92}, &ZELGuiNearby::onTeam},
      {"Tặng quà", {101, 48}, &ZELGuiNearby::onGiveGift},
      {"Giao dịch", {279, 48}, &ZELGuiNearby::onTrade},
      {"Di chuyển", {457, 48}, &ZELGuiNearby::gotoNpc, Npcs},
  };
  for (const Action& action : actions) {
    const kit::ButtonSpec spec{.picture = "UI/UIcommon/Button_B2_2.png",
                               .pressed = "UI/UIcommon/Button_B2_1.png",
                               .size = {150, 36},
                               .title = action.title,
                               .style = {.size = 15}};
    // `run` is copied into the handler, because `action` refers to a local array that is gone when
    // the button is pressed. The tab kept beside the button tells setActiveTab when to enable it.
    m_buttons.emplace_back(
        kit::addButton(panel, spec, action.at,
                       kit::oncePerTwoPresses([this, run = action.run] { (this->*run)(); }), 4),
        action.tab);
  }
}

void ZELGuiNearby::setActiveTab(TabType tab) {
  // Set before the refresh at the end, which chooses its list by m_tab.
  m_tab = tab;
  for (const TabType type : {Players, Npcs}) {
    const List& list = m_lists[type];
    const bool active = type == tab;
    list.tab->setPicture(active ? "UI/UIcommon/Tab_A4_1.png" : "UI/UIcommon/Tab_A4_2.png");
    list.tab->setSize(kTabSize);
    list.tabLabel->setColor(active ? kActiveColor : Color3B{200, 190, 170});
    list.page->setVisible(active);
  }
  // Buttons of the other page stay in view but are dimmed and disabled, so an action can't run on
  // a list that isn't showing.
  for (const auto& [button, buttonTab] : m_buttons) {
    const bool enabled = buttonTab == tab;
    button->setEnabled(enabled);
    button->setOpacity(enabled ? 255 : 120);
    button->title()->setColor(enabled ? Color3B{255, 240, 210} : Color3B{140, 130, 115});
  }
  refreshCurrentTab();
}

// ---- Lists

void ZELGuiNearby::refreshCurrentTab() {
  // Rebuilding the list would remove a row that is being pressed. The refresh is then put off, and
  // m_heldRows calls this method again through the callback it was given.
  if (m_heldRows.postponeRefresh()) return;
  if (m_tab == Players) {
    refreshPlayerList();
  } else {
    refreshNpcList();
  }
}

void ZELGuiNearby::refreshPlayerList() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Outside the game there is neither a scene to walk through nor a player to measure from; the
  // old rows stay.
  if (!player) return;
  std::vector<const ZELEntity*> others;
  for (const auto& [key, entity] : ZELGameScene::getInstance()->m_entities)
    if (entity->m_isCharacter && entity != player && !entity->m_name.empty()) others.push_back(entity);
  std::ranges::sort(others, {}, [player](const ZELEntity* other) {
    return (other->position() - player->position()).length();
  });
  // Cutting after the sort by distance keeps the nearest hundred. setRows then orders those by
  // name, so distance decides who is listed, not where.
  others.resize(std::min(others.size(), kMaxPlayers));

  std::vector<Row> rows;
  rows.reserve(others.size());
  for (const ZELEntity* other : others) rows.push_back({other->m_name, relationText(other->m_name)});
  setRows(Players, std::move(rows));
}

void ZELGuiNearby::refreshNpcList() {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene) return;
  const std::string search = foldSearchKey(m_searchText);
  std::vector<Row> rows;
  for (const ZELGameScene::MapFunctionNpc& npc : scene->m_functionNpcs) {
    // An empty key is found in every name, so without a search each named NPC is listed. Both
    // sides are folded the same way before they are compared.
    if (npc.name.empty() || foldSearchKey(npc.name).find(search) == std::string::npos) continue;
    // Cells are cut to whole numbers, so 12.7 becomes 12. The same values are shown, identify the
    // row and serve as the walking target.
    const int x = static_cast<int>(npc.x), y = static_cast<int>(npc.y);
    rows.push_back({npc.name, textf("(%d,%d)", x, y), x, y});
  }
  setRows(Npcs, std::move(rows));
}

void ZELGuiNearby::setRows(TabType type, std::vector<Row> rows) {
  List& list = m_lists[type];
  const PageLook& look = kPages[type];
  // Names compare byte by byte, so accented capitals come after plain letters. Equal names keep
  // the order in which they arrived.
  std::ranges::stable_sort(rows, {}, &Row::name);
  // Must run before list.rows is replaced, since it reads the old chosen row. Name and cell
  // together identify an NPC; players have the cell 0,0, so their name decides. A choice that
  // moved from row 4 to row 6 gets index 6; one that vanished, even just through the search,
  // becomes -1 and doesn't come back by itself.
  if (list.selected >= 0) {
    const auto kept = std::ranges::find_if(rows, [&chosen = list.rows[list.selected]](const Row& row) {
      return row.name == chosen.name && row.x == chosen.x && row.y == chosen.y;
    });
    list.selected = kept == rows.end() ? -1 : static_cast<int>(kept - rows.begin());
  }
  list.rows = std::move(rows);

  kit::refill(*list.view, [&] {
    for (int index = 0; index < std::ssize(list.rows); ++index) {
      Panel* const row = Panel::create({kListWidth, kRowHeight});
      addStretched(*row, "UI/UIcommon/Divider_C03_01.png", {kListWidth / 2, 1}, {kListWidth, 2}, 0);
      addCell(*row, list.rows[index].name, 0, look.nameShare, {230, 235, 255});
      addCell(*row, list.rows[index].detail, look.nameShare, 1, look.detailColor);
      // The handler keeps an index, which stays right because the row panels are rebuilt whenever
      // list.rows changes.
      row->whenClicked([this, type, index] {
        m_lists[type].selected = index;
        applySelection(type);
      });
      m_heldRows.watch(*row);
      list.view->append(row);
    }
  });
  applySelection(type);
}

void ZELGuiNearby::applySelection(TabType type) {
  // Relies on the view holding one Panel per entry of list.rows, in the same order, as setRows
  // appends them. A selection of -1 matches no index and clears the highlight.
  const List& list = m_lists[type];
  for (int index = 0; index < list.view->rows(); ++index)
    static_cast<Panel*>(list.view->row(index))
        ->setFill(index == list.selected ? Color4B{120, 90, 30, 200} : Color4B{0, 0, 0, 0});
}

void ZELGuiNearby::editBoxTextChanged(EditBox*, const std::string& text) {
  // The click on a row ends an unfinished word, and must still find its row.
  if (std::exchange(m_searchText, text) == text) return;
  // The text is already stored by now, so the next NPC refresh uses it even if the other page is
  // showing.
  if (m_tab != Npcs) return;
  refreshNpcList();
  m_lists[Npcs].view->toTop();
}

// Return delivers the final text. If composing has already filtered by it, nothing is rebuilt.
void ZELGuiNearby::editBoxReturn(EditBox* box) { editBoxTextChanged(box, box->text()); }

// ---- Actions

const std::string* ZELGuiNearby::selectedPlayer() const {
  // Points into the list's rows and is valid until the next setRows, so callers use it at once and
  // don't keep it.
  if (hasSelectedPlayer()) return &m_lists[Players].rows[m_lists[Players].selected].name;
  ZELGameGuiManager::tellPlayer("Vui lòng chọn người chơi trước!");
  return nullptr;
}

void ZELGuiNearby::onAddFriend() {
  if (const std::string* const name = selectedPlayer())
    ZELGuiWorldConn::sendRelationQuestion(RelationType::Friend, *name);
}

void ZELGuiNearby::onChat() {
  const std::string* const name = selectedPlayer();
  if (!name) return;
  ZELGuiChat* const chat = windows().window<ZELGuiChat>();
  if (!chat) return ZELGameGuiManager::tellPlayer("Chưa mở được khung chat!");
  chat->beginPrivateChat(*name);
  hide();
}

void ZELGuiNearby::onTeam() {
  if (const std::string* const name = selectedPlayer()) ZELGuiTeam::ToAddTeamMember(*name, TeamMode::Normal);
}

void ZELGuiNearby::onTrade() {
  const std::string* const name = selectedPlayer();
  if (!name) return;
  // The row may be older than the surroundings: its player can have left since the last refresh,
  // and the request needs the current m_tempId.
  const ZELEntity* const other = entityNamed(*name);
  if (!other) return ZELGameGuiManager::tellPlayer("Khoảng cách quá xa, không thể giao dịch!");
  // The window closes only if the request went out; otherwise the selection stays for another try.
  if (send(TradeRequest{.askerId = ZELGameScene::getMainPlayer()->m_tempId, .askedId = other->m_tempId}))
    hide();
}

void ZELGuiNearby::onGiveGift() {
  const std::string* const name = selectedPlayer();
  if (!name) return;
  const ZELEntity* const other = entityNamed(*name);
  if (!other) return ZELGameGuiManager::tellPlayer("Người chơi này không ở gần đây!");
  // The main player can be dereferenced here, because entityNamed finds nobody without one.
  if (!hasFlowersInBag(ZELGameScene::getMainPlayer()->items()))
    return ZELGameGuiManager::tellPlayer("Trong hành trang không có hoa tươi!");
  send(GiveFlowers{.receiverId = other->m_tempId});
}

void ZELGuiNearby::gotoNpc() {
  const List& list = m_lists[Npcs];
  if (list.selected < 0) return ZELGameGuiManager::tellPlayer("Vui lòng chọn NPC muốn di chuyển tới trước!");
  const Row& npc = list.rows[list.selected];
  // Without a route the window stays open and an earlier walk target is left as it was.
  if (!goToPlace(npc.x, npc.y))
    return ZELGameGuiManager::tellPlayer(noRouteText("Không tìm được đường tới NPC này!"));
  // A copy, because the rows may be rebuilt during the walk.
  m_walkTarget = npc;
  hide();
}

void ZELGuiNearby::watchWalk() {
  ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!m_walkTarget || !player) return;
  const ZELGameScene& scene = *ZELGameScene::getInstance();
  const Vec2 cell{static_cast<float>(m_walkTarget->x), static_cast<float>(m_walkTarget->y)};
  // Within 3 steps, the nearest NPC of that name becomes the talk target. If the scene holds none,
  // the walk is forgotten without a talk.
  if (stepsBetween(player->getMapGrid(), cell) <= kArrivalCells) {
    if (const ZELNpc* const npc = nearestNpcNamed(m_walkTarget->name, cell))
      player->m_talkTargetId = npc->m_tempId;
  } else if (scene.isGoingTo(m_walkTarget->x, m_walkTarget->y)) {
    // Still on the way, so the target is kept for the next tick. A player who stopped or turned
    // elsewhere falls through to the reset and won't start an unexpected talk later.
    return;
  }
  m_walkTarget.reset();
}
