#pragma once
// Messages about items, for the player.
#include <string>

std::string coreText(const char* key);  // of the game's texts, converted
void showCoreText(const char* key);     // as a line
void showBox(const std::string& text, const char* titleKey = "");
