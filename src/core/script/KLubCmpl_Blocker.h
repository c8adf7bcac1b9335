#pragma once
// Rewrites the if-blocks of a step script so that its main function can run line by line. Each condition
// becomes a line with a jump; the bodies move to the end of main and jump back.
#include <cstddef>
#include <deque>
#include <string>
#include <vector>

#include "core/memory/KNode.h"

class KLineNode : public KNode {
 public:
  explicit KLineNode(std::string text) : m_text(std::move(text)) {}
  std::string m_text;  // including its line feed
};

struct KStackNode {
  enum Kind { If = 1, ElseIf, Else, End };
  KLineNode* line;
  Kind kind;
};

class KLubCmpl_Blocker {
 public:
  KLineNode* Load(const char* fileName, int kind);  // returns the last "function main()" line, or null
  void AppendToMain(const std::string& line);
  void ScanIf(KLineNode* first);
  size_t GetBuffer(std::string* out) const;  // writes the whole text and returns its length
  bool Write(const char* fileName) const;
  void Print() const;  // prints everything up to the end of main

  void PushKey(const KStackNode& key) { m_keys.push_back(key); }
  KStackNode PopKey();
  bool ExchangeCurLines();  // rewrites the collected block; false if its form is not supported

 private:
  using Lines = std::vector<KLineNode*>;

  bool gatherBlock();
  Lines bodyAfter(size_t key) const;
  void moveBody(const Lines& body, int label, int returnLabel);

  std::deque<KLineNode> m_lines;    // owns all lines; the lists define their order
  KList m_head, m_tail;             // before "end;--main", and from there on
  std::vector<KStackNode> m_keys;   // open blocks, the innermost last
  std::vector<KStackNode> m_block;  // from "if" to "end"
};
