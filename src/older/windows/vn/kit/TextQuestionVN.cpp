// The edition takes digits for more kinds of questions, and suggests an answer.
#include "older/windows/kit/TextQuestion.h"
#include "older/windows/vn/game/KgameWorldVN.h"

// Kinds up to 1 and kind 4 take a number, kind 2 an amount of medicine, and the others text. Kinds
// up to 2 suggest "1"; the rest, kind 4 among them, suggest the first text. The last argument is
// ignored.
void KgameWorldVN::openstringBox(const char* title, int kind, int length, const char* first,
                                 const char* second, int) {
  enum { kNumber = 1, kMedicine = 2, kAmount = 4 };
  const AmountBox::Kind asked = kind <= kNumber || kind == kAmount ? AmountBox::Kind::Number
                                : kind == kMedicine                ? AmountBox::Kind::Medicine
                                                                   : AmountBox::Kind::Text;
  askText({.title = title, .firstText = first, .secondText = second, .kind = kind}, length,
          {.kind = asked, .text = kind <= kMedicine ? "1" : first});
}
