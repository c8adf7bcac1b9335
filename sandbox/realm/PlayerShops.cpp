/*
 * Keeps the goods of player stalls in memory and answers requests about them in JSON. A request
 * becomes a map of its text members, which post stores under the stall's number; show writes the
 * stored items back in the service's form, and buy and stop remove them. The operations parse
 * before they take the lock, which guards the shared map of goods.
 */
#include "sandbox/realm/PlayerShops.h"

#include <algorithm>

#include "core/settings/Json.h"

namespace realm {
namespace {

using Members = std::map<std::string, std::string>;

// Anything but a JSON object gives an empty map, and members that aren't strings are left out, so
// callers see both as missing.
Members membersOf(const std::string& request) {
  Members members;
  const rapidjson::Document document = parseJson(request);
  if (!document.IsObject()) return members;
  for (const auto& member : document.GetObject())
    if (member.value.IsString()) members[member.name.GetString()] = member.value.GetString();
  return members;
}

// Despite its name, "ERROR" is 1 if it was done.
std::string result(bool done) { return done ? R"({"Data":[{"ERROR":1}]})" : R"({"Data":[{"ERROR":0}]})"; }

// How the service writes the members of an item: some are posted and returned as texts, the others become
// numbers.
std::string answerOf(const Members& item) {
  constexpr const char* kTexts[] = {"Series", "Level", "EnChance", "Point", "Rongpiont", "Model"};
  constexpr const char* kNumbers[] = {"m_ID",       "Detail",    "Particur", "Luck",      "Version",
                                      "RandomSeed", "GoldId",    "IsBaiJin", "Time_Year", "Time_Month",
                                      "Time_Day",   "Time_Hour", "Time_Min", "nIdx",      "uPrice"};
  // A missing or empty member becomes 0, since an empty one would leave a number without a value
  // and break the JSON.
  const auto valueOf = [&](const std::string& name) {
    const auto found = item.find(name);
    return found == item.end() || found->second.empty() ? std::string("0") : found->second;
  };
  // Genre is posted in hexadecimal and returned in decimal: "1A" becomes 26.
  std::string answer = "{\"Genre\":" + std::to_string(std::strtol(valueOf("Genre").c_str(), nullptr, 16)) +
                       ",\"X\":" + valueOf("btnX") + ",\"Y\":" + valueOf("btnY");
  for (const char* name : kTexts) answer += ",\"" + std::string(name) + "\":\"" + valueOf(name) + '"';
  for (const char* name : kNumbers) answer += ",\"" + std::string(name) + "\":" + valueOf(name);
  for (int i = 1; i <= 6; ++i)
    for (const char* name : {"MagicLevel", "RongMagicLev"}) {
      const std::string full = name + std::to_string(i);
      answer += ",\"" + full + "\":" + valueOf(full);
    }
  return answer + "}";
}

}  // namespace

std::string PlayerShops::post(const std::string& request) {
  Members item = membersOf(request);
  const std::lock_guard guard(m_lock);
  // Indexing creates the stall if it is new, and it stays, empty, even if the item is then
  // refused.
  std::vector<Item>& goods = m_goods[item["PlayerShopId"]];
  const bool isNew = std::ranges::none_of(goods, [&](Item& other) { return other["m_ID"] == item["m_ID"]; });
  const bool isOffered = !item["UsName"].empty() && item["m_ID"] != "0" && isNew;
  if (isOffered) goods.push_back(std::move(item));
  return result(isOffered);
}

std::string PlayerShops::show(const std::string& request) {
  Members asked = membersOf(request);
  const std::lock_guard guard(m_lock);
  std::string answer;
  // An unknown stall has no goods, so the answer is an empty Data array.
  for (const Item& item : m_goods[asked["PlayerShopId"]])
    answer += (answer.empty() ? "" : ",") + answerOf(item);
  return "{\"Data\":[" + answer + "]}";
}

std::string PlayerShops::start(const std::string& request) {
  Members asked = membersOf(request);
  const std::lock_guard guard(m_lock);
  return result(!m_goods[asked["PlayerShopId"]].empty());
}

std::string PlayerShops::stop(const std::string& request) {
  Members asked = membersOf(request);
  const std::lock_guard guard(m_lock);
  m_goods.erase(asked["PlayerShopId"]);
  return "{}";
}

std::string PlayerShops::buy(const std::string& request) {
  Members asked = membersOf(request);
  const std::lock_guard guard(m_lock);
  // Matches by nIdx, while post tells duplicates by m_ID.
  std::erase_if(m_goods[asked["PlayerShopId"]], [&](Item& item) { return item["nIdx"] == asked["nIdx"]; });
  return "{}";
}

}  // namespace realm
