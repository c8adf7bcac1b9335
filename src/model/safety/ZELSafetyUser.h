#pragma once
// Asset protection as the server reports it: the player's numeric code guards risky actions. The feature is
// switched off for players, but the server's reports are still stored. Main thread.
#include <cstdint>
#include <functional>
#include <string>

struct stNullUserCmd;

class ZELSafetyUser {
 public:
  static const std::string kEventSafetyStateChanged;  // emitted at each report

  static ZELSafetyUser* getInstance();

  static bool IsFeatureEnabled() { return false; }
  bool IsSavingBoxLocked() const { return false; }

  bool IsStateSafetyOpen() const { return stateCode == kProtected; }
  bool IsStateTmpClose() const { return stateCode == kUnlocked; }
  bool IsStateClose() const { return stateCode == kNoCode; }
  bool IsSafeDecomposeObject() const { return guards(1); }
  bool IsSafe23Pack() const { return guards(2); }
  bool IsSafeGoldStock() const { return guards(4); }

  // Saved on this device: whether an account has a code, and whether the chest is guarded.
  static bool HasCodeHint(const std::string& account);
  static void SetCodeHint(const std::string& account, bool hasCode);
  static bool IsSavingBoxOption();
  static void SetSavingBoxOption(bool guarded);

  bool ParseSafetyMessage(const stNullUserCmd*, unsigned long length);  // false if it is not a state report
  void SetStateInfo(unsigned char state, unsigned char flags);
  void NotifyStateChanged();
  void Reset();  // the player has left the game

  // Each returns false if nothing was sent.
  bool SendSetSafety(uint32_t code, bool enable);
  bool SendTempUnlock(uint32_t code);
  bool SendDetail(uint32_t code, unsigned char flags);
  bool SendChangePassword(const std::string& oldCode, const std::string& newCode);

  // Runs the action at once, or when the player has typed the code and the server has unlocked.
  void RequestUnlock(const std::string& actionName, const std::function<void()>& action);
  void onUnlockTimeout(int serial);

  uint8_t stateCode = kNoCode;
  uint8_t protectFlags = kAllGuarded;
  uint32_t loginId = 0;  // from the login server
  std::string accountName;

 private:
  enum State : uint8_t { kProtected = 0, kUnlocked = 1, kNoCode = 255 };
  static constexpr uint8_t kAllGuarded = 7;
  bool guards(uint8_t flag) const { return (protectFlags & flag) && IsStateSafetyOpen(); }

  std::function<void()> pendingUnlock;
  uint32_t unlockSerial = 1;  // of the unlock that is awaited
};
