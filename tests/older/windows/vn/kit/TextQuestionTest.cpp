// What the server asks for in a box with one field.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "protocol/older/Windows.h"

namespace {

TEST(TextQuestion, ItsKindDecidesWhatIsSuggestedAndAccepted) {
  OlderSampleGame game;
  game.enter();
  struct Case {
    int kind;
    const char *suggested, *typed;
    bool isSent;
  } const cases[] = {{0, "1", "6", false},  {1, "1", "6", true},    {1, "1", "6a", false},
                     {2, "1", "6", true},   {2, "1", "6a", false},  {3, "Mai", "Lan6", true},
                     {4, "Mai", "6", true}, {4, "Mai", "6a", false}};
  for (const Case& c : cases) {
    game.sent.clear();
    OpenTextInput question{.kind = c.kind, .limit = 9};
    question.title.set("?");
    question.text.set("Mai");
    game.feed(question);
    const auto* const field = dynamic_cast<engine::TextField*>(engine::findOnScreen("amount"));
    ASSERT_TRUE(field) << game.screenTexts();
    EXPECT_EQ(field->text(), c.suggested) << c.kind;
    ASSERT_TRUE(game.fill("amount", c.typed) && game.tap("confirm")) << game.screenTexts();
    const auto answers = game.requests<AnswerTextInput>();
    ASSERT_EQ(answers.size(), c.isSent ? 1u : 0u) << c.kind << " " << c.typed;
    if (c.isSent) EXPECT_EQ(answers[0].text.text(), c.typed);
    game.world().close(slot::kMessageBox);
    game.world().close(slot::kTextInput);
  }
}

}  // namespace
