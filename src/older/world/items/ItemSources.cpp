/*
 * Turns the server's differing item records into one ItemSource, so that items can be created the
 * same way whether they were received, changed, offered or seen worn by someone. The overloads
 * keep no state: each copies fields into a fresh value and then fills the arrays by index. What a
 * record does not carry keeps the default of ItemSource, so the results differ in how much they
 * tell.
 */
#include "older/world/items/ItemSources.h"

#include <algorithm>

template <uint8_t number>
ItemSource sourceOf(const ItemRecord808<number>& record) {
  // Designated initializers must follow the order in which ItemSource declares its fields. The
  // seed is cast because braces refuse an implicit narrowing; a negative one wraps, so -1 would
  // become 4294967295.
  ItemSource source{.genre = record.genre,
                    .detail = record.detail,
                    .particular = record.particular,
                    .series = record.series,
                    .level = record.level,
                    .luck = record.luck,
                    .tag = record.version,
                    .seed = static_cast<uint32_t>(record.randomSeed),
                    .goldId = record.goldId,
                    .platina = record.value780,
                    .stack = record.stack,
                    .enhance = record.enhancement,
                    .mode = record.grade,
                    .year = record.year,
                    .month = record.month,
                    .day = record.day,
                    .hour = record.hour,
                    .minute = record.minute,
                    .rongCount = record.fusedCount,
                    .refineStep = record.where};
  // One index serves both arrays, so `rong` and the record's arrays must be at least as long as
  // `magic`.
  for (size_t i = 0; i < source.magic.size(); ++i) {
    source.magic[i] = record.magicLevels[i];
    source.rong[i] = record.fused[i];
  }
  // Of the three overloads only this one fills `mine`.
  for (size_t i = 0; i < source.mine.size(); ++i) source.mine[i] = record.materialValues[i];
  return source;
}
// The template's body is visible only in this source file, so other files link against these two
// instances. A record with another number needs its own line here.
template ItemSource sourceOf(const ItemReceived&);
template ItemSource sourceOf(const ItemChanged&);

// Carries stack, expiry and Rong values like the records above, but leaves `mine` at its default.
ItemSource sourceOf(const OfferedItem& record) {
  ItemSource source{.genre = record.Genre,
                    .detail = record.Detail,
                    .particular = record.Particur,
                    .series = record.Series,
                    .level = record.Level,
                    .luck = record.Luck,
                    .tag = record.Version,
                    .seed = record.RandomSeed,
                    .goldId = record.GoldId,
                    .platina = record.IsBaiJin,
                    .stack = record.StackNum,
                    .enhance = record.EnChance,
                    .mode = record.Point,
                    .year = record.Time_Year,
                    .month = record.Time_Month,
                    .day = record.Time_Day,
                    .hour = record.Time_Hour,
                    .minute = record.Time_Min,
                    .rongCount = record.Rongpiont,
                    .refineStep = record.IsWhere};
  for (size_t i = 0; i < source.magic.size(); ++i) {
    source.magic[i] = record.MagicLevel[i];
    source.rong[i] = record.RongMagicLev[i];
  }
  return source;
}

// This record gives no stack, expiry, Rong values or refine step here, so such a source must not
// be used to judge when the item ends.
ItemSource sourceOf(const WornItem& record) {
  ItemSource source{.genre = record.genre,
                    .detail = record.detail,
                    .particular = record.particular,
                    .series = record.series,
                    .level = record.level,
                    .luck = record.luck,
                    .tag = record.version,
                    .seed = record.randomSeed,
                    .goldId = record.goldId,
                    .platina = record.platinum,
                    .enhance = record.enhancement,
                    .mode = record.grade};
  for (size_t i = 0; i < source.magic.size(); ++i) source.magic[i] = record.magicLevels[i];
  return source;
}
