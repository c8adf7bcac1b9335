// Fighting in the older game: attacks, skills and states, skill points, loot, and automatic play.
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissleSet.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Takes one character through a fight on the field, from a plain attack to automatic play, and
// then starts the game again to see whether an option has lasted. Monsters and loot are made by
// commands to the realm, while the hits, pick-ups and casts come from taps as a player would make
// them; the results are read from the client's own figures, objects and missiles. Since a tap can
// come too early or miss, many steps repeat it within the condition they wait for. `attack` goes
// first because it brings the character to the field.
constexpr char kHero[] = "PhongVân";
constexpr int kFire = 11;

KNpc& own() { return ::Player[1].npc(); }

// Looks the slot up anew at each call, as a figure keeps its id but not necessarily its slot. An
// id that is no longer there leads to slot 0, so ask isAlive first when the figure may have died.
KNpc& figure(uint32_t id) { return Npc[NpcSet->SearchID(id)]; }

// A dead one counts as hurt: a single blow may kill it, and then there is no life left to compare.
bool isHurt(uint32_t id) {
  return !older::isAlive(id) || figure(id).m_CurrentLife < figure(id).m_CurrentLifeMax;
}

template <class Thing>
void tapThing(Player& player, const Thing& thing, float above) {
  int x = 0, y = 0;
  thing.GetMpsPos(&x, &y);
  player.tapAt(g_GameWorld->toWorld(screenPoint({x, y, 0}) + engine::Vec2{0, above}));
}

void attack(Player& player) {
  older::goToField(player);
  const uint32_t boar = older::spawnBoar(player, 90, 20);
  tapThing(player, figure(boar), 20);
  player.checkSoon("a tap chooses the boar", [&] { return own().m_TargetNpc == figure(boar).m_Index; });
  player.tap("attack");
  player.checkSoon("the boar is hurt", [&] { return isHurt(boar); });
  player.picture("attack");
  player.waitUntil("the boar dies", [&] {
    // Asked before the key is pressed, so that no press follows the boar's death and chooses
    // another target.
    if (!older::isAlive(boar)) return true;
    player.tap("attack");
    player.input.wait(0.3f);
    return !older::isAlive(boar);
  });
}

void collect(Player& player) {
  player.tell(textf("older-loot %s 250", kHero));
  player.waitUntil("it lies on the ground", [] { return ObjSet->GetNextIdx(0) > 0; });
  player.input.wait(1);
  player.picture("loot");
  // Taken before the tap, as is the money: the object leaves the ground when it is picked up.
  const int slot = ObjSet->GetNextIdx(0);
  const int money = ::Player[1].m_ItemList.GetMoneyAmount();
  const auto isPickedUp = [money] { return ::Player[1].m_ItemList.GetMoneyAmount() > money; };
  player.checkSoon("the money is in the bag", [&] {
    // The view moves while he still runs to the monster that the last press of the attack key has chosen.
    tapThing(player, Object_[slot], 4);
    // Leaves him time to walk there before the next tap. If the money hasn't come by then, the
    // outer check taps at the object's new place on the screen.
    return player.holdsWithin(3, isPickedUp);
  });

  // The realm's answers are compared as texts; that the number has changed is enough.
  const std::string owned = std::string("older-owned ") + kHero + " potion_life", before = player.tell(owned);
  player.tell(textf("older-loot %s 0 potion_life", kHero));
  player.input.wait(1);
  player.picture("a potion on the ground");
  player.checkSoon("the pick-up key takes it", [&] {
    player.tap("nhatnhanh");
    player.input.wait(0.3f);
    return player.tell(owned) != before;
  });
}

void comeBackToLoot(Player& player) {
  constexpr int kOutOfSight = 1100;  // map units
  // The command returns the object's id, by which the ring is known again even if it gets another
  // slot later.
  const int ring = std::stoi(player.tell(textf("older-loot %s 0 ring", kHero)));
  const auto isShown = [ring] { return ObjSet->FindID(ring) != 0; };
  player.checkSoon("a ring lies on the ground", isShown);
  int x = 0, y = 0;
  // Read before he leaves, so that go(x) brings him back to the very same spot.
  own().GetMpsPos(&x, &y);
  const auto go = [&](int toX) {
    player.tell(textf("older-place %s %d %d %d", kHero, realm::kOlderField, toX, y));
  };
  go(x + kOutOfSight);
  // The client has to have dropped the ring, otherwise finding it again below would prove nothing.
  player.waitUntil("it is out of sight", [&] { return !isShown(); });
  player.input.wait(0.5f);
  go(x);
  player.checkSoon("the ring still lies there", isShown);
}

void skills(Player& player) {
  player.tap("vocong");
  player.checkpoint("skills", "Liệt hỏa chưởng");
  player.tap("Liệt hỏa chưởng");
  player.checkpoint("a skill's description", "Quả cầu lửa");
  player.tap("extra");  // onto a skill key
  const int before = own().m_SkillList.GetLevel(kFire);
  player.tap("add point");
  player.checkSoon("a point makes it stronger",
                   [before] { return own().m_SkillList.GetLevel(kFire) > before; });
  player.picture("the next level");
  player.tapAt({10, 300});  // closes the description
  player.tap("close");

  // Made after the windows are closed, so that the tap reaches the boar and not a window above it.
  const uint32_t boar = older::spawnBoar(player, 150, 40);
  tapThing(player, figure(boar), 20);
  player.tap(textf("skill-%d", kFire));
  player.checkSoon("fire hurts the boar", [&] { return isHurt(boar); });
  player.picture("fire");
  // Far more than a boar has, so it won't disturb the steps that follow.
  player.tell(textf("older-wound %s %u 1000", kHero, boar));
}

