/*
 * Builds the player's character window and keeps its numbers current. Once the base dialog is
 * made, init lays out the pages, their buttons and the window's fixed parts, asks for fresh values
 * and shows the attributes page. From then on update pulls the current state into m_values and
 * redraws the text tables and the VIP bar from it. Changes go the other way as requests, for
 * spending points, taking gear off or repairing it; the handlers don't alter the shown numbers
 * themselves, which follow on a later update. A last function, on KgameWorld, opens the window.
 */
#include "older/windows/character/KuiRoleState.h"

#include "core/UiSound.h"
#include "core/text/Strings.h"
#include "engine/scene/Touches.h"
#include "older/windows/character/Meridians.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

constexpr char kPanel[] = "\\spr\\ui3\\older\\role.spr";
constexpr char kPageButton[] = "\\spr\\ui3\\older\\role_page.spr";
// kVipTask is the number of the task value that holds the VIP experience: it is asked for, then
// read back in showVip. kMostPointsAtOnce limits what one press of the add key may spend.
constexpr int kVipTask = 19, kMostPointsAtOnce = 10;

std::string number(int value) { return std::to_string(value); }
std::string pair(int a, int b) { return textf("%d/%d", a, b); }
// The VIP level goes in brackets after the range: 10 to 20 at level 3 reads "10/20(3)".
std::string damage(const KUiAttributeInfo::Range& range) {
  return textf("%d/%d(%d)", range.min, range.max, Player[1].m_cVip.ofLevel());
}

using V = RoleValues;
using namespace panelSize;
constexpr RoleLetters kText{12, kWhite}, kRank{12, kGreen}, kSmallText{9, kWhite}, kNumber{12, kWhite, true},
    kFreePoints{16, kYellow, true}, kPk{16, kWhite, true};
// Each entry gives a place, the letters, a function that makes the text from the values and, for
// some, a node name. As the text is a function, BreathAttributeUpdate can work it out anew on each
// update. Life 50 of 120 reads "50/120", and a luck below 1 reads "?".
constexpr RoleLine kAttributeLines[] = {
    {{150, H / 2 + 142}, kText, [](const V& v) { return v.role.name; }, "name"},
    {{150, H / 2 + 124}, kRank, [](const V& v) { return v.role.rankTitle; }},
    {{150, H / 2 + 107}, kNumber, [](const V& v) { return number(v.attributes.fortune); }},
    {{270, H / 2 + 107}, kNumber, [](const V& v) { return number(v.attributes.reputation); }},
    {{150, H / 2 + 91}, kNumber, [](const V& v) { return number(v.attributes.level); }, "level"},
    {{270, H / 2 + 91},
     kSmallText,
     [](const V& v) { return v.attributes.luck < 1 ? " ? " : number(v.attributes.luck); }},
    {{75, H / 2 - 2}, kNumber, [](const V& v) { return pair(v.runtime.life, v.runtime.lifeMax); }, "life"},
    {{75, H / 2 - 18}, kNumber, [](const V& v) { return pair(v.runtime.mana, v.runtime.manaMax); }},
    {{75, H / 2 - 34}, kNumber, [](const V& v) { return pair(v.runtime.stamina, v.runtime.staminaMax); }},
    {{75, H / 2 - 50},
     kText,
     [](const V& v) {
       // Only a negative faction means none, so faction 0 is still written after the series.
       if (v.role.faction < 0) return v.attributes.series;
       return textf("%s %s: %d", v.attributes.series.c_str(), coreText("CHAT_CHANNEL_FACTION").c_str(),
                    v.role.faction);
     }},
    {{95, H / 2 - 66},
     kNumber,
     [](const V& v) { return pair(v.runtime.experience, v.runtime.nextExperience); }},
    {{95, H / 2 - 82}, kNumber, [](const V& v) { return damage(v.attributes.damage); }},
    {{95, H / 2 - 98}, kNumber, [](const V& v) { return damage(v.attributes.secondDamage); }},
    {{75, H / 2 - 114}, kNumber, [](const V& v) { return number(v.attributes.attackRating); }},
    {{75, H / 2 - 130}, kNumber, [](const V& v) { return number(v.attributes.defence); }},
    {{75, H / 2 - 146}, kNumber, [](const V& v) { return number(v.attributes.runSpeed); }},
    {{75, H / 2 - 162},
     kNumber,
     [](const V& v) { return pair(v.attributes.attackSpeed, v.attributes.castSpeed); }},
    {{75, H / 2 - 176},
     kFreePoints,
     [](const V& v) { return number(v.attributes.freePoints); },
     "free points"},
    {{241, H / 2 - 2}, kNumber, [](const V& v) { return number(v.attributes.strength); }, "strength"},
    {{241, H / 2 - 18}, kNumber, [](const V& v) { return number(v.attributes.vitality); }},
    {{241, H / 2 - 34}, kNumber, [](const V& v) { return number(v.attributes.dexterity); }},
    {{241, H / 2 - 50}, kNumber, [](const V& v) { return number(v.attributes.energy); }},
    {{241, H / 2 - 114}, kNumber, [](const V& v) { return v.attributes.resistances[0]; }},
    {{241, H / 2 - 130}, kNumber, [](const V& v) { return v.attributes.resistances[1]; }},
    {{241, H / 2 - 146}, kNumber, [](const V& v) { return v.attributes.resistances[2]; }},
    {{241, H / 2 - 162}, kNumber, [](const V& v) { return v.attributes.resistances[3]; }},
    {{241, H / 2 - 178}, kNumber, [](const V& v) { return v.attributes.resistances[4]; }},
};
// These count from the right edge of the panel, W, where the attribute lines count from the left.
constexpr RoleLine kGearLines[] = {
    {{W - 55, H / 2 + 138}, kPk, [](const V& v) { return number(v.attributes.pkValue); }},
    {{W - 100, H / 2 + 124},
     kText,
     [](const V& v) { return coreText("G_TEXT_RE_LIFE") + " " + number(v.attributes.reborn); }},
    {{W - 100, H / 2 + 108}, kText, [](const V&) { return coreText("Label_Role_Reborn_Level"); }},
};

