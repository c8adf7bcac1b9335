// Recovering, and coming back after a death.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderPlaces.h"

namespace realm {
namespace {

// Restores life, mana and stamina a little each second and brings the dead back. A player's own
// request revives him where he lies and then takes him to the starting place, while the command
// leaves him there. Further commands kill, move and locate a player.
constexpr int kSharePerSecond = 50;                 // that part of the maximum
constexpr int kBeginners = 20, kBeginnersMana = 8;  // below that level; enough for their first skills
constexpr uint32_t kOthersKeepIt = 2;

void reviveHere(OlderPlayer& player) {
  player.sheet.mana = player.sheet.maxMana;
  heal(player, player.maxLife, 0);
  player.world.sendToSelfAndOnlookers(player, FigureRevives{.npc = player.id, .kind = kOthersKeepIt});
  sendState(player);
}

// The living are turned away, or the request would serve as free healing and a free journey.
void revive(OlderPlayer& player, const Revive&) {
  if (player.isAlive()) return;
  reviveHere(player);
  bringTo(player, kOlderStart);
}

void recover(OlderPlayer& player) {
  if (!player.isAlive() || player.world.base.isFrozen) return;
  constexpr int kSlow = 10;
  // Sitting lowers the divisor from 50 to 12, as the division drops the remainder, so the share is
  // about four times as large.
  const int share = player.doing == OlderFigure::Sits ? kSharePerSecond / 4 : kSharePerSecond;
  const auto grow = [share](int& value, int most, int more = 0) {
    // The fixed 1 keeps small maxima growing, as 30 / 50 is 0. With a maximum of 500 a player
    // gains 11 standing and 42 sitting, never beyond the maximum.
    value = std::min(most, value + 1 + more + most / share);
  };
  OlderSheet& sheet = player.sheet;
  grow(sheet.stamina, sheet.maxStamina);
  // Stamina has grown already, so this habit slows only life and mana: they go on when the draw
  // gives 1.
  if (player.world.base.habits.olderSlowRest && player.world.random(1, kSlow) > 1) return;
  grow(player.life, player.maxLife);
  grow(sheet.mana, sheet.maxMana, player.level < kBeginners ? kBeginnersMana : 0);
}

const Service kRevival{
    on<Revive>(Stage::OlderPlaying, "older-revive", revive),
    when(events::older::everySecond, recover, -1),
    command("older-kill",
            [](Arguments& words) {  // in a field: the client knows no death in town, so he couldn't revive
              OlderPlayer& player = words.olderPlayer();
              // The whole life is taken as the wound, with nobody named as the cause.
              if (!isPeaceful(player.place)) wound(player, player.life, nullptr);
            }),
    command("older-revive", [](Arguments& words) { reviveHere(words.olderPlayer()); }),
    command("older-place",
            [](Arguments& words) {
              OlderPlayer& player = words.olderPlayer();
              // The numbers are read in separate steps because each call takes the next word: map,
              // x, then y.
              OlderPlace place{words.number(), 0, 0};
              place.x = words.number();
              place.y = words.number();
              player.world.teleport(player, nearestWalkable(player.world.base, place));
            }),
    command("older-where",
            [](Arguments& words) {
              const OlderPlace& place = words.olderPlayer().place;
              // The same order as older-place reads them, so an answer can be used to return
              // there.
              words.answer = textf("%d %d %d", place.map, place.x, place.y);
            }),
};

}  // namespace
}  // namespace realm
