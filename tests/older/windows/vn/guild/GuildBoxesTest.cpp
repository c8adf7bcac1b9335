// The small dialogs of a guild: what happens to which member.
#include "older/windows/vn/guild/GuildBoxes.h"

#include "core/Singleton.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/guild/KuiTongCreateSheet.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/shell/Records.h"

namespace {

struct GuildBoxesTest : OlderWindowTest {
  GuildBoxesTest() {
    // The singletons outlive a single test, so they are reset before and after each one to keep
    // state from passing between tests.
    resetSingletons();
    for (const char* panel : {"tongmemberchange\\memberchangebox", "tongchangetitle\\changetitlebox"})
      fakeSprite("\\ui\\tong\\" + std::string(panel) + ".spr", {200, 120});
    for (const char* key : {"\\ui\\common\\btn_confirm_2.spr", "\\ui\\common\\btn_cancel_2.spr"})
      fakeSprite(key, {58, 20});
  }
  ~GuildBoxesTest() override { resetSingletons(); }
  // Rank and place are both unlike zero and unlike each other, so a request that left one out or
  // swapped them would be noticed.
  const KTongMemberItem member{.name = "Mai", .figure = 2, .index = 4};
};

TEST_F(GuildBoxesTest, ActOnTheChosenMember) {
  const std::pair<KuiTongMemberChangeVN::Kind, int> cases[] = {
      {KuiTongMemberChangeVN::HandOver, KTongMemberRequest::kHandOver},
      {KuiTongMemberChangeVN::Expel, KTongMemberRequest::kKick},
      {KuiTongMemberChangeVN::Leave, KTongMemberRequest::kLeave}};
  // The same member goes through all three kinds of the box. Only the wish in the request may
  // differ; rank, place and name must be those of the member given to create().
  for (const auto& [kind, wish] : cases) {
    show(KuiTongMemberChangeVN::create(kind, member));
    ASSERT_TRUE(tap("confirm"));
    const auto asked = shell.last<request::ChangeGuildMember>();
    EXPECT_EQ(asked.change.kind, wish);
    EXPECT_EQ(asked.change.figure, 2);
    EXPECT_EQ(asked.change.index, 4);
    EXPECT_EQ(asked.name, "Mai");
  }
}

TEST_F(GuildBoxesTest, AMemberGetsAFreePlaceOfHisNewRank) {
  fakeSprite("\\ui\\tong\\tongposition\\chucvu.spr", {220, 140});
  for (const char* rank : {"captain", "student", "elder"})
    fakeSprite("\\ui\\tong\\tongposition\\" + std::string(rank) + ".spr", {58, 20});
  const KTongMemberItem mai{.name = "Mai", .figure = 0, .index = 9};
  // Rank 1 has places 0 and 2 taken, so the lowest free one is 1. The request must carry the old
  // place (0, 9) as well as the new one (1, 1).
  std::vector<KTongMemberItem> members{mai, {.figure = 1, .index = 0}, {.figure = 1, .index = 2}};
  show(KuiTongPositionVN::create(mai, members));
  ASSERT_TRUE(tap("choice 1") && tap("confirm"));
  const KTongMemberRequest change = shell.last<request::ChangeGuildMember>().change;
  EXPECT_EQ(std::pair(change.figure, change.index), std::pair(0, 9));
  EXPECT_EQ(std::pair(change.newFigure, change.newIndex), std::pair(1, 1));

  // Forgets the move above, so that an empty list proves the next confirm sent nothing.
  shell.asked.clear();
  show(KuiTongPositionVN::create(mai, members));
  ASSERT_TRUE(tap("choice 0") && tap("confirm"));
  EXPECT_TRUE(shell.asked.empty()) << "that is his rank";

  // Together with 0 and 2 these fill places 0 to 6 of rank 1. With no place left nothing may be
  // sent, and the box stays open.
  for (const int place : {1, 3, 4, 5, 6}) members.push_back({.figure = 1, .index = place});
  show(KuiTongPositionVN::create(mai, members));
  ASSERT_TRUE(tap("choice 1") && tap("confirm"));
  EXPECT_TRUE(shell.asked.empty()) << "each rank has seven places";
  EXPECT_TRUE(find("confirm")) << "another rank can be chosen";
}

TEST_F(GuildBoxesTest, AGuildIsFoundedInTheChosenCamp) {
  fakeSprite("sheet.spr", {220, 140});
  fakeSprite("camp.spr", {50, 20});
  fakeSprite("ok.spr", {50, 20});
  // The sheet takes its pictures, its test for a name and its limit of letters from outside. Here
  // each name but "x" is good and ten letters are the most.
  show(KuiTongCreateSheet::create(
      {.panel = "sheet.spr",
       .field = {110, 110},
       .fieldSize = {110, 24},
       .camps = {"camp.spr", "camp.spr", "camp.spr"},
       .firstCamp = {20, 70},
       .campGap = 5,
       .confirm = "ok.spr",
       .cancel = "ok.spr",
       .confirmAt = {20, 10},
       .codePage = "utf-8",
       .isName = [](const std::string&, const std::string& name) { return name != "x"; },
       .mostLetters = 10}));
  auto* const name = dynamic_cast<TextField*>(find("name"));
  name->enterText("Thanh Long");
  // The name is already good, so only the missing camp can hold the request back.
  tap("confirm");
  EXPECT_TRUE(shell.asked.empty()) << "no camp is chosen";
  ASSERT_TRUE(tap("camp 2"));
  name->enterText("x");
  tap("confirm");
  EXPECT_TRUE(shell.asked.empty()) << "no good name";
  // The text replaces the "x" and is cut to ten letters, which leaves "Thanh Long". The return key
  // must found the guild just as the confirm key does.
  name->enterText("Thanh Long Bang");
  test.pressReturn();
  EXPECT_EQ(shell.last<request::FoundGuild>().name, "Thanh Long");
  EXPECT_EQ(shell.last<request::FoundGuild>().camp, 2);
}

// Letters are counted, not bytes. "Hổ đồ" has 5 letters and is refused although it takes 10 bytes
// in UTF-8, and "Mười hai chữ" has 12 and is accepted although it takes 17.
TEST_F(GuildBoxesTest, ATitleHasSixToTwelveLetters) {
  const struct {
    const char* title;
    bool fits, byReturn = false;
  } cases[] = {{"Hổ đồ", false},         {"Hổ báo", true},       {"Mười hai chữ", true},
               {"Mười ba chữ ạ", false}, {"Hổ đồ", false, true}, {"Hổ báo", true, true}};
  for (const auto& [title, fits, byReturn] : cases) {
    KuiTongNameVN* const box = KuiTongNameVN::create(KuiTongNameVN::Men, {});
    show(box);
    // Nothing taps the field first, so the box must take the typing as soon as it is shown.
    test.type(title);
    shell.asked.clear();
    if (byReturn) {
      test.pressReturn();
    } else {
      tap("confirm");
    }
    EXPECT_EQ(shell.count<request::ChangeGuildTitle>(), fits ? 1u : 0u) << title;
    EXPECT_EQ(app().keyboard.typing() != nullptr, !fits) << "another title can be typed at once";
    // A refused title leaves its box open, and it has to go before the next round shows its own.
    if (!fits) box->removeFromParent();
  }
}

}  // namespace
