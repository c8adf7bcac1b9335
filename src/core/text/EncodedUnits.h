#pragma once
// Splits an encoded text into units: controls and letters.
#include <cstdint>
#include <string_view>

enum class Letters { Utf8, DoubleByte };
struct Unit {
  int length;  // in bytes; exceeds the remaining text if the unit is truncated
  int cells;   // display width; 0 for controls and pictures
  bool isWide() const { return cells == 2; }
};

std::string_view textView(const char* text, int length);  // negative length: NUL-terminated; null: empty

// Detects the encoding from the majority of non-ASCII letters; only Chinese data has double-byte letters.
// `encoded`: skip the color bytes of controls.
Letters lettersOf(std::string_view text, bool encoded);
Unit letterAt(std::string_view rest, Letters);  // `rest` isn't empty; controls count as letters
Unit unitAt(std::string_view rest, Letters);
