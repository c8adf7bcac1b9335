#pragma once

// What of the current map is in view.
class KScenePlaceC {
 public:
  void Breathe() {}
  void ClosePlace() {}
  void RepresentShellReset() { m_width = m_height = 0; }
  void SetRepresentAreaSize(int width, int height) {
    m_width = width;
    m_height = height;
  }

 private:
  int m_width = 0, m_height = 0;
};
