// The windows about skills and automatic play of the older game.
#include "Gallery.h"
#include "OlderData.h"
#include "older/windows/autoplay/KuiAutoPlay.h"
#include "older/windows/skills/KuiSkilldesc.h"
#include "older/windows/skills/KuiSortSkill.h"
#include "older/windows/skills/Kuiskill.h"
#include "older/windows/vn/skills/KuiSkilldescVN.h"
#include "older/windows/vn/skills/KuiskillVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

// Shows the skill windows, the pickers and the pages of automatic play over a plain backdrop.
// Every page calls prepare first, which opens the world and gives player 1 a figure in slot 1 with
// skill points and the skills 10 to 28. The windows are created only afterwards, without being
// handed that player, so the global Player and Npc tables must be filled by then.
void prepare() {
  openOlderWorld();
  Player[1].m_nNpcIndex = 1;
  KNpc& own = Npc[1];
  // The figure and its skill list both hold the slot number. They get it before skills are added
  // to the list.
  own.m_Index = own.m_SkillList.m_nOwnerNpc = 1;
  own.m_Name = "Lâm Phong";
  own.m_Level = 36;
  Player[1].m_nSkillPoint = 7;
  // Spreads the levels over 1 to 7: skill 10 gets level 4, skill 13 level 7 and skill 14 level 1
  // again.
  for (int skill = 10; skill <= 28; ++skill) own.m_SkillList.Add(skill, skill % 7 + 1, 0, 0, 0, 0);
}

// Serves both editions, as long as Window::create takes no arguments and Description::create takes
// a skill view and a rectangle.
template <class Window, class Description>
void showSkills(Node& area) {
  prepare();
  const Vec2 corner = area.toOwn({0, 0});
  area.add(LayerColor::create({110, 135, 80}), corner);
  area.add(Window::create(), corner);
  area.add(Description::create(viewOfSkill(11, 5, false), {400, 300, 33, 33}), corner);
}

void showPickers(Node& area) {
  prepare();
  const Vec2 corner = area.toOwn({0, 0});
  area.add(LayerColor::create({110, 135, 80}), corner);
  area.add(KuiSortSkill::create(KuiSortSkill::Left), corner);
  // The description becomes a child of the right picker, not of the area, and is only made when
  // that picker exists.
  if (KuiSortSkill* const right = area.add(KuiSortSkill::create(KuiSortSkill::Right), corner + Vec2{160, 0}))
    right->add(KuiSkilldesc::create(viewOfSkill(20, 5, true), {500, 100, 36, 36}), {});
}

// The page number is a template argument, so each instance is a plain function that a gallery page
// can take. It counts from 0 and the titles from 1.
template <int page>
void showAutoPlay(Node& area) {
  prepare();
  const Vec2 corner = area.toOwn({0, 0});
  area.add(LayerColor::create({110, 135, 80}), corner);
  KuiAutoPlay* const window = area.add(KuiAutoPlay::create(), corner);
  if (window) window->touchPageBtnEvent(page);
}

const gallery::Page kPages[] = {{"Older skill window", showSkills<KuiskillVN, KuiSkilldescVN>},
                                {"Older skill window, plain", showSkills<Kuiskill, KuiSkilldesc>},
                                {"Older skill pickers", showPickers},
                                {"Older automatic play 1", showAutoPlay<0>},
                                {"Older automatic play 2", showAutoPlay<1>},
                                {"Older automatic play 3", showAutoPlay<2>},
                                {"Older automatic play 4", showAutoPlay<3>}};

}  // namespace
