// What the player does by hand during automatic play.
#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemShortcut.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "model/items/BagRules.h"
#include "model/items/ItemUtil.h"
#include "render/map/ZELMapLayer.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Controls.h"
#include "sandbox/tour/NewerHunt.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace tour {
namespace {

constexpr float kAnswer = 10;  // seconds; a line may pause

bool lives() { return !mainPlayer().isDeadOrDying(); }

// The monster that he has been told or has chosen to fight; null: none.
const ZELNpc* enemy() {
  // Looked up by id at every call, since the monster may be gone after a wait and a kept pointer
  // would dangle.
  const ZELNpc* const target = gameScene().FindNpcByID(mainPlayer().m_attackTargetId);
  return target && !target->m_dead ? target : nullptr;
}

// He fights in place, and may not reach it from there.
bool staysAwayFrom(const ZELNpc& monster) {
  return ZELGuiAutoAttack::getInstance()->auto_begin_origin &&
         stepsBetween(ownCell(), cellOfPoint(monster.position())) > 1;
}

// False: something else lies there, or it is off the screen.
bool tapAlone(Player& player, const ZELEntity& figure) {
  // The middle of the box is in the entity layer's coordinates, as are the boxes it is compared
  // with; the tap and the screen test need the converted point. A box at x 100 with width 40 gives
  // 120 before the conversion.
  const Rect box = figure.getTouchBoundingBox();
  const Vec2 middle{box.x + box.width / 2, box.y + box.height / 2};
  const Vec2 point = gameScene().m_entityLayer->toWorld(middle);
  const Size screen = app().screen.visibleSize();
  // Whatever else has its touch box over the middle might take the tap instead. The own figure is
  // left out, so his standing on the spot doesn't forbid it.
  const bool isAlone = std::ranges::none_of(gameScene().m_entities, [&](const auto& entry) {
    return entry.second != &figure && entry.second != &mainPlayer() &&
           entry.second->getTouchBoundingBox().contains(middle);
  });
  if (!isAlone || !Rect{0, 0, screen.width, screen.height}.contains(point)) return false;
  player.tapAt(point);
  // Only a tap that the scene itself took can have reached a figure; a widget lying above would be
  // the last taker instead.
  if (app().touches.lastTaker() == &gameScene()) return true;
  closeWindows(player);  // it may have opened a menu
  return false;
}

// Copies, nearest to his present cell first, so that leaveMap can keep one while the scene goes
// over to another map.
std::vector<ZELGameScene::ExitInfo> exitsByDistance() {
  std::vector<ZELGameScene::ExitInfo> exits;
  for (const auto& [id, exit] : gameScene().m_exits) exits.push_back(exit);
  std::ranges::sort(exits, {}, [](const ZELGameScene::ExitInfo& exit) {
    return stepsBetween(ownCell(), {static_cast<float>(exit.x), static_cast<float>(exit.y)});
  });
  return exits;
}

}  // namespace

void NewerHunt::arrange(const std::string& command, const std::string& arguments) {
  tellAbout(m_player, command, arguments);
  // Right after the command the old map may still be shown, and without this pause the wait below
  // could end before a change of map has even begun.
  m_player.input.wait(0.2f);
  m_player.waitUntil("the map is shown",
                     [] { return ZELGameScene::getInstance() && gameScene().isMapShown(); });
}

