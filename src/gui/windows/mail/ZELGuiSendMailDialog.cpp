#include "gui/windows/mail/ZELGuiSendMailDialog.h"

#include "core/Singleton.h"
#include "core/text/Trim.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemCell.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Prompts.h"
#include "gui/kit/SelectableList.h"
#include "gui/kit/WindowFrame.h"
#include "model/items/ItemUtil.h"
#include "protocol/Mail.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/SocketHook.h"
#include "scene/connection/ZELNetPing.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using mail::kContentWidth, mail::kLeft;

constexpr uint64_t kMostSilver = 4294967245;

void addCaption(Node& panel, const std::string& text, float size, float y) {
  kit::addLabel(panel, text, {.size = size, .color = mail::kCaptionColor}, {kLeft, y}, {0, 0.5f});
}

void addPickerRow(kit::SelectableList& list, const _Object& item) {
  const std::string count = item.count > 1 ? " x" + std::to_string(item.count) : "";
  Panel* const row = list.addRow(plainItemName(item) + count);
  ItemCell* const icon = row->add(ItemCell::create({28, 28}, {.countSize = 0, .aura = false}), {20, 18});
  icon->setAnchor({0.5f, 0.5f});
  icon->setTouchable(false);
  icon->setItem(&item);
}

uint32_t ownSilver() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player ? player->m_mainUserData.silver : 0;
}

// Null if the mail can go out as it is. A cut name could be another player's.
const char* refusalOf(const std::string& recipient, const std::string& text, const _Object& attached) {
  if (recipient.empty()) return "Tên người nhận không được để trống";
  if (recipient.size() >= sizeof(SendMailRequest::recipient)) return "Tên người nhận quá dài";
  if (text.size() >= sizeof(SendMailRequest::text)) return "Nội dung thư quá dài";
  if (attached.thisId == 0) return nullptr;
  const _Object* const owned = findItem(ownedItems(), attached.thisId);
  const bool unchanged = owned && owned->location.isInBag() && owned->count == attached.count;
  return unchanged ? nullptr : "Vật phẩm đính kèm đã thay đổi, hãy chọn lại!";
}

}  // namespace

ZELGuiSendMailDialog* ZELGameGuiManager::AddSendMailDlg(bool show) {
  auto* const composer = openWindow<ZELGuiSendMailDialog>({WindowParent::RunningScene, zorder::kSubPanel});
  if (show) {
    composer->show();
  } else {
    composer->hide();
  }
  return composer;
}

bool ZELGuiSendMailDialog::init() {
  if (!Layer::init()) return false;
  setName("composer");
  setVisible(false);
  buildPanel();
  whenItemsChange(*this, [this] { dropGoneItem(); });
  return true;
}

ZELGuiSendMailDialog::~ZELGuiSendMailDialog() {
  if (m_lastMail && !m_lastMail->arrivedMs) unanswered() = m_lastMail;
  if (m_body && !isEmpty())
    singleton<KeptForNextEntry>().letters.push_back({m_recipient->text(), m_body->text()});
}

std::optional<ZELGuiSendMailDialog::SentMail>& ZELGuiSendMailDialog::unanswered() {
  static std::optional<SentMail> mail;
  return mail;
}

bool ZELGuiSendMailDialog::hasGoneOut(const SentMail& mail) {
  return (mail.item.thisId != 0 && !findItem(ownedItems(), mail.item.thisId)) ||
         (mail.silver != 0 && ownSilver() < mail.ownSilver);
}

void ZELGuiSendMailDialog::restoreUnansweredMail() {
  if (!isEmpty()) return;
  const std::optional<SentMail> mail = std::exchange(unanswered(), std::nullopt);
  if (!mail || mail->sender != singleton<KeptForNextEntry>().owner || hasGoneOut(*mail)) return;
  fill(*mail);
  ZELGameGuiManager::tellPlayer("Thư gửi " + mail->recipient +
                                " có thể đã mất khi đứt kết nối. Hãy kiểm tra rồi gửi lại nếu cần.");
}

