// The options of automatic play, and how it starts and stops.
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiMain.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/SkillRules.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Used when the area is switched on while its radius is still 0.
constexpr int kDefaultRadius = 15;
constexpr char kStartedLine[] = "Mở tự động đánh quái";
// The values index kStopLines, so both must keep the same order. kPlayStarted belongs here because
// play can start with attacking switched off: nothing fights then, but the player still gets a
// line.
enum StopKind : uint16_t { kAllStopped, kPlayStarted, kPlayStopped, kAttackStopped };
constexpr const char* kStopLines[] = {"Đóng tự động đánh quái", "Mở treo máy", "Đóng treo máy",
                                      "Đóng đánh quái"};

void postLine(const std::string& text) { ZELGameGuiManager::getInstance()->AddClientSystemMessage(text); }

// Puts the scene, the player and the button into the wanted state, but leaves m_playing and
// m_attacking to the callers. Without a player it does nothing.
void setFighting(bool on) {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene || !scene->m_mainPlayer) return;
  ZELMainPlayer& player = *scene->m_mainPlayer;
  scene->m_autoTargetMode = on ? AutoTargetMode::MonstersOnly : AutoTargetMode::Current;
  player.setAutoTrainMode(on);
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  // Every switch forgets a paused skill. That is why pauseFighting stores it after the switch and
  // fightOn copies it before.
  autoPlay.m_pausedSkill.reset();
  if (Button* const button = scene->m_hud ? scene->m_hud->find<Button>("AutoTrain") : nullptr)
    button->setPictures(on ? "UI/operation_2/operation2_button_25.png"
                           : "UI/operation_2/operation2_button_24.png");
  if (on) return;
  // Only the way back to the area is given up; a goal elsewhere stays.
  if (scene->isGoingTo(autoPlay.auto_range_x, autoPlay.auto_range_y))
    scene->leaveMoveGoal();  // back to the area
  player.clearQueuedPath();  // the server has him at the end of his step already
  player.m_repeatAttack = false;
  // This wipes the training skill, so whoever wants to keep it must read it before fighting is
  // switched off.
  player.m_repeatAttackSkill = autoPlay.m_autoTrainSkill = 0;
}

bool isSupportSkill(const _SkillBase& row) {
  return (row.type == 1 || row.type == 2) && (row.flags & SkillFlag::Friendly);
}

}  // namespace

ZELGuiAutoAttack* ZELGuiAutoAttack::getInstance() { return &singleton<ZELGuiAutoAttack>(); }

// ---- Options

void ZELGuiAutoAttack::LoadConfig() {
  // The options have to be read before they are published and before the skills take their marks
  // from them.
  load();
  publishPickupOptions();
  SetConfig_Skill();
  m_loaded = true;
}

void ZELGuiAutoAttack::forgetCharacter() {
  // m_playing stays as it is, while fighting has to be switched on anew. Clearing m_loaded makes
  // runBeforeAttack load the options again.
  m_attacking = m_loaded = false;
  m_autoTrainSkill = 0;
  m_pausedSkill.reset();
  m_skills.clear();
  m_supportTurnsMs.clear();
  m_vainPickups.clear();
  m_isBagFull = false;
}

void ZELGuiAutoAttack::resume() {
  // Applies the marks to the present player again, without posting a line or changing the marks.
  if (m_playing && m_attacking) setFighting(true);
}

void ZELGuiAutoAttack::SaveConfig() {
  // With 5 and 9 saved, and a list here that has 9 unmarked and 12 marked, 9 is erased and 12
  // added. The text becomes "5;12;", and 5, which is not in the list, is kept.
  std::set<uint32_t> chosen = chosenSkills();  // those of the player's other characters stay
  for (const SupportSkill& skill : m_skills) {
    chosen.erase(skill.id);
    if (skill.chosen) chosen.insert(skill.id);
  }
  auto_state_skills.clear();
  for (const uint32_t id : chosen) auto_state_skills += textf("%u;", id);
  save();
}

bool ZELGuiAutoAttack::OnSaveButtenCleck() {
  publishPickupOptions();
  SaveConfig();
  ZELGameGuiManager::tellPlayer("[Auto] Da luu thiet lap thanh cong!");
  return true;
}

void ZELGuiAutoAttack::enableAutoGame(bool on) {
  if (!on) gAutoGameConfig.enabled = gAutoGameConfig.pickUp = false;
}

void ZELGuiAutoAttack::publishPickupOptions() {
  // The pickup filter reads this shared copy, so a changed filter has no effect on looting until
  // it is published here.
  gAutoGameConfig.pickUp = auto_picup;
  gAutoGameConfig.filters = pickupFilters;
}

