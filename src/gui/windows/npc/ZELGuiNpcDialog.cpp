// The window and the entries of its page.
#include "gui/windows/npc/ZELGuiNpcDialog.h"

#include <algorithm>
#include <utility>

#include "core/script/KLuaScript.h"
#include "core/text/Trim.h"
#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiTarget.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Prompts.h"
#include "gui/windows/npc/NpcScriptFunctions.h"
#include "gui/windows/npc/TalkText.h"
#include "model/items/ItemUtil.h"
#include "model/text/ServerText.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

// Used if there is no background picture, so that the layout still has a size to work from.
constexpr Size kSizeWithoutPicture{390, 549};
constexpr float kScrollHeight = 323, kEntryLeft = 5, kPageMargin = 10, kItemHeight = 34, kIconSize = 56;
// The close item is a child of the board and not of the scroll view, so clearing the page has to
// find it by this name.
constexpr char kCloseItemName[] = "CloseItemBtn";

// A script can ask for any amount. These limits are far above what a player could read.
constexpr int kMostEntries = 1000;
constexpr size_t kLongestText = 32 * 1024;
// The interpreter's step limit doesn't count the work of our functions, such as laying out text or sending a
// request. One run may pass them this many bytes, which is also at most 2,048 calls.
constexpr size_t kScriptBudget = 128 * 1024, kCallCost = 64;

std::string_view limited(std::string_view text) { return textIn(text.substr(0, kLongestText)); }

TextStyle entryStyle(Color3B color) { return {.size = 16, .color = color, .outline = 1}; }

Sprite* packSprite(const char* pack, int group, int frame) {
  return ZELPakManager::getInstance()->createSprite({pack, group, frame});
}

// Ignores the alpha byte. Black, white and pure green are replaced by fixed colours; other values
// are split into their bytes, so 0xFF336699 gives {51, 102, 153}.
Color3B optionColor(uint32_t argb) {
  switch (argb & 0xFFFFFF) {
    case 0x000000: return {204, 165, 10};
    case 0xFFFFFF: return {238, 226, 198};
    case 0x00FF00: return {255, 198, 84};
    default:
      return {static_cast<uint8_t>(argb >> 16), static_cast<uint8_t>(argb >> 8), static_cast<uint8_t>(argb)};
  }
}

void fillBox(Shapes& shapes, Size size, Color4B color) {
  shapes.polygon({{0, 0}, {size.width, 0}, {size.width, size.height}, {0, size.height}}, color);
}

// Runs again on each touch of the option, so it clears the old shapes before it draws.
void drawOptionBackground(Shapes& shapes, bool pressed) {
  const Size size = shapes.size();
  shapes.clear();
  fillBox(
      shapes, size,
      pressed ? Color4B::floats(0.42f, 0.33f, 0.15f, 0.95f) : Color4B::floats(0.08f, 0.06f, 0.04f, 0.55f));
  shapes.frame({0, 0, size.width, size.height}, 1,
               pressed ? Color4B::floats(0.9f, 0.78f, 0.45f) : Color4B::floats(0.55f, 0.44f, 0.22f, 0.85f));
}

void drawItemFrame(Shapes& shapes, bool selected) {
  const Size size = shapes.size();
  shapes.clear();
  if (selected) {
    fillBox(shapes, size, {110, 207, 241});
  } else {
    shapes.frame({0, 0, size.width, size.height}, 1, Color4B::floats(0.35f, 0.55f, 0.85f, 0.5f));
  }
}

// A button without pictures, and the shapes behind its content.
std::pair<Button*, Shapes*> makeEntry(Size size, float pressZoom) {
  Button* entry = Button::create();
  entry->setSize(size);
  entry->setPressZoom(pressZoom);
  // The shapes are a child of the entry, so a caller may keep the bare pointer for as long as the
  // entry is on the page.
  Shapes* background = entry->add(make<Shapes>(), {});
  background->setSize(size);
  return {entry, background};
}

// The NPC that the server names; if it isn't on the map, the one that the player selected or walked to.
const ZELNpc* findTalkingNpc(uint32_t id) {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene) return nullptr;
  const auto npcWithId = [scene](uint32_t tempId) -> const ZELNpc* {
    // 0 stands for no NPC and isn't looked up.
    return tempId != 0 ? scene->FindNpcByID(tempId) : nullptr;
  };
  if (const ZELNpc* named = npcWithId(id)) return named;
  // The selected entity needn't be an NPC. The cast then gives null, and the search goes on with
  // the player's talk target.
  if (const ZELGuiTarget* frame = scene->m_targetFrame)
    if (const auto* target = dynamic_cast<const ZELNpc*>(frame->getTargetEntity())) return target;
  return scene->m_mainPlayer ? npcWithId(scene->m_mainPlayer->m_talkTargetId) : nullptr;
}

}  // namespace

