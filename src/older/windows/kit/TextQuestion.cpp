// A text or number that the server asks for.
#include "older/windows/kit/TextQuestion.h"

#include "older/windows/game/KgameWorld.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"

// Opens the box in the world's slot for text input, so the world must exist. The answer comes
// after this function has returned, which is why the callback holds its own copy of the question.
void askText(const KUiGetStringParam& asked, int length, AmountBox::Question box) {
  constexpr int kLeast = 6, kLongest = 124;  // as much as the answer carries
  box.title = asked.title;
  // A limit below 6 counts as none: 3 gives 124, 20 stays 20, and 200 is cut to 124.
  box.maxLength = static_cast<size_t>(length < kLeast ? kLongest : std::min(length, kLongest));
  g_GameWorld->open(slot::kTextInput, AmountBox::create(box, [asked](const AmountBox::Answer& answer) {
                      if (!answer || asked.kind < 1) return;
                      KUiGetStringParam entered = asked;
                      entered.entered = answer->text;
                      ask(request::AnswerText{entered, asked.kind});
                    }));
}

void KgameWorld::openstringBox(const char* title, int kind, int length, const char* first, const char* second,
                               int) {
  // Kind 1 takes a number, 2 and above a text; below 1 nothing is sent back.
  askText({.title = title, .firstText = first, .secondText = second, .kind = kind}, length,
          {.kind = kind >= 2 ? AmountBox::Kind::Text : AmountBox::Kind::Number, .titleLetters = 14});
}
