// The questions of other players: what the two keys answer, and to whom.
#include "older/windows/OlderWindowTest.h"
#include "older/windows/talk/KuiTalkDialog1.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/player/TradeRequests.h"

namespace {

// "trade 500 1": the trade with 500 is accepted.
std::string textOf(const std::any& answer) {
  // Tries the held request against each known type in turn. A std::any holds one type, so at most
  // one read can match, and a request of another type leaves the text empty, which no expected
  // string equals. An AnswerGuildInvitation for 500, accepted, with the name Mai gives "guild
  // invitation" + " 500 1 Mai".
  std::string text;
  const auto read = [&]<class Answer>(const char* name, std::string (*write)(const Answer&)) {
    // The pointer form of any_cast returns null for another type, where the reference form would
    // throw.
    if (const auto* const given = std::any_cast<Answer>(&answer)) text = name + write(*given);
  };
  const auto byId = []<class Answer>(const Answer& a) { return textf(" %u %d", a.npcId, a.accept); };
  const auto byName = []<class Answer>(const Answer& a) {
    return textf(" %u %d %s", a.npcId, a.accept, a.name.c_str());
  };
  // The type is spelled out because it can't be deduced from a generic lambda that still has to
  // become a function pointer.
  read.operator()<request::AnswerTeamInvitation>("invitation", byId);
  read.operator()<request::AnswerApplicant>("applicant", byId);
  read.operator()<request::AnswerTrade>("trade", byId);
  read.operator()<request::AnswerGuildApplicant>("guild applicant", byName);
  read.operator()<request::AnswerGuildInvitation>("guild invitation", byName);
  read.operator()<request::AnswerFriend>(
      "friend", [](const request::AnswerFriend& a) { return textf(" %s %d", a.name.c_str(), a.accept); });
  read.operator()<request::Revive>("revive", [](const request::Revive& a) { return textf(" %d", a.kind); });
  return text;
}

TEST_F(OlderWindowTest, AQuestionIsAnsweredToWhoAsked) {
  fakeSprite("\\update10\\spr\\Ui3\\UiTalkDialog\\main_talk.spr", {700, 200});
  struct Case {
    int kind;
    const char *agreed, *refused;
  } const cases[] = {
      {KuiTalkDialog1::TeamInvitation, "invitation 500 1", "invitation 500 0"},
      {KuiTalkDialog1::TeamApplication, "applicant 500 1", "applicant 500 0"},
      {KuiTalkDialog1::FriendRequest, "friend Mai 1", "friend Mai 0"},
      {KuiTalkDialog1::TradeRequest, "trade 500 1", "trade 500 0"},
      {KuiTalkDialog1::GuildApplication, "guild applicant 500 1 Mai", "guild applicant 500 0 Mai"},
      {KuiTalkDialog1::GuildInvitation, "guild invitation 500 1 Mai", "guild invitation 500 0 Mai"},
      {KuiTalkDialog1::Death, "revive 1", nullptr},
  };
  // Each kind is answered with both keys, by calling answer() directly.
  for (const Case& c : cases)
    for (const bool agrees : {true, false}) {
      const char* const expected = agrees ? c.agreed : c.refused;
      // Death has no refused text, so only its agreeing answer is tried.
      if (!expected) continue;
      KuiTalkDialog1* const question = KuiTalkDialog1::create("?", c.kind, 500, "Mai", {});
      app().scenes.running()->addChild(question);
      question->answer(agrees);
      EXPECT_EQ(textOf(shell.asked.back()), expected) << c.kind;
      question->removeFromParent();
    }
}

TEST_F(OlderWindowTest, ReturnAgreesAndEscRefuses) {
  fakeSprite("\\update10\\spr\\Ui3\\UiTalkDialog\\main_talk.spr", {700, 200});
  const std::pair<engine::Key, const char*> cases[] = {{engine::Key::Return, "trade 500 1"},
                                                       {engine::Key::Escape, "trade 500 0"}};
  // The requests pile up over both passes, but the two expected texts differ. If Esc sent nothing,
  // the last request would still be "trade 500 1" and the second comparison would fail.
  for (const auto& [key, expected] : cases) {
    show(KuiTalkDialog1::create("?", KuiTalkDialog1::TradeRequest, 500, "Mai", {}));
    test.run(0.6f);
    test.pressKey(key);
    // This has to stop the test, since back() on an empty container is undefined.
    ASSERT_FALSE(shell.asked.empty());
    EXPECT_EQ(textOf(shell.asked.back()), expected);
  }
}

}  // namespace
