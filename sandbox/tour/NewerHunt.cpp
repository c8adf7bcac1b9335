/*
 * Sets up the newer client's automatic play at random, disturbs it with random acts and judges
 * whether it carries on. After begin has switched it on, act performs one act from a table and
 * then asks goesOn, which watches the player until something shows progress or hasWork finds that
 * none can be expected. An empty text means that nothing was wrong. The static methods at the end
 * put his state into text, for comparing and for reports.
 */
#include "sandbox/tour/NewerHunt.h"

#include <cstdio>

#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "protocol/Send.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Controls.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace tour {
namespace {

using Auto = ZELGuiAutoAttack;

// Options are changed through the window's own handlers, as a tap would do, and the flag is only
// read. Each row must pair a flag with the handler that inverts it.
constexpr struct {
  const char* name;
  bool Auto::* isOn;
  bool (Auto::*invert)();
} kSwitches[] = {{"in place", &Auto::auto_begin_origin, &Auto::OnBegin_AttOrigin},
                 {"area", &Auto::auto_begin_range, &Auto::OnBegin_AttRange},
                 {"skills", &Auto::auto_use_magic, &Auto::OnAutoUseMagic},
                 {"joins teams", &Auto::auto_in_team, &Auto::OnAutoInTeam},
                 {"heals the team", &Auto::auto_buff_team, &Auto::OnAuto_BuffTeam},
                 {"picks up", &Auto::auto_picup, &Auto::OnAutoPicUp},
                 {"life", &Auto::auto_prot_hp, &Auto::OnfProtection_HP},
                 {"mana", &Auto::auto_prot_mp, &Auto::OnfProtection_MP},
                 {"aid", &Auto::auto_ds_aid, &Auto::OnBegin_DS_Aid},
                 {"sits down", &Auto::auto_ds_resume, &Auto::OnAuto_DS_Resume}};

constexpr int kSight = 9;  // cells from the middle of the screen to its edge

Auto& autoPlay() { return *Auto::getInstance(); }

// Only the first target collected is looked at. Null if there is none or it isn't exactly one step
// away.
const ZELEntity* neighbor() {  // a monster that he can strike without a step
  const auto all = gameScene().collectAutoTargets(AutoTargetMode::MonstersOnly);
  return !all.empty() && stepsBetween(ownCell(), cellOfPoint(all[0]->position())) == 1 ? all[0] : nullptr;
}

}  // namespace

void NewerHunt::begin(const Below& below) {
  Auto& options = autoPlay();
  // Loaded only if that hasn't happened yet, so choices made earlier aren't replaced.
  if (!options.isLoaded()) options.LoadConfig();
  options.SetConfig_Skill();
  // An inversion starts from the present state, so a second hunt varies what the first has left.
  for (const auto& option : kSwitches)
    if (below(2) == 0) (options.*option.invert)();
  if (options.auto_begin_range) {
    options.centerAreaHere();
    // below(n) gives 0 to n - 1, so the radius is 3 to 22 cells, some smaller and some larger than
    // kSight. hasWork treats the two differently.
    options.auto_range_r = static_cast<int>(3 + below(20));
  }
  options.auto_need_hp = static_cast<int>(10 + below(90));
  options.auto_need_mp = static_cast<int>(10 + below(90));
  for (bool& filter : options.pickupFilters) filter = below(3) == 0;
  for (int skill = 0; skill < std::ssize(options.supportSkills()); ++skill)
    if (below(2) == 0) options.OnAddListSkill(skill);
  if (below(3) == 0) options.OnAuto_SetPosSit();
  options.OnSaveButtenCleck();
  // Asked for only while he isn't training yet, so a hunt that already runs is left alone.
  if (!mainPlayer().isAutoTraining()) options.OnOffAutoAttackSummon();
}

std::string NewerHunt::changeOptions(const Below& below) {
  (autoPlay().*kSwitches[below(std::size(kSwitches))].invert)();
  return "";
}

// ---- Acts meanwhile

std::string NewerHunt::act(const Below& below) {
  // Each act returns an empty text, or what went wrong, worded to follow "who" and the act's name.
  constexpr struct {
    const char* name;
    std::string (NewerHunt::*begin)(const Below&);
  } kActs[] = {{"changes an option", &NewerHunt::changeOptions},
               {"presses an attack key", &NewerHunt::pressAttack},
               {"drinks a potion", &NewerHunt::drink},
               {"throws something away", &NewerHunt::throwAway},
               {"picks something up", &NewerHunt::pickUp},
               {"rides", &NewerHunt::ride},
               {"opens a window", &NewerHunt::openWindow},
               {"taps a monster", &NewerHunt::tapMonster},
               {"walks away", &NewerHunt::walkAway},
               {"leaves the map", &NewerHunt::leaveMap},
               {"talks to a townsperson", &NewerHunt::talk},
               {"follows a friend", &NewerHunt::follow},
               {"is attacked", &NewerHunt::beAttacked},
               {"is asked something", &NewerHunt::beAsked}};
  const auto& chosen = kActs[below(std::size(kActs))];
  if (gameScene().m_mapFileName != realm::kEastField || mainPlayer().isDeadOrDying()) return "";
  if (!m_player.sees("ShowHideGroup")) closeWindows(m_player);  // which the act before has left open
  std::fprintf(stderr, "%.1f s:   %s\n", m_player.seconds(), chosen.name);
  // An act may replace the scene. The weak pointer is then null and, unlike a plain one, can still
  // be asked.
  const WeakPtr<ZELGameScene> scene = &gameScene();
  // For the act alone, waiting is cut to 5, so that one that can't be done fails soon. The catch
  // below makes sure that the usual patience is restored.
  const float usual = std::exchange(m_player.patience, 5.f);
  std::string wrong;
  try {
    wrong = (this->*chosen.begin)(below);
  } catch (const std::exception& problem) {  // it can't be done now, or the line is lost
    std::fprintf(stderr, "%.1f s:   %s\n", m_player.seconds(), problem.what());
  }
  m_player.patience = usual;
  if (!scene || scene->isLeaving() || !isConnected()) return "";  // the line was lost, and requests with it
  // Asked only if the act found nothing wrong itself, as this may watch for up to 40 seconds.
  if (wrong.empty() && !goesOn()) wrong = "automatic play doesn't go on";
  return wrong.empty() ? "" : std::string("who ") + chosen.name + ", " + wrong;
}

