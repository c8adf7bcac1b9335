#pragma once
#include "engine/engine.h"
#include "protocol/CharacterSheet.h"

// Asks which attribute a reset item is to take its points back from.
class ZELGuiClearPointDlg : public Layer {
 public:
  static ZELGuiClearPointDlg* create();
  bool init();

  void show();
  void hide();  // also forgets the item
  void setItemId(uint64_t thisId) { m_itemId = thisId; }
  void InternalSendMsgToServer(uint8_t attribute) const;  // a PointAttribute

 private:
  void buildPanel();

  uint64_t m_itemId = 0;
};