void ZELGuiSendMailDialog::buildPanel() {
  Panel& panel = *mail::addFrame(*this, "Soạn thư", 150, [this] { hide(); });
  addCaption(panel, "Người nhận:", 14, 361);
  m_recipient = kit::addInputField(panel, {kLeft + 110, 342, 338, 38}, "Tên nhân vật",
                                   sizeof(SendMailRequest::recipient) - 1, {.size = 16});
  m_recipient->setName("recipient");

  addCaption(panel, "Đính kèm (chạm để chọn):", 13, 318);
  m_itemSlot = panel.add(mail::GoodsBox::create("Vật phẩm"), {kLeft + 40, 256});
  m_itemSlot->setName("itemSlot");
  m_itemSlot->whenClicked([this] { onPickItemSlot(); });
  m_silverSlot = panel.add(mail::GoodsBox::create("Bạc"), {kLeft + 120, 256});
  m_silverSlot->setName("silverSlot");
  m_silverSlot->whenClicked([this] { onPickMoneySlot(); });

  addCaption(panel, "Nội dung:", 14, 202);
  LayerColor* const background = kit::addFill(panel, {255, 255, 255, 30}, {kLeft, 96, kContentWidth, 90});
  EditBox* const body =
      panel.add(EditBox::create(background->size()), background->position() + kit::centerOf(*background), 2);
  body->setName("body");
  body->setInput(EditBox::Lines);
  body->setPlaceholder("Nội dung thư...", {.color = {160, 160, 160}});
  body->setMaxLength(200);
  kit::setupInputField(*body, background, {});
  m_body = body;
  m_recipient->whenConfirmed([this] { m_body->beginEditing(); });

  Button* const send = mail::addButton(panel, "Gửi", {mail::kPanelSize.width / 2, 56},
                                       kit::oncePerDoubleClick([this] { onSend(); }), {});
  send->setSlices(true);
  send->setSize(send->size() * 0.75f);
  TextStyle title = send->title()->style();
  title.size = 16;
  send->title()->setStyle(title);
}

void ZELGuiSendMailDialog::show() {
  setVisible(true);
  if (m_recipient->text().empty()) m_recipient->beginEditing();
  // Not at once: who opens it may set a recipient, and that one's mail comes first.
  tasks().after(0, "restore", [this] {
    restoreUnansweredMail();
    restoreBegunLetter();
    if (!m_recipient->text().empty()) m_body->beginEditing();
  });
}

void ZELGuiSendMailDialog::restoreBegunLetter() {
  auto& letters = singleton<KeptForNextEntry>().letters;
  if (!isEmpty() || letters.empty()) return;
  m_recipient->setText(letters.back().recipient);
  m_body->setText(letters.back().text);
  letters.pop_back();
}

void ZELGuiSendMailDialog::hide() {
  setVisible(false);
  closeItemPicker();
  closeMoneyInput();
}

void ZELGuiSendMailDialog::SetSendToName(const char* name) {
  if (!name || m_recipient->text() == name) return;
  m_recipient->setText(name);
  (*name ? m_body : m_recipient)->beginEditing();
  if (!*name) return;
  clearAttachedItem();
  setSendMoney(0);
}

void ZELGuiSendMailDialog::dropGoneItem() {
  if (m_item.thisId == 0) return;
  const _Object* const owned = findItem(ownedItems(), m_item.thisId);
  if (owned && owned->location.isInBag()) return;
  clearAttachedItem();
  if (isVisible()) ZELGameGuiManager::showToast("Vật phẩm đính kèm không còn trong hành trang.");
}

void ZELGuiSendMailDialog::setAttachedItem(const _Object& item) {
  m_item = item;
  m_itemSlot->showItem(m_item);
}

void ZELGuiSendMailDialog::setSendMoney(uint32_t amount) {
  m_silver = amount;
  refreshMoneySlot();
}

void ZELGuiSendMailDialog::refreshMoneySlot() { m_silverSlot->showMoney(mail::kSilverIcon, m_silver); }

void ZELGuiSendMailDialog::onPickItemSlot() {
  if (m_itemPicker) return closeItemPicker();
  if (playerItems()) buildItemPicker();
}

void ZELGuiSendMailDialog::buildItemPicker() {
  constexpr Size kSize{320, 380};
  m_itemPicker = add(make<Layer>(), {}, 10);
  kit::addDimmer(*m_itemPicker, 150);
  Panel& panel = *kit::addBox(*m_itemPicker, kSize, kit::screenCenter(), {24, 20, 16, 245});
  panel.setScale(kit::scaleToScreen(mail::kPanelSize, 0.92f));
  kit::addBorder(panel, kit::kGoldBorder);
  kit::addLabel(panel, "Chọn vật phẩm đính kèm", {.size = 15, .color = mail::kCaptionColor},
                {kSize.width / 2, kSize.height - 20});
  kit::addCloseButton(panel, {kSize.width - 20, kSize.height - 20}, [this] { closeItemPicker(); }, {28, 28});

  std::vector<_Object> offered;
  for (const auto& [id, item] : ownedItems())
    if (item.location.isInBag() && item.locked != 1) offered.push_back(item);
  const kit::RowStyle style{.height = 36,
                            .even = {0, 0, 0, 0},
                            .odd = {255, 255, 255, 10},
                            .text = {.size = 13, .color = {220, 220, 220}},
                            .textInset = 42};
  auto* const list = panel.add(kit::SelectableList::create({300, 290}, style,
                                                           [this, offered](int row) {
                                                             const _Object item =
                                                                 row ? offered[row - 1] : _Object{};
                                                             if (kindOfItem(item.baseId) == ItemKind::Silver)
                                                               buildMoneyInput();  // asks how much
                                                             else
                                                               setAttachedItem(item);
                                                             closeItemPicker();
                                                           }),
                               {10, 45});
  list->setName("itemPicker");
  list->setFill({0, 0, 0, 180});
  list->setBar(true, kit::kGoldBorder);
  list->addRow("— Không gửi vật phẩm —");
  for (const _Object& item : offered) addPickerRow(*list, item);
}

