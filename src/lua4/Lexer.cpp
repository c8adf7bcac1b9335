/*
 * Turns source text into tokens on demand. Both take and peek let read scan into m_read and then
 * swap the result into m_current or m_next, which also reuses the storage of the spellings.
 * readToken skips blanks and comments, picks the kind by the first character and hands numbers and
 * strings to their own readers. The spelling gathered by keep serves word lookup, number
 * conversion and error messages alike. Errors do not return to the scanning code.
 */
#include "lua4/Lexer.h"

#include <cstdio>
#include <cstdlib>

namespace lua4 {
namespace {

// In the order of Token from kAnd on, since nameOf and readToken index it with token - kFirstWord.
// The reserved words come first and end at kLastWord.
constexpr const char* kWords[] = {"and",      "break", "do",    "else",  "elseif",   "end",      "for",
                                  "function", "if",    "local", "nil",   "not",      "or",       "repeat",
                                  "return",   "then",  "until", "while", "<name>",   "..",       "...",
                                  "==",       ">=",    "<=",    "~=",    "<number>", "<string>", "<eof>"};

bool isDigit(int c) { return c >= '0' && c <= '9'; }
bool isLetter(int c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }

}  // namespace

Lexer::Lexer(lua_State* state, const char* text, size_t size, String* source)
    : L(state), m_at(text), m_end(text + size), m_source(source) {
  // A first line that starts with `#' is skipped up to its newline, which stays in the text so
  // that the line count remains right.
  if (ahead() == '#')
    while (ahead() != '\n' && ahead() >= 0) ++m_at;
  take();
}

std::string Lexer::nameOf(int token) {
  if (token >= kFirstWord) return kWords[token - kFirstWord];
  return std::string(1, static_cast<char>(token));
}

void Lexer::fail(const char* problem) {
  char message[300];
  std::snprintf(message, sizeof(message), "%s;\n  last token read: `%.30s' at line %d in %.80s", problem,
                m_current.written.c_str(), m_current.line, chunkName(m_source->text(), 80).c_str());
  // Delivered first, because failCode does not return.
  deliverMessage(L, message);
  failCode(L, LUA_ERRSYNTAX);
}

void Lexer::failReading(const char* problem) {
  // The message quotes m_current, so the unfinished token is moved there. Its line is set here
  // because read fills it in only after readToken has returned.
  m_current = m_read;
  m_current.line = m_line;
  fail(problem);
}

void Lexer::failExpected(int token) { fail(("`" + nameOf(token) + "' expected").c_str()); }

void Lexer::take() {
  // Noted before the swap, while m_current is still the token being consumed.
  m_lastLine = m_current.line;
  if (m_peeked) {
    std::swap(m_current, m_next);
    m_peeked = false;
    return;
  }
  read();
  std::swap(m_current, m_read);
}

int Lexer::peek() {
  if (!m_peeked) {
    read();
    std::swap(m_next, m_read);
    m_peeked = true;
  }
  return m_next.kind;
}

// Keeps the current character and, if `next` follows, that one too: `==' gives kEqual, while `='
// before anything else gives '='.
int Lexer::choose(int next, int both, int alone) {
  keep();
  if (ahead() != next) return alone;
  keep();
  return both;
}

void Lexer::read() {
  // Only the spelling is cleared; text and number may be left over from an earlier token and mean
  // something only for the kinds that set them.
  m_read.written.clear();
  readToken();
  // Taken after the scan, so a long string carries the line of its closing brackets.
  m_read.line = m_line;
}

void Lexer::readToken() {
  for (;;) {
    const int c = ahead();
    switch (c) {
      case '\n': ++m_line; [[fallthrough]];
      case ' ':
      case '\t':
      case '\r': ++m_at; continue;
      case '-':
        if (ahead(1) != '-') break;
        while (ahead() != '\n' && ahead() >= 0) ++m_at;
        // The comment's newline is left for the next round, which counts it.
        continue;
      default: break;
    }
    break;
  }
  const int c = ahead();
  switch (c) {
    case -1:
      m_read.written = "<eof>";
      m_read.kind = kEndOfText;
      return;
    case '$': keep(); failReading("unexpected `$' (pragmas are no longer supported)");
    case '[':
      keep();
      if (ahead() != '[') {
        m_read.kind = '[';
      } else {
        keep();
        readLongString();
      }
      return;
    case '=': m_read.kind = choose('=', kEqual, '='); return;
    case '<': m_read.kind = choose('=', kLessEqual, '<'); return;
    case '>': m_read.kind = choose('=', kGreaterEqual, '>'); return;
    case '~': m_read.kind = choose('=', kUnequal, '~'); return;
    case '"':
    case '\'': readString(static_cast<char>(c)); return;
    case '.':
      keep();
      if (isDigit(ahead())) return readNumber(true);
      if (ahead() != '.') {
        m_read.kind = '.';
        return;
      }
      m_read.kind = choose('.', kDots, kConcatSign);
      return;
    default: break;
  }
  if (isDigit(c)) return readNumber(false);
  if (isLetter(c)) {
    while (isLetter(ahead()) || isDigit(ahead())) keep();
    // A name is a reserved word only if the whole spelling matches, so `ending' stays a name.
    for (int word = kFirstWord; word <= kLastWord; ++word) {
      if (m_read.written == kWords[word - kFirstWord]) {
        m_read.kind = word;
        return;
      }
    }
    m_read.kind = kName;
    m_read.text = newString(L, m_read.written);
    return;
  }
  if (c < ' ' || c == 127) {
    char shown[12];
    std::snprintf(shown, sizeof(shown), "0x%02X", static_cast<unsigned>(c));
    m_read.written = shown;
    failReading("invalid control char");
  }
  keep();
  // Bytes from 128 up also arrive here; at most 255, they stay below kAnd.
  m_read.kind = c;
}

// `began` says that a leading point has been kept already, as in `.5', so only fraction and
// exponent remain.
void Lexer::readNumber(bool began) {
  if (!began) {
    while (isDigit(ahead())) keep();
    if (ahead() == '.') {
      keep();
      // `1..2' could mean a number with two points or a concatenation, so it is refused; `1 ..2'
      // is fine.
      if (ahead() == '.') {
        keep();
        failReading("ambiguous syntax (decimal point x string concatenation)");
      }
    }
  }
  while (isDigit(ahead())) keep();
  if (ahead() == 'e' || ahead() == 'E') {
    keep();
    if (ahead() == '+' || ahead() == '-') keep();
    if (!isDigit(ahead())) failReading("malformed number");
    while (isDigit(ahead())) keep();
  }
  m_read.kind = kNumberToken;
  m_read.number = std::strtod(m_read.written.c_str(), nullptr);
}

// Starts behind the backslash. Up to three decimal digits give a byte: `\065' is 65, `\1234' is
// byte 123 followed by a 4, and `\300' fails. Other unknown characters stand for themselves, which
// covers quotes and the backslash.
int Lexer::readEscape() {
  const int c = ahead();
  if (!isDigit(c)) {
    ++m_at;
    switch (c) {
      case 'a': return '\a';
      case 'b': return '\b';
      case 'f': return '\f';
      case 'n': return '\n';
      case 'r': return '\r';
      case 't': return '\t';
      case 'v': return '\v';
      case '\n': ++m_line; return '\n';
      default: return c;
    }
  }
  int code = 0;
  for (int i = 0; i < 3 && isDigit(ahead()); ++i) code = code * 10 + (*m_at++ - '0');
  if (code > 255) failReading("escape sequence too large");
  return code;
}

// In error messages the token appears with its escapes already resolved.
void Lexer::readString(char quote) {
  keep();
  while (ahead() != quote) {
    switch (ahead()) {
      case -1:
      case '\n': failReading("unfinished string");
      case '\\':
        ++m_at;
        if (ahead() < 0) failReading("unfinished string");
        m_read.written += static_cast<char>(readEscape());
        break;
      default: keep();
    }
  }
  keep();
  m_read.kind = kStringToken;
  // The spelling includes both quotes, hence the offset of 1 and the length less 2.
  m_read.text = newString(L, m_read.written.data() + 1, m_read.written.size() - 2);
}

void Lexer::readLongString() {
  // Counts open bracket pairs, beginning with the one that readToken consumed. Inner pairs nest,
  // so `[[a[[b]]c]]' is one string, but the `]]' of an inner `t[u[1]]' closes a level as well.
  for (int open = 1; open > 0;) {
    const int c = ahead();
    if (c < 0) failReading("unfinished long string");
    if (c == '\n') ++m_line;
    // Compared before keep moves on. Two equal characters are consumed together only if they are
    // brackets, so successive newlines are still counted one by one.
    const bool pair = ahead(1) == c;
    keep();
    if (!pair || (c != '[' && c != ']')) continue;
    keep();
    open += c == '[' ? 1 : -1;
  }
  m_read.kind = kStringToken;
  m_read.text = newString(L, m_read.written.data() + 2, m_read.written.size() - 4);
}

}  // namespace lua4
