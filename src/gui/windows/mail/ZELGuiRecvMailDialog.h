#pragma once
// The inbox: the opened mail above, a paged list of all mails below.
#include <optional>

#include "gui/kit/HeldParts.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/mail/MailParts.h"
#include "model/mail/ZELMailManager.h"
#include "protocol/Mail.h"

class ZELGuiRecvMailDialog : public Layer, public MailInbox {
 public:
  static ZELGuiRecvMailDialog* create() { return make<ZELGuiRecvMailDialog>(); }
  ~ZELGuiRecvMailDialog() override;
  bool init();

  void show();  // also asks the server for the list
  void hide();
  void toggle() { kit::toggleWindow(*this); }
  void selectMail(uint32_t mailId);
  void gotoPrevPage() { gotoPage(m_page - 1); }
  void gotoNextPage() { gotoPage(m_page + 1); }

  void UpdateMailList() override;  // many calls in one frame cause one rebuild
  void OnMailContentReceived(const stContentMail*) override;
  void OnMailRemoved(uint32_t mailId) override;

  // Nothing calls this.
  void flushPendingListRebuild();

 private:
  static ZELMailManager* mailMgr();  // null outside the game

  void buildPanel();
  void buildActionButtons(Panel&);
  void buildPageRow(Panel&);
  void clearSelection();
  void refreshAll();
  void rebuildList();
  void addRow(const ZELMailManager::stMailTitleRow&);
  void refreshDetail();
  void updateActionButtonsEnabled();
  void updatePageButtons();
  void gotoPage(int page);

  ZELMailManager* selectedIn() const {
    return m_currentId ? mailMgr() : nullptr;
  }  // null: no mail is selected
  void onCheck();
  void onReply();
  void onSendBack();
  void onDelete();
  void onRecvItem();
  void onCompose();

  uint32_t m_currentId = 0;                // 0: none
  std::optional<stContentMail> m_content;  // of the current mail, once it has arrived
  int m_page = 0, m_lastPage = 0;
  kit::HeldParts m_heldRows{*this, [this] { UpdateMailList(); }};

  ListView* m_list = nullptr;
  ScrollView* m_detail = nullptr;
  Label *m_placeholder = nullptr, *m_pageLabel = nullptr;
  mail::GoodsBox *m_itemBox = nullptr, *m_silverBox = nullptr, *m_goldBox = nullptr;
  Button *m_check = nullptr, *m_reply = nullptr, *m_sendBack = nullptr, *m_delete = nullptr,
         *m_take = nullptr;
  Button *m_previous = nullptr, *m_next = nullptr;
};
