#pragma once
// Where a teleport scroll takes the player: to a city, with or without a cell, or to an invading enemy.
#include <string>
#include <vector>

#include "gui/kit/Table.h"
#include "gui/kit/ZELGuiDialog.h"

class ZELGuiKingSelectDialog : public ZELGuiDialog {
 public:
  static ZELGuiKingSelectDialog* create() { return make<ZELGuiKingSelectDialog>(); }
  static void sendScrollCmd(const std::string& name, int x, int y, uint32_t scrollId);

  bool init();

  void AddListItem(const std::string& city, uint32_t data);
  void AddForeigner(const std::string& entry);  // "name,x,y"

  void selectItem(int index);
  int GetCurSelectItem() const { return m_selected; }
  uint32_t GetCurSelectItemData() const;  // 0 and "" without a selection
  std::string GetCurItemText() const;

  void onOk();
  void onCancel() { close(); }

  uint32_t scrollId = 0;

  // Nothing calls these.
  void ClearList();
  void ClearListForeigner();

 private:
  struct City {
    std::string name;
    uint32_t data;
  };

  void markListsDirty(bool cities, bool enemies);  // they are rebuilt once, in the next frame
  void tickBuildLists();
  void resetForeignerList();
  void goToEnemy(const std::string& entry);
  const City* selectedCity() const;

  std::vector<City> m_cities;
  std::vector<std::string> m_enemies;
  int m_selected = -1;
  bool m_citiesDirty = false, m_enemiesDirty = false;
  kit::Table *m_cityTable = nullptr, *m_enemyTable = nullptr;
  EditBox* m_cellBox = nullptr;
};
