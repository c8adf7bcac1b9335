/*
 * Copies an item's values into the record that a stall's post is taken from. describe() fills in
 * the item itself, setPrice() its index, place and price. Neither touches the other's fields, so
 * the price of an earlier item stays until setPrice() is called again.
 */
#include "older/windows/vn/items/DescribedItem.h"

#include "core/text/Translate.h"
#include "older/world/items/KItem.h"

void DescribedItemRecord::describe(const KItem& item) {
  // Keeps the lowest eight bits: 300 would become 44.
  const auto byte = [](int value) { return static_cast<uint8_t>(value); };
  OfferedItem record = fields;  // what isn't set here stays
  record.m_ID = static_cast<int32_t>(item.ServerId);
  record.Genre = byte(item.Genre);
  record.Detail = item.DetailType;
  record.Particur = item.ParticularType;
  record.Series = byte(item.Series);
  record.Level = byte(item.Level);
  record.Luck = item.Quality;
  for (int i = 0; i < 6; ++i) {
    record.MagicLevel[i] = item.GetItemMagicLevel(i);
    record.RongMagicLev[i] = item.RongAttribRow[static_cast<size_t>(i)];
  }
  // Cut to sixteen bits, as byte() cuts to eight.
  record.Version = static_cast<uint16_t>(item.GeneratorTag);
  record.RandomSeed = item.RandomSeed;
  record.GoldId = item.GoldId;
  record.StackNum = byte(item.StackCount);
  record.EnChance = byte(item.EnhanceLevel);
  record.Point = byte(item.GetPoint());
  record.Time_Year = item.ExpireYear;
  record.Time_Month = item.ExpireMonth;
  record.Time_Day = item.ExpireDay;
  record.Time_Hour = item.ExpireHour;
  record.Time_Min = item.ExpireMinute;
  record.Rongpiont = byte(item.IsRong());
  record.IsWhere = item.GetIsWhere();
  record.IsCanUse = byte(item.InForce);
  record.Model = item.PriceCurrency;
  fields = record;
  // The name is kept beside the record, in translated form.
  name = translate(item.Name.c_str());
}

void DescribedItemRecord::setPrice(int item, int x, int y, int price) {
  fields.uPrice = price;
  fields.btnX = x;
  fields.btnY = y;
  fields.nIdx = item;
}
