#pragma once
// The composer: recipient, text, one item and silver. What was entered stays until a mail has been sent, and
// comes back if the server refuses it.
#include <optional>
#include <string>

#include "gui/kit/Widgets.h"
#include "gui/windows/mail/MailParts.h"

class ZELGuiSendMailDialog : public Layer {
 public:
  static ZELGuiSendMailDialog* create() { return make<ZELGuiSendMailDialog>(); }
  ~ZELGuiSendMailDialog() override;
  bool init();

  void show();
  void hide();
  void toggle() { kit::toggleWindow(*this); }
  // Null changes nothing. Goods that were meant for somebody else come off.
  void SetSendToName(const char* name);
  void setAttachedItem(const _Object& item);
  void clearAttachedItem() { setAttachedItem({}); }
  void setSendMoney(uint32_t amount);
  // After any refusal by the server; there is no answer for mails alone.
  void takeBackRefusedMail();

 private:
  void buildPanel();
  void refreshMoneySlot();
  void dropGoneItem();
  void watchForAnswer();
  void restoreUnansweredMail();
  void restoreBegunLetter();  // after a reconnect
  void onPickItemSlot();
  void buildItemPicker();
  void closeItemPicker();
  void onPickMoneySlot();
  void buildMoneyInput();
  void closeMoneyInput();
  bool isEmpty() const;
  void onSend();

  struct SentMail {
    std::string sender, recipient, text;
    _Object item;
    uint32_t silver;
    uint32_t ownSilver;  // what the player had then
    int64_t sentMs;
    int64_t arrivedMs = 0;  // when the server is known to have it; 0: not yet
  };
  // The last mail, if the game ended before it was known to have arrived.
  static std::optional<SentMail>& unanswered();
  static bool hasGoneOut(const SentMail&);  // with its goods; one without goods doesn't tell
  void fill(const SentMail&);

  std::optional<SentMail> m_lastMail;
  _Object m_item{};  // all zero: none
  uint32_t m_silver = 0;
  TextField *m_recipient = nullptr, *m_body = nullptr;
  mail::GoodsBox *m_itemSlot = nullptr, *m_silverSlot = nullptr;
  WeakPtr<Node> m_itemPicker, m_moneyInput;
};
