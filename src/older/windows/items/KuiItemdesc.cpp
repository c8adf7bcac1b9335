/*
 * Builds the popup that describes an item and decides which touches pass through it. init makes an
 * empty panel; addDialogData or addshopdesc then gets the lines and hands them to fill, which adds
 * the picture, sizes the panel and places it. For an item in a slot of `Item`, a snapshot in
 * m_thing is compared at each update, and a difference closes the popup. A touch goes through
 * began, which asks letsThrough before it closes anything, and closing ends in closePopLayer,
 * which runs the owner's callback.
 */
#include "older/windows/items/KuiItemdesc.h"

#include <algorithm>
#include <utility>

#include "core/settings/KTabFile.h"
#include "engine/scene/Touches.h"
#include "older/windows/items/ItemLook.h"
#include "older/windows/items/OlderCell.h"
#include "older/windows/kit/LineStack.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/Places.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr Color4B kPanelColor{0, 30, 19, 225};
constexpr Color4B kFrameColor{140, 255, 255, 128};
constexpr Size kEmptyPanel{305, 315};
constexpr size_t kSteps = 7;  // of a figure's frames: it looks to one side
constexpr float kMargin = 5, kLowerMargin = 4, kCell = 28;

// The sprite of a character that a mask turns its wearer into. "": the tables don't name it.
std::string pictureOfNpc(int templateRow) {
  char kind[32], folder[64], file[64];
  // The template number is shifted by two rows: template 5 is read from row 7.
  g_NpcSetting->GetString(templateRow + 2, "NpcResType", "", kind, sizeof kind);
  KTabFile kinds, pictures;
  if (!*kind || !kinds.Load("\\settings\\npcres\\人物类型.txt") ||
      !pictures.Load("\\settings\\npcres\\普通npc资源.txt"))
    return "";
  kinds.GetString(kind, 3, "", folder, sizeof folder);
  pictures.GetString(kind, 4, "", file, sizeof file);
  const std::string path = "\\" + std::string(folder) + "\\" + file;
  // A missing folder or a file name without ".spr" counts as no picture, so the caller gets "" and
  // not half a path.
  return *folder && path.find(".spr") != std::string::npos ? path : "";
}

// Searches the visible nodes below `parent`; a hidden node also rules out what is inside it. The
// cell of the described item doesn't count, so another tap on it isn't passed on as a tap on a
// different item.
bool holdsOtherItem(const Node& parent, Vec2 at, const KUiItemdObject& described) {
  return std::ranges::any_of(parent.children(), [&](const Node* node) {
    if (!node->isVisible()) return false;
    const auto* const cell = dynamic_cast<const OlderCell*>(node);
    if (!cell) return holdsOtherItem(*node, at, described);
    const bool isDescribed =
        cell->object.index == described.index && cell->object.container == described.container;
    return !isDescribed && cell->isAt(at);
  });
}

}  // namespace

// The description is added after init because it needs the m_object and m_panel that init sets.
KuiItemdesc* KuiItemdesc::create(const KUiItemdObject& object, Closed closed, ItemView::Mode mode) {
  auto* const popup = make<KuiItemdesc>(object, std::move(closed), mode);
  if (popup) popup->addDialogData();
  return popup;
}

// Here object.index counts within the shop and isn't a slot of `Item`. m_thing stays empty, so
// update doesn't close this popup.
KuiItemdesc* KuiItemdesc::createForGoods(int shop, const KUiItemdObject& object) {
  auto* const popup = make<KuiItemdesc>(object, Closed{}, ItemView::Plain);
  if (popup) popup->addshopdesc(shop);
  return popup;
}

KuiItemdesc::~KuiItemdesc() = default;

bool KuiItemdesc::init(const KUiItemdObject& object, Closed closed, ItemView::Mode mode) {
  if (!Layer::init()) return false;
  m_object = object;
  m_closed = std::move(closed);
  m_mode = mode;
  m_panel = add(LayerColor::create(kPanelColor, kEmptyPanel), {size().width / 2, size().height / 2}, -1);
  // The area is the whole layer, not just the panel, so that a touch beside the panel closes the
  // popup too.
  m_listener = listen({.began = [this](const Touch& touch) { return began(touch); }, .area = this});
  return true;
}

