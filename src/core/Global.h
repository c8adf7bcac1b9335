#pragma once
#include <utility>

#include "core/Singleton.h"

// A global object that is created at its first use and destroyed by `resetSingletons`, so that the order of
// construction doesn't matter and each test starts fresh. The class may be incomplete where it is declared.
// Main thread.
//
//   inline Global<KNpcSet> NpcSet;                      // NpcSet->SearchID(id)
//   inline Global<Pool<KNpc, 500>> Npc;                 // Npc[3].m_Level
//   Global<KTabFile> titles{[](KTabFile& table) { table.Load("\\settings\\titles.txt"); }};
template <class T>
class Global {
 public:
  using Object = T;
  using Fill = void (*)(T&);  // called once for each new object, which may already be used by others then
  constexpr Global() = default;
  constexpr explicit Global(Fill fill) : m_fill(fill) {}
  Global(const Global&) = delete;
  Global& operator=(const Global&) = delete;

  T& operator*() {
    if (!m_object) {
      m_object = new T();
      detail::rememberSingleton([this] { delete std::exchange(m_object, nullptr); });
      if (m_fill) m_fill(*m_object);
    }
    return *m_object;
  }
  T* operator->() { return &**this; }
  template <class Index>
  decltype(auto) operator[](Index index) {
    return (**this)[index];
  }
  bool exists() const { return m_object != nullptr; }

 private:
  T* m_object = nullptr;
  Fill m_fill = nullptr;
};
