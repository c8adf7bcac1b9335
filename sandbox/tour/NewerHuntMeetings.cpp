// Others whom the player meets during automatic play: characters that the realm plays.
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "protocol/Combat.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Controls.h"
#include "sandbox/tour/NewerHunt.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

ZELEntity* figureOf(const std::string& name) {  // null: out of sight, or dead
  ZELEntity* const figure = gameScene().FindCharacterByName(name);
  return figure && !figure->isDeadOrDying() ? figure : nullptr;
}

int stepsTo(const ZELEntity& figure) { return stepsBetween(ownCell(), cellOfPoint(figure.position())); }

}  // namespace

bool NewerHunt::bringCompanion() {
  constexpr float kComes = 7;  // seconds
  constexpr int kNear = 3;
  const Vec2 cell = ownCell();
  m_player.tell(textf("place %s %s %.0f %.0f", m_companion.c_str(), gameScene().m_mapFileName.c_str(),
                      cell.x + 2, cell.y));
  return m_player.holdsWithin(
      kComes, [&] { return figureOf(m_companion) && stepsTo(*figureOf(m_companion)) <= kNear; });
}

// Follows a friend who stands a few cells away, though he has just set out for another place. In town he
// may have to go around a house.
std::string NewerHunt::follow(const Below&) {
  constexpr float kSetsOut = 0.5f, kTurns = 7;  // seconds
  constexpr int kFar = 20, kAround = 3;         // cells
  const Vec2 cell = ownCell();
  if (!bringCompanion()) return "";
  gameScene().gotoGrid(static_cast<int>(cell.x) - kFar, static_cast<int>(cell.y), true);
  m_player.input.wait(kSetsOut);
  ZELEntity* const companion = figureOf(m_companion);
  if (!companion) return "";
  gameScene().startFollowEntity(companion);
  ZELGuiAutoAttack::getInstance()->pauseFighting();  // as the key does
  const int before = stepsTo(*companion);
  m_player.input.wait(kTurns);
  // On a slow line the friend's own way may arrive now. Then he is lost, and a line says so.
  // Beside a friend who stands, automatic play also walks to loot.
  const bool follows = gameScene().m_followTargetId != 0 && figureOf(m_companion) &&
                       !ZELGuiAutoAttack::getInstance()->auto_picup;
  const bool runsAway = follows && stepsTo(*figureOf(m_companion)) > before + kAround;
  gameScene().stopFollow();
  ZELGuiAutoAttack::getInstance()->fightOn();
  return runsAway ? "runs away from him" : "";
}

// He may bear it, or choose to strike back. If he falls, he revives where he lies.
std::string NewerHunt::beAttacked(const Below& below) {
  constexpr int kSeconds = 30;
  constexpr float kComes = 8, kStrikesBack = 10, kAnswer = 5;
  m_player.tell("place " + m_companion + " " + realm::kTown);  // the attack key takes whoever is nearest
  if (below(2) == 0) arrange("hp", std::to_string(mainPlayer().m_maxHp / 20));
  arrange("attack", std::to_string(kSeconds));
  const auto foe = [] { return figureOf(realm::kEnemyName); };
  const auto isOver = [&] { return mainPlayer().isDeadOrDying() || !foe(); };
  const auto isBeside = [&] { return foe() && stepsTo(*foe()) <= 1; };
  if (!m_player.holdsWithin(kComes, isBeside)) return "";
  std::string wrong;
  if (below(2) == 0 && mainPlayer().IsRideFightHorse()) {
    // Some servers let him strike back in each mode.
    const bool needsMode = m_player.tell("habit peace-blows") == "off";
    if (needsMode) {
      m_player.tap("PkMode");
      m_player.tap(ZELMainPlayer::getPkAttackModeName(static_cast<int>(PkAttackMode::All)));
      m_player.waitUntil("he may fight players",
                         [] { return mainPlayer().pkMode() == static_cast<int>(PkAttackMode::All); });
    } else {
      tapFigure(m_player, realm::kEnemyName);  // by itself, the key keeps to the mode
    }
    // One of them may have gone on, loot may have taken the tap, and he may have joined the other's team.
    const bool isThere = m_player.holdsWithin(kComes, isBeside) && !mainPlayer().isTeammate(*foe()) &&
                         (needsMode || gameScene().getSelectedTarget() == foe());
    const std::string said = words();  // in a town, he is told that he can't
    m_player.tap("AttackBtn");
    if (isThere && !m_player.holdsWithin(kStrikesBack, [&] {
          return isOver() || foe()->m_hp < foe()->m_maxHp || (needsMode && words() != said);
        }))
      wrong = "doesn't strike back";
  }
  m_player.holdsWithin(kSeconds, isOver);
  if (mainPlayer().isDeadOrDying()) {
    m_player.tapWhenEnabled("Hồi sinh tại chỗ");
    if (!m_player.holdsWithin(kAnswer, [] { return !mainPlayer().isDeadOrDying(); }))
      wrong = "doesn't revive";
  }
  return wrong;
}

// He lets the other one wait for a while, and says yes or no.
std::string NewerHunt::beAsked(const Below& below) {
  constexpr float kComes = 5, kDeal = 5;  // seconds
  const struct {
    std::string command, yes, no;
  } kQuestions[] = {{"trade " + mainPlayer().m_name, "Chấp nhận", "Từ chối"},
                    {"invite-to-team " + m_companion + " " + mainPlayer().m_name, "Đồng ý", "Hủy"},
                    {"befriend " + m_companion + " " + mainPlayer().m_name, "Đồng ý", "Từ chối"}};
  const auto& question = kQuestions[below(std::size(kQuestions))];
  if (!bringCompanion()) return "";
  m_player.tell(question.command);
  if (!m_player.holdsWithin(kComes, [&] { return m_player.sees(question.no); })) return "";
  if (!goesOn()) return "stands still until he answers";
  m_player.input.wait(static_cast<float>(below(8)));
  const std::string& answer = below(2) == 0 ? question.yes : question.no;
  if (!m_player.sees(answer)) return "";  // the time for it is over
  m_player.tapWhenEnabled(answer);
  m_player.input.wait(kDeal);
  closeWindows(m_player);
  return "";
}

}  // namespace tour
