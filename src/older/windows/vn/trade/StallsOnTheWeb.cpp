// Nothing in the client calls these functions. What the edition asks the web service for stalls.
#include <cmath>

#include "core/text/FixedText.h"
#include "core/text/Format.h"
#include "older/windows/trade/PlayerShopWeb.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/DescribedItem.h"
#include "older/windows/vn/items/KuiItemVN.h"
#include "older/windows/vn/items/KuiItemdescVN.h"
#include "older/world/items/KSellItem.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using playerShopWeb::Members;

// The left list is taken by value, so neither operand changes, and its members stay in front.
Members operator+(Members members, const Members& more) {
  members.insert(members.end(), more.begin(), more.end());
  return members;
}

// ---- Goods as the service names them. What is missing or of another type is 0.

class GoodsReader {
 public:
  explicit GoodsReader(const rapidjson::Value& goods) : m_goods(goods) {}
  // Whole numbers up to 4294967295 either way pass, and a double holds these exactly. So -3 stays
  // -3, while 2.5 and 5000000000 give 0.
  int64_t number(const std::string& name) const {
    const rapidjson::Value* const value = find(name);
    const double found = value && value->IsNumber() ? value->GetDouble() : 0;
    constexpr double kMost = UINT32_MAX;
    return std::abs(found) <= kMost && found == std::floor(found) ? static_cast<int64_t>(found) : 0;
  }
  // In base 16 the text "1F" gives 31. Text without leading digits gives 0, and of a number above
  // 255 only the low byte remains.
  uint8_t digits(const char* name, int base) const {  // a text with a number of that base
    const rapidjson::Value* const value = find(name);
    return value && value->IsString() ? static_cast<uint8_t>(std::strtol(value->GetString(), nullptr, base))
                                      : 0;
  }

 private:
  // The check for an object comes first because RapidJSON's FindMember may only be called on one.
  const rapidjson::Value* find(const std::string& name) const {
    if (!m_goods.IsObject()) return nullptr;
    const auto member = m_goods.FindMember(name.c_str());
    return member == m_goods.MemberEnd() ? nullptr : &member->value;
  }
  // Only a reference, so a reader must not outlive the parsed answer.
  const rapidjson::Value& m_goods;
};

// Builds the game's own record from one object of the answer. The keys are the service's, so the
// position comes from X and Y, though it is posted as btnX and btnY. `number` narrows to 32 signed
// bits; RandomSeed goes around it because its field is unsigned. Fields that aren't named keep
// their defaults.
OfferedItem goodsOf(const rapidjson::Value& value) {
  const GoodsReader from(value);
  const auto number = [&](const std::string& name) { return static_cast<int32_t>(from.number(name)); };
  OfferedItem goods{.m_ID = number("m_ID"),
                    .Genre = static_cast<uint8_t>(number("Genre")),
                    .Detail = number("Detail"),
                    .Particur = number("Particur"),
                    .Series = from.digits("Series", 16),
                    .Level = from.digits("Level", 16),
                    .btnX = number("X"),
                    .btnY = number("Y"),
                    .Luck = number("Luck"),
                    .Version = static_cast<uint16_t>(number("Version")),
                    .RandomSeed = static_cast<uint32_t>(from.number("RandomSeed")),
                    .GoldId = number("GoldId"),
                    .IsBaiJin = number("IsBaiJin"),
                    .EnChance = from.digits("EnChance", 16),
                    .Point = from.digits("Point", 16),
                    .Time_Year = number("Time_Year"),
                    .Time_Month = number("Time_Month"),
                    .Time_Day = number("Time_Day"),
                    .Time_Hour = number("Time_Hour"),
                    .Time_Min = number("Time_Min"),
                    .Rongpiont = from.digits("Rongpiont", 16),
                    .nIdx = number("nIdx"),
                    .uPrice = number("uPrice"),
                    .Model = from.digits("Model", 8)};
  // The service counts from 1 and the arrays from 0: MagicLevel1 fills MagicLevel[0].
  for (int i = 0; i < 6; ++i) {
    const std::string suffix = std::to_string(i + 1);
    goods.MagicLevel[i] = number("MagicLevel" + suffix);
    goods.RongMagicLev[i] = number("RongMagicLev" + suffix);
  }
  return goods;
}

// As if the game server had shown the stall.
void showStall(int shopId, const rapidjson::Value& data) {
  StallShown page{
      .id = 145, .owner = static_cast<uint32_t>(shopId), .count = static_cast<int32_t>(data.Size())};
  // The message is the header's raw bytes followed by those of each item, so the layout of both
  // structs must stay as GetData reads it. The header is copied here, which is why its count can
  // be changed further down.
  std::string message(reinterpret_cast<const char*>(&page), sizeof page);
  for (const rapidjson::Value& one : data.GetArray()) {
    const OfferedItem goods = goodsOf(one);
    message.append(reinterpret_cast<const char*>(&goods), sizeof goods);
  }
  g_cSellItem->GetData(Message(message.data(), message.size()), 0);
  // With 7 to 30 items an empty page has to follow, or the list would seem unfinished. So 6 items
  // make one message, and 12 items make two.
  constexpr int kAnnouncesAnother = 7, kMost = 30;
  if (page.count < kAnnouncesAnother || page.count > kMost) return;
  page.count = 0;  // the last page
  g_cSellItem->GetData(Message(&page, sizeof page), 0);
}

}  // namespace

