/*
 * Hands regions from a reading thread to its user: load replaces the queue, read works it off one
 * region at a time, and take fetches the results. One lock guards the queue, the results and the
 * flag that tells whether a reader is running.
 */
#include "older/world/map/RegionLoader.h"

#include <chrono>
#include <utility>

#include "engine/base/Async.h"

RegionLoader::~RegionLoader() {
  const std::lock_guard hold(m_lock);
  m_queue.clear();
}

void RegionLoader::load(std::vector<map::Region> places) {
  {
    const std::lock_guard hold(m_lock);
    m_queue.assign(places.begin(), places.end());
    // A reader that is still running goes on with the new queue by itself, so no second thread is
    // started.
    if (m_queue.empty() || std::exchange(m_isReading, true)) return;
  }
  m_thread = engine::runAsync([this] { read(); });
}

std::vector<RegionLoader::Loaded> RegionLoader::take() {
  const std::lock_guard hold(m_lock);
  return std::exchange(m_loaded, {});
}

bool RegionLoader::isIdle() {
  const std::lock_guard hold(m_lock);
  return !m_isReading && m_loaded.empty();
}

bool RegionLoader::wait(int ms) {
  std::unique_lock hold(m_lock);
  m_done.wait_for(hold, std::chrono::milliseconds(ms), [this] { return !m_loaded.empty() || !m_isReading; });
  return !m_loaded.empty();
}

void RegionLoader::read() {
  std::unique_lock hold(m_lock);
  while (!m_queue.empty()) {
    const map::Region place = m_queue.front();
    m_queue.pop_front();
    // The lock is released while a region is read, so that load, take and isIdle don't have to
    // wait for it.
    hold.unlock();
    auto data = LoadRe(m_mapFolder, place);
    hold.lock();
    m_loaded.push_back({place, std::move(data)});
    m_done.notify_one();
  }
  m_isReading = false;
  m_done.notify_one();
}
