/*
 * Shows the settings of automatic play and also drives it: the dialog's update runs the steps of
 * autoPlay, so the dialog has to exist, if hidden, while the character plays by itself. The pages
 * are laid out from autoOptionTable in the table's order, with the tables below adding titles,
 * columns and sizes. Controls write straight into the shared autoOptions, which are saved when the
 * dialog is closed, toggled off or removed while visible. The functions of KgameWorld at the end
 * create the dialog, show or hide it and start the automatic play.
 */
#include "older/windows/autoplay/KuiAutoPlay.h"

#include <algorithm>
#include <utility>

#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "gui/kit/Widgets.h"
#include "older/windows/chat/AskPlayer.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr Color4B kSheet{20, 16, 12, 215};
constexpr engine::Color3B kGray{140, 140, 140};
constexpr char kTab[] = "ui/gameworld/btn_sel_1.png", kChosenTab[] = "ui/gameworld/btn_sel_2.png";
constexpr char kNoSkill[] = "ui/at/icon_sk_ty_ap.png", kNoSkillText[] = "Không thiết lập";
constexpr const char* kTabNames[] = {"Cơ bản", "Chiến đấu", "Nhặt đồ", "Khác", "Kịch bản"};
constexpr float kMargin = 24, kRow = 33, kTop = 20;
constexpr Size kField{61, 26}, kChoice{180, 32};
constexpr PanelPlace kRows{20, panelSize::H - 280};  // the left end of an open list
constexpr float kLongText = 1.3f;                    // of the place for it
constexpr float kBoxMargin = 14;                     // of a check box's picture, left of the box

// What stands above an option.
struct Block {
  // The option that opens the block; those after it in the option table belong to it until the
  // next one listed here.
  Auto first;
  int page, column;
  const char* title;
};
// An empty title writes no line and only moves on to the given page and column.
constexpr Block kBlocks[] = {
    {Auto::LifeCK, 0, 0, "Thiết lập hồi phục(Dưới mức 1 hoặc mức 2 dùng 1 bình)"},
    {Auto::TPLifeLCK, 0, 0, "Thiết lập thổ địa phù"},
    {Auto::TDUseTTLCK, 0, 0, "Thiết lập dùng vật phẩm hỗ trợ"},
    {Auto::AIFullAutoCK, 0, 1, ""},
    {Auto::RadiusEdit, 1, 0, "Thiết lập tự đánh"},
    {Auto::NMBuffCK, 1, 1, "Thiết lập kỹ năng"},
    {Auto::AutoPickUpCK, 2, 0, "Thiết lập tương tác vật thể"},
    {Auto::TrongThanhCK, 2, 0, "Thiết lập nhặt khác"},
    {Auto::LocTrangBiCK, 2, 0, "Thiết lập lọc đồ (Trang bị vừa nhặt không được giữ sẽ bị vứt bỏ)"},
    {Auto::DCNgauNhienCK, 3, 0, "Thiết lập di chuyển tấn công"},
    {Auto::TheoSauDTCK, 3, 1, "Thiết lập theo sau"},
    {Auto::TuDongMoiCK, 3, 1, "Thiết lập tổ đội"},
};

// Besides check boxes, these begin a row.
constexpr Auto kOwnRow[] = {Auto::AIPassRuongEdit,    Auto::RadiusEdit,   Auto::HorseAuto,
                            Auto::ChatNhamSoPhutEdit, Auto::ChatNhamEdit, Auto::PickUpRange,
                            Auto::PhamViMapEdit};

// Nothing reads these; the settings' file has them.
constexpr Auto kWithoutEffect[] = {Auto::TDUseSkillsCK, Auto::FollowTargetCK, Auto::SapXepHanhTrangCK};
// No block leads to this page, so it stays without options and its tab is disabled.
constexpr int kEmptyPage = 4;
// No step knows when the character does a task.
constexpr int kDuringTasks = 3;
// The choices in which openRows disables the row numbered kDuringTasks.
constexpr Auto kAboutTasks[] = {Auto::AutoInvite, Auto::AutoAccept};

template <size_t Count>
bool isAmong(const Auto (&options)[Count], Auto id) {
  return std::ranges::find(options, id) != std::end(options);
}

