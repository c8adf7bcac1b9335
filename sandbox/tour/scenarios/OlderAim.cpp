// A skill of the older game that is aimed by hand, with the small stick under its key.
#include "legacy/game/KgameWorld.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/figures/KNpc.h"
#include "world/figures/KNpcSet.h"
#include "world/map/KSubWorld.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

constexpr char kHero[] = "PhongVân", kKey[] = "skill-11";

void aim(Player& player) {
  player.tell("freeze on");
  const realm::OlderPlace place = realm::olderPlaceOf(realm::kOlderField, {29, 62});
  player.tell(textf("older-place %s %d %d %d", kHero, realm::kOlderField, place.x, place.y));
  player.waitUntil("the field is shown", [] { return SubWorld->m_SubWorldID == realm::kOlderField; });

  player.tap("vocong");
  player.tap("Liệt hỏa chưởng");
  player.tap("Chạm và nhả");
  player.see(kKey);
  player.picture("how the skill is aimed");
  player.tapAt({10, 300});  // closes the description
  player.tap("close");

  const auto id = static_cast<uint32_t>(
      std::stoul(player.tell(textf("older-spawn %s %d 250 0", kHero, realm::olderTemplate::kBoar))));
  player.waitUntil("the boar appears", [id] { return NpcSet->SearchID(id) > 0; });
  const KNpc& boar = Npc[NpcSet->SearchID(id)];
  const engine::Vec2 key = player.placeOf(kKey);
  player.input.press(key);
  player.input.drag(key + engine::Vec2{15, 0});
  player.input.drag(key + engine::Vec2{41, 0});
  player.input.wait(0.5f);
  player.picture("aiming by hand");
  player.input.lift();
  player.checkSoon("fire flies where it was aimed",
                   [&] { return boar.m_CurrentLife < boar.m_CurrentLifeMax; });
  player.picture("cast by hand");
}

const Scenario kAim{623, "older-aim", {older::inTown(aim)}};

}  // namespace
}  // namespace tour
