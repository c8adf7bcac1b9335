/*
 * Builds the market window out of a settings table: each tab stands for a shop id, and choosing
 * one asks for that shop to be opened and then shows its goods through the core shell. The base
 * class sets up the window, and m_chosen and m_shop tell the buy key what to buy and where. init
 * adds the tabs before it chooses the first one, because the choice is looked up in m_tabs. The
 * balance line starts empty and gets its text from update.
 */
#include "older/windows/shops/KuiDynamicShop.h"

#include "core/UiSound.h"
#include "core/settings/KTabFile.h"
#include "core/text/Translate.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/SameLetters.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;

std::string picture(const char* name) { return "\\spr\\ui3\\older\\market" + std::string(name) + ".spr"; }

KuiDynamicShop::Style plainStyle() {
  return {.panel = picture(""),
          .at = {W / 2, H / 2 + 30},
          .anchor = {1, 0.5f},
          .gridCorner = {25, H - 85},
          .close = {picture("_close"), {W / 2, 15}},
          .previous = {picture("_arrow"), {W / 2 + 65, 51}, 3},
          .next = {picture("_arrow"), {W / 2 + 155, 51}, 3},
          .buy = {picture("_buy"), {W / 2 - 70, 46}}};
}
KuiDynamicShop::Head plainHead() {
  return {.title = {picture("_title"), {W / 2, H - 18}},
          .tab = picture("_tab"),
          .firstTab = {36, H - 45},
          .tabsInRow = 6,
          .mostTabs = 12,
          .balance = {20, 455}};
}

}  // namespace

void KgameWorld::mQizCallback(Node*) {
  // The state is tested at the press, before anything opens. A market that still stands from
  // before the fight goes away, so that the message doesn't appear beside goods on offer.
  if (Player[1].npc().m_FightMode || ask(query::IsAutomatic{.orPaused = false})) {
    close(slot::kMarket);
    return replaceBox(coreText("G_DYN_SHOP_SELL _AUTO_ERROR"));
  }
  UiSoundPlay_Ui(kClickSound);
  open(slot::kMarket, KuiDynamicShop::create(0));
  open(slot::kBag, KuiItem::create());
  closeWithBag(slot::kMarket);
}

KuiDynamicShop::~KuiDynamicShop() = default;

KuiDynamicShop* KuiDynamicShop::create(int firstTab) {
  return make<KuiDynamicShop>(firstTab, plainStyle(), plainHead());
}

bool KuiDynamicShop::init(int firstTab, const Style& style, const Head& head) {
  if (!GoodsWindow::init(style)) return false;
  // A sprite without a first frame gives an empty name, and the window then goes without its title
  // instead of failing.
  if (const std::string title = sprFrame(head.title.sprite, 0); !title.empty())
    panel().add(Sprite::create(title), head.title.at.on(panel().size()), 1);
  m_balance = addLine("", head.balance, kRed);
  // This key buys one piece. Without chosen goods it only shows a message, so m_chosen is read
  // only after the test.
  addKey(style.buy, "buy", kit::oncePerTwoPresses([this] {
           if (m_chosen) return buy(m_chosen->object.index, 1);
           showBox(coreText("Item_Miss_Error"));
         }));
  addTabs(head);
  // A negative number means the first tab. One past the last tab is refused by SellSortChange,
  // which leaves the window open with no goods asked for.
  SellSortChange(std::max(firstTab, 0));
  return true;
}

Label* KuiDynamicShop::addLine(const std::string& text, PanelPlace at, engine::Color3B color) {
  // The anchor is the middle of the left edge, so a text that changes later, such as the balance,
  // grows to the right and its beginning stays in place.
  Label* const label = addText(text, at, static_cast<float>(__FontSize));
  label->setStyle(olderText(color));
  label->setAnchor({0, 0.5f});
  return label;
}

void KuiDynamicShop::addTabs(const Head& head) {
  constexpr float kGap = 2, kRow = 20;
  KTabFile table;
  // Without the table there are no tabs. init still succeeds, because SellSortChange refuses
  // numbers outside m_tabs.
  if (!table.Load("\\settings\\Marketshop\\type.txt")) return;
  const std::string normal = sprFrame(head.tab, 0), pressed = sprFrame(head.tab, 1);
  std::vector<Label*> titles;
  // The first row of the table holds the headings, so tab 0 reads row 2. A table of 8 rows gives 7
  // tabs, unless mostTabs is lower.
  for (int i = 0; i < std::min(table.GetHeight() - 1, head.mostTabs); ++i) {
    char title[80] = "";
    Tab tab;
    table.GetString(i + 2, "shopname", "", title, sizeof title);
    table.GetInteger(i + 2, "shopid", -1, &tab.shop);
    // With six tabs in a row and no indent, tab 7 comes to row 1, column 1. The indent is counted
    // in columns and multiplied by the row.
    const int row = i / head.tabsInRow, column = i % head.tabsInRow + row * head.indent;
    tab.key = panel().add(OlderButton::create(normal, pressed), head.firstTab.on(panel().size()), 1);
    // The step between tabs depends on the key's own width, known only once it is made. So it is
    // first put at the first tab's place and then shifted.
    const Size size = tab.key->size();
    tab.key->setPosition(tab.key->position() + Vec2{static_cast<float>(column) * (size.width + kGap),
                                                    -static_cast<float>(row) * kRow});
    tab.key->setTitle(translate(title), olderText(kWhite, head.tabLetters));
    tab.key->title()->shrinkToWidth(size.width - 10);
    titles.push_back(tab.key->title());
    // The index is captured, not the tab: m_tabs still grows in this loop, and a reference into it
    // could dangle.
    tab.key->whenClicked([this, i] { SellSortChange(i); });
    m_tabs.push_back(tab);
  }
  kit::setSameLetters(titles);
}

void KuiDynamicShop::SellSortChange(int number) {
  // Covers an empty m_tabs too, where no number is valid.
  if (!g_pCoreShell || number < 0 || number >= static_cast<int>(m_tabs.size())) return;
  for (size_t i = 0; i < m_tabs.size(); ++i)
    m_tabs[i].key->title()->setColor(static_cast<int>(i) == number ? kYellow : kWhite);
  const int shop = m_tabs[static_cast<size_t>(number)].shop;
  ask(request::OpenMarket{shop});
  show(shop, &iCoreShell::GetDataDynamicShop);
}

void KuiDynamicShop::buy(int column, int count) { ask(request::BuyGoods{column, count, m_shop}); }

void KuiDynamicShop::update(float) { m_balance->setText(std::to_string(ask(query::Xu{})) + " Xu"); }
