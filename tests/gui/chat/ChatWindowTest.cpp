#include "ChatTest.h"
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "gui/kit/Widgets.h"
#include "gui/unused/ZELGuiMiniChat.h"
#include "model/PlayerOptions.h"
#include "protocol/ChatReplies.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

using ChatWindow = ChatTest;

std::string paddedHex(std::string text, size_t width) {
  text.resize(width);
  return toHex(text);
}

_Object swordWithId(uint32_t id) {
  _Object item{};
  item.thisId = id;
  item.baseId = 1;
  item.name.set("Hiếm-x");
  item.location = {LocationType::Bag, 0, 0, 0};
  item.count = 1;
  item.upgradeLevel = 3;
  item.kindFlags = 0x0102;
  return item;
}

TEST_F(ChatWindow, SendsAnItemChosenFromTheBagAsALink) {
  feed(stAddObjectPropertyUserCmd{.object = swordWithId(7)});
  open(ChatType::World);
  input().setText("#cuoi");
  ASSERT_TRUE(tap("V.phẩm"));
  ASSERT_TRUE(tap("Kiếm sắt")) << screenTexts();
  EXPECT_EQ(input().text(), "#cuoi [Kiếm sắt]");
  ASSERT_TRUE(tap("chatSend"));
  EXPECT_EQ(lastSentHex(),
            toHex(fromHex("0e01 00000000 1a000000 00000000 01000000 00000000 64000000 00000000 01")) +
                paddedHex(kOwnName, 32) + paddedHex("\uF001 \xFE", 256) + "0100000007000000" +
                paddedHex("Hiếm-x", 32) + "030201");
  EXPECT_EQ(input().text(), "");
}

TEST_F(ChatWindow, IsKeptUntilAnotherCharacterEnters) {
  const struct {
    const char *login, *character;
    bool reconnects, keeps;
  } cases[] = {
      {"minh\n10.0.0.1:7000", kOwnName, false, false}, {"minh\n10.0.0.1:7000", kOwnName, true, true},
      {"minh\n10.0.0.1:7000", kOwnName, false, true},  {"minh\n10.0.0.2:7000", kOwnName, false, false},
      {"lan\n10.0.0.2:7000", kOwnName, false, false},  {"lan\n10.0.0.2:7000", "Hoa", false, false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(c.login) + " " + c.character);
    receive(ChatType::Private, "An", "Chợ Lớn");
    input().setText("/An em ở đâu");
    ZELAutoReconnect::getInstance()->m_login = c.login;
    enterAgain(c.reconnects, c.character);
    open();
    EXPECT_EQ(input().text(), c.keeps ? "/An em ở đâu" : "");
    EXPECT_EQ(sees("Chợ Lớn"), c.keeps) << screenTexts();
  }
}

TEST_F(ChatWindow, ALineBegunBeforeAReconnectGoesWhereItWasMeantTo) {
  feed(stAddObjectPropertyUserCmd{.object = swordWithId(7)});
  open(ChatType::World);
  input().setText("bán ");
  chat().attachItem(7, "Kiếm sắt");
  enterAgain(true);
  ZELGameGuiManager::getInstance()->showChatPanel(true);
  test.pressReturn();
  auto requests = allSent<ChatRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(+requests[0].type, ChatType::World);
  EXPECT_EQ(requests[0].text.text(), "bán \xFE");

  open(ChatType::Private);
  write("/Lan chào");
  for (const auto& [typed, recipient] : {std::pair{"đâu rồi", "Lan"}, {"/Minh đâu rồi", "Minh"}}) {
    enterAgain(true);
    ZELGameGuiManager::getInstance()->showChatPanel(true);
    test.tap(input());  // leaves the cursor behind the suggested name
    test.type(typed);
    test.pressReturn();
    EXPECT_EQ(allSent<ChatRequest>().back().name.text(), recipient);
    EXPECT_EQ(allSent<ChatRequest>().back().text.text(), "đâu rồi");
  }
}

