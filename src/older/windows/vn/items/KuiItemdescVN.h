#pragma once
#include "older/windows/items/ItemKeys.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/kit/AmountBox.h"

// The popup with a column of keys beside the description. It closes once a key has done its work.
class KuiItemdescVN : public KuiItemdesc {
 public:
  static constexpr float kKeysSpace = 66;  // the column's width with the gaps beside it

  static KuiItemdescVN* create(const KUiItemdObject&, Closed, ItemView::Mode);
  static KuiItemdescVN* createForGoods(int shop, const KUiItemdObject&);
  void setLayerPos(Vec2) override;

  // Nothing calls this.
  // Buys at a stall on the web.
  static void BuyItemCallBackFunc(int shopId, const char* playerName, const char* shopName);

 protected:
  ~KuiItemdescVN() override;
  float titleSize() const override;
  void addDialogData() override;
  void addshopdesc(int shop) override;
  std::vector<ItemLine> linesOf(const KItem&, const ItemView&) const override;
  std::vector<ItemLine> goodsLinesOf(const KItem&, int number) const override;

 private:
  void addKeys(const std::vector<ItemKey>&);
  Vec2 besideCell() const;
  void press(ItemKey);
  bool act(ItemKey);  // false: the popup stays
  // Ask how many to take off the stack, for a price, and how many of a merchant's goods to buy.
  void BreakItemBackFunc();
  void DinhGiaCallBackFunc();
  void BuyCallBackFunc();
  void askCount(AmountBox::Kind, const std::string& title, std::function<void(const AmountBox::Answer&)>);
  void closeBreakItemBackFunc(const AmountBox::Answer&);
  void closeDinhGiaPadCallback(const AmountBox::Answer&);
  void closesavemonybiaoPadCallback(const AmountBox::Answer&);

  WeakPtr<Node> m_keys;
};
