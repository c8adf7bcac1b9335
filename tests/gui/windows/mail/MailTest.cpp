/*
 * Plays the server for the inbox and the letter composer: list entries, contents and removals are
 * fed as messages, and the requests that follow the taps are compared as bytes. A mail's content
 * arrives apart from its list entry, so several tests check what is allowed before it comes, or
 * when it comes after another mail was chosen. The composer tests follow a letter through refused
 * sends, lost connections and closed windows. Its text has to survive these for the same
 * character, while attached goods depend on the recipient and on the item still being in the bag.
 */
#include "protocol/Chat.h"
#include "protocol/Mail.h"

#include "engine/widget/Finder.h"
#include "gui/windows/mail/ZELGuiSendMailDialog.h"
#include "model/mail/MailTexts.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "tests/gui/windows/trade/ExchangeTest.h"

namespace {

class MailTest : public ExchangeTest {
 protected:
  // The sender's name is made from the id, so that tests can tap a row by its text, as "Từ7". By
  // default the mail is unread and shows no goods in its list entry.
  void announce(uint32_t id, bool withGoods = false, uint8_t state = 1, uint8_t kind = 0) {
    feed(stAddListMail{.mailId = id,
                       .state = state,
                       .sender = fixedText<32>("Từ" + std::to_string(id)),
                       .hasAttachment = withGoods,
                       .kind = kind});
  }
};

TEST(MailLine, ShowsTheDaysLeft) {
  constexpr Color3B kExpiring{255, 90, 90};
  const struct {
    uint32_t seconds;
    uint8_t state;
    const char* text;
    // The cases sit at the edges. 86'399 s is one second short of a day and gives 23 hours;
    // 200'000 s is 2.3 days and is rounded down; 259'200 s is exactly 3 days and no longer counts
    // as expiring; 864'000 s is 10 days but is shown as 7. Below 3 days the warning colour wins
    // over the colour of the state.
    Color3B color;
  } cases[] = {{3'599, 1, "A dưới 1 giờ", kExpiring},
               {86'399, 1, "A 23 giờ", kExpiring},
               {200'000, 2, "A 2 ngày", kExpiring},
               {259'200, 2, "A 3 ngày", {190, 190, 190}},
               {864'000, 1, "A 7 ngày", {255, 235, 150}}};
  for (const auto& c : cases) {
    const MailLine line = mailLineOf({.state = c.state, .sender = "A", .remainingSeconds = c.seconds});
    EXPECT_EQ(line.text, c.text);
    EXPECT_EQ(line.color, c.color) << c.text;
  }
}

TEST_F(MailTest, ListsEachMailOnceWithTheHighestIdFirst) {
  // 0x80000000 would be negative as a signed number and sink to the end, so it proves that ids are
  // compared unsigned.
  for (const uint32_t id : {5u, 0x80000000u, 7u}) announce(id);
  announce(7, false, kMailRead);
  std::vector<uint32_t> ids;
  for (const auto& row : player().mail().rows()) ids.push_back(row.mailId);
  EXPECT_EQ(ids, (std::vector<uint32_t>{0x80000000, 7, 5}));
  // Still 3, because the repeated entry for mail 7 is ignored together with its read state.
  // Reading 7 and removing 5 then leave 1.
  EXPECT_EQ(player().mail().GetUnreadCount(), 3u);
  feed(stContentMail{.mailId = 7});
  feed(MailRemoved{.value = 5});
  EXPECT_EQ(player().mail().GetUnreadCount(), 1u);
  feed(NewMailNotice{});
  EXPECT_EQ(lastSentHex(), hex("2305 00000000"));
}

TEST_F(MailTest, TheListIsAskedForOnceThePlayerIsInTheWorld) {
  // A temporary id of 0 stands for a player who has not entered the world yet. The request must
  // wait for that, then go out once and not repeat.
  player().m_tempId = 0;
  test.run(5);
  EXPECT_TRUE(allSent<MailListRequest>().empty());
  player().m_tempId = kOwnId;
  test.run(7);
  EXPECT_EQ(allSent<MailListRequest>().size(), 1u);
}

TEST_F(MailTest, APlayersLetterMayBeMarkedAsSystemMail) {
  announce(7, false, 1, kSystemMail);
  gui().AddRecvMailDlg(true);
  ASSERT_TRUE(tap("Từ7"));
  // The name in angle brackets has to appear as written, since it is no markup. The <b> tags fed
  // at the end must not show up as text.
  feed(stContentMail{.mailId = 7, .hasGoods = 1, .text = fixedText<256>("Gặp <Lan> nhé"), .silver = 70});
  EXPECT_TRUE(sees("Gặp <Lan> nhé")) << screenTexts();
  announce(8);
  test.run(0.1f);
  EXPECT_TRUE(sees("70 đồng")) << "its title counts only items, and another one has arrived";
  // Returning and answering are offered although the entry is marked as system mail.
  ASSERT_TRUE(tap("Quay lại") && tap("Trả lại"));
  EXPECT_EQ(lastSentHex(), hex("230d 00000000 07000000"));
  ASSERT_TRUE(tap("Trả lời"));
  EXPECT_EQ(gui().window<ZELGuiSendMailDialog>()->find<TextField>("recipient")->text(), "Từ7");
  feed(stContentMail{.mailId = 7, .text = fixedText<256>("<b>Gặp</b> nhé")});
  EXPECT_FALSE(sees("<b>"));
}

TEST_F(MailTest, ThePageFollowsRemovals) {
  // 13 mails on 3 pages and 12 on 2 mean 6 to a page. The removal empties the third page while it
  // is open, so the view has to step back to the second.
  for (uint32_t id = 1; id <= 13; ++id) announce(id);
  gui().AddRecvMailDlg(true);
  ASSERT_TRUE(tap("nextPage") && tap("nextPage"));
  EXPECT_TRUE(sees("3 / 3"));
  feed(MailRemoved{.value = 1});
  EXPECT_TRUE(sees("2 / 2"));
}

TEST_F(MailTest, AMailThatArrivesLeavesThePressedOneAlone) {
  announce(7);
  gui().AddRecvMailDlg(true);
  test.run(0.05f);
  test.press(engine::centerOf(*engine::findOnScreen("Từ7")));
  // Mail 8 has the higher id and belongs above mail 7. If the list were rebuilt now, the lift
  // would miss the pressed row, so the new entry may show only afterwards.
  announce(8);
  test.run(0.05f);
  test.lift();
  EXPECT_EQ(lastSentHex(), hex("2307 00000000 07000000"));
  test.run(0.05f);
  EXPECT_TRUE(sees("Từ8"));
}

TEST_F(MailTest, ALateMailLeavesTheChosenOneOpen) {
  announce(7, true);
  announce(8, true);
  gui().AddRecvMailDlg(true);
  ASSERT_TRUE(tap("Từ7") && tap("Từ8"));
  // The content of mail 7 comes when 8 is already chosen. It must not be shown, and taking the
  // goods must name 8.
  feed(stContentMail{.mailId = 7, .hasGoods = 1, .text = fixedText<256>("Thư bảy")});
  EXPECT_FALSE(sees("Thư bảy"));
  ASSERT_TRUE(tap("Nhận hàng"));
  EXPECT_EQ(lastSentHex(), hex("2309 00000000 08000000"));
}

TEST_F(MailTest, AMailWithGoodsCannotBeDeleted) {
  announce(7);  // silver isn't counted there
  gui().AddRecvMailDlg(true);
  ASSERT_TRUE(tap("Từ7"));
  // The result of the tap is ignored because the button is expected to refuse. An unchanged last
  // message shows that nothing was sent.
  tap("Xóa");
  EXPECT_EQ(lastSentHex(), hex("2307 00000000 07000000")) << "its content hasn't arrived";
  feed(stContentMail{.mailId = 7, .hasGoods = 1, .silver = 70});
  tap("Xóa");
  EXPECT_EQ(lastSentHex(), hex("2307 00000000 07000000"));
  // Sending a mail back asks first and names the sender. "Hủy" leaves everything as it was.
  ASSERT_TRUE(tap("Quay lại") && sees("cho Từ7?") && tap("Hủy"));
  EXPECT_EQ(lastSentHex(), hex("2307 00000000 07000000"));
  ASSERT_TRUE(tap("Quay lại") && tap("Trả lại"));
  EXPECT_EQ(lastSentHex(), hex("230d 00000000 07000000"));
  ASSERT_TRUE(tap("Nhận hàng"));
  EXPECT_EQ(lastSentHex(), hex("2309 00000000 07000000"));
  // Only after the server confirms that the goods are taken may the mail be deleted.
  feed(MailGoodsTaken{.value = 7});
  ASSERT_TRUE(tap("Xóa")) << "the mail stays open";
  EXPECT_EQ(lastSentHex(), hex("230b 00000000 07000000"));
  ASSERT_TRUE(tap("Trả lời"));
  EXPECT_EQ(gui().window<ZELGuiSendMailDialog>()->find<TextField>("recipient")->text(), "Từ7");
}

TEST_F(MailTest, TheComposerKeepsItsFormUntilTheMailHasGoneOut) {
  ZELGuiSendMailDialog& composer = *gui().AddSendMailDlg(true);
  TextField& body = *composer.find<TextField>("body");
  composer.setAttachedItem(own(itemOf(9, kHat, 2)));
  ASSERT_TRUE(tap("silverSlot"));
  enterMoney({"999999999", "999999999", "999999999"});
  // Answers whether any letter has gone out since the start of the test, so it can show a refusal
  // only until the first success.
  const auto trySend = [&](const std::string& recipient, const std::string& text) {
    composer.find<TextField>("recipient")->setText(recipient);
    body.setText(text);
    tap("Gửi");
    return !allSent<SendMailRequest>().empty();
  };
  EXPECT_FALSE(trySend("", "b"));
  // 32 bytes of name and 256 bytes of text are each refused. Bytes are counted here, so accented
  // letters use up the room faster.
  EXPECT_FALSE(trySend(std::string(32, 'a'), "b"));
  EXPECT_FALSE(trySend("a", std::string(256, 'b')));
  own(itemOf(9, kHat, 3));
  EXPECT_FALSE(trySend("a", "b"));  // no longer the stack that was picked
  own(itemOf(9, kHat, 2));
  setConnected(false);
  EXPECT_FALSE(trySend("a", "b"));
  EXPECT_FALSE(sees("Đã gửi thư"));
  setConnected(true);
  ASSERT_TRUE(trySend("a", "b"));

  // The whole message is 346 bytes: the name starts at 6, the text at 70, the silver at 326 and
  // the item id at 342. The silver is 4294967245, just under the 32-bit limit, so the huge amounts
  // entered are capped and do not wrap around.
  std::string expected(346, '\0');
  expected.replace(0, 7, fromHex("2303 00000000 61")).replace(70, 1, "b");
  expected.replace(326, 4, fromHex("cdffffff")).replace(342, 1, "\x09");
  EXPECT_EQ(lastSentHex(), toHex(expected));
  EXPECT_EQ(body.text(), "");
}

TEST_F(MailTest, ALetterIsKeptForTheSameCharacterOnly) {
  const auto field = [&](const char* name) { return gui().AddSendMailDlg(true)->find<TextField>(name); };
  // A letter sent just before the connection broke may never have arrived, so it is kept like one
  // that was not sent. A changed login means another character, who must find an empty form.
  for (const bool isSent : {false, true})  // in the moment when the connection is lost
    for (const bool isSame : {true, false}) {
      SCOPED_TRACE(textf("sent %d, same character %d", isSent, isSame));
      field("recipient")->setText("Lan");
      field("body")->setText("Mai gặp nhé");
      if (isSent) ASSERT_TRUE(tap("Gửi"));
      if (!isSame) ZELAutoReconnect::getInstance()->m_login += "another server";
      enterAgain(false);
      gui().AddSendMailDlg(true)->SetSendToName("");  // as "Soạn thư" in the inbox does
      test.frame();
      // The cursor shows what is missing: with the name restored it goes to the text, and in an
      // empty form to the name.
      EXPECT_TRUE(field(isSame ? "body" : "recipient")->isEditing());
      EXPECT_EQ(field("recipient")->text(), isSame ? "Lan" : "");
      EXPECT_EQ(field("body")->text(), isSame ? "Mai gặp nhé" : "");
    }
}

TEST_F(MailTest, BegunLettersComeBackOneByOne) {
  const auto field = [&](const char* name) { return gui().AddSendMailDlg(true)->find<TextField>(name); };
  for (const char* const name : {"An", "Bình"}) {  // the connection is lost twice
    gui().AddSendMailDlg(true)->SetSendToName(name);
    field("body")->setText(std::string("Chào ") + name);
    enterAgain(false);
  }
  // The letter begun last comes back first. Emptying both fields discards it, so that the next
  // opening brings the one before, and finally an empty form.
  for (const char* const name : {"Bình", "An", ""}) {
    gui().AddSendMailDlg(true);
    test.frame();
    EXPECT_EQ(field("recipient")->text(), name);
    for (const char* const part : {"recipient", "body"}) field(part)->setText("");
  }
}

TEST_F(MailTest, AReplyAndASecondThoughtTakeTheGoodsOff) {
  ZELGuiSendMailDialog& composer = *gui().AddSendMailDlg(true);
  own(itemOf(9, kHat, 2));
  const auto attached = [&] { return composer.find("itemSlot")->find("Nón lá") != nullptr; };
  // Removing the item from the bag comes last, because the rounds before it still need the hat to
  // pick it anew.
  const std::function<void()> ways[] = {
      [&] {
        composer.SetSendToName("An");
        EXPECT_TRUE(attached()) << "the letter named nobody";
        // Goods chosen for one person must not go to another. Filling in a name where none stood
        // keeps them; replacing "An" with "Bình" takes them off.
        composer.SetSendToName("Bình");
      },
      [&] { EXPECT_TRUE(tap("itemSlot") && tap("— Không gửi vật phẩm —")); },
      [&] { feed(stRemoveObjectPropertyUserCmd{.thisId = 9}), test.frame(); }};
  for (const auto& takeOff : ways) {
    composer.SetSendToName("An");
    ASSERT_TRUE(tap("itemSlot") && tap("Nón lá x2")) << screenTexts();
    composer.SetSendToName("");  // as "Soạn thư" in the inbox does
    EXPECT_TRUE(attached());
    takeOff();
    EXPECT_FALSE(attached());
  }
}

TEST_F(MailTest, SilverFromTheListOfItemsIsSentByAmount) {
  ownSilver(12'500);
  gui().AddSendMailDlg(true);
  ASSERT_TRUE(tap("itemSlot") && tap("Bạc x12500")) << screenTexts();
  // One đĩnh is 10'000, so this sends part of the 12'500 owned. Silver travels as an amount, and
  // the item id stays 0.
  test.type("1");  // đĩnh
  ASSERT_TRUE(tap("Xác nhận") && fill("recipient", "Mai") && fill("body", "Trả nợ") && tap("Gửi"));
  // The unary plus hands the macro a value instead of a reference to the message's field.
  EXPECT_EQ(+allSent<SendMailRequest>().back().silver, 10'000u);
  EXPECT_EQ(+allSent<SendMailRequest>().back().itemId, 0u);
}

TEST_F(MailTest, GoldIsSentAsAnItem) {
  constexpr uint32_t kGold = 666;
  own(itemOf(9, kGold, 30));
  gui().AddSendMailDlg(true);
  ASSERT_TRUE(tap("itemSlot") && tap("Vàng x30")) << screenTexts();
  ASSERT_TRUE(fill("recipient", "Mai") && fill("body", "Trả nợ") && tap("Gửi"));
  // Unlike silver, gold goes out by the id of its stack.
  EXPECT_EQ(+allSent<SendMailRequest>().back().itemId, 9u);
}

TEST_F(MailTest, AnAttachedItemMayLeaveTheBagWhileTheFormIsClosed) {
  ZELGuiSendMailDialog& composer = *gui().AddSendMailDlg(true);
  const _Object hat = own(itemOf(9, kHat));
  composer.setAttachedItem(hat);
  for (const bool comesBack : {true, false}) {
    // While the form is hidden, the hat is put on. Whether it stays attached is decided by where
    // it is when the form is shown again, so the round in which it comes back must run first.
    composer.hide();
    own(itemOf(9, kHat, 1, wornLocation(EquipCell::Head)));
    test.frame();
    if (comesBack) own(hat);
    composer.show();
    EXPECT_EQ(composer.find("itemSlot")->find("Nón lá") != nullptr, comesBack);
  }
}

TEST_F(MailTest, TypingBeginsWhereAMailIsStillEmpty) {
  for (const auto& [name, field] : {std::pair{"Bình", "body"}, {"", "recipient"}}) {
    gui().AddSendMailDlg(true)->SetSendToName(name);
    // Checked without running a frame, so the field has to take the input within the call itself.
    EXPECT_TRUE(gui().window<ZELGuiSendMailDialog>()->find<TextField>(field)->isEditing()) << field;
  }
}

TEST_F(MailTest, ReturnLeadsFromTheNameToTheText) {
  gui().AddSendMailDlg(true)->SetSendToName("");
  test.frame();
  test.type("Lan");
  test.pressReturn();
  test.type("Chào");
  EXPECT_EQ(gui().window<ZELGuiSendMailDialog>()->find<TextField>("recipient")->text(), "Lan");
  EXPECT_EQ(gui().window<ZELGuiSendMailDialog>()->find<TextField>("body")->text(), "Chào");
}

TEST_F(MailTest, AMailLostWithTheConnectionIsThereAfterwards) {
  const auto write = [&] {
    gui().AddSendMailDlg(true)->SetSendToName("Bình");
    gui().window<ZELGuiSendMailDialog>()->find<TextField>("body")->setText("Chào");
    return tap("Gửi");
  };
  ASSERT_TRUE(write());
  // The window goes away before any confirmation of the letter has come. The next one therefore
  // has to bring the letter back, and an empty name must not wipe it.
  gui().removeWindow<ZELGuiSendMailDialog>();
  test.frame();
  gui().AddSendMailDlg(true)->SetSendToName("");  // as "Soạn thư" in the inbox does
  test.frame();
  EXPECT_EQ(gui().window<ZELGuiSendMailDialog>()->find<TextField>("recipient")->text(), "Bình");
  EXPECT_EQ(gui().window<ZELGuiSendMailDialog>()->find<TextField>("body")->text(), "Chào");
  sent.clear();
  // The node with this name is what marks the connection as stalled. Sending is then refused and
  // the text stays in the form.
  scene().addChild(make<Node>(), 0, "weak_net_spinner");
  tap("Gửi");
  EXPECT_TRUE(sent.empty()) << "the server is silent";
  EXPECT_EQ(gui().window<ZELGuiSendMailDialog>()->find<TextField>("body")->text(), "Chào");
}

}  // namespace