ZELGuiNpcDialog::ZELGuiNpcDialog() = default;
ZELGuiNpcDialog::~ZELGuiNpcDialog() = default;

bool ZELGuiNpcDialog::init() {
  if (!ZELGuiDialog::init("")) return false;
  setName("NpcDialog");
  Sprite* background = packSprite("data/interfaces.gl", 27, 1);
  const Size size = background ? background->size() : kSizeWithoutPicture;
  const Size screen = app().screen.visibleSize();
  m_board = add(Panel::create(size), {screen.width / 2 - 100, screen.height / 2});
  m_board->setAnchor({0, 0.5f});
  setLayout(m_board);
  // The negative depths put both pictures behind the board's other children. The anchor is set
  // only if a picture was added.
  for (const auto& [picture, z] :
       {std::pair(background, -2), std::pair(packSprite("data/interfaces.gl", 27, 0), -1)})
    if (m_board->add(picture, {}, z)) picture->setAnchor({0, 0});

  constexpr char kClosePicture[] = "UI/CommonUI/btn9_1_btn.png";
  Button* closeButton =
      m_board->add(Button::create(kClosePicture, kClosePicture), {size.width - 15, size.height - 25}, 100);
  closeButton->setName("NpcDialogClose");
  closeButton->setScale(0.5f);
  closeButton->whenClicked([this] { close(); });

  // A very narrow background would leave no room for text, so a result below 100 is replaced by
  // 337. A width of 390 gives 364.
  const float scrollWidth = size.width - 26 < 100 ? 337 : size.width - 26;
  talkScroll =
      m_board->add(ScrollView::create({scrollWidth, kScrollHeight}), {19, 44});  // above the close item
  talkScroll->setName("NpcTalk");
  talkScroll->setInnerSize({scrollWidth, 687});
  talkScroll->setBar(true, {196, 158, 84, 210}, 10, {8.5f, 6});

  iconNode = m_board->add(make<Node>(), {36, size.height - 38}, 99);
  iconNode->setName("NpcIcon");
  iconNode->setVisible(false);
  return true;
}

void ZELGuiNpcDialog::close() {
  awaitedView = AwaitedView::None;
  ZELGuiDialog::close();
}

// ---- The NPC

void ZELGuiNpcDialog::showIcon(Sprite* icon) {
  // Takes the old picture off first, so there is at most one. With null the node ends up empty and
  // hidden.
  iconNode->removeChildren();
  iconNode->add(icon, {});
  iconNode->setVisible(icon != nullptr);
}

// If there is no such picture, returns false and leaves the present icon alone, so that the caller
// can choose another one.
bool ZELGuiNpcDialog::SetIcon(unsigned picture) {
  Sprite* icon = packSprite("icons", 4, static_cast<int>(picture));
  if (!icon) return false;
  icon->setAnchor({0.5f, 0.5f});
  // With kIconSize in the maximum the factor can't exceed 1, nor can the divisor be 0: a picture
  // of 112 by 80 is halved, one of 40 by 40 keeps its size.
  icon->setScale(kIconSize / std::max({icon->size().width, icon->size().height, kIconSize}));
  showIcon(icon);
  return true;
}

void ZELGuiNpcDialog::SetTalkingNpc(unsigned id) {
  const ZELNpc* npc = findTalkingNpc(id);
  // The NPC found may be another one than `id` names, because the search falls back on the
  // player's target; then its own id counts. If none is found, the given id is kept.
  talkingNpcId = npc ? npc->m_tempId : id;
  // SetIcon already shows the picture when it succeeds, so the general icon is only needed if
  // there is no NPC or no picture for it.
  if (!npc || !SetIcon(npc->npcPicture())) showIcon(packSprite("interfaces", 22, 13));
}

// ---- The script

// A script may call its own functions through the dialogue. Such calls share the budget of the outer one.
template <class Run>
void ZELGuiNpcDialog::runScript(Run run) {
  if (!script) return;
  // exchange returns the former value, so only the outermost run fills the budget. When a script
  // calls AddDialog, execution gets here again with the flag set; the budget stays as it is, and
  // the flag is still true afterwards. Filling it again would let a script go on without limit by
  // calling itself.
  const bool nested = std::exchange(m_scriptRunning, true);
  if (!nested) m_scriptBudget = kScriptBudget;
  run();
  m_scriptRunning = nested;
}