void ZELGuiSendMailDialog::closeItemPicker() {
  if (m_itemPicker) m_itemPicker->removeFromParent();
}

void ZELGuiSendMailDialog::onPickMoneySlot() {
  if (m_moneyInput) return closeMoneyInput();
  buildMoneyInput();
}

void ZELGuiSendMailDialog::buildMoneyInput() {
  kit::PopupStyle style = kit::silverPopupStyle("", 0);
  for (kit::ButtonSpec* const button : {&style.confirmButton, &style.cancelButton}) {
    button->picture = "UI/UIcommon/Button_B5_1.png";
    button->pressed = "UI/UIcommon/Button_B5_3.png";
  }
  m_moneyInput =
      kit::showMoneyPrompt({.title = "Vui lòng nhập số lượng Bạc muốn gửi", .unitSize = 13, .style = style},
                           [self = WeakPtr<ZELGuiSendMailDialog>(this)](uint64_t amount) {
                             if (self)
                               self->setSendMoney(static_cast<uint32_t>(std::min(amount, kMostSilver)));
                             return true;
                           });
}

void ZELGuiSendMailDialog::closeMoneyInput() {
  if (m_moneyInput) m_moneyInput->removeFromParent();
}

bool ZELGuiSendMailDialog::isEmpty() const {
  return m_recipient->text().empty() && m_body->text().empty() && m_item.thisId == 0 && m_silver == 0;
}

void ZELGuiSendMailDialog::onSend() {
  if (const char* const refusal = refusalOf(m_recipient->text(), m_body->text(), m_item))
    return ZELGameGuiManager::showToast(refusal);
  if (isServerSilent())
    return ZELGameGuiManager::showToast("Máy chủ chưa trả lời, thư chưa được gửi. Hãy thử lại sau.");
  const SendMailRequest request{.recipient = fixedText<32>(trimBlanks(m_recipient->text())),
                                .text = fixedText<256>(m_body->text()),
                                .silver = m_silver,
                                .itemId = m_item.thisId};
  if (!send(request)) return ZELGameGuiManager::showToast("Chưa kết nối máy chủ!");
  ZELGameGuiManager::showToast("Đã gửi thư");
  const std::string& sender = singleton<KeptForNextEntry>().owner;
  m_lastMail = {sender,   m_recipient->text(), m_body->text(),        m_item,
                m_silver, ownSilver(),         app().clock.steadyMs()};
  ZELNetPing::getInstance()->pingSoon();
  tasks().every(0, "answer", [this](float) { watchForAnswer(); });
  m_recipient->setText("");
  m_body->setText("");
  clearAttachedItem();
  setSendMoney(0);
}

void ZELGuiSendMailDialog::watchForAnswer() {
  if (m_lastMail && ZELNetPing::getInstance()->reachedMs() < m_lastMail->sentMs) return;
  if (m_lastMail) m_lastMail->arrivedMs = app().clock.steadyMs();
  tasks().cancel("answer");
}

void ZELGuiSendMailDialog::takeBackRefusedMail() {
  constexpr int64_t kLatestAnswerMs = 500;  // after the mail is known to have arrived
  const std::optional<SentMail> mail = std::exchange(m_lastMail, std::nullopt);
  if (!mail || (mail->arrivedMs && app().clock.steadyMs() - mail->arrivedMs > kLatestAnswerMs)) return;
  if (isEmpty() && !hasGoneOut(*mail)) fill(*mail);
}

void ZELGuiSendMailDialog::fill(const SentMail& mail) {
  m_recipient->setText(mail.recipient);
  m_body->setText(mail.text);
  setAttachedItem(mail.item);
  setSendMoney(mail.silver);
}
