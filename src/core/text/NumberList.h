#pragma once

// Parses a list such as "3,-4" or "1|2|3" and stops at the first non-number. Returns how many numbers were
// read; the rest of `out` is unchanged.
int readNumbers(const char* text, char separator, int* out, int most);
int readNumbers(const char* text, char separator, float* out, int most);