// On his way to a monster, since many fall at the first blow. It stays his enemy, and the blow is the one
// that was asked for.
std::string NewerHunt::pressAttack(const Below& below) {
  constexpr float kFight = 20, kEffect = 8, kEarlier = 1.5f;  // seconds
  const size_t slot = below(ZELMainPlayer::kHotkeySkills);    // 0: the attack key
  // Slot 3 stands for the key SkillBtn3 and the skill at index 2, because slot 0 is taken by the
  // attack key and has no skill number.
  const std::string key = slot == 0 ? "AttackBtn" : textf("SkillBtn%zu", slot);
  const uint32_t skill = slot == 0 ? 0 : mainPlayer().m_hotkeySkillIds[slot - 1];
  // The press has to come while he is still walking to the selected target and the skill is ready,
  // or its effect couldn't be told from a blow already under way.
  const auto isReady = [&] {
    return enemy() && gameScene().getSelectedTarget() == enemy() && mainPlayer().m_walking &&
           (skill == 0 || mainPlayer().skillCooldownLeftMs(skill) == 0);
  };
  // An empty key has skill 0, just as the attack key has, hence the look at the slot. If no such
  // moment comes in time, that is no failure.
  if ((slot > 0 && skill == 0) || !m_player.holdsWithin(kFight, isReady)) return "";
  // The id and the words are kept from before the press: the figure may vanish, and a new line
  // later explains why nothing was cast.
  const uint32_t fought = enemy()->m_tempId;
  const std::string said = words();
  m_player.tap(key);
  const float pressed = m_player.seconds();
  std::string wrong;
  // The attack key has no cooldown to watch, so it counts as cast from the start; for a skill, a
  // running cooldown is the sign.
  bool isCast = skill == 0, hasFallen = false;
  // Returning true ends the watch, and with `wrong` still empty it is an excuse. The death is
  // noted before the targets are compared, since choosing another monster after a kill is right.
  m_player.holdsWithin(kEffect, [&] {
    isCast |= mainPlayer().skillCooldownLeftMs(skill) > 0;
    const ZELNpc* const former = gameScene().FindNpcByID(fought);
    if (!former || !lives() || gameScene().isPlayerSteering()) return true;  // back to his area comes first
    if (mainPlayer().hasGivenUp(*former)) return true;                       // before the press mattered
    if (staysAwayFrom(*former)) return true;  // the new skill may not reach as far
    const ZELEntity* const target = gameScene().FindCharacterByID(mainPlayer().m_attackTargetId);
    if (target && target->m_isCharacter) return true;  // the keys prefer a hostile player
    hasFallen = former->m_dead;
    if (!hasFallen && enemy() && enemy()->m_tempId != fought) wrong = "leaves his monster";
    return hasFallen || !wrong.empty();
  });
  // A monster that falls 1.2 s after the press is still put down to an earlier blow; from 1.5 s
  // on, the skill should have had its part in it.
  const bool isEarlier = m_player.seconds() - pressed < kEarlier;  // the blow came before the press
  if (hasFallen && !isEarlier && !isCast && words() == said) wrong = textf("kills without skill %u", skill);
  return wrong;
}

std::string NewerHunt::drink(const Below&) {
  constexpr int kSlot = 0;
  const uint32_t potion = ZELItemShortcut::getSlot(kSlot);
  if (potion == 0 || ZELItemShortcut::countInBag(potion) == 0) return "";
  if (!m_player.sees("ItemShortcut1")) m_player.tap("ShowHideGroup");
  const int half = static_cast<int>(mainPlayer().m_maxHp) / 2;
  const auto life = [] { return static_cast<int>(mainPlayer().m_hp); };
  arrange("hp", std::to_string(half));
  const bool isHurt = m_player.holdsWithin(kAnswer, [&] { return life() <= half; });
  if (!isHurt || !lives()) return "";  // automatic play was faster
  const int before = life();
  m_player.tap("ItemShortcut1");
  // His death also ends the wait without a complaint, since the potion can't be judged then.
  const bool isDrunk = m_player.holdsWithin(kAnswer, [&] { return !lives() || life() > before; });
  m_player.tap("ShowHideGroup");
  return isDrunk ? "" : "has no effect";
}

