/*
 * Tests the window for guild, family, friends and country, with the lists and prompts around it,
 * by feeding raw server messages and comparing raw requests. Small helpers build the records byte
 * by byte; the fixture feeds them, taps controls by their text and reads tables back as plain
 * text. Most guild tests begin with openGuild, where the name of the master decides whether the
 * player has the master's entries or those of a member. Requests are checked through the last
 * message sent, so some tests empty the list first to prove that nothing went out.
 */
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Table.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "model/PlayerOptions.h"
#include "model/countries/CCountry.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

using Tab = ZELGuiWorldConn::TabType;

// Messages are written out by hand here, so that a wrong offset in a record shows.
std::string field(std::string text, size_t width = 32) {
  // Pads with zero bytes and cuts what is longer. The width counts bytes, and a Vietnamese letter
  // may take up to three of them.
  text.resize(width);
  return text;
}
// Each message starts with these six bytes: two for its id and four zeros.
std::string head(const std::string& id) { return fromHex(id + " 00000000"); }

// The record takes 343 bytes: 6 + 32 + 32 + 2 + 8 + 255 + 8. Numbers have their low byte first, so
// the level is 3 and the last two are 16 and 32.
std::string guildInfo(const std::string& master) {
  return head("150b") + field("Thiên Địa") + field(master) + fromHex("0300") + field("", 8) +
         field("Họp tối nay", 255) + fromHex("10000000 20000000");
}
// Unlike the guild's record it has four bytes before the name, and at its end the renown, 0x4d or
// 77, comes before the level, 2.
std::string familyInfo(const std::string& leader) {
  return head("1b0b") + field("", 4) + field("Họ Lạc") + field(leader) + field("", 255) +
         fromHex("4d000000 02000000");
}
// 39300000 is 0x3039, the 12345 in the last filled column. The closing byte makes the member the
// head of the named family.
std::string guildMember(const std::string& name, bool headsFamily) {
  return field(name) + field("Hộ pháp") + fromHex("0000 01 0200 39300000") + field("Họ Lê") +
         static_cast<char>(headsFamily);
}

class SocialWindowTest : public GameTest {
 public:
  ZELGameGuiManager& gui() { return *ZELGameGuiManager::getInstance(); }
  // Goes through AddWorldConn on each call, and the tests count on getting the window that is
  // already there, with its tab and data.
  ZELGuiWorldConn& window() { return *gui().AddWorldConn(); }
  // A failed ASSERT leaves only this function: the remaining taps are skipped, but the calling
  // test goes on.
  void tapAll(std::initializer_list<const char*> targets) {
    for (const char* target : targets) ASSERT_TRUE(tap(target)) << target << " in " << screenTexts();
  }
  void answer(const std::string& text) {
    ASSERT_TRUE(fill("input", text)) << screenTexts();
    tapAll({"Xác nhận"});
  }
  void expectSent(const std::string& bytes) { EXPECT_EQ(lastSentHex(), toHex(bytes)); }
  // Each cell ends with a bar and each row with a line break, so a leading bar in an expected text
  // means an empty first cell.
  std::string rowsOf(const char* table) {
    std::string text;
    for (const kit::TableRow& row : window().find<kit::Table>(table)->rows()) {
      for (const kit::TableCell& cell : row.cells) text += cell.text + "|";
      text += "\n";
    }
    return text;
  }
  void openGuild(const std::string& master) {
    feedBytes(guildInfo(master));
    // The count says 5, but two records follow, so reading has to stop where the data ends.
    feedBytes(head("1505") + fromHex("0500") + guildMember(kOwnName, false) +
              guildMember("Mai", true));  // 5 claimed
    window().show(Tab::Union);
  }
};

// Toggling to another tab switches to it, while toggling the tab that is shown closes the window.
// A menu opened from the window has to go with it.
TEST_F(SocialWindowTest, TogglesByTabAndClosesItsMenu) {
  openGuild(kOwnName);
  ZELGuiWorldConn::toggle(Tab::Sept);
  EXPECT_TRUE(sees("Bạn chưa có Gia tộc."));
  ZELGuiWorldConn::toggle(Tab::Union);
  tapAll({"Thao Tác"});
  ZELGuiWorldConn::toggle(Tab::Union);
  EXPECT_FALSE(window().isVisible());
  EXPECT_FALSE(sees("Mời thành viên"));
}

