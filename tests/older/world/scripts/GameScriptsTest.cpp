/*
 * Runs small Lua scripts through the game's script engine and compares what they return, or what
 * the player is shown, with expected text. The fixture's run() wraps a snippet in a function main,
 * writes it to the sandbox folder, loads it and calls it. Where a call returns nothing, shown()
 * flattens the notices collected in client.told to one line instead. Further cases follow an
 * answer back to the script that asked, replace a loaded script, and try the limits of what
 * scripts may read. Two smaller cases at the end cover text extraction and the lock on an item
 * thrown away.
 */
#include <sys/stat.h>

#include "older/world/SampleWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/player/KPlayer.h"
#include "older/world/scripts/GameScriptFuns.h"
#include "older/world/scripts/KScriptSet.h"
#include "older/world/scripts/KScriptValueSet.h"
#include "older/world/scripts/StoryScripts.h"
#include "older/world/shell/NoticeRecords.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Scripts.h"

namespace {

struct GameScriptsTest : WorldTest {
  // Loads a script with this function "main" and returns what it returns, as text.
  std::string run(const std::string& body) {
    // The same file is overwritten and reloaded on each call, so a snippet replaces the main of
    // the one before. What a snippet sets, such as a task value, can still be there for the next
    // one.
    folder.write("script/test.lua", "function main()\n" + body + "\nend");
    ReLoadScript("\\script\\test.lua");
    KLuaScript* const script = g_GetScript("\\script\\test.lua");
    if (!script) return "not loaded";
    // One result is asked for and no arguments are passed. A main that returns nothing still
    // leaves a nil on the stack, so index -1 below is its result.
    if (!script->CallFunction("main", 1, "")) return "failed";
    // Lua gives a null pointer for anything but a string or a number, so "nil" here stands for no
    // usable result.
    const char* const result = lua_tostring(script->state(), -1);
    return result ? result : "nil";
  }
};

TEST_F(GameScriptsTest, FunctionsReturnWhatScriptsExpect) {
  // Bits and bytes count from 1: 5 is 101 in binary, so bit 3 is 1. The top byte of -1 keeps its
  // sign and reads -1, while the lowest reads 255. SetByte cuts 511 to 255 and shifts it by one
  // byte, which makes 65280. A setter that returns nothing counts as false, so "SetTask(12, 4) or
  // AddTask(12, 5) or GetTask(12)" runs all three and yields 9.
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

// What the player is shown, in a line.
std::string shown(const std::vector<std::any>& notices) {
  // The parts stand in the order in which the notices came. A notice of a type not tested below
  // adds nothing, so an empty text doesn't prove that the client was told nothing.
  std::string text;
  // The separator goes in only once there is text, so the line never starts with one.
  const auto add = [&](const std::string& part) { text += (text.empty() ? "" : "|") + part; };
  for (const std::any& one : notices) {
    // Given a pointer, any_cast returns null for another type instead of throwing, so each notice
    // can be tried against one type after the other.
    if (const auto* const asked = std::any_cast<notice::Question>(&one)) {
      // The picture comes before the question, as in "a.spr|Về?|Về".
      if (asked->picture) add(asked->picture->path);
      add(asked->question.question);
      for (const auto& answer : asked->question.answers) add(answer.text);
    }
    if (const auto* const talk = std::any_cast<notice::Talk>(&one))
      for (const auto& page : talk->pages) add(page.text);
    if (const auto* const line = std::any_cast<notice::Text>(&one)) add(line->message.text);
    if (const auto* const news = std::any_cast<notice::News>(&one)) add(news->news.text);
    if (const auto* const news = std::any_cast<notice::SecondNews>(&one)) add(news->news.text);
    if (const auto* const line = std::any_cast<notice::TaskLine>(&one)) add(line->line.text);
    if (const auto* const line = std::any_cast<notice::TrackerLine>(&one)) add(line->line.text);
    // Only the third value is shown: for NewTask_AddNpcFindPath(1, 1001, 53, 300, 400) it is 53.
    if (const auto* const to = std::any_cast<notice::TaskPlace>(&one))
      add(std::to_string(to->place.values[2]));
    if (const auto* const to = std::any_cast<notice::TrackerPlace>(&one))
      add(std::to_string(to->place.values[2]));
    if (const auto* const traced = std::any_cast<notice::TaskTraced>(&one)) add(std::to_string(traced->task));
  }
  return text;
}

TEST_F(GameScriptsTest, EachFunctionTakesAnOrdinaryCall) {
  // The rows for Wolf and Bear follow a heading. Functions that take a row number count the
  // heading as row 1, so Bear is in row 3, but the row counts leave it out and give 2.
  folder.write("settings/awards.txt", "id\ttask\r\n1\tWolf\r\n2\tBear\r\n");
  folder.write("settings/a.ini", "[Main]\r\nName=Mai\r\nCount=3\r\n");
  // This line stands outside any function, so including the file is enough to run it. The value 8
  // then shows that Include did so.
  folder.write("script/common.lua", "SetTaskTemp(9, 8)");
  // The rows depend on their order, because values stay from one call to the next.
  // SetDeathSkill(12, 6) writes the value that AddTask(12, 5) then raises, hence 11 and not 9.
  // MATH_GetBit works on decimal digits: in groups of 3 from the right, the second group of
  // 123456789 is 456.
  const struct {
    const char *call, *result;  // what it returns, else what the player sees
  } cases[] = {
      {"Say('<color=Red>Mai<color>:<enter>Về?', 2, 'Về 1/2/Ve', 'Thôi')", "Mai:\nVề?|Về 1/2|Thôi"},
      {"SayNew('Về?', 1, 'Về/Ve')", "Về?|Về"},
      {"Describe('Về?', 1, 'Về/Ve')", "Về?|Về"},
      {"CreateTaskSay({'Về?', 'Về/Ve'})", "Về?|Về"},
      {"CreateNewSayEx('Về?', {'Về/Ve'})", "Về?|Về"},
      {"CreateSprSay({'a.spr', 'Về?', 'Về/Ve'})", "a.spr|Về?|Về"},
      {"Talk(2, 'Xong', 'Chào.<enter>Mời vào.', 'Đi nhé.')", "Chào.\nMời vào.|Đi nhé."},
      {"PutMessage('Được <color=Yellow>5 lượng<color>')", "Được 5 lượng"},
      {"AddGlobalNews('Chợ <color=Red>mở<color>.<enter>Mời vào.')", "Chợ mở. Mời vào."},
      {"AddGlobalTimeNews('Chợ mở.', 2027, 1, 2, 8, 30)", "Chợ mở."},
      {"AddGlobalCountNews('Chợ mở.', 3)", "Chợ mở."},
      {"AddLocalNews('Chợ mở.')", "Chợ mở."},
      {"AddSysNews('Chợ mở.')", "Chợ mở."},
      {"AddLocalTimeNews('Chợ mở.', 2027, 1, 2, 8, 30)", "Chợ mở."},
      {"AddLocalCountNews('Chợ mở.', 3)", "Chợ mở."},
      {"PlayMusic('a.mp3')", ""},
      {"SetTaskTemp(7, 3)", ""},
      {"GetTaskTemp(7)", "3"},
      {"print('a')", ""},
      {"Mathematical(1)", ""},
      {"GetBit(5, 3)", "1"},
      {"GetByte(258, 2)", "1"},
      {"SetBit(4, 1)", "5"},
      {"SetByte(0, 2, 1)", "256"},
      {"Include('\\\\script\\\\common.lua') or GetTaskTemp(9)", "8"},
      {"IncludeLib('a')", ""},
      {"IL('a')", ""},
      {"SetTask(12, 4)", ""},
      {"GetTask(12)", "4"},
      {"SetDeathSkill(12, 6)", ""},
      {"GetDeathSkill(12)", "6"},
      {"AddTask(12, 5) or GetTask(12)", "11"},
      {"GetTabFileInfo('\\\\settings\\\\awards.txt', 3, 'task')", "Bear"},
      {"GetIniFileInfo('\\\\settings\\\\a.ini', 'Main', 'Name', 1)", "Mai"},
      {"GetTabRowAndCol('\\\\settings\\\\awards.txt')", "2"},
      {"IniFile_GetData('\\\\settings\\\\a.ini', 'Main', 'Count', 0)", "3"},
      {"TaskAwardMatrix('\\\\settings\\\\awards.txt', 'task', 'Bear')", "1"},
      {"GetLocalDate('%Y') > '2000'", "1"},
      {"FileName2Id('a.lua') == FileName2Id('a.lua')", "1"},
      {"TabFile_Load('\\\\settings\\\\awards.txt')", "1"},
      {"TabFile_GetCell('\\\\settings\\\\awards.txt', 2, 2)", "Wolf"},
      {"TabFile_GetRowCount('\\\\settings\\\\awards.txt')", "2"},
      {"TabFile_UnLoad('a')", ""},
      {"SetRandomSeed(5)", ""},
      {"GetRandomSeed()", "5"},
      {"GetRandomNum(3, 3)", "1"},
      {"NewRandom(5, 5)", "5"},
      {"MATH_GetBit(3, 123456789, 2)", "456"},
      {"CalcFreeItemCellCount()", "30"},
      {"GetPositionCount(1, 2)", "2"},
      {"OpenJinDuTiao(1)", ""},
      {"SetRoomNull(3)", "1"},
      {"GetWorldPos()", "-1"},
      {"GetLevel()", "0"},
      {"GetLastFactionNumber()", "-1"},
      {"GetFaction()", ""},
      {"GetLastAddFaction()", ""},
      {"GetMaskActionSpr(2, 1)", ""},
      {"CalcEquiproomItemCount(1, 1, 1, 1)", "0"},
      {"SetPos(300, 400)", "1"},
      {"PlaySound('a')", ""},
      {"PlaySprMovie('a')", ""},
      {"AutoForbitGua(1)", ""},
      {"CastSkill(0, 1, 5)", ""},
      {"NewTask_AddIcon(1, 'Sói', 2, 'a')", "1"},
      {"NewTask_TaskTextOut(1, '<color=Yellow>Sói<color>: 3/10', 0)", "Sói: 3/10"},
      {"NewTask_DetailTextOut(1, 'Sói', 0)", "Sói"},
      {"TraceTask(5, 1, 1)", "5"},
      {"TraceTask_TextOut(1, 'Sói', 0)", "Sói"},
      {"TraceTask_AddFindPath(1, 1001, 53, 300, 400)", "53"},
      {"NewWorldTask(1, 2, 3)", ""},
      {"NpcFindPath(53, 300, 400)", ""},
      {"NewTask_SetFinishedTask(1)", ""},
      {"NewTask_AddNpcFindPath(1, 1001, 53, 300, 400)", "53"},
      {"FadeInMusic()", ""},
      {"FadeOutMusic()", ""},
      {"ST_SyncMiniMapObj(300, 400)", ""},
      {"HaveMagic(999)", "-1"},
  };
  for (const auto& c : cases) {
    // Without this, a call that shows nothing would be credited with the notices of the rows
    // before it.
    client.told.clear();
    const std::string result = run(std::string("return ") + c.call);
    // A returned value takes precedence; the notices are looked at only when the result is nil.
    EXPECT_EQ(result == "nil" ? shown(client.told) : result, c.result) << c.call;
  }
  // Every function in these three lists needs a row above, so registering a new one there without
  // a sample call fails here.
  for (const auto& functions : {kDialogFunctions, kValueFunctions, kPlayerFunctions})
    for (const TLua_Funcs& function : functions)
      EXPECT_TRUE(std::ranges::any_of(cases, [&](const auto& c) {
        // The bracket is part of the match, otherwise a row for GetTaskTemp would also count for
        // GetTask.
        return std::string_view(c.call).starts_with(std::string(function.name) + "(");
      })) << function.name;
}

TEST_F(GameScriptsTest, AStoryScriptRunsTheOneThatItStarts) {
  // The script sets the same value twice, so a final 2 shows that its second line ran too.
  folder.write("script/second.lua",
               "function main()\nSetValue('lines', 1)\nSetValue('lines', 2)\nend;--main\n");
  KLuaScript first;
  first.RegisterFunctions(LuaFuns.data(), static_cast<int>(LuaFuns.size()));
  // Zero means that Lua ran the text without an error. The bare name "second.lua" is looked up in
  // the script folder.
  ASSERT_EQ(lua_dostring(first.state(), "NewScript('second.lua')"), 0);
  // One call is enough to carry the started script through both of its lines.
  g_StoryScriptList->Activate();
  int lines = 0;
  g_ScriptValueSet->GetValue("lines", &lines);
  EXPECT_EQ(lines, 2);
}

TEST_F(GameScriptsTest, AwardsAreTheRowsOfOneTask) {
  // With the heading as row 1, the rows for Bear are 3 and 4: "Bear hunt" counts as well as
  // "Bear". The result is a count of 2, a first row of 3 and a last row of 4.
  folder.write("settings/awards.txt", "id\ttask\r\n1\tWolf\r\n2\tBear hunt\r\n3\tBear\r\n4\tWolf\r\n");
  EXPECT_EQ(
      run("local count, width, first, last = TaskAwardMatrix('\\\\settings\\\\awards.txt', 'task', 'Bear')\n"
          "return count .. ' ' .. first .. ' ' .. last"),
      "2 3 4");
}

TEST_F(GameScriptsTest, AQuestionKeepsWhatItsAnswersCall) {
  // The part after the slash names the function to call and the brackets after it hold its
  // parameter, so the first answer gives "OnBuy" and "3". An answer without a slash, like 'No',
  // falls back to "main".
  run("Say('Hello', 3, 'Buy/#OnBuy(3)', 'Yes/OnYes', 'No')");
  const KPlayer& player = Player[1];
  ASSERT_EQ(player.m_nSelectCount, 3);
  EXPECT_EQ(player.m_Select[0].function, "OnBuy");
  EXPECT_EQ(player.m_Select[0].parameter, "3");
  EXPECT_EQ(player.m_Select[1].function, "OnYes");
  EXPECT_EQ(player.m_Select[2].function, "main");
  // These words hold a slash and brackets of their own in "(10/10)". The function must be taken
  // from behind the last slash, or "10)" would end up in its name.
  const std::string words = "Ta muốn đến Phượng Tường phủ bằng xe ngựa (10/10)";
  run("Say('Hello', 2, '" + words + "/#DiXe(12)', '" + words + "/DiBo')");
  EXPECT_EQ(player.m_Select[0].function + player.m_Select[0].parameter, "DiXe12");
  EXPECT_EQ(player.m_Select[1].function, "DiBo");
  // The answers may also come in a table. Of these 20 only 16 are kept.
  run("local t = {} local i = 1 while i <= 20 do t[i] = 'a' i = i + 1 end Say('Hello', 20, t)");
  EXPECT_EQ(player.m_nSelectCount, 16);
}

TEST_F(GameScriptsTest, AnAnswerReachesTheScriptThatAsked) {
  // The parameter of the answer arrives as the third argument of OnBuy, so storing it in task 12
  // shows that it came through.
  folder.write("script/asks.lua",
               "function main() Say('Buy?', 1, 'Yes/#OnBuy(3)') end\n"
               "function OnBuy(option, unused, count) SetTask(12, count) end");
  ReLoadScript("\\script\\asks.lua");
  KPlayer& player = Player[1];
  player.m_nNpcIndex = 1;
  // The path is written with a capital S here but was loaded in lower case; both must lead to the
  // same script.
  player.ClientExeItemScript("\\Script\\asks.lua", "main", 0, 0, "");
  // It makes the script that ran last a different one, so the answer has to go to the script
  // remembered with the question.
  run("return 1");  // another script
  player.OnSelectFromUI({.option = 0}, UIInfo::Options);
  EXPECT_EQ(player.m_cTask.GetSaveVal(12), 3);
}

TEST_F(GameScriptsTest, AReloadedScriptForgetsTheOldFunctions) {
  folder.write("script/old.lua", "function old() end");
  ReLoadScript("\\script\\old.lua");
  // The new text doesn't define old() at all. It would survive if the reload merely ran the new
  // text in the old state.
  folder.write("script/old.lua", "function new() end");
  ReLoadScript("\\script\\old.lua");
  // The script is fetched after the second load, not kept from before it.
  KLuaScript* const script = g_GetScript("\\script\\old.lua");
  ASSERT_TRUE(script);
  EXPECT_TRUE(script->CallFunction("new", 0, ""));
  EXPECT_FALSE(script->CallFunction("old", 0, ""));
}

TEST_F(GameScriptsTest, ScriptsReachNoFilesOrCommands) {
  // The call has to finish for type(result) to be reached, so the expected "nil" means that the
  // function could be called but gave nothing.
  for (const char* const call : {"execute('exit 3')", "getenv('PATH')", "openfile('/dev/null', 'r')"})
    EXPECT_EQ(run(std::string("local result = ") + call + " return type(result)"), "nil") << call;
}

// A script can tell the server what it has read, for example with GetDeathSkill.
TEST_F(GameScriptsTest, ScriptsReadOnlyData) {
  // The storage folder lies one level below the sandbox, which leaves room for files outside it
  // that a path with ".." could reach.
  const std::string storage = folder.path() + "storage/";
  m_SDcardDirPath = storage;
  // The content is the same in all the files, so whether a case reads 5 or nil depends on the path
  // alone.
  const std::string secret = "[info]\r\nacc=5\r\n";
  for (const char* const name :
       {"outside.ini", "storage/accinfo.ini", "storage/voice/a.ini", "storage/data.ini"})
    folder.write(name, secret);
  // Opening a pipe for reading normally waits for a writer, and there is none. A load that didn't
  // refuse it would hang the test.
  ASSERT_EQ(mkfifo((storage + "pipe").c_str(), 0600), 0);
  // The two files set different numbers: 7 comes from the one inside the storage folder, 8 would
  // betray the one outside.
  folder.write("storage/include.lua", "SetTaskTemp(1, 7)");
  folder.write("include.lua", "SetTaskTemp(1, 8)");
  // This hides the fixture's run(): each call gets a fresh script set up with InitForData and only
  // the value functions.
  const auto run = [](const std::string& call) {
    KLuaScript script;
    script.InitForData();
    script.RegisterFunctions(kValueFunctions.data(), static_cast<int>(kValueFunctions.size()));
    const std::string code = "function main() return " + call + " end";
    // Loading compiles the text, but main exists only after the code has been executed, so both
    // steps come before the call.
    EXPECT_TRUE(script.LoadBuffer(code.data(), code.size()) && script.ExecuteCode());
    if (!script.CallFunction("main", 1, "")) return std::string("failed");
    const char* const result = lua_tostring(script.state(), -1);
    return std::string(result ? result : "nil");
  };
  // Four backslashes in the cases become two in the Lua text, which Lua reads as one.
  const auto entry = [](const std::string& file) {
    return "GetIniFileInfo('" + file + "', 'info', 'acc', 0)";
  };
  // A path may go through ".." as long as it ends inside the folder, so "\x\..\data.ini" is read.
  // Accinfo and the voice folder stay closed, whatever the case of the letters or the detour
  // taken.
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
  // The text outside the brackets is joined to "OnBuy", whose length 5 is returned. Of the two
  // bracketed parts the last one, "23", remains.
  EXPECT_EQ(script::ExtractChars("On(1)Buy(23)", '(', ')', &out, &inner, 0), 5);
  EXPECT_EQ(out + "|" + inner, "OnBuy|23");
  // "On" must replace the "OnBuy" of the call before, not be added to it.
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
  // Slot 0 means that the item wasn't found, and the lock checks below would then say nothing
  // about it.
  ASSERT_GT(slot, 0);
  Player[1].AutoAwayItem(900, false, 0);
  EXPECT_EQ(items.getLock(slot), ItemLock::kThrownAway);
  // The exchange ends without the item being removed, so its lock must open for a second try.
  feed(ItemExchangeFinished{});
  EXPECT_EQ(items.getLock(slot), 0);
}

}  // namespace
