/*
 * Reads separated numbers into an array with one loop for both overloads, which differ only in the
 * parser they pass in.
 */
#include "core/text/NumberList.h"

#include <cstdlib>

template <class Number, class Read>
static int readList(const char* text, char separator, Number* out, int most, Read read) {
  int count = 0;
  while (text && count < most) {
    char* end;
    const Number number = read(text, &end);
    if (end == text) break;
    out[count++] = number;
    // Anything but the separator ends the list after this number: "5x,6" with ',' gives only 5.
    text = *end == separator ? end + 1 : nullptr;
  }
  return count;
}

int readNumbers(const char* text, char separator, int* out, int most) {
  return readList(text, separator, out, most,
                  [](const char* at, char** end) { return static_cast<int>(std::strtol(at, end, 10)); });
}

int readNumbers(const char* text, char separator, float* out, int most) {
  return readList(text, separator, out, most, std::strtof);
}
