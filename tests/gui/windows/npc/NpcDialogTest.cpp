// The dialogue from the server's script to the request, and the pages of the server's lists.
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/NpcOptions.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "model/countries/CCountry.h"
#include "model/mounts/CCartoonPet.h"
#include "protocol/NpcDialog.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

// Builds a fixed-width text field of a message: "An" becomes two letters and 30 zero bytes. A
// longer text is cut without a closing zero.
std::string field(std::string text, size_t width = 32) {
  text.resize(width);
  return text;
}

class NpcDialogTest : public GameTest {
 protected:
  void talk(const std::string& script, uint8_t show = 1) {
    feed(MessageBuilder(NpcScript{.npcId = 7, .show = show}).addText(script));
  }
  // Requests are cleared before the script runs, so those that the script sends by itself are
  // still there to be checked. Further Lua functions, the targets of options, go after MainDialog.
  void showPage(const std::string& body, const std::string& functions = "") {
    sent.clear();
    talk("function MainDialog() " + body + " end " + functions);
  }
  void choose(const std::string& option) {
    showPage(option);
    ASSERT_TRUE(tap("Go")) << option;
  }
  ZELGuiNpcDialog& dialog() { return *ZELGameGuiManager::getInstance()->window<ZELGuiNpcDialog>(); }
  // Joins all requests since the last clearing, with the four bytes after each command kept, so an
  // unexpected extra request fails the comparison too.
  std::string sentHex() const {
    std::string hex;
    for (const std::string& request : sent) hex += toHex(request);
    return hex;
  }
  void holdOffice(const char* title) { player().m_userData.title.set(title); }
};

TEST_F(NpcDialogTest, AnOptionLeadsToAPageAndAQuestOptionSendsItsCommand) {
  // Functions are called here as methods of this, as methods of dlg and plainly; all three forms
  // must work. The quest option with a single number yields no entry.
  talk(R"lua(function MainDialog() this:AddTalk("Chào (GetName)") dlg:AddDialogItem("Việc", "Work") end
             function Work() AddTaskCmdItem("Thiếu số", "x", 1) AddTaskCmdItem("Nhận việc", "accept", 258, 3) end)lua");
  EXPECT_TRUE(sees("Chào LạcHà")) << screenTexts();
  ASSERT_TRUE(tap("Việc"));
  EXPECT_FALSE(sees("Chào"));
  EXPECT_FALSE(sees("Thiếu số"));
  ASSERT_TRUE(tap("Nhận việc"));
  // The text fills 16 bytes, 6 letters and 10 zeros. 258 is 0x0102 and therefore travels as
  // 02010000, and the last number takes one byte.
  EXPECT_EQ(lastSentHex(), toHex(fromHex("1703 00000000 02010000 616363657074 00000000000000000000 03")));
  EXPECT_FALSE(sees("NpcDialog"));
}

// Who presses a townsperson again while the answer is on its way must not choose what he can't have read.
TEST_F(NpcDialogTest, AnImpatientPressChoosesNothingOnAPageThatHasJustAppeared) {
  test.tap(engine::centerOf(scene()));
  test.run(0.4f);
  // The first round opens the window, the second replaces the page of an open one; the short
  // protection against presses has to start in both.
  for (const char* const page : {"the first one", "the answer to an option"}) {
    showPage("AddTaskCmdItem('Go', 'x', 258, 3)");
    // Pressed at once at the option's place. After the pause that ends each round the same option
    // works.
    test.press(engine::centerOf(*find("Go")));
    test.lift();
    EXPECT_TRUE(sent.empty()) << page;
    test.run(1);
  }
  EXPECT_TRUE(tap("Go"));
  EXPECT_FALSE(sent.empty());
}

TEST_F(NpcDialogTest, AJourneyEndsTheTalkAlsoWithinTheMap) {
  // The second entry names the map the player is already on, the third a different one. Each has
  // to close the window.
  for (const char* map : {"dongjiao", "dongjiao", "nanjiao"}) {
    showPage("AddTalk('Chào')");
    feed(MapEntry{.fileName = fixedText<32>(map)});
    EXPECT_FALSE(dialog().parent());
  }
}

TEST_F(NpcDialogTest, ANoticeStaysAboveThePage) {
  // World heights grow upward, so this is the board's top edge minus the notice's bottom edge:
  // positive where the board reaches into the notice. Less than 1 is tolerated.
  const auto overlap = [&] {
    const Node& notice = *scene().child("__global_toast__");
    const Node& board = *dialog().layout();
    return board.toWorld({0, board.size().height}).y - notice.toWorld({}).y;
  };
  ZELGameGuiManager::showToast("Hoàn thành nhiệm vụ: Sói");
  test.frame();
  showPage("AddTalk('Chào')");
  EXPECT_LT(overlap(), 1) << "a page that opens under a notice";
  ZELGameGuiManager::showToast("Chúc mừng");
  test.frame();
  EXPECT_LT(overlap(), 1) << "a notice over an open page";
}

