#pragma once
#include "core/text/FixedText.h"

// The servers compare the first N - 1 bytes of accounts, passwords and names, even if they end inside a
// letter. The field must be empty.
template <size_t N>
void setRaw(FixedText<N>& field, std::string_view text) {
  text.copy(field.bytes, N - 1);
}
