/*
 * Shows the received mails page by page and the selected one in detail, and turns button clicks
 * into calls of the mail manager. The window registers itself as the manager's inbox while it is
 * shown, and the manager's calls come back through the MailInbox methods. The selection is an id
 * plus an optional content: the id is set on the click, the content follows when it arrives.
 * Drawing reads only this state and the manager's rows, so a change is made by altering the state
 * and then refreshing.
 */
#include "gui/windows/mail/ZELGuiRecvMailDialog.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Usable.h"
#include "gui/windows/mail/ZELGuiSendMailDialog.h"
#include "model/mail/MailTexts.h"
#include "model/text/ServerText.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using mail::kContentWidth, mail::kLeft;

// The list view is three rows high, so a full page of six has to be scrolled.
constexpr int kMailsPerPage = 6;
constexpr float kRowHeight = 34;
constexpr float kButtonColumnX = 440, kGoodsRowY = 188, kPageRowY = 33;
// The name under which a waiting rebuild is found, so that it is neither scheduled twice nor left
// over after an immediate one.
constexpr char kRebuildTask[] = "mail_list_rebuild";

}  // namespace

ZELGuiRecvMailDialog* ZELGameGuiManager::AddRecvMailDlg(bool show) {
  auto* const inbox = openWindow<ZELGuiRecvMailDialog>({WindowParent::RunningScene, zorder::kPanel});
  // The window is opened in both cases. With show false it exists but stays hidden and
  // unregistered.
  if (show) {
    inbox->show();
  } else {
    inbox->hide();
  }
  return inbox;
}

bool ZELGameGuiManager::IsRecvMailDlgVisible() const {
  const auto* const inbox = window<ZELGuiRecvMailDialog>();
  return inbox && inbox->isVisible();
}

ZELMailManager* ZELGuiRecvMailDialog::mailMgr() {
  ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player ? &player->mail() : nullptr;
}

ZELGuiRecvMailDialog::~ZELGuiRecvMailDialog() {
  // Only its own registration is removed. If another inbox has registered in the meantime, that
  // one must keep receiving the calls.
  if (ZELMailManager* const manager = mailMgr(); manager && manager->inbox == this) manager->inbox = nullptr;
}

bool ZELGuiRecvMailDialog::init() {
  if (!Layer::init()) return false;
  setName("inbox");
  setVisible(false);
  buildPanel();
  return true;
}

void ZELGuiRecvMailDialog::buildPanel() {
  Panel& panel = *mail::addFrame(*this, "Bưu kiện -- Hộp thư nhận", 120, [this] { hide(); });
  Node* const paper = kit::addFill(panel, {235, 220, 185, 235}, {kLeft, 238, 280, 150});
  m_detail = paper->add(ScrollView::create({260, 130}), {10, 10});
  m_placeholder = kit::addLabel(*paper, "", {.color = {90, 70, 40}}, kit::centerOf(*paper));
  m_itemBox = panel.add(mail::GoodsBox::create("Vật phẩm"), {kLeft + 28, kGoodsRowY});
  m_silverBox = panel.add(mail::GoodsBox::create("Bạc"), {kLeft + 92, kGoodsRowY});
  m_goldBox = panel.add(mail::GoodsBox::create("Vàng"), {kLeft + 156, kGoodsRowY});
  m_list = panel.add(ListView::create({kContentWidth, 3 * kRowHeight}), {kLeft, 52});
  m_list->setFill({0, 0, 0});
  m_list->setBar(true, kit::kGoldBorder);
  buildActionButtons(panel);
  buildPageRow(panel);
}

