// Only story scripts use this, and nothing runs those.
#include "core/script/KLubCmpl_Blocker.h"

#include <cctype>
#include <cstdio>
#include <cstring>
#include <optional>
#include <string_view>

#include "core/files/DataFile.h"
#include "core/files/KFile.h"

namespace {

// Every rewritten script draws from the same counters, which only grow, so no generated label name
// repeats within a text.
int autoLabels = 0, returnLabels = 0;  // numbers used so far, in all scripts

// A label needs a line of its own because GotoLabel resumes on the line after it. The empty line
// that the leading line feed may leave is skipped by GetNextLine.
std::string label(const char* kind, int number) {
  return "\nLabel(\"" + std::string(kind) + std::to_string(number) + "\");\n";
}
std::string jump(const char* kind, int number) {
  return "Goto(\"" + std::string(kind) + std::to_string(number) + "\")";
}

// A blank line gives npos, which is capped to the size so that substr returns an empty view
// instead of throwing.
std::string_view withoutIndent(std::string_view line) {
  return line.substr(std::min(line.find_first_not_of(" \t"), line.size()));
}

// The word must be followed by one of the characters in `next`, so "ended" is not "end". A line
// that consists of the word alone fails; loaded lines pass because they keep their line feed.
bool beginsWith(std::string_view line, std::string_view word, std::string_view next) {
  return line.starts_with(word) && line.size() > word.size() && next.find(line[word.size()]) != next.npos;
}

// The cast is needed because isalnum is undefined for negative values, which bytes above 0x7F have
// where char is signed.
bool isNamePart(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// Matches the whole word, not part of a name such as "Send".
bool hasEnd(std::string_view line) {
  // A rejected match only moves the search on: in "Send(); end" the hit at 1 follows a letter, and
  // the one at 8 counts.
  for (size_t at = line.find("end"); at != line.npos; at = line.find("end", at + 1)) {
    const bool begins = at == 0 || !isNamePart(line[at - 1]);
    if (begins && (at + 3 == line.size() || !isNamePart(line[at + 3]))) return true;
  }
  return false;
}

std::optional<KStackNode::Kind> keyOf(std::string_view text) {
  const std::string_view line = withoutIndent(text);
  // An if that is closed on its own line opens no block and stays as it is.
  if (beginsWith(line, "if", "\t (") && !hasEnd(line)) return KStackNode::If;
  if (beginsWith(line, "elseif", "\t (")) return KStackNode::ElseIf;
  if (beginsWith(line, "else", "\t\n (")) return KStackNode::Else;
  if (beginsWith(line, "end", "\t\n ;")) return KStackNode::End;
  return std::nullopt;
}

// The line without its comment, which would hide anything appended to it.
std::string_view codeOf(std::string_view line) {
  char quote = 0;
  for (size_t i = 0; i < line.size(); ++i) {
    if (quote) {
      // Skips the escaped character, so that \" doesn't close the string.
      if (line[i] == '\\') {
        ++i;
      } else if (line[i] == quote) {
        quote = 0;
      }
    } else if (line[i] == '"' || line[i] == '\'') {
      // Dashes inside quotes are not a comment: `if (s == "--") then -- note` is cut at the second
      // pair. The line feed is cut too, so that appended text stays on the same line.
      quote = line[i];
    } else if (line.substr(i, 2) == "--" || line[i] == '\n') {
      return line.substr(0, i);
    }
  }
  return line;
}

// The keyword's line as the beginning of a one-line if.
std::string conditionOf(const KStackNode& key) {
  std::string line(codeOf(key.line->m_text));
  // `elseif (b) then` becomes `if (b) then`. The first "else" is the keyword itself, since keyOf
  // allows only an indent before it.
  if (key.kind == KStackNode::ElseIf) line.erase(line.find("else"), 4);
  return line + " ";
}

bool isCondition(const KStackNode& key) {
  return key.kind == KStackNode::If || key.kind == KStackNode::ElseIf;
}

}  // namespace

KLineNode* KLubCmpl_Blocker::Load(const char* fileName, int kind) {
  // An unreadable file counts as empty text and so ends in a null result.
  const std::string text = readDataFile(fileName, kind).value_or("");

  KLineNode* main = nullptr;
  KList* list = &m_head;
  for (size_t from = 0; from < text.size();) {
    const size_t end = std::min(text.find('\n', from), text.size());
    std::string line = text.substr(from, end - from);
    if (end < text.size() && line.ends_with('\r')) line.pop_back();
    from = end + 1;
    if (line.find("end;--main") != line.npos) list = &m_tail;
    // The lists link to elements of the deque, whose addresses stay valid while it grows at the
    // back.
    auto* const node = &m_lines.emplace_back(line + "\n");
    list->AddTail(node);
    if (list == &m_head && line.find("function main()") != line.npos) main = node;
  }
  return main;
}

// The end of m_head lies right before "end;--main", so the line becomes the last one of main.
void KLubCmpl_Blocker::AppendToMain(const std::string& line) { m_head.AddTail(&m_lines.emplace_back(line)); }

// The stack must not be empty. gatherBlock can rely on that, because ScanIf lets only an "if"
// become the lowest entry.
KStackNode KLubCmpl_Blocker::PopKey() {
  const KStackNode key = m_keys.back();
  m_keys.pop_back();
  return key;
}

// Pops the innermost open block from the stack; returns true if it is also the outermost.
bool KLubCmpl_Blocker::gatherBlock() {
  m_block.clear();
  do {
    // Inserting at the front restores the file order. With If, If, End on the stack, the block
    // becomes If, End and the outer If stays open.
    m_block.insert(m_block.begin(), PopKey());
  } while (m_block.front().kind != KStackNode::If);
  return m_keys.empty();
}

// Rewrites outermost blocks only. Nested ones are gathered and dropped at first; they move with
// the body around them and are outermost when the loop reaches them at the end of the list.
void KLubCmpl_Blocker::ScanIf(KLineNode* first) {
  m_keys.clear();
  for (KNode* node = first; node; node = node->GetNext()) {
    auto* const line = static_cast<KLineNode*>(node);
    const auto kind = keyOf(line->m_text);
    // Outside a block only "if" counts, which skips the "end" of other statements.
    if (!kind || (m_keys.empty() && *kind != KStackNode::If)) continue;
    PushKey({line, *kind});
    if (*kind != KStackNode::End || !gatherBlock()) continue;
    KLineNode* const start = m_block.front().line;
    // Lines rewritten by the exchange now contain their own "end", so passing them again opens no
    // block.
    if (ExchangeCurLines()) node = start;  // the moved bodies are reached later, with their own blocks
  }
}

// Collects the nodes before any is moved, since moving relinks them and would lead the walk
// astray. `key` must not be the last entry of the block.
KLubCmpl_Blocker::Lines KLubCmpl_Blocker::bodyAfter(size_t key) const {
  Lines body;
  for (KNode* n = m_block[key].line->GetNext(); n != m_block[key + 1].line; n = n->GetNext())
    body.push_back(static_cast<KLineNode*>(n));
  return body;
}

void KLubCmpl_Blocker::moveBody(const Lines& body, int number, int returnLabel) {
  AppendToMain(label("AutoLabel", number));
  // Moves the nodes themselves, not copies, so ScanIf still comes across the ifs nested in them.
  for (KLineNode* line : body) m_head.AddTail(line);
  AppendToMain(jump("ReturnLabel", returnLabel) + ";\n");
}

// With fresh counters, if (a) / x / else / y / end turns into one line that goes to AutoLabel1 or
// AutoLabel2, followed by ReturnLabel1. An "elseif" becomes an if of its own: it is reached only
// when no earlier condition jumped away, and each body returns behind the whole chain.
bool KLubCmpl_Blocker::ExchangeCurLines() {
  // Checks all but the last two entries, as the last is "end" and the one before may be "else".
  // This happens before anything is changed, so a refused block stays intact.
  for (size_t i = 0; i + 2 < m_block.size(); ++i)
    if (!isCondition(m_block[i])) return false;  // "else" is the last branch

  const int back = ++returnLabels;
  for (size_t i = 0; isCondition(m_block[i]); ++i) {
    const int yes = ++autoLabels;
    std::string line = conditionOf(m_block[i]) + " " + jump("AutoLabel", yes);
    moveBody(bodyAfter(i), yes, back);
    if (m_block[i + 1].kind == KStackNode::Else) {
      const int no = ++autoLabels;
      line += " else " + jump("AutoLabel", no);
      moveBody(bodyAfter(i + 1), no, back);
      // The line only leaves the list; m_lines still owns it.
      m_block[i + 1].line->Remove();
    }
    m_block[i].line->m_text = line + " end;\n";
  }
  m_block.back().line->m_text = label("ReturnLabel", back);
  return true;
}

size_t KLubCmpl_Blocker::GetBuffer(std::string* out) const {
  out->clear();
  for (const KList* list : {&m_head, &m_tail})
    for (const KNode* n = list->GetHead(); n; n = n->GetNext())
      *out += static_cast<const KLineNode*>(n)->m_text;
  return out->size();
}

bool KLubCmpl_Blocker::Write(const char* fileName) const {
  std::string text;
  // A null name or an empty text fails without touching the file.
  return fileName && GetBuffer(&text) > 0 && saveWhole(fileName, text);
}

void KLubCmpl_Blocker::Print() const {
  std::printf("\n---------------BEGIN--------------");
  for (const KNode* n = m_head.GetHead(); n; n = n->GetNext())
    std::fputs(static_cast<const KLineNode*>(n)->m_text.c_str(), stdout);
  std::printf("\n---------------END--------------");
}
