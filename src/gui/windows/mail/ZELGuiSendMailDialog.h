#pragma once
// The composer: recipient, text, one item and silver. What was entered stays until a mail has been sent, and
// comes back if the connection was lost before it arrived.
#include <deque>
#include <string>

#include "gui/KeptForNextEntry.h"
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

 private:
  void buildPanel();
  void refreshMoneySlot();
  void dropGoneItem();
  void watchForAnswer();
  void restoreUnansweredMail();
  void restoreBegunLetter();
  void onPickItemSlot();
  void buildItemPicker();
  void closeItemPicker();
  void onPickMoneySlot();
  void buildMoneyInput();
  void closeMoneyInput();
  void goOnTyping();
  bool isEmpty() const;
  void onSend();

  void forgetAnsweredMails();
  BegunLetter letter() const;
  void fill(const BegunLetter&);

  std::deque<SentLetter> m_sentMails;  // the oldest first
  _Object m_item{};                    // all zero: none
  uint32_t m_silver = 0;
  TextField *m_recipient = nullptr, *m_body = nullptr;
  mail::GoodsBox *m_itemSlot = nullptr, *m_silverSlot = nullptr;
  WeakPtr<Node> m_itemPicker, m_moneyInput;
};
