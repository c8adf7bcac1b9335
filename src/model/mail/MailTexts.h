#pragma once
// How the inbox lists a mail.
#include "engine/base/Geometry.h"
#include "model/mail/ZELMailManager.h"

struct MailLine {
  std::string text;  // sender, a mark for goods, and the days that are left
  engine::Color3B color;
};
MailLine mailLineOf(const ZELMailManager::stMailTitleRow&);
