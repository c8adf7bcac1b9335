#pragma once
#include <string>
#include <vector>

#include "engine/engine.h"

// Shows a choice, and beside it a button that opens the list of all. `getLabel` is the choice.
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

  void setComboBoxDataList(std::vector<std::string> items) { m_items = std::move(items); }
  // These append the numbers from the first to the last; nothing if the step isn't positive.
  void setComboBoxDataFromContinuousInt(int first, int last, int step);
  void setComboBoxDataFromContinuousFloat(float first, float last, float step);
  void clearDataList() { m_items.clear(); }
  const std::vector<std::string>& items() const { return m_items; }

  const std::string& getLabel() const { return m_label->text(); }
  void setLabel(const std::string& text) { m_label->setText(text); }
  void touchUpInside();  // opens the list over the running scene; a touch beside it closes it

 private:
  Look m_look;
  std::vector<std::string> m_items;
  Label* m_label = nullptr;
};