std::string NewerHunt::throwAway(const Below& below) {
  std::vector<const _Object*> things;
  for (const auto& [id, item] : mainPlayer().items())
    if (item.location.isInMainBag() && !item.locked) things.push_back(&item);
  if (things.empty()) return "";
  // A copy, because the item itself may be gone by the time its base id and name are needed below.
  // The tap goes by name, so success is a lower count of that base id, not the loss of this very
  // piece.
  const _Object thing = *things[below(things.size())];  // or another one of that name
  const uint32_t before = countInBags(ownedItems(), thing.baseId);
  if (!m_player.sees("arrange")) gameScene().openInventory();
  m_player.see("arrange");
  m_player.tap(thing.name.text());
  m_player.tap("Vứt bỏ");
  m_player.tap("Vứt bỏ");
  const bool isThrown =
      m_player.holdsWithin(kAnswer, [&] { return countInBags(ownedItems(), thing.baseId) < before; });
  gameScene().openInventory();  // closes it
  return isThrown ? "" : "still has " + std::string(thing.name.text());
}

std::string NewerHunt::pickUp(const Below&) {
  constexpr float kWay = 8;  // seconds
  constexpr uint32_t kThing = realm::item::JadeRing;
  if (!firstFreeCell(mainPlayer().items(), 0)) return "";
  const auto owned = [] { return countInBags(ownedItems(), kThing); };
  const uint32_t before = owned();
  const std::string said = words();
  arrange("loot", std::to_string(kThing));
  m_player.input.wait(1);  // until it has fallen
  // Comparing the number of requests tells a tap that missed the thing from a request that had no
  // result; only the latter is a failure.
  const int requests = m_player.count("pick-up");
  if (!tapAlone(m_player, nearestFigure(m_player, GetObjectBase(kThing)->name.text()))) return "";
  if (m_player.count("pick-up") == requests) return "";  // he has missed it
  const bool isTaken = m_player.holdsWithin(kWay, [&] { return !lives() || owned() > before; });
  return isTaken || words() != said ? "" : "leaves it on the ground";
}

std::string NewerHunt::ride(const Below& below) {
  // Two rounds, so that he ends as he began: a rider gets off and mounts again, a walker the other
  // way round. A refusal in words counts as an answer.
  for (int i = 0; i < 2; ++i) {
    const bool wasRiding = mainPlayer().m_riding;
    const std::string said = words();
    m_player.tap("LenNgua");
    if (!m_player.holdsWithin(
            kAnswer, [&] { return !lives() || mainPlayer().m_riding != wasRiding || words() != said; }))
      return wasRiding ? "can't get off" : "can't mount";
    m_player.input.wait(static_cast<float>(below(15)));
  }
  return "";
}

std::string NewerHunt::openWindow(const Below& below) {
  constexpr const char* kKeys[] = {"Bag", "Character", "Skills", "Settings", "Quests", "Mounts", "Friends"};
  const char* const key = kKeys[below(std::size(kKeys))];
  m_player.tap(key);
  // Has to be asked while the window is still open, since the point is whether it stops automatic
  // play.
  const bool isIdle = !goesOn();
  closeWindows(m_player);
  return isIdle ? std::string("stands still meanwhile: ") + key : "";
}

std::string NewerHunt::tapMonster(const Below& below) {
  constexpr float kTurns = 1, kFights = 10;  // seconds
  std::vector<const ZELNpc*> others;
  for (ZELEntity* const each : gameScene().collectAutoTargets(AutoTargetMode::MonstersOnly))
    if (each->m_tempId != mainPlayer().m_attackTargetId) others.push_back(dynamic_cast<ZELNpc*>(each));
  if (others.empty()) return "";
  const ZELNpc& chosen = *others[below(others.size())];
  const uint32_t id = chosen.m_tempId;
  const std::string said = words();
  if (!tapAlone(m_player, chosen)) return "";
  m_player.input.wait(kTurns);
  if (words() != said) return "";  // he has been told why not
  std::string wrong;
  // Losing the monster, his life or automatic play ends the watch without a complaint, as does a
  // monster out of reach when he fights in place.
  m_player.holdsWithin(kFights, [&] {
    const ZELNpc* const victim = gameScene().FindNpcByID(id);
    if (!victim || victim->m_dead || !lives() || !mainPlayer().isAutoTraining()) return true;
    if (staysAwayFrom(*victim)) return true;
    if (mainPlayer().m_attackTargetId != id)
      wrong = textf("turns from it to %u, with %d of %d life left", mainPlayer().m_attackTargetId,
                    static_cast<int>(victim->m_hp), static_cast<int>(victim->m_maxHp));
    return !wrong.empty();
  });
  return wrong;
}

