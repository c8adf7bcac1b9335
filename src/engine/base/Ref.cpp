#include "engine/base/Ref.h"

#include <mutex>
#include <vector>

namespace engine {

struct Life::Watch {
  std::atomic<int> watchers{1};  // the object itself is one
  std::atomic<const Ref*> object;
};

namespace {

// Never destroyed: static pointers release their objects after main has returned.
struct Unowned {
  std::mutex lock;
  std::vector<const Ref*> objects;
};

Unowned& unowned() {
  static auto* list = new Unowned;
  return *list;
}

std::atomic<int> ownedCount{0};

}  // namespace

Ref::Ref() {
  auto& list = unowned();
  std::lock_guard guard(list.lock);
  m_listed = true;
  list.objects.push_back(this);
}

Ref::~Ref() {
  if (auto* watch = m_watch.load()) {
    watch->object = nullptr;
    Life::unwatch(watch);
  }
  auto& list = unowned();
  std::lock_guard guard(list.lock);
  if (m_listed) std::erase(list.objects, this);  // only when a constructor threw
}

void Life::retain(const Ref* object) {
  if (object->m_owners.fetch_add(1) == 0) ++ownedCount;
  object->m_newborn = false;
}

void Life::release(const Ref* object) {
  for (int owners = object->m_owners; owners > 1;)
    if (object->m_owners.compare_exchange_weak(owners, owners - 1)) return;
  // The last owner releases under the lock, so that endFrame doesn't delete an object that another thread is
  // using.
  auto& list = unowned();
  std::lock_guard guard(list.lock);
  if (--object->m_owners > 0) return;
  --ownedCount;
  if (object->m_listed || object->m_dying) return;
  object->m_listed = true;
  list.objects.push_back(object);
}

Life::Watch* Life::watch(const Ref* object) {
  auto* watch = object->m_watch.load();
  if (!watch) {
    auto* fresh = new Watch;
    fresh->object = object;
    if (object->m_watch.compare_exchange_strong(watch, fresh)) {
      watch = fresh;
    } else {
      delete fresh;
    }
  }
  ++watch->watchers;
  return watch;
}

void Life::watch(Watch* watch) { ++watch->watchers; }

void Life::unwatch(Watch* watch) {
  if (--watch->watchers == 0) delete watch;
}

bool Life::owned(const Watch* watch) {
  const Ref* object = watch->object;
  return object && (object->m_owners > 0 || object->m_newborn);
}

void Life::endFrame() {
  auto& list = unowned();
  std::vector<const Ref*> now;
  for (;;) {
    now.clear();
    {
      std::lock_guard guard(list.lock);
      now.swap(list.objects);
    }
    if (now.empty()) return;
    for (const Ref* object : now) {  // one by one: a destructor may release others, or retain one
      {
        std::lock_guard guard(list.lock);
        object->m_listed = false;
        object->m_newborn = false;
        object->m_dying = object->m_owners == 0;
      }
      if (object->m_dying) delete object;
    }
  }
}

int Life::ownedObjects() { return ownedCount; }

}  // namespace engine