// One skill to be shown: `name` is what is tapped in the list, `picture` and `effect` name the
// steps and the saved pictures, and `state` is what the target has to show. A skill for oneself,
// as the shield, leaves the last two at their defaults.
struct Shown {
  int skill;
  const char *name, *picture;
  int state = ShownState::kPlain;  // of whom it hits
  const char* effect = "";
};
constexpr Shown kAttacks[] = {{12, "Hàn băng tiễn", "five pieces of ice", ShownState::kFrozen, "frozen"},
                              {13, "Hỏa tường", "a wall of fire", ShownState::kBurning, "burning"},
                              {15, "Lôi đình vạn quân", "lightning", ShownState::kStunned, "stunned"}};
constexpr Shown kShield{20, "Kim chung tráo", "a state with its time"};

// Needs the open window of skills. The last tap closes the description, which would lie over the
// next name.
void putOnKey(Player& player, const Shown& shown) {
  player.tap(shown.name);
  player.tap("extra");
  player.tapAt({10, 300});
}

// A press during a stroke would wait for its end and cast the skill once more.
void castWhenFree(Player& player, int skill) {
  const bool isFree = own().m_Doing == Doing::kStand && !::Player[1].m_orders.hasAny();
  if (isFree && MissleSet->GetCount() == 0) player.tap(textf("skill-%d", skill));
}

void showSkills(Player& player) {
  player.tap("vocong");
  for (const Shown& shown : kAttacks) putOnKey(player, shown);
  putOnKey(player, kShield);
  player.tap("close");
  for (const Shown& shown : kAttacks) {
    uint32_t demon = 0;
    const auto attackDemon = [&] {  // another one if it has died before its state was seen
      // A new demon also has to be tapped, since the skill goes to the chosen target.
      if (!demon || !older::isAlive(demon)) {
        demon = older::spawnMonster(player, realm::olderTemplate::kBullDemon, 170, 30);
        tapThing(player, figure(demon), 20);
      }
      castWhenFree(player, shown.skill);
    };
    player.checkSoon(shown.picture, [&] {
      attackDemon();
      return MissleSet->GetCount() > 0;
    });
    player.picture(shown.picture);
    player.checkSoon(shown.effect, [&] {  // it may have ended while the picture was saved
      // Looked at before the next cast, so a state that is already there is accepted without
      // casting again.
      const bool isShown = figure(demon).m_ShownState == shown.state;
      if (!isShown) attackDemon();
      return isShown;
    });
    player.input.wait(0.5f);
    player.picture(shown.effect);
    // The check for the next skill is that a missile exists; one left from this skill would
    // satisfy it too early.
    player.waitUntil("it is over", [] { return MissleSet->GetCount() == 0; });
    if (older::isAlive(demon)) player.tell(textf("older-wound %s %u 1000", kHero, demon));
  }
  player.tap(textf("skill-%d", kShield.skill));
  // Seen on the own figure, as the shield hits nobody.
  player.checkSoon(kShield.picture, [] { return own().IsNpcStateExist(kShield.skill); });
  player.input.wait(1);
  player.picture(kShield.picture);
}

void automatic(Player& player) {
  player.tap("auto");
  player.checkpoint("automatic play", "Thiết lập hồi phục");
  player.tap("Chiến đấu");
  player.checkpoint("how it fights", "Thiết lập tự đánh");
  // Not just a setting for this fight: `remembers` looks for the same 640 after the restart.
  player.fill("RadiusEdit", "640");
  player.tap("Đóng lại");
  const uint32_t boar = older::spawnBoar(player, -200, 60);
  player.tap("autoplay");
  player.checkSoon("it kills the boar by itself", [&] { return !older::isAlive(boar); });
  player.picture("it fights by itself");
  // Tapped a second time to end the automatic play.
  player.tap("autoplay");
}

void fight(Player& player) {
  older::enterWorld(player, "veteran");
  // Keeps the monsters from striking back, so that he survives the long row of steps.
  player.tell("freeze on");
  attack(player);
  collect(player);
  comeBackToLoot(player);
  skills(player);
  showSkills(player);
  automatic(player);
}

void remembers(Player& player) {
  older::enterWorld(player, "veteran");
  player.tap("auto");
  player.tap("Chiến đấu");
  player.check("options last", autoOptions->number(Auto::RadiusEdit) == 640);
  player.checkpoint("after a restart", "640");
}

// The second run comes after the first and not beside it: it depends on the option that the first
// has left.
const Scenario kFight{
    640, "older-fight", {{.play = fight, .game = Game::Older}, {.play = remembers, .game = Game::Older}}};

}  // namespace
}  // namespace tour
