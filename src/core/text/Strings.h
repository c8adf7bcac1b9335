#pragma once
// String functions of the older runtime: NUL-terminated bytes in any code page. Case conversion affects ASCII
// letters only. A null pointer is treated as an empty string.
#include <cstddef>
#include <cstdint>

#include "core/text/Format.h"
#include "core/text/TextBuffer.h"

size_t g_StrLen(const char* text);
const char* g_StrEnd(const char* text);  // points to its NUL
char* g_StrEnd(char* text);

void g_StrCpy(TextBuffer out, const char* text);  // at most 1,023 bytes
void g_StrCat(TextBuffer out, const char* text);
// These write n bytes, padded with NUL. A text of n bytes or more is not terminated.
void g_StrCpyLen(TextBuffer out, const char* text, size_t n);
void g_StrCatLen(TextBuffer out, const char* text, size_t n);

bool g_StrCmp(const char* a, const char* b);               // true: equal
bool g_StrCmpLen(const char* a, const char* b, size_t n);  // true: equal over their common length
char* g_StrUpper(char* text);
char* g_StrLower(char* text);
void g_StrRep(TextBuffer text, const char* find, const char* replacement);  // the first occurrence

// Splits at a separator and returns the length of `a`. Mode 0: each part from a separator to the next end
// mark goes to `b`, the rest to `a`. Mode 1: `a` gets the text before the first separator. Mode 2: as 1, and
// `b` gets the text after it. Other modes: everything goes to `a`.
size_t g_ExtractChar(const char* text, char separator, char endMark, TextBuffer a, TextBuffer b, int mode);

uint32_t g_Atoui(const char* text);  // every byte after leading blanks counts as a digit
int g_Round2Int(double x);           // half away from zero
inline float g_Int2Round(int n) { return static_cast<float>(n); }

int GetBig5Count(const char* text);  // counts byte pairs that could be a Big5 character
uint32_t _ccHash(const char* text);  // case-insensitive
