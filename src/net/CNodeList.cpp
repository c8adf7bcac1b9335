/*
 * Links nodes through their own pointers, so pushing and removing allocate nothing and take
 * constant time, and a node that is destroyed takes itself off its list.
 */
#include "net/CNodeList.h"

void CNodeList::Node::Unlink() {
  if (m_pPrevious) m_pPrevious->m_pNext = m_pNext;
  if (m_pNext) m_pNext->m_pPrevious = m_pPrevious;
  m_pNext = m_pPrevious = nullptr;
  m_pList = nullptr;
}

void CNodeList::Node::RemoveFromList() {
  if (m_pList) m_pList->RemoveNode(this);
}

void CNodeList::PushNode(Node* node) {
  if (!node) return;
  node->m_pList = this;
  node->m_pPrevious = nullptr;
  node->m_pNext = m_pHead;
  if (m_pHead) m_pHead->m_pPrevious = node;
  m_pHead = node;
  ++m_nCount;
}

CNodeList::Node* CNodeList::PopNode() {
  Node* node = m_pHead;
  RemoveNode(node);
  return node;
}

void CNodeList::RemoveNode(Node* node) {
  if (!node || node->m_pList != this) return;
  // AddToList sets m_pList without linking, so such a node passes the test above but must not
  // lower the count.
  const bool linked = node == m_pHead || node->m_pPrevious;
  if (node == m_pHead) m_pHead = node->m_pNext;
  node->Unlink();
  if (linked) --m_nCount;
}
