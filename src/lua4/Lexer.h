#pragma once
#include <string>

#include "lua4/State.h"

namespace lua4 {

// Single characters stand for themselves.
enum Token : int {
  kAnd = 256,
  kBreak,
  kDo,
  kElse,
  kElseif,
  kEnd,
  kFor,
  kFunctionWord,
  kIf,
  kLocal,
  kNilWord,
  kNot,
  kOr,
  kRepeat,
  kReturn,
  kThen,
  kUntil,
  kWhile,
  kName,
  kConcatSign,
  kDots,
  kEqual,
  kGreaterEqual,
  kLessEqual,
  kUnequal,
  kNumberToken,
  kStringToken,
  kEndOfText
};

constexpr int kFirstWord = kAnd, kLastWord = kWhile;

// Splits source text into tokens, with one token of lookahead.
class Lexer {
 public:
  Lexer(lua_State*, const char* text, size_t size, String* source);

  int token() const { return m_current.kind; }
  String* text() const { return m_current.text; }  // of a name or string
  double number() const { return m_current.number; }
  int line() const { return m_current.line; }  // where the token ends
  int lastLine() const { return m_lastLine; }  // of the last consumed token
  void take();
  int peek();  // the kind of the token after this one

  [[noreturn]] void fail(const char* problem);
  [[noreturn]] void failExpected(int token);
  static std::string nameOf(int token);

 private:
  struct Read {
    int kind = kEndOfText;
    String* text = nullptr;
    double number = 0;
    std::string written;  // its spelling in the source
    int line = 1;
  };

  int ahead(int distance = 0) const {
    return m_end - m_at > distance ? static_cast<uint8_t>(m_at[distance]) : -1;
  }
  void keep() { m_read.written += *m_at++; }
  void read();
  void readToken();
  void readNumber(bool began);
  void readString(char quote);
  void readLongString();
  int readEscape();
  int choose(int next, int both, int alone);
  [[noreturn]] void failReading(const char* problem);

  lua_State* L;
  const char *m_at, *m_end;
  String* m_source;
  int m_line = 1, m_lastLine = 1;
  Read m_current, m_next, m_read;
  bool m_peeked = false;
};

}  // namespace lua4
