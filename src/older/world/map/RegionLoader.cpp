#include "older/world/map/RegionLoader.h"

#include <chrono>
#include <utility>

RegionLoader::RegionLoader(std::string mapFolder)
    : m_mapFolder(std::move(mapFolder)), m_thread([this] { Run(); }) {}

RegionLoader::~RegionLoader() {
  {
    const std::lock_guard hold(m_lock);
    m_ends = true;
  }
  m_asked.notify_one();
  m_thread.join();
}

void RegionLoader::load(std::vector<map::Region> places) {
  {
    const std::lock_guard hold(m_lock);
    m_queue.assign(places.begin(), places.end());
  }
  m_asked.notify_one();
}

std::vector<RegionLoader::Loaded> RegionLoader::take() {
  const std::lock_guard hold(m_lock);
  return std::exchange(m_loaded, {});
}

bool RegionLoader::isIdle() {
  const std::lock_guard hold(m_lock);
  return m_queue.empty() && !m_isReading && m_loaded.empty();
}

bool RegionLoader::wait(int ms) {
  std::unique_lock hold(m_lock);
  m_done.wait_for(hold, std::chrono::milliseconds(ms),
                  [this] { return !m_loaded.empty() || (m_queue.empty() && !m_isReading); });
  return !m_loaded.empty();
}

void RegionLoader::Run() {
  std::unique_lock hold(m_lock);
  for (;;) {
    m_asked.wait(hold, [this] { return m_ends || !m_queue.empty(); });
    if (m_ends) return;
    const map::Region place = m_queue.front();
    m_queue.pop_front();
    m_isReading = true;
    hold.unlock();
    auto data = LoadRe(m_mapFolder, place);
    hold.lock();
    m_isReading = false;
    m_loaded.push_back({place, std::move(data)});
    m_done.notify_one();
  }
}