bool ZELGuiNpcDialog::admitScriptCall(size_t argumentBytes) {
  const size_t cost = kCallCost + argumentBytes;
  const bool admitted = cost <= m_scriptBudget;
  // A refusal empties the budget, so that smaller calls don't slip through after a larger one has
  // failed. With 100 left, a call with 50 bytes of text costs 114 and is refused, and so is a
  // following one that costs only 64.
  m_scriptBudget = admitted ? m_scriptBudget - cost : 0;
  return admitted;
}

// Replaces page and interpreter by those of a new script; an empty text changes nothing. The
// functions have to be registered before the source runs, because its top level may already call
// them.
void ZELGuiNpcDialog::SetNpcScript(std::string_view text) {
  if (text.empty()) return;
  // A late list belongs to the former NPC. Only the rank is asked for with the window closed, so no page ends
  // that.
  if (awaitedView != AwaitedView::GeneralRank) awaitedView = AwaitedView::None;
  BeginAddDialog();
  app().touches.markNew(*this);  // this may be the answer to a choice on the page before
  // A new interpreter for each script, so that globals of the previous NPC don't carry over.
  script = std::make_unique<KLuaScript>();
  if (!script->InitRestricted()) return;
  registerNpcScriptFunctions(*script, *this);
  const std::string source = withoutMethodPrefixes(text);
  if (script->LoadBuffer(source.data(), source.size())) runScript([&] { script->ExecuteCode(); });
  // The top level has run by now and defined the script's functions. This is a run of its own with
  // a fresh budget, unless an outer run is still going on.
  AddDialog("MainDialog");
}

void ZELGuiNpcDialog::AddDialog(const std::string& function) {
  // A copy, because it may be a parameter of an option of the page that is cleared.
  const std::string name = function;  // NOLINT(performance-unnecessary-copy-initialization)
  BeginAddDialog();
  ExecuteScriptAction(name);
}

void ZELGuiNpcDialog::AddDialogEx(const std::string& function, const std::string& argument) {
  // Both are copied for the same reason as in AddDialog: clearing the page destroys the parameters
  // of its options.
  const std::string name = function, text = argument;
  BeginAddDialog();
  runScript([&] { script->CallFunction(name.c_str(), 0, "s", text.c_str()); });
}

// Leaves the page as it is, so whatever the function adds goes below the present entries.
// AddDialog is the variant that starts a new page.
void ZELGuiNpcDialog::ExecuteScriptAction(const std::string& function) {
  runScript([&] { script->CallFunction(function.c_str(), 0, ""); });
}

// ---- The page

void ZELGuiNpcDialog::BeginAddDialog() {
  // Records and tags are reset together, because each record holds the tag of its row and the tags
  // start at 0 again.
  actions.clear();
  // These hold bare pointers to frames inside the entries, so they have to go along with the
  // entries removed below.
  objectItems.clear();
  nextOptionTag = 0;
  m_entryCount = 0;
  m_optionWords.clear();
  talkScroll->inner().removeChildren();
  talkScroll->setInnerSize(talkScroll->size());
  talkScroll->toTop();
  while (Node* closeItem = m_board->child(kCloseItemName)) closeItem->removeFromParent();
  // Positions count upward from the bottom, so a page starts near the top at 323 - 10 = 313 and
  // the cursor falls with each entry.
  talkCursorY = kScrollHeight - kPageMargin;
}

// The count takes in talk parts, options and the close button alike.
bool ZELGuiNpcDialog::isPageFull() const { return m_entryCount >= kMostEntries; }

float ZELGuiNpcDialog::entryWidth() const { return std::max(60.f, talkScroll->size().width - 27); }

void ZELGuiNpcDialog::appendEntry(Node* entry, float advance, float bottomMargin) {
  // With the anchor in the top left corner, talkCursorY is the upper edge of the entry. The page
  // grows last, because that also has to move the entry just added.
  entry->setAnchor({0, 1});
  talkScroll->inner().add(entry, {kEntryLeft, talkCursorY});
  talkCursorY -= advance;
  ++m_entryCount;
  growTalkScrollIfNeeded(bottomMargin);
}

