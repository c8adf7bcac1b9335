// The page's layout, the options of scripts and what choosing them does.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/TalkText.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "model/countries/CCountry.h"
#include "model/mounts/CompanionTexts.h"
#include "protocol/Countries.h"
#include "protocol/Gifts.h"
#include "protocol/NpcDialog.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

// kTalker identifies the one character who talks, while kElder and kBoar are the numbers of their
// kinds. Requests about the NPC carry the kind: 5001 is 0x1389, thus 89130000.
constexpr uint32_t kTalker = 7, kElder = 5001, kBoar = 101;

class NpcOptions : public GameTest {
 protected:
  ZELGuiNpcDialog& dialog() { return *ZELGameGuiManager::getInstance()->window<ZELGuiNpcDialog>(); }
  bool isOpen() { return dialog().parent() != nullptr; }
  // Requests are cleared after the page has been built, so sentHex() holds what the choices send
  // and nothing that the script sent while it ran.
  void talk(const std::string& firstPage, const std::string& functions = "") {
    feed(MessageBuilder(NpcScript{.npcId = kTalker, .show = 1})
             .addText("function MainDialog() " + firstPage + " end " + functions));
    test.run(0.4f);  // so that a click isn't the second half of the one before
    sent.clear();
  }
  std::string sentHex() const {
    std::string hex;
    for (const std::string& request : sent) hex += toHex(request);
    return hex;
  }
};

TEST(TalkText, IsSplitIntoTextsAndItemEntries) {
  // Numbers are read up to the first other character, so "5x" gives 5. Attributes may be quoted or
  // bare, formatting tags vanish, and a single < that opens no tag stays in the text.
  const auto parts =
      parseTalk(R"(Chào (GetName)<b>!</b><object id="5x" group=2 OnClick=f>Gươm</object>1 < 2)", "An");
  ASSERT_EQ(parts.size(), 3u);
  EXPECT_EQ(parts[0].text, "Chào An!");
  EXPECT_EQ(parts[1].text, "Gươm");
  EXPECT_EQ(parts[1].objectId, 5);
  EXPECT_EQ(parts[1].group, 2);
  EXPECT_EQ(parts[1].onClick, "f");
  EXPECT_EQ(parts[2].text, "1 < 2");
  // Paragraphs are separated by one line break, whether or not the script has its own break
  // between the tags.
  for (const char* text : {"<p>Chào.</p><p>Ai?</p>", "<p>Chào.</p>\n<p>Ai?</p>"})
    EXPECT_EQ(parseTalk(text, "").at(0).text, "Chào.\nAi?");
  EXPECT_EQ(parseTalk("<object id='7' OnClick='f'><b>Đao</b></object>", "").at(0).onClick, "f");
  EXPECT_EQ(parseTalk("a<object id=1 b", "").size(), 1u);  // an unclosed entry ends the text
  // The spaces around a removed group remain, hence the double ones. A group that isn't closed is
  // removed up to the end.
  EXPECT_EQ(withoutBracketGroups("a (b) c {d} e (f"), "a  c  e ");
  EXPECT_EQ(Second2String(3725), "1 giờ 2 phút 5 giây");
}

TEST_F(NpcOptions, ThePageGrowsWithItsEntries) {
  // Entries and options both count: ten options need 390, and nine entries without an option need
  // 370, which is 7 less than eight entries with one.
  const struct {
    int items, options;
    float innerHeight;
  } cases[] = {{0, 1, 323}, {0, 10, 390}, {8, 1, 377}, {9, 0, 370}};
  for (const auto& c : cases) {
    talk(textf("for i = 1, %d do AddTalk('<object id=1>x</object>') end for i = 1, %d do AddTong('x') end",
               c.items, c.options));
    Node& inner = dialog().find<ScrollView>("NpcTalk")->inner();
    EXPECT_FLOAT_EQ(inner.size().height, c.innerHeight);
    // Heights are measured from the bottom, so the first node has to move up as the page grows:
    // 313 in a page of 323, 10 below the top in each case.
    EXPECT_FLOAT_EQ(inner.children().front()->position().y, c.innerHeight - 10);
  }
}