TEST_F(SocialWindowTest, ATapBesideThePanelDoesNotReachTheMap) {
  enterMap("dongjiao", 28, 63);
  openGuild(kOwnName);
  test.frame();
  // The touch is looked at between press and lift, while it still has a taker. If the scene had
  // taken it, the player would walk off behind the window.
  test.press({2, 300});
  EXPECT_NE(app().touches.lastTaker(), &scene());
  test.lift();
  EXPECT_TRUE(window().isVisible());
}

TEST_F(SocialWindowTest, ShowsTheGuildWithoutThePlayersOwnRow) {
  // One byte short of the 343, so the message must be dropped whole and leave no guild name
  // behind.
  feedBytes(guildInfo("Mai").substr(0, 342));
  EXPECT_EQ(g_myUnionName, "");
  openGuild("Mai");
  EXPECT_EQ(g_myUnionName, "Thiên Địa");
  EXPECT_TRUE(sees("Bang hội: Thiên Địa\nBang chủ: Mai\nCấp: 3\nĐộ phồn vinh: 16\nHành động: 32"));
  EXPECT_TRUE(sees("Công cáo: Họp tối nay"));
  EXPECT_EQ(rowsOf("members"), "|Họ Lê|Mai|Hộ pháp|Tộc Trưởng|12345|\n");
}

// One member comes with the list (1b05) and one alone (1b0a), whose fields stand in another order.
// The end of the family (1b0c) has to clear both the name and the members.
TEST_F(SocialWindowTest, ShowsTheFamilyAndKnowsItsHead) {
  EXPECT_FALSE(player().IsSeptLeader());
  feedBytes(familyInfo(kOwnName));
  feedBytes(head("1b05") + fromHex("0100") + field("An") + fromHex("0000 01 0100 07000000 ffffffff") +
            field("Em út"));
  feedBytes(head("1b0a") + fromHex("03 0100 0000") + field("Bình") + field("Anh cả") +
            fromHex("09000000 ffffffff"));
  window().show(Tab::Sept);
  EXPECT_TRUE(sees("Cấp: 2   Thanh danh: 77"));
  EXPECT_EQ(rowsOf("members"), "|Họ Lạc|An|Em út||7|\n|Họ Lạc|Bình|Anh cả||9|\n");
  EXPECT_TRUE(player().IsSeptLeader());
  feedBytes(head("1b0c"));
  EXPECT_EQ(g_mySeptName, "");
  EXPECT_FALSE(player().social().FindSeptMember("An"));
}

TEST_F(SocialWindowTest, MembersComeAndAnExpelledPlayerHasNoGuildMates) {
  openGuild("Mai");
  EXPECT_TRUE(player().social().FindTongMember("Mai"));
  // The byte after the head tells what happens: 00 adds a member, 02 removes one. Both forms have
  // the same length, which is why the removal is filled up with 73 bytes: 32 + 2 + 2 + 4 + 32 + 1.
  feedBytes(head("150a") + fromHex("00") + field("An") + field("Quân sư") + fromHex("0100 0000 07000000") +
            field("Họ An") + fromHex("01"));
  EXPECT_TRUE(rowsOf("members").starts_with("|Họ An|An|Quân sư|Tộc Trưởng|7|\n")) << rowsOf("members");
  feedBytes(head("150a") + fromHex("02") + field(kOwnName) + field("", 73));
  EXPECT_EQ(g_myUnionName, "") << "townspeople read it";
  EXPECT_FALSE(player().social().FindTongMember("Mai"));
  EXPECT_TRUE(sees("Bạn chưa có Bang hội."));
}

// Without the right a tap on the empty notice does nothing. When the rights arrive the open window
// must change its hint and accept the tap.
TEST_F(SocialWindowTest, AnEmptyNoticeIsSetByATapOfWhoeverMay) {
  const auto myPower = [](const char* bits) { return head("1506") + field("") + fromHex(bits); };
  openGuild("Mai");
  feedBytes(head("150f") + field("", 255));
  EXPECT_TRUE(sees("(Chưa có công cáo)")) << screenTexts();
  tap("Chưa có công cáo");
  EXPECT_FALSE(sees("Công cáo Bang hội"));
  feedBytes(myPower("8000"));
  tapAll({"Chạm để đặt công cáo"});
  answer("Luyện võ");
  expectSent(head("150f") + field("Luyện võ", 255));
}

