#pragma once
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/NoticeRecords.h"

// What somebody says, page by page. Each touch, Return or Esc turns to the next one; after the last one it
// closes.
class KuiTalkDialog : public OlderDialog {
 public:
  static KuiTalkDialog* create(std::vector<KUiInformationParam> pages) {
    return make<KuiTalkDialog>(std::move(pages));
  }
  bool init(std::vector<KUiInformationParam> pages);
  void changeMsg();
  // The server has asked a question since. It knows answers only by their number, and would take that of this
  // window for the question's.
  void forgetAnswer() { m_pages.back().answers = false; }

 protected:
  void touchedBeside(const Touch&) override { changeMsg(); }

 private:
  void Show(const std::string& text);

  std::vector<KUiInformationParam> m_pages;
  size_t m_next = 0;
  WeakPtr<RichText> m_text;
};