void ZELGuiNpcDialog::growTalkScrollIfNeeded(float bottomMargin) {
  // The cursor has fallen below the margin by this much. The inner area gets taller by the same
  // amount, and the entries move up with it, so they keep their distance from the top. With a
  // margin of 10 and the cursor at -25, 35 are missing, and the cursor returns to 10.
  const float missing = bottomMargin - talkCursorY;
  if (missing <= 0) return;
  const Size inner = talkScroll->inner().size();
  talkScroll->setInnerSize({inner.width, inner.height + missing});
  for (Node* entry : talkScroll->inner().children()) entry->setPosition(entry->position() + Vec2{0, missing});
  talkCursorY = bottomMargin;
}

void ZELGuiNpcDialog::AddTalk(std::string_view text) {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  for (const TalkPart& part : parseTalk(limited(text), player ? player->m_name : std::string())) {
    // Tested for each part, because a single text can contain many items. What no longer fits is
    // dropped.
    if (isPageFull()) return;
    if (part.isItem) {
      addTalkObjectItem(part.objectId, part.text, part.onClick, part.group);
    } else {
      addTalkTextSegment(part.text);
    }
  }
}

void ZELGuiNpcDialog::addTalkTextSegment(const std::string& text) {
  Label* label = Label::create(text, entryStyle({255, 204, 165}));
  // Has to come before the height is read, since the width decides how the text wraps.
  label->setArea({entryWidth(), 0});
  appendEntry(label, label->size().height + 15, 0);
}

void ZELGuiNpcDialog::addTalkObjectItem(int objectId, const std::string& text, const std::string& onClick,
                                        int group) {
  const auto [entry, frame] = makeEntry({entryWidth(), kItemHeight}, 0.03f);
  drawItemFrame(*frame, false);
  objectItems.push_back({group, frame});

  const _ObjectBase* base = ZELTableManager::getInstance()->getObjectBase(static_cast<uint32_t>(objectId));
  // An unknown object or a missing picture only costs the entry its icon; text and touch still
  // work.
  if (Sprite* icon =
          base ? ZELPakManager::getInstance()->createSprite(GetObjectImageLocation(base)) : nullptr) {
    entry->add(icon, {2, kItemHeight / 2}, 1)->setAnchor({0, 0.5f});
    // Brings the longer side to 30, enlarging small pictures too: one of 60 by 30 is scaled by
    // 0.5. The test avoids a division by zero.
    if (const float side = std::max(icon->size().width, icon->size().height); side > 0)
      icon->setScale(30 / side);
  }
  Label* label = entry->add(Label::create(text, entryStyle({190, 230, 255})), {40, kItemHeight / 2}, 1);
  label->setAnchor({0, 0.5f});
  label->setArea({entryWidth() - 44, 0});

  if (onClick.empty()) {
    entry->setTouchable(false);
  } else {
    entry->whenClicked([this, group, chosen = frame, onClick] {
      // Comes before the script's function, because that may start a new page and remove the
      // frames that are redrawn here.
      selectObjectItem(group, chosen);
      ExecuteScriptAction(onClick);
    });
  }
  // The row is 34 high, which leaves a gap of 6 to the next entry.
  appendEntry(entry, 40, 0);
}

void ZELGuiNpcDialog::selectObjectItem(int group, const Shapes* frame) {
  // Redraws the whole group, so the former choice loses its highlight. Items without a group
  // attribute share the number -1 and thus act as one group.
  for (const ObjectItem& item : objectItems)
    if (item.group == group) drawItemFrame(*item.frame, item.frame == frame);
}

// ---- Options

// Notes in brackets aren't shown, unless nothing else would be, or the page has an option with the same
// words.
int ZELGuiNpcDialog::AddButtonItemEx(const char* label, uint32_t color) {
  const std::string words = withoutBracketGroups(label);
  // insert reports false for words that the page already has, and blank words don't get into the
  // set at all. "Go (1)" is shown as "Go ", but a following "Go (2)" keeps its brackets, so the
  // two can be told apart.
  const bool isClear = !trimBlanks(words).empty() && m_optionWords.insert(words).second;
  // Passing a std::string selects the other overload; a const char* would call this one again.
  return AddButtonItemEx(isClear ? words : std::string(label), color);
}

