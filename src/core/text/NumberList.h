#pragma once

// Numbers of a text such as "3,-4" or "1|2|3". Reading ends before the first thing that is none; answers how
// many were read. The rest of `out` stays.
int readNumbers(const char* text, char separator, int* out, int most);
int readNumbers(const char* text, char separator, float* out, int most);
