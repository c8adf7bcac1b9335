#pragma once
#include <cstdint>

// The maps of the world, of which the client has one, and the world's clock.
class KSubWorldSet {
 public:
  void MainLoop() { ++m_dwFrame; }  // one tick
  void Close() {}
  uint32_t GetGameTime() const { return m_dwFrame; }

 private:
  uint32_t m_dwFrame = 0;  // ticks, 18 a second
};
