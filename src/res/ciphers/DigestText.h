#pragma once
#include "core/text/TextBuffer.h"

int ZRT_StringToMD5String(TextBuffer out, const char* text);  // 32 upper-case hexadecimal digits; 0: no text
