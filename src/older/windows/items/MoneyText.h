#pragma once
#include <string>

class KItem;

// An amount with its unit, in ten thousands from 10,000 on: "12 vạn 30 bạc".
std::string moneyText(int amount, const std::string& unit);
// `unit`: see MoneyDescType in windows/kit/Markup.h. One above its last is written as "0 None".
std::string moneyText(int amount, int unit);

// For the box that asks for a price in the own stall, which sells a stack as a whole.
std::string titleOfPrice(const KItem&);

// For the box that asks how many to buy. It repeats the price, which the box may cover.
std::string titleOfPurchase(const KItem& goods);
