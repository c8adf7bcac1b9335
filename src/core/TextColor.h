#pragma once
// Colours by name and as "red,green,blue".
#include <cstdint>
#include <string>

int getColorIndex(
    const std::string& name);          // in any case; -1: none. Callers keep the colours in the same order
uint32_t TGetColor(const char* text);  // 0xFFRRGGBB; a single number as it stands
const char* TGetColorStr(uint32_t color);  // lasts until the next call
