#pragma once
#include <string>
#include <vector>

#include "engine/engine.h"

// A list whose rows are chosen by a short tap with one finger. A longer touch only scrolls.
class MyTableView : public ListView {
 public:
  static MyTableView* create(Size size) { return make<MyTableView>(size); }
  bool init(Size);
  void whenRowTapped(std::function<void(int row)> handler) { m_tapped = std::move(handler); }

 protected:
  void touched(TouchPhase, const Touch&) override;

 private:
  std::function<void(int)> m_tapped;
  int64_t m_began = 0;       // milliseconds
  bool m_oneFinger = false;  // since then
};

class ComboBoxTableViewLayer;

// Shows a choice and a button that opens the list of all. `getLabel` is the choice.
class ComboBox : public Widget {
 public:
  struct Look {
    std::string background, button, pressedButton, row;  // pictures
    float size = 16;                                     // of the letters
    float capInset = 0;  // of the button's and the rows' pictures: what isn't stretched
    std::string font = "";
  };
  static ComboBox* create(const std::string& text, const Look& look) { return make<ComboBox>(text, look); }
  bool init(const std::string& text, const Look&);

  void setComboBoxDataList(std::vector<std::string> items);
  // These append the numbers from the first to the last; nothing if the step isn't positive.
  void setComboBoxDataFromContinuousInt(int first, int last, int step);
  void setComboBoxDataFromContinuousFloat(float first, float last, float step);
  void clearDataList() { setComboBoxDataList({}); }
  const std::vector<std::string>& items() const { return m_items; }
  const Look& look() const { return m_look; }

  const std::string& getLabel() const { return m_label->text(); }
  void setLabel(const std::string& text) { m_label->setText(text); }
  void touchUpInside();  // opens the list over the running scene; a touch beside it closes it

 private:
  void itemsChanged();

  Look m_look;
  std::vector<std::string> m_items;
  Label* m_label = nullptr;
  WeakPtr<ComboBoxTableViewLayer> m_list;
};

// All choices of a combo box, which may go before the list does.
class ComboBoxTableViewLayer : public Layer {
 public:
  bool init(ComboBox* owner);
  void reloadDataList();  // shows the choices that there are now

 private:
  void tableCellTouched(int row);

  WeakPtr<ComboBox> m_owner;
  WeakPtr<MyTableView> m_table;
};
