// Fights between players of the older game: the mode that everybody chooses, and declared enmities.
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderLook.h"

namespace realm {
namespace {

enum EnmityState : uint8_t { kNone, kCountDown, kFighting };
constexpr auto kCountDownTime = std::chrono::seconds(11);  // 200 ticks of the client
constexpr auto kFightTime = std::chrono::minutes(5);
constexpr uint16_t kTargetIsFighting = 23, kTargetIsPeaceful = 20;

constexpr Unsaved<uint32_t> kEnemy;  // 0: none

void setMode(OlderPlayer& player, const SetPkMode& request) {
  player.sheet.pkMode = std::min<uint8_t>(request.value, 3);
  player.send(PkModeChanged{.value = player.sheet.pkMode});
  sendState(player);
}

void tellEnmity(OlderPlayer& player, uint8_t state, const OlderPlayer& other) {
  player.send(EnmityChanged{.state = state, .npc = static_cast<int32_t>(other.id)}, other.name);
}

void end(OlderPlayer& player) {
  const uint32_t enemy = std::exchange(kEnemy.of(player), 0);
  if (!enemy) return;
  player.send(EnmityChanged{.state = kNone});
  if (OlderPlayer* const other = player.world.findPlayer(enemy); other && kEnemy.of(*other) == player.id)
    end(*other);
}

void declare(OlderPlayer& player, const DeclareEnmity& request) {
  OlderPlayer* const other = player.world.findPlayer(static_cast<uint32_t>(request.value));
  if (!other || other == &player || kEnemy.of(player)) return;
  if (isPeaceful(player.place) || isPeaceful(other->place))
    return player.send(ServerText{.number = kTargetIsPeaceful});
  if (kEnemy.of(*other)) return player.send(ServerText{.number = kTargetIsFighting});
  kEnemy.of(player) = other->id;
  kEnemy.of(*other) = player.id;
  tellEnmity(player, kCountDown, *other);
  tellEnmity(*other, kCountDown, player);
  player.after(kCountDownTime, [enemy = other->id](OlderPlayer& begins) {
    OlderPlayer* const opponent = begins.world.findPlayer(enemy);
    if (!opponent || kEnemy.of(begins) != enemy) return;
    tellEnmity(begins, kFighting, *opponent);
    tellEnmity(*opponent, kFighting, begins);
    begins.after(kFightTime, end);
  });
}

const Service kPk{
    on<SetPkMode>(Stage::OlderPlaying, "older-pk-mode", setMode),
    on<DeclareEnmity>(Stage::OlderPlaying, "older-enmity", declare),
    when(events::older::entered,
         [](OlderPlayer& player) { player.send(PkModeChanged{.value = player.sheet.pkMode}); }),
    when(events::older::leaving, end),
};

}  // namespace
}  // namespace realm
