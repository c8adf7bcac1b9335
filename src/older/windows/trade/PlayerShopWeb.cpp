// Only StallsOnTheWeb.cpp uses this, and nothing in the client calls that.
#include "older/windows/trade/PlayerShopWeb.h"

#include "core/settings/Settings.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/OlderLogin.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/PlayerTexts.h"

namespace playerShopWeb {
namespace {

constexpr char kNoAnswer[] = "Không liên lạc được với dịch vụ sạp hàng, hãy thử lại sau!";

}  // namespace

// The kept account is read anew for each call, so a request carries the name and digest of that
// moment.
Members account() {
  const olderLogin::KeptAccount own = olderLogin::GetAccountPassword();
  return {{"UsName", own.name}, {"PsWord", own.digest}};
}

std::string characterName() { return std::string(rawText(m_ClientChoices.szRoleName)); }

std::string jsonText(std::string_view text) {
  std::string result = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\') {
      result += '\\';
      result += c;
    } else if (static_cast<unsigned char>(c) < ' ') {
      result += textf("\\u%04x", c);
    } else {
      result += c;
    }
  }
  return result + '"';
}

// An empty result marks the first member, which gets the brace instead of a comma. The pairs a, 1
// and b, 2 give {"a":"1","b":"2"}. Numbers are sent as texts too, and a key that occurs twice is
// written twice.
std::string objectOf(const Members& members) {
  std::string result;
  for (const auto& [key, value] : members)
    result += (result.empty() ? "{" : ",") + jsonText(key) + ":" + jsonText(value);
  return result.empty() ? "{}" : result + "}";
}

void post(const std::string& path, const Members& members,
          std::function<void(const rapidjson::Value&)> answered) {
  const std::string body = objectOf(members);
  HttpRequest request{.url = settings().webAddress + "/api/" + path,
                      .method = "POST",
                      .tag = path,
                      .headers = {"Content-Type: application/json"},
                      .body = {body.begin(), body.end()},
                      .seconds = 30};
  // The weak pointer is taken when the request is sent. If there is no game layer at that time,
  // the request still goes out, but its answer is dropped without a message.
  app().http.send(std::move(request), [world = WeakPtr<KgameWorld>(g_GameWorld),
                                       answered = std::move(answered)](const HttpReply& reply) {
    if (!world) return;
    const rapidjson::Document answer = parseJson(textOf(reply.body));
    // A failed transfer and a body that isn't a JSON object end alike: the player sees the message
    // and `answered` isn't called.
    if (!reply.ok || !answer.IsObject()) return showBox(kNoAnswer);
    const auto data = answer.FindMember("Data");
    if (answered && data != answer.MemberEnd()) answered(data->value);
  });
}

// Tells three cases apart: [] or anything but an array gives nothing, [{"ERROR":3}] gives 1, and
// [{"ERROR":"3"}], a missing member or an element that is no object gives 0.
std::optional<int> resultOf(const rapidjson::Value& data) {
  if (!data.IsArray() || data.Empty()) return {};
  const rapidjson::Value& first = data[0];
  if (!first.IsObject()) return 0;
  const auto error = first.FindMember("ERROR");
  const bool isNumber = error != first.MemberEnd() && error->value.IsNumber();
  return isNumber && error->value.GetDouble() >= 1 ? 1 : 0;
}

}  // namespace playerShopWeb

// The shop's number serves as both PlayerID and PlayerShopId. A null status is sent as an empty
// text, since a std::string can't be made from null.
void KgameWorld::startplayershopCallback(int shop, const char* status) {
  const std::string id = std::to_string(shop);
  playerShopWeb::Members members = playerShopWeb::account();
  for (auto& member : playerShopWeb::Members{{"PlayerID", id},
                                             {"PlayerName", playerShopWeb::characterName()},
                                             {"PlayerShopId", id},
                                             {"PlayerShopName", m_szStallName},
                                             {"StatusName", status ? status : ""}})
    members.push_back(std::move(member));
  playerShopWeb::post("start-item-player-shop", members, [](const rapidjson::Value& data) {
    const std::optional<int> result = playerShopWeb::resultOf(data);
    if (result && *result >= 1) return;
    // A text in place of the array is shown as the service's own message. An empty array or a
    // result of 0 gets the fixed text; success shows nothing.
    const std::string text = !result && data.IsString()
                                 ? std::string("Loi: ") + data.GetString()
                                 : "Bat dau bay ban that bai! Hang trang nhan vat bi loi!";
    showBox(text);
  });
}
