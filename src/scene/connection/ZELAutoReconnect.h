#pragma once
#include <atomic>
#include <cstdint>
#include <deque>
#include <string>

// The way back into the game after a lost connection; the login scene makes the attempts. Main thread, but
// for the atomic members.
class ZELAutoReconnect {
 public:
  static ZELAutoReconnect* getInstance();

  void rememberCharacter(const std::string& name);  // who entered the game
  bool canStart() const;
  void start();
  void finish();
  float getRetryDelaySec() const;  // before the next attempt; -1: give up

  // With the last login's account and server, since others may have a character of that name.
  std::string fullNameOf(const std::string& character) const { return character + '\n' + m_login; }

  std::string m_character;
  std::string m_login;                         // the last login's account and server
  std::atomic<bool> m_kickedElsewhere{false};  // the account was logged in elsewhere
  std::atomic<int> m_entryRefusal{-1};         // its code: the server doesn't let the character in; -1: none
  bool m_active = false;
  uint32_t m_attempt = 0;
  std::deque<int64_t> m_startTimes;  // steady clock, oldest first
};
