/*
 * Lets the player write a mail with an item and silver, and follows each sent mail until its fate
 * is known. Sending empties the form but keeps a copy in m_sentMails, and a ping tells when the
 * server must have received it. If the window is destroyed, mails without that sign and an
 * unfinished letter move to a singleton, from which a later window refills its form. Item and
 * silver are shown from copies held here, so they are compared with the bag whenever it changes
 * and again before sending.
 */
#include "gui/windows/mail/ZELGuiSendMailDialog.h"

#include "core/Singleton.h"
#include "core/text/Trim.h"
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

// 64 bits wide to be compared with the amount from the money prompt, yet small enough for the
// 32-bit silver field.
constexpr uint64_t kMostSilver = 4294967245;

// Only the lock value 1 rules an item out, other values pass.
bool mayBeAttached(const _Object& item) { return item.location.isInBag() && item.locked != 1; }

void addCaption(Node& panel, const std::string& text, float size, float y) {
  kit::addLabel(panel, text, {.size = size, .color = mail::kCaptionColor}, {kLeft, y}, {0, 0.5f});
}

void addPickerRow(kit::SelectableList& list, const _Object& item) {
  const std::string count = item.count > 1 ? " x" + std::to_string(item.count) : "";
  Panel* const row = list.addRow(plainItemName(item) + count);
  // The icon is centred in a row 36 high and covers x 6 to 34, which is why the list's text starts
  // at 42.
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
const char* refusalOf(const BegunLetter& letter) {
  if (letter.recipient.empty()) return "Tên người nhận không được để trống";
  // Sizes are in bytes, and one byte stays free for the end of the text. In a field of 32 a name
  // of 31 bytes passes and one of 32 is refused.
  if (letter.recipient.size() >= sizeof(SendMailRequest::recipient)) return "Tên người nhận quá dài";
  if (letter.text.size() >= sizeof(SendMailRequest::text)) return "Nội dung thư quá dài";
  if (letter.item.thisId == 0) return nullptr;
  const _Object* const owned = findSame(ownedItems(), letter.item);
  // A stack that has grown or shrunk counts as changed as well: 10 attached and 7 now in the bag
  // means choosing again.
  const bool unchanged = owned && owned->location.isInBag() && owned->count == letter.item.count;
  return unchanged ? nullptr : "Vật phẩm đính kèm đã thay đổi, hãy chọn lại!";
}

// The attached item or silver has left the bag, so the server has taken the mail. Nothing shows that for a
// mail of text alone.
bool hasGoneOut(const SentLetter& mail) {
  return (mail.letter.item.thisId != 0 && !findItem(ownedItems(), mail.letter.item.thisId)) ||
         (mail.letter.silver != 0 && ownSilver() < mail.ownSilver);
}

bool isAnswered(const SentLetter& mail) {
  constexpr int64_t kLatestAnswerMs = 500;  // after the mail is known to have arrived
  // An arrivedMs of 0 means that arrival isn't known yet, so such a mail is never taken as
  // answered, however old it is.
  return mail.arrivedMs && app().clock.steadyMs() - mail.arrivedMs > kLatestAnswerMs;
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
  // The bag can change while the form is open, and the attached item is checked on each such
  // change.
  whenItemsChange(*this, [this] { dropGoneItem(); });
  return true;
}

ZELGuiSendMailDialog::~ZELGuiSendMailDialog() {
  auto& kept = singleton<KeptForNextEntry>();
  // Only mails without a sign of arrival are kept, as they may have been lost with the connection.
  // Their order stays, oldest first.
  std::ranges::copy_if(m_sentMails, std::back_inserter(kept.sentLetters),
                       [](const SentLetter& mail) { return mail.arrivedMs == 0; });
  // m_body is null if the panel was never built, and isEmpty reads it, so it is tested first.
  if (m_body && !isEmpty()) kept.letters.push_back(letter());
}

void ZELGuiSendMailDialog::restoreUnansweredMail() {
  auto& mails = singleton<KeptForNextEntry>().sentLetters;
  // Mails whose item or silver has left the player were delivered after all and must not be
  // offered again.
  std::erase_if(mails, hasGoneOut);
  // Mails come back one per call and only into an empty form. The others wait for the next time it
  // is opened.
  if (!isEmpty() || mails.empty()) return;
  // fill gets a reference into the list, so the entry is removed only afterwards. The message
  // below reads the name from the filled form.
  fill(mails.front().letter);
  mails.pop_front();
  ZELGameGuiManager::tellPlayer("Thư gửi " + m_recipient->text() +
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
  // Has to come before dropGoneItem, which does nothing while the form is hidden.
  setVisible(true);
  dropGoneItem();
  if (m_recipient->text().empty()) m_recipient->beginEditing();
  // Not at once: who opens it may set a recipient, and that one's mail comes first.
  tasks().after(0, "restore", [this] {
    // The order gives the possibly lost mail precedence. Each step acts only on an empty form, so
    // the begun letter stays kept if the first one filled it. The focus is set last, when it is
    // known whether a recipient is there.
    restoreUnansweredMail();
    restoreBegunLetter();
    goOnTyping();
  });
}

void ZELGuiSendMailDialog::restoreBegunLetter() {
  auto& letters = singleton<KeptForNextEntry>().letters;
  if (!isEmpty() || letters.empty()) return;
  // The latest begun letter comes back first. It is taken out of the store so that it can't be
  // restored twice, and its item is checked since the bag may have changed meanwhile.
  fill(letters.back());
  letters.pop_back();
  dropGoneItem();
}

// The form's content stays for the next show. Only the two popups are closed.
void ZELGuiSendMailDialog::hide() {
  setVisible(false);
  closeItemPicker();
  closeMoneyInput();
}

void ZELGuiSendMailDialog::SetSendToName(const char* name) {
  if (!name || m_recipient->text() == name) return;
  // Read before the new name is set. Going from one name to another drops item and silver, so that
  // they don't reach someone they weren't meant for, while the text stays. From an empty recipient
  // to a name everything stays.
  const bool wasForAnother = !m_recipient->text().empty();
  m_recipient->setText(name);
  (*name ? m_body : m_recipient)->beginEditing();
  // For an empty name this is the end too: the recipient is cleared and the attachments are kept.
  if (!*name || !wasForAnother) return;
  clearAttachedItem();
  setSendMoney(0);
}

// While the form is closed, the item may be worn or upgraded and come back.
void ZELGuiSendMailDialog::dropGoneItem() {
  if (m_item.thisId == 0 || !isVisible()) return;
  const _Object* const owned = findSame(ownedItems(), m_item);
  if (owned && owned->location.isInBag()) return;
  clearAttachedItem();
  ZELGameGuiManager::showToast("Vật phẩm đính kèm không còn trong hành trang.");
}

void ZELGuiSendMailDialog::setAttachedItem(const _Object& item) {
  // A copy, so that the item can still be compared with the owned ones after it has changed or
  // left the bag.
  m_item = item;
  m_itemSlot->showItem(m_item);
}

void ZELGuiSendMailDialog::setSendMoney(uint32_t amount) {
  m_silver = amount;
  refreshMoneySlot();
}

void ZELGuiSendMailDialog::refreshMoneySlot() { m_silverSlot->showMoney(mail::kSilverIcon, m_silver); }

void ZELGuiSendMailDialog::onPickItemSlot() {
  // A tap on the slot while the picker is open closes it.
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

  // The offered items are copied and captured by value below. The row numbers thus keep their
  // meaning even if the bag changes while the picker is open.
  std::vector<_Object> offered;
  for (const auto& [id, item] : ownedItems())
    if (mayBeAttached(item)) offered.push_back(item);
  const kit::RowStyle style{.height = 36,
                            .even = {0, 0, 0, 0},
                            .odd = {255, 255, 255, 10},
                            .text = {.size = 13, .color = {220, 220, 220}},
                            .textInset = 42};
  auto* const list =
      panel.add(kit::SelectableList::create({300, 290}, style,
                                            [this, offered](int row) {
                                              // Row 0 is the choice of no item and gives an empty
                                              // record, which clears the slot. The rest are
                                              // shifted by one: row 3 is offered[2].
                                              const _Object item = row ? offered[row - 1] : _Object{};
                                              // Silver in the bag isn't attached as an item but
                                              // leads to the money prompt, and the item chosen
                                              // before stays.
                                              if (kindOfItem(item.baseId) == ItemKind::Silver) {
                                                buildMoneyInput();  // asks how much
                                              } else {
                                                setAttachedItem(item);
                                                goOnTyping();
                                              }
                                              // Comes last because it removes the list whose
                                              // handler is running.
                                              closeItemPicker();
                                            }),
                {10, 45});
  list->setName("itemPicker");
  list->setFill({0, 0, 0, 180});
  list->setBar(true, kit::kGoldBorder);
  // Must be added before the items, as the handler counts on it being row 0.
  list->addRow("— Không gửi vật phẩm —");
  for (const _Object& item : offered) addPickerRow(*list, item);
}

void ZELGuiSendMailDialog::goOnTyping() {
  (m_recipient->text().empty() ? m_recipient : m_body)->beginEditing();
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
  m_moneyInput = kit::showMoneyPrompt(
      {.title = "Vui lòng nhập số lượng Bạc muốn gửi", .amount = m_silver, .unitSize = 13, .style = style},
      [self = WeakPtr<ZELGuiSendMailDialog>(this)](uint64_t amount) {
        // The prompt may outlive the form, so it holds only a weak pointer and does nothing once
        // the form is gone.
        if (!self) return true;
        // Limited before the cast. 5000000000 would otherwise wrap to 705032704, but becomes
        // 4294967245.
        self->setSendMoney(static_cast<uint32_t>(std::min(amount, kMostSilver)));
        self->goOnTyping();
        return true;
      });
}

void ZELGuiSendMailDialog::closeMoneyInput() {
  if (m_moneyInput) m_moneyInput->removeFromParent();
}

bool ZELGuiSendMailDialog::isEmpty() const {
  // The recipient is taken as typed here, whereas letter() trims it. A name of blanks therefore
  // makes the form non-empty but is refused on sending.
  return m_recipient->text().empty() && m_body->text().empty() && m_item.thisId == 0 && m_silver == 0;
}

BegunLetter ZELGuiSendMailDialog::letter() const {
  return {std::string(trimBlanks(m_recipient->text())), m_body->text(), m_item, m_silver};
}

// All checks and the sending itself come before the form is cleared, so a refused or failed mail
// stays there to be corrected or sent again.
void ZELGuiSendMailDialog::onSend() {
  const BegunLetter letter = this->letter();
  if (const char* const refusal = refusalOf(letter)) return ZELGameGuiManager::showToast(refusal);
  if (isServerSilent())
    return ZELGameGuiManager::showToast("Máy chủ chưa trả lời, thư chưa được gửi. Hãy thử lại sau.");
  const SendMailRequest request{.recipient = fixedText<32>(letter.recipient),
                                .text = fixedText<256>(letter.text),
                                .silver = letter.silver,
                                .itemId = letter.item.thisId};
  if (!send(request)) return ZELGameGuiManager::showToast("Chưa kết nối máy chủ!");
  ZELGameGuiManager::showToast("Đã gửi thư");
  // Settled mails are removed before the new one joins, so that it can't be affected by their
  // silver.
  forgetAnsweredMails();
  // The silver owned now is stored as the mark for hasGoneOut: a later amount below it shows that
  // a mail with silver was taken.
  m_sentMails.push_back({letter, ownSilver(), app().clock.steadyMs()});
  // The mail itself brings no direct answer here. The ping's answer shows that the server has
  // received what was sent before it.
  ZELNetPing::getInstance()->pingSoon();
  tasks().every(0, "answer", [this](float) { watchForAnswer(); });
  m_recipient->setText("");
  m_body->setText("");
  clearAttachedItem();
  setSendMoney(0);
}

void ZELGuiSendMailDialog::watchForAnswer() {
  const int64_t reachedMs = ZELNetPing::getInstance()->reachedMs();
  // A mail sent at 1000 counts as arrived once reachedMs is 1000 or more. arrivedMs gets the
  // present time and not reachedMs, since the wait in isAnswered starts from there.
  for (SentLetter& mail : m_sentMails)
    if (mail.arrivedMs == 0 && reachedMs >= mail.sentMs) mail.arrivedMs = app().clock.steadyMs();
  // The task runs only while some mail has no sign of arrival. onSend starts it again.
  if (std::ranges::count(m_sentMails, 0, &SentLetter::arrivedMs) == 0) tasks().cancel("answer");
}

// Drops the mails that were taken or whose waiting time is over. It goes from the oldest on,
// because a paid mail changes what its successors are compared with.
void ZELGuiSendMailDialog::forgetAnsweredMails() {
  for (auto mail = m_sentMails.begin(); mail != m_sentMails.end();) {
    const bool isPaid = hasGoneOut(*mail);
    if (!isPaid && !isAnswered(*mail)) {
      ++mail;
      continue;
    }
    // The inner minimum keeps the unsigned difference from wrapping. Owning 1000 and sending 300
    // leaves 700.
    const uint32_t silverLeft = mail->ownSilver - std::min(mail->ownSilver, mail->letter.silver);
    // erase returns the next mail, so the loop moves on without an increment.
    mail = m_sentMails.erase(mail);
    // If two mails of 300 were both sent at 1000 silver and 700 is left, the first is paid. The
    // second's mark falls to 700, so that this same loss isn't taken as its payment too.
    if (isPaid)  // what it took isn't what the next ones cost
      for (auto next = mail; next != m_sentMails.end(); ++next)
        next->ownSilver = std::min(next->ownSilver, silverLeft);
  }
}

// Item and silver go through their setters, which also redraw the slots. An empty item or an
// amount of 0 clears its slot.
void ZELGuiSendMailDialog::fill(const BegunLetter& letter) {
  m_recipient->setText(letter.recipient);
  m_body->setText(letter.text);
  setAttachedItem(letter.item);
  setSendMoney(letter.silver);
}