TEST_F(ChatWindow, ThePrivateTabSaysWhoGetsTheLine) {
  open(ChatType::Private);
  receive(ChatType::Private, "Minh", "chào");
  EXPECT_EQ(input().text(), "/Minh ");
  open(ChatType::World);
  input().setText("hẹn ở bến");
  for (const bool reconnects : {false, true}) {
    ASSERT_TRUE(tap("chatTab10"));
    EXPECT_EQ(input().text(), "/Minh hẹn ở bến");
    if (reconnects) enterAgain(true);
    open(ChatType::World);
    EXPECT_EQ(input().text(), "hẹn ở bến") << "he has only looked";
  }
}

TEST_F(ChatWindow, WordsWrittenOnThePrivateTabStayPrivate) {
  receive(ChatType::Private, "Lan", "chào");
  open(ChatType::World);
  test.tap(input());
  test.type("ê");
  open(ChatType::Private);
  test.type(", gặp riêng nhé");
  open(ChatType::World);
  EXPECT_EQ(input().text(), "/Lan ê, gặp riêng nhé");
}

TEST_F(ChatWindow, WhoHasScrolledUpIsNotDisturbedByNewLines) {
  open(ChatType::World);
  const auto receiveSome = [this](int lines) {
    for (int i = 0; i < lines; ++i) receive(ChatType::World, "Lan", textf("câu %d", i));
    test.run(0.1f);
  };
  receiveSome(200);  // as many as are kept: each new one pushes out the oldest
  EXPECT_EQ(rows().offset(), 0);
  rows().setOffset(-1000);
  const Node* const read = rows().row(150);
  const Vec2 before = read->toWorld({});
  receiveSome(5);
  EXPECT_NEAR(read->toWorld({}).y, before.y, 0.5f);
  write("chào cả nhà");
  EXPECT_EQ(rows().offset(), 0);
  receiveSome(1);
  EXPECT_EQ(rows().offset(), 0);
}

TEST_F(ChatWindow, ALineBehindTheVoiceBarIsSeenBeforeItGoes) {
  open(ChatType::World);
  input().setText("nửa câu");
  for (const char* const key : {"chatSend", "chatFaces"}) {
    ASSERT_TRUE(tap("voiceToggle"));
    ASSERT_FALSE(input().isVisible());
    ASSERT_TRUE(tap(key));
    EXPECT_TRUE(input().isVisible()) << key;
    EXPECT_TRUE(allSent<ChatRequest>().empty());
  }
}

TEST_F(ChatWindow, FindsChannelAndRecipientOfATypedText) {
  const struct {
    uint32_t tab;
    const char* typed;
    uint32_t channel;  // 0: nothing is sent and the input stays
    const char *name, *text;
  } cases[] = {
      {10, "ai đó?", 0, "", ""},  // no partner yet
      {0, "  chào ", 2, kOwnName, "chào"},
      {26, "   ", 0, "", ""},
      {26, "/An  chào ", 10, "An", "chào"},
      {26, "/ hi", 0, "", ""},
      {26, "/An ", 0, "", ""},  // the line is still to be written
      {26, "//x y", 26, kOwnName, "//x y"},
      {10, "nữa", 10, "An", "nữa"},
      {ChatType::Team, "đội ơi", 3, kOwnName, "đội ơi"},  // the server knows whether he has one
      {ChatType::System, "hết chưa?", 6, kOwnName, "hết chưa?"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.typed);
    open(c.tab);
    sent.clear();
    write(c.typed);
    const auto requests = allSent<ChatRequest>();
    ASSERT_EQ(requests.size(), c.channel != 0 ? 1u : 0u);
    const std::string left = c.tab == ChatType::Private ? "/An " : "";
    EXPECT_EQ(input().text(), c.channel != 0 ? left : c.typed);
    if (requests.empty()) continue;
    EXPECT_EQ(+requests[0].type, c.channel);
    EXPECT_EQ(requests[0].name.text(), c.name);
    EXPECT_EQ(requests[0].text.text(), c.text);
  }
  ASSERT_EQ(chat().messages().size(), 2u) << "only private lines are echoed";
  EXPECT_EQ(chat().messages()[0].type, 11u);
  EXPECT_EQ(chat().messages()[0].senderName, "An");
  EXPECT_EQ(chat().messages()[0].displayName, kOwnName);
}

