#pragma once
#include "older/windows/items/ContainerWindow.h"

// What the storekeeper keeps: items and money. The keys of the bag beside it put things in.
class KuistoreBox : public ContainerWindow {
 public:
  struct Style {
    std::string panel;
    PanelPlace at;  // the middle of the panel's right edge, on the screen
    ItemArea items;
    PanelPlace money;
    float moneySize;
    engine::Color3B moneyColor;
  };
  static KuistoreBox* create();
  bool init(const Style&);

  void UpdateItem(const KUiObjAtRegion*, int placed);                   // of the storage itself
  void UpdateExItem(const KUiObjAtRegion*, int placed, int container);  // of the boxes that extend it
  void openboxCallBackFunc();  // shows the boxes that extend it, in the bag's place
  void update(float) override;

 protected:
  static constexpr int kMoneyTag = 1002, kBoxesTag = 1006;

  ~KuistoreBox() override;
  virtual void addKeys();
  virtual std::string amountText(int money) const;
  void getmoneyCallBackFunc();
  void sendMoneyCallBackFunc();

 private:
  void askMoney(int direction);

  WeakPtr<Label> m_money;
};
