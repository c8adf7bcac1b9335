/*
 * Builds two boxes for typed input: one passes a line of text to a callback, the other reads an
 * amount and sends it to the server as a guild donation. Both set up their panel, field and
 * buttons, attach themselves to the game scene and only then start editing. In each, the field's
 * confirm event and the confirm button run the same code, as do its cancel event and the cancel
 * button. The `ZELGameGuiManager` functions at the end only pass their arguments on to these
 * boxes.
 */
#include "gui/popups/ZELGuiInputBox.h"

#include "core/text/Trim.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/BoxRim.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "model/social/SocialRules.h"
#include "protocol/GuildDonation.h"
#include "protocol/Send.h"

namespace {

constexpr Size kPanelSize{440, 190};
constexpr Rect kFieldRect{30, 82, 380, 34};
constexpr Color3B kPromptColor{255, 230, 160};
// "999.999.999" has 11 characters, so 13 leaves room for two more.
constexpr int kOlderFormMaxLength = 16, kLongestAmount = 13;  // "999.999.999", and more

void addButton(Node& panel, const std::string& title, Vec2 at, Color3B color, std::function<void()> onClick) {
  kit::addButton(panel,
                 {.picture = "UI/UIcommon/Frame_C07_04.png",
                  .size = {140, 40},
                  .title = title,
                  .style = {.size = 16, .color = color}},
                 at, std::move(onClick));
}

void addToGameScene(Node* box) {
  if (Node* scene = ZELGameGuiManager::gameScene()) scene->addChild(box, zorder::forBox(*scene));
}

}  // namespace

ZELGuiInputBox* ZELGuiInputBox::show(const std::string& prompt, Callback callback, int maxLength) {
  auto* const box = make<ZELGuiInputBox>();
  box->initWith(prompt, std::move(callback), maxLength);
  return box;
}

void ZELGuiInputBox::initWith(const std::string& prompt, Callback callback, int maxLength) {
  m_callback = std::move(callback);
  m_maxLength = maxLength;
  setName("inputBox");
  kit::addDimmer(*this, 150, {}, 0);
  Panel& panel = *kit::addBox(*this, kPanelSize, kit::screenCenter(), kit::kBoxColor, 1);
  panel.setScale(1.2f);
  kit::addBoxRim(panel);
  kit::addTextArea(panel, prompt, {.size = 15, .color = kPromptColor}, {220, 148}, {410, 56}, Align::Center,
                   Align::Start);
  m_textField = kit::addInputField(panel, kFieldRect, "Chạm để nhập...", maxLength);
  m_textField->whenConfirmed([this] { confirm(); });
  m_textField->whenCancelled([this] { closeSelf(); });
  constexpr Color3B kButtonColor{235, 225, 195};
  addButton(panel, "Xác nhận", {142, 32}, kButtonColor, [this] { confirm(); });
  addButton(panel, "Hủy", {298, 32}, kButtonColor, [this] { closeSelf(); });
  addToGameScene(this);
  // This comes after attaching, so in the game the field is already part of the scene when typing
  // begins.
  m_textField->beginEditing();
}

// Trims first, so that blanks at the ends don't count towards the limit. A text that is too long
// puts the player back into the field with the box still open. Without a callback or a positive
// limit there is no check.
void ZELGuiInputBox::confirm() {
  const std::string text(trimBlanks(m_textField->text()));
  if (m_callback && m_maxLength > 0 && !ZELGameGuiManager::checkTextLength(text, m_maxLength))
    return m_textField->beginEditing();
  // The box goes first, so a callback that opens another box finds this one already detached.
  // `m_callback` is still read afterwards, so the box has to outlive its removal until this method
  // ends. A blank entry closes the box too.
  closeSelf();
  if (!text.empty() && m_callback) m_callback(text);
}

