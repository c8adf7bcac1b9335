#include "login/WebReply.h"

#include <gtest/gtest.h>

namespace {

TEST(WebReply, DetectsAForcedUpdate) {
  struct Case {
    const char* reply;
    int version;
    bool store;
    const char* address;  // null: may play
  } const cases[] = {
      {"<R><Update android_min='106' android_url='a' message='m'/></R>", 105, false, "a"},
      {"\xEF\xBB\xBF<R><Update android_min='106' android_url='a' message='m'/></R>", 105, false, "a"},
      {"<R><Update android_min='106' android_url='a' message='m'/></R>", 106, false, nullptr},
      {"<R><Update android_min='106' android_url='a' message='m'/></R>", -1, false, nullptr},
      {"<R><Update android_min='0' android_url='a'/></R>", 1, false, nullptr},
      {"<R><Update android_url='a'/></R>", 1, false, nullptr},
      {"<A/><B><C/><D><Update android_min='7 or so' message='m'/></D></B>", 6, false, ""},
      {"<Update android_min='900' android_play_min='100' android_url='a' android_play_url='p' message='m'/>",
       100, true, nullptr},
      {"<Update android_min='1' android_play_min='100' android_url='a' android_play_url='p' message='m'/>",
       99, true, "p"},
      {"<Update android_min='100' android_url='a' message='m'/>", 99, true, "a"},
      {"<Update android_min='1' android_play_min='100' android_url='a' message='m'/>", 99, false, nullptr},
      {"<Update android_min='106'", 1, false, nullptr},
      {"", 1, false, nullptr},
  };
  for (const Case& c : cases) {
    const auto notice = forcedUpdate(c.reply, c.version, c.store);
    ASSERT_EQ(notice.has_value(), c.address != nullptr) << c.reply << c.version;
    if (!notice) continue;
    EXPECT_EQ(notice->url, c.address);
    EXPECT_EQ(notice->message, "m");
  }
}

TEST(WebReply, ListsTheServers) {
  const auto servers = serverList(
      "<All><Deep><ServerList>"
      "<Server Name='Kim Sơn' Alias='KS' IP='10.0.0.1' Port='7001' status='0' IsNew='1' Color='red'/>"
      "<Server Name='without address'/><Server Name='empty' IP=''/><Other IP='10.0.0.9'/>"
      "<Server IP='10.0.0.2'/></ServerList></Deep></All>");
  ASSERT_TRUE(servers);
  ASSERT_EQ(servers->size(), 2u);
  const ServerInfo& first = servers->front();
  EXPECT_EQ(first.name + first.alias + first.ip + first.isNew + first.colour, "Kim SơnKS10.0.0.11red");
  EXPECT_EQ(first.port, 7001);
  EXPECT_EQ(first.status, 0);
  EXPECT_EQ(servers->back().port, 7000);
  EXPECT_EQ(servers->back().status, 1);

  std::string many;
  for (int i = 0; i < 5000; ++i) many += "<Server IP='10.0.0.1'/>";
  EXPECT_EQ(serverList("<ServerList>" + many + "</ServerList>")->size(), 1000u);

  EXPECT_TRUE(serverList("<Update/>")->empty());
  EXPECT_FALSE(serverList("<ServerList><Server IP='1.1.1.1'/>"));
  EXPECT_FALSE(serverList(""));
}

}  // namespace