struct FieldLook {
  Auto id;
  Size size;
};
// Sizes that differ from the usual ones; lookOf gives the other choices 180 x 32 and the other
// fields 61 x 26.
constexpr FieldLook kLooks[] = {{Auto::NMBuffEdit, {30, 26}},          {Auto::ChatNhamSoPhutEdit, {30, 26}},
                                {Auto::AIPassRuongEdit, {210, 26}},    {Auto::ChatNhamEdit, {400, 26}},
                                {Auto::QuanhDiemToaDoEdit, {300, 25}}, {Auto::TPFullResposEdit, {30, 26}},
                                {Auto::NumAttribute, {30, 30}},        {Auto::SelfPK, {100, 32}},
                                {Auto::HorseAuto, {150, 32}},          {Auto::AutoInvite, {200, 30}},
                                {Auto::AutoAccept, {200, 30}}};

FieldLook lookOf(const AutoOption& option) {
  const auto found = std::ranges::find(kLooks, option.id, &FieldLook::id);
  if (found != std::end(kLooks)) return *found;
  return {option.id, option.kind == AutoOption::Choice ? kChoice : kField};
}

// A label leaves wide gaps for the fields inside it.
std::vector<std::string> wordsOf(const std::string& label) {
  std::vector<std::string> words;
  size_t begin = 0;
  // Five spaces or more count as one gap, so a single space stays within a piece. "A", six spaces
  // and "B" give the two pieces "A" and "B".
  for (size_t gap; (gap = label.find("     ", begin)) != std::string::npos;) {
    words.push_back(label.substr(begin, gap - begin));
    // When the label ends in a gap, nothing follows it and the search gives npos; the limit makes
    // the last piece empty instead of letting substr throw.
    begin = std::min(label.find_first_not_of(' ', gap), label.size());
  }
  words.push_back(label.substr(begin));
  return words;
}

Label* addWords(Node& page, const std::string& text, Vec2 at, engine::Color3B color = kWhite) {
  Label* const label = page.add(Label::create(text, olderText(color, 14)), at, 1);
  label->setAnchor({0, 0.5f});
  return label;
}

// Returns the width that they take, with the gap behind them.
float addFittingWords(Node& page, const std::string& text, Vec2 at, float most, engine::Color3B color) {
  // An empty piece comes from a label that begins or ends with a gap; it takes no room, so the
  // field stands right at the edge.
  if (text.empty()) return 0;
  Label* const label = addWords(page, text, at, color);
  // With 400 to fill, a text of 500 is squeezed into one row, while one of 530 is over the limit
  // of 520 and gets the smaller font and a line break.
  if (label->size().width > kLongText * most) {  // in two rows
    label->setStyle(olderText(color, 11));
    label->setArea({most, 0});
  } else {
    label->shrinkToWidth(most);
  }
  return label->size().width + 8;
}

Button* makeKey(const std::string& text, std::function<void()> clicked) {
  Button* const key = OlderButton::create(kTab, kChosenTab);
  key->setTitle(text, olderText(kWhite, 14));
  key->setName(text);
  key->whenClicked(std::move(clicked));
  return key;
}

// Medicine has no row that is chosen from the beginning.
std::string chosenText(const AutoOption& option) {
  constexpr std::pair<Auto, const char*> kUnchosen[] = {{Auto::KindBlood, "CLIENT_UI_AUTO_BUY_BLOOD"},
                                                        {Auto::KindMana, "CLIENT_UI_AUTO_BUY_MANA"},
                                                        {Auto::KindAntidote, "CLIENT_UI_AUTO_BUY_ANTIDOTE"}};
  // An empty text of these three gets a prompt in its place; any other option shows its text as it
  // is.
  const std::string& text = autoOptions->text(option.id);
  for (const auto& [id, key] : kUnchosen)
    if (id == option.id && text.empty()) return languageText(key);
  return text;
}

const ISkill* shownSkill(int id) {
  // These skills are shown like an empty slot, although their numbers remain in the settings.
  constexpr int kPlainAttacks[] = {1, 2, 3, 53};
  return id < 1 || std::ranges::find(kPlainAttacks, id) != std::end(kPlainAttacks)
             ? nullptr
             : g_SkillManager->GetSkill(id, 1);
}

