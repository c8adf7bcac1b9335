/*
 * Shows the player's skills in a fixed set of cells, with the points to spend. The cells are
 * filled once when the window is made and afterwards one at a time through UpdateSkill. m_selected
 * holds the id of the chosen skill, 0 for none; the name, the description and the key that spends
 * a point go by it. The Style decides pictures and places, so init stores it before anything is
 * added.
 */
#include "older/windows/skills/Kuiskill.h"

#include <cstdlib>

#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "engine/scene/Touches.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/skills/KuiSkilldesc.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillRequests.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kOnScreen{W / 2, H / 2 + 30};
constexpr PanelPlace kClose{W / 2, 20}, kName{245, 43}, kPoints{180, 50}, kAddPoint{W / 2 + 14, 50};
constexpr float kCell = 34;
constexpr engine::Color3B kNameColor{255, 255, 0};
constexpr int kDescriptionTag = 1001;

// Two blocks of five rows with five skills each.
PanelPlace plainCell(int index) {
  // Index 32 is in the right block, row 1, column 2: its left edge is 215 + 2 * 37 = 289, and its
  // lower edge is 144 below the top.
  constexpr float kRows[] = {98, kCell + 110, 2 * kCell + 125, 3 * kCell + 140, 4 * kCell + 157};
  const bool right = index >= 25;
  const int row = index % 25 / 5, column = index % 5;
  // The right block isn't a plain copy of the left one: its first row begins 8 further left, and
  // its last row stands one cell lower.
  const float left = !right ? 15 : row == 0 ? 207 : 215;
  const float below = right && row == 4 ? kRows[4] + kCell : kRows[row];
  return {left + static_cast<float>(column) * (kCell + 3), H - below};
}

std::string nameText(const KUiSkillData& skill) {
  // A skill that the manager doesn't know gives an empty name.
  const ISkill* const known = g_SkillManager->GetSkill(skill.id, 1);
  return known ? translate(textf("%s (cấp %d)", known->GetSkillName().c_str(), skill.level).c_str()) : "";
}

}  // namespace

Kuiskill* Kuiskill::create() {
  return make<Kuiskill>(Style{.panel = "ui/state/skill.png",
                              .closePicture = "close.png",
                              .addPoint = "\\ui\\skill\\skill_add.spr",
                              .close = kClose,
                              .points = kPoints,
                              .name = kName,
                              .cell = kCell,
                              .cellAt = plainCell,
                              .levelOffset = {2, -12},
                              .centersLevel = false});
}

bool Kuiskill::init(const Style& style) {
  m_style = style;
  if (!OlderDialog::init({.panel = style.panel, .at = kOnScreen, .modal = false, .movable = true}))
    return false;
  // The ending of the file name decides how the key is made. Both ways give it the same name and
  // action.
  if (style.closePicture.ends_with(".spr")) {
    if (Button* const button = addButton(style.closePicture, style.close, [this] { buttonCallBackFunc(); }))
      button->setName("close");
  } else {
    Button* const button =
        panel().add(OlderButton::create(style.closePicture), style.close.on(panel().size()), 1);
    button->whenClicked([this] { buttonCallBackFunc(); });
    button->setName("close");
  }
  addDialogData();
  return true;
}

void Kuiskill::addDialogData() {
  m_points = addText("", m_style.points, 12);
  // Without a picture for it there is no such key here, and the rest of the window works the same.
  OlderButton* const add = m_style.addPoint.empty()
                               ? nullptr
                               : addButton(m_style.addPoint, kAddPoint, [this] { addskillpoint(); });
  if (add) {
    add->setName("add point");
    add->setRepeated();
  }
  size_t next = 0;
  // The cells are taken in the order of the answer. An unknown skill uses up its cell but leaves
  // it unfilled, so getfreeSkillNode can give it away later.
  for (const KUiSkillData& skill : ask(query::Skills{})) fill(m_cells[next++], skill);
  m_mask = panel().add(Sprite::create("sel_mask.png"), {}, 100);
  m_mask->setAnchor({0, 0});
  m_mask->setVisible(false);
}

