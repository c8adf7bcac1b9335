#pragma once

namespace engine {

// The sound device, open while this lives. One at a time.
class Mixer {
 public:
  explicit Mixer(int voices);
  ~Mixer();
  Mixer(const Mixer&) = delete;
  bool isOpen() const { return m_open; }  // false: there is none
  void close();                           // the device was lost

 private:
  bool m_open;
};

}  // namespace engine