std::string NewerHunt::walkAway(const Below& below) {
  constexpr float kWay = 10;  // seconds
  constexpr int kCells = 5;
  // below(11) gives 0 to 10, so an offset lies between -5 and 5; a 3 becomes -2.
  const auto offset = [&] { return static_cast<float>(below(2 * kCells + 1)) - kCells; };
  const Vec2 goal = ownCell() + Vec2{offset(), offset()};
  if (gameScene().m_mapLayer->isMoveObstacle(static_cast<int>(goal.x), static_cast<int>(goal.y))) return "";
  tapCell(m_player, static_cast<int>(goal.x), static_cast<int>(goal.y));
  if (!gameScene().isGoingTo(static_cast<int>(goal.x), static_cast<int>(goal.y))) return "";  // met somebody
  const std::string map = gameScene().m_mapFileName;  // the way may lead over an exit
  // One step beside the goal is near enough. A death or another map ends the wait too, as the goal
  // then means nothing.
  const bool isThere = m_player.holdsWithin(kWay, [&] {
    return !lives() || stepsBetween(ownCell(), goal) <= 1 || gameScene().m_mapFileName != map;
  });
  return isThere ? "" : textf("doesn't get to %.0f, %.0f", goal.x, goal.y);
}

// And comes back by the same way.
std::string NewerHunt::leaveMap(const Below& below) {
  constexpr float kWay = 90, kStay = 5;  // seconds
  const std::string field = gameScene().m_mapFileName;
  std::vector<ZELGameScene::ExitInfo> exits = exitsByDistance();
  ZELGameScene::ExitInfo exit = exits.at(below(exits.size()));
  // The first round takes the exit chosen by chance, the second the one nearest to where he has
  // arrived, which should be the way back. If he dies on the way, nothing is reported.
  for (int i = 0; i < 2; ++i) {
    const std::string map = gameScene().m_mapFileName;
    gameScene().gotoGrid(exit.x, exit.y, true);
    if (!m_player.holdsWithin(kWay, [&] { return !lives() || gameScene().m_mapFileName != map; }))
      return "doesn't get to " + exit.name;
    if (!lives()) return "";
    m_player.waitUntil("the map is shown", [] { return gameScene().isMapShown(); });
    exit = exitsByDistance().at(0);
    m_player.input.wait(kStay);
  }
  return gameScene().m_mapFileName == field ? "" : "comes back to " + gameScene().m_mapFileName;
}

std::string NewerHunt::talk(const Below& below) {
  constexpr float kWay = 10;  // seconds
  constexpr uint32_t kFirst = realm::npc::Guard, kLast = realm::npc::Herbalist;
  // The + 1 makes kLast possible too. An id that isn't among the map's NPCs is passed over quietly
  // below.
  const auto id = static_cast<uint32_t>(kFirst + below(kLast - kFirst + 1));
  arrange("near", std::to_string(id));
  m_player.input.wait(1);  // for the camera
  const auto& all = gameScene().m_functionNpcs;
  const auto npc = std::ranges::find(all, id, &ZELGameScene::MapFunctionNpc::id);
  if (npc == all.end()) return "";
  const std::string name = npc->name;
  const bool isRunning = !mainPlayer().isStandingStill();  // the view may move on before the tap arrives
  if (!tapAlone(m_player, nearestFigure(m_player, name))) return "";
  const auto isTalking = [] {
    const auto* const window = ZELGameGuiManager::getInstance()->window<ZELGuiNpcDialog>();
    return window && window->parent() && window->isVisible();
  };
  const bool hasAnswer = m_player.holdsWithin(kWay, [&] { return !lives() || isTalking(); });
  m_player.input.wait(static_cast<float>(below(20)));
  closeWindows(m_player);
  return hasAnswer || isRunning ? "" : "gets no answer from " + name;
}

}  // namespace tour