int ZELGuiNpcDialog::AddButtonItemEx(const std::string& label, uint32_t color) {
  const Color3B textColor = optionColor(color);
  Label* text = Label::create(withoutTags(limited(label)), entryStyle(textColor));
  text->setArea({entryWidth() - 24, 0});
  text->setAnchor({0, 0.5f});
  // 20 for each row of text plus 12, and at least 32: one row gives 32, three rows 72. The rows
  // can only be counted after the width has been set above.
  const float height = std::max(32.f, 20.f * static_cast<float>(text->rows()) + 12), middle = height / 2;

  const auto [row, background] = makeEntry({entryWidth(), height}, 0);
  drawOptionBackground(*background, false);
  row->add(make<Shapes>(), {}, 1)->polygon({{6, middle - 4}, {11, middle}, {6, middle + 4}}, textColor);
  row->add(text, {16, middle}, 2);
  row->setTag(nextOptionTag);
  // Phases other than Began and Moved bring back the normal look, so a cancelled touch doesn't
  // leave the option pressed.
  row->whenTouched([shapes = background](TouchPhase phase, const Touch&) {
    drawOptionBackground(*shapes, phase == TouchPhase::Began || phase == TouchPhase::Moved);
  });
  row->whenClicked(kit::oncePerTwoPresses([this, sender = row] { onOptionClicked(*sender); }));
  appendEntry(row, height + 5, kPageMargin);
  return nextOptionTag++;
}

int ZELGuiNpcDialog::AddActionItem(const std::string& label, enumAction action,
                                   std::vector<std::string> params, uint32_t color) {
  // The limit is tested here because AddButtonItemEx adds its row in any case. -1 tells the caller
  // that there is neither a row nor a record.
  if (isPageFull()) return -1;
  // c_str() selects the overload that leaves out notes in brackets.
  const int tag = AddButtonItemEx(label.c_str(), color);
  actions.push_back({static_cast<uint32_t>(tag), action, std::move(params)});
  return tag;
}

int ZELGuiNpcDialog::addVerbatimOption(const std::string& label, enumAction action,
                                       std::vector<std::string> params) {
  if (isPageFull()) return -1;
  // Passes the std::string itself, which selects the overload that keeps brackets, and doesn't
  // enter the words among those already used.
  const int tag = AddButtonItemEx(label, kPlainColor);
  actions.push_back({static_cast<uint32_t>(tag), action, std::move(params)});
  return tag;
}

int ZELGuiNpcDialog::AddDialogItem(const std::string& label, const std::string& function) {
  // The words may stand anywhere in the label; they only decide its colour.
  const bool isQuest = label.find("Nhiệm vụ:") != std::string::npos;
  return AddActionItem(label, NpcAction::Page, {function}, isQuest ? kQuestColor : kPlainColor);
}

int ZELGuiNpcDialog::AddDialogItemEx(const std::string& label, const std::string& function,
                                     const std::string& argument) {
  return AddActionItem(label, NpcAction::PageWithArgument, {function, argument});
}

// Puts a small button at the foot of the board, outside the scrolling area. If the picture is
// missing or the label has more than 20 letters, an ordinary row does the same job. A full page
// takes that path too, and addVerbatimOption then returns -1.
int ZELGuiNpcDialog::AddCloseItem(const std::string& label) {
  constexpr float kScale = 0.8f;
  const kit::ButtonSpec look = kit::smallButton(kit::SmallButton::Yellow);
  constexpr size_t kLongest = 20;  // letters that can be read in the small button
  if (isPageFull() || !app().pictures.frame(look.picture) || countLetters(label) > kLongest)
    return addVerbatimOption(label, NpcAction::Close);

  Button* button = Button::create(look.picture, look.pressed);
  button->setTitle(withoutTags(limited(label)), {.size = 15});
  button->title()->shrinkToWidth(button->size().width - 12);
  button->setScale(kScale);
  button->setName(kCloseItemName);
  button->setTag(nextOptionTag);
  button->whenClicked([this, button] { onOptionClicked(*button); });
  // size() is multiplied by the scale because it doesn't include it: a button 40 high is placed at
  // 40 * 0.8 / 2 + 10 = 26.
  m_board->add(button, {m_board->size().width / 2, button->size().height * kScale / 2 + 10}, 100);
  // The button doesn't pass through appendEntry, so it is counted here, and its record and tag are
  // made by hand as for a row.
  ++m_entryCount;
  actions.push_back({static_cast<uint32_t>(nextOptionTag), NpcAction::Close});
  return nextOptionTag++;
}

ZELGuiNpcDialog* ZELGameGuiManager::AddNpcDialog() {
  auto* dialog = openWindow<ZELGuiNpcDialog>();
  if (!dialog) return nullptr;
  dialog->setVisible(true);
  raise(dialog);  // it may still be open, under a newer window
  return dialog;
}