void ZELGuiRecvMailDialog::buildActionButtons(Panel& panel) {
  kit::addLabel(panel, "Thư hệ thống", {.size = 15, .color = {255, 230, 160}}, {kButtonColumnX, 378});
  // Buttons are 33 apart from the top down: index 0 is at y 346, index 4 at 346 - 132 = 214.
  const auto inColumn = [](int index) { return Vec2{kButtonColumnX, 346 - 33.f * index}; };
  m_check = mail::addButton(panel, "Kiểm tra", inColumn(0), [this] { onCheck(); });
  m_reply = mail::addButton(panel, "Trả lời", inColumn(1), [this] { onReply(); });
  m_sendBack = mail::addButton(panel, "Quay lại", inColumn(2), [this] { onSendBack(); });
  m_delete = mail::addButton(panel, "Xóa", inColumn(3), [this] { onDelete(); });
  mail::addButton(panel, "Soạn thư", inColumn(4), [this] { onCompose(); });
  m_take = mail::addButton(panel, "Nhận hàng", {kLeft + 244, kGoodsRowY}, [this] { onRecvItem(); });
}

void ZELGuiRecvMailDialog::buildPageRow(Panel& panel) {
  constexpr float kMiddle = mail::kPanelSize.width / 2;
  const TextStyle caption{.size = 14, .color = mail::kCaptionColor};
  kit::addLabel(panel, "Trang hiện tại", caption, {kLeft, kPageRowY}, {0, 0.5f});
  kit::addLabel(panel, "Trang", caption, {kLeft + kContentWidth, kPageRowY}, {1, 0.5f});
  m_pageLabel = kit::addLabel(panel, "", {.size = 15}, {kMiddle, kPageRowY});
  // Both arrows use the same picture. A step of -1 puts it 56 left of the middle and turns it by
  // 180 degrees, a step of 1 puts it 56 to the right unturned.
  const auto addArrow = [&](const char* name, int step, std::function<void()> onClick) {
    Button* const arrow = kit::addButton(
        panel,
        {.picture = "UI/UIcommon/Arrow_D15.png", .disabled = "UI/UIcommon/Arrow_D15_1.png", .name = name},
        {kMiddle + 56.f * step, kPageRowY}, std::move(onClick));
    arrow->setScale(0.35f);
    arrow->setRotation(step < 0 ? 180 : 0);
    return arrow;
  };
  m_previous = addArrow("previousPage", -1, [this] { gotoPrevPage(); });
  m_next = addArrow("nextPage", 1, [this] { gotoNextPage(); });
}

void ZELGuiRecvMailDialog::show() {
  setVisible(true);
  clearSelection();
  if (ZELMailManager* const manager = mailMgr()) {
    // Registered before the request, so that this window is already the one to be told when the
    // list comes. Until then refreshAll draws the rows the manager has.
    manager->inbox = this;
    manager->RequestMailList();
  }
  m_page = 0;
  refreshAll();
}

void ZELGuiRecvMailDialog::hide() {
  setVisible(false);
  if (ZELMailManager* const manager = mailMgr(); manager && manager->inbox == this) manager->inbox = nullptr;
}

void ZELGuiRecvMailDialog::clearSelection() {
  m_currentId = 0;
  m_content.reset();
}

// The id is set before onCheck, which opens whatever m_currentId names. The old content is dropped
// at once, or the previous mail's text and goods would stand under the new selection until the
// answer comes. A click on the mail already selected does nothing.
void ZELGuiRecvMailDialog::selectMail(uint32_t mailId) {
  if (mailId == m_currentId) return;
  m_currentId = mailId;
  m_content.reset();
  refreshAll();
  onCheck();
}

// ---- Calls of the mail manager

void ZELGuiRecvMailDialog::UpdateMailList() {
  // This is null if no mail is selected, and then both corrections below are skipped.
  const ZELMailManager* const manager = selectedIn();
  // The selected mail is no longer in the list. Clearing also drops m_content, so the next
  // condition fails for it.
  if (manager && manager->GetMailTitle(m_currentId) == manager->rows().end()) clearSelection();
  // The content was received once and isn't asked for again here, so the goods are removed from
  // the kept copy. The boxes and buttons then follow from it.
  if (manager && m_content && !manager->hasAttachment(m_currentId)) {  // its goods were taken
    m_content->hasGoods = 0;
    m_content->item = {};
    m_content->silver = m_content->gold = 0;
  }
  // The state above is corrected on each call, only the drawing waits. The first call schedules it
  // and later ones find it pending.
  if (!tasks().pending(kRebuildTask)) tasks().after(0, kRebuildTask, [this] { refreshAll(); });
}

