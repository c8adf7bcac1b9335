#pragma once
// Numbers and separators read one after the other from a setting's text.

// Both skip blanks first. Null or what isn't there: the cursor stands at the first other character.
int ZRT_StringGetInt(const char** cursor, int absent);
int ZRT_StringSkipSymbol(const char** cursor, int symbol);  // 1: it was there and is behind the cursor
