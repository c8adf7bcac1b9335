#pragma once
// Colors by name and as "red,green,blue".
#include <cstdint>
#include <string>

// Case-insensitive; returns -1 for an unknown name. Callers keep their colors in the same order.
int getColorIndex(const std::string& name);

// Nothing calls these.
uint32_t TGetColor(const char* text);      // 0xFFRRGGBB; a single number is returned unchanged
uint32_t GetColor(const char* text);       // the same, but black for a single number
const char* TGetColorStr(uint32_t color);  // valid until the next call