TEST_F(SocialWindowTest, AMemberNeedsTheRightForEachEntry) {
  openGuild("Mai");
  // These bits allow expelling but neither a new title nor the editor of rights, so the first two
  // taps must lead to no request.
  feedBytes(head("1506") + field("") + fromHex("0400"));
  sent.clear();
  tapAll({"Hộ pháp"});
  tap("Đổi danh hiệu");
  tap("Phân quyền");
  EXPECT_TRUE(sent.empty());
  // Expelling asks first. Cancelling sends nothing, and the second attempt is still unsent until
  // it is confirmed.
  tapAll({"Khai trừ", "Hủy", "Hộ pháp", "Khai trừ"});
  EXPECT_TRUE(sent.empty());
  tapAll({"Đồng ý"});
  expectSent(head("1508") + field("Mai"));
}

TEST_F(SocialWindowTest, TheMastersRequests) {
  openGuild(kOwnName);
  tapAll({"Thao Tác", "Mời thành viên"});
  // Thirty bytes and a letter of three make 33, one more than the field holds. The prompt stays
  // open after the warning, so the next answer goes into the same one.
  answer(std::string(30, 'a') + "ệ");  // the last letter doesn't fit
  EXPECT_TRUE(sees("Nội dung đã quá dài!"));
  answer("Bình");
  expectSent(head("1507") + field("Bình") + field("", 4) + field("Thiên Địa") + fromHex("00"));
  tapAll({"Hộ pháp", "Đổi danh hiệu"});
  answer("Quân sư");
  expectSent(head("1510") + field("Mai") + field("Quân sư"));
  // Confirming at once sends the present notice, which shows that the prompt starts with it.
  tapAll({"Thao Tác", "Đặt công cáo", "Xác nhận"});
  expectSent(head("150f") + field("Họp tối nay", 255));
  const Vec2 leave = engine::centerOf(*find("Rời / Giải Tán"));
  // The dot groups thousands, so 1.500 is 1500, or dc050000. 4294967297 is 2^32 + 1 and would turn
  // into 1 if cut to 32 bits; like the word, it must send nothing. The valid amount comes first
  // because the later rounds expect it to remain the last message sent.
  for (const char* amount : {"1.500", "4294967297", "nhiều"}) {
    tapAll({"Thao Tác", "Quyên góp quỹ"});
    test.tap(leave);  // the window waits behind the prompt
    answer(amount);
    expectSent(head("1516") + fromHex("dc050000"));
  }
  tapAll({"Thao Tác", "Giải tán", "Đồng ý"});
  expectSent(head("150c"));
  tapAll({"Thao Tác", "Xếp hạng thế giới"});
  expectSent(head("1514") + fromHex("01"));
  EXPECT_FALSE(window().isVisible()) << "it would cover the answer in the chat";
}

TEST_F(SocialWindowTest, ALateAnswerLeavesThePromptInWhichThePlayerTypes) {
  window().show(Tab::Union);
  // The server's answer comes twice, and the name is typed after the first. A second prompt in
  // place of the first would lose it, and the confirmation would send an empty name.
  for (int answers = 0; answers < 2; ++answers) {
    feedBytes(head("1501"));
    if (answers == 0) ASSERT_TRUE(fill("input", "Thần"));
  }
  tapAll({"Xác nhận"});
  expectSent(head("1502") + field("Thần"));
}

// The question was asked of a member and the player is the master by the time he agrees. Consent
// to leaving must not count as consent to disbanding, so a new question has to appear.
TEST_F(SocialWindowTest, AMemberWhoBecomesLeaderMeanwhileDisbandsNothing) {
  openGuild("Mai");
  tapAll({"Rời / Giải Tán"});
  feedBytes(guildInfo(kOwnName));
  sent.clear();
  tapAll({"Đồng ý"});
  EXPECT_TRUE(sent.empty()) << "he had only agreed to leave";
  EXPECT_TRUE(sees("Bạn thực sự muốn giải tán")) << screenTexts();
}

