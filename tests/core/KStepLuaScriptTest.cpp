/*
 * Runs story scripts step by step with KStepLuaScript and KScriptList, and checks what they write
 * and when. A test puts a script text into a file, loads it, sets it to Running and hands it to
 * the global list; Activate then runs its lines until one changes the status. The functions
 * registered for Lua find the calling script through that list, change its status or position, and
 * append output to the global trace. Two more tests cover KLubCmpl_Blocker, which rewrites if
 * blocks as jumps, and KScriptCache, which keeps loaded files.
 */
#include "core/script/KStepLuaScript.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <regex>
#include <string>

#include "core/StorageFolder.h"
#include "core/script/KLubCmpl_Blocker.h"
#include "core/script/KScriptList.h"

namespace {

KScriptList scripts;
std::string trace;  // what the scripts wrote

// Lua functions receive nothing but the state, so the list has to lead back to the object. A
// script must therefore be in the list before its lines run.
KStepLuaScript& caller(lua_State* L) { return *scripts.GetScript(L); }

// The functions that step scripts can call.
constexpr TLua_Funcs kFunctions[] = {
    {"Write",
     [](lua_State* L) {
       for (int i = 1; i <= lua_gettop(L); ++i) trace += lua_tostring(L, i) ? lua_tostring(L, i) : "nil";
       trace += ' ';
       return 0;
     }},
    {"Wait",
     [](lua_State* L) {
       // PosUp goes back one line, so the line that called Wait runs again in the next step;
       // Repeating ends the current one.
       caller(L).PosUp();
       caller(L).SetStatus(KStepLuaScript::Repeating);
       return 0;
     }},
    {"EndWait",
     [](lua_State* L) {
       caller(L).SetStatus(KStepLuaScript::Running);
       return 0;
     }},
    {"Resume",
     [](lua_State* L) {
       // Pausing ends this step, and the next Activate goes on with the following line.
       caller(L).SetStatus(KStepLuaScript::Pausing);
       return 0;
     }},
    {"Exit",
     [](lua_State* L) {
       caller(L).SetStatus(KStepLuaScript::Ended);
       return 0;
     }},
    {"WaitForEvent",
     [](lua_State* L) {
       caller(L).WaitForEvent(lua_tostring(L, 1));
       return 0;
     }},
    {"Goto",
     [](lua_State* L) {
       // The target is looked up in the script's text, so a jump may lead forward to a Label line
       // that hasn't run. Label itself does nothing.
       caller(L).GotoLabel(lua_tostring(L, 1));
       return 0;
     }},
    {"Label", [](lua_State*) { return 0; }},
};

class StepScripts : public testing::Test {
 protected:
  StepScripts() { trace.clear(); }
  // Destroys scripts that haven't ended, so they can't run in the next test.
  ~StepScripts() override { scripts = {}; }

  // Returns null if the text can't be loaded. Otherwise the list owns the script, and the pointer
  // is good until the list drops it, which happens once the script has ended.
  KStepLuaScript* start(const std::string& text) {
    storage.write("script/story.lua", text);
    auto script = std::make_unique<KStepLuaScript>();
    script->Init();
    script->RegisterFunctions(kFunctions, std::size(kFunctions));
    if (!script->Load("\\script\\story.lua")) return nullptr;
    script->SetStatus(KStepLuaScript::Running);
    return scripts.Add(std::move(script));
  }

  // The closing "end;--main" is required: Load finds the end of main by it and refuses a plain
  // "end".
  KStepLuaScript* startMain(const std::string& body) {
    return start("function main()\r\n" + body + "end;--main\r\n");
  }

  // The output of each step, until all scripts have ended.
  std::string steps() {
    // The limit of 50 keeps a script that never ends from hanging the test. A "|" marks the end of
    // each step.
    std::string all;
    for (int i = 0; i < 50 && !scripts.IsEmpty(); ++i) {
      scripts.Activate();
      all += trace + "|";
      trace.clear();
    }
    return all;
  }

