#pragma once
// How an encoded text falls into units: controls and letters.
#include <cstdint>
#include <string_view>

enum class Letters { Utf8, DoubleByte };
struct Unit {
  int length;  // in bytes; more than the text has left when its end cuts the unit
  int cells;   // display width; 0 for controls and pictures
  bool isWide() const { return cells == 2; }
};

std::string_view textView(const char* text, int length);  // negative: up to its NUL; null: empty

// What most letters beyond ASCII are. `encoded`: skips the colour bytes of controls.
Letters lettersOf(std::string_view text, bool encoded);
Unit letterAt(std::string_view rest, Letters);  // `rest` isn't empty; controls count as letters
Unit unitAt(std::string_view rest, Letters);
