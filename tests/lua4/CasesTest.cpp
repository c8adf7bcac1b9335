// Runs the scripts in cases/, as text and precompiled, and compares their output.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "lua4/lua.h"

namespace {

namespace fs = std::filesystem;

std::string contents(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

std::string outputOf(const std::string& script, bool alone) {
  testing::internal::CaptureStdout();
  lua_State* L = lua_open(0);
  lua_baselibopen(L), lua_iolibopen(L), lua_strlibopen(L), lua_mathlibopen(L), lua_dblibopen(L);
  if (!alone) lua_dofile(L, "prelude.lua");
  lua_dofile(L, script.c_str());
  lua_close(L);
  return testing::internal::GetCapturedStdout();
}

// Messages name files without a folder, and some scripts write: they run in a copy.
class LuaCases : public testing::Test {
 protected:
  LuaCases() {
    // mkdtemp replaces the XXXXXX in place, so it needs a writable string.
    std::string folder = (fs::temp_directory_path() / "lua4-XXXXXX").string();
    m_folder = mkdtemp(folder.data());
    fs::copy("lua4/cases", m_folder);
    fs::current_path(m_folder);
  }
  ~LuaCases() override {
    // Leaves the folder before deleting it.
    fs::current_path(m_before);
    fs::remove_all(m_folder);
  }

  void check(const std::string& ending) {
    int run = 0;
    for (const auto& entry : fs::directory_iterator(".")) {
      const std::string script = entry.path().filename().string();
      if (!script.ends_with(ending) || script == "prelude.lua") continue;
      std::string name = script.substr(0, script.size() - ending.size());
      const bool alone = name.starts_with("queens") || name == "instructions";
      // A stripped script without an .out file of its own shares that of the plain one.
      if (!fs::exists(name + ".out")) name = name.substr(0, name.find("-stripped"));
      EXPECT_EQ(outputOf(script, alone), contents(name + ".out")) << script;
      ++run;
    }
    // Without this, a folder with no matching scripts would pass.
    EXPECT_GT(run, 10);
  }

 private:
  // Set before the constructor's body changes the current folder.
  fs::path m_before = fs::current_path(), m_folder;
};

TEST_F(LuaCases, GiveTheirOutputAsText) { check(".lua"); }
TEST_F(LuaCases, GiveTheirOutputPrecompiled) { check(".luac"); }

}  // namespace