TEST_F(ChatWindow, ANameMayHaveABlank) {
  chat().beginPrivateChat("Mai Hoa");
  test.type("ở đâu?");
  test.pressReturn();
  ASSERT_EQ(allSent<ChatRequest>().size(), 1u);
  EXPECT_EQ(allSent<ChatRequest>()[0].name.text(), "Mai Hoa");
  EXPECT_EQ(allSent<ChatRequest>()[0].text.text(), "ở đâu?");
  test.type("tới nhé");
  chat().beginPrivateChat("An");
  EXPECT_EQ(input().text(), "/An tới nhé");
}

TEST_F(ChatWindow, WhatIsTypedBehindTheReturnIsTheNextLine) {
  open();
  test.type("một");
  app().touches.pressKey(engine::Key::Return, false, false);
  test.type("hai");
  EXPECT_EQ(input().text(), "hai");
}

TEST_F(ChatWindow, KeepsALineThatIsTooLong) {
  open();
  std::string text;
  for (int i = 0; i < 85; ++i) text += "ế";
  ASSERT_TRUE(fill("chatInput", text + "x"));
  input().beginEditing();
  test.pressReturn();
  EXPECT_TRUE(sent.empty() && sees("quá dài"));
  EXPECT_EQ(input().text(), text + "x");
  test.pressKey(engine::Key::Backspace);
  test.pressReturn();
  ASSERT_EQ(allSent<ChatRequest>().size(), 1u);
  EXPECT_EQ(allSent<ChatRequest>()[0].text.text(), text);
}

TEST_F(ChatWindow, TheLineGoesOnAfterAFace) {
  open();
  ASSERT_TRUE(tap("chatFaces"));
  ASSERT_TRUE(tap("face10"));
  test.type(" chào");
  test.pressReturn();
  ASSERT_EQ(allSent<ChatRequest>().size(), 1u);
  EXPECT_EQ(allSent<ChatRequest>()[0].text.text(), "\uF00A chào");
}

TEST_F(ChatWindow, KeepsTheTextWhenNothingWentOut) {
  open();
  setConnected(false);
  write("/An chào");
  EXPECT_EQ(input().text(), "/An chào");
  EXPECT_TRUE(chat().messages().empty());
  EXPECT_TRUE(sees("chưa được gửi"));
}

TEST_F(ChatWindow, ResolvesTheLongestItemTokenAndEachOnlyOnce) {
  chat().attachItem(5, "Kiếm");
  chat().attachItem(6, "Kiếm] Dài");
  std::vector<uint32_t> ids;
  EXPECT_EQ(chat().resolveItemTokens("x [Kiếm] Dài] [Kiếm] [Kiếm]", ids), "x \xFE \xFE [Kiếm]");
  EXPECT_EQ(ids, (std::vector<uint32_t>{6, 5}));
}

TEST_F(ChatWindow, LimitsAttachments) {
  input().setText(std::string(247, 'x'));
  chat().attachItem(1, "a");
  EXPECT_TRUE(sees("Nội dung đã quá dài!"));
  input().setText("");
  for (const uint32_t id : {1, 1}) chat().attachItem(id, "a");
  EXPECT_TRUE(sees("đã được gắn vào tin rồi"));
  for (const uint32_t id : {2, 3, 4, 5, 6}) chat().attachItem(id, "a");
  EXPECT_TRUE(sees("tối đa 5 vật phẩm"));
  EXPECT_EQ(input().text(), "[a] [a] [a] [a] [a]");
  input().setText("");
  chat().attachItem(1, "a");
  EXPECT_EQ(input().text(), "[a]") << "it was deleted from the line";
}

TEST_F(ChatWindow, OnlyStrangersAreRejected) {
  receive(ChatType::Private, "Tú", "mua không?");  // he is offered as the next partner
  option::kRejectMessages.set(true);
  open();
  for (const char* const line : {"/Lan chào", "/Minh chào"}) write(line);
  const auto hears = [&](const char* sender, uint32_t type = ChatType::Private) {
    receive(type, sender, "đây");
    return chat().messages().back().senderName == sender && chat().messages().back().text == "đây";
  };
  EXPECT_FALSE(hears("Tú"));
  EXPECT_TRUE(hears("Tú", ChatType::PrivateFromServer)) << "the server's own kind";
  EXPECT_TRUE(hears("Lan")) << "she answers";
}