ZELGuiMoneyInputBox* ZELGuiMoneyInputBox::create(const std::string& prompt, int requestId, void* userData) {
  auto* const box = make<ZELGuiMoneyInputBox>();
  box->initWithData(prompt, requestId, userData);
  return box;
}

void ZELGuiMoneyInputBox::initWithData(const std::string& prompt, int requestId, void* userData) {
  m_requestId = requestId;
  m_userData = userData;
  setName("moneyInputBox");
  addChild(LayerColor::create({0, 0, 0, 150}), -1);
  Panel& panel = *kit::addBox(*this, kPanelSize, kit::screenCenter());
  kit::addBoxRim(panel);
  kit::addTextArea(panel, prompt, {.size = 15, .color = kPromptColor, .font = kit::kPlainFont}, {220, 150},
                   {410, 60}, Align::Start, Align::Start);
  TextField* const field =
      kit::addInputField(panel, kFieldRect, "0", kLongestAmount, {.size = 18, .font = kit::kPlainFont});
  // Captured by value, because the field and the button each keep this handler after the method
  // has returned. Without an amount the box stays open for a correction; an amount of 0 closes it,
  // though `onConfirm` sends nothing for it.
  const auto confirm = [this, field] {
    const std::optional<uint32_t> amount = donationAmount(field->text());
    if (!amount) return ZELGameGuiManager::showToast("Số bạc quá lớn!");
    onConfirm(*amount);
    close(this);
  };
  field->whenConfirmed(confirm);
  field->whenCancelled([this] { close(this); });

  // Covers exactly the rectangle of the field, so that a click there opens the number pad.
  Panel* const touchArea =
      panel.add(Panel::create({kFieldRect.width, kFieldRect.height}), {kFieldRect.x, kFieldRect.y}, 3);
  touchArea->setName("amount");
  touchArea->whenClicked([field] {
    field->endEditing();  // the number pad takes the keyboard
    // The pad starts from plain digits: the text is replaced by the number read from it, or by 0
    // if `donationAmount` gives none. An empty field stays empty.
    if (!field->text().empty()) field->enterText(std::to_string(donationAmount(field->text()).value_or(0)));
    ZELGuiNumPad* const pad = ZELGuiNumPad::showForField(*field, "Nhập số tiền", "");
    // The pad may close after the field is gone, so its handler holds the field weakly and checks
    // it before use.
    if (pad)
      pad->whenClosed([kept = WeakPtr<TextField>(field)] {
        if (kept) kept->beginEditing();  // so that Return confirms
      });
  });

  addButton(panel, "Xác nhận", {144, 30}, kWhite, confirm);
  addButton(panel, "Hủy", {296, 30}, kWhite, [this] { close(this); });
  addToGameScene(this);
  field->beginEditing();
}

// Doesn't close the box; the confirm handler does that after this returns.
void ZELGuiMoneyInputBox::onConfirm(uint32_t amount) {
  if (amount > 0 && m_requestId == kGuildDonation) send(GuildDonation{.amount = amount});
}

void ZELGuiMoneyInputBox::close(ZELGuiMoneyInputBox* box) {
  if (box) box->removeFromParent();
}

ZELGuiInputBox* ZELGameGuiManager::AddInputBox(const std::string& prompt, ZELGuiInputBox::Callback onConfirm,
                                               int maxLength) {
  return ZELGuiInputBox::show(prompt, std::move(onConfirm), maxLength);
}

// The number and the pointer are ignored. With a null callback, confirming skips the length check
// and just closes the box, so the limit only reaches the input field.
ZELGuiInputBox* ZELGameGuiManager::AddInputBox(const std::string& prompt, int, void*) {
  return ZELGuiInputBox::show(prompt, nullptr, kOlderFormMaxLength);
}

ZELGuiMoneyInputBox* ZELGameGuiManager::AddMoneyInputBox(const std::string& prompt, int requestId,
                                                         void* parameter) {
  return ZELGuiMoneyInputBox::create(prompt, requestId, parameter);
}
