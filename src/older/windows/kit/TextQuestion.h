#pragma once
#include "older/windows/kit/AmountBox.h"
#include "older/world/shell/NoticeRecords.h"

// Shows the server's question for a text or number, and sends what is entered. `length`: as the server
// limits the answer. `box`: its kind, letters and suggested text.
void askText(const KUiGetStringParam& asked, int length, AmountBox::Question box);