std::string iconOf(int id) {
  const ISkill* const skill = shownSkill(id);
  const std::string frame = skill ? sprFrame(skill->getIconPath(), 0) : "";
  // Falls back to the empty picture both when there is no skill to show and when its icon gives no
  // frame.
  return frame.empty() ? kNoSkill : frame;
}

}  // namespace

bool KuiAutoPlay::init() {
  // Without the core there is nobody to ask for the values below, so creating the dialog fails.
  if (!g_pCoreShell || !OlderDialog::init({.size = app().screen.visibleSize(), .color = kSheet}))
    return false;
  ask(request::AskTaskValue{TaskValue::kFaction});  // its skills can be cast, too
  // Has to come before the controls are made, because they take their first texts and skills from
  // autoOptions.
  autoOptions->load();
  for (Node*& page : m_pages) {
    page = make<Node>();
    page->setSize(panel().size());
    panel().addChild(page, 1);
  }
  addOptions();
  addSkillSlots(*m_pages[1], {panel().size().width / 2 + kMargin, 240});
  addAttributeTable(*m_pages[2]);
  addTabs();
  // The boxes are all created unchecked; only this gives them the pictures of the loaded options.
  refreshChecks();
  // Needs the tabs as well as the pages, since it changes both.
  touchPageBtnEvent(0);
  return true;
}

void KuiAutoPlay::update(float seconds) {
  // One frame may owe no step or several, so the pace of automatic play doesn't follow the frame
  // rate.
  for (int steps = m_steps.due(seconds); steps > 0; --steps)
    autoPlay->update(isVisible() && gameLayer().isPlayerHere());
}

void KuiAutoPlay::setVisible(bool visible) {
  // A list left open would otherwise show up again together with the dialog.
  if (m_popup) m_popup->removeFromParent();
  OlderDialog::setVisible(visible);
}

// ---- Pages

void KuiAutoPlay::addTabs() {
  float x = kMargin;
  for (int i = 0; i < kPages; ++i) {
    Button* const tab = makeKey(kTabNames[i], [this, i] { touchPageBtnEvent(i); });
    if (i == kEmptyPage) tab->setEnabled(false);
    const float width = tab->size().width;
    // Tabs are placed by their middle, with x as the running left edge: one 100 wide that begins
    // at 24 stands at 74, and the next begins at 124.
    m_tabs[static_cast<size_t>(i)] = panel().add(tab, {x + width / 2, 40}, 2);
    x += width;
  }
  Button* const close = makeKey("Đóng lại", [this] { hide(); });
  const float width = close->size().width, right = panel().size().width - kMargin;
  panel().add(close, {right - width / 2, 40}, 2);
  // Counts on both keys having the same width. With a width of 100 and the right edge at 1000, the
  // closing key stands at 950 and this one at 842, which leaves a gap of 8.
  panel().add(makeKey("Mặc định", [this] { buttonSaveCallBackFunc(); }), {right - width * 3 / 2 - 8, 40}, 2);
}

void KuiAutoPlay::touchPageBtnEvent(int page) {
  for (int i = 0; i < kPages; ++i) {
    m_pages[static_cast<size_t>(i)]->setVisible(i == page);
    // The second picture is the same for each tab, so only the first one tells which page is open.
    m_tabs[static_cast<size_t>(i)]->setPictures(i == page ? kChosenTab : kTab, kChosenTab);
  }
}

