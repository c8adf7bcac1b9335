#pragma once
// Tracks the used slots of a pool, newest first. To iterate:
//   for (int i = list.GetNext(0); i; i = list.GetNext(i))
#include <vector>

class KLinkArray {
 public:
  void Init(int count);  // slots 0 to count - 1; slot 0 is reserved for the list head
  void Insert(int i);    // at the front; ignores 0 and slots that are already linked
  void Remove(int i);
  bool IsLinked(int i) const;
  int GetNext(int i) const { return isSlot(i) ? m_nodes[i].next : 0; }  // 0: the end
  int GetPrevious(int i) const { return isSlot(i) ? m_nodes[i].previous : 0; }
  int GetCount() const { return m_count; }

 private:
  struct Node {
    int previous = 0, next = 0;
  };
  bool isSlot(int i) const { return i >= 0 && i < static_cast<int>(m_nodes.size()); }

  std::vector<Node> m_nodes;
  int m_count = 0;
};
