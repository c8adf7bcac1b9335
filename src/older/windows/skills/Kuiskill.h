#pragma once
#include <array>

#include "older/windows/kit/OlderDialog.h"
#include "older/world/skills/KSkillList.h"

// The skill window: the player's skills with their levels, and the points to spend. A tapped skill is
// described.
class Kuiskill : public OlderDialog {
 public:
  static Kuiskill* create();
  void addDialogData() override;
  void UpdateSkill(const KUiSkillData&);  // it has another level, or is new
  void describeSelected();                // again, if it is open
  void update(float) override;

  struct Style {
    std::string panel, closePicture;
    std::string addPoint;  // of the key that spends a point; "": the descriptions have one
    PanelPlace close, points, name;
    float cell;                       // a skill's picture is so wide and high
    PanelPlace (*cellAt)(int index);  // its lower left corner
    Vec2 levelOffset;                 // of the level's text from there
    bool centersLevel;
  };
  bool init(const Style&);

 protected:
  virtual engine::Color3B levelColor(const KUiSkillData&) const { return kYellow; }
  virtual Node* describe(const KUiSkillData&, Rect beside) const;
  void touchedBeside(const Touch&) override;

 private:
  struct Cell {
    KUiSkillData skill;
    WeakPtr<Button> picture;
    WeakPtr<Label> level;
  };
  void fill(Cell&, const KUiSkillData&);
  Cell* getfreeSkillNode(int skill);  // that of the skill, or the first empty one; null: all are taken
  void choose(Cell&);
  void addskillpoint();

  Style m_style;
  std::array<Cell, KSkillList::kWindowSkills> m_cells;
  WeakPtr<Label> m_points, m_name;
  WeakPtr<Sprite> m_mask;  // marks the chosen skill
  int m_selected = 0;
};

void spendSkillPoint(int skill);  // or tells the player why he can't