ItemView KuiItemdesc::viewOf() const {
  ItemView view{.mode = m_mode};
  if (m_object.container == Container::kWorn) {
    KItemList& items = Player[1].m_ItemList;
    view.place = ItemView::Worn;
    // If GetIfActive holds, the number is 3 whatever the item; otherwise it is asked for this
    // item.
    view.active = items.GetIfActive() ? 3 : items.GetActiveAttribNum(m_object.index);
  }
  if (m_object.container == Container::kShop) view.place = ItemView::InShop;
  return view;
}

std::vector<ItemLine> KuiItemdesc::linesOf(const KItem& item, const ItemView& view) const {
  return describe(item, view);
}

std::vector<ItemLine> KuiItemdesc::goodsLinesOf(const KItem& item, int number) const {
  return describeGoods(item, number);
}

KuiItemdesc::Thing KuiItemdesc::thing() const {
  // A slot no longer in use gives zeros, which differ from a snapshot that had an id or a place.
  if (!Item->isSlot(m_object.index)) return {};
  const KItem& item = Item[m_object.index];
  Thing thing{.id = item.ServerId, .price = item.StallPrice};
  // An own item is also known by where it lies, so moving it within the bag changes the result as
  // well.
  if (const ItemListEntry* const own = Player[1].m_ItemList.entryOf(m_object.index)) {
    thing.place = own->nPlace;
    thing.x = own->nX;
    thing.y = own->nY;
  } else if (m_object.kind == UiObject::kStallGoods) {
    thing.place = g_cSellItem->FindIdx(m_object.index);  // 0: the stall has changed
  }
  return thing;
}

void KuiItemdesc::update(float) {
  if (m_thing && *m_thing != thing()) closePopLayer();
}

void KuiItemdesc::addDialogData() {
  if (!g_pCoreShell || !Item->isSlot(m_object.index)) return;
  // The snapshot comes before the updates start, as they compare with it.
  m_thing = thing();
  startUpdates();
  const KItem& item = Item[m_object.index];
  fill(item, linesOf(item, viewOf()));
}

void KuiItemdesc::addshopdesc(int shop) {
  m_shop = shop;
  if (!g_pCoreShell) return;
  // Two steps: the place in the shop gives the number of the goods, and that gives the item.
  // Without an item there is only a message, and the panel keeps its initial size.
  const int goods = BuySell->GetItemIndex(shop, m_object.index);
  const KItem* item = BuySell->GetItemidx(goods);
  if (!item) {
    showBox(coreText("Item_Dest_NULL"));
    return;
  }
  fill(*item, goodsLinesOf(*item, BuySell->goodsNumber(goods)));
}

void KuiItemdesc::fill(const KItem& item, const std::vector<ItemLine>& lines) {
  Node* const text = makeLineStack(lines, {.titleSize = titleSize()});
  // The picture needs the text's height to align with its top, and the text needs the picture's
  // width to start beside it, so the text is made first but added afterwards.
  const float left = addPicture(item, text->size().height);
  m_panel->add(text, {left + kMargin, kLowerMargin}, 1);
  // A text of 200 by 150 without a picture gives a panel of 210 by 155. A linked item's picture 60
  // wide makes `left` 70 and the panel 280 wide.
  m_panel->setSize({left + text->size().width + 2 * kMargin, text->size().height + kLowerMargin + 1});
  // Comes last because the position depends on the final size.
  place();
}

// A linked item shows its picture, and a mount how it runs.
float KuiItemdesc::addPicture(const KItem& item, float height) {
  constexpr float kGap = 10;
  if (m_mode == ItemView::Linked) {
    const std::string frame = sprFrame(itemLook::pictureOf(item), 0);
    if (frame.empty()) return 0;
    Sprite* const picture = Sprite::create(frame);
    picture->setAnchor({0, 0});
    const Size size = picture->size();
    // With a text 150 high, a picture 60 high stands at 85, near the top. One that is higher than
    // the text starts at 0.
    const Vec2 at{2, std::max(height - size.height - kMargin, 0.f)};
    m_panel->add(picture, at, 1);
    m_panel->add(make<Shapes>(), {}, 2)->frame({at.x, at.y, size.width, size.height}, 1, kFrameColor);
    return size.width + kGap;
  }
  // From here on only masks go further; other items take no room at the left.
  if (item.Genre != ItemGenre::kEquipment || item.DetailType != EquipKind::kMask) return 0;
  const std::string path = pictureOfNpc(item.BaseAttrib[0].Value[0]);
  const Animation* const all = path.empty() ? nullptr : sprAnimation(path);
  if (!all) return 0;
  std::vector<RefPtr<Frame>> steps = all->frames();
  // The smaller number is taken because resize would otherwise append null frames.
  steps.resize(std::min(steps.size(), kSteps));
  float width = 0;
  // The widest step sets the room, so that the text doesn't shift or get covered while the figure
  // moves.
  for (const RefPtr<Frame>& step : steps) width = std::max(width, step->whole().width);
  Sprite* const picture = Sprite::create(steps.front());
  picture->setAnchor({0, 0});
  picture->play(Animation::create(std::move(steps), all->secondsPerFrame()));
  m_panel->add(picture, {kMargin, kLowerMargin}, 2);
  return width + kGap;
}