TEST_F(NpcDialogTest, AFaultyScriptLeavesAWindowThatCanBeClosed) {
  talk(R"(function MainDialog() AddTalk("Ẩn") end)", 0);
  EXPECT_FALSE(sees("NpcDialog"));
  // The call of an undefined function ends the script there, but what was added before it stays on
  // the page.
  talk(R"(function MainDialog() AddTalk("Trước lỗi") missing() AddTalk("Sau lỗi") end)");
  EXPECT_TRUE(sees("Trước lỗi"));
  EXPECT_FALSE(sees("Sau lỗi"));
  // This script can't even be parsed. The old page must go all the same, and the empty window must
  // still close.
  talk("function MainDialog( end");
  EXPECT_FALSE(sees("Trước lỗi"));
  ASSERT_TRUE(tap("NpcDialogClose"));
  EXPECT_FALSE(sees("NpcDialog"));
}

TEST_F(NpcDialogTest, AnEndlessScriptIsIgnoredAfterItsBudgetAndTheNextPageWorks) {
  // Each turn of the loop sends a request, so the count shows that the script ran for a while and
  // was then stopped. The option added before the loop survives, and its function starts with a
  // budget of its own.
  showPage("AddDialogItem('Go', 'Next') while 1 do AddDialog('Send') end",
           "function Send() RequestGiftList() end function Next() AddTalk('Working') end");
  EXPECT_GT(sent.size(), 500u);
  EXPECT_LE(sent.size(), 1024u);
  ASSERT_TRUE(tap("Go"));
  EXPECT_TRUE(sees("Working"));

  // Every turn starts the page anew and adds 30,000 characters. Were only the current page
  // counted, the loop would reach page 9; the text of discarded pages has to count as well.
  showPage("for i = 1, 9 do BeginAddDialog() AddTalk('Page ' .. i .. strrep('<>', 15000)) end");
  EXPECT_FALSE(sees("Page 9"));
}

TEST_F(NpcDialogTest, ALargePageIsBuiltWholeAndStartsAtItsTop) {
  // The dot in each label keeps "Shop 1." from matching Shop 10 or Shop 100. All 200 actions exist
  // although the last options lie outside the visible part.
  showPage("for i = 1, 200 do AddTradeItem('Shop ' .. i .. '.', strrep('x', 400)) end");
  EXPECT_EQ(dialog().actions.size(), 200u);
  EXPECT_TRUE(sees("Shop 1."));
  EXPECT_FALSE(sees("Shop 200."));
}

TEST_F(NpcDialogTest, ANewTalkComesInFrontOfWindowsOpenedMeanwhile) {
  showPage("");
  Node* const newer = scene().add(make<Node>(), {});
  ZELGameGuiManager::raise(newer);
  showPage("");
  EXPECT_GT(dialog().z(), newer->z());
}

TEST_F(NpcDialogTest, AnItemEntryCallsItsFunctionWithinThePage) {
  // Unlike an option that leads to another page, the item's function adds to the current one, so
  // both texts are visible afterwards.
  showPage(R"(AddTalk('Pick <object id=1 OnClick="Picked">Sword</object>'))",
           "function Picked() AddTalk('Chosen') end");
  ASSERT_TRUE(tap("Sword"));
  EXPECT_TRUE(sees("Pick "));
  EXPECT_TRUE(sees("Chosen"));
}

TEST_F(NpcDialogTest, ScriptsSendRequestsThemselves) {
  // Texts are cut to 15 letters plus a zero, 258.9 loses its fraction and 259 keeps its low byte,
  // 3. A task without its second number isn't sent, '9x' is read as 9, and numbers out of range,
  // such as 0 and 10 or 4, send nothing.
  const std::pair<const char*, const char*> cases[] = {
      {"SendTaskCmd('0123456789abcdefXYZ', 258.9, 259)",
       "1703 00000000 02010000 303132333435363738396162636465 00 03"},
      {"SendTaskCmd('x', 1)", ""},
      {"SendGoTrainUserCmd('9x')", "0428 00000000 09000000"},
      {"SendGoTrainUserCmd(10) SendGoTrainUserCmd(0)", ""},
      {"SendGoFubenUserCmd(3) SendGoFubenUserCmd(4)", "0433 00000000 03000000"},
      {"PlaySound('x') RequestGiftList()", "2c01 00000000"},
  };
  for (const auto& [call, hex] : cases) {
    showPage(call);
    EXPECT_EQ(sentHex(), toHex(fromHex(hex))) << call;
  }
}

