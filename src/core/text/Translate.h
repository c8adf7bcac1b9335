#pragma once
// Conversions between the code pages of the older data files and UTF-8. A failed conversion returns the text
// unchanged; null returns an empty text. Any thread.
#include <cstdint>
#include <string>
#include <string_view>

// kChinese: the data is GB2312; any other: TCVN3 or CP1252. Set once, before any text is read.
extern int32_t _clientlanguage;
inline constexpr int32_t kChinese = 1;

// Takes iconv names: "utf-8", "gb2312", "TCVN", "cp1252". Fails if the result exceeds 2 * size + 2 bytes.
std::string convertText(const std::string& text, const char* from, const char* to);

std::string translate(const char* text);              // returns the text as it is
std::string translateUTF8ToTCVN3(const char* text);   // appends a space, except for Chinese data
std::string translate_UTF8ToTCVN3(const char* text);  // language 1: GB2312 to UTF-8, as in all below
std::string translateChinaToUTF8(const char* text);
std::string translate2(const char* text);         // TCVN3 that was wrongly decoded as CP1252
std::string translate3(const char* text);         // UTF-8 mixed with single TCVN3 bytes
std::string UTF8To8859_1(const char* text);       // '?' for what Latin-1 lacks
std::string visualFallbackFix(const char* text);  // TCVN3 letters that were shown as Latin-1

// For the player to read: UTF-8 mixed with TCVN3, also its capitals among the control codes ("Ý"), and with
// the vowels of GB2312, which earlier clients send for "à" and the like.
std::string readable(std::string_view text);
