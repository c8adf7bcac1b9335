#pragma once
// Reads the regions of a map on a thread of its own.
#include <condition_variable>
#include <deque>
#include <future>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "older/world/map/RegionData.h"

class RegionLoader {
 public:
  explicit RegionLoader(std::string mapFolder) : m_mapFolder(std::move(mapFolder)) {}
  ~RegionLoader();  // waits for the region that is being read

  // Reads these next, in this order, instead of those that aren't begun yet.
  void load(std::vector<map::Region>);

  struct Loaded {
    map::Region place;
    std::unique_ptr<RegionData> data;
  };
  std::vector<Loaded> take();  // what has been read since the last call
  bool isIdle();               // nothing is left to read or to take
  bool wait(int ms);  // until something has been read; false: it takes longer, or nothing is left to read

 private:
  void read();  // on the thread, until the queue is empty

  const std::string m_mapFolder;
  std::mutex m_lock;
  std::condition_variable m_done;
  std::deque<map::Region> m_queue;
  std::vector<Loaded> m_loaded;
  bool m_isReading = false;
  std::future<void> m_thread;  // last: its destructor waits for the thread, which uses the others
};
