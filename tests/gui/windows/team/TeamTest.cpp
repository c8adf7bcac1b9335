/*
 * Covers the player's team from invitation to dissolution, and the menu shown for another player.
 * Server messages are fed in, which change the team model and with it the tracker, the boxes and
 * the status lines; taps or the static calls of ZELGuiTeam then send requests, compared as hex
 * text. leadTeam sets up the usual start, with the player leading and one other member. That
 * member is only a record in the team until a test adds her character to the map, and several
 * tests rest on this difference.
 */
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "gui/windows/team/ZELGuiPlayerMenu.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELEntity.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

// Inside a request these ids have the low byte first, so 0x0207 reads 07020000.
constexpr uint32_t kLan = 0x0207, kHoa = 0x0208;

// Brings a handwritten text to the form of lastSentHex, so the blanks between its fields don't
// count.
std::string hex(std::string_view text) { return toHex(fromHex(text)); }
// The name may have at most 32 bytes; the subtraction is unsigned, and a longer one would ask for
// an enormous padding.
std::string nameField(std::string name) { return toHex(name.append(32 - name.size(), '\0')); }

class TeamTest : public GameTest {
 protected:
  OwnTeam& team() { return player().team(); }
  // The same message adds a member and updates a known one. All members belong to team 9 and have
  // 100 as their highest health.
  void add(uint32_t id, const char* name, bool leads = false, uint32_t hp = 40) {
    feed(stAddTeamMemberUserCmd{.teamId = 9, .member = {fixedText<32>(name), leads, id, 100, hp, 50, 50, 1}});
  }
  void leadTeam() {
    add(kOwnId, kOwnName, true);
    add(kLan, "Lan");  // without a message about the mode: it is the normal one
    test.run(1);       // the tracker slides in
  }
  void invitation(const char* from, uint32_t mode) {
    feed(TeamInvitation{.name = fixedText<32>(from), .mode = mode});
  }
  // The inviter comes first, then the player. The rest is one byte for yes or no and four for the
  // mode.
  static std::string answerHex(const char* inviter, const char* rest) {
    return hex("0e15 00000000" + nameField(inviter) + nameField(kOwnName) + rest);
  }
};

// The second Lan has another id, as after a new login. Her record must be updated rather than
// doubled, and the leader and later health messages must follow the new id.
TEST_F(TeamTest, ListsTheOthersAndUpdatesAKnownName) {
  leadTeam();
  EXPECT_EQ(ZELGuiTeam::getTeamListView()->rows(), 2) << "the header and Lan";
  EXPECT_TRUE(sees("40/100"));
  add(kHoa, "Lan", true, 70);
  EXPECT_EQ(team().members.size(), 2u);
  EXPECT_EQ(team().leaderId, kHoa);
  EXPECT_TRUE(sees("Lan (ĐT)"));
  feedBytes(fromHex("0e13 00000000 08020000 c8000000 0f000000 0900 0800"));
  EXPECT_TRUE(sees("15/200"));
  EXPECT_EQ(team().FindMember(kHoa)->mp, 8u);
}

// She has no character on the map, so she is too far away. Health 0 then counts as death, being
// offline outranks death, and only a character with her id, not a monster, ends the remark.
TEST_F(TeamTest, ShowsEachMembersStatus) {
  leadTeam();
  EXPECT_TRUE(sees("Lan - Quá xa"));
  feed(stFreshTeamMemberUserCmd{.tempId = kLan, .maxHp = 100});
  EXPECT_TRUE(sees("Lan - Tử vong"));
  feed(stTeamMemberOfflineUserCmd{.value = kLan});
  test.run(1);
  EXPECT_TRUE(sees("Lan - Rời mạng")) << "also after a death";
  addNpc(kLan, 101, 4, 4);
  test.run(0.6f);
  EXPECT_TRUE(sees("Lan - Rời mạng")) << "a monster may have the same number";
  addCharacter(kLan, "Lan", 3, 3);
  test.run(0.6f);
  EXPECT_FALSE(sees("Lan - "));
}

