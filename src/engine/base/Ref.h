#pragma once
// Who lives how long. An object is born without an owner and dies at the end of the frame unless a parent or
// a RefPtr has taken it by then; the same holds whenever its last owner lets go. One that finds a new owner
// in time lives on. Any thread may carry a RefPtr or a WeakPtr; only the main thread looks through a WeakPtr.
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

// What the pointers below call. Client code needs none of it.
class Life {
 public:
  struct Watch;  // stays as long as somebody watches, longer than its object
  static void retain(const Ref*);
  static void release(const Ref*);
  static Watch* watch(const Ref*);  // one more watcher
  static void watch(Watch*);
  static void unwatch(Watch*);
  static bool owned(const Watch*);  // its object lives and somebody owns it, or it is newborn
  static void endFrame();           // deletes what nobody owns
  static int ownedObjects();
};

// The counted base of nodes, textures, frames and all else that the layer hands out.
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
  mutable bool m_listed = false, m_dying = false;  // guarded by the lock of the list of the frame's end
};

// Owner. Never of an ancestor: neither of the two would ever go.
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

// Watcher: null while nobody owns the object; a newborn counts as owned until the frame ends. So `if
// (m_window)` means "open", and nobody clears pointers by hand.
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

// new T(), then init(a...); null when init answers false. Members have initialisers; init isn't virtual and
// calls the base's first. A class that derives from one with `create` writes its own.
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