// The attribute is both the index of the box in m_points and the number sent with the request. The
// hint is a text key that also serves as the node's name.
struct PointBox {
  int attribute;
  PanelPlace at;
  const char* hint;
};
// In the order in which their points are sent.
constexpr PointBox kPointBoxes[] = {{BaseAttribute::kStrength, {155, H / 2 + 70}, "ROLE_STATE_STRENGTH"},
                                    {BaseAttribute::kVitality, {155, H / 2 + 40}, "ROLE_STATE_VITALITY"},
                                    {BaseAttribute::kDexterity, {235, H / 2 + 70}, "ROLE_STATE_DEXTERIT"},
                                    {BaseAttribute::kEnergy, {235, H / 2 + 40}, "ROLE_STATE_ENERGY"}};

// The page is the index into m_pages and m_pageButtons, and the title is a text key that also
// names the button.
struct PageButton {
  int page;
  const char* title;
};
// The order here is the order from left to right. The two pages that need m_withMeridians come
// last, so hiding their buttons leaves no gap in the row.
constexpr PageButton kPageButtons[] = {{KuiRoleState::kAttributes, "Label_Attribute"},
                                       {KuiRoleState::kGear, "Label_Equipment"},
                                       {KuiRoleState::kTitle, "Label_Title"},
                                       {KuiRoleState::kMeridians, "Label_Meridians"}};

constexpr PanelPlace kPageButtonsAt{0, H - 45};  // the left edge of the first
constexpr float kPageButtonGap = 2;
constexpr PanelPlace kGround{2, 27}, kClose{W / 2, 13}, kVip{30, H / 2 + 50}, kVipBar{15, H / 2 + 30},
    kAddPoints{W - 45, H / 2 + 33}, kGearCorner{2, H - 53}, kTakeOff{110, 37}, kRepairKey{200, 37};

// The experience of the next VIP level.
int nextVipMark() {
  // Static, so the table is loaded once and not on each update, which calls this through showVip.
  static Global<KTabFile> levels{
      [](KTabFile& table) { table.Load("\\settings\\rolevip\\rolevipsetting.txt"); }};
  // The row is the VIP value plus 2, so value 3 reads row 5. A missing or non-positive mark
  // becomes 1,000,000, which keeps the division in showVip from dividing by zero.
  int mark = 0;
  levels->GetInteger(Player[1].m_cVip.m_nValue + 2, "LevelExp", 0, &mark);
  return mark > 0 ? mark : 1'000'000;
}

}  // namespace

KuiRoleState::~KuiRoleState() = default;