TEST_F(NpcOptions, StoreTheirActionAndParameters) {
  // Omitted numbers become 0 and omitted texts stay empty. 40 letters are cut to 31, -2 wraps to
  // 4294967294 as an unsigned number, and 3.9 loses its fraction. An unsupported kind still makes
  // an entry, with action 0, but calls with unusable arguments make none: the last script leaves
  // one action.
  const struct {
    const char* call;
    uint32_t action;
    std::vector<std::string> params;
  } cases[] = {
      {"AddMakeItem('L', 3, 7)", 5, {"3", "7", "L"}},
      {"AddTradeRepairItem('L', 'a')", 1, {"a", "", "", ""}},
      {"AddBuyItemCmd('L')", 63, {"0", "0"}},
      {"AddTaskCmdItem('L', strrep('w', 40), -2, 3.9)", 15, {std::string(31, 'w'), "4294967294", "3"}},
      {"AddAppointMember('L', 123)", 126, {"L", "12"}},
      {"AddLaunchAttack('L', 1)", 31, {}},
      {"AddLaunchAttack('L', 3)", 0, {}},
      {"QuerySeptAndUnionSort('L', 2)", 101, {"2"}},
      {"QuerySeptAndUnionSort('L', 5)", 0, {"5"}},
      {"AddFubenOpen('L', -4)", 149, {"-4"}},
      {"AddDialogItem('alone') AddTong({}) AddDialogItemEx('L', 'F')", 94, {"F", ""}},
  };
  for (const auto& c : cases) {
    talk(c.call);
    ASSERT_EQ(dialog().actions.size(), 1u) << c.call;
    EXPECT_EQ(static_cast<uint32_t>(dialog().actions[0].action), c.action) << c.call;
    EXPECT_EQ(dialog().actions[0].params, c.params) << c.call;
  }
}

TEST_F(NpcOptions, SendTheirRequests) {
  // Fields narrower than the number keep its low byte: 300 is sent as 2c and 260 as 04. An empty
  // hex means that the option was refused and sent nothing; the window then stays open so that the
  // player can choose again.
  const struct {
    const char *call, *hex;
    bool staysOpen;
  } cases[] = {
      {"AddTaskCmdItem('Go', '0123456789abcdefXYZ', -2, 300)",
       "1703 00000000 feffffff 303132333435363738396162636465 00 2c", false},
      {"AddBuySavingBoxCmd('Go')", "110b 00000000 b7020000 01000000 00", false},
      {"AddBuyItemCmd('Go', 258, 3)", "110b 00000000 02010000 03000000 00", false},
      {"AddSchool('Go')", "1a03 00000000", false},
      {"AddMarry('Go')", "1904 00000000 00", false},
      {"AddCompetitionNpc('Go')", "2002 00000000 64000000 00", true},
      {"AddTongAttackTown('Go', '12x')", "1c06 00000000 0c000000", true},
      {"AddWarOperator('Go', '3')", "1513 00000000 01", true},
      {"AddWarOperator('Go', '7')", "", true},
      {"AddDaojuGetBtn('Go', 260)", "1118 00000000 04", true},
      {"QuerySeptAndUnionSort('Go', 2)", "1b12 00000000 01", true},
      {"QuerySeptAndUnionSort('Go', 3)", "1514 00000000 00", true},
      {"AddQuestOccupierList('Go', 3)", "1637 00000000", true},
      {"ConfirmSaleCartoonPet('Go', '9')", "250e 00000000 09000000", false},
      {"AddReqPrenticeBounty('Go', '1')", "1a0e 00000000 02", false},
      {"AddFubenEnter('Go', 2)", "3702 00000000 02000000", false},
      {"ArmymenLevel('Go', 2)", "", true},      // not the king
      {"AddAppointMember('Go', 4)", "", true},  // not a city's lord
      {"AddRecoSys_A_Input('Go')", "", true},   // above level 15
      {"AddStock('Go')", "", true},
  };
  for (const auto& c : cases) {
    talk(c.call);
    ASSERT_TRUE(tap("Go")) << c.call;
    EXPECT_EQ(sentHex(), toHex(fromHex(c.hex))) << c.call;
    EXPECT_EQ(isOpen(), c.staysOpen) << c.call;
  }
}

TEST_F(NpcOptions, TheKingVacatesAnOffice) {
  player().m_userData.title.set("Quốc vương");
  talk("AddAppointMember('Go', 8)");
  ASSERT_TRUE(tap("Go"));
  // The command is followed by 36 zero bytes, so the request carries no name: an empty field is
  // what vacates the office.
  EXPECT_EQ(sentHex(), "1629" + std::string(72, '0'));
}