TEST_F(ChatWindow, AServersCopyOfAnOwnPrivateLineIsNotShown) {
  open();
  write("/An chào");
  receive(ChatType::OwnPrivate, "An", "chào");
  EXPECT_EQ(rows().rows(), 1);
  test.type("đâu rồi?");
  test.pressReturn();
  EXPECT_EQ(allSent<ChatRequest>().size(), 2u) << "typing goes on after a click on the key, too";
}

TEST_F(ChatWindow, KeepsTheNewest200LinesAndNoMoreRows) {
  open();
  receive(ChatType::Private, "Mai", "mai gặp nhé");
  for (int i = 0; i < 205; ++i)
    ZELGameGuiManager::getInstance()->onChatMessageReceived(i % 2 ? 26 : 2, 0, 0, "An", std::to_string(i));
  EXPECT_EQ(chat().messages().front().text, "mai gặp nhé") << "others don't push it out";
  EXPECT_EQ(chat().messages()[1].text, "5");
  EXPECT_EQ(rows().rows(), 201);
  open(ChatType::World);
  EXPECT_EQ(rows().rows(), 100);
}

TEST_F(ChatWindow, APrivateChatShowsNewLines) {
  chat().beginPrivateChat("An");
  EXPECT_EQ(input().text(), "/An ");
  ASSERT_TRUE(tap("chatSend"));
  EXPECT_TRUE(sent.empty()) << "there is only the name";
  test.type("ở đâu?");
  test.pressReturn();
  ASSERT_EQ(allSent<ChatRequest>().size(), 1u);
  EXPECT_EQ(allSent<ChatRequest>()[0].text.text(), "ở đâu?");
  receive(ChatType::Private, "An", "chào");
  receive(ChatType::World, "An", "khác");
  EXPECT_EQ(rows().rows(), 2);
}

// Tabs and other people's lines never change to whom the words go.
TEST_F(ChatWindow, ThePersonStaysUntilTheLineHasGone) {
  const auto lastRecipient = [this] {
    const auto requests = allSent<ChatRequest>();
    return requests.empty() || requests.back().type != ChatType::Private ? "" : requests.back().name.text();
  };
  chat().beginPrivateChat("An");
  receive(ChatType::Private, "Mai", "chào");
  open(ChatType::World);
  test.type("hẹn ở bến");
  test.pressReturn();
  EXPECT_EQ(lastRecipient(), "An");
  EXPECT_EQ(input().text(), "") << "the next line is for the tab";
  ASSERT_TRUE(fill("chatInput", "/An /Mai ở đâu?"));
  test.pressReturn();
  EXPECT_EQ(lastRecipient(), "Mai") << "the name that was typed, not the suggested one";
  EXPECT_EQ(allSent<ChatRequest>().back().text.text(), "ở đâu?");

  open(ChatType::World);
  EXPECT_EQ(input().text(), "") << "nothing is begun, so the tab counts";
  test.type("chào cả nhà");
  test.pressReturn();
  EXPECT_EQ(+allSent<ChatRequest>().back().type, ChatType::World);

  chat().beginPrivateChat("An");
  open(ChatType::World);
  EXPECT_EQ(input().text(), "/An ") << "he was chosen again";

  ASSERT_TRUE(fill("chatInput", ""));
  open(ChatType::Private);
  EXPECT_EQ(input().text(), "/An ");
  open(ChatType::World);
  EXPECT_EQ(input().text(), "") << "the private lines were only read";

  open(ChatType::Private);
  ASSERT_TRUE(fill("chatInput", "x"));  // without the name
  receive(ChatType::Private, "Mai", "đâu rồi?");
  test.pressReturn();
  EXPECT_EQ(lastRecipient(), "An") << "she has written since the first letter";

  ASSERT_TRUE(fill("chatInput", "tới nhé"));
  chat().beginPrivateChat("Mai");
  EXPECT_EQ(input().text(), "/Mai tới nhé");
  ASSERT_TRUE(fill("chatInput", "/Mai /Hoa tới nhé"));
  for (const bool isConnected : {false, true}) {
    setConnected(isConnected);
    ASSERT_TRUE(tap("chatSend"));
  }
  EXPECT_EQ(lastRecipient(), "Hoa") << "the name typed behind the chosen one";
}