// Only new entries take their mark from the saved text, so that a skill the player has removed stays removed.
void ZELGuiAutoAttack::SetConfig_Skill() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return;
  for (const auto& skill : player->skills()) {
    const _SkillBase* const row = skill->row();
    const uint32_t id = skill->GetID();
    // The id check prevents duplicates, so this can run again after a new skill has been learned.
    if (row && isSupportSkill(*row) && std::ranges::count(m_skills, id, &SupportSkill::id) == 0)
      m_skills.push_back({id, chosenSkills().contains(id), row->name.text()});
  }
}

bool ZELGuiAutoAttack::chooseSkill(int index, bool chosen) {
  // True only if the mark really changed; an index outside the list changes nothing.
  return index >= 0 && index < std::ssize(m_skills) &&
         std::exchange(m_skills[index].chosen, chosen) != chosen;
}

bool ZELGuiAutoAttack::centerAreaHere() { return storeOwnCell(auto_range_x, auto_range_y, auto_range_map); }
bool ZELGuiAutoAttack::OnAuto_SetPosSit() { return storeOwnCell(auto_sit_x, auto_sit_y, auto_sit_map); }

bool ZELGuiAutoAttack::storeOwnCell(int& x, int& y, std::string& map) {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  // Without a player the stored place stays untouched. Otherwise cell and map are replaced
  // together, as a cell means nothing without its map.
  if (!scene || !scene->m_mainPlayer) return false;
  const Vec2 cell = scene->m_mainPlayer->getMapGrid();
  x = static_cast<int>(cell.x);
  y = static_cast<int>(cell.y);
  map = scene->m_mapFileName;
  return true;
}

bool ZELGuiAutoAttack::invert(bool& option) {
  option = !option;
  return true;
}

bool ZELGuiAutoAttack::invertPickup(bool& option) {
  invert(option);
  publishPickupOptions();
  return true;
}

bool ZELGuiAutoAttack::OnBegin_AttRange() {
  invert(auto_begin_range);
  // Switching on moves the center to the player's cell, whatever was stored before. A radius other
  // than 0 is kept, and switching off changes neither.
  if (auto_begin_range) centerAreaHere();
  if (auto_begin_range && auto_range_r == 0) auto_range_r = kDefaultRadius;
  return true;
}

// ---- Starting and stopping

bool ZELGuiAutoAttack::OnBegin_State() {
  invert(m_playing);
  // Fighting needs both marks. m_attacking survives while play is off, so switching play on again
  // also resumes the fight.
  OnOffAutoAttack(m_playing && m_attacking, m_playing ? kPlayStarted : kPlayStopped);
  return true;
}

bool ZELGuiAutoAttack::OnBegin_Attack() {
  invert(m_attacking);
  if (m_playing) {
    OnOffAutoAttack(m_attacking, kAttackStopped);
  } else {
    // While play is off just the mark changes; nothing fights and no line is posted.
    setFighting(false);
  }
  app().events.emit(kEventStateChanged);
  return true;
}

void ZELGuiAutoAttack::pauseFighting() {
  if (!m_playing || !m_attacking) return;
  // Read first, because OnBegin_Attack ends in setFighting(false), which sets it to 0 and also
  // clears m_pausedSkill.
  const uint32_t skill = m_autoTrainSkill;
  OnBegin_Attack();
  m_pausedSkill = skill;
}

void ZELGuiAutoAttack::fightOn() {
  // The optional tells a pause with skill 0 from no pause at all. OnBegin_Attack inverts the mark,
  // so it may run only after a pause.
  if (!m_pausedSkill) return;
  const uint32_t skill = *m_pausedSkill;
  OnBegin_Attack();
  m_autoTrainSkill = skill;
}

bool ZELGuiAutoAttack::OnOffAutoAttackSummon() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return false;
  // Goes by what the player is doing, not by the marks, and then sets both marks to match.
  const bool start = !player->isAutoTraining();
  OnOffAutoAttack(start, kAllStopped);
  OnBegin(start);
  return true;
}

void ZELGuiAutoAttack::OnBegin(bool on) {
  m_playing = m_attacking = on;
  app().events.emit(kEventStateChanged);
}

void ZELGuiAutoAttack::OnOffAutoAttack(bool on, uint16_t kind) {
  setFighting(on);
  if (on) {
    postLine(kStartedLine);
  } else if (kind < std::size(kStopLines)) {
    postLine(kStopLines[kind]);
  }
}
