/*
 * Turns an NPC's shop text into goods in two stages. The page parsers cut a pages string into
 * names and trade strings, and appendGoods expands a trade string against the object table. For
 * that it sorts pointers to the table's rows by id or by kind and finds each range with a binary
 * search. The resulting goods keep those pointers, so the table has to outlive the list.
 */
#include "model/shops/Goods.h"

#include <algorithm>
#include <limits>
#include <span>

#include "core/text/Trim.h"
#include "model/items/ItemUtil.h"

namespace {

using Rows = std::vector<const _ObjectBase*>;
using RowKey = int64_t (*)(const _ObjectBase*);

// The keys are signed 64-bit numbers, so that they compare correctly with negative bounds from a
// script.
int64_t idOfRow(const _ObjectBase* row) { return row->id; }
int64_t kindOfRow(const _ObjectBase* row) { return row->kind; }

// Empty pieces count, except after a delimiter at the very end.
std::vector<std::string_view> split(std::string_view text, char delimiter) {
  // "a;;b" gives "a", "" and "b", while "a;" gives just "a" and an empty text gives nothing. The
  // pieces point into the text and copy nothing.
  std::vector<std::string_view> pieces;
  while (!text.empty()) {
    const size_t end = std::min(text.find(delimiter), text.size());
    pieces.push_back(text.substr(0, end));
    // Without a further delimiter, end + 1 would lie past the end, which remove_prefix does not
    // allow.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return pieces;
}

// Removes one bracket at most; a text that lacks it is taken as it is.
std::string_view withoutClosing(std::string_view text, char bracket) {
  if (text.ends_with(bracket)) text.remove_suffix(1);
  return text;
}

// 0 without digits. Numbers that are too large give the largest one.
int32_t leadingNumber(std::string_view text) {
  text = trimBlanks(text);
  const bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);
  int64_t value = 0;
  for (const char digit : text) {
    if (digit < '0' || digit > '9') break;
    // Capping after each digit keeps the next multiplication far inside 64 bits, however long the
    // number is.
    value = std::min<int64_t>(value * 10 + (digit - '0'), std::numeric_limits<int32_t>::max());
  }
  return static_cast<int32_t>(negative ? -value : value);
}

bool isKey(std::string_view text, std::string_view lowerCaseKey) {
  return std::ranges::equal(text, lowerCaseKey, {},
                            [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; });
}

Rows sortedRows(const ZELTableManager::Table<_ObjectBase>& objects, RowKey key) {
  Rows rows;
  rows.reserve(objects.size());
  for (const auto& [id, row] : objects) rows.push_back(&row);
  // The id breaks ties between rows of one kind, whose order the sort would otherwise leave open.
  // appendEntry's binary search relies on this order and has to use the same key.
  std::ranges::sort(rows, {}, [key](const _ObjectBase* row) { return std::pair(key(row), idOfRow(row)); });
  return rows;
}

// Visits only rows that exist, so the length of the range costs nothing.
void appendEntry(GoodsList& goods, std::string_view entry, const Rows& rows, RowKey key) {
  // "1-3*5" becomes the rows 1 to 3 with count 5 and level 0. A missing count means 1, and a
  // reversed range such as "5-3" matches nothing.
  const auto fields = split(entry, '*');
  const auto range = fields.empty() ? fields : split(fields[0], '-');
  if (range.empty()) return;
  const int64_t first = leadingNumber(range[0]);
  const int64_t last = range.size() > 1 ? leadingNumber(range[1]) : first;
  const int32_t count = fields.size() > 1 ? leadingNumber(fields[1]) : 1;
  // The stars are counted too, because "7*1*2*" also splits into three fields; only "7*1*2" gives
  // level 2. Entries by kind get level 0.
  const bool hasLevel = key == idOfRow && fields.size() == 3 && std::ranges::count(entry, '*') == 2;
  const int32_t level = hasLevel ? leadingNumber(fields[2]) : 0;
  // The limit applies to the whole list, including goods from earlier calls.
  for (auto row = std::ranges::lower_bound(rows, first, {}, key);
       row != rows.end() && key(*row) <= last && goods.size() < kMaxGoods; ++row)
    goods.push_back({*row, count, level});
}

}  // namespace

void appendGoods(GoodsList& goods, std::string_view trade,
                 const ZELTableManager::Table<_ObjectBase>& objects) {
  Rows byId, byKind;  // sorted when first needed
  for (const std::string_view segment : split(trade, ';')) {
    const auto parts = split(segment, '[');
    // Exactly one opening bracket with something behind it: "id[7]" passes, "id[" and "id[7[8]" do
    // not.
    if (parts.size() != 2) continue;
    const bool ids = isKey(parts[0], "id");
    if (!ids && !isKey(parts[0], "type")) continue;
    const RowKey key = ids ? idOfRow : kindOfRow;
    Rows& rows = ids ? byId : byKind;
    if (rows.empty()) rows = sortedRows(objects, key);
    for (const std::string_view entry : split(withoutClosing(parts[1], ']'), ','))
      appendEntry(goods, entry, rows, key);
  }
}

bool containsGood(const GoodsList& goods, uint32_t baseId) {
  return std::ranges::any_of(goods,
                             [&](const stBuyObject& good) { return good.base && good.base->id == baseId; });
}

std::vector<ShopPage> parseShopPages(std::string_view pages) {
  std::vector<ShopPage> result;
  for (const std::string_view page : split(pages, '|'))
    if (const auto parts = split(page, '{'); parts.size() == 2)
      result.push_back({std::string(parts[0]), std::string(withoutClosing(parts[1], '}'))});
  return result;
}

std::vector<ShopPage> parsePortableShopPages(std::string_view pages) {
  std::vector<ShopPage> result;
  for (const std::string_view page : split(pages, '|'))
    if (const size_t open = page.find('{'); open != std::string_view::npos)
      result.push_back({std::string(open == 0 ? "Hàng hoá" : page.substr(0, open)),
                        std::string(withoutClosing(page.substr(open + 1), '}'))});
  return result;
}

std::string shopMenuName(std::string_view label) {
  std::string name;
  // Brackets do not nest, and only the matching one ends the gap: "A(b}c)d" gives "Ad". An
  // unclosed bracket drops the rest of the label.
  char awaitedBracket = 0;
  for (const char c : label) {
    if (awaitedBracket) {
      if (c == awaitedBracket) awaitedBracket = 0;
    } else if (c == '(' || c == '{') {
      awaitedBracket = c == '(' ? ')' : '}';
    } else {
      name += c;
    }
  }
  return std::string(trimBlanks(name));
}

// The good needs a base. Level and count are narrowed to the record's fields, so 65536 pieces
// would give a dur of 0.
_Object displayRecordOf(const stBuyObject& good) {
  _Object item =
      makePreviewItem(good.base->id, static_cast<uint32_t>(good.count), static_cast<uint8_t>(good.level));
  item.kindFlags = static_cast<uint16_t>(good.base->aura);
  item.dur = static_cast<uint16_t>(good.count);
  return item;
}
