#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/engine.h"

// A small picture for each timed state of the own character.
class KuiStateSkillControl : public Node {
 public:
  static KuiStateSkillControl* create_(int);
  void refresh();  // about ten times a second

 protected:
  struct Look {
    Vec2 at;  // the first picture's upper left corner, from the screen's own
    int columns = 1000;
    bool showsTime = false;  // beneath each picture
  };
  void build(const Look&);

 private:
  struct skillIcondata {  // a row of the settings
    int id = 0;
    bool isDebuff = false;
    std::string name, image, description;
  };
  struct Icon {
    WeakPtr<Sprite> picture;
    WeakPtr<Label> time;
    std::string path;
  };
  void addDialogData();
  Icon& iconAt(size_t index);

  Look m_look;
  std::unordered_map<int, skillIcondata> m_table;
  std::vector<Icon> m_icons;  // the visible ones first
};

std::string stateTime(int ticks);  // the time left, in its largest unit
