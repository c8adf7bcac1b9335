/*
 * Shows the player's bag with its money, xu and medicine count and the keys to close it, arrange
 * it and keep a stall. mItemsCallback() opens it, addKeys() creates the labels and buttons, and
 * showMoney() fills the labels from the core's answers, bringing the stall key up to date on the
 * way. Until addKeys() has run, showMoney() has nothing to fill and returns.
 */
#include "older/windows/vn/items/KuiItemVN.h"

#include "core/UiSound.h"
#include "core/text/Format.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Loot.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"

namespace {

constexpr int kMoneyUnit = 0, kXuUnit = 2;

using namespace panelSize;
constexpr PanelPlace kMedicine{30, 95}, kMoney{63, 72}, kXu{63, 48};
constexpr PanelPlace kClose{W / 2, 20}, kStall{W / 2 + 112, 60}, kArrange{W / 2 + 112, 95};

const KuiItem::Style& style() {
  // Built once, at the first call; being static, it outlives the reference that is returned.
  static const KuiItem::Style value{
      .panel = "ui/gameworld/UiItem/ui_item.png",
      .at = {W / 2 + 320, H / 2},
      .anchor = {0.5f, 0.5f},
      .items = {.look = {.cell = 52, .gap = 6, .marksWorn = true}, .corner = {26, H - 54}}};
  return value;
}

constexpr char kKeys[] = "ui/gameworld/UiItem/btn_";

}  // namespace

void KgameWorldVN::mItemsCallback(Node*) {
  // With the own stall open, or with the gift window and the bag both open, the key closes the bag
  // instead of opening a new one.
  if (isOpen(slot::kOwnStall) || (isOpen(slot::kGive) && isOpen(slot::kBag))) return close(slot::kBag);
  UiSoundPlay_Ui(kClickSound);
  open(slot::kBag, KuiItemVN::create());
}

KuiItemVN* KuiItemVN::create() { return make<KuiItemVN>(style()); }

KuiItemVN::~KuiItemVN() = default;

void KuiItemVN::addKeys() {
  m_medicine = addAmount(kMedicine, kWhite, true);
  m_money = addAmount(kMoney, kYellow, true);
  m_xu = addAmount(kXu, kRed, true);
  addButton("\\ui\\common\\btn_close_3.spr", kClose, [this] { buttonCallBackFunc(); });
  const auto add = [this](const std::string& name, PanelPlace at) {
    Button* const key = panel().add(OlderButton::create(kKeys + name + "1.png", kKeys + name + "2.png"),
                                    at.on(panel().size()), 1);
    key->setName(name);
    return key;
  };
  m_stall = add("bayban", kStall);
  // Replaces the name "bayban" given by `add`, and stays the same when showStallKey() changes the
  // pictures.
  m_stall->setName("stall");
  m_stall->whenClicked([this] { BayBanCallBackFunc(); });
  add("sapxep", kArrange)->whenClicked([this] { zhengCallBackFunc(); });
}

void KuiItemVN::showStallKey() {
  const bool keeps = keepsStall();
  // Pictures are set only when the state has changed, so the repeated calls from showMoney() don't
  // set them again.
  if (!m_stall || m_keepsStall == keeps) return;
  m_keepsStall = keeps;
  const std::string name = kKeys + std::string(keeps ? "huyban" : "bayban");
  m_stall->setPictures(name + "1.png", name + "2.png");
}

void KuiItemVN::showMoney() {
  // m_money stands for all three labels, which addKeys() creates together.
  if (!m_money || !g_pCoreShell) return;
  showStallKey();
  m_money->setText(moneyText(ask(query::Money{}), kMoneyUnit));
  m_xu->setText(moneyText(ask(query::Xu{}), kXuUnit));
  const int medicine = ask(query::CountOfGenre{ItemGenre::kMedicine});
  char text[64] = "";
  t_sprintf(text, languageText("CLIENT_UI_LIMIT_ITEM").c_str(), medicine);
  m_medicine->setText(text);
  // Red begins at the limit itself: a count equal to kMostMedicine is no longer green.
  m_medicine->setColor(medicine < kMostMedicine ? kGreen : kRed);
}
