#pragma once
// What logging in needs of the game scene, until that is built: a plain scene that says who entered, answers
// the server, and goes back to the login when the connection is lost or the player wants to.
#include <atomic>
#include <cstdint>
#include <deque>
#include <optional>
#include <string>

#include "engine/engine.h"

// Main thread.
class ZELGameScene : public Scene {
 public:
  static ZELGameScene* createScene(const std::string& characterName);
  static ZELGameScene* getInstance();  // null outside the game
  ~ZELGameScene() override;
  bool init(const std::string& characterName);
  void update(float dt) override;

  // Keeps a copy of a message that came before the game scene, which handles them first, in order.
  static void pushUnhandledPacket(const void* message, size_t length);
  static void forgetUnhandledPackets();  // a new login begins; they were meant for the former

  void returnToLoginScene(bool automatic);  // automatic: the login scene leads back into the game by itself

  static uint32_t messageClock();  // the time stamp of requests; 0 without a game scene

  // There is no map yet, so nobody owns it and nobody stands on it.
  std::string m_mapCountryNames;
  void UpdateCountryWarFlag() {}

 private:
  void showWelcome(const std::string& characterName);
  void processPacket(const void* message, size_t length);
  void updateNetworkStatus();

  std::optional<int64_t> m_socketDownSinceMs;
  bool m_lossHandled = false;
  bool m_returning = false;
};

// The way back into the game after a lost connection. Main thread, but for the atomic flag.
class ZELAutoReconnect {
 public:
  static ZELAutoReconnect* getInstance();

  void rememberCharacter(const std::string& name);  // who entered the game
  bool canStart() const;
  void start();
  void finish();
  float getRetryDelaySec() const;  // before the next attempt; -1: give up

  std::string m_character;
  std::atomic<bool> m_kickedElsewhere{false};  // the account was logged in elsewhere
  bool m_active = false;
  uint32_t m_attempt = 0;
  std::deque<int64_t> m_startTimes;  // wall time, oldest first
};
