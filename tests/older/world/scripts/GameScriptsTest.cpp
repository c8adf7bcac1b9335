#include <sys/stat.h>

#include "older/world/SampleWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/player/KPlayer.h"
#include "older/world/scripts/GameScriptFuns.h"
#include "older/world/scripts/KScriptSet.h"
#include "older/world/shell/NoticeRecords.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Scripts.h"

namespace {

struct GameScriptsTest : WorldTest {
  // Loads a script with this function "main" and returns what it returns, as text.
  std::string run(const std::string& body) {
    folder.write("script/test.lua", "function main()\n" + body + "\nend");
    ReLoadScript("\\script\\test.lua");
    KLuaScript* const script = g_GetScript("\\script\\test.lua");
    if (!script) return "not loaded";
    if (!script->CallFunction("main", 1, "")) return "failed";
    const char* const result = lua_tostring(script->state(), -1);
    return result ? result : "nil";
  }
};

TEST_F(GameScriptsTest, FunctionsReturnWhatScriptsExpect) {
  const struct {
    const char *call, *result;
  } cases[] = {
      {"GetBit(5, 3)", "1"},
      {"GetBit(-1, 32)", "0"},  // the sign can be set, not read
      {"SetBit(0, 32)", "-2147483648"},
      {"GetByte(-1, 4)", "-1"},
      {"GetByte(-1, 1)", "255"},
      {"SetByte(0, 2, 511)", "65280"},
      {"NewRandom(5, 5)", "5"},
      {"NewRandom(-1, 5)", "nil"},
      {"GetTaskTemp(4000)", "nil"},
      {"SetTaskTemp(7, 3) or GetTaskTemp(7)", "3"},
      {"SetTask(12, 4) or AddTask(12, 5) or GetTask(12)", "9"},
      {"GetTask(10000)", "0"},
      {"SetRoomNull(15)", "0"},
      {"HaveMagic(999)", "-1"},
  };
  for (const auto& c : cases) EXPECT_EQ(run(std::string("return ") + c.call), c.result) << c.call;
}

TEST_F(GameScriptsTest, AwardsAreTheRowsOfOneTask) {
  folder.write("settings/awards.txt", "id\ttask\r\n1\tWolf\r\n2\tBear hunt\r\n3\tBear\r\n4\tWolf\r\n");
  EXPECT_EQ(
      run("local count, width, first, last = TaskAwardMatrix('\\\\settings\\\\awards.txt', 'task', 'Bear')\n"
          "return count .. ' ' .. first .. ' ' .. last"),
      "2 3 4");
}

TEST_F(GameScriptsTest, AQuestionKeepsWhatItsAnswersCall) {
  run("Say('Hello', 3, 'Buy/#OnBuy(3)', 'Yes/OnYes', 'No')");
  const KPlayer& player = Player[1];
  ASSERT_EQ(player.m_nSelectCount, 3);
  EXPECT_EQ(player.m_Select[0].function, "OnBuy");
  EXPECT_EQ(player.m_Select[0].parameter, "3");
  EXPECT_EQ(player.m_Select[1].function, "OnYes");
  EXPECT_EQ(player.m_Select[2].function, "main");
  const std::string words = "Ta muốn đến Phượng Tường phủ bằng xe ngựa (10/10)";
  run("Say('Hello', 2, '" + words + "/#DiXe(12)', '" + words + "/DiBo')");
  EXPECT_EQ(player.m_Select[0].function + player.m_Select[0].parameter, "DiXe12");
  EXPECT_EQ(player.m_Select[1].function, "DiBo");
  run("local t = {} local i = 1 while i <= 20 do t[i] = 'a' i = i + 1 end Say('Hello', 20, t)");
  EXPECT_EQ(player.m_nSelectCount, 16);
}

TEST_F(GameScriptsTest, AnAnswerReachesTheScriptThatAsked) {
  folder.write("script/asks.lua",
               "function main() Say('Buy?', 1, 'Yes/#OnBuy(3)') end\n"
               "function OnBuy(option, unused, count) SetTask(12, count) end");
  ReLoadScript("\\script\\asks.lua");
  KPlayer& player = Player[1];
  player.m_nNpcIndex = 1;
  player.ClientExeItemScript("\\Script\\asks.lua", "main", 0, 0, "");
  run("return 1");  // another script
  player.OnSelectFromUI({.option = 0}, UIInfo::Options);
  EXPECT_EQ(player.m_cTask.GetSaveVal(12), 3);
}

TEST_F(GameScriptsTest, AReloadedScriptForgetsTheOldFunctions) {
  folder.write("script/old.lua", "function old() end");
  ReLoadScript("\\script\\old.lua");
  folder.write("script/old.lua", "function new() end");
  ReLoadScript("\\script\\old.lua");
  KLuaScript* const script = g_GetScript("\\script\\old.lua");
  ASSERT_TRUE(script);
  EXPECT_TRUE(script->CallFunction("new", 0, ""));
  EXPECT_FALSE(script->CallFunction("old", 0, ""));
}

TEST_F(GameScriptsTest, ScriptsReachNoFilesOrCommands) {
  for (const char* const name : {"execute", "remove", "openfile", "readfrom"})
    EXPECT_EQ(run(std::string("return type(") + name + ")"), "nil") << name;
}

// A script can tell the server what it has read, for example with GetDeathSkill.
TEST_F(GameScriptsTest, ScriptsReadOnlyData) {
  const std::string storage = folder.path() + "storage/";
  m_SDcardDirPath = storage;
  const std::string secret = "[info]\r\nacc=5\r\n";
  for (const char* const name :
       {"outside.ini", "storage/accinfo.ini", "storage/voice/a.ini", "storage/data.ini"})
    folder.write(name, secret);
  ASSERT_EQ(mkfifo((storage + "pipe").c_str(), 0600), 0);
  folder.write("storage/include.lua", "SetTaskTemp(1, 7)");
  folder.write("include.lua", "SetTaskTemp(1, 8)");
  const auto run = [](const std::string& call) {
    KLuaScript script;
    script.InitForData();
    script.RegisterFunctions(kValueFunctions.data(), static_cast<int>(kValueFunctions.size()));
    const std::string code = "function main() return " + call + " end";
    EXPECT_TRUE(script.LoadBuffer(code.data(), code.size()) && script.ExecuteCode());
    if (!script.CallFunction("main", 1, "")) return std::string("failed");
    const char* const result = lua_tostring(script.state(), -1);
    return std::string(result ? result : "nil");
  };
  const auto entry = [](const std::string& file) {
    return "GetIniFileInfo('" + file + "', 'info', 'acc', 0)";
  };
  const std::pair<std::string, std::string> cases[] = {
      {entry("\\\\data.ini"), "5"},
      {entry("\\\\x\\\\..\\\\data.ini"), "5"},
      {entry("\\\\..\\\\outside.ini"), "nil"},
      {entry("x/../../outside.ini"), "nil"},
      {entry("\\\\accinfo.ini"), "nil"},
      {entry("ACCINFO.ini"), "nil"},
      {entry("./x\\\\../AccInfo.ini"), "nil"},
      {entry("\\\\Voice\\\\a.ini"), "nil"},
      {"TabFile_Load('\\\\pipe')", "0"},
      {"TabFile_Load('\\\\..\\\\outside.ini')", "0"},
      {"Include('\\\\include.lua') or GetTaskTemp(1)", "7"},
      {"Include('\\\\..\\\\include.lua') or GetTaskTemp(1)", "7"},
  };
  for (const auto& [call, result] : cases) EXPECT_EQ(run(call), result) << call;
}

TEST(ExtractCharsTest, TakesWhatStandsInsideAndOutside) {
  std::string out, inner;
  EXPECT_EQ(script::ExtractChars("On(1)Buy(23)", '(', ')', &out, &inner, 0), 5);
  EXPECT_EQ(out + "|" + inner, "OnBuy|23");
  script::ExtractChars("On(1)", '(', ')', &out, &inner, 1);
  EXPECT_EQ(out, "On");
}

// ---- Requests that the server refuses

struct RefusedItemTest : SampleWorldTest {
  RefusedItemTest() { enter(); }
};

TEST_F(RefusedItemTest, AutomaticPlayMayThrowItAwayAgain) {
  feed(ItemReceived{.item = 900, .genre = 1, .place = 3, .stack = 1});
  KItemList& items = Player[1].m_ItemList;
  const int slot = items.SearchID(900);
  ASSERT_GT(slot, 0);
  Player[1].AutoAwayItem(900, false, 0);
  EXPECT_EQ(items.getLock(slot), ItemLock::kThrownAway);
  feed(ItemExchangeFinished{});
  EXPECT_EQ(items.getLock(slot), 0);
}

}  // namespace
