#pragma once
// What logging in needs of the game scene, until that is built: a plain scene that says who entered, answers
// the server, and goes back to the login when the connection is lost or the player wants to.
#include <atomic>
#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "engine/engine.h"

class ZELGameScene : public Scene {
 public:
  static ZELGameScene* createScene(const std::string& characterName);
  bool init(const std::string& characterName);
  void update(float dt) override;
  ~ZELGameScene() override;

  // Keeps a copy of a message that came before the game scene, which handles them all in order.
  static void pushUnhandledPacket(const void* message, size_t length);

  // automatic: the login scene takes the character back into the game by itself.
  void returnToLoginScene(bool automatic);

  // What requests carry as their time stamp; 0 while there is no game scene.
  static uint32_t messageClock();

 private:
  void processPacket(const char* message, size_t length);
  void updateNetworkStatus();

  int64_t m_tickBaseMs = 0;         // the server's first request for the time
  int64_t m_socketDownSinceMs = 0;  // 0: connected
  bool m_lossHandled = false;
  bool m_leaving = false;
};

// The way back into the game after a lost connection. Main thread, but for the flag.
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
  std::deque<int64_t> m_startTimes;  // wall clock
};
