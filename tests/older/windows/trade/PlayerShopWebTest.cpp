// The web service that lists stalls: what is sent, and what any answer does.
#include "older/windows/trade/PlayerShopWeb.h"

#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/OlderLogin.h"
#include "older/windows/trade/KuiPlayerShop.h"
#include "older/windows/vn/items/KuiItemVN.h"
#include "older/windows/vn/items/KuiItemdescVN.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KSellItem.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

// What a player reads when the answer can't be used. The tests below expect it for a status other
// than 200, for a body that isn't JSON and for JSON that isn't an object.
constexpr char kNoAnswer[] = "Không liên lạc được";

struct PlayerShopWebTest : testing::Test, OlderSampleGame {
  PlayerShopWebTest() {
    enter({.peaceful = true});
    // The expected PsWord in the first test is the digest of this very text, so the two change
    // together.
    olderLogin::SetAccountPassword("linh", olderLogin::digestOf("bi mat"));
    setRawText(m_ClientChoices.szRoleName, "LạcHà");
  }
  static KgameWorldVN& edition() { return dynamic_cast<KgameWorldVN&>(world()); }
  // A request must have gone out before this is called, as back() needs at least one entry.
  std::string lastBody() const {
    const auto& body = test.requests.back().body;
    return {body.begin(), body.end()};
  }
  // Answers the newest request, so a test must send one first: with none, size() - 1 wraps to a
  // huge index. The two frames let the game handle the answer before a test looks at the screen.
  void answer(std::string_view body, int status = 200) {
    test.answer(test.requests.size() - 1,
                {.ok = status == 200, .status = status, .body = {body.begin(), body.end()}});
    test.frame();
    test.frame();
  }
  bool sees(const std::string& text) { return engine::findOnScreen(text); }
};

TEST_F(PlayerShopWebTest, NamesThePlayerAndSendsOnlyTheDigestOfThePassword) {
  world().m_szStallName = "Sạp \"Hoa\"";
  // The one number 1024 goes out both as PlayerID and as PlayerShopId. The quotes in the stall's
  // name must arrive escaped, or the body would no longer be valid JSON.
  world().startplayershopCallback(1024, "open");
  EXPECT_EQ(
      lastBody(),
      R"({"UsName":"linh","PsWord":"2EB07052F154E06676F33B63855ADC6A","PlayerID":"1024",)"
      R"("PlayerName":"LạcHà","PlayerShopId":"1024","PlayerShopName":"Sạp \"Hoa\"","StatusName":"open"})");
  EXPECT_TRUE(test.requests.back().url.starts_with("https://"));
  EXPECT_TRUE(test.requests.back().url.ends_with("/api/start-item-player-shop"));
  // Here 42 comes out as PlayerShopId and again as nIdx. Only the end of the body is compared,
  // which leaves out the account fields before it.
  KuiItemdescVN::BuyItemCallBackFunc(42, "Mai", "Sạp");
  EXPECT_TRUE(
      lastBody().ends_with(R"("PlayerName":"Mai","PlayerShopId":"42","PlayerShopName":"Sạp","nIdx":"42"})"));
  EXPECT_EQ(KgameWorldVN::convertListToJsonString({"a\"b", "c"}), R"(["a\"b","c"])");
  EXPECT_EQ(KgameWorldVN::convertListToJsonString({}), "[]");
}

TEST_F(PlayerShopWebTest, TellsWhatWentWrong) {
  enum Call { Start, Post, View };
  // The body {"ERROR":1} for Start stands twice: with status 200 it is silent, with 503 it gives
  // the message for no answer. So the status decides before the body is looked at.
  struct Case {
    Call call;
    const char* body;
    int status;
    const char* text;  // "": nothing is shown
  } const cases[] = {
      {Start, R"({"Data":[{"ERROR":1}]})", 200, ""},
      {Start, R"({"Data":[{"ERROR":2}]})", 200, ""},
      {Start, R"({"Data":[{"ERROR":0}]})", 200, "Bat dau bay ban that bai!"},
      {Start, R"({"Data":"closed"})", 200, "Loi: closed"},
      {Start, R"({})", 200, ""},
      {Start, "<html>", 200, kNoAnswer},
      {Start, "", 0, kNoAnswer},
      {Start, R"({"Data":[{"ERROR":1}]})", 503, kNoAnswer},
      {Post, R"({"Data":[{"ERROR":1}]})", 200, "Đã đăng bán"},
      {Post, R"({"Data":[{}]})", 200, "Định giá vật phẩm thất bại"},
      {Post, R"({"Data":[]})", 200, "Định giá vật phẩm lỗi!"},
      {Post, R"({})", 200, ""},
      {View, R"({"Data":[]})", 200, "Shop khong ton tai"},
      {View, R"({"Data":5})", 200, "Shop khong ton tai"},
      {View, R"([1])", 200, kNoAnswer},
  };
  // The expected text stops before the %s, so whatever is filled in there doesn't matter to the
  // test.
  strCoreInfo["G_STR_SET_PRICE"] = "Đã đăng bán %s.";
  for (const Case& c : cases) {
    switch (c.call) {
      case Start: world().startplayershopCallback(1, "open"); break;
      case Post: KuiItemVN::postplayershopCallback(1); break;
      case View: edition().viewplayershopCallback(1, "Mai", ""); break;
    }
    answer(c.body, c.status);
    // A box must be open exactly when a text is expected. The loop below closes what is left,
    // otherwise a silent case would find the box of the case before it.
    EXPECT_EQ(world().isOpen(slot::kMessageBox), *c.text != 0) << c.body;
    if (*c.text) EXPECT_TRUE(sees(c.text)) << c.body;
    while (world().isOpen(slot::kMessageBox)) world().close(slot::kMessageBox);
  }
}

TEST_F(PlayerShopWebTest, ShowsTheGoodsOfAStall) {
  std::string goods;
  // X is i % 5 and Y stays 0, so goods 1 and 6 both claim cell 1. All nine must still be counted.
  for (int i = 1; i <= 9; ++i)
    goods += textf(R"(%s{"m_ID":%d,"Genre":0,"X":%d,"Y":0,"nIdx":%d,"uPrice":5,"Level":"0a","Model":"2"})",
                   i > 1 ? "," : "", i, i % 5, i);
  edition().viewplayershopCallback(7, "Mai", "Sạp");
  answer("{\"Data\":[" + goods + "]}");
  EXPECT_EQ(g_cSellItem->GetCount(), 9);
  EXPECT_EQ(g_cSellItem->OwnerId, 7u);
  const KItem& first = Item[g_cSellItem->saleEntry(0).ItemIndex];
  // The level comes as hexadecimal text: "0a" is 10.
  EXPECT_EQ(first.Level, 10);
  EXPECT_EQ(first.StallPrice, 5);
  EXPECT_TRUE(world().dialog<KuiPlayerShop>(slot::kOthersStall));
}

// The request leaves while the game runs, then another scene takes its place before the answer
// comes. In a running game "<html>" would bring up the message, so its absence shows that the late
// answer touched nothing.
TEST_F(PlayerShopWebTest, AnAnswerAfterTheGameHasEndedIsDropped) {
  world().startplayershopCallback(1, "open");
  app().scenes.replace(make<Scene>());
  test.frame();
  test.frame();
  answer("<html>");
  EXPECT_FALSE(sees(kNoAnswer));
}

}  // namespace
