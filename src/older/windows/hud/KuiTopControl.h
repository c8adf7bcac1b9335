#pragma once
#include <array>

#include "engine/engine.h"
#include "gui/kit/PanelDrag.h"

// The own character's life, mana, stamina and level at the top of the screen. It can be dragged.
class KuiTopControl : public Layer {
 public:
  enum Kind { Life = 0, Mana = 1, Stamina = 2, Experience = 3, Level = 4, Extra = 5 };
  static KuiTopControl* create_(int);
  void upRoleInfo(int value, int maximum, Kind kind);

 protected:
  struct Bar {
    const char* picture;  // null: no bar
    Vec2 at;              // its lower left corner on the panel
    Vec2 text;            // from its middle in x; y on the panel
    engine::Color3B color = {};
  };
  struct Number {
    Vec2 at;
    engine::TextStyle style;
    bool above = false;  // it stands on its place; otherwise its middle is there
  };
  struct Look {
    const char* panel;
    Vec2 at;                // the panel's upper left corner on the screen, from the screen's own
    float ground;           // the height of the dark strip behind its upper part
    bool centered = false;  // at.x counts from the middle, to the panel's middle
    std::array<Bar, 4> bars{};
    engine::TextStyle barText;
    Number level, extra;
  };
  void build(const Look&);
  bool hasPanel() const { return m_panel.get(); }  // false: its picture is missing
  Sprite& panel() const { return *m_panel; }

 private:
  void addBar(size_t kind, const Bar&, const engine::TextStyle&);
  Label* addNumber(const Number&, const char* text);

  WeakPtr<Sprite> m_panel;
  std::array<WeakPtr<Sprite>, 4> m_bars;
  std::array<WeakPtr<Label>, 6> m_texts;
  PanelDrag m_drag;
};
