#pragma once
// Random numbers. An item is rebuilt from its seed, so the sequence of g_Random is part of the game's data.
#include <cstdint>

void g_RandomSeed(uint32_t seed);  // 42 at first
uint32_t g_GetRandomSeed();
uint32_t g_Random(uint32_t n);  // 0 to n - 1; 0 for 0

// From the lower bound up to before the upper, of no known sequence.
uint32_t RandomNum(uint32_t a, uint32_t b);
