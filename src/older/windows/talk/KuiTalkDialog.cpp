/*
 * Shows the pages of a talk one at a time in a single text field. changeMsg drives it: init calls
 * it for the first page and each later touch calls it again, with m_next pointing at the page to
 * come. With two pages, the second touch closes the window.
 */
#include "older/windows/talk/KuiTalkDialog.h"

#include "core/text/EncodedText.h"
#include "core/text/Translate.h"
#include "engine/scene/Touches.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"

namespace {

constexpr char kPanel[] = "\\update10\\spr\\Ui3\\UiTalkDialog\\main_talk.spr";
constexpr float kMargin = 25;

}  // namespace

bool KuiTalkDialog::init(std::vector<KUiInformationParam> pages) {
  if (!OlderDialog::init({.panel = kPanel})) return false;
  app().touches.addMessage(*this);
  setKeys({engine::Key::Return, engine::Key::Escape});
  m_pages = std::move(pages);
  m_text = RichText::create(panel().size().width - 2 * kMargin);
  m_text->setAnchor({0, 0.5f});
  panel().add(m_text.get(), {kMargin, panel().size().height / 2}, 1);
  if (!m_pages.empty()) changeMsg();
  return true;
}

void KuiTalkDialog::Show(const std::string& page) {
  std::string text = page;
  // The control codes are removed in place and the call returns the shorter length, so the string
  // has to be cut to it.
  text.resize(static_cast<size_t>(TRemoveCtrlInEncodedText(text.data(), static_cast<int>(text.size()))));
  m_text->clear();
  AddMarkedText(*m_text, translate(text.c_str()));
}

void KuiTalkDialog::changeMsg() {
  if (m_next < m_pages.size()) return Show(m_pages[m_next++].text);
  // Only the flag of the last page counts, and the request goes out before the window closes.
  if (!m_pages.empty() && m_pages.back().answers) ask(request::CloseAnswers{});
  buttonCallBackFunc();
}

void KgameWorld::CreatTalkDialog(KUiInformationParam* pages, int count) {
  if (!pages || count < 1) return;
  open(slot::kTalk, KuiTalkDialog::create({pages, pages + count}));
}
