#pragma once
// What an item sells for and what its repair costs. The server computes the same amounts in single precision,
// so the order and the types of the operations matter.
#include <cstdint>

#include "protocol/ItemRecord.h"

// Drops the fraction. Negative amounts give 0, too large ones the largest amount.
uint32_t toMoney(double amount);

int GetObjectPropertyNum(const _Object& item);  // how many secondary attributes are not 0
float GetKindOdds(uint32_t qualityBits);
uint32_t GetObjectSellMoneyByDur(const _Object& item);  // of one unit as it is

uint32_t GetObjectRepairMoney(const _Object& item);  // 0: it can't be repaired
uint32_t RepairMoney2RepairGold(uint32_t money);

// `GetObjectSellMoneyByDur` and `GetObjectRepairMoney` for a row of another table, such as the realm's.
struct _ObjectBase;
uint32_t sellPriceOf(const _Object& item, const _ObjectBase* row);
uint32_t repairPriceOf(const _Object& item, const _ObjectBase* row);

inline float GetItemPrice(float price) { return price + 0.99f; }  // rounds up once the fraction is dropped

// Durability is stored in points and shown in units of 50, rounded up.
constexpr int64_t durabilityUnits(int64_t points) { return (points + 49) / 50; }

// Nothing calls these.
float GetObjectSellMoney(const _Object& item);  // of one undamaged unit; 0 without a row
float GetDurRate(const _Object& item);
float GetRepairDurRate(const _Object& item);
uint32_t GetObjectRepairByGold(const _Object& item);
