#pragma once
// UTF-8 and texts of 32-bit units. Units above 0xFFFF have no place here: they become '?'.
#include <cstddef>

size_t _utf_length(const char* text);     // bytes
size_t _utf_length(const wchar_t* text);  // units
int _encoded_size(char32_t codePoint);    // bytes in UTF-8

// A source length of 0 means up to its NUL. Both answer what they wrote and add no NUL.
size_t Utf8ToUtf16(const char* text, wchar_t* out, size_t outUnits, size_t bytes = 0);
size_t Utf16ToUtf8(const wchar_t* text, char* out, size_t outBytes, size_t units = 0);
