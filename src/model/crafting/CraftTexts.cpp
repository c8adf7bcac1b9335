/*
 * Parses the texts that describe crafting and falls back on defaults where the ini file holds
 * nothing usable. The helpers cut a string_view piece by piece and yield an empty view when a mark
 * is missing, so a gap runs through to the default without tests in between. loadIni feeds the two
 * readers of the ini file, while readFormulaList needs the object table to be loaded.
 */
#include "model/crafting/CraftTexts.h"

#include <algorithm>
#include <cstdlib>
#include <set>
#include <string>

#include "core/Singleton.h"
#include "res/ResFile.h"
#include "res/tables/ZELTableManager.h"

namespace {

constexpr size_t kNotFound = std::string_view::npos, kMaxDigits = 255;
constexpr int64_t kMaxRangeSpan = 5000, kNumberLimit = int64_t{1} << 40;
constexpr size_t kMaxIniForRateItems = 262'143, kMaxIniForWheel = 65'535;
constexpr float kDefaultWheelSeconds = 3;

bool isDigit(char c) { return c >= '0' && c <= '9'; }

// Removes the text up to the separator, and the separator, from `rest`.
std::string_view takeUntil(std::string_view& rest, char separator) {
  const std::string_view part = rest.substr(0, rest.find(separator));
  rest.remove_prefix(std::min(part.size() + 1, rest.size()));
  return part;
}

// What follows the first `mark`; empty if there is none.
std::string_view after(std::string_view text, std::string_view mark) {
  const size_t at = text.find(mark);
  return at == kNotFound ? std::string_view{} : text.substr(at + mark.size());
}

int64_t leadingNumber(std::string_view text) {
  // The copy adds the NUL that strtoll needs. The clamp to 2^40 lets forEachNumber add
  // kMaxRangeSpan without overflow.
  return std::clamp<int64_t>(std::strtoll(std::string(text).c_str(), nullptr, 10), -kNumberLimit,
                             kNumberLimit);
}

// "1-3,7"
template <class Visit>
void forEachNumber(std::string_view items, Visit visit) {
  while (!items.empty()) {
    const std::string_view item = takeUntil(items, ',');
    if (item.empty()) continue;
    const size_t dash = item.find('-');
    const int64_t a = leadingNumber(item);
    // A dash in front is a sign, so "-5" is one number, which is dropped below as negative. The
    // ends may be swapped: "3-1" gives 1, 2 and 3.
    const int64_t b = dash == kNotFound || dash == 0 ? a : leadingNumber(item.substr(dash + 1));
    const int64_t low = std::min(a, b), high = std::min(std::max(a, b), low + kMaxRangeSpan);
    for (int64_t number = low; number <= high; ++number)
      if (number >= 0 && number <= UINT32_MAX) visit(static_cast<uint32_t>(number));
  }
}

// A missing file and one above maxSize both give an empty text, from which the readers return
// their defaults.
std::string loadIni(size_t maxSize) {
  const auto bytes = readResFile("datas\\MakeObject.ini");
  return bytes && bytes->size() <= maxSize ? std::string(bytes->begin(), bytes->end()) : "";
}

struct RateItems {
  std::vector<int32_t> ids = readRateItems(loadIni(kMaxIniForRateItems));
};

}  // namespace

std::vector<int32_t> readNumberList(std::string_view text) {
  text = text.substr(0, text.find('\0'));
  std::vector<int32_t> numbers;
  for (size_t at = 0; at < text.size(); ++at) {
    if (!isDigit(text[at])) continue;
    int64_t number = 0;
    // The cap after each digit keeps the next multiplication by 10 within int64_t, however long
    // the run is.
    for (const size_t end = std::min(text.size(), at + kMaxDigits); at < end && isDigit(text[at]); ++at)
      number = std::min<int64_t>(number * 10 + (text[at] - '0'), INT32_MAX);
    numbers.push_back(static_cast<int32_t>(number));
  }
  return numbers;
}

std::vector<uint32_t> readFormulaList(std::string_view text) {
  const auto& table = ZELTableManager::getInstance()->objects;
  std::vector<uint32_t> ids;
  while (!text.empty()) {
    const std::string_view segment = takeUntil(text, ';');
    const size_t open = segment.find('['), close = segment.find(']');
    // npos is the largest size_t, so a missing '[' fails this test too.
    if (close == kNotFound || open > close) continue;
    const std::string_view key = segment.substr(0, open), items = segment.substr(open + 1, close - open - 1);
    if (key == "id" || key == "Id" || key == "ID") {
      forEachNumber(items, [&](uint32_t id) {
        if (table.contains(id)) ids.push_back(id);
      });
    } else if (key == "type" || key == "Type" || key == "TYPE") {
      // The kinds are gathered first, so the table is walked once and overlapping ranges give no
      // item twice.
      std::set<uint32_t> kinds, found;
      forEachNumber(items, [&](uint32_t kind) { kinds.insert(kind); });
      for (const auto& [id, row] : table)
        if (kinds.contains(+row.kind)) found.insert(id);
      ids.insert(ids.end(), found.begin(), found.end());
    }
  }
  return ids;
}

std::vector<int32_t> readRateItems(std::string_view ini) {
  // If the line after [210] is 1=730,731, the first 1 behind the header ends the key, and the
  // numbers behind the = up to the end of that line are the result.
  std::string_view entry = after(after(ini, "[210]"), "1");
  const std::vector<int32_t> ids = readNumberList(after(takeUntil(entry, '\n'), "="));
  return ids.empty() ? std::vector<int32_t>{730, 731, 732, 733} : ids;
}

float readWheelSeconds(std::string_view ini) {
  const std::string_view section = after(ini, "[201]");
  // An entry 2= is preferred to 1=: with 1=5 and 2=8 the result is 8. If the number is 0, the
  // default counts.
  std::string_view value = after(section, section.find("2=") != kNotFound ? "2=" : "1=");
  const std::vector<int32_t> numbers = readNumberList(takeUntil(value, '\n'));
  return !numbers.empty() && numbers[0] > 0 ? static_cast<float>(numbers[0]) : kDefaultWheelSeconds;
}

bool isRateItem(uint32_t baseId) {
  return std::ranges::count(singleton<RateItems>().ids, int64_t{baseId}) > 0;
}

// Unlike isRateItem, this loads the text again at each call.
float loadWheelSeconds() { return readWheelSeconds(loadIni(kMaxIniForWheel)); }
