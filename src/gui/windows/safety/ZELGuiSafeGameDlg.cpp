/*
 * Lets the player set, lift, change and cancel a protection code and choose what it covers. The
 * action buttons lead through a confirmation or number pads to a Send call on ZELSafetyUser. When
 * the safety state changes, an event runs refreshState, which redraws the text, buttons and boxes
 * from that object. Three states matter: closed means no code is set, open means protected, and
 * temporarily closed means unlocked for this session.
 */
#include "gui/windows/safety/ZELGuiSafeGameDlg.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/LabeledCheckBox.h"
#include "gui/kit/Usable.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "model/safety/ZELSafetyUser.h"

namespace {

// Only the minimum goes to the number pads in askNewCode; the maximum appears in the hint of
// onOpenSafety. Eight digits reach 99999999 at most, well within uint32_t.
constexpr int kMinDigits = 4, kMaxDigits = 8;
constexpr Color3B kHeadingColor{255, 230, 160};

ZELSafetyUser& safety() { return *ZELSafetyUser::getInstance(); }
void toast(const std::string& text) { ZELGameGuiManager::showToast(text); }
uint32_t numberOf(const std::string& digits) {
  // Base 10 is given so that a leading zero does not switch to octal: "0123" becomes 123, not 83.
  return static_cast<uint32_t>(std::strtoul(digits.c_str(), nullptr, 10));
}

struct Prompt {
  std::string title, hint;
};

// Asks for a new code twice, and passes it on if both entries agree.
void askNewCode(const Prompt& first, const Prompt& second, const std::string& mismatch,
                const ZELGuiNumPad::Done& onCode) {
  // Both callbacks may run after this function has returned, so they copy the prompts, the first
  // code and onCode; captured references could dangle.
  const auto askAgain = [=](const std::string& code) {
    const auto compare = [=](const std::string& repeated) {
      if (repeated != code) return toast(mismatch);
      onCode(code);
    };
    ZELGuiNumPad::show(second.title, second.hint, compare, kMinDigits);
  };
  ZELGuiNumPad::show(first.title, first.hint, askAgain, kMinDigits);
}

CheckBox* addOption(Node& panel, const std::string& text, float y) {
  CheckBox* const box = kit::LabeledCheckBox::add(panel, {32, y}, text, panel.size().width - 32,
                                                  {.size = 14, .color = {220, 220, 220}});
  box->setName("box:" + text);
  return box;
}

}  // namespace

// Works as a toggle, so null can mean that the feature is off or that an open window has just been
// closed.
ZELGuiSafeGameDlg* ZELGameGuiManager::AddSafeGame() {
  if (!ZELSafetyUser::IsFeatureEnabled()) return nullptr;
  if (!window<ZELGuiSafeGameDlg>()) return replaceWindow<ZELGuiSafeGameDlg>();
  removeWindow<ZELGuiSafeGameDlg>();
  return nullptr;
}

bool ZELGuiSafeGameDlg::init() {
  if (!ZELGuiDialog::init()) return false;
  Panel& panel = *add(Panel::create({440, 380}), kit::screenCenter());
  panel.setAnchor({0.5f, 0.5f});
  // Positions below are in the unscaled 440 by 380 space; on screen the panel takes 528 by 456.
  panel.setScale(1.2f);
  panel.setFill({24, 20, 16, 245});
  setLayout(&panel);
  kit::addBorder(panel, kit::kGoldBorder);
  kit::addLabel(panel, "Bảo vệ tài sản", {.size = 19, .color = kHeadingColor}, {220, 356});
  Button* const closeButton = kit::addButton(
      panel, {.picture = "UI/UIcommon/Close_1 .png", .name = "close"}, {420, 360}, [this] { close(); }, 20);
  closeButton->setScale(0.8f);
  closeButton->setPressZoom(0.1f);
  m_statusText = kit::addTextArea(panel, "", {.size = 15}, {220, 318}, {400, 40});

  const auto addAction = [&](const char* title, Vec2 at, void (ZELGuiSafeGameDlg::*handler)()) {
    const kit::ButtonSpec spec{.picture = "UI/UIcommon/Frame_C07_04.png",
                               .size = {196, 40},
                               .title = title,
                               .style = {.size = 15, .color = {235, 225, 195}}};
    return kit::addButton(panel, spec, at, [this, handler] { (this->*handler)(); });
  };
  m_enableButton = addAction("Bật bảo vệ", {116, 272}, &ZELGuiSafeGameDlg::onOpenSafety);
  m_tempUnlockButton = addAction("Tạm mở khóa", {324, 272}, &ZELGuiSafeGameDlg::onTempUnlock);
  m_changeCodeButton = addAction("Đổi mã", {116, 226}, &ZELGuiSafeGameDlg::onChangeCode);
  m_cancelButton = addAction("Hủy bảo vệ", {324, 226}, &ZELGuiSafeGameDlg::onCancelSafety);
  addAction("Lưu mục bảo vệ", {220, 34}, &ZELGuiSafeGameDlg::onSaveDetail);

  kit::addLabel(panel, "Những việc cần nhập mã:", {.size = 15, .color = kHeadingColor}, {28, 188}, {0, 0.5f});
  // The order fixes the flag bits: refreshState and onSaveDetail both go by the index, so a new
  // order here would swap what is protected.
  m_actionBoxes = {addOption(panel, "Tháo / phân rã trang bị", 162),
                   addOption(panel, "Lấy đồ từ túi thứ 3", 134),
                   addOption(panel, "Mua cổ phiếu bằng vàng", 106)};
  m_savingBoxBox = addOption(panel, "Mở rương (kho gửi đồ)", 78);
  // Unlike the three boxes above, this one goes to SetSavingBoxOption as soon as it changes,
  // without a code or the save button.
  m_savingBoxBox->whenChanged(ZELSafetyUser::SetSavingBoxOption);

  whenEvent(ZELSafetyUser::kEventSafetyStateChanged, [this] { refreshState(); });
  // The event only reports later changes, so the first state is read here, once all widgets exist.
  refreshState();
  return true;
}