bool KuiRoleState::init(bool withMeridians) {
  // Set before addDialogData, which reads it to decide on the extra page buttons and the Meridians
  // node. If the base dialog fails, nothing is built and the caller gets false.
  m_withMeridians = withMeridians;
  if (!OlderDialog::init({.panel = kPanel, .at = {250, H / 2 + 30}, .modal = false, .movable = true}))
    return false;
  addDialogData();
  return true;
}

void KuiRoleState::askForValues() {
  ask(request::UpdateValues{});
  ask(request::AskTaskValue{kVipTask});
}

void KuiRoleState::addDialogData() {
  const Size size = panel().size();
  // Fills the values before any page is built from them.
  m_values.UpdateBaseData();
  for (size_t i = 0; i < std::size(kPageButtons); ++i) {
    const auto& [page, title] = kPageButtons[i];
    const bool extra = page == kTitle || page == kMeridians;
    // A node is made for each of the four pages, even those whose button stays hidden, so m_pages
    // can be used below without a check. Each is as large as the panel, so places worked out for
    // the panel fit the page too.
    Node* const node = make<Node>();
    node->setSize(size);
    panel().addChild(node);
    m_pages[static_cast<size_t>(page)] = node;
    Button* const button = addButton(kPageButton, kPageButtonsAt, [this, shown = page] { showPage(shown); });
    // Without a button the page still exists; its entry in m_pageButtons stays unset, which
    // showPage allows for.
    if (!button) continue;
    const float pitch = button->size().width + kPageButtonGap;
    button->setAnchor({0, 0.5f});
    // With a button 60 wide the pitch is 62, so the buttons start 2, 64, 126 and 188 to the right
    // of the common place.
    button->setPosition(button->position() + Vec2{kPageButtonGap + pitch * static_cast<float>(i), 0});
    button->setTitle(coreText(title), olderText(kWhite, 14));
    button->setName(title);
    button->setVisible(!extra || m_withMeridians);
    m_pageButtons[static_cast<size_t>(page)] = button;
  }
  addAttributes(*m_pages[kAttributes]);
  addGearPage(*m_pages[kGear]);
  if (m_withMeridians) {
    m_meridians = make<Meridians>(size);
    m_pages[kMeridians]->addChild(m_meridians);
  }
  if (Button* close =
          addButton("\\spr\\ui3\\activityguide\\closebutton.spr", kClose, [this] { buttonCallBackFunc(); }))
    close->setName("close");
  askForValues();
  // The VIP experience is asked for again each second, as showVip reads only the value already
  // held.
  tasks().every(1, "values", [](float) { ask(request::AskTaskValue{kVipTask}); });
  showPage(kAttributes);
  // Fills the lines at once instead of leaving them blank until the next update. It must come
  // after addAttributes, because showVip uses m_vip without a check.
  update(0);
}

// Depth -1 puts the picture behind whatever else is on the page.
void KuiRoleState::addGround(Node& page, const char* picture) {
  Sprite* const ground = page.add(Sprite::create(sprFrame(picture, 0)), kGround.on(page.size()), -1);
  ground->setAnchor({0, 0});
}

