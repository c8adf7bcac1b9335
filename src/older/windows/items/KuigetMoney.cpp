/*
 * Asks for an amount of money and sends it as a request to store or withdraw. The confirm key and
 * confirming in the field both lead to getmoneyCallBackFunc, which checks the text before it asks
 * and closes; cancelling just closes.
 */
#include "older/windows/items/KuigetMoney.h"

#include <algorithm>

#include "gui/kit/Widgets.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// Nine digits give at most 999,999,999, which fits an int; ten digits might not.
constexpr int kLongest = 9;
constexpr float kKeyScale = 0.9f;

using namespace panelSize;
constexpr PanelPlace kAmount{57, 50}, kConfirm{W / 2 - 28, 14}, kCancel{W / 2 + 32, 14};

}  // namespace

bool KuigetMoney::init(int direction) {
  if (!OlderDialog::init({.panel = "\\Spr\\Ui3\\储物箱\\取钱2.spr", .modal = false})) return false;
  m_direction = direction;
  const TextStyle letters{.size = 14, .font = _language_FontPath};
  m_amount = panel().add(EditBox::create({112, 24}), kAmount.on(panel().size()), 1);
  m_amount->setName("amount");
  m_amount->setInput(EditBox::Numeric);
  m_amount->setMaxLength(kLongest);
  m_amount->setStyle(letters);
  m_amount->setAlign(Align::Center);
  m_amount->setPlaceholder(coreText("InputMoney"), letters);
  m_amount->whenConfirmed([this] { getmoneyCallBackFunc(); });
  m_amount->whenCancelled([this] { cancel(); });
  m_amount->beginEditing();
  const auto add = [this](const char* sprite, PanelPlace at, void (KuigetMoney::*pressed)()) {
    if (Button* const key = addButton(sprite, at, [this, pressed] { (this->*pressed)(); }))
      key->setScale(kKeyScale);
  };
  add("\\ui\\task\\btn_confirm_small.spr", kConfirm, &KuigetMoney::getmoneyCallBackFunc);
  add("\\ui\\task\\btn_cancel_small.spr", kCancel, &KuigetMoney::cancel);
  return true;
}

void KuigetMoney::getmoneyCallBackFunc() {
  const std::string text = m_amount->text();
  const char* refusal = nullptr;
  // Length is tested first, so the digits are checked only for a text that isn't empty, and the
  // conversion below gets one to nine digits.
  if (text.empty() || text.size() > kLongest)
    refusal = "G_GET_MONEY_INVALID_MIN";
  else if (!std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; }))
    refusal = "Input_Invalid_Number";
  m_amount->beginEditing();  // unless it closes, the player can go on
  if (refusal) return showBox(coreText(refusal));
  const int amount = static_cast<int>(kit::numberIn(*m_amount));
  // Zero, also when typed as "000", sends nothing and leaves the box open.
  if (amount == 0) return;
  // A direction other than kStore means a withdrawal.
  ask(request::MoveMoney{.intoStorage = m_direction == kStore, .amount = amount});
  buttonCallBackFunc();
}
