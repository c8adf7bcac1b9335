#pragma once
// An intrusive linked list: a node can be removed without a search. The list does not own its nodes. A node
// is in at most one list and unlinks itself when it is destroyed, which clang's analyzer doesn't follow.

class KNode {
 public:
  KNode() = default;
  virtual ~KNode() { Remove(); }
  KNode(const KNode&) = delete;
  KNode& operator=(const KNode&) = delete;

  bool IsLinked() const { return m_next && m_previous; }
  KNode* GetNext() const {                               // null at the end
    return m_next && m_next->m_next ? m_next : nullptr;  // NOLINT(clang-analyzer-cplusplus.NewDelete)
  }
  KNode* GetPrevious() const { return m_previous && m_previous->m_previous ? m_previous : nullptr; }
  void InsertAfter(KNode* node) {  // inserts `node` after this one
    if (node == this || !m_next) return;
    node->Remove();
    node->m_next = m_next;
    node->m_previous = this;
    m_next = m_next->m_previous = node;
  }
  void InsertBefore(KNode* node) {
    if (node != this && m_previous) m_previous->InsertAfter(node);
  }
  void Remove() {
    if (!IsLinked()) return;
    m_next->m_previous = m_previous;  // NOLINT(clang-analyzer-core.NullDereference)
    m_previous->m_next = m_next;
    m_next = m_previous = nullptr;
  }

 private:
  friend class KList;
  KNode* m_next = nullptr;
  KNode* m_previous = nullptr;
};

class KIndexNode : public KNode {  // represents a slot of a pool
 public:
  int m_index = 0;
  int m_links = 0;  // 1 while linked; a reference count for the owner
};

class KList {
 public:
  KList() {
    m_head.m_next = &m_tail;
    m_tail.m_previous = &m_head;
  }
  ~KList() { Unlink(); }
  KList(const KList&) = delete;
  KList& operator=(const KList&) = delete;

  bool IsEmpty() const { return m_head.m_next == &m_tail; }
  KNode* GetHead() const { return m_head.GetNext(); }  // null when empty
  KNode* GetTail() const { return m_tail.GetPrevious(); }
  void AddHead(KNode* node) { m_head.InsertAfter(node); }
  void AddTail(KNode* node) { m_tail.InsertBefore(node); }
  int GetCount() const {  // walks the list
    int count = 0;
    for (const KNode* node = GetHead(); node; node = node->GetNext()) ++count;
    return count;
  }
  void Unlink() {
    while (TakeHead()) continue;
  }
  KNode* TakeHead() {  // removes and returns it; null when empty
    KNode* const node = m_head.m_next;
    if (node == &m_tail) return nullptr;
    m_head.m_next = node->m_next;
    m_head.m_next->m_previous = &m_head;
    node->m_next = node->m_previous = nullptr;
    return node;
  }
  void Delete() {  // for lists whose nodes were allocated with `new`
    while (KNode* node = TakeHead()) delete node;
  }

 private:
  KNode m_head, m_tail;
};