TEST_F(NpcDialogTest, TheNextStorageChestNeedsItsLevel) {
  // A chest is on offer when the level is reached, 20, 40 or 80, and exactly the chests before it
  // are owned. At level 80 with two chests the answers are 001; with three they are 000.
  const struct {
    int level;
    int chests;
    const char* answers;
  } cases[] = {{19, 0, "19:000"}, {20, 0, "20:100"}, {39, 1, "39:000"}, {40, 1, "40:010"},
               {79, 2, "79:000"}, {80, 2, "80:001"}, {80, 3, "80:000"}};
  for (const auto& c : cases) {
    player().setLevel(c.level);
    player().SetSavingBoxNum(c.chests);
    showPage(
        "AddTalk(GetLevel() .. ':' .. IsCanBuyFirstSavingBox() .. IsCanBuy2ndSavingBox() .. "
        "IsCanBuy3rdSavingBox())");
    EXPECT_TRUE(sees(c.answers)) << c.answers;
  }
}

TEST_F(NpcDialogTest, SellingAPetPassesItsIdToTheNextPage) {
  stAddCartoonCmd pet{.id = 258};
  pet.record.name.set("Mèo");
  pet.record.trainingSeconds = 3725;
  feed(pet);
  // With one pet the loop tries the indexes 0, 1 and 2. Those without a pet must add no option,
  // hence the single action below.
  showPage("for i = 0, GetCartoonPetNum() + 1 do AddSaleCartoonPetCmd(i, 'Sell') end",
           "function Sell(id) ConfirmSaleCartoonPet('Go', id) end");
  EXPECT_EQ(dialog().actions.size(), 1u);
  ASSERT_TRUE(tap("Mèo"));
  EXPECT_TRUE(sees("Mèo, cấp 0 còn 1 giờ 2 phút 5 giây thời gian tu luyện"));
  ASSERT_TRUE(tap("Go"));
  EXPECT_EQ(sentHex(), "250e0000000002010000");
}

TEST_F(NpcDialogTest, AnOptionOfAnOfficeRefusesEverybodyElse) {
  const struct {
    const char *option, *office, *refusal, *shown;
  } cases[] = {
      {"AddKingRequestDailyMoney('Go')", "Quốc vương", "không phải Quốc vương, không", "Quốc vương bệ hạ"},
      {"AddYsRequestDailyMoney('Go')", "Nguyên soái", "không phải Nguyên soái", "Đại nhân Nguyên soái"},
      {"AddZxRequestDailyMoney('Go')", "Tể tướng", "không phải Tể tướng", "Đại nhân Tể tướng"},
      {"AddCxRequestDailyMoney('Go')", "Bộ đầu", "không phải Bộ đầu", "Đại nhân Bộ đầu"},
  };
  for (const auto& c : cases) {
    // Takes away the office left from the case before, so that the refusal is tested for a player
    // without any.
    holdOffice("");
    choose(c.option);
    EXPECT_FALSE(sees(c.shown)) << c.option;
    dialog().close();  // it covers a part of the chat
    test.run(0.25f);   // which is redrawn five times a second
    EXPECT_TRUE(sees(c.refusal)) << c.option;
    holdOffice(c.office);
    choose(c.option);
    EXPECT_TRUE(sees(c.shown)) << c.option;
    ASSERT_TRUE(tap("Lát nữa nhận"));
  }
}

TEST_F(NpcDialogTest, TheKingsOrdersCarryTheEnteredName) {
  holdOffice("Quốc vương");
  for (const auto& [option, head] :
       {std::pair{"KingStopOneTalk('Go')", "161500000000"}, {"AddImmureDlg('Go')", "162200000000"}}) {
    choose(option);
    ASSERT_TRUE(fill("input", " An "));
    ASSERT_TRUE(tap("Xác nhận")) << screenTexts();
    EXPECT_EQ(sentHex(), head + toHex(field("An")));
  }
}

TEST_F(NpcDialogTest, HorseTrainingNeedsMoreThanItsPrice) {
  ownLook.sculpt.mount = 3201;
  feedOwnData();
  // 2000 is refused and 2001 accepted: the amount must exceed the price, not just equal it.
  for (const auto& [copper, request] : {std::pair{2000u, ""}, {2001u, "35010000000001000000"}}) {
    stAddObjectPropertyUserCmd silver{};
    silver.object.thisId = 77;
    silver.object.baseId = 665;
    silver.object.count = copper;
    silver.object.location.type = LocationType::Bag;
    feed(silver);
    showPage("");
    addOption(dialog(), *findOptionBuilder("AddHorseTraining_two"), "Go");
    ASSERT_TRUE(tap("Go"));
    EXPECT_EQ(sentHex(), request) << copper;
  }
}

