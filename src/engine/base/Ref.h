#pragma once
// Object lifetime. A new object has no owner and is deleted at the end of the frame unless a parent or a
// RefPtr has taken it by then. The same happens when its last owner releases it. Any thread may hold a RefPtr
// or a WeakPtr; only the main thread may dereference a WeakPtr.
//
// A handler that belongs to a node, or to one below it, may capture `this`. Whatever may outlive the node
// (web replies, `later`, sounds, other objects) captures a WeakPtr, or a RefPtr to keep it.
#include <atomic>
#include <cstddef>
#include <functional>
#include <type_traits>
#include <utility>

namespace engine {

class Ref;

// Used by the pointers below; internal to the engine.
class Life {
 public:
  struct Watch;  // the control block of weak pointers; may outlive its object
  static void retain(const Ref*);
  static void release(const Ref*);
  static Watch* watch(const Ref*);  // adds a weak reference
  static void watch(Watch*);
  static void unwatch(Watch*);
  static bool owned(const Watch*);  // the object has an owner, or was created in this frame
  static void endFrame();           // deletes what nobody owns
  static int ownedObjects();
};

// The reference-counted base of nodes, textures, frames and the engine's other objects.
class Ref {
 public:
  Ref(const Ref&) = delete;
  Ref& operator=(const Ref&) = delete;

 protected:
  Ref();
  virtual ~Ref();  // runs between two frames, on the main thread

 private:
  friend class Life;
  mutable std::atomic<int> m_owners{0};
  mutable std::atomic<bool> m_newborn{true};
  mutable std::atomic<Life::Watch*> m_watch{nullptr};
  mutable bool m_listed = false, m_dying = false;  // guarded by the lock of the pending-release list
};

// A strong reference. Never hold one to an ancestor: that is a cycle, and both would leak.
template <class T>
class RefPtr {
 public:
  RefPtr() = default;
  RefPtr(std::nullptr_t) {}
  RefPtr(T* object) : m_object(object) {
    if (object) Life::retain(object);
  }
  RefPtr(const RefPtr& other) : RefPtr(other.m_object) {}
  RefPtr(RefPtr&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  RefPtr(const RefPtr<U>& other) : RefPtr(other.get()) {}
  ~RefPtr() {
    if (m_object) Life::release(m_object);
  }
  RefPtr& operator=(RefPtr other) noexcept {
    std::swap(m_object, other.m_object);
    return *this;
  }
  T* get() const { return m_object; }
  operator T*() const { return m_object; }
  T* operator->() const { return m_object; }

 private:
  T* m_object = nullptr;
};

// A weak reference: null while nobody owns the object. A new object counts as owned until the frame ends. So
// `if (m_window)` means "open", and nobody has to clear pointers by hand.
template <class T>
class WeakPtr {
 public:
  WeakPtr() = default;
  WeakPtr(std::nullptr_t) {}
  WeakPtr(T* object) : m_object(object), m_watch(object ? Life::watch(object) : nullptr) {}
  WeakPtr(const WeakPtr& other) : m_object(other.m_object), m_watch(other.m_watch) {
    if (m_watch) Life::watch(m_watch);
  }
  WeakPtr(WeakPtr&& other) noexcept
      : m_object(std::exchange(other.m_object, nullptr)), m_watch(std::exchange(other.m_watch, nullptr)) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  WeakPtr(const WeakPtr<U>& other) : WeakPtr(static_cast<T*>(other.get())) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  WeakPtr(const RefPtr<U>& other) : WeakPtr(static_cast<T*>(other.get())) {}
  ~WeakPtr() {
    if (m_watch) Life::unwatch(m_watch);
  }
  WeakPtr& operator=(WeakPtr other) noexcept {
    std::swap(m_object, other.m_object);
    std::swap(m_watch, other.m_watch);
    return *this;
  }
  T* get() const { return m_watch && Life::owned(m_watch) ? m_object : nullptr; }
  operator T*() const { return get(); }
  T* operator->() const { return get(); }

 private:
  T* m_object = nullptr;
  Life::Watch* m_watch = nullptr;
};

// new T(), then init(a...); null if init returns false. init is not virtual and calls the base class's init
// first. A class derived from one with `create` needs its own `create`.
template <class T, class... A>
T* make(A&&... a) {
  T* object = new T();
  return object->init(std::forward<A>(a)...) ? object : nullptr;
}

}  // namespace engine

template <class T>
struct std::hash<engine::RefPtr<T>> {
  size_t operator()(const engine::RefPtr<T>& pointer) const noexcept {
    return std::hash<T*>()(pointer.get());
  }
};