  StorageFolder storage;
};

TEST_F(StepScripts, RunLineByLineUntilALineStopsThem) {
  // In the third case n becomes 1 and then 2, each time written and followed by Wait, so the same
  // line runs again in the next step. At 3 EndWait sets Running and "on" follows at once, which
  // gives "1 |2 |on |". A jump to an unknown label goes on with the next line.
  const struct {
    const char *body, *steps;
  } cases[] = {
      {"Write(1)\r\nWrite(2)\r\n", "1 2 |"},
      {"Write(1)\nResume()\n\nWrite(2)\n", "1 |2 |"},
      {"n = 0\r\nn = n + 1 if n < 3 then Write(n) Wait() else EndWait() end\r\nWrite('on')\r\n",
       "1 |2 |on |"},
      {"Write(1)\r\nExit()\r\nWrite(2)\r\n", "1 |"},
      {"Write(1)\r\nmissing()\r\nWrite(2)\r\n", "1 2 |"},  // an error is reported, the next line runs
      {"local x = 1\r\nWrite(x)\r\n", "nil |"},            // only globals survive a line
      {"Write(1)\r\nGoto('b')\r\nWrite(2)\r\nLabel(\"b\");\r\nWrite(3)\r\n", "1 3 |"},
      {"Write(1)\r\nGoto('nowhere')\r\nWrite(2)\r\n", "1 2 |"},
      {"Label(\"a\")\r\nGoto('a')\r\n", "|"},  // an endless loop ends the script
  };
  for (const auto& c : cases) {
    ASSERT_TRUE(startMain(c.body)) << c.body;
    EXPECT_EQ(steps(), c.steps) << c.body;
  }
}

TEST_F(StepScripts, ChooseAmongBranches) {
  const std::string chain =
      "\tif (a == 1) then -- first\r\n\t\tWrite('one')\r\n\telseif a == 2 then\r\n\t\tWrite('two')\r\n"
      "\telseif (a == 3) "
      "then\r\n\t\tWrite('three')\r\n\telse\r\n\t\tWrite('other')\r\n\tend\r\nWrite('after')\r\n";
  // Indexed by a, which starts at 1. The value 4 matches no condition and reaches the else branch.
  const char* const words[] = {"", "one", "two", "three", "other"};
  for (int a = 1; a <= 4; ++a) {
    ASSERT_TRUE(startMain("a = " + std::to_string(a) + "\r\n" + chain));
    EXPECT_EQ(steps(), std::string(words[a]) + " after |");
  }
  // Here a pause inside a nested else must resume in that branch, giving "|b c d |". The name
  // "friend" contains "end" and must not be taken for the end of a block.
  const struct {
    const char *body, *steps;
  } cases[] = {
      {"if 1 then\nWrite('yes')\nend\nWrite('on')\n", "yes on |"},
      {"if nil then\nWrite('yes')\nend;\nWrite('on')\n", "on |"},
      {"if nil then\nWrite('yes')\nelse\nWrite('no')\nend\nWrite('on')\n", "no on |"},
      {"if 1 then\nif nil then\nWrite('a')\nelse\nResume()\nWrite('b')\nend\nWrite('c')\nend\nWrite('d')\n",
       "|b c d |"},
      {"if nil then\nWrite(1)\nelseif 1 then\nWrite(2)\nend\nWrite(3)\n", "2 3 |"},
      {"friend = 1\nif friend then\nWrite('yes')\nend\n", "yes |"},
      {"if 1 then\nWrite(1)\nend\nif 1 then\nWrite(2)\nend\n", "1 2 |"},
  };
  for (const auto& c : cases) {
    ASSERT_TRUE(startMain(c.body)) << c.body;
    EXPECT_EQ(steps(), c.steps) << c.body;
  }
}

TEST_F(StepScripts, HandleMessages) {
  KStepLuaScript* script = start(
      "function OnHello(from, data)\r\nWrite('hello', data)\r\nend\r\nfunction OnGo(from, data)\r\nsender = "
      "from\r\n"
      "end\r\nfunction main()\r\nWrite(1)\r\nWaitForEvent('Go')\r\nWrite(2, sender)\r\nend;--main\r\n");
  ASSERT_TRUE(script);
  scripts.Activate();
  // The script is waiting for "Go", so the second step writes nothing.
  scripts.Activate();
  EXPECT_EQ(trace, "1 ");
  std::string name = "Hello";
  // A message is queued and handled in the next step by the function named "On" plus its name.
  // Handling Hello doesn't end the wait for Go.
  scripts.SendMessage(name.c_str(), "Lê");
  name = "other";  // the texts were copied
  scripts.Activate();
  EXPECT_EQ(trace, "1 helloLê ");
  EXPECT_EQ(script->status(), KStepLuaScript::Waiting);

  // An empty message name and a null target are refused.
  EXPECT_FALSE(script->AddMessage(nullptr, "", "x"));
  EXPECT_FALSE(script->SendMessage(nullptr, "Go", "x"));
  {
    KStepLuaScript other;
    EXPECT_TRUE(other.SendMessage(script, "Go", ""));
    // Taken while the sender still exists. The message carries this number and no pointer, so it
    // can be handled after the sender is destroyed. OnGo keeps it in a global, because parameters
    // don't outlast the handler.
    name = std::to_string(ScriptNumber(other.state()));
  }
  scripts.Activate();  // the sender is gone
  EXPECT_EQ(trace, "1 helloLê 2" + name + " ");
  EXPECT_TRUE(scripts.IsEmpty());
}

TEST_F(StepScripts, RunFromAFile) {
  storage.write("plain.lua", "function main()\nWrite(1)\n\n\nend;--main");
  // Needs no Init call, unlike the scripts from start(). The file also has blank lines and no line
  // break at its end, which must not disturb the steps.
  auto script = std::make_unique<KStepLuaScript>(0);
  script->RegisterFunctions(kFunctions, std::size(kFunctions));
  ASSERT_TRUE(script->GetExeBufferFromFile("\\plain.lua"));
  script->SetStatus(KStepLuaScript::Running);
  scripts.Add(std::move(script));
  EXPECT_EQ(steps(), "1 |");
}

TEST_F(StepScripts, NeedACompleteMain) {
  // The first text lacks the end mark, the second the head of main, and the third has a line that
  // doesn't compile. All three fail on loading, before a line has run.
  EXPECT_FALSE(start("function main()\r\nWrite(1)\r\nend\r\n"));
  EXPECT_FALSE(start("Write(1)\r\nend;--main\r\n"));
  EXPECT_FALSE(startMain("Write(\r\n"));
  KStepLuaScript script;
  EXPECT_FALSE(script.Load(nullptr));
  EXPECT_FALSE(script.Load("\\script\\none.lua"));
  // A script with nothing loaded has nothing to do, which counts as success.
  EXPECT_TRUE(script.Active());
}

TEST_F(StepScripts, RewriteBlocksAsJumps) {
  storage.write(
      "a.lua",
      "function main()\n  if a then\n    x()\n  else\n    y()\n  end\nif b then z() end\nend;--main\nt()");
  // The same source with CR LF must load just as well, and the output has plain LF in both cases.
  std::string unix = storage.read("a.lua"), dos = std::regex_replace(unix, std::regex("\n"), "\r\n");
  storage.write("b.lua", dos);
  std::string texts[2];
  for (const int i : {0, 1}) {
    KLubCmpl_Blocker source;
    KLineNode* const main = source.Load(i ? "\\b.lua" : "\\a.lua", 0);
    ASSERT_TRUE(main);
    source.ScanIf(main);
    EXPECT_EQ(source.GetBuffer(&texts[i]), texts[i].size());
    EXPECT_TRUE(source.Write("\\out.lua"));
    EXPECT_EQ(storage.read("out.lua"), texts[i]);
    EXPECT_EQ(std::count(texts[i].begin(), texts[i].end(), '\r'), 0);
  }
  EXPECT_NE(texts[0], texts[1]);  // label numbers are never used twice
  // Label numbers depend on what was rewritten before, so they are replaced by "#" before
  // comparing.
  const std::regex number("Label(\\d+)");
  // The if over several lines becomes one line that jumps to a label per branch. The bodies move
  // to the end of main and jump back to the return label behind the old block. An if on a single
  // line stays as it is.
  EXPECT_EQ(std::regex_replace(texts[0], number, "Label#"),
            "function main()\n"
            "  if a then  Goto(\"AutoLabel#\") else Goto(\"AutoLabel#\") end;\n"
            "\nLabel(\"ReturnLabel#\");\n"
            "if b then z() end\n"
            "\nLabel(\"AutoLabel#\");\n    x()\nGoto(\"ReturnLabel#\");\n"
            "\nLabel(\"AutoLabel#\");\n    y()\nGoto(\"ReturnLabel#\");\n"
            "end;--main\nt()\n");
}

TEST(KScriptCache, LoadsEachFileOnce) {
  const StorageFolder storage;
  storage.write("a.lua", "x = 5");
  KScriptCache cache;
  KCacheNode* const node = cache.GetNode("\\a.lua", nullptr);
  ASSERT_TRUE(KScriptCache::script(node));
  EXPECT_EQ(KScriptCache::script(node)->ModifyTable("x"), 1);
  // Asking again gives the same node, so the file isn't loaded a second time. For a file that
  // doesn't exist script() gives null, which callers have to check.
  EXPECT_EQ(cache.GetNode("\\a.lua", nullptr), node);
  EXPECT_EQ(KScriptCache::script(cache.GetNode("\\none.lua", nullptr)), nullptr);
}

}  // namespace