TEST_F(SocialWindowTest, ThePermissionEditorChangesOnlyItsBits) {
  // The last byte decides: only 01 opens the editor, and the finished rights go back with 02.
  feedBytes(head("1512") + field("Mai") + fromHex("8801 00"));
  EXPECT_FALSE(sees("Phân quyền: Mai"));
  feedBytes(head("1512") + field("Mai") + fromHex("8801 01"));
  EXPECT_TRUE(sees("[x] Phát cáo thị"));
  // Ticking one box turns 0x0188 into 0x01c8, which adds 0x0040. The other bits have to return as
  // they came, whether or not the editor has a box for them.
  tapAll({"[ ] Phát động", "Xác nhận"});
  expectSent(head("1512") + field("Mai") + fromHex("c801 02"));
}

// An answer is the invitation itself with one byte changed, so the bytes the client has no use for
// must be kept as well. The filler differs from zero to show whether they are. The two kinds count
// differently: 01 and 02 for a family, 02 and 03 for a relation.
TEST_F(SocialWindowTest, InvitationsGoBackWithTheAnswer) {
  const std::string family = head("1b07") + field("Mai") + fromHex("01020304") + field("Họ Lê");
  const std::string before = head("1903") + field("Mai") + fromHex("02 0100 0200 0300 0400"),
                    after = field("x", 40);
  const struct {
    const char *button, *answer, *status;
  } cases[] = {{"Đồng ý", "01", "02"}, {"Hủy", "02", "03"}};
  for (const auto& c : cases) {
    feedBytes(family + fromHex("00"));
    tapAll({c.button});
    expectSent(family + fromHex(c.answer));
    feedBytes(before + fromHex("01").append(after));
    tapAll({c.button});
    expectSent(before + fromHex(c.status).append(after));
  }
}

// Joining a guild withdraws the other guild's invitation silently, without a refusal to the
// server. The family's invitation stays, and so does a guild's that comes after joining.
TEST_F(SocialWindowTest, TheOtherInvitationsEndWhenThePlayerHasJoinedAGuild) {
  const auto invite = [&](const char* guild) {
    feedBytes(head("1507") + field("Mai", 36) + field(guild) + fromHex("00"));
  };
  feedBytes(head("1b07") + field("Mai", 36) + field("Họ Lê") + fromHex("00"));
  invite("Cái Bang");
  invite("Thiên Địa");
  tapAll({"Đồng ý"});
  sent.clear();
  feedBytes(guildInfo("Mai"));
  EXPECT_FALSE(sees("[Cái Bang]"));
  EXPECT_TRUE(sees("Gia tộc [Họ Lê]")) << "he may join a family, too";
  EXPECT_TRUE(sent.empty());
  invite("Cái Bang");
  EXPECT_TRUE(sees("[Cái Bang]")) << "he may change his guild";
}

// The begun text has to outlive the escape key, a failed sending and a return to the login scene.
// It is given up only once it has been sent, after which the prompt starts with the guild's notice
// again.
TEST_F(SocialWindowTest, ABegunNoticeIsNotLost) {
  const auto open = [&] {
    openGuild(kOwnName);
    tapAll({"Thao Tác", "Đặt công cáo"});
  };
  open();
  ASSERT_TRUE(fill("input", "Họp lúc tám giờ"));
  test.pressKey(engine::Key::Escape);
  setConnected(false);
  tapAll({"Xác nhận"});
  EXPECT_TRUE(sees("công cáo chưa được gửi"));
  scene().returnToLoginScene(false);
  test.run(0.1f);
  setConnected(true);
  enterAgain(true);
  open();
  tapAll({"Xác nhận"});
  expectSent(head("150f") + field("Họp lúc tám giờ", 255));
  tapAll({"Thao Tác", "Đặt công cáo"});
  EXPECT_TRUE(sees("Họp tối nay")) << "the present one, since the other has gone out";
}