void Kuiskill::fill(Cell& cell, const KUiSkillData& skill) {
  const ISkill* const known = g_SkillManager->GetSkill(skill.id, 1);
  if (!known) return;
  cell.skill = skill;
  // The place follows from the cell's index in m_cells, so `cell` has to be an element of that
  // array and not a copy.
  const Vec2 at = m_style.cellAt(static_cast<int>(&cell - m_cells.data())).on(panel().size());
  // The picture and the level's text are made at the first filling. Later ones only change them,
  // so a new level adds no second key.
  if (!cell.picture) {
    cell.picture = panel().add(Button::create(), at, 1);
    cell.picture->setAnchor({0, 0});
    // Capturing the cell by reference works because m_cells is an array inside the window and its
    // elements don't move. The press thus sees the skill's present data.
    cell.picture->whenClicked([this, &cell] { choose(cell); });
    cell.level = addText("", at + m_style.levelOffset, 12);
    if (m_style.centersLevel) {
      cell.level->setAnchor({0.5f, 0});
      cell.level->setPosition({at.x + m_style.cell / 2, at.y + m_style.levelOffset.y});
    } else {
      cell.level->setAnchor({0, 0});
    }
  }
  cell.picture->setPictures(sprFrame(known->getIconPath(), 0));
  cell.picture->setSize({m_style.cell, m_style.cell});
  cell.picture->setName(translate(known->GetSkillName().c_str()));
  const int added = std::abs(ask(query::AddedSkillLevel{skill.id}));
  // The level includes the added ones: level 12 with 2 added reads "10+2".
  cell.level->setText(added ? textf("%d+%d", skill.level - added, added) : std::to_string(skill.level));
  cell.level->setColor(levelColor(skill));
}

Kuiskill::Cell* Kuiskill::getfreeSkillNode(int skill) {
  // The whole array is searched for the skill before an empty cell is accepted. In a single pass,
  // an empty cell further ahead would win and the skill would be shown twice.
  for (const int wanted : {skill, 0})
    for (Cell& cell : m_cells)
      if (cell.skill.id == wanted) return &cell;
  return nullptr;
}

void Kuiskill::UpdateSkill(const KUiSkillData& skill) {
  // Skills of other kinds have no cell here.
  if (skill.kind != KUiSkillData::kWindow) return;
  if (Cell* const cell = getfreeSkillNode(skill.id)) fill(*cell, skill);
  // The name and the description belong to the chosen skill, so a change of another one ends with
  // its cell.
  if (m_selected != skill.id) return;
  if (m_name) m_name->setText(nameText(skill));
  // An open description is renewed in place instead of made again, which keeps its keys.
  if (auto* const open = child<KuiSkilldesc>(kDescriptionTag))
    open->renew(viewOfSkill(skill.id, skill.level, false));
}

void Kuiskill::update(float) { m_points->setText(std::to_string(ask(query::SkillPoints{}))); }

void Kuiskill::touchedBeside(const Touch&) {
  // The window stays open. Without a choice, the key that spends a point answers with a message.
  m_selected = 0;
  m_mask->setVisible(false);
}

void Kuiskill::choose(Cell& cell) {
  m_selected = cell.skill.id;
  m_mask->setPosition(cell.picture->position());
  // Fits the mask to the cell: a picture 68 wide is scaled by 0.5 for a cell of 34. The test
  // avoids a division by zero.
  if (const float width = m_mask->size().width; width > 0) m_mask->setScale(m_style.cell / width);
  m_mask->setVisible(true);
  // The name's text is made at the first choice, which is why UpdateSkill tests it for null.
  if (!m_name) {
    m_name = addText("", m_style.name, 12, kNameColor);
    m_name->setAnchor({0, 0});
  }
  m_name->setText(nameText(cell.skill));
  describeSelected();
}

void Kuiskill::describeSelected() {
  // The old description goes first, so there is at most one with this tag. With nothing chosen,
  // this is all that happens.
  removeChild(kDescriptionTag);
  const float left = panel().toWorld({}).x, width = panel().size().width;
  for (const Cell& cell : m_cells)
    if (m_selected && cell.skill.id == m_selected)
      if (Node* const description =
              describe(cell.skill, {left, getRect(cell.picture.get()).y, width, m_style.cell}))
        return addChild(description, 2, kDescriptionTag);
}

Node* Kuiskill::describe(const KUiSkillData& skill, Rect beside) const {
  return KuiSkilldesc::create(viewOfSkill(skill.id, skill.level, false), beside);
}

void Kuiskill::addskillpoint() {
  if (m_selected < 1) return showBox(coreText("Skill_Miss_Upgrade_Error"));
  spendSkillPoint(m_selected);
}

void spendSkillPoint(int skill) {
  // Of a quick series of presses, the one after the last point needs no answer.
  if (ask(request::SpendSkillPoint{skill}) || app().touches.followsQuickly()) return;
  // Read after the refusal: with no points left the message is about the points, otherwise about
  // the highest level.
  showBox(
      coreText(ask(query::SkillPoints{}) < 1 ? "ROLE_STATE_INVALID_OVERPOINT" : "Skill_Highest_Level_Error"));
}

void KgameWorld::mSkillsCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // An open window is only brought to the front, so the chosen skill stays chosen.
  if (Node* const window = dialog(slot::kSkills)) return window->bringToFront();
  open(slot::kSkills, Kuiskill::create());
}

void KgameWorld::UpdateSkill(KUiSkillData* skill, int) {
  // With the window closed the change is dropped; the next one reads all its skills when it opens.
  if (auto* const window = dialog<Kuiskill>(slot::kSkills); window && skill) window->UpdateSkill(*skill);
}