void KuiItemdesc::place() {
  const Size panel = m_panel->size(), screen = size();
  // A linked item has no cell to stand beside, so it goes to the middle of the screen.
  if (m_mode == ItemView::Linked) {
    setLayerPos({(screen.width - panel.width) / 2, (screen.height - panel.height) / 2});
    return;
  }
  const Rect cell = m_object.rect;
  // An item two cells wide counts as at least 56, even if its rectangle is narrower.
  const float cellWidth = std::max(static_cast<float>(m_object.width) * kCell, cell.width);
  Vec2 at{cell.x - panel.width, cell.y};
  if (at.y + panel.height > screen.height) at.y = screen.height - panel.height - 10;
  // Left of the cell is preferred. With a cell at 200 and a panel 210 wide, x would be -10, so it
  // goes to the right: 256 for an item two cells wide. In Compared mode it goes another 220
  // further, which leaves room for a panel of the same width between.
  if (at.x < 0) at.x = cell.x + cellWidth + (m_mode == ItemView::Compared ? panel.width + 10 : 0);
  setLayerPos(at);
}

bool KuiItemdesc::began(const Touch& touch) {
  if (m_mode == ItemView::Linked) ask(request::CloseStallView{.ofLink = true});
  // Must be asked while the popup still has its parent, since the answer depends on the windows
  // around it.
  const bool goesOn = letsThrough(touch.at);
  // Nothing stays chosen whose description has just been closed, unless a key lay under this touch: the next
  // one may use it for the item.
  if (auto* const window = dynamic_cast<OlderDialog*>(parent());
      window && !goesOn && !window->hasKeyAt(touch.at))
    window->touchedBeside(touch);
  if (goesOn || !m_panel->covers(touch.at))
    app().touches.closePopup([this] { closePopLayer(); }, goesOn);
  else
    closePopLayer();
  // A touch that goes on isn't claimed here, so the key or cell below still gets it.
  return !goesOn;
}

void KuiItemdesc::letThrough(Node* node) {
  m_through = node;
  m_listener->area = m_panel;  // so that a double click on the node is one
}

bool KuiItemdesc::letsThrough(Vec2 at) const {
  if (m_through && m_through->covers(at)) return true;
  if (!dynamic_cast<const OlderDialog*>(parent())) return false;
  // Looks through all windows beside the parent, and the parent itself, for a key or another item
  // under the touch.
  const bool isOnTarget = std::ranges::any_of(parent()->parent()->children(), [&](const Node* node) {
    const auto* const window = dynamic_cast<const OlderDialog*>(node);  // such as the chest beside the bag
    return window && window->isVisible() &&
           (window->hasKeyAt(at) || holdsOtherItem(window->panel(), at, m_object));
  });
  if (!isOnTarget) return false;
  // Even over such a target, a touch on a description belongs to the description that covers it.
  return std::ranges::none_of(parent()->children(), [at](const Node* node) {  // there may be a second one
    const auto* const popup = dynamic_cast<const KuiItemdesc*>(node);
    return popup && popup->m_panel->covers(at);
  });
}

void KuiItemdesc::closePopLayer() {
  // The callback or the removal may drop the last other reference; this one keeps the object alive
  // until the end of the method.
  const RefPtr<Node> keep = this;
  // m_closed is emptied before the call, so the callback runs once even if it leads back here.
  if (const Closed closed = std::exchange(m_closed, {})) closed();
  removeFromParent();
}