TEST_F(SocialWindowTest, AProposalOfMarriageIsNoOfferOfFriendship) {
  // The option covers friendship alone. If the type weren't looked at, the proposal would be
  // dropped along with the offer.
  option::kRejectFriends.set(true);
  const auto receive = [&](RelationType type, RelationStatus status) {
    feed(stRelationStatusCmd{.name = fixedText<32>("Mai"), .type = type, .status = status});
  };
  receive(RelationType::Friend, RelationStatus::Ask);
  EXPECT_FALSE(sees("Mai"));
  receive(RelationType::Spouse, RelationStatus::Ask);
  EXPECT_TRUE(sees("[Mai] cầu hôn với bạn."));
  tapAll({"Đồng ý"});
  receive(RelationType::Spouse, RelationStatus::Refuse);
  EXPECT_TRUE(sees("Mai từ chối lời cầu hôn"));
}

// Only an application with 00 raises the question. Agreeing sends the usual guild invitation to
// the applicant, here with an empty guild name.
TEST_F(SocialWindowTest, AnApplicantIsAdmittedByAnInvitation) {
  openGuild(kOwnName);
  feedBytes(head("1519") + field("Mai") + fromHex("02"));
  EXPECT_FALSE(sees("xin gia nhập"));
  feedBytes(head("1519") + field("Mai") + fromHex("00"));
  tapAll({"Đồng ý"});
  expectSent(head("1507") + field("Mai") + field("", 4) + field("") + fromHex("00"));
}

TEST_F(SocialWindowTest, RelationsAreListedByKind) {
  const auto relation = [](const char* name, const std::string& type) {
    return field(name) + fromHex(type + "c800 0000 01 0000 f4010000 63000000") + field("Thiên Địa");
  };
  // Three relations are announced and two follow. 0xc8 is 200 and appears as 2000, so the table
  // shows ten times the number sent.
  feedBytes(head("1901") + fromHex("0300") + relation("Mai", "00") + relation("Tặc", "03"));
  EXPECT_EQ(player().social().GetRelationType("Tặc"), RelationType::Blacklist);
  // Names are compared with regard to capitals, so "mai" is somebody else.
  EXPECT_EQ(player().social().GetRelationType("mai"), RelationType::None);
  window().show(Tab::Friend);
  EXPECT_EQ(rowsOf("relations"), "Mai|#99|Thiên Địa|Hiệp sĩ|Bách niên hảo hợp(2000)|\n");
  tapAll({"#99", "Xóa", "Đồng ý"});
  // Removing sends type 00 and status 07. Adding to the blacklist sends type 03 with the rest
  // empty: 8 + 1 + 40 gives the 49 zero bytes.
  expectSent(head("1903") + field("Mai") + fromHex("00") + field("", 8) + fromHex("07") + field("", 40));
  tapAll({"Sổ Đen", "Thêm"});
  answer("Đạo");
  expectSent(head("1903") + field("Đạo") + fromHex("03") + field("", 49));
}

// The window for relations isn't open here, so the refusal must reach the player through the toast
// on the scene.
TEST_F(SocialWindowTest, ARefusedFriendsInvitationIsToldAboveTheWindow) {
  feed(stRelationStatusCmd{
      .name = fixedText<32>("Mai"), .type = RelationType::Friend, .status = RelationStatus::Refuse});
  test.frame();
  const Node* const toast = scene().child("__global_toast__");
  ASSERT_TRUE(toast);
  EXPECT_EQ(toast->child<Label>(1)->text(), "Đối phương từ chối lời mời kết bạn với Mai.");
}

TEST_F(SocialWindowTest, AFriendIsViewedOnlyWhileTheirIdIsKnown) {
  // A status has its two unused numbers before the intimacy; a list's row has them behind it.
  feedBytes(head("1903") + field("Mai") + fromHex("02 0100 0200 b400 0000 04 00000000 63000000") + field(""));
  window().show(Tab::Friend);
  sent.clear();
  tapAll({"Quân tử chi giao(1800)", "Thông tin"});
  // The list knows friends by name, but the request needs an id, which is known once a character
  // of that name is near.
  EXPECT_TRUE(sees("Chưa tra được mã nhân vật"));
  EXPECT_TRUE(sent.empty());
  addCharacter(0x201, "Mai", 5, 5);
  tapAll({"#99", "Thông tin"});
  expectSent(head("041d") + fromHex("01 01020000"));
}

