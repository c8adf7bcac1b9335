#pragma once
// The guild master's editor of one member's permissions. Bits that have no row go back as they came.
#include <array>
#include <string>

#include "engine/engine.h"

class ZELGuiUnoinPower : public Layer {
 public:
  static ZELGuiUnoinPower* create() { return make<ZELGuiUnoinPower>(); }
  bool init();
  void SetPower(const char* name, const uint8_t* power);  // shows the editor; `power`: two bytes, or null
  void sendApply() const;
  void hide() { setVisible(false); }

 private:
  void rebuildRows();

  std::string m_memberName;
  std::array<uint8_t, 2> m_power{};
  Label* m_titleLabel = nullptr;
  std::array<Button*, 4> m_rowButtons{};
};
