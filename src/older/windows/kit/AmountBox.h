#pragma once
// A small box that asks for a number or a short text.
//
//   addChild(AmountBox::create({.title = "Nhập số lượng", .text = "1"},
//                              [this](const AmountBox::Answer& answer) {
//                                if (answer) split(answer->number());
//                              }), 6);
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "older/windows/kit/OlderDialog.h"

class AmountBox : public OlderDialog {
 public:
  enum class Kind {
    Number = 1,
    Medicine = 2,  // as many as the player may still carry
    Text = 3,      // without blanks
    Price = 4,     // has a button for each currency
    Name = 5,      // any text, with blanks
  };
  struct Question {
    std::string title;
    Kind kind = Kind::Number;
    size_t minLength = 1, maxLength = 9;  // bytes; of a name, letters
    std::string text = "";
    std::string hint = "";          // shown while it is empty
    uint32_t highest = UINT32_MAX;  // of a number
    float titleLetters = 16;
  };
  struct Entered {
    std::string text;
    bool inXu = false;        // Kind::Price
    uint32_t number() const;  // 4,294,967,295 for anything larger
  };
  using Answer = std::optional<Entered>;  // nothing: cancelled

  static AmountBox* create(const Question&, std::function<void(const Answer&)>);
  bool init(const Question&, std::function<void(const Answer&)>);
  void update(float) override;

  // Why a text is refused: the key of the reason. Null: it is accepted.
  static const char* refusalOf(const Question&, const std::string& text);

 private:
  void getStringNew(bool inXu);  // confirms what is entered
  void answer(const Answer&);

  Question m_question;
  std::function<void(const Answer&)> m_answered;
  WeakPtr<TextField> m_field;
};