// Two members still make a team. After the second removal the player is alone, and the client ends
// the team itself, without waiting for a message that it is dissolved.
TEST_F(TeamTest, EndsWhenOneMemberIsLeft) {
  leadTeam();
  add(kHoa, "Hoa");
  feed(RemoveTeamMemberMessage{.tempId = kLan});
  EXPECT_EQ(team().teamId, 9u);
  feed(RemoveTeamMemberMessage{.tempId = kHoa});
  EXPECT_EQ(team().teamId, 0u);
  EXPECT_EQ(ZELGuiTeam::getTeamListView()->rows(), 0);
  EXPECT_EQ(scene().m_taskList->activeTab, ZELGuiTaskList::TabType::Tasks) << "no empty page";
  test.run(1);
  EXPECT_TRUE(sees("Hoa đã rời đội")) << screenTexts();
}

// The time depends on the mode, 10 seconds or 30, and the refusal repeats the mode.
TEST_F(TeamTest, AnUnansweredInvitationIsRefusedAfterItsTime) {
  const struct {
    uint32_t mode;
    float seconds;
    const char* answer;
  } cases[] = {{0, 10, "00 00000000"}, {1, 30, "00 01000000"}};
  for (const auto& c : cases) {
    sent.clear();
    invitation("Lan", c.mode);
    EXPECT_TRUE(sees(c.mode ? "Vinh Dự" : "Thường"));
    // Stops half a step early: 19 frames of 0.5 make 9.5 seconds for the limit of 10. Nothing may
    // be sent by then; the second that follows passes the limit.
    for (float passed = 0.5f; passed < c.seconds; passed += 0.5f) test.frame(0.5f);
    EXPECT_TRUE(allSent<TeamAnswer>().empty());
    test.run(1);
    EXPECT_EQ(lastSentHex(), answerHex("Lan", c.answer));
    EXPECT_FALSE(sees("mời bạn gia nhập"));
  }
}

// The later invitation has no box, so it must not replace the inviter to whom the visible question
// belongs.
TEST_F(TeamTest, AnswersTheInviterThatTheQuestionNames) {
  invitation("Lan", 0);
  invitation("Hoa", 2);  // an unknown mode shows no box
  ASSERT_TRUE(tap("Đồng ý"));
  EXPECT_EQ(lastSentHex(), answerHex("Lan", "01 00000000"));
}

TEST_F(TeamTest, TheOtherInvitationsEndWhenThePlayerHasJoinedATeam) {
  for (const char* inviter : {"Hoa", "Lan"}) invitation(inviter, 0);
  ASSERT_TRUE(tap("Đồng ý"));
  // Joining removes the remaining box without a refusal, so the acceptance stays the only answer
  // sent.
  leadTeam();
  EXPECT_FALSE(sees("mời bạn gia nhập"));
  EXPECT_EQ(allSent<TeamAnswer>().size(), 1u);
  invitation("Cúc", 0);
  EXPECT_TRUE(sees("Cúc mời bạn gia nhập"));
  feed(TeamDissolved{});
  EXPECT_TRUE(sees("Cúc mời bạn gia nhập")) << "for which he has just left the other team";
}

// The tap on the entry marked as off turns automatic acceptance on. The mode of an invitation goes
// into the answer or the request, but the running team keeps its own.
TEST_F(TeamTest, AnInvitationLeavesTheModeOfARunningTeam) {
  leadTeam();
  ASSERT_TRUE(tap("Thiết lập tổ đội"));
  ASSERT_TRUE(tap("Tự động nhận lời mời: TẮT"));
  invitation("Hoa", 1);
  EXPECT_EQ(lastSentHex(), answerHex("Hoa", "01 01000000"));
  ZELGuiTeam::ToAddTeamMember("Cúc", 1);
  EXPECT_EQ(lastSentHex(), hex("0e16 00000000" + nameField("Cúc") + "01000000"));
  EXPECT_EQ(team().teamMode, 0u);
}