// Each count claims more rows than the reply holds.
TEST_F(NpcDialogTest, RepliesArePrintedAsPagesOnlyWhileTheyAreAwaited) {
  // The country's first number is its id, the 6 that the requests for revenue and stores carry.
  CCountry::Singleton->m_countries = {{6, 1, 1, fixedText<128>("Sở")}};
  // Rows are limited by the bytes received: a count of 9 with two whole rows and "Rest" prints
  // two. The stores hold 5,000,000,000 đồng, which are 500,000 đĩnh, and their third number is
  // printed before the second. The coordinate 409c is 40000, so it must be read as unsigned.
  const struct {
    const char *option, *request;
    std::string reply;
    const char* page;
  } cases[] = {
      {"AddQueryRevenue('Go')", "160c 00000000 06000000 00", fromHex("160c 00000000 06000000 07"),
       "Thuế hiện tại: 7%"},
      {"AddCountryBoxGuard('Go')",
       "160d 00000000 06000000 0000000000000000 0000000000000000 0000000000000000",
       fromHex("160d 00000000 06000000 00f2052a01000000 0300000000000000 2c01000000000000"),
       "Bạc: 500000 đĩnh \n\nNguyên liệu: 300 đơn vị\nVật tư: 3  đơn vị\n"},
      {"AddQuestOccupierList('Go', 1)", "1639 00000000",
       fromHex("163a 00000000 0900") + field("Huế") + field("Sen") + field("Vinh") + field("Tre") + "Rest",
       "chiếm giữ:\n\n1. Huế   -   Sen\n2. Vinh   -   Tre\n"},
      {"AddQuestOccupierList('Go', 1)", "1639 00000000", fromHex("163a 00000000 0900"),
       "(Hiện chưa có thành nào bị chiếm giữ)"},
      {"AddQuestOccupierList('Go', 2)", "163b 00000000",
       fromHex("163c 00000000 0900 ffffffff") + field("Đồi", 128) + fromHex("0c00 409c") + field("Lê"),
       "1. Đồi(12,40000)   -   Lê\n"},
      {"QuerySeptAndUnionSort('Go', 1)", "1b12 00000000 00",
       fromHex("1b13 00000000 00 09000000") + field("Lê") + fromHex("02010000 ffffffff ffffffff"),
       "Gia tộc trong nước:\n\n1. Lê   -   Thanh danh 258\n"},
      {"QueryArmy('Go')", "2905 00000000 01", fromHex("2906 00000000 09000000 01"),
       "(Thành này chưa có quân đội nào)"},
  };
  for (const auto& c : cases) {
    choose(c.option);
    EXPECT_EQ(sentHex(), toHex(fromHex(c.request))) << c.option;
    feedBytes(c.reply);
    EXPECT_TRUE(sees(c.page)) << c.option << screenTexts();
    ASSERT_TRUE(tap("Quay lại")) << c.option;
    // The same reply once more, after the player has gone back: nothing awaits it now, so it must
    // not replace the page.
    feedBytes(c.reply);
    EXPECT_FALSE(sees(c.page)) << c.option;
  }
}

TEST_F(NpcDialogTest, AnArmysPageListsItsCaptainsAndLeadsBackToTheList) {
  const std::string names = field("Hổ") + field("Huế") + field("An");
  choose("QueryArmy('Go')");
  feedBytes(fromHex("2906 00000000 01000000 01 0c000000") + names + fromHex("02000000"));
  ASSERT_TRUE(tap("Đội trưởng: 2"));
  const std::string detail = fromHex("2908 00000000") + names + fromHex("09000000") + field("Bình") +
                             fromHex("ffffffff") + field("Chi") + fromHex("ffffffff") + field("Dở dang");
  // Command and stamp take 6 bytes, the three names 96 and the count 4, together 106. One byte
  // less must be ignored, and the page must go on waiting for the complete reply that follows.
  feedBytes(detail.substr(0, 105));
  EXPECT_FALSE(sees("Quân đội: Hổ"));
  feedBytes(detail);
  EXPECT_TRUE(sees("Quân đội: Hổ\nThành: Huế\nTướng quân: An\n\nĐội trưởng:\n    Bình\n    Chi\n"))
      << screenTexts();
  // Each captain takes 36 bytes, a name and a number. The third is incomplete and left out
  // although the count claims nine.
  EXPECT_FALSE(sees("Dở dang"));
  ASSERT_TRUE(tap("Quay lại danh sách quân đội"));
  EXPECT_EQ(lastSentHex(), "29050000000001");
}

}  // namespace
