#pragma once
// Why a server refuses or ends a login, as stLoginFailUserCmd says it.
#include <cstdint>
#include <string>

struct Refusal {
  static constexpr uint8_t kWrongPassword = 4, kSessionInUse = 6, kNoCharacters = 13;

  uint8_t code;
  bool retried;      // an automatic reconnect tries again
  const char* text;  // null: the code is shown

  static Refusal of(uint8_t code);
  std::string shown(const char* failed) const;  // `failed`: what stands before a code without a text
};

inline constexpr char kLoggedInElsewhere[] = "Tài khoản của bạn vừa được đăng nhập ở nơi khác.";
