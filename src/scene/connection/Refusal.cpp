/*
 * Looks up a refusal code in a fixed table, which tells whether an automatic reconnect goes on and
 * what the player reads.
 */
#include "scene/connection/Refusal.h"

#include <algorithm>
#include <iterator>

#include "engine/engine.h"

Refusal Refusal::of(uint8_t code) {
  static constexpr Refusal kRefusals[] = {
      {0, true, nullptr},
      {1, false, "Phiên bản Client không đúng!"},
      {3, true, nullptr},
      {kWrongPassword, false, "Sai tài khoản hoặc mật khẩu!"},
      {kSessionInUse, true, "Tài khoản đang được sử dụng!"},
      {8, true, "Máy chủ đang khởi động, vui lòng thử lại sau ít phút!"},
      {9, true, "Máy chủ đã đầy, vui lòng thử lại sau!"},
      {kNoCharacters, false, "Sai tài khoản hoặc mật khẩu!"},
      {15, true, nullptr},
  };
  const auto* const found =
      std::ranges::find_if(kRefusals, [&](const Refusal& refusal) { return refusal.code == code; });
  // A code that isn't listed, such as 2, is not retried and has no text, so `shown` puts its
  // number after `failed`.
  return found == std::end(kRefusals) ? Refusal{code, false, nullptr} : *found;
}

std::string Refusal::shown(const char* failed) const {
  return text ? text : engine::textf("%s Mã lỗi: %u", failed, code);
}
