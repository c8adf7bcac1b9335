#include "model/mail/MailTexts.h"

#include <algorithm>

MailLine mailLineOf(const ZELMailManager::stMailTitleRow& row) {
  constexpr uint32_t kSecondsPerDay = 86400, kMostDays = 7, kWarningDays = 2;
  constexpr engine::Color3B kExpiring{255, 90, 90}, kRead{190, 190, 190}, kUnread{255, 235, 150};
  const uint32_t days = std::clamp(row.remainingSeconds / kSecondsPerDay, 1u, kMostDays);
  const std::string text =
      row.sender + (row.hasAttachment ? " (Có V.phẩm) " : " ") + std::to_string(days) + " ngày";
  if (days <= kWarningDays) return {text, kExpiring};
  return {text, row.isRead() ? kRead : kUnread};
}