TEST_F(NpcOptions, OnlyTheFirstButtonConfirms) {
  talk("AddWarOperator('Go', '6')");
  ASSERT_TRUE(tap("Go"));
  // Cancelling must lead back to a page where the same option can be tapped again, without a
  // request on the way.
  ASSERT_TRUE(tap("Hủy bỏ"));
  EXPECT_EQ(sentHex(), "");
  ASSERT_TRUE(tap("Go"));
  ASSERT_TRUE(tap("Xác nhận"));
  EXPECT_EQ(sentHex(), "160a00000000");
}

TEST_F(NpcOptions, LaterPagesKeepTheNpcEvenWhileAMonsterIsSelected) {
  addNpc(kTalker, kElder, 12, 10);
  // The boar is the selected target while the elder talks. If the second page took its NPC from
  // the selection, the request would carry 101 instead of 5001.
  scene().selectEntityAsTarget(&addNpc(8, kBoar, 13, 10));
  talk("AddDialogItem('Next', 'Second')", "function Second() AddSeptNpcCustom('Go') end");
  ASSERT_TRUE(tap("Next"));
  ASSERT_TRUE(tap("Go"));
  EXPECT_EQ(sentHex(), "21020000000089130000");
}

TEST_F(NpcOptions, AScriptReachesNoFilesAndAlwaysEnds) {
  // execute and openfile are really called, so they must exist and return nothing that counts as
  // true; calling an undefined one would stop the script before "Closed" is added. getlocal is
  // just tested for existence. The endless loop comes last, so the text is already there when the
  // budget runs out.
  talk(
      "if not (execute('exit 3') or openfile('/dev/null', 'r') or getlocal) then AddTalk('Closed') end "
      "while 1 do end");
  EXPECT_TRUE(sees("Closed"));
  // 32,000 characters of markup fill the page although they show no text, and the option that
  // comes after them is turned away.
  talk("AddTalk(strrep('<object>', 4000)) AddTong('late')");
  EXPECT_TRUE(dialog().isPageFull());
  EXPECT_TRUE(dialog().actions.empty());
}

TEST_F(NpcOptions, AListIsPrintedOnlyWhileItIsAwaited) {
  // The count claims 20 rows but one is attached, so a single line may be printed.
  const MessageBuilder ranking = MessageBuilder(CountryRanking{.kind = 1, .count = 20}, {Command::Union, 21})
                                     .add(CountryRanking::Entry{.name = fixedText<32>("Sen"), .prestige = 9});
  talk("QuerySeptAndUnionSort('Country', 3) QuerySeptAndUnionSort('World', 4)");
  ASSERT_TRUE(tap("Country"));
  // This answer is of kind 1, which the first option isn't waiting for. That the page was left
  // alone shows in the next step, where its other option can still be tapped.
  dialog().ShowUnionSort(ranking.message());
  ASSERT_TRUE(tap("World"));
  dialog().ShowUnionSort(ranking.message());
  EXPECT_TRUE(sees("thế giới:\n\n1. Sen   -   Độ phồn vinh 9\n")) << screenTexts();

  ASSERT_TRUE(tap("Quay lại"));
  ASSERT_TRUE(tap("World"));
  // A new page from an NPC ends the wait, so the late answer must not overwrite it.
  talk("AddTalk('Another NPC')");
  dialog().ShowUnionSort(ranking.message());
  EXPECT_TRUE(sees("Another NPC"));
}

TEST_F(NpcOptions, TheGeneralRankReopensTheWindow) {
  talk("AddQueryGenInfo('Go')");
  ASSERT_TRUE(tap("Go"));
  EXPECT_FALSE(isOpen());
  talk("AddTalk('Xin chào')");  // some servers send a page before the answer
  // The percentage needs more than 32 bits on the way: 50,000,000 times 100 is 5,000,000,000. The
  // answer also has to replace the page that came before it.
  dialog().ShowGenInfo(
      MessageBuilder(GeneralRank{.level = 7, .experience = 50'000'000, .neededExperience = 100'000'000})
          .message());
  EXPECT_TRUE(sees("50000000/100000000  (50%)")) << screenTexts();
}

TEST_F(NpcOptions, AnArmyRowKeepsItsDetailsAndAsksForTheArmy) {
  talk("QueryArmy('Go')");
  ASSERT_TRUE(tap("Go"));
  const stRtnArmyListUserCmd::Army army{12, fixedText<32>("Hổ"), fixedText<32>("Huế"), fixedText<32>("An"),
                                        3};
  dialog().ShowCityArmyList(
      MessageBuilder(stRtnArmyListUserCmd{.count = 2, .kind = 1}, {Command::Army, 6}).add(army).message());
  // The label keeps its brackets, and tapping the row sends the army's id, 12, as 0c000000. The
  // count of 2 is again larger than the number of rows.
  ASSERT_TRUE(tap("Hổ  (Huế - Tướng quân: An - Đội trưởng: 3)")) << screenTexts();
  EXPECT_EQ(lastSentHex(), "2907000000000c000000");
}

