#include "older/windows/vn/items/KuiItemVN.h"

#include "core/UiSound.h"
#include "core/text/Format.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"

namespace {

constexpr int kMostMedicine = 50;
constexpr int kMoneyUnit = 0, kXuUnit = 2;

const KuiItem::Style& style() {
  static const KuiItem::Style value{
      .panel = "ui/gameworld/UiItem/ui_item.png",
      .at = {panelSize::W / 2 + 320, panelSize::H / 2},
      .items = {.look = {.cell = 52, .gap = 6, .marksWorn = true}, .corner = {26, 54}}};
  return value;
}

constexpr char kKeys[] = "ui/gameworld/UiItem/btn_";

}  // namespace

void KgameWorldVN::mItemsCallback(Node*) {
  if (isOpen(slot::kGive) || isOpen(slot::kOwnStall)) return close(slot::kBag);
  UiSoundPlay_Ui(kClickSound);
  open(slot::kBag, KuiItemVN::create(1));
}

KuiItemVN* KuiItemVN::create(int openState) {
  if (g_GameWorld) g_GameWorld->setPaintDinhGia(keepsStall());
  return make<KuiItemVN>(openState, style());
}

KuiItemVN::~KuiItemVN() = default;

void KuiItemVN::addKeys() {
  const Size size = panel().size();
  m_medicine = addAmount({30, 95}, kWhite, true);
  m_money = addAmount({63, 72}, kYellow, true);
  m_xu = addAmount({63, 48}, kRed, true);
  addButton("\\ui\\common\\btn_close_3.spr", {size.width / 2, 20}, [this] { buttonCallBackFunc(); });
  const auto add = [&](const std::string& name, float y) {
    Button* const key = panel().add(OlderButton::create(kKeys + name + "1.png", kKeys + name + "2.png"),
                                    {size.width / 2 + 112, y}, 1);
    key->setName(name);
    return key;
  };
  m_stall = add("bayban", 60);
  m_stall->setName("stall");
  m_stall->whenClicked([this] { BayBanCallBackFunc(); });
  add("sapxep", 95)->whenClicked([this] { zhengCallBackFunc(); });
}

void KuiItemVN::showStallKey() {
  const bool keeps = keepsStall();
  if (!m_stall || m_keepsStall == keeps) return;
  m_keepsStall = keeps;
  const std::string name = kKeys + std::string(keeps ? "huyban" : "bayban");
  m_stall->setPictures(name + "1.png", name + "2.png");
}

void KuiItemVN::showMoney() {
  if (!m_money || !g_pCoreShell) return;
  showStallKey();
  m_money->setText(moneyText(ask(query::Money{}), kMoneyUnit));
  m_xu->setText(moneyText(ask(query::Xu{}), kXuUnit));
  const int medicine = ask(query::CountOfGenre{ItemGenre::kMedicine});
  char text[64] = "";
  t_sprintf(text, languageText("CLIENT_UI_LIMIT_ITEM").c_str(), medicine);
  m_medicine->setText(text);
  m_medicine->setColor(medicine < kMostMedicine ? kGreen : kRed);
}
