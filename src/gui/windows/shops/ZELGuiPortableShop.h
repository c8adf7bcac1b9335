#pragma once
// The general store that opens anywhere. It shows the trade options of a fixed NPC's dialogue: a tab for each
// option, a list of the option's pages, and the goods of one page.
#include "engine/engine.h"
#include "gui/kit/Widgets.h"
#include "model/shops/Goods.h"

class GoodsGrid;
class ZELGuiNpcDialog;
namespace kit {
class SelectableList;
class TabRow;
}  // namespace kit

struct ShopMenu {
  std::string name;
  std::vector<ShopPage> pages;
};

class ZELGuiPortableShop : public Layer {
 public:
  static constexpr uint32_t kNpcId = 100000000;

  static ZELGuiPortableShop* create() { return make<ZELGuiPortableShop>(); }
  bool init();

  bool BuildFrom(const ZELGuiNpcDialog* dialog);  // false: it has no usable trade option
  void show();
  void hide();
  void toggle() { kit::toggleWindow(*this); }
  void setActiveMenu(int menu);
  void setActivePage(int page);

 private:
  void buildPanel();
  void rebuildTabs();
  void rebuildPageList();
  void rebuildItemGrid();

  std::vector<ShopMenu> m_menus;
  int m_activeMenu = -1;
  GoodsList m_goods;
  Panel* m_panel = nullptr;
  kit::TabRow* m_tabs = nullptr;
  kit::SelectableList* m_pageList = nullptr;
  GoodsGrid* m_grid = nullptr;
  Label* m_emptyNotice = nullptr;
};
