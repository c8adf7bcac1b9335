#pragma once
// Process-wide objects that tests can reset. Main thread. See also Global.h.
#include <functional>

namespace detail {
void rememberSingleton(std::function<void()> destroy);
}

// The one instance of T, created on first use. It lives until `resetSingletons`, normally until the process
// ends.
template <class T>
T& singleton() {
  static T* instance = nullptr;
  if (!instance) {
    instance = new T();
    detail::rememberSingleton([] {
      delete instance;
      instance = nullptr;
    });
  }
  return *instance;
}

// Destroys all instances, the newest first. The next use creates a fresh one.
void resetSingletons();
