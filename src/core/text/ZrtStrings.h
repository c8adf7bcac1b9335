#pragma once
// Reads numbers and separators one by one from a setting's value.

// Both skip spaces first. If the expected token is missing, the cursor stops at the first non-space
// character.
int ZRT_StringGetInt(const char** cursor, int absent);
int ZRT_StringSkipSymbol(const char** cursor, int symbol);  // returns 1 if the symbol was found and skipped
// The index-th group, from 1, of `width` digits of a number written with nine digits; without such a group
// the number itself.
int ZRT_StringGetValue(int width, int value, int index);
