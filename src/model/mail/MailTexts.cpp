/*
 * Turns a mail's title row into its inbox line: the words come from the sender, the goods mark and
 * the time left, the color from the time left first and the read state second.
 */
#include "model/mail/MailTexts.h"

#include <algorithm>

namespace {

constexpr uint32_t kSecondsPerHour = 3600, kSecondsPerDay = 24 * kSecondsPerHour, kMostDays = 7;

std::string timeLeft(uint32_t seconds) {
  // Whole days are rounded down and capped: 200000 seconds give "2 ngày", while ten days still
  // show as 7.
  if (seconds >= kSecondsPerDay)
    return std::to_string(std::min(seconds / kSecondsPerDay, kMostDays)) + " ngày";
  return seconds >= kSecondsPerHour ? std::to_string(seconds / kSecondsPerHour) + " giờ" : "dưới 1 giờ";
}

}  // namespace

MailLine mailLineOf(const ZELMailManager::stMailTitleRow& row) {
  constexpr uint32_t kWarningSeconds = 3 * kSecondsPerDay;
  constexpr engine::Color3B kExpiring{255, 90, 90}, kRead{190, 190, 190}, kUnread{255, 235, 150};
  const std::string text =
      row.sender + (row.hasAttachment ? " (Có V.phẩm) " : " ") + timeLeft(row.remainingSeconds);
  // Tested before the read state, so a mail with under 259200 seconds left gets the warning color
  // whether it was read or not.
  if (row.remainingSeconds < kWarningSeconds) return {text, kExpiring};
  return {text, row.isRead() ? kRead : kUnread};
}
