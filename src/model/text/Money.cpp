/*
 * Writes an amount unit by unit, largest first, and leaves out units that are zero: 12345 gives "1
 * đĩnh 23 lượng 45 đồng".
 */
#include "model/text/Money.h"

std::string formatMoneyString(uint64_t amount) {
  if (amount == 0) return "0";
  std::string text;
  const auto append = [&](uint64_t count, const char* unit) {
    if (count == 0) return;
    if (!text.empty()) text += ' ';
    text += std::to_string(count) + unit;
  };
  const MoneyParts parts = splitMoney(amount);
  append(parts.dinh, " đĩnh");
  append(parts.luong, " lượng");
  append(parts.dong, " đồng");
  return text;
}