void ZELGuiSafeGameDlg::refreshState() {
  const ZELSafetyUser& state = safety();
  // A code also exists during a temporary unlock, so changing and cancelling stay possible then,
  // while another unlock does not.
  const bool isProtected = state.IsStateSafetyOpen(), hasCode = isProtected || state.IsStateTmpClose();
  if (isProtected) {
    m_statusText->setText("Tài sản của bạn đang được bảo vệ!");
    m_statusText->setColor({150, 235, 150});
  } else if (hasCode) {
    m_statusText->setText("Đã tạm mở khóa cho phiên này — đăng nhập lại sẽ khóa lại.");
    m_statusText->setColor({255, 200, 120});
  } else {
    m_statusText->setText("Chưa đặt mã bảo vệ. Hãy bấm \"Bật bảo vệ\" để đặt mã.");
    m_statusText->setColor({210, 205, 195});
  }
  kit::setUsable(*m_enableButton, state.IsStateClose());
  kit::setUsable(*m_tempUnlockButton, isProtected);
  kit::setUsable(*m_changeCodeButton, hasCode);
  kit::setUsable(*m_cancelButton, hasCode);
  // Ticks that were set but not yet saved are overwritten here by the stored state.
  m_actionBoxes[0]->setChecked(state.IsSafeDecomposeObject());
  m_actionBoxes[1]->setChecked(state.IsSafe23Pack());
  m_actionBoxes[2]->setChecked(state.IsSafeGoldStock());
  m_savingBoxBox->setChecked(ZELSafetyUser::IsSavingBoxOption());
  // This option can be changed only while protection is not active.
  kit::setUsable(*m_savingBoxBox, !isProtected);
}

void ZELGuiSafeGameDlg::onOpenSafety() {
  if (safety().IsStateTmpClose()) return toast("Hiện chưa được bảo vệ, cần đăng nhập lại để kích hoạt!");
  if (!safety().IsStateClose()) return;
  // Neither this nor the pad callbacks capture the window; they reach the shared ZELSafetyUser
  // through safety(), so they do not depend on the window still being open.
  askToConfirm("Xác nhận bật bảo vệ mật khẩu?", [] {
    const std::string hint =
        textf("Gõ %d-%d chữ số. Ghi nhớ kỹ: mã do máy chủ giữ, quên thì phải nhờ điều hành viên.", kMinDigits,
              kMaxDigits);
    askNewCode({"Đặt mã khóa bảo vệ", hint}, {"Nhập lại mã", "Gõ lại đúng mã vừa đặt để xác nhận."},
               "Hai lần nhập không khớp, chưa bật bảo vệ.", [](const std::string& code) {
                 if (safety().SendSetSafety(numberOf(code), true))
                   toast("Đã gửi yêu cầu bật bảo vệ lên máy chủ.");
               });
  });
}

void ZELGuiSafeGameDlg::onTempUnlock() {
  if (!safety().IsStateSafetyOpen()) return;
  ZELGuiNumPad::show("Tạm mở khóa", "Nhập mã bảo vệ. Mở khóa cho tới khi thoát game / đăng xuất.",
                     [](const std::string& code) { safety().SendTempUnlock(numberOf(code)); });
}

void ZELGuiSafeGameDlg::onChangeCode() {
  static constexpr char kTitle[] = "Đổi mã bảo vệ";
  if (safety().IsStateClose()) return;
  // The current code is not judged here. It is copied along through two more pads and handed over
  // with the new one.
  ZELGuiNumPad::show(kTitle, "Bước 1/3: nhập mã hiện tại.", [](const std::string& current) {
    askNewCode({kTitle, "Bước 2/3: nhập mã mới."}, {kTitle, "Bước 3/3: nhập lại mã mới."},
               "Hai lần nhập mã mới không khớp, chưa đổi.", [current](const std::string& code) {
                 if (safety().SendChangePassword(current, code)) toast("Đã gửi yêu cầu đổi mã lên máy chủ.");
               });
  });
}

void ZELGuiSafeGameDlg::onCancelSafety() {
  if (safety().IsStateClose()) return;
  askToConfirm("Hủy bảo vệ tài sản? Rương và các thao tác khác sẽ không hỏi mã nữa.", [] {
    ZELGuiNumPad::show("Hủy bảo vệ", "Nhập mã bảo vệ hiện tại để xác nhận hủy.", [](const std::string& code) {
      // Setting and cancelling share one request; false asks for cancelling.
      if (safety().SendSetSafety(numberOf(code), false)) toast("Đã gửi yêu cầu hủy bảo vệ lên máy chủ.");
    });
  });
}

void ZELGuiSafeGameDlg::onSaveDetail() {
  if (safety().IsStateClose()) return toast("Chưa đặt mã bảo vệ.");
  uint8_t flags = 0;
  // With the first and third boxes ticked this gives 1 | 4 = 5. The flags are fixed before the pad
  // opens, so later ticks are not sent.
  for (size_t i = 0; i < m_actionBoxes.size(); ++i) flags |= m_actionBoxes[i]->isChecked() << i;
  ZELGuiNumPad::show("Lưu mục bảo vệ", "Nhập mã bảo vệ để lưu thay đổi.", [flags](const std::string& code) {
    if (safety().SendDetail(numberOf(code), flags)) toast("Đã gửi thiết lập lên máy chủ.");
  });
}
