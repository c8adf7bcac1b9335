#pragma once
#include <cstdint>

// An intrusive stack of nodes.
class CNodeList {
 public:
  class Node {
   public:
    Node() = default;
    ~Node() { RemoveFromList(); }
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    Node* Next() const { return m_pNext; }
    void AddToList(CNodeList* list) { m_pList = list; }  // only stores the pointer; PushNode links
    void Unlink();  // from its neighbors, without updating the list object
    void RemoveFromList();

   private:
    friend class CNodeList;
    Node* m_pNext = nullptr;
    Node* m_pPrevious = nullptr;
    CNodeList* m_pList = nullptr;
  };

  void PushNode(Node*);
  Node* PopNode();  // the last one pushed; null: none
  void RemoveNode(Node*);
  Node* Head() const { return m_pHead; }
  uint64_t Count() const { return m_nCount; }

 private:
  Node* m_pHead = nullptr;
  uint64_t m_nCount = 0;
};