void ZELGuiRecvMailDialog::flushPendingListRebuild() {
  // The waiting task would only draw the same again.
  tasks().cancel(kRebuildTask);
  refreshAll();
}

void ZELGuiRecvMailDialog::OnMailContentReceived(const stContentMail* content) {
  // With mail 7 selected, content for mail 5 is dropped as late. With nothing selected (id 0) it
  // is accepted and mail 5 becomes the selected one.
  if (!content || (m_currentId != 0 && content->mailId != m_currentId)) return;  // he has chosen another one
  m_currentId = content->mailId;
  m_content = *content;
  refreshAll();
}

void ZELGuiRecvMailDialog::OnMailRemoved(uint32_t mailId) {
  if (mailId == m_currentId) clearSelection();
  refreshAll();
}

// ---- Drawing

void ZELGuiRecvMailDialog::refreshAll() {
  rebuildList();
  refreshDetail();
  updateActionButtonsEnabled();
}

void ZELGuiRecvMailDialog::rebuildList() {
  // If the held rows ask for a delay, nothing is touched, neither rows nor page numbers.
  // m_heldRows has UpdateMailList as its callback, which schedules the refresh again.
  if (m_heldRows.postponeRefresh()) return;
  const ZELMailManager* const manager = mailMgr();
  const int count = manager ? static_cast<int>(manager->rows().size()) : 0;
  // The last page counted from 0: no mails or 6 mails give 0, 7 give 1, 13 give 2.
  m_lastPage = std::max(count - 1, 0) / kMailsPerPage;
  // Mails may have gone since the last drawing, and the page shown may have gone with them.
  m_page = std::min(m_page, m_lastPage);
  kit::refill(*m_list, [&] {
    // With 8 mails, page 1 covers the indexes 6 and 7. Without a manager the count is 0, so the
    // loop never reaches the manager pointer.
    for (int index = m_page * kMailsPerPage; index < std::min(count, (m_page + 1) * kMailsPerPage); ++index)
      addRow(manager->rows()[index]);
  });
  m_placeholder->setText(count > 0 ? "Chọn 1 thư để xem nội dung" : "Chưa có thư nào");
  m_pageLabel->setText(std::to_string(m_page + 1) + " / " + std::to_string(m_lastPage + 1));
  updatePageButtons();
}

void ZELGuiRecvMailDialog::addRow(const ZELMailManager::stMailTitleRow& title) {
  Panel* const row = Panel::create({kContentWidth, kRowHeight});
  if (title.mailId == m_currentId) row->setFill({90, 70, 10, 200});
  const MailLine line = mailLineOf(title);
  kit::addFittedLabel(*row, line.text, {.size = 15, .color = line.color}, {8, kRowHeight / 2},
                      kContentWidth - 16, {0, 0.5f});
  // The id is captured and not the title, because the manager's rows can change while this row is
  // on screen.
  row->whenClicked([this, id = title.mailId] { selectMail(id); });
  // Each new row must be watched, since rebuildList asks m_heldRows whether rows may be replaced.
  m_heldRows.watch(*row);
  m_list->append(row);
}

void ZELGuiRecvMailDialog::updatePageButtons() {
  m_previous->setEnabled(m_page > 0);
  m_next->setEnabled(m_page < m_lastPage);
}

// The bounds come from the last rebuild, so the arrows can pass -1 or one page too many and end up
// on an existing page. The selection and the detail stay.
void ZELGuiRecvMailDialog::gotoPage(int page) {
  m_page = std::clamp(page, 0, m_lastPage);
  rebuildList();
  m_list->toTop();
}

