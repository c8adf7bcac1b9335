/*
 * Stores the state that the server reports and holds back one guarded action until a report says
 * unlocked. RequestUnlock runs the action at once unless the state is kProtected; otherwise it
 * asks for the code, parks the action in pendingUnlock, sends the code and starts a timer.
 * SetStateInfo, which ParseSafetyMessage calls, runs the parked action, while the timeout and
 * Reset drop it. unlockSerial ties a timer to the request that started it.
 */
#include "model/safety/ZELSafetyUser.h"

#include "core/Singleton.h"
#include "engine/engine.h"
#include "model/ModelHooks.h"
#include "protocol/Safety.h"
#include "protocol/Send.h"

const std::string ZELSafetyUser::kEventSafetyStateChanged = "EVT_SAFETY_STATE_CHANGED";

namespace {

constexpr float kUnlockSeconds = 8;
constexpr char kChestOption[] = "safety_lock_savingbox";

// The account is part of the key, so accounts that share a device keep separate hints.
std::string hintKey(const std::string& account) { return "safety_has_code_" + account; }

}  // namespace

ZELSafetyUser* ZELSafetyUser::getInstance() { return &singleton<ZELSafetyUser>(); }

bool ZELSafetyUser::HasCodeHint(const std::string& account) {
  return !account.empty() && app().store.flag(hintKey(account), false);
}

void ZELSafetyUser::SetCodeHint(const std::string& account, bool hasCode) {
  if (account.empty()) return;
  app().store.setFlag(hintKey(account), hasCode);
  app().store.flush();
}

// Without a saved choice the chest counts as guarded, whereas a missing code hint counts as no
// code.
bool ZELSafetyUser::IsSavingBoxOption() { return app().store.flag(kChestOption, true); }

void ZELSafetyUser::SetSavingBoxOption(bool guarded) {
  app().store.setFlag(kChestOption, guarded);
  app().store.flush();
}

// ---- What the server reports

bool ZELSafetyUser::ParseSafetyMessage(const stNullUserCmd* message, unsigned long length) {
  const auto* report = Message(message, length).as<SafetyReport>();
  if (!report || report->head.parameter != SafetyReport::kId.parameter) return false;
  SetStateInfo(report->state, report->flags);
  return true;
}

void ZELSafetyUser::SetStateInfo(unsigned char state, unsigned char flags) {
  stateCode = state;
  protectFlags = flags;
  // States 0 and 1 both mean that a code exists; 255 alone clears the hint.
  SetCodeHint(accountName, state != kNoCode);
  if (pendingUnlock && state == kUnlocked) {
    // Emptied before the call, so the action runs once and may itself start a new request.
    const auto action = std::exchange(pendingUnlock, nullptr);
    // Makes the timer of this request stale: it carries 2, say, and now finds 3.
    ++unlockSerial;
    action();
  }
  NotifyStateChanged();
}

void ZELSafetyUser::NotifyStateChanged() { app().events.emit(kEventSafetyStateChanged); }

void ZELSafetyUser::Reset() {
  pendingUnlock = nullptr;
  stateCode = kNoCode;
  protectFlags = kAllGuarded;
  // Without this, a timer from before the reset could cancel a later request.
  ++unlockSerial;
}

// ---- Requests

bool ZELSafetyUser::SendSetSafety(uint32_t code, bool enable) {
  return send(SetSafety{.code = code, .enable = enable});
}

bool ZELSafetyUser::SendTempUnlock(uint32_t code) { return send(TempUnlock{.code = code}); }

bool ZELSafetyUser::SendDetail(uint32_t code, unsigned char flags) {
  return send(SetSafetyDetail{.code = code, .flags = flags});
}

bool ZELSafetyUser::SendChangePassword(const std::string& oldCode, const std::string& newCode) {
  return send(ChangeSafetyCode{
      .loginId = loginId, .oldCode = fixedText<32>(oldCode), .newCode = fixedText<32>(newCode)});
}

// ---- Guarded actions

void ZELSafetyUser::RequestUnlock(const std::string& actionName, const std::function<void()>& action) {
  // Both kUnlocked and kNoCode take this path.
  if (!IsStateSafetyOpen()) {
    if (action) action();
    return;
  }
  // One action can wait at a time; a second request is turned away, not queued.
  if (pendingUnlock) {
    modelHooks().showToast("Đang chờ máy chủ trả lời, vui lòng đợi...");
    return;
  }
  modelHooks().askForCode("Mã khóa bảo vệ", "Nhập mã để mở khóa " + actionName + " cho tới khi thoát game",
                          [this, action](const std::string& digits) {
                            pendingUnlock = action;
                            // The first request gets 2, since the counter starts at 1.
                            const auto serial = static_cast<int>(++unlockSerial);
                            // Leading zeros are lost in the number: "0123" is sent as 123.
                            SendTempUnlock(static_cast<uint32_t>(std::strtoul(digits.c_str(), nullptr, 10)));
                            if (Scene* scene = app().scenes.running())
                              scene->run(act::sequence({act::delay(kUnlockSeconds), act::call([this, serial] {
                                                          onUnlockTimeout(serial);
                                                        })}));
                          });
}

void ZELSafetyUser::onUnlockTimeout(int serial) {
  if (static_cast<uint32_t>(serial) != unlockSerial || !pendingUnlock) return;
  pendingUnlock = nullptr;
  ++unlockSerial;
  modelHooks().showToast("Mã không đúng hoặc máy chủ không trả lời.");
}