void KuiRoleState::addAttributes(Node& page) {
  const Size size = page.size();
  addGround(page, "\\spr\\ui3\\older\\role_values.spr");
  m_lines.build(page, kAttributeLines);
  for (const PointBox& box : kPointBoxes) {
    EditBox* const field = page.add(EditBox::create({55, 24}, "ui/editbg.png"), box.at.on(size), 1);
    field->setInput(EditBox::Numeric);
    // Four characters keep the number at 9999 or less, so atoi can't overflow when the points are
    // read.
    field->setMaxLength(4);
    field->setPlaceholder(coreText(box.hint), olderText(kWhite, 10));
    field->setName(box.hint);
    // The first box entered after spending empties all of them and clears m_areSpent. Entering a
    // second box then leaves what was typed in the first, so points for several attributes can be
    // prepared together.
    field->whenEdited([this](engine::FieldEvent event) {
      if (event != engine::FieldEvent::Began || !std::exchange(m_areSpent, false)) return;
      for (const auto& each : m_points)
        if (each) each->setText("");
    });
    m_points[static_cast<size_t>(box.attribute)] = field;
  }
  if (OlderButton* add =
          addButton("\\spr\\ui3\\older\\role_add.spr", kAddPoints, [this] { addCallBackFunc(); })) {
    add->setRepeated();
    add->setName("add points");
    add->setAnchor({0, 0});
    // Made a child of the page, so the key is hidden together with it when another page is shown.
    page.add(add, add->position(), 2);
  }

  m_vip = page.add(Label::create("", olderText(kYellow, 12)), kVip.on(size), 1);
  const std::string bar = sprFrame("\\spr\\ui3\\older\\role_vip.spr", 0);
  // Without the picture neither the bar nor its percentage is made; showVip tests m_vipBar for
  // both. The VIP label above exists either way.
  if (bar.empty()) return;
  constexpr float kRim = 2;
  const Vec2 corner = kVipBar.on(size);
  m_vipBar = page.add(Sprite::create(bar), corner, 2);
  // Anchored at its left end, so that scaling it in showVip shortens it from the right.
  m_vipBar->setAnchor({0, 0});
  m_vipBar->setColor(kGreen);
  const Size own = m_vipBar->size();
  Sprite* const groove = Sprite::create(sprFrame("\\spr\\Ui3\\activityguide\\progressbarback.spr", 0));
  groove->setAnchor({0, 0});
  // The groove shows 2 on each side: a bar of 100 by 8 gets a groove of 104 by 12, moved back by 2
  // both ways and one depth lower.
  groove->setSize({own.width + 2 * kRim, own.height + 2 * kRim});
  page.add(groove, corner - Vec2{kRim, kRim}, 1);
  m_vipPercent =
      page.add(Label::create("", olderText(kWhite, 12)), corner + Vec2{own.width / 2, own.height / 2}, 3);
}

// Sets m_gear, on which update, the keys and touchedBeside depend; they test it first, as it may
// not be set.
void KuiRoleState::addGear(Node& parent, const WornItems::Places& places, Vec2 corner, bool draggable) {
  m_gear = parent.add(WornItems::create(places, draggable), corner, 2);
  m_gear->tapped = [this](OlderCell& cell) { onTouchItem(cell); };
}

void KuiRoleState::addGearPage(Node& page) {
  addGround(page, "\\spr\\ui3\\older\\role_gear.spr");
  m_gearLines.build(page, kGearLines);
  addGear(page, {kPlainGearPlaces, 27}, kGearCorner.on(page.size()), true);
  m_gear->droppedOutside = [this](OlderCell& cell, Vec2 at, int, int) {  // taken off by dragging it away
    // A drop inside the panel isn't taking off. While automatic play runs the player gets a
    // message instead; a paused one doesn't count, as orPaused is false.
    if (panel().covers(at) || !g_pCoreShell) return;
    if (ask(query::IsAutomatic{.orPaused = false})) return showBox(coreText("Item_Auto_Error"));
    ask(request::TakeOffGear{cell.object.index});
  };
  // The handler is a member pointer, so one loop can make both keys.
  struct Key {
    const char *picture, *name;
    PanelPlace at;
    void (KuiRoleState::*pressed)();
  };
  constexpr Key kKeys[] = {
      {"\\spr\\ui3\\older\\role_off.spr", "take off", kTakeOff, &KuiRoleState::buttonEqCallBackFunc},
      {"\\spr\\ui3\\older\\role_repair.spr", "repair", kRepairKey, &KuiRoleState::buttonxiuCallBackFunc}};
  for (const Key& key : kKeys) {
    Button* const button =
        addButton(key.picture, key.at, [this, pressed = key.pressed] { (this->*pressed)(); });
    if (!button) continue;
    button->setName(key.name);
    page.add(button, button->position(), 3);
  }
}

void KuiRoleState::onTouchItem(OlderCell& cell) { showItemPopup(*this, cell.tapped(), ItemView::Plain); }

void KuiRoleState::touchedBeside(const Touch&) {
  // The choice is dropped only while the gear page is showing, so a touch made on another page
  // leaves it alone.
  if (m_gear && m_gear->parent()->isVisible()) m_gear->choose(nullptr);
}

// Without the meridians only the attributes and gear pages can be shown, and a call for another
// page changes nothing. Pages or buttons that weren't made are skipped.
void KuiRoleState::showPage(int page) {
  if (!m_withMeridians && page != kAttributes && page != kGear) return;
  if (m_meridians) m_meridians->touchMeridianBtnEvent(0);
  for (int i = kAttributes; i <= kTitle; ++i) {
    const auto index = static_cast<size_t>(i);
    if (m_pages[index]) m_pages[index]->setVisible(i == page);
    if (m_pageButtons[index]) m_pageButtons[index]->title()->setColor(i == page ? kYellow : kWhite);
  }
}