TEST_F(TeamTest, AutomaticPlayAcceptsInvitationsOnlyWhileItRuns) {
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  autoPlay.LoadConfig();
  autoPlay.OnAutoInTeam();
  // The setting alone must not accept anything: before automatic play begins, the invitation still
  // shows a box, which is cancelled to clear the way for the second one.
  autoPlay.SaveConfig();
  invitation("Lan", 0);
  EXPECT_TRUE(allSent<TeamAnswer>().empty());
  ASSERT_TRUE(tap("Hủy"));
  autoPlay.OnBegin_State();
  invitation("Hoa", 0);
  EXPECT_EQ(lastSentHex(), answerHex("Hoa", "01 00000000"));
}

TEST_F(TeamTest, OnlyTheLeaderOfANormalTeamSetsTheSharing) {
  leadTeam();
  ASSERT_TRUE(tap("Thiết lập tổ đội"));
  ASSERT_TRUE(tap("Phân phối kinh nghiệm đặc biệt"));
  EXPECT_EQ(lastSentHex(), hex("0e10 00000000 01"));
  EXPECT_TRUE(sees("KN đặc biệt • Đồ tự do"));
  sent.clear();
  // First the mode forbids the change although the player leads; then the mode is normal again but
  // Lan leads. None of the calls may reach the server.
  feed(stTeamModeUserCmd{.value = 1});
  ZELGuiTeam::current()->SetPickupItemAssing(1);
  EXPECT_TRUE(sees("Vinh Dự"));
  feed(stTeamModeUserCmd{.value = 0});
  add(kLan, "Lan", true);
  ZELGuiTeam::current()->SetPickupItemAssing(1);
  ZELGuiTeam::KickMember(kLan);
  ZELGuiTeam::ChangeLeader(kOwnId);
  EXPECT_TRUE(sent.empty());
}

TEST_F(TeamTest, TheMemberMenuSendsItsRequests) {
  leadTeam();
  sent.clear();
  // Expelling asks before it sends, while handing over the lead sends at once. Both requests end
  // with the member's id, and the first names the team before it.
  for (const auto& [entry, request] : {std::pair{"Đuổi khỏi đội", "0e04 00000000 09000000 07020000"},
                                       std::pair{"Chuyển trưởng nhóm", "0e1d 00000000 07020000"}}) {
    ASSERT_TRUE(tap("Lan - "));
    ASSERT_TRUE(tap(entry));
    if (std::string_view(entry) == "Đuổi khỏi đội") {
      ASSERT_TRUE(sees("Đuổi Lan khỏi đội?")) << screenTexts();
      EXPECT_TRUE(sent.empty());
      test.press(engine::centerOf(*find("Đồng ý")));  // at once: he has opened it himself
      test.lift();
    }
    EXPECT_EQ(lastSentHex(), hex(request));
  }
  addCharacter(kHoa, "", 3, 3);  // must not be taken for the absent member
  ASSERT_TRUE(tap("Lan - "));
  ASSERT_TRUE(tap("Chọn mục tiêu"));
  EXPECT_EQ(scene().getSelectedTarget(), nullptr);
}

// The character exists in both rounds and only her distance changes. In the second, the target
// chosen in the first must not remain selected.
TEST_F(TeamTest, AMemberBeyondTheScreenIsNoTarget) {
  leadTeam();
  ZELEntity& lan = addCharacter(kLan, "Lan", 3, 3);
  for (const bool onScreen : {true, false}) {
    lan.setPosition(scene().m_mainPlayer->position() + Vec2{onScreen ? 100.f : 3000.f, 0});
    ZELGuiTeam::ShowMemberMenu(kLan);
    ASSERT_TRUE(tap("Chọn mục tiêu"));
    EXPECT_EQ(scene().getSelectedTarget(), onScreen ? &lan : nullptr);
    EXPECT_EQ(player().m_attackTargetId, 0u) << "a running attack must not turn against her";
    EXPECT_EQ(sees("không ở trong phạm vi"), !onScreen);
  }
}

