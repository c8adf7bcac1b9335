// Skills of the older game: one that is aimed by hand, with the small stick under its key, and a blessing in
// town.
#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Casts two skills through their keys and watches the effect on the figures: a blessing that
// depends on a setting of the realm, and a strike aimed by dragging. aim runs both, with the
// blessing first, while the character is still in town.
constexpr char kKey[] = "skill-11";

void bless(Player& player) {
  constexpr int kShield = 20;
  // The number at the end of the key's name, "skill-20", is this skill, so both must change
  // together.
  g_GameWorld->setaauxiliaryskillInfo(kShield, 0, 0, "", false);
  player.tap("skill-20");
  player.checkpoint("the server refuses a blessing in town", "nơi yên bình");
  player.tell("habit older-town-skills on");
  player.tap("skill-20");
  player.checkSoon("another server allows it",
                   [] { return ::Player[1].npc().GetSkillLeftTime(kShield) > 0; });
}

void aim(Player& player) {
  bless(player);
  player.tell("freeze on");
  older::goToField(player);
  player.tap("vocong");
  player.tap("Liệt hỏa chưởng");
  player.tap("Chạm và nhả");
  player.see(kKey);
  player.picture("how the skill is aimed");
  player.tapAt({10, 300});  // closes the description
  player.tap("close");

  // The boar stands 250 to the right, and the drag below goes to the right, too. Aimed elsewhere,
  // the fire would miss it.
  const uint32_t id = older::spawnBoar(player, 250, 0);
  const KNpc& boar = Npc[NpcSet->SearchID(id)];
  const engine::Vec2 key = player.placeOf(kKey);
  player.input.press(key);
  player.input.drag(key + engine::Vec2{15, 0});
  player.input.drag(key + engine::Vec2{41, 0});
  player.input.wait(0.5f);
  player.picture("aiming by hand");
  // Lifting the finger is what casts the skill.
  player.input.lift();
  player.checkSoon("fire flies where it was aimed",
                   [&] { return boar.m_CurrentLife < boar.m_CurrentLifeMax; });
  player.picture("cast by hand");
}

const Scenario kAim{623, "older-aim", {older::inTown(aim)}};

}  // namespace
}  // namespace tour
