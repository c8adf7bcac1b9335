#pragma once
// The property messages that go to the crafting and upgrade windows.
#include "protocol/Crafting.h"

void onGuessingWheel(const stFoundItemPropertyUserCmd&);
void onMakeResult(const stResponsePropertyUserCmd&);