void KuiAutoPlay::addOptions() {
  const Size size = panel().size();
  const float columnWidth = size.width / 2 - 2 * kMargin;
  // Null until the first block is met, so the option table has to begin with an option that
  // kBlocks lists.
  Node* page = nullptr;
  int column = -1;
  Vec2 at;
  std::vector<std::string> words;  // of the row, still to be written
  engine::Color3B color = kWhite;
  // Writes the next piece of the row's label at the current place and moves on behind it.
  const auto write = [&](float most) {
    if (words.empty()) return;
    at.x += addFittingWords(*page, words.front(), at, most, color);
    words.erase(words.begin());
  };

  for (const AutoOption& option : autoOptionTable()) {
    const auto block = std::ranges::find(kBlocks, option.id, &Block::first);
    if (block != std::end(kBlocks)) {
      Node* const next = m_pages[static_cast<size_t>(block->page)];
      // Starts half a row too high, because each title and each row first goes down by a whole
      // one. With a height of 720 this is 716.5, the title stands at 683.5 and the first row below
      // it at 650.5.
      if (next != page || block->column != column) at.y = size.height - kTop + kRow / 2;
      page = next;
      column = block->column;
      if (*block->title) {
        at.y -= kRow;
        const float left = kMargin + static_cast<float>(column) * size.width / 2;
        addWords(*page, block->title, {left, at.y}, kYellow)->shrinkToWidth(columnWidth);
      }
    }
    const bool isCheck = option.kind == AutoOption::Check;
    if (isCheck || std::ranges::find(kOwnRow, option.id) != std::end(kOwnRow)) {
      // Options that don't begin a row go on to the right of the previous one.
      at = {kMargin + static_cast<float>(column) * size.width / 2, at.y - kRow};
      if (!isCheck) at.x += kBoxMargin;
      // Pieces left over from the row above must not appear between the fields of this one.
      words.clear();
    }
    const bool isHint = option.kind == AutoOption::Text || option.kind == AutoOption::Password;
    // A field without a label of its own keeps the remaining pieces of the row. After a check box
    // with "A", a gap and "B", the row reads box, A, field, B.
    if (*option.label && !isHint) words = wordsOf(option.label);
    color = isAmong(kWithoutEffect, option.id) ? kGray : kWhite;
    if (isCheck) {
      addCheck(*page, option, at);
      // Room for the box; the width for its text is reduced by the same amount.
      at.x += 40;
      write(columnWidth - 40);
      continue;
    }
    // A field with its own label has the first piece in front of it. One without has had that
    // piece written already, behind the previous control.
    if (*option.label && !isHint) write(columnWidth);
    addField(*page, option, at);
    at.x += lookOf(option).size.width + 8;
    // The piece that belongs behind this field, which is also the one in front of the next.
    if (!words.empty()) write(columnWidth);
  }
}

// ---- Controls

Node* KuiAutoPlay::addCheck(Node& page, const AutoOption& option, Vec2 at) {
  Button* const box = OlderButton::create("ui/checkbox/001.png");
  box->setName(option.key);
  box->setAnchor({0, 0.5f});
  box->setEnabled(!isAmong(kWithoutEffect, option.id));
  // The box doesn't change its own picture: `tapped` may refuse the change or switch other
  // options, and refreshChecks then shows the result.
  box->whenClicked([this, id = option.id] { tapped(id); });
  m_checks.push_back({option.id, box});
  return page.add(box, at);
}

Node* KuiAutoPlay::addField(Node& page, const AutoOption& option, Vec2 at) {
  if (option.kind == AutoOption::Choice) return AddComboBox(page, option, at);
  const FieldLook look = lookOf(option);
  engine::EditBox* const field = engine::EditBox::create(look.size, "ui/editbg.png");
  field->setName(option.key);
  field->setAnchor({0, 0.5f});
  field->setStyle(olderText(kYellow, option.kind == AutoOption::Password ? 20 : 15));
  field->setPlaceholder(hintOf(option), olderText(kWhite, 13));
  field->setMaxLength(option.most);
  field->setPassword(option.kind == AutoOption::Password);
  // The password, too, consists of digits.
  if (option.kind != AutoOption::Text) field->setInput(engine::EditBox::Numeric);
  field->setText(autoOptions->text(option.id));
  if (option.id == Auto::QuanhDiemToaDoEdit) {
    // The place is filled in by fightAroundHere, not typed; `tapped` refreshes the text through
    // m_around.
    field->setTouchable(false);
    field->setAlign(Align::Center);
    m_around = field;
  }
  field->whenEdited([field, id = option.id](engine::FieldEvent event) {
    // Another window may have changed the option since.
    if (event == engine::FieldEvent::Inserted || event == engine::FieldEvent::Deleted)
      autoOptions->set(id, field->text());
  });
  return page.add(field, at, 1);
}

Node* KuiAutoPlay::AddComboBox(Node& page, const AutoOption& option, Vec2 at) {
  Button* const key = OlderButton::create("ui/selects/btn_sel.png");
  key->setName(option.key);
  key->setSlices(true);
  key->setSize(lookOf(option).size);
  key->setAnchor({0, 0.5f});
  key->setTitle(chosenText(option), olderText(kWhite, 14));
  // Holds a reference to the option, so the entries of the option table must stay where they are
  // for as long as the dialog exists.
  key->whenClicked([this, key, &option] { openRows(*key, option); });
  return page.add(key, at, 1);
}