// Leaving uses the same message as expelling, with the player's own id, 100 or 0x64. The second
// question is still open when the team ends, so agreeing must check the team again.
TEST_F(TeamTest, LeavingATeamThatHasEndedSendsNothing) {
  leadTeam();
  ZELGuiTeam::LeaveTeam();
  ASSERT_TRUE(tap("Đồng ý"));
  EXPECT_EQ(lastSentHex(), hex("0e04 00000000 09000000 64000000"));
  ZELGuiTeam::LeaveTeam();
  feed(TeamDissolved{});
  ASSERT_TRUE(tap("Đồng ý"));
  EXPECT_EQ(allSent<RemoveTeamMemberMessage>().size(), 1u);
}

TEST_F(TeamTest, ReadsOnlyWholePositions) {
  leadTeam();
  const stReturnTeamMemberPosition::Entry lan{fixedText<32>("Lan"), fixedText<128>("Đông Giao"), 12, 34};
  // Announces 5 entries but holds one whole entry and the name of another. The second must be left
  // alone, so its place stays at -1.
  feed(MessageBuilder(stReturnTeamMemberPosition{.count = 5}).add(lan).add(fixedText<32>(kOwnName)));
  EXPECT_EQ(team().FindMember(kLan)->mapName, "Đông Giao");
  EXPECT_EQ(team().FindMember(kLan)->y, 34);
  EXPECT_EQ(team().FindMember(kOwnId)->x, -1);
  feed(stReturnTeamMemberPosition{});
  EXPECT_EQ(team().FindMember(kLan)->x, 12) << "an answer may leave somebody out";
}

using PlayerMenuTest = GameTest;

// After each request the family line must be gone, which shows that the menu has closed. In the
// relation request, 80 hex digits are the 40 empty bytes at its end.
TEST_F(PlayerMenuTest, EachActionSendsItsRequestAndCloses) {
  const ZELEntity& lan = addCharacter(kLan, "Lan", 3, 3);
  const std::pair<const char*, std::string> cases[] = {
      {"Xem thông tin", "041d 00000000 01 07020000"},
      {"Giao dịch", "1100 00000000 64000000 07020000"},
      {"Mời tổ đội", "0e16 00000000" + nameField("Lan") + "00000000"},
      {"Thêm hảo hữu", "1903 00000000" + nameField("Lan") + "02 0000000000000000 01" + std::string(80, '0')}};
  for (const auto& [action, request] : cases) {
    ZELGuiPlayerMenu::show(&scene(), &lan);
    EXPECT_FALSE(sees("Gian hàng"));
    ASSERT_TRUE(tap(action));
    EXPECT_EQ(lastSentHex(), hex(request)) << action;
    EXPECT_FALSE(sees("Gia tộc: Không")) << action;
  }
}

// A guild id without a name leaves the line out, whereas no family at all is stated as such. When
// the name arrives, the open menu has to add the line.
TEST_F(PlayerMenuTest, LeavesOutTheNameOfAGroupUntilItHasCome) {
  ZELEntity& lan = addCharacter(kLan, "Lan", 3, 3);
  lan.m_userData.unionId = 12;
  ZELGuiPlayerMenu::show(&scene(), &lan);
  EXPECT_TRUE(sees("Gia tộc: Không"));
  EXPECT_FALSE(sees("Bang hội"));
  scene().setUnionNameByID(12, "Hoa Sen");
  EXPECT_TRUE(sees("Bang hội: Hoa Sen"));
}

TEST_F(PlayerMenuTest, ARefusalKeepsItOpen) {
  ZELGuiPlayerMenu::show(&scene(), &addCharacter(kLan, "Lan", 3, 3));
  // She disappears while the menu is open. The three actions are then refused without a request,
  // and as each next tap needs the menu, it has to stay; only the tap beside it closes it.
  scene().RemoveCharacter(kLan);
  sent.clear();
  for (const char* action : {"Mời tổ đội", "Giao dịch", "Tặng hoa"}) ASSERT_TRUE(tap(action)) << action;
  EXPECT_TRUE(sent.empty());
  test.tap(Vec2{20, 300});
  EXPECT_FALSE(sees("Tặng hoa"));
  test.run(1);
  EXPECT_TRUE(sees("Trong hành trang không có hoa tươi!")) << screenTexts();
  EXPECT_TRUE(sees("[Hệ thống]") && !sees("System")) << screenTexts();
}

}  // namespace
