/*
 * Checks that the options of automatic play come back from their file as they were set, and that
 * the storage password takes a separate way through the app's password store under the file's
 * name. The tests change the global autoOptions and g_ScenePlaceVN, save, replace or clear what is
 * in memory, load and compare. Other tests prepare a file by hand, to see how loading treats
 * settings of another origin.
 */
#include "older/world/autoplay/AutoPlayTest.h"

#include "engine/base/App.h"
#include "engine/system/Store.h"
#include "older/world/autoplay/AutoFiles.h"
#include "older/world/autoplay/KScenePlaceCVN.h"

namespace {

TEST_F(AutoPlayTest, OptionsLastOverARestart) {
  autoOptions->set(Auto::Life1, std::string("35"));
  autoOptions->set(Auto::QuanhDiemCK, true);  // the other ways to move go off
  autoOptions->set(Auto::AIPassRuongEdit, std::string("123456"));
  autoOptions->set(Auto::ChatNhamEdit, std::string("Xin chào"));
  autoOptions->m_stateSkills = {20, 0, 21};
  std::string route = "100,200 300,400";
  // Fills the route up to 64 points. The last has i = 63 and so reads 51263,102463, whose second
  // number is beyond 65535, so coordinates cut to 16 bits would show in the last comparison.
  for (int i = 2; i < 64; ++i) route += textf(" %d,%d", 51200 + i, 102400 + i);
  g_ScenePlaceVN->LoadNode(route);
  autoOptions->save();
  const std::string file = folder.read(autoOptions->file());
  EXPECT_EQ(file.find("123456"), std::string::npos);

  *autoOptions = {};
  // The route lives outside autoOptions, so it is emptied separately; otherwise the points still
  // in memory would pass for loaded ones.
  g_ScenePlaceVN->LoadNode("");
  autoOptions->load();
  EXPECT_EQ(autoOptions->number(Auto::Life1), 35);
  EXPECT_TRUE(autoOptions->on(Auto::QuanhDiemCK));
  EXPECT_FALSE(autoOptions->on(Auto::DCNgauNhienCK));
  EXPECT_EQ(autoOptions->text(Auto::AIPassRuongEdit), "123456");
  EXPECT_EQ(autoOptions->text(Auto::ChatNhamEdit), "Xin chào");
  EXPECT_EQ(autoOptions->m_stateSkills[2], 21);
  EXPECT_EQ(g_ScenePlaceVN->routePoint(1), (POINT{300, 400}));
  EXPECT_EQ(g_ScenePlaceVN->routePoint(63), (POINT{51263, 102463}));
}

// The main skill is saved before automatic play opens for the first time.
TEST_F(AutoPlayTest, ANewCharacterGetsAllOfTheOperatorsSettings) {
  engine::app().files.setSearchPaths({folder.path()});
  folder.write("vq50ai/autobasic.ini", "[EEEE]\r\nChatNhamEdit=Mua ngọc\r\n[SelMagic]\r\nSelMagic0=20\r\n");
  DelFile(autoOptions->file().c_str());
  folder.write("settings/Skills.txt", "SkillId\r\n1\r\n2\r\n");
  own.m_SkillList.Add(1, 1);
  // The options file was deleted above, so the assertion below holds only if choosing the skill
  // has written a new one.
  Player[1].SetLeftSkill(1, true);
  ASSERT_TRUE(isFileExist(autoOptions->file().c_str()));
  autoOptions->load();
  EXPECT_EQ(autoOptions->text(Auto::ChatNhamEdit), "Mua ngọc");
  EXPECT_EQ(autoOptions->m_stateSkills[0], 20);
}

// A password in an older file moves into the platform's store.
TEST_F(AutoPlayTest, APlainPasswordIsTakenOver) {
  folder.write(autoOptions->file(), "[AAAA]\r\nAIPassRuongEdit=4321\r\nLife1=44\r\n");
  autoOptions->load();
  EXPECT_EQ(autoOptions->text(Auto::AIPassRuongEdit), "4321");
  EXPECT_EQ(folder.read(autoOptions->file()).find("4321"), std::string::npos);
  EXPECT_EQ(autoOptions->number(Auto::Life1), 44);
}

// An update may have another text for it.
TEST_F(AutoPlayTest, AnUnknownChoiceBecomesTheUsualOne) {
  for (const auto& [saved, loaded] : {std::pair{"Về thành", "Về thành"}, {"Trả đũa", "Đánh trả"}}) {
    autoOptions->set(Auto::SelfPK, std::string(saved));
    autoOptions->save();
    autoOptions->load();
    EXPECT_EQ(autoOptions->text(Auto::SelfPK), loaded);
  }
}

// The platform's store may answer long after the options were loaded.
TEST_F(AutoPlayTest, OnlyAChangedPasswordIsSaved) {
  auto& passwords = engine::app().passwords;
  const std::string file = autoOptions->file();
  passwords.set(file, "1234");
  autoOptions->save();
  EXPECT_EQ(passwords.get(file), "1234");
  // The empty text counts as a change too: whoever clears the password must not find the old one
  // in the store again.
  for (const char* password : {"5678", ""}) {
    autoOptions->set(Auto::AIPassRuongEdit, std::string(password));
    autoOptions->save();
    EXPECT_EQ(passwords.get(file), password);
  }
}

TEST_F(AutoPlayTest, TheDefaultsHaveNoPassword) {
  autoOptions->set(Auto::AIPassRuongEdit, std::string("1234"));
  autoOptions->save();
  own.m_AutoFight = 0;
  ASSERT_TRUE(autoOptions->restoreDefaults());
  autoOptions->load();
  EXPECT_EQ(autoOptions->text(Auto::AIPassRuongEdit), "");
}

TEST_F(AutoPlayTest, LargeAmountsStayLarge) {
  autoOptions->set(Auto::AIRutTienEdit, std::string("999999999999"));
  // The text is far above INT_MAX (2147483647), and the number stops there instead of wrapping
  // round to a small or negative amount.
  EXPECT_EQ(autoOptions->number(Auto::AIRutTienEdit), INT_MAX);
}

TEST_F(AutoPlayTest, SplitsTexts) {
  EXPECT_EQ(split_str("a,,b", ","), (std::vector<std::string>{"a", "", "b"}));
  EXPECT_EQ(split_str("1 2 ", " "), (std::vector<std::string>{"1", "2", ""}));
  EXPECT_EQ(split_str("ab", ""), std::vector<std::string>{"ab"});
}

}  // namespace
