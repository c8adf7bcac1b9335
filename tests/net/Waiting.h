/*
 * Polls about once a millisecond, so a test goes on as soon as its condition holds; nextMessage
 * returns "(silence)" instead of failing, so that the comparison in the test shows what happened.
 */
#pragma once
// Waits for another thread or process.
#include <chrono>
#include <string>
#include <thread>

#include "net/CGameClient.h"

template <class Condition>
bool soon(Condition condition) {  // false: not within 5 s
  for (int i = 0; i < 5000; ++i) {
    if (condition()) return true;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return false;
}

inline std::string nextMessage(CGameClient& client) {
  size_t length = 0;
  const char* message = nullptr;
  if (!soon([&] { return (message = client.GetPackFromServer(length)) != nullptr; })) return "(silence)";
  return {message, length};
}
