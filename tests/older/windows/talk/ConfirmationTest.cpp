// The questions of other players: what the two keys answer, and to whom.
#include "older/windows/OlderWindowTest.h"
#include "older/windows/talk/KuiTalkDialog1.h"

namespace {

// All three ways to answer as one text: "team 12 500 1" is request 12 about 500, accepted.
struct AnswerShell : RecordingShell {
  int OperationRequest(unsigned code, uintptr_t parameter, int value, int value2, const char*) override {
    const bool isFriend = Request{code} == Request::AnswerFriend;
    answer = isFriend ? textf("friend %s %d", reinterpret_cast<const char*>(parameter), value)
             : Request{code} == Request::AnswerTrade
                 ? textf("trade %d %d", static_cast<int>(parameter), value)
                 : textf("%d %d %d %d", Request{code} == Request::Revive, static_cast<int>(parameter), value,
                         value2);
    return 1;
  }
  int TeamOperation(unsigned code, uintptr_t who, int value) override {
    answer = textf("team %u %d %d", code, static_cast<int>(who), value);
    return 1;
  }
  int TongOperation(unsigned code, uintptr_t who, intptr_t agrees, int, const char* name) override {
    answer = textf("guild %u %d %d %s", code, static_cast<int>(who), static_cast<int>(agrees), name);
    return 1;
  }
  std::string answer;
};

TEST_F(OlderWindowTest, AQuestionIsAnsweredToWhoAsked) {
  AnswerShell answers;
  fakeSprite("\\update10\\spr\\Ui3\\UiTalkDialog\\main_talk.spr", {700, 200});
  struct Case {
    int kind;
    const char *agreed, *refused;
  } const cases[] = {
      {KuiTalkDialog1::TeamInvitation, "team 13 500 1", "team 13 500 0"},
      {KuiTalkDialog1::TeamApplication, "team 12 500 1", "team 12 500 0"},
      {KuiTalkDialog1::FriendRequest, "friend Mai 1", "friend Mai 0"},
      {KuiTalkDialog1::TradeRequest, "trade 500 1", "trade 500 0"},
      {KuiTalkDialog1::GuildApplication, "guild 4 500 1 Mai", "guild 4 500 0 Mai"},
      {KuiTalkDialog1::GuildInvitation, "guild 14 500 1 Mai", "guild 14 500 0 Mai"},
      {KuiTalkDialog1::Death, "1 0 1 0", nullptr},
  };
  for (const Case& c : cases)
    for (const bool agrees : {true, false}) {
      const char* const expected = agrees ? c.agreed : c.refused;
      if (!expected) continue;
      KuiTalkDialog1* const question = KuiTalkDialog1::create("?", c.kind, 500, "Mai", {});
      app().scenes.running()->addChild(question);
      question->answer(agrees);
      EXPECT_EQ(answers.answer, expected) << c.kind;
      question->removeFromParent();
    }
}

}  // namespace
