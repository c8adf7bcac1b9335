#pragma once
// Which slots of a pool are taken, the latest first. Walk them so:
//   for (int i = list.GetNext(0); i; i = list.GetNext(i))
#include <vector>

class KLinkArray {
 public:
  void Init(int count);  // slots 0 to count - 1; 0 is the list's own
  void Insert(int i);    // at the front; nothing for 0 and what is linked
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
