#pragma once

namespace engine {

// Control codes, joiners and other marks without ink and width.
inline bool isInvisible(char32_t letter) {
  constexpr struct {
    char32_t first, last;
  } kRanges[] = {{0, 0x1F},        {0x7F, 0x9F},     {0xAD, 0xAD},       {0x34F, 0x34F},
                 {0x200B, 0x200F}, {0x2028, 0x202E}, {0x2060, 0x206F},   {0xFE00, 0xFE0F},
                 {0xFEFF, 0xFEFF}, {0xFFF9, 0xFFFB}, {0x1D159, 0x1D159}, {0x1D173, 0x1D17A}};
  for (const auto& range : kRanges)
    if (letter >= range.first && letter <= range.last) return true;
  return false;
}

}  // namespace engine