TEST_F(ChatWindow, WhoOpensItAnswersTheNewestWhisperUnlessHeHasBegunOrChosen) {
  open(ChatType::Private);
  write("/Lan chào");
  const auto fieldAfterWhisperOf = [this](const char* sender) {
    chat().showPanel(false);
    receive(ChatType::Private, sender, "ê");
    ZELGameGuiManager::getInstance()->showChatPanel(true);
    return input().text();
  };
  EXPECT_EQ(fieldAfterWhisperOf("Mai"), "/Mai ");
  EXPECT_EQ(fieldAfterWhisperOf("Minh"), "/Minh ");
  test.type("tới");
  EXPECT_EQ(fieldAfterWhisperOf("Mai"), "/Minh tới");
  ASSERT_TRUE(fill("chatInput", ""));
  chat().beginPrivateChat("An");
  EXPECT_EQ(fieldAfterWhisperOf("Mai"), "/An ");
}

TEST_F(ChatWindow, ANewWhisperIsAnsweredUnlessAPrivateLineIsBegun) {
  open(ChatType::Private);
  write("/Lan chào");
  app().keyboard.typing()->composing("b", 1);
  receive(ChatType::Private, "Minh", "bán kiếm không?");
  EXPECT_EQ(input().text(), "/Lan ") << "an input method has begun a word to her";
  open(ChatType::World);
  ASSERT_TRUE(fill("chatInput", "50 lượng"));
  receive(ChatType::Private, "Minh", "bán kiếm không?");
  open(ChatType::Private);
  EXPECT_EQ(input().text(), "/Minh 50 lượng");
}

TEST_F(ChatWindow, WhoDeletesTheOfferedNameSeesWhoGetsTheLine) {
  for (const bool reconnects : {false, true}) {
    open(ChatType::Private);
    write("/Lan chào");
    receive(ChatType::Private, "Minh", "bán kiếm không?");
    EXPECT_EQ(input().text(), "/Minh ");
    if (reconnects) enterAgain(true);
    ZELGameGuiManager::getInstance()->showChatPanel(true);
    while (!input().text().empty()) test.pressKey(engine::Key::Backspace);
    test.type("b");
    EXPECT_EQ(input().text(), "/Minh b");
    test.type("án, 5 lượng");
    test.pressReturn();
    EXPECT_EQ(allSent<ChatRequest>().back().name.text(), "Minh");
    EXPECT_EQ(allSent<ChatRequest>().back().text.text(), "bán, 5 lượng");
    test.frame();
    test.pressKey(engine::Key::SelectAll);
    test.type("h");
    EXPECT_EQ(input().text(), "/Minh h") << "typed over the name";
  }
}

TEST_F(ChatWindow, OffersAMenuForOtherSenders) {
  open();
  receive(ChatType::World, kOwnName, "tôi");
  EXPECT_FALSE(sees(std::string("sender ") + kOwnName));
  receive(ChatType::World, "An", "một");
  ASSERT_TRUE(tap("sender An"));
  ASSERT_TRUE(tap("Thông tin"));
  EXPECT_TRUE(sees("Không tra được người chơi này"));

  feed(buildChatLine({.type = ChatType::World, .senderId = 0x1234}, "An", "hai"));
  ASSERT_TRUE(tap("sender An"));
  ASSERT_TRUE(tap("Thông tin"));
  EXPECT_EQ(lastSentHex(), "041d000000000134120000");
  ASSERT_TRUE(tap("sender An"));
  ASSERT_TRUE(tap("Kết bạn"));
  EXPECT_EQ(lastSentHex(), "190300000000" + paddedHex("An", 32) + paddedHex("\2", 9) + paddedHex("\1", 41));
  EXPECT_FALSE(sees("Kết bạn"));
}

