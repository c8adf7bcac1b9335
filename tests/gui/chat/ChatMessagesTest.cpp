#include "ChatTest.h"
#include "model/chat/ChatLines.h"
#include "protocol/ChatReplies.h"
#include "protocol/Relations.h"
#include "scene/entities/ZELEntity.h"

namespace {

using ChatMessages = ChatTest;

TEST(ChatLineReader, TakesOnlyWhatTheMessageHolds) {
  const std::string head = fromHex("0e01 00000000 1a000000 2b000000 02000000 ffffffff 07000000 ffffffff 05");
  const std::string link = fromHex("01000000 09000000") + std::string(32, 'k') + fromHex("03 0201");
  const auto read = [](const std::string& bytes) { return readChatLine({bytes.data(), bytes.size()}); };

  const ChatMessage line =
      read(head + std::string(40, 'n') + '\0' + std::string(300, 't') + '\0' + link + link + "rest").value();
  EXPECT_EQ((std::array{line.type, line.code, line.titleForm, line.senderId}),
            (std::array{26u, 43u, 2u, 7u}));
  EXPECT_EQ(line.senderName, std::string(31, 'n'));
  EXPECT_EQ(line.text, std::string(255, 't'));
  ASSERT_EQ(line.links.size(), 2u);
  EXPECT_EQ(line.links[1].objectId, 9u);
  EXPECT_EQ(line.links[1].name, std::string(32, 'k'));
  EXPECT_EQ(line.links[1].attrWord, 0x0102);

  EXPECT_EQ(read(head + "An")->senderName, "An");
  EXPECT_EQ(read(head + "An")->text, "");
  EXPECT_FALSE(read(head.substr(0, 30)));
}

ChatMessage read(uint32_t channel, std::string_view text) {
  const std::string bytes =
      buildChatLine({.type = channel}, "An", text, {{.name = fixedText<32>("x\n[GM] y-")}}).bytes();
  return readChatLine({bytes.data(), bytes.size()}).value();
}

TEST(ChatLineReader, WhatAPlayerWritesIsOneLine) {
  const std::string forged = "hi\r\n[Hệ thống] Bạn đã trúng";
  for (const uint32_t channel :
       {ChatType::Nearby, ChatType::Private, ChatType::World, ChatType::StallAdvert}) {
    EXPECT_EQ(read(channel, forged).text, "hi [Hệ thống] Bạn đã trúng") << channel;
    EXPECT_EQ(read(channel, forged).links.at(0).name, "x [GM] y-") << channel;
  }
  EXPECT_EQ(read(ChatType::System, forged).text, forged) << "the game may write several lines";
  const std::pair<std::string, std::string> cases[] = {
      {"a" + std::string(120, '\n') + "b", "a b"},
      {"a" + std::string(90, ' ') + "[Hệ thống]", "a [Hệ thống]"},  // blanks that fill the row
      {"a\u00A0\u3000\u2003 b", "a b"},
      {"a \u223C\u223C\u223C [Hệ thống]", "a [Hệ thống]"},    // the usual font for Chinese has no ink for it
      {"\xFE a\xEF\x80\x81", "\xFE a\xEF\x80\x81"},           // an item and a face
      {"a \u00AD \u2060 \u202E [Hệ thống]", "a [Hệ thống]"},  // letters that aren't drawn
      {"a \xFE \xFE \xFE [Hệ thống]", "a \xFE [Hệ thống]"},   // only one item is named
  };
  for (const auto& [text, line] : cases) EXPECT_EQ(read(ChatType::World, text).text, line) << text;
}

TEST(ChatLineReader, MarksLeaveTheGamesLinesButNamesInAngleBracketsStay) {
  const std::pair<const char*, const char*> cases[] = {
      {"<GM> Bảo trì lúc 20:00", "<GM> Bảo trì lúc 20:00"},
      {"<n color=\"255,0,0\">Bảo trì</n> lúc 20:00", "Bảo trì lúc 20:00"},
      {"<p><n color=\"255,0,0\">Bảo trì lúc", "Bảo trì lúc"}};  // its end was cut off
  for (const auto& [text, shown] : cases) EXPECT_EQ(read(ChatType::System, text).text, shown);
}

// A second line could seem to come from the game. But the server knows him only by his real name.
TEST_F(ChatMessages, ASendersNameIsDrawnAsOneLineAndUsedAsItIs) {
  const std::string name =
      "An\u3164"
      "2k\nB";
  receive(ChatType::World, name, "chào");
  test.run(0.3f);
  EXPECT_TRUE(sees("An 2k B: ")) << screenTexts();
  open();
  EXPECT_TRUE(sees("An 2k B: ")) << screenTexts();
  ASSERT_TRUE(tap("sender " + name));
  ASSERT_TRUE(tap("Kết bạn"));
  EXPECT_EQ(allSent<stRelationStatusCmd>().back().name.text(), name);
}

TEST_F(ChatMessages, AppearWhereChannelAndKindSay) {
  const struct {
    uint32_t channel, kind;
    const char* text;
    bool window, mini, marquee, box;
  } cases[] = {
      {26, 0, "a", true, true, false, false},
      {6, 10, "b", false, true, false, false},
      {6, 18, "c", false, true, false, false},
      {29, 0, "d", false, true, false, false},
      {6, 20, "An đánh bại Bình", false, true, false, false},
      {6, 25, "e", true, true, true, false},
      {6, 19, "f", true, true, false, true},
      {8, 0, "g", false, false, false, true},
      {16, 0, "h", false, false, false, false},
      {23, 0, "i", false, false, false, false},
      {25, 0, "j", false, false, false, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.text);
    const size_t inWindow = chat().messages().size(), inMini = miniChat().lines().size();
    app().scenes.running()->removeChild("__sys_msg_run__");
    receive(c.channel, "", c.text, c.kind);
    EXPECT_EQ(chat().messages().size() > inWindow, c.window);
    EXPECT_EQ(miniChat().lines().size() > inMini, c.mini);
    EXPECT_EQ(app().scenes.running()->child("__sys_msg_run__") != nullptr, c.marquee);
    EXPECT_EQ(tap("OK"), c.box);
  }
}

// Words and codes that mark a battle report in a notice mean nothing in a player's line.
TEST_F(ChatMessages, OfPlayersAlwaysReachTheWindow) {
  const struct {
    uint32_t channel, code;
    const char* text;
  } lines[] = {{ChatType::Private, 0, "Bạn đang ở đâu?"},
               {ChatType::OwnPrivate, 0, "Tôi đang ở thành"},
               {ChatType::Team, 0, "tấn công con bên trái"},
               {ChatType::World, 43, "Quốc chiến!"},
               {ChatType::Emotion, 5, "An cười"}};
  for (const auto& line : lines) {
    receive(line.channel, "An", line.text, line.code);
    EXPECT_EQ(chat().messages().back().text, line.text);
  }
  receive(ChatType::Country, "", "An bị bắt giam");
  EXPECT_NE(chat().messages().back().text, "An bị bắt giam") << "nobody wrote this one";
}

TEST_F(ChatMessages, AreNeverTakenAsAFormat) {
  const std::string text = "%s%n%99999d";
  open();
  receive(ChatType::World, "%s%s", text);
  EXPECT_TRUE(sees(text) && sees("%s%s: "));

  receive(ChatType::System, "", text, 11);
  test.frame();
  const Scene& scene = *app().scenes.running();
  EXPECT_EQ(scene.child("__global_toast__")->child<Label>(1)->text(), text);
  receive(ChatType::System, "", text, 20);
  EXPECT_EQ(scene.child<Label>("__sys_msg_run__")->text(), text);
  receive(ChatType::Popup, "", "Hộp " + text);
  EXPECT_TRUE(sees("Hộp " + text));
}

TEST_F(ChatMessages, AnAnnouncementHasNoMarksAndNamesItsItem) {
  feed(buildChatLine({.type = ChatType::System, .code = 20}, "",
                     "<p><n color=\"255,0,0\">Minh rèn thành công \xFE!</n></p>",
                     {{.baseId = 1, .objectId = 9}}));
  EXPECT_EQ(chat().messages().back().text, "Minh rèn thành công \xFE!");
  EXPECT_EQ(app().scenes.running()->child<Label>("__sys_msg_run__")->text(),
            "Minh rèn thành công (Kiếm sắt)!");
}

TEST_F(ChatMessages, ShowBubblesOverTheirSenders) {
  enterMap("fenghuangcheng-main", 45, 54);
  ZELEntity& other = addCharacter(7, "An", 46, 54);
  ZELEntity& elder = addNpc(9, 5001, 48, 54);
  const auto isBubbleOver = [](ZELEntity& entity) {
    const Node* const bubble = entity.find(ZELEntity::kChatBubbleName);
    return bubble && bubble->isVisible();
  };
  const auto hasBubble = [&] { return isBubbleOver(other); };
  feed(buildChatLine({.type = ChatType::NpcSpeech, .senderId = 7}, "An", "x"));
  EXPECT_FALSE(hasBubble()) << "that channel is for NPCs only";
  feed(buildChatLine({.type = ChatType::Nearby, .senderId = 7}, "An", "x"));
  test.run(8);
  EXPECT_TRUE(hasBubble());
  test.run(2);
  EXPECT_FALSE(hasBubble());
  receive(ChatType::StallAdvert, "An", "x");
  test.run(11);
  EXPECT_TRUE(hasBubble());

  feed(buildChatLine({.type = ChatType::Nearby, .senderId = 9}, "", "x"));
  EXPECT_TRUE(isBubbleOver(elder));
  test.run(10);
  EXPECT_FALSE(isBubbleOver(elder));
  receive(ChatType::StallAdvert, elder.m_name, "x");
  EXPECT_TRUE(isBubbleOver(elder)) << "a stall may stand without its player";
}

TEST_F(ChatMessages, InvitationsAreAnsweredOnlyWhenAccepted) {
  for (const auto& [kind, request] : {std::pair{62u, "0457"}, {63u, "0458"}, {67u, "046c"}}) {
    sent.clear();
    receive(ChatType::System, "", "x", kind);
    ASSERT_TRUE(tap(kind == 67 ? "Tôi không muốn đi" : "Không đi"));
    EXPECT_TRUE(sent.empty());
    receive(ChatType::System, "", "x", kind);
    ASSERT_TRUE(tap("Đi ngay"));
    EXPECT_EQ(lastSentHex().substr(0, 4), request);
    EXPECT_EQ(lastSentHex().size(), 12u);
  }
}

TEST_F(ChatMessages, ABoxThatIsReplacedComesBack) {
  receive(ChatType::Popup, "", "Bảo trì lúc 20 giờ");
  receive(ChatType::System, "", "x", 62);
  receive(ChatType::System, "", "x", 63);
  for (const char* const key : {"Đi ngay", "Đi ngay", "OK"}) {
    EXPECT_TRUE(tap(key)) << screenTexts();
    test.run(1);
  }
  EXPECT_EQ(allSent<JoinImperialCityEvent>().size(), 1u);
  EXPECT_EQ(allSent<JoinTreasurePalaceEvent>().size(), 1u);
}

TEST_F(ChatMessages, ItemsOfAnOwnPrivateLineBelongToThePlayer) {
  feed(buildChatLine({.type = ChatType::OwnPrivate}, "An", "\xFE", {{.baseId = 1, .objectId = 9}}));
  EXPECT_EQ(chat().messages().back().displayName, kOwnName);
  receive(ChatType::OwnPrivate, "An", "x");
  EXPECT_EQ(chat().messages().back().displayName, "An");
}

}  // namespace