void ZELGuiRecvMailDialog::refreshDetail() {
  constexpr Color3B kSystemInk{20, 130, 30}, kInk{60, 45, 25};
  // Without content an empty record is drawn, which clears the text and all three boxes in the
  // same way as filling them.
  const stContentMail content = m_content.value_or(stContentMail{});
  m_placeholder->setVisible(!m_content);
  m_detail->setVisible(m_content.has_value());
  m_detail->removeChildren();

  const bool fromSystem = mailMgr() && mailMgr()->IsSystemMail(m_currentId);
  std::string words = content.text.text();
  // Some servers mark players' letters as system mail too: "<Lan>" without a closing tag is their text.
  if (fromSystem && words.find("</") != std::string::npos) words = sanitizeServerText(words);
  Label* const text = Label::create(words, {.size = 14, .color = fromSystem ? kSystemInk : kInk});
  // The width is fixed and the height left open, so the text wraps and its size can be measured
  // below.
  text->setArea({m_detail->size().width, 0});
  text->setAnchor({0, 1});
  // The inner area is at least as high as the view. A text 40 high in a view of 130 gets 130 and
  // so starts at the top, one of 300 gets 300 and can be scrolled.
  const float height = std::max(m_detail->size().height, text->size().height);
  m_detail->setInnerSize({m_detail->size().width, height});
  // The anchor is the upper left corner, so y = height puts the text against the top edge.
  m_detail->inner().add(text, {0, height});

  m_itemBox->showItem(content.item);
  m_silverBox->showMoney(mail::kSilverIcon, content.silver);
  m_goldBox->showMoney(mail::kGoldIcon, content.gold);
  for (mail::GoodsBox* box : {m_itemBox, m_silverBox, m_goldBox}) box->dimIfEmpty();
}

void ZELGuiRecvMailDialog::updateActionButtonsEnabled() {
  const ZELMailManager* const manager = selectedIn();
  const bool selected = manager != nullptr;
  // Once the content is here it decides. Before that only the title can tell whether something is
  // attached.
  const bool goods = selected && (m_content ? m_content->hasGoods != 0 : manager->hasAttachment(m_currentId));
  kit::setUsable(*m_check, selected);
  kit::setUsable(*m_reply, selected);
  kit::setUsable(*m_sendBack, goods);
  kit::setUsable(*m_take, goods);
  // Deleting has to wait for the content, because a title alone could hide attached silver.
  kit::setUsable(*m_delete, selected && m_content && !goods);  // some titles don't count silver
}

// ---- Actions

void ZELGuiRecvMailDialog::onCheck() {
  if (ZELMailManager* const manager = selectedIn()) manager->OpenMail(m_currentId);
}

void ZELGuiRecvMailDialog::onReply() {
  const ZELMailManager* const manager = selectedIn();
  if (!manager) return;
  ZELGuiSendMailDialog* const composer = ZELGameGuiManager::getInstance()->AddSendMailDlg(true);
  // Without a known sender the composer still opens and keeps the recipient it had.
  if (const char* const sender = manager->GetMailFromName(m_currentId); sender && *sender)
    composer->SetSendToName(sender);
}

void ZELGuiRecvMailDialog::onSendBack() {
  const ZELMailManager* const manager = selectedIn();
  // The name is copied into the question at once. The handler below doesn't use it, only the id.
  const char* const sender = manager ? manager->GetMailFromName(m_currentId) : nullptr;
  if (!sender) return;
  ZELGameGuiManager::getInstance()->AddMessageBox(
      "Trả lại thư và vật phẩm cho " + std::string(sender) + "?",
      [id = m_currentId](int button) {
        // The box is answered later, when another mail may be selected or the player gone. So the
        // id is the one from the time of the question, the manager is fetched anew, and the window
        // itself isn't captured. Button 1 sends back, 2 cancels.
        if (ZELMailManager* const manager = button == 1 ? mailMgr() : nullptr) manager->SendBackMail(id);
      },
      "Trả lại|1|Enter|Hủy|2|Esc");
}

void ZELGuiRecvMailDialog::onDelete() {
  if (ZELMailManager* const manager = selectedIn()) manager->DeleteMail(m_currentId);
}

void ZELGuiRecvMailDialog::onRecvItem() {
  if (ZELMailManager* const manager = selectedIn()) manager->RecvMailItem(m_currentId);
}

void ZELGuiRecvMailDialog::onCompose() {
  // An empty name clears only the recipient. Text, item and silver already in the form are kept.
  ZELGameGuiManager::getInstance()->AddSendMailDlg(true)->SetSendToName("");
}
