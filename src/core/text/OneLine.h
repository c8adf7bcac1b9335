#pragma once
#include <string>
#include <string_view>

// A player's text as one line: control characters and runs of blanks become one blank, and letters that
// aren't drawn fall away. A second line could seem to come from the game, whether it begins after a line
// break or after blanks that fill the row.
std::string oneLine(std::string_view text);
