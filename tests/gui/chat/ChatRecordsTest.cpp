#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "render/catalogs/ZELFaceInfo.h"
#include "res/tables/ZELTableManager.h"
#include "support/GameTest.h"

namespace {

using ChatContent = EmptySceneTest;
using ChatRouting = GameTest;

template <class Test>
std::vector<uint32_t> typesWhere(Test test) {
  std::vector<uint32_t> types;
  for (uint32_t type = 1; type < 40; ++type)
    if (test(type)) types.push_back(type);
  return types;
}

TEST(ChatChannels, BelongToTheirTabs) {
  const auto inTab = [](uint32_t tab) {
    return typesWhere([tab](uint32_t type) { return ZELGuiChat::matchesTab(type, tab); });
  };
  EXPECT_EQ(inTab(0).size(), 39u);
  EXPECT_EQ(inTab(10), (std::vector<uint32_t>{1, 9, 10, 11}));
  EXPECT_EQ(inTab(6), (std::vector<uint32_t>{5, 6, 8, 28, 29, 30, 31, 32, 34}));
  EXPECT_EQ(inTab(26), std::vector<uint32_t>{26});
  EXPECT_EQ(typesWhere(ZELGuiChat::isPlayerChatType),
            (std::vector<uint32_t>{1, 2, 3, 4, 7, 9, 10, 11, 12, 13, 14, 26}));
}

TEST(ChatChannels, ColorSystemLinesByTheirCode) {
  EXPECT_EQ(ZELGuiChat::getColorForType(32, 18), (Color4B{128, 255, 0}));
  EXPECT_EQ(ZELGuiChat::getColorForType(32, 19), (Color4B{255, 60, 60}));
  EXPECT_EQ(ZELGuiChat::getColorForType(6, 11), (Color4B{255, 60, 60}));
  EXPECT_EQ(ZELGuiChat::getColorForType(6, 0), (Color4B{255, 230, 80}));
  EXPECT_EQ(ZELGuiChat::getColorForType(99, 15), (Color4B{200, 200, 200}));
}

TEST(ChatChannels, MarkASenderWithAnOfficeOrACountry) {
  const struct {
    uint32_t code, form;
    std::string office, country;
  } cases[] = {{35, 1, "", ""},         {37, 2, "Bổ đầu", ""},    {43, 1, "Quốc vương", ""},
               {43, 2, "Nữ vương", ""}, {47, 1, "", "Tống quốc"}, {56, 1, "", "Sở quốc"},
               {57, 1, "", ""}};
  for (const auto& c : cases) {
    const ChatDisplayInfo info = ZELGameGuiManager::getChatDisplayInfo(c.code, c.form);
    EXPECT_EQ(info.officeTitle, c.office) << c.code;
    EXPECT_EQ(info.countryName, c.country) << c.code;
  }
}

TEST(VoiceToken, IsAWellFormedIdAndAtMostThirtySeconds) {
  std::string id;
  int seconds = 0;
  EXPECT_TRUE(ZELVoiceMessage::parseToken(ZELVoiceMessage::makeToken("a_B-9", 30), id, seconds));
  EXPECT_EQ(id, "a_B-9");
  EXPECT_FALSE(ZELVoiceMessage::parseToken("[v:abc:31]", id, seconds));
  EXPECT_EQ(seconds, 31);
  for (const std::string& text : std::initializer_list<std::string>{
           "[v:a:1]", "[v:a b:3]", "[v:../x:3]", "[v:abc:+3]", "[v:abc:]", "[v::1234]", "[v:abcdef]",
           "[v:abc:4294967297]", "[v:" + std::string(33, 'a') + ":3]"})
    EXPECT_FALSE(ZELVoiceMessage::parseToken(text, id, seconds)) << text;
}

TEST_F(ChatContent, ShowsLinksFacesAndClips) {
  ZELTableManager::getInstance()->objects[9001].name.set("Kiếm");
  ZELGuiChat::LinkNodes links;
  const auto render = [&](const std::string& text) {
    RichText* const rich = RichText::create();
    ZELGuiChat::appendContentElements(rich, text, kWhite, 16, {{5, 9001, "Lâm-x-y"}, {6, 9002, ""}}, links);
    return rich;
  };
  EXPECT_EQ(render("x\xFEy\xFEz\xFE%s")->text(), "xyz%s");
  ASSERT_EQ(links.size(), 2u);
  EXPECT_EQ(dynamic_cast<Label&>(*links[0].first).text(), "Lâm-Kiếm");
  EXPECT_EQ(dynamic_cast<Label&>(*links[1].first).text(), "Giao dịch vật phẩm");
  EXPECT_EQ(links[1].second, 6u);

  const ZELFaceInfo& faces = *ZELFaceInfo::getInstance();
  ASSERT_FALSE(faces.entries().empty());
  const std::string escape = faces.entries()[0].escapes[0];
  const RichText* const withFaces = render("x" + escape + " " + faces.escToPicChar(escape));
  EXPECT_EQ(withFaces->text(), "x ");
  EXPECT_EQ(withFaces->children().size(), 2u);
  EXPECT_EQ(render("[v:abc:12]")->text(), "[Tin thoại 12 giây]");
}

TEST_F(ChatRouting, SendsAMiniChatLinePastTheWindow) {
  ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  gui.removeWindow<ZELGuiChat>();
  gui.addMiniChatMessageOnly(ChatType::System, 1, "Thăng cấp");
  gui.AddClientSystemMessage("");
  EXPECT_FALSE(gui.window<ZELGuiChat>());
  addCharacter(77, "Mai", 5, 5);
  EXPECT_EQ(gui.resolvePlayerTempID("Mai"), 77u);
  EXPECT_EQ(gui.resolvePlayerTempID("Lan"), 0u);
}

}  // namespace