TEST_F(SocialWindowTest, WaitingPetsAreListedByIdAndAdoptedByRow) {
  // Each pet comes in a message of its own. 8d0e0000 is 3725 seconds, shown as 01:02:05.
  const auto feedPets = [&](std::initializer_list<std::string> ids) {
    for (const std::string& id : ids)
      feedBytes(head("250b") + fromHex("0" + id + "000000 00000000") + field("Mực") + field("Chủ" + id) +
                fromHex("00 8d0e0000"));
  };
  feedPets({"7"});
  window().show(Tab::Friend);
  tapAll({"Nhận Nuôi"});
  expectSent(head("250d"));
  // Pet 7 came earlier and isn't repeated, yet it has to stay; 5 is withdrawn again. The rest are
  // listed by id, not by arrival, and the tapped row must lead to id 9 rather than to its index.
  feedPets({"9", "2", "5"});
  feedBytes(head("250c") + fromHex("05000000"));
  EXPECT_EQ(rowsOf("waitingPets"), "Chủ2||01:02:05|\nChủ7||01:02:05|\nChủ9||01:02:05|\n")
      << "the server may send only what has changed";
  tapAll({"Chủ9", "Nhận nuôi"});
  expectSent(head("2506") + fromHex("09000000"));
}

TEST_F(SocialWindowTest, OnlyARulerEditsTheCountrysNotice) {
  window().show(Tab::Country);
  EXPECT_TRUE(sees("(Chưa có thông báo)"));
  tap("Sửa Thông Báo Quốc Gia");
  EXPECT_FALSE(sees("Xác nhận"));
  // The title decides who rules. It has to be recognised with words before it and a blank at its
  // end.
  ownLook.title.set("Đệ nhất Nữ hoàng ");
  feedOwnData();
  // The notice is put straight into the model, so the window has to be told by hand.
  CCountry::Singleton->m_note = "Luyện võ";
  window().OnCountryDataChanged();
  tapAll({"Sửa Thông Báo Quốc Gia", "Xác nhận"});
  expectSent(head("1620") + field("Luyện võ", 255));
}

// Guild and family lists arrive under different ids and must not mix, whichever tab is open. A
// list with 00 replaces the former one, so the old guild goes; one with 01 leaves Họ Lê in place.
TEST_F(SocialWindowTest, ApplicationsKeepAListForEachTab) {
  const auto list = [](const char* id, const char* append, const char* name) {
    return head(id) + fromHex("09000000") + fromHex(append) + field(name) + field("Mai") + field("", 255);
  };
  gui().AddApplyConn();
  expectSent(head("1b14") + field("", 5));
  feedBytes(list("1b14", "00", "Họ Lê"));
  feedBytes(list("1b14", "01", "Họ Bùi"));
  feedBytes(list("1518", "00", "Cũ"));
  feedBytes(list("1518", "00", "Thiên Địa"));
  EXPECT_TRUE(sees("Thiên Địa  (Chủ: Mai)"));
  EXPECT_FALSE(sees("Cũ"));
  EXPECT_FALSE(sees("Họ Lê"));
  tapAll({"Gia Tộc", "join Họ Lê"});
  expectSent(head("1b15") + field("Họ Lê") + fromHex("00"));
  EXPECT_FALSE(sees("Họ Bùi"));
}

// Opened for a family election, the ballot must ignore the guild's list and the guild's vote, so
// the count stays at the 1 that came with the list.
TEST_F(SocialWindowTest, TheBallotCountsOnlyItsOwnElection) {
  const auto list = [](const char* id, const char* name) {
    return head(id) + field("") + fromHex("0a000000 00") + field(name) + field("Lê") + fromHex("0100") +
           field("", 255);
  };
  gui().AddBallot(1);
  feedBytes(list("1b0d", "Mai"));
  feedBytes(list("150d", "Khác"));
  feedBytes(head("150e") + field("Mai") + fromHex("01"));
  EXPECT_TRUE(sees("Mai - Chủ: Lê  (1 phiếu)"));
  // Two votes are withdrawn though there is only one. The count has to stop at 0 and not wrap
  // round.
  for (int i = 0; i < 2; ++i) feedBytes(head("1b0e") + field("Mai") + fromHex("02"));
  EXPECT_TRUE(sees("Mai - Chủ: Lê  (0 phiếu)"));
  tapAll({"Ký tên"});
  expectSent(head("1b0e") + field("Mai") + fromHex("01"));
}

}  // namespace
