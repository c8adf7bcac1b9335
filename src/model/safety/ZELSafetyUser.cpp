#include "model/safety/ZELSafetyUser.h"

#include "engine/engine.h"
#include "net/CGameClient.h"
#include "net/Message.h"
#include "standin/Gui.h"
#include "standin/Scene.h"

const std::string ZELSafetyUser::kEventSafetyStateChanged = "EVT_SAFETY_STATE_CHANGED";

namespace {

constexpr float kUnlockSeconds = 8;
constexpr char kChestOption[] = "safety_lock_savingbox";

std::string hintKey(const std::string& account) { return "safety_has_code_" + account; }

#pragma pack(push, 1)
struct SafetyReport {  // server → client (48, 2)
  stNullUserCmd head;
  uint8_t state;
  uint8_t flags;
};
struct SetSafety {  // client → server (48, 1)
  stNullUserCmd head;
  uint32_t code;
  uint8_t enable;
};
struct TempUnlock {  // client → server (48, 3)
  stNullUserCmd head;
  uint32_t code;
};
struct SetDetail {  // client → server (48, 4)
  stNullUserCmd head;
  uint32_t code;
  uint8_t flags;
};
struct ChangeCode {  // client → server (48, 5)
  stNullUserCmd head;
  uint32_t loginId;
  FixedText<32> oldCode, newCode;
};
#pragma pack(pop)
static_assert(sizeof(SafetyReport) == 8 && sizeof(SetSafety) == 11 && sizeof(TempUnlock) == 10);
static_assert(sizeof(SetDetail) == 11 && sizeof(ChangeCode) == 74);

template <class Record>
Record request(uint8_t parameter) {
  Record record{};
  record.head = {48, parameter, ZELGameScene::messageClock()};
  return record;
}

}  // namespace

ZELSafetyUser* ZELSafetyUser::getInstance() {
  static ZELSafetyUser state;
  return &state;
}

bool ZELSafetyUser::HasCodeHint(const std::string& account) {
  return !account.empty() && app().store.flag(hintKey(account), false);
}

void ZELSafetyUser::SetCodeHint(const std::string& account, bool hasCode) {
  if (account.empty()) return;
  app().store.setFlag(hintKey(account), hasCode);
  app().store.flush();
}

bool ZELSafetyUser::IsSavingBoxOption() { return app().store.flag(kChestOption, true); }

void ZELSafetyUser::SetSavingBoxOption(bool guarded) {
  app().store.setFlag(kChestOption, guarded);
  app().store.flush();
}

// ---- What the server reports

bool ZELSafetyUser::ParseSafetyMessage(const stNullUserCmd* message, unsigned long length) {
  const auto* report = Message(message, length).as<SafetyReport>();
  if (!report || report->head.parameter != 2) return false;
  SetStateInfo(report->state, report->flags);
  return true;
}

void ZELSafetyUser::SetStateInfo(unsigned char state, unsigned char flags) {
  stateCode = state;
  protectFlags = flags;
  SetCodeHint(accountName, state != kNoCode);
  if (pendingUnlock && state == kUnlocked) {
    const auto action = std::exchange(pendingUnlock, nullptr);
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
  ++unlockSerial;
}

// ---- Requests

void ZELSafetyUser::SendSetSafety(uint32_t code, bool enable) {
  auto record = request<SetSafety>(1);
  record.code = code;
  record.enable = enable;
  GetGameClient()->Send(record);
}

void ZELSafetyUser::SendTempUnlock(uint32_t code) {
  auto record = request<TempUnlock>(3);
  record.code = code;
  GetGameClient()->Send(record);
}

void ZELSafetyUser::SendDetail(uint32_t code, unsigned char flags) {
  auto record = request<SetDetail>(4);
  record.code = code;
  record.flags = flags;
  GetGameClient()->Send(record);
}

void ZELSafetyUser::SendChangePassword(const std::string& oldCode, const std::string& newCode) {
  auto record = request<ChangeCode>(5);
  record.loginId = loginId;
  record.oldCode.set(oldCode);
  record.newCode.set(newCode);
  GetGameClient()->Send(record);
}

// ---- Guarded actions

void ZELSafetyUser::RequestUnlock(const std::string& actionName, const std::function<void()>& action) {
  if (!IsStateSafetyOpen()) {
    if (action) action();
    return;
  }
  if (pendingUnlock) {
    ZELGameGuiManager::getInstance()->showToast("Đang chờ máy chủ trả lời, vui lòng đợi...");
    return;
  }
  ZELGuiNumPad::show("Mã khóa bảo vệ", "Nhập mã để mở khóa " + actionName + " cho tới khi thoát game",
                     [this, action](const std::string& digits) {
                       pendingUnlock = action;
                       const auto serial = static_cast<int>(++unlockSerial);
                       SendTempUnlock(static_cast<uint32_t>(std::strtoul(digits.c_str(), nullptr, 10)));
                       if (Scene* scene = app().scenes.running())
                         scene->run(act::sequence({act::delay(kUnlockSeconds),
                                                   act::call([this, serial] { onUnlockTimeout(serial); })}));
                     });
}

void ZELSafetyUser::onUnlockTimeout(int serial) {
  if (static_cast<uint32_t>(serial) != unlockSerial || !pendingUnlock) return;
  pendingUnlock = nullptr;
  ++unlockSerial;
  ZELGameGuiManager::getInstance()->showToast("Mã không đúng hoặc máy chủ không trả lời.");
}
