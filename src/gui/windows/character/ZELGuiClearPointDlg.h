#pragma once
#include <array>

#include "engine/engine.h"
#include "protocol/CharacterSheet.h"

// Asks which attribute a reset item is to take its points back from.
class ZELGuiClearPointDlg : public Layer {
 public:
  static ZELGuiClearPointDlg* create();
  bool init();

  void show();  // only attributes with added points can be chosen
  void hide();  // also forgets the item
  void setItemId(uint64_t thisId) { m_itemId = thisId; }
  void InternalSendMsgToServer(uint8_t attribute) const;  // a PointAttribute

 private:
  void buildPanel();

  std::array<Button*, PointAttribute::Count> m_buttons{};
  uint64_t m_itemId = 0;
};
