// The small dialogs of a guild: what happens to which member.
#include "legacy/vn/guild/GuildBoxes.h"

#include "core/Singleton.h"
#include "legacy/OlderWindowTest.h"
#include "protocol/older/SendOlder.h"
#include "world/player/KPlayer.h"
#include "world/player/KPlayerTong.h"
#include "world/shell/Globals.h"
#include "world/shell/Records.h"

namespace {

// Catches the request that a box makes of the shell. Both pointers arrive as integers; the record
// and the name are copied at once, because the caller's objects need not outlive the call.
struct GuildShell : RecordingShell {
  int TongOperation(unsigned, uintptr_t parameter, intptr_t name, int, const char*) override {
    wish = *reinterpret_cast<const KTongMemberRequest*>(parameter);
    whom = reinterpret_cast<const char*>(name);
    return 1;
  }
  KTongMemberRequest wish;
  std::string whom;
};

struct GuildBoxesTest : OlderWindowTest {
  GuildBoxesTest() {
    // The function holds this, so the destructor has to take it back before the fixture is gone.
    redirectOlder([this](std::string_view bytes) {
      sent.emplace_back(bytes);
      return true;
    });
    for (const char* panel : {"tongmemberchange\\memberchangebox", "tongchangetitle\\changetitlebox"})
      fakeSprite("\\ui\\tong\\" + std::string(panel) + ".spr", {200, 120});
    for (const char* key : {"\\ui\\common\\btn_confirm_2.spr", "\\ui\\common\\btn_cancel_2.spr"})
      fakeSprite(key, {58, 20});
  }
  ~GuildBoxesTest() override {
    redirectOlder({});
    resetSingletons();
  }
  std::vector<std::string> sent;
  // Figure and index differ, so a box that mixed them up would be noticed.
  const KTongMemberItem member{.name = "Mai", .figure = 2, .index = 4};
};

TEST_F(GuildBoxesTest, ActOnTheChosenMember) {
  GuildShell guild;
  const std::pair<KuiTongMemberChangeVN::Kind, int> cases[] = {
      {KuiTongMemberChangeVN::HandOver, KTongMemberRequest::kHandOver},
      {KuiTongMemberChangeVN::Expel, KTongMemberRequest::kKick}};
  for (const auto& [kind, wish] : cases) {
    show(KuiTongMemberChangeVN::create(kind, member));
    ASSERT_TRUE(tap("confirm"));
    EXPECT_EQ(guild.wish.kind, wish);
    EXPECT_EQ(guild.wish.figure, 2);
    EXPECT_EQ(guild.wish.index, 4);
    EXPECT_EQ(guild.whom, "Mai");
  }
}

TEST_F(GuildBoxesTest, ATitleHasSixToTwelveLetters) {
  // The box is tried as the guild's master.
  Player[1].m_cTong.m_nFigure = static_cast<int>(TongFigure::Master);
  // The titles have 5, 6, 12 and 13 letters, one on either side of both limits. Letters count, not
  // bytes: "Hổ đồ" takes 10 bytes in UTF-8 and is still too short.
  const std::pair<const char*, bool> cases[] = {
      {"Hổ đồ", false}, {"Hổ báo", true}, {"Mười hai chữ", true}, {"Mười ba chữ ạ", false}};
  for (const auto& [title, fits] : cases) {
    KuiTongNameVN* const box = KuiTongNameVN::create(KuiTongNameVN::Men, {});
    show(box);
    dynamic_cast<TextField*>(find("field"))->enterText(title);
    // Emptied just before the tap, so that sent tells whether this title was accepted.
    sent.clear();
    tap("confirm");
    EXPECT_EQ(!sent.empty(), fits) << title;
    // A refused title leaves its box open. It must go, or the next round's find("field") could
    // meet the old field. After an accepted title the test relies on the box closing by itself.
    if (!fits) box->removeFromParent();
  }
}

}  // namespace
