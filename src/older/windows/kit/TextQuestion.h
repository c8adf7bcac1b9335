#pragma once
#include "older/windows/kit/AmountBox.h"
#include "older/world/shell/NoticeRecords.h"

// Shows the server's question for a text or number, and sends what is entered. `length`: as the server
// limits the answer.
void askText(const KUiGetStringParam& asked, int length, AmountBox::Kind kind,
             const std::string& suggested = "");
