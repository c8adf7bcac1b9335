#pragma once
// Texts of the older runtime: bytes up to a NUL, of any code page. Only ASCII letters have a case. A null
// text reads as an empty one.
#include <cstddef>
#include <cstdint>

#include "core/text/Format.h"
#include "core/text/TextBuffer.h"

size_t g_StrLen(const char* text);
const char* g_StrEnd(const char* text);  // its NUL
char* g_StrEnd(char* text);

void g_StrCpy(TextBuffer out, const char* text);  // at most 1,023 bytes
void g_StrCat(TextBuffer out, const char* text);
// These write n bytes, filled up with NUL; a text of n bytes or more gets none behind it.
void g_StrCpyLen(TextBuffer out, const char* text, size_t n);
void g_StrCatLen(TextBuffer out, const char* text, size_t n);

bool g_StrCmp(const char* a, const char* b);               // true: equal
bool g_StrCmpLen(const char* a, const char* b, size_t n);  // true: equal as far as both go
char* g_StrUpper(char* text);
char* g_StrLower(char* text);
void g_StrRep(TextBuffer text, const char* find, const char* replacement);  // the first occurrence

// Splits at a separator; answers the length of `a`. Mode 0: every part from a separator to the next end mark
// goes to `b`, the rest to `a`. 1: `a` ends before the first separator. 2: and `b` gets what follows it.
// Others: all to `a`.
size_t g_ExtractChar(const char* text, char separator, char endMark, TextBuffer a, TextBuffer b, int mode);

uint32_t g_Atoui(const char* text);  // every byte after leading blanks counts as a digit
int g_Round2Int(double x);           // half away from zero
inline float g_Int2Round(int n) { return static_cast<float>(n); }

int GetBig5Count(const char* text);  // neighbouring bytes that could be a Big5 character
uint32_t _ccHash(const char* text);  // the same for upper and lower case
