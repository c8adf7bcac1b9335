/*
 * Checks what the login remembers in accinfo.ini: the account, the password and the server. The
 * account's name is written there as acc, but the password must not appear; one found under pas is
 * removed by the first reading and still known at the second. Saving leaves foreign keys such as
 * role in place.
 */
#include "login/Account.h"

#include <gtest/gtest.h>

#include "core/StorageFolder.h"
#include "engine/engine.h"
#include "engine/test/TestApp.h"

namespace {

struct AccountTest : testing::Test {
  TestApp app;
  StorageFolder folder;
};

TEST_F(AccountTest, RemembersWithoutWritingThePassword) {
  EXPECT_TRUE(rememberedAccount().name.empty());
  folder.write("accinfo.ini", "[info]\r\nrole=Lan\r\n");
  rememberAccount({"minh", "bí mật"});
  EXPECT_EQ(rememberedAccount().name, "minh");
  EXPECT_EQ(rememberedAccount().password, "bí mật");
  EXPECT_EQ(folder.read("accinfo.ini"), "[info]\r\nrole=Lan\r\nacc=minh\r\n\r\n");

  const std::string longName(100, 'x');
  rememberAccount({longName, "1"});
  EXPECT_TRUE(rememberedAccount().complete());
}

TEST_F(AccountTest, MovesAPasswordOutOfAnOlderFile) {
  folder.write("accinfo.ini", "[info]\r\nacc=minh\r\npas=old\r\n");
  EXPECT_EQ(rememberedAccount().password, "old");
  EXPECT_EQ(folder.read("accinfo.ini").find("old"), std::string::npos);
  EXPECT_EQ(rememberedAccount().password, "old");
}

TEST_F(AccountTest, RemembersTheServer) {
  ServerInfo server{"before"};
  EXPECT_FALSE(loadServerConfig(server));
  // A section without an address doesn't count as a server, and the caller's value stays
  // untouched.
  folder.write("accinfo.ini", "[server]\r\nname=x\r\n");
  EXPECT_FALSE(loadServerConfig(server));
  EXPECT_EQ(server.name, "before");

  // Each carriage return and line feed becomes a space. Written as they are, they would start a
  // new [info] section whose acc would then be read as the account.
  saveServerConfig({"Kim Sơn\r\n[info]\r\nacc=other", "KS", "10.0.0.1", 7001, 0});
  ASSERT_TRUE(loadServerConfig(server));
  EXPECT_EQ(server.name, "Kim Sơn  [info]  acc=other");
  EXPECT_EQ(server.alias + server.ip, "KS10.0.0.1");
  EXPECT_EQ(server.port, 7001);
  EXPECT_EQ(server.status, 0);
  EXPECT_TRUE(rememberedAccount().name.empty());

  // Port 0 is replaced by 7000, and a missing status reads as 1.
  folder.write("accinfo.ini", "[server]\r\nip=10.0.0.1\r\nport=0\r\n");
  ASSERT_TRUE(loadServerConfig(server));
  EXPECT_EQ(server.port, 7000);
  EXPECT_EQ(server.status, 1);
}

}  // namespace
