#pragma once
// A list that remembers a place in itself, its cursor. Reading moves the cursor, so a walk and a change of
// the same list must not be mixed. Pointers to items stay valid while the items are in the list.
#include <algorithm>
#include <iterator>
#include <list>

template <class T>
class KLinkStruct {
 public:
  KLinkStruct() = default;
  KLinkStruct(const KLinkStruct&) = delete;
  KLinkStruct& operator=(const KLinkStruct&) = delete;

  void AddItem(const T& item) {  // at the end, where the cursor goes
    m_items.push_back(item);
    m_cursor = std::prev(m_items.end());
  }

  // These move the cursor and return its item, null behind the last one.
  T* GetItem(int index) {
    const int count = GetCount();
    index = std::clamp(index, 0, count);
    m_cursor = index > 0 && index == count - 1 ? std::prev(m_items.end()) : std::next(m_items.begin(), index);
    return current();
  }
  T* GetFirst() {
    m_cursor = m_items.begin();
    return current();
  }
  T* GetNext() {
    if (m_cursor != m_items.end()) ++m_cursor;
    return current();
  }

  int GetCount() const { return static_cast<int>(m_items.size()); }

  // Removes the cursor's item. The cursor goes to the next one, or to the new last one. 0: there is none.
  int RemoveItem() {
    if (m_cursor == m_items.end()) return 0;
    m_cursor = m_items.erase(m_cursor);
    if (m_cursor == m_items.end() && !m_items.empty()) --m_cursor;
    return 1;
  }
  void RemoveAll() {
    m_items.clear();
    m_cursor = m_items.end();
  }

 private:
  T* current() { return m_cursor == m_items.end() ? nullptr : &*m_cursor; }

  std::list<T> m_items;
  typename std::list<T>::iterator m_cursor = m_items.end();
};
