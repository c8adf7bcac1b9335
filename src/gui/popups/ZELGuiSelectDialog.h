#pragma once
#include <string>
#include <vector>

#include "gui/kit/ZELGuiDialog.h"

// A list of the maps that a map scroll offers; the player's choice goes to the server.
class ZELGuiSelectDialog : public ZELGuiDialog {
 public:
  static ZELGuiSelectDialog* create();
  bool init();

  ZELGuiSelectDialog* AddListItem(const std::string& text, uint32_t data);  // `data`: the scroll's id
  void selectItem(int index);
  int GetCurSelectItem() const { return m_selectedIndex; }  // -1: none
  uint32_t GetCurSelectItemData() const;                    // 0 without a selection
  std::string GetCurItemText() const;
  virtual void onOk();
  void onCancel() { close(); }

  // Nothing calls this.
  void ClearList();

 protected:
  Panel* panel() const { return m_panel; }

 private:
  struct Entry {
    std::string text;
    uint32_t data = 0;
  };

  const Entry* selectedEntry() const;
  void rebuildList();

  std::vector<Entry> m_entries;
  int m_selectedIndex = -1;
  Panel* m_panel = nullptr;
  ScrollView* m_listView = nullptr;
};