// Whether he fights, looks for a monster, or has been told why not.
bool NewerHunt::goesOn() const {
  // The starting values are taken first, and any change from them counts as going on. Without a
  // player there is nothing to judge, which passes too.
  constexpr float kLongest = 40;  // seconds
  if (!ZELGameScene::getInstance() || !gameScene().m_mainPlayer) return true;
  const std::string said = words();
  const Vec2 place = mainPlayer().position();
  const auto experience = mainPlayer().m_exp;
  int life = 0;  // of his target
  return m_player.holdsWithin(kLongest, [&] {
    const ZELGameScene* const scene = ZELGameScene::getInstance();
    if (!scene || !scene->isMapShown() || !scene->m_mainPlayer || mainPlayer().isDeadOrDying() || !hasWork())
      return true;
    // A target that is gone counts as life 0, so a killing blow shows as a loss. As life starts at
    // 0, the first look can't pass for a fight; 120 followed by 95 does.
    const ZELEntity* const target = scene->FindCharacterByID(mainPlayer().m_attackTargetId);
    const int left = target ? target->m_hp : 0;
    // Losses count only while he repeats his attack. Likewise, a changed position counts below
    // only if the player isn't steering, since those steps aren't automatic play's.
    const bool isFighting = mainPlayer().m_repeatAttack && left < std::exchange(life, left);
    return isFighting || words() != said || mainPlayer().m_exp != experience ||
           (!scene->isPlayerSteering() && mainPlayer().position() != place);
  });
}

// ---- What can be seen of it

bool NewerHunt::hasWork() {
  if (!mainPlayer().isAutoTraining() || gameScene().m_mapFileName == realm::kTown ||
      !mainPlayer().IsRideFightHorse())
    return false;
  // In a small area he sees whether one is there.
  const bool seesArea = autoPlay().auto_begin_range && autoPlay().auto_range_r <= kSight;
  // An area of radius 9 or less fits on the screen, so no targets means none to fight. With a
  // radius of 12, one may stand out of sight, and he is expected to look for it.
  if (seesArea && gameScene().collectAutoTargets(AutoTargetMode::MonstersOnly).empty()) return false;
  // If he must stay in place or is trading, only a monster right beside him gives him work.
  const bool mayWalk = !autoPlay().auto_begin_origin && !ZELGuiTrade::running();
  return mayWalk || neighbor();
}

// Experience, life, mana and the target's life in one text, so comparing two of them shows whether
// anything has happened.
std::string NewerHunt::deeds() {
  const ZELMainPlayer& player = mainPlayer();
  const ZELEntity* const target = gameScene().getSelectedTarget();
  return textf("%lld %d %d %d", static_cast<long long>(player.m_exp), static_cast<int>(player.m_hp),
               static_cast<int>(player.m_mp), target ? static_cast<int>(target->m_hp) : 0);
}

// Only lines without a sender count. Those about gains are left out, or goesOn would take them for
// an explanation why he doesn't fight.
std::string NewerHunt::words() {
  constexpr std::string_view kGains = "Nhận được";
  std::string text;
  const auto* const chat = ZELGameGuiManager::getInstance()->window<ZELGuiChat>();
  if (!chat) return text;
  for (const ChatMessage& line : chat->messages())
    if (line.senderName.empty() && !line.text.starts_with(kGains)) text += line.text;
  return text;
}

// One line for reports: where he is, which switches are on, and the state he is in.
std::string NewerHunt::situation() {
  const Vec2 cell = ownCell();
  std::string text = textf("on %s at %.0f,%.0f", gameScene().m_mapFileName.c_str(), cell.x, cell.y);
  for (const auto& option : kSwitches)
    if (autoPlay().*option.isOn) text += std::string(", ") + option.name;
  const ZELMainPlayer& player = mainPlayer();
  if (const ZELEntity* const other = neighbor()) text += ", beside " + other->m_name;
  return text + textf(", potions at %d/%d %%; life %d of %d, action %d, %s", autoPlay().auto_need_hp,
                      autoPlay().auto_need_mp, static_cast<int>(player.m_hp),
                      static_cast<int>(player.m_maxHp), static_cast<int>(player.m_action),
                      gameScene().getSelectedTarget() ? "a target" : "no target");
}

}  // namespace tour