// Null names are sent as empty text, since a std::string can't be built from null. The id is
// captured by value, so the answer may come after this function has returned.
void KgameWorldVN::viewplayershopCallback(int shopId, const char* playerName, const char* shopName) {
  playerShopWeb::post("get-item-player-shop",
                      playerShopWeb::account() + Members{{"PlayerName", playerName ? playerName : ""},
                                                         {"PlayerShopId", std::to_string(shopId)},
                                                         {"PlayerShopName", shopName ? shopName : ""}},
                      [shopId](const rapidjson::Value& data) {
                        // An empty list counts as a closed stall, just like an answer that isn't a
                        // list.
                        if (data.IsArray() && !data.Empty()) return showStall(shopId, data);
                        showBox("Shop khong ton tai hoac khong con buon ban!");
                      });
}

// One id stands for player and shop, and the character's name for both names. No handler is
// passed, so nothing here reacts to the answer.
void KgameWorldVN::stopplayershopCallback(int id, const char* statusName) {
  const std::string number = std::to_string(id), name = playerShopWeb::characterName();
  playerShopWeb::post("stop-item-player-shop",
                      playerShopWeb::account() + Members{{"PlayerID", number},
                                                         {"PlayerName", name},
                                                         {"PlayerShopId", number},
                                                         {"PlayerShopName", name},
                                                         {"StatusName", statusName ? statusName : ""}});
}

// A comma is put in once the result is longer than its opening bracket, that is, before each text
// but the first. An empty list gives [].
std::string KgameWorldVN::convertListToJsonString(const std::vector<std::string>& list) {
  std::string result = "[";
  for (const std::string& text : list)
    result += (result.size() > 1 ? "," : "") + playerShopWeb::jsonText(text);
  return result + "]";
}

// Posts the item whose description is open, so describedItem must be set. Its fields are copied at
// the start. Fields of one byte go out as two hexadecimal digits, 10 as 0A, and wider ones as
// decimal text.
void KuiItemVN::postplayershopCallback(int playerId) {
  const OfferedItem item = describedItem->fields;
  const auto whole = [](int64_t value) { return std::to_string(value); };
  const auto byte = [](uint8_t value) { return textf("%02X", value); };
  const std::string id = whole(playerId), name = playerShopWeb::characterName();
  Members members{{"PlayerID", id},
                  {"PlayerName", name},
                  {"PlayerShopId", id},
                  {"PlayerShopName", name},
                  {"m_ID", whole(item.m_ID)},
                  {"Genre", byte(item.Genre)},
                  {"Detail", whole(item.Detail)},
                  {"Particur", whole(item.Particur)},
                  {"Series", byte(item.Series)},
                  {"Level", byte(item.Level)},
                  {"Place", byte(item.Place)},
                  {"btnX", whole(item.btnX)},
                  {"btnY", whole(item.btnY)},
                  {"Luck", whole(item.Luck)}};
  // Numbered from 1, as goodsOf reads them back.
  for (int i = 0; i < 6; ++i) members.emplace_back(textf("MagicLevel%d", i + 1), whole(item.MagicLevel[i]));
  for (int i = 0; i < 6; ++i)
    members.emplace_back(textf("RongMagicLev%d", i + 1), whole(item.RongMagicLev[i]));
  // Kept apart from the first list so that the numbered levels stand between the two when the
  // members are joined.
  const Members rest{{"Version", whole(item.Version)},
                     {"RandomSeed", whole(item.RandomSeed)},
                     {"GoldId", whole(item.GoldId)},
                     {"IsBaiJin", whole(item.IsBaiJin)},
                     {"StackNum", byte(item.StackNum)},
                     {"EnChance", byte(item.EnChance)},
                     {"Point", byte(item.Point)},
                     {"Time_Year", whole(item.Time_Year)},
                     {"Time_Month", whole(item.Time_Month)},
                     {"Time_Day", whole(item.Time_Day)},
                     {"Time_Hour", whole(item.Time_Hour)},
                     {"Time_Min", whole(item.Time_Min)},
                     {"Rongpiont", byte(item.Rongpiont)},
                     {"IsWhere", whole(item.IsWhere)},
                     {"IsCanUse", byte(item.IsCanUse)},
                     {"ShopName", g_GameWorld ? g_GameWorld->m_szStallName : ""},
                     {"nIdx", whole(item.nIdx)},
                     {"uPrice", whole(item.uPrice)},
                     {"Model", byte(item.Model)},
                     {"ItemName", fixedText<64>(describedItem->name).text()}};
  playerShopWeb::post("post-item-player-shop", members + rest + playerShopWeb::account(),
                      [posted = describedItem->name](const rapidjson::Value& data) {
                        // An answer without a result and a result below 1 have messages of their
                        // own; from 1 on, the price counts as set and the item is named.
                        const std::optional<int> result = playerShopWeb::resultOf(data);
                        showBox(!result       ? "Định giá vật phẩm lỗi!"
                                : *result < 1 ? "Định giá vật phẩm thất bại, vật phẩm đã tồn tại hoặc bị lỗi"
                                              : coreText("G_STR_SET_PRICE", posted));
                      });
}

// Null names become empty text here too, and without a handler the outcome isn't shown from here.
void KuiItemdescVN::BuyItemCallBackFunc(int shopId, const char* playerName, const char* shopName) {
  const std::string id = std::to_string(shopId);
  playerShopWeb::post("buy-item-player-shop",
                      playerShopWeb::account() + Members{{"PlayerName", playerName ? playerName : ""},
                                                         {"PlayerShopId", id},
                                                         {"PlayerShopName", shopName ? shopName : ""},
                                                         {"nIdx", id}});
}
