#pragma once
// Colours by name and as "red,green,blue".
#include <cstdint>
#include <string>

// A name in any letter case; -1: none. Callers keep the colours in the same order.
int getColorIndex(const std::string& name);
uint32_t TGetColor(const char* text);      // 0xFFRRGGBB; a single number as it stands
const char* TGetColorStr(uint32_t color);  // lasts until the next call
