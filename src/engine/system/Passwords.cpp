/*
 * Answers from memory and leaves the keyring to one worker thread, so that get, set and remove
 * don't wait for it. The worker first reads the stored passwords, then writes changed names from a
 * queue; until that reading is done, get finds only what was set since the start. Without a
 * keyring there is no worker, and the passwords live in memory alone.
 */
#include <condition_variable>
#include <deque>
#include <mutex>
#include <set>
#include <thread>
#include <utility>

#include "engine/base/Log.h"
#include "engine/system/Store.h"

namespace engine {
namespace {
constexpr std::chrono::seconds kLastChanges{3};  // time allowed for pending writes at exit
}

struct Passwords::Inside {
  std::unique_ptr<Keyring> keyring;
  mutable std::mutex lock;
  // Wakes the worker for new names and the destructor for finished writes, hence notify_all.
  std::condition_variable wake;
  std::map<std::string, std::string> known;
  // Changed since the start; older values from the keyring must not overwrite them.
  std::set<std::string> changed;
  // Names only: the worker looks up the value when it writes, so the latest one counts.
  std::deque<std::string> waiting;
  bool ending = false, writing = false;
  std::thread worker;

  // Null removes. Removing an unknown name is still queued, because the keyring may hold it.
  void change(const std::string& name, std::optional<std::string> password) {
    std::lock_guard guard(lock);
    const auto old = known.find(name);
    if (password && old != known.end() && old->second == *password) return;
    if (password)
      known[name] = *password;
    else
      known.erase(name);
    changed.insert(name);
    if (!worker.joinable()) return;
    waiting.push_back(name);
    wake.notify_all();
  }

  void follow() {
    // Runs without the lock, so changes can arrive meanwhile; the set of changed names protects
    // them below.
    auto stored = keyring->readAll();
    bool logged = false;
    const auto logOnce = [&] {
      if (!std::exchange(logged, true))
        logLine(LogLevel::Error, "Passwords", "no keyring: they last until the program ends");
    };
    std::unique_lock guard(lock);
    if (!stored && !ending) logOnce();
    if (stored)
      for (auto& [name, password] : *stored)
        if (!changed.contains(name)) known[name] = std::move(password);
    while (true) {
      wake.wait(guard, [this] { return ending || !waiting.empty(); });
      // Names still waiting are dropped: the destructor has already given them their time.
      if (ending) return;
      const std::string name = std::move(waiting.front());
      waiting.pop_front();
      const auto found = known.find(name);
      const auto password = found == known.end() ? std::nullopt : std::optional(found->second);
      // The queue may be empty while its last name is still being stored; this tells the
      // destructor to wait for it.
      writing = true;
      guard.unlock();
      if (!(password ? keyring->write(name, *password) : keyring->remove(name))) logOnce();
      guard.lock();
      writing = false;
      wake.notify_all();
    }
  }
};

Passwords::Passwords(std::unique_ptr<Keyring> keyring) : m_inside(std::make_unique<Inside>()) {
  m_inside->keyring = std::move(keyring);
  if (m_inside->keyring) m_inside->worker = std::thread([this] { m_inside->follow(); });
}

Passwords::~Passwords() {
  if (!m_inside->worker.joinable()) return;
  {
    std::unique_lock guard(m_inside->lock);
    m_inside->wake.wait_for(guard, kLastChanges,
                            [this] { return m_inside->waiting.empty() && !m_inside->writing; });
    m_inside->ending = true;
    m_inside->wake.notify_all();
  }
  // Comes before join, which waits for any keyring call that the worker is still in.
  m_inside->keyring->cancel();
  m_inside->worker.join();
}

std::optional<std::string> Passwords::get(const std::string& name) const {
  std::lock_guard guard(m_inside->lock);
  const auto found = m_inside->known.find(name);
  return found == m_inside->known.end() ? std::nullopt : std::optional(found->second);
}

void Passwords::set(const std::string& name, const std::string& password) {
  m_inside->change(name, password);
}
void Passwords::remove(const std::string& name) { m_inside->change(name, std::nullopt); }

}  // namespace engine
