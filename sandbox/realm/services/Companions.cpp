// The horse, the pet and the bodyguard.
#include "sandbox/realm/world/Horses.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/States.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Keeps a player's horse, pet and bodyguard and reports them to the client. The horse is the
// number in character.mount, where 0 means none, while the other two are records in kCompanions,
// found by kind. Requests change this state and then send the fresh record. Riding can begin or
// end elsewhere, so watchRiding compares it with the last known state every second. Entering sends
// whatever the player has.
constexpr uint32_t kHorsePrice = 500;

constexpr Saved<std::map<int, t_PetData>> kCompanions{"companions"};  // by kind
constexpr Unsaved<bool> kWasRiding;

// ---- The horse

void sendHorse(Player& player) {
  // A player for whom horseOf finds nothing gets no message at all.
  if (const auto horse = horseOf(player))
    player.send(HorseDataMessage{.kind = CompanionKind::Horse, .data = *horse});
}

void callHorse(Player& player, bool follows) {
  if (player.hasState(State::Riding)) return void(refuse(player, "Bạn đang cưỡi ngựa."));
  // A follower of 0 takes the present one away. For a player without a horse, mount is 0 as well,
  // so calling does the same as putting away.
  setFollower(player, CompanionKind::Horse, follows ? player.character.mount : 0);
  sendHorse(player);
}

// Follower, mount and riding state are cleared together, since otherwise the player could go on
// riding a horse that it no longer owns.
void releaseHorse(Player& player, const ReleaseHorseRequest&) {
  setFollower(player, CompanionKind::Horse, 0);
  player.character.mount = 0;
  setRiding(player, false);
  characterChanged(player);
  player.send(CompanionRemoved{.kind = CompanionKind::Horse});
}

// The horse's record says whether it is ridden, and a ridden horse doesn't follow.
void watchRiding(Player& player) {
  const bool riding = player.hasState(State::Riding);
  // The exchange stores the new state and returns the old one, so each change is handled once and
  // a second without a change sends nothing.
  if (std::exchange(kWasRiding.of(player), riding) == riding) return;
  if (riding) setFollower(player, CompanionKind::Horse, 0);
  sendHorse(player);
}

void buyHorse(Player& player) {
  if (player.character.level < kRidingLevel)
    return void(refuse(player, "Phải đạt cấp " + std::to_string(kRidingLevel) + " mới cưỡi được ngựa."));
  // The payment comes last, so that an owner of a horse isn't charged for a second one.
  if (player.character.mount != 0 || !pay(player, kHorsePrice)) return;
  player.character.mount = npc::Horse;
  characterChanged(player);
  sendHorse(player);
  systemLine(player, "Bạn đã mua một con Ngựa hồng.");
}

// ---- Pet and bodyguard

t_PetData makeCompanion(uint32_t npcId, std::string_view name, uint8_t level) {
  // Level 40 gets 40 * 40 = 1600 as maxHp. Even level 255 with the largest factor gives 10200,
  // which fits into 16 bits.
  const auto times = [level](int factor) { return static_cast<uint16_t>(level * factor); };
  return {.npcId = npcId,
          .name = fixedText<32>(name),
          .level = level,
          .hp = times(38),
          .maxHp = times(40),
          .strength = times(3),
          .intelligence = times(1),
          .agility = times(4),
          .spirit = times(2),
          .constitution = times(3),
          .exp = times(12),
          .nextLevelExp = times(20),
          .attackMin = times(5),
          .attackMax = times(7),
          .magicAttackMin = times(2),
          .magicAttackMax = times(3),
          .defence = times(4),
          .magicDefence = times(3),
          .critical = 5,
          .maxHpBonus = 120,
          .attackMinBonus = 5,
          .attackMaxBonus = 7,
          .defenceBonus = 12};
}

void giveCompanions(Player& player, Preset preset) {
  // Other new characters keep an empty map, for which sendCompanion stays silent.
  if (!isExperienced(preset)) return;
  kCompanions.of(player) = {{CompanionKind::Pet, makeCompanion(npc::TameWolf, "Sói xám", 24)},
                            {CompanionKind::Bodyguard, makeCompanion(npc::Bodyguard, "Thiết Hổ", 40)}};
}

void sendCompanion(Player& player, int kind) {
  if (kind == CompanionKind::Horse) return sendHorse(player);
  // The kind may come straight from a request. Looking it up with find leaves the map as it is,
  // where operator[] would add an empty companion.
  const auto found = kCompanions.of(player).find(kind);
  if (found != kCompanions.of(player).end()) player.send(PetDataMessage{.kind = kind, .data = found->second});
}

void sendAll(Player& player) {
  for (const int kind : {CompanionKind::Horse, CompanionKind::Pet, CompanionKind::Bodyguard})
    sendCompanion(player, kind);
}

void renameCompanion(Player& player, const RenameCompanionRequest& request) {
  // The horse has no entry in this map, so a request to rename it ends here, like one with an
  // unknown kind or an empty name.
  const auto found = kCompanions.of(player).find(+request.kind);
  if (found == kCompanions.of(player).end() || request.name.view().empty()) return;
  found->second.name.set(request.name.view());
  sendCompanion(player, request.kind);
}

const Service kCompanionService{
    on<CompanionDataRequest>(
        "companion-data",
        [](Player& player, const CompanionDataRequest& request) { sendCompanion(player, request.value); }),
    on<HorseFollowRequest>("horse-follow",
                           [](Player& player, const HorseFollowRequest&) { callHorse(player, true); }),
    on<HorsePutAwayRequest>("horse-put-away",
                            [](Player& player, const HorsePutAwayRequest&) { callHorse(player, false); }),
    on<ReleaseHorseRequest>("horse-release", releaseHorse),
    on<RenameCompanionRequest>("companion-rename", renameCompanion),
    when(events::created, giveCompanions),
    when(events::entered, sendAll),
    when(events::everySecond, watchRiding),
    onTalk(npc::Groom,
           [](Dialog& dialog) {
             // The offer is hidden from owners, but buyHorse tests the mount again, because it can
             // change while the dialog is open.
             if (dialog.player.character.mount == 0)
               dialog.action("Mua ngựa đi đường, giá 5 lượng", buyHorse);
           }),
};

}  // namespace
}  // namespace realm
