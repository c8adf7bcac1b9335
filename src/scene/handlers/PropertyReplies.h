#pragma once
// Command 4, second stage: what the game scene's own parser leaves.
#include <string>
#include <vector>

#include "protocol/Travel.h"
#include "scene/handlers/Handlers.h"

// Open the lists of destinations of the two kinds of teleport scrolls.
void ParsestScrollMapPropertyUserCmd(const stScrollMapPropertyUserCmd&, const Message&);
void ParsestScroll2MapPropertyUserCmd(const stScroll2MapPropertyUserCmd&, const Message&);

// The foreign destinations of the last list of the second kind, for the city-choice window.
extern std::vector<std::string> ZELGuiKingSelectDialog_m_vForeigner;