TEST_F(NpcOptions, AGiftListIsCutToItsRows) {
  talk("");
  // The count of 500 must not be trusted to size the list: the message ends after one event.
  dialog().AddGiftListByCmd(MessageBuilder(stListGift{.count = 500})
                                .add(stListGift::Event{6, fixedText<33>("Tết (mới)")})
                                .message());
  EXPECT_EQ(dialog().actions.size(), 2u);  // the event and the close option
  ASSERT_TRUE(tap("Tết (mới)"));
  EXPECT_EQ(sentHex(), "2c030000000006000000");
}

TEST_F(NpcOptions, AGiftsDetailOffersThePrizeAndTheWinners) {
  const std::string detail = fromHex("2c04 00000000 06000000") + "Quà Tết";
  for (const auto& [option, request] : {std::pair{"Nhan giai thuong", "2c050000000006000000"},
                                        {"Xem danh sach trung giai", "2c060000000006000000"},
                                        {"Dong", ""}}) {
    // Each choice closes the window, so the page is opened anew every time, which also clears the
    // request of the round before.
    talk("");
    dialog().AddGiftDetailByCmd(Message(detail.data(), detail.size()));
    EXPECT_TRUE(sees("Quà Tết"));
    ASSERT_TRUE(tap(option));
    EXPECT_EQ(sentHex(), request);
    EXPECT_FALSE(isOpen());
  }
}

TEST_F(NpcOptions, AWinnerListIsCutToWholeNames) {
  // The first name fills all 32 bytes without a closing zero, so reading must stop at the field's
  // width. "Partial" is shorter than a field and is dropped.
  const std::string head = fromHex("2c07 00000000 09000000"), fullName(32, 'w');
  const std::string list = head + fullName + "Partial";
  talk("");
  dialog().AddWinnerListByCmd(Message(list.data(), list.size()));
  EXPECT_TRUE(sees(fullName));
  EXPECT_FALSE(sees("Partial"));
  EXPECT_FALSE(sees("Tạm thời không có"));
  dialog().AddWinnerListByCmd(Message(head.data(), head.size()));
  EXPECT_TRUE(sees("Tạm thời không có"));
}

TEST_F(NpcOptions, TheAllyIsShownAndDismissedOnlyOnceItIsKnown) {
  CCountry& countries = *CCountry::Singleton;
  countries.m_countries.push_back({3, 1, 1, fixedText<128>("Yên")});
  ownLook.title.set("Quốc vương");
  feedOwnData();
  talk("AddRequestAllyInfo('Who') AddCancelAllyCountry('Part')");
  // The ally isn't known yet, so no confirmation may appear, and the exact comparison below shows
  // that no request was sent either.
  ASSERT_TRUE(tap("Part"));
  EXPECT_FALSE(sees("Xác nhận chấm dứt"));

  ASSERT_TRUE(tap("Who"));
  EXPECT_EQ(sentHex(), "2d0400000000");
  // An answer without a country means that there is no ally. It still ends the wait, so the next
  // question has to be asked anew.
  feed(stRtnCountryAllyInfo{});
  EXPECT_TRUE(sees("Nước ta chưa có đồng minh."));
  ASSERT_TRUE(tap("Quay lại"));
  ASSERT_TRUE(tap("Who"));
  const stRtnCountryAllyInfo info{.countryId = 3, .friendliness = 40};
  // Sets the ally in the model and then refreshes the window by hand, in that order, because the
  // page takes the country's name and the friendliness from the model.
  countries.SetAllyCountryInfo(&info);
  dialog().RefreshAllyCountryInfo();
  EXPECT_TRUE(sees("Đồng minh hiện tại: Yên, độ hữu hảo là: 40"));
  ASSERT_TRUE(tap("Quay lại"));
  // Nobody awaits this refresh. The first page must remain, with the option to end the alliance,
  // which now knows the ally's name and sends its id, 3.
  dialog().RefreshAllyCountryInfo();
  ASSERT_TRUE(tap("Part")) << "an answer that isn't awaited leaves the page";
  EXPECT_TRUE(sees("đồng minh với Yên không?"));
  ASSERT_TRUE(tap("Xác nhận"));
  EXPECT_EQ(lastSentHex(), "2d030000000003000000");
}

}  // namespace
