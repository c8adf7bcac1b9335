// What the server asks for in a box with one field.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "protocol/older/Windows.h"

namespace {

// One game serves all the kinds, so each round has to clear what was sent before and close its
// boxes after.
TEST(TextQuestion, ItsKindDecidesWhatIsSuggestedAndAccepted) {
  OlderSampleGame game;
  game.enter();
  struct Case {
    int kind;
    // Kinds 0 to 2 suggest "1" though the server's text is "Mai"; kinds 3 and 4 suggest that text.
    // Typing "6a" yields "6" for kinds 1, 2 and 4, while kind 3 keeps letters and digits. Kind 0
    // sends no answer to "6".
    const char *suggested, *typed, *answer;  // null: none
  } const cases[] = {{0, "1", "6", nullptr},
                     {1, "1", "6a", "6"},
                     {2, "1", "6a", "6"},
                     {3, "Mai", "Lan6", "Lan6"},
                     {4, "Mai", "6a", "6"}};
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
    ASSERT_EQ(answers.size(), c.answer ? 1u : 0u) << c.kind << " " << c.typed;
    if (c.answer) EXPECT_EQ(answers[0].text.text(), c.answer);
    // An open field would otherwise still be there when the next round looks for "amount".
    game.world().close(slot::kMessageBox);
    game.world().close(slot::kTextInput);
  }
}

}  // namespace