void KuiAutoPlay::openRows(Button& key, const AutoOption& option) {
  // A row of 28 and the gap of 4 make 32. Five rows give a list 160 high; twenty are limited to 13
  // and give 416, so the rest has to be scrolled to.
  constexpr float kMostRows = 13, kHeight = 32;
  const std::vector<std::string> rows = rowsOf(option);
  const Size size = panel().size();
  const Vec2 at = kRows.on(size);
  const float width = std::min(size.width - 2 * at.x, 1000.f);
  ListView* const list =
      ListView::create({width, std::min(static_cast<float>(rows.size()), kMostRows) * kHeight});
  list->setFill(kSheet);
  list->setGap(kHeight - 28);
  for (const std::string& text : rows) {
    Button* const row = OlderButton::create("ui/selects/list_item.png", "ui/selects/item_sel.png");
    row->setSlices(true);
    row->setSize({width, 28});
    row->setTitle(text, olderText(kWhite, 15));
    row->setName(text);
    // Compares addresses, not texts, to find the third row, index 2. The options in kAboutTasks
    // must therefore have at least three rows; for the others the index isn't evaluated.
    row->setEnabled(!isAmong(kAboutTasks, option.id) || &text != &rows[kDuringTasks - 1]);
    // The text is captured by value, because `rows` is gone when the player taps.
    row->whenClicked([this, &key, text, id = option.id] {
      autoOptions->set(id, text);
      key.title()->setText(text);
      // Comes last, since the row that runs this belongs to the popup being removed.
      m_popup->removeFromParent();
    });
    list->append(row);
  }
  openPopup().add(list, at - Vec2{0, list->size().height / 2});
}

Node& KuiAutoPlay::openPopup() {
  constexpr int kAbove = 1000;
  // The high order puts it above the pages at 1 and the tabs at 2. The callback closes it without
  // choosing anything.
  m_popup = kit::addDimmer(panel(), 0, [this] { m_popup->removeFromParent(); }, kAbove);
  return *m_popup;
}

void KuiAutoPlay::tapped(Auto check) {
  // The state that the tap asks for; until `set` at the end the option still has the old one.
  const bool on = !autoOptions->on(check);
  switch (check) {
    case Auto::DanhTheoToaDoCK:
      // The ways to move exclude each other, and one of them should stay chosen, so tapping the
      // active one changes nothing.
      if (!on) return;
      // Checked before ResetAuto, so that without a route the present way to move is kept.
      if (!g_ScenePlaceVN->hasRoute()) return showBox("Nhân vật này chưa có danh sách tọa độ nào.");
      ResetAuto();
      break;
    case Auto::DCNgauNhienCK:
    case Auto::DanhBanDoCK:  // another way to move switches it off
      if (!on) return;
      ResetAuto();
      break;
    case Auto::QuanhDiemCK:
      // Unlike the other ways, this one can be tapped off; the character then goes back to moving
      // at random.
      if (!on) return tapped(Auto::DCNgauNhienCK);
      ResetAuto();
      // Stores the present place first, as the field below shows what this has written.
      autoOptions->fightAroundHere();
      m_around->setText(autoOptions->text(Auto::QuanhDiemToaDoEdit));
      break;
    // Takes effect in the game at once, besides being stored as an option.
    case Auto::FightNpcCK: g_GameWorld->m_bFightNpc = on; break;
    case Auto::OverTargetCK: ask(request::SpareBosses{on}); break;
    default: break;
  }
  autoOptions->set(check, on);
  refreshChecks();
}

void KuiAutoPlay::refreshChecks() {
  // Redraws the boxes of all pages, because one tap may have changed several options.
  for (const Check& check : m_checks) {
    const std::string picture = autoOptions->on(check.id) ? "ui/checkbox/002.png" : "ui/checkbox/001.png";
    check.box->setPictures(picture, picture);
  }
}

// ---- The skills that it keeps up