// The values are refreshed before the lines are written from them; the other way round the text
// would lag one update behind.
void KuiRoleState::update(float) {
  if (m_gear) m_gear->UpdateAllEquips({});
  m_values.BreatheUpdateInfo();
  BreathAttributeUpdate();
}

void KuiRoleState::BreathAttributeUpdate() {
  m_lines.show(m_values);
  m_gearLines.show(m_values);
  showVip();
}

void KuiRoleState::showVip() {
  m_vip->setText(coreText("Label_Role_VIP") + std::to_string(Player[1].m_cVip.m_nValue));
  if (!m_vipBar) return;
  float share =
      static_cast<float>(Player[1].m_cTask.GetSaveVal(kVipTask)) / static_cast<float>(nextVipMark());
  // Experience beyond the mark, such as 1200 of 1000, shows a full bar instead of one that runs
  // out of its groove.
  if (share < 0 || share > 1) share = 1;
  m_vipBar->setScale(share, 1);
  // The percent sign comes first: a share of 0.25 reads "%25".
  m_vipPercent->setText(textf("%%%.0f", static_cast<double>(share) * 100));
}

// Sends one request for one attribute and checks nothing itself; addCallBackFunc has checked the
// amounts before.
void KuiRoleState::spend(int attribute, int points) { ask(request::SpendAttribute{attribute, points}); }

void KuiRoleState::addCallBackFunc() {
  // Spent points can't be taken back, so the second half of a double click does nothing.
  if (m_areSpent && app().touches.quickPresses() == 1) return;
  // Indexed by attribute number, not by the order of kPointBoxes. An attribute without a box
  // counts as empty.
  std::array<std::string, BaseAttribute::kCount> typed;
  for (size_t i = 0; i < typed.size(); ++i) typed[i] = m_points[i] ? m_points[i]->text() : "";
  // All boxes are checked together before the first request goes out, so a refusal spends nothing.
  // The free points are those of the last update.
  if (const char* refusal = pointsRefusal(typed, m_values.attributes.freePoints, kMostPointsAtOnce))
    return showBox(coreText(refusal, kMostPointsAtOnce));
  bool isAnyTyped = false;
  for (const PointBox& box : kPointBoxes)
    if (const int points = std::atoi(typed[static_cast<size_t>(box.attribute)].c_str())) {
      // Sent as one request per attribute: 3 in strength and 2 in dexterity make two. Empty boxes
      // and zeros give 0 and are passed over.
      spend(box.attribute, points);
      isAnyTyped = true;
    }
  if (!isAnyTyped) return showBox("Hãy nhập số điểm vào ô trước.");
  // The numbers stay in the boxes, so a later press that isn't the second of a double click spends
  // the same amounts again, until a box is entered.
  m_areSpent = true;
}

// The chosen item, unless the button was used for it just now; 0: nothing to do.
int KuiRoleState::takeChosen(PressGuard& pressed) {
  // No gear and no choice both give 0, and both bring up the message.
  const int item = m_gear ? m_gear->chosenItem() : 0;
  if (!item) {
    showBox(coreText("Item_Miss_Error"));
    return 0;
  }
  // A refused repeat also returns 0, but silently and with the choice kept; the choice is dropped
  // only once the item is accepted.
  if (!pressed.accepts(item)) return 0;
  m_gear->choose(nullptr);
  return item;
}

// Each key has its own guard, so taking an item off doesn't stop the repair key from accepting
// that same item.
void KuiRoleState::buttonEqCallBackFunc() {
  if (const int item = takeChosen(m_takenOff); item) ask(request::TakeOffGear{item});
}

void KuiRoleState::buttonxiuCallBackFunc() {
  if (const int item = takeChosen(m_repaired)) ask(request::RepairItem{item});
}

void KgameWorld::mRoleStatusCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // A window that is already open is brought to the front, so a second one is never made and
  // pressing again doesn't close it.
  if (Node* const window = dialog(slot::kCharacter)) return window->bringToFront();
  open(slot::kCharacter, KuiRoleState::create());
}
