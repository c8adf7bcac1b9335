#pragma once
// Conversions between UTF-8 and strings of 32-bit units. Values above 0xFFFF become '?'.
#include <cstddef>

size_t _utf_length(const char* text);     // bytes
size_t _utf_length(const wchar_t* text);  // units
int _encoded_size(char32_t codePoint);    // bytes in UTF-8

// A source length of 0 means NUL-terminated. Both return the length written and add no NUL.
size_t Utf8ToUtf16(const char* text, wchar_t* out, size_t outUnits, size_t bytes = 0);
size_t Utf16ToUtf8(const wchar_t* text, char* out, size_t outBytes, size_t units = 0);