void KuiAutoPlay::addSkillSlots(Node& page, Vec2 at) {
  addWords(page, "Thiết lập kỹ năng hỗ trợ", at, kYellow);
  for (int i = 0; i < kSkillSlots; ++i) {
    Button* const slot = OlderButton::create(kNoSkill);
    slot->setName(textf("SelMagic%d", i));
    // Empty for now: showSkill writes into this title, so it has to be set before the call below.
    slot->setTitle("", olderText({0, 255, 0}, 12));
    slot->whenClicked([this, i] { chooseSkill(i); });
    // The slots stand 130 apart: at 50, 180 and so on from the left end of the heading.
    m_skills[static_cast<size_t>(i)] = page.add(slot, at + Vec2{50 + 130.f * static_cast<float>(i), -90}, 1);
    showSkill(i);
  }
}

void KuiAutoPlay::showSkill(int slot) {
  Button& button = *m_skills[static_cast<size_t>(slot)];
  const int id = autoOptions->m_stateSkills[static_cast<size_t>(slot)];
  const ISkill* const skill = shownSkill(id);
  button.setPictures(iconOf(id));
  // Set again after the pictures, so that a slot keeps its size whatever icon it gets.
  button.setSize({48, 48});
  button.title()->setText(skill ? translate(skill->GetSkillName().c_str()) : kNoSkillText);
  button.title()->setPosition({24, -12});
}

void KuiAutoPlay::chooseSkill(int slot) {
  constexpr float kIcon = 48, kGap = 4;
  Node* const list = make<Node>();
  // Index 0 asks for the number of skills; the indexes from 1 up to that number give their ids.
  const int count = AutoPlay::GetNextSkill(0, 0);
  // Begins at 0 and includes `count`, because the first cell is the choice of no skill.
  for (int i = 0; i <= count; ++i) {
    const int id = i > 0 ? AutoPlay::GetNextSkill(0, i) : 0;  // 0: none
    if (id && !g_SkillManager->GetSkill(id, 1)) continue;
    Button* const icon = OlderButton::create(iconOf(id));
    icon->setSize({kIcon, kIcon});
    icon->setName(textf("choose skill %d", id));
    icon->whenClicked([this, slot, id] {
      // Changes only the settings in memory; they are saved with the other options when the dialog
      // closes.
      autoOptions->m_stateSkills[static_cast<size_t>(slot)] = id;
      showSkill(slot);
      m_popup->removeFromParent();
    });
    // Three to a row, growing upwards: i = 4 gives column 1 and row 1, which is 52 to the right
    // and 52 up. A skipped skill leaves its cell empty.
    const int column = i % 3, row = i / 3;
    const Vec2 cell{static_cast<float>(column), static_cast<float>(row)};
    list->add(icon, cell * (kIcon + kGap));
  }
  openPopup().add(list, m_skills[static_cast<size_t>(slot)]->position() + Vec2{0, kIcon + kGap});
}

// ---- Attributes that make a piece of equipment worth keeping

void KuiAutoPlay::addAttributeTable(Node& page) {
  const Size size = panel().size();
  const Vec2 corner{size.width / 2 + kMargin, 100};
  constexpr Size kTable{300, 360};
  constexpr float kRowHeight = 30;
  Sprite* const ground = page.add(Sprite::create("ui/selects/list_item.png"), corner);
  ground->setAnchor({0, 0});
  ground->setSlices(true);
  ground->setSize(kTable);
  ListView* const table = ListView::create(kTable);
  table->setBar(true, {255, 255, 255, 90});
  page.add(table, corner, 1);
  Node* const header = make<Node>();
  header->setSize({kTable.width, kRowHeight});
  addWords(*header, "Loại thuộc tính cần lọc", {8, kRowHeight / 2}, kYellow);
  addWords(*header, "Giá trị >=", {kTable.width - 80, kRowHeight / 2}, kYellow);
  // Appended like the rows, so it scrolls away with them.
  table->append(header);
  for (size_t i = 0; i < autoOptions->m_attributeFilter.size(); ++i) {
    const AttributeFilter& filter = autoOptions->m_attributeFilter[i];
    Node* const row = make<Node>();
    row->setSize({kTable.width, kRowHeight});
    // The name begins at 8 and is at most 210 wide, so it ends by 218, ahead of the field at 255.
    addWords(*row, translate(filter.name.c_str()), {8, kRowHeight / 2})->shrinkToWidth(kTable.width - 90);
    engine::EditBox* const field = engine::EditBox::create({60, kField.height}, "ui/editbg.png");
    field->setStyle(olderText(kYellow, 15));
    field->setName(textf("Value%d", filter.attribute));
    field->setPlaceholder("0", olderText(kWhite, 13));
    field->setInput(engine::EditBox::Numeric);
    field->setMaxLength(5);
    // A limit of zero leaves the field empty, and the placeholder shows the 0.
    if (filter.least) field->setText(std::to_string(filter.least));
    // Captures the index, so the filter must keep its order and length while the dialog exists. An
    // emptied field gives 0 through atoi.
    field->whenEdited([field, i](engine::FieldEvent) {
      autoOptions->m_attributeFilter[i].least = std::atoi(field->text().c_str());
    });
    row->add(field, {kTable.width - 45, kRowHeight / 2}, 1);
    table->append(row);
  }
}

