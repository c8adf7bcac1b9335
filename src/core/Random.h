#pragma once
// Random numbers. An item is rebuilt from its seed, so the sequence of g_Random is part of the game's data.
#include <cstdint>

void g_RandomSeed(uint32_t seed);  // the initial seed is 42
uint32_t g_GetRandomSeed();
uint32_t g_Random(uint32_t n);  // 0 to n - 1; returns 0 if n is 0

// Lower bound inclusive, upper bound exclusive. The sequence is not reproducible.
uint32_t RandomNum(uint32_t a, uint32_t b);
