// A text or number that the server asks for.
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/kit/AmountBox.h"
#include "world/shell/CoreShell.h"
#include "world/shell/NoticeRecords.h"

void KgameWorld::openstringBox(const char* title, int kind, int length, const char* first, const char* second,
                               int) {
  // A length below 6 is taken as not given: 5 allows 125 characters, 6 allows 6, and 200 is cut to
  // 125.
  constexpr int kLeast = 6, kLongest = 125;  // as much as the answer carries
  const KUiGetStringParam asked{.title = title, .firstText = first, .secondText = second, .kind = kind};
  const bool isText = kind >= 2;
  open(slot::kTextInput,
       AmountBox::create(
           {.title = title,
            .kind = isText ? AmountBox::Kind::Text : AmountBox::Kind::Number,
            .maxLength = static_cast<size_t>(length < kLeast ? kLongest : std::min(length, kLongest))},
           [asked](const AmountBox::Answer& answer) {
             // Nothing is sent without an answer or for a kind below 1. Kind 1 returns a number
             // and kinds from 2 a text, both in the text field of a copy of the question, so the
             // server gets its own titles back too.
             if (!answer || asked.kind < 1) return;
             KUiGetStringParam entered = asked;
             entered.entered = answer->text;
             request(Request::AnswerText, &entered, asked.kind);
           }));
}