// ---- The end

// However the dialog goes, what the player has changed stays.
void KuiAutoPlay::onExit() {
  // A hidden dialog has been saved on its way out or, after a reset to the defaults, must not be
  // saved.
  if (isVisible()) autoOptions->save();
  OlderDialog::onExit();
}

void KuiAutoPlay::hide() {
  autoOptions->save();
  // Without automatic play, the choice to fight these must not go on affecting the player's own
  // attacks.
  if (!AutoPlay::OpenAutoPlay()) g_GameWorld->m_bFightNpc = false;
  g_GameWorld->close(slot::kAutoPlay);
  tellPlayer(coreText("SaveSuccess"));
}

void KuiAutoPlay::buttonSaveCallBackFunc() {
  // The answer may come after the dialog has been closed; the captured reference keeps it alive
  // until then.
  const auto restore = [this, keep = RefPtr<Node>(this)] {
    if (!autoOptions->restoreDefaults()) return;
    // Hidden before it is removed, so that onExit doesn't save. The dialog goes away instead of
    // updating its controls, which still show the old settings.
    setVisible(false);
    removeFromParent();
  };
  // While the character plays by itself the question is pointless, so the refusal comes straight
  // away.
  if (ask(query::IsAutomatic{})) return restore();  // which refuses it
  askPlayer("Xóa mọi thiết lập tự động và mật khẩu rương đã lưu?", "Xóa", restore);
}

// ---- What the game layer offers

// Without a key of the HUD it only makes sure that the steps run.
Node* KgameWorld::autoCallback(Node* sender, bool start) {
  // The null result also keeps startOpenAuto from starting during a trade.
  if (Player[1].CheckTrading()) return nullptr;
  if (sender) UiSoundPlay_Ui(kClickSound);
  Node* panel = dialog(slot::kAutoPlay);
  if (!panel) {
    open(slot::kAutoPlay, panel = KuiAutoPlay::create());
    // Created without a key, it stays hidden and only drives the steps.
    if (panel) panel->setVisible(sender != nullptr);
  } else if (sender) {
    if (panel->isVisible()) {
      // Hiding it below doesn't save, and onExit skips a hidden dialog, so this is the moment to
      // do it.
      autoOptions->save();
    } else {
      open(slot::kAutoPlay, panel);  // above the windows that are open
    }
    panel->setVisible(!panel->isVisible());
  }
  updateOpenState();
  // Callers that pass `start` want automatic play switched off here; startOpenAuto passes false
  // and sets the state itself.
  if (start) AutoPlay::setAutoPlay(false);
  return panel;
}

void KgameWorld::autoCallback_(Node* sender) {
  // The figure is asked for first, because this key can be used before the player has one.
  if (Player[1].hasNpc() && Player[1].npc().m_GmMark)  // game masters also see how fast the program draws
    app().screen.setStatistics(m_showsStatistics = !m_showsStatistics);
  autoCallback(sender, false);
}

void KgameWorld::startOpenAuto(Node*) {
  // The dialog has to exist before automatic play starts, as its update runs the steps; the null
  // sender keeps it as it is, shown or hidden.
  if (!g_pCoreShell || !autoCallback(nullptr, false)) return;
  UiSoundPlay_Ui(kClickSound);
  _clientOperation = true;
  AutoPlay::setAutoPlay(AutoPlay::isWanted());
}