TEST_F(ChatWindow, ANameIsPressedAlsoIfANewLinePushesItAway) {
  open(ChatType::World);
  for (int i = 0; i < 30; ++i) receive(ChatType::World, "Lan", "mua kiếm");
  const struct {
    bool isNewLine;
    float moves;
    bool opens;
  } cases[] = {{false, 0, true}, {true, 0, true}, {true, 9, true}, {true, 20, false}};
  for (const auto& c : cases) {
    receive(ChatType::World, "An", "bán kiếm");
    test.run(0.1f);
    const Vec2 at = engine::centerOf(*rows().row(rows().rows() - 1)->find<Node>("sender An"));
    test.endDoubleClick(at);
    test.press(at);
    if (c.isNewLine) receive(ChatType::World, "Lan", "mua kiếm");
    test.run(0.1f);
    test.drag(at - Vec2{0, c.moves});
    test.lift();
    test.run(0.1f);
    EXPECT_EQ(sees("Kết bạn"), c.opens) << &c - cases;
    if (c.opens) EXPECT_TRUE(tap("Thông tin"));
  }
}

TEST_F(ChatWindow, AsksForALinkedItemAndShowsIt) {
  open();
  feed(buildChatLine({.type = ChatType::World}, "An", "\xFE", {{.baseId = 1, .objectId = 9}}));
  ASSERT_TRUE(tap("Kiếm sắt"));
  EXPECT_EQ(lastSentHex(), "0e0c00000000" + paddedHex("An", 32) + "09000000");
  feed(ChatItemDetail{.owner = fixedText<32>("An"), .item = swordWithId(9)});
  EXPECT_TRUE(sees("Của: An"));
  ASSERT_TRUE(tap("Đóng"));
  EXPECT_FALSE(sees("Của: An"));
  feed(ChatItemDetail{.owner = fixedText<32>("An"), .item = swordWithId(9)});
  chat().showPanel(false);
  EXPECT_FALSE(sees("Của: An")) << "it closes with the chat";
}

TEST_F(ChatWindow, ItsPopupsOpenAboveTheWindowsInUse) {
  constexpr int kAfterLongPlay = 2000;
  const auto openWindow = [this] {
    kit::addDimmer(*scene().add(make<Layer>(), {}, zorder::atLeast(kAfterLongPlay)), 255);
  };
  openWindow();
  feed(ChatItemDetail{.owner = fixedText<32>("An"), .item = swordWithId(9)});
  EXPECT_TRUE(tap("closeItemDetail"));
  openWindow();
  ZELGuiChat::showPlayerNameMenu("An", {300, 300}, 1);
  EXPECT_TRUE(tap("Thông tin"));
  open();
  kit::addDimmer(*scene().add(make<Layer>(), {}, zorder::kPanel), 255);
  chat().showPanel(false);
  open();
  ASSERT_TRUE(tap("V.phẩm"));
  EXPECT_TRUE(tap("Đóng"));
}

using ChatStrip = EmptySceneTest;

TEST_F(ChatStrip, ShowsTheThreeNewestLinesAsPlainText) {
  ZELGuiMiniChat* const strip = scene().add(ZELGuiMiniChat::create(), {});
  strip->addMessage(2, 0, 0, "An", "cũ nhất");
  strip->addMessage(6, 0, 0, nullptr, "bảo trì");
  strip->addMessage(26, 0, 0, "An", "\xFE\xFE\uF001");
  strip->addMessage(3, 0, 0, "Bình", "mới");
  EXPECT_FALSE(sees("cũ nhất"));
  EXPECT_TRUE(sees("[TG] An: [Vật phẩm][Vật phẩm]#01"));
  ASSERT_TRUE(sees("[HT] bảo trì"));
  EXPECT_EQ(find("[HT] bảo trì")->color(), kRed);
  EXPECT_GT(find("[HT] bảo trì")->position().y, find("Bình: mới")->position().y);
  test.tap(Vec2{50, 90});
  EXPECT_TRUE(sees("chatInput"));
}

}  // namespace
