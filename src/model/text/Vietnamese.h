#pragma once
#include <string>
#include <string_view>

namespace zeltext {

// Joins Vietnamese base letters and their combining marks into single letters. Bytes that are not UTF-8 are
// dropped. Unlike in engine::joinAccents, a tone must follow the mark that makes "ă", "â" or "ơ".
std::string composeNFC(std::string_view text);

// The composed form of a name field of at most `max` bytes, which need not be terminated.
std::string displayName(const char* name, size_t max);

}  // namespace zeltext
