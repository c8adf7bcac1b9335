/*
 * Words amounts of money in ten thousands and a remainder, and builds titles for questions about
 * price and quantity.
 */
#include "older/windows/items/MoneyText.h"

#include "core/text/Translate.h"
#include "older/windows/kit/Markup.h"
#include "older/world/items/KItem.h"
#include "older/world/shell/PlayerTexts.h"

std::string moneyText(int amount, const std::string& name) {
  constexpr int kTenThousand = 10'000;
  if (amount < kTenThousand) return coreText("Label_Money_1", amount, name);
  // 9,999 takes the first text, 30,000 this one with 3, and 25,000 the last with 2 and 5,000.
  if (amount % kTenThousand == 0) return coreText("Label_Money_2", amount / kTenThousand, name);
  return coreText("Label_Money_3", amount / kTenThousand, amount % kTenThousand, name);
}

std::string moneyText(int amount, int unit) {
  constexpr int kLastUnit = 6;
  // A unit above 6 shows the amount 0, but its name is still looked up.
  return moneyText(unit > kLastUnit ? 0 : amount, MoneyDescType(unit));
}

std::string titleOfPrice(const KItem& item) {
  const std::string pieces = item.StackCount > 1 ? " x " + std::to_string(item.StackCount) : "";
  return translate(item.Name.c_str()) + pieces + ": " + coreText("InputMoney");
}

std::string titleOfPurchase(const KItem& goods) {
  return translate(goods.Name.c_str()) + ", " + moneyText(goods.Price, goods.PriceCurrency) + ": " +
         coreText("ITEM_DESC_QUANTITY");
}
