// The sample world as a newcomer meets it: a prepared account, the town with its people, and the way to a
// field.
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

// Signs in to prepared accounts three times and checks what each finds. The beginner looks around
// town, takes the exit to the field and is attacked there; the next login of the same account must
// begin in that field, so these two have to run in this order. The veteran comes last, as player
// 2. Signing in accepts either the server list or a server already chosen, and picks one only when
// the list is shown.
void enterAs(Player& player, const std::string& account) {
  player.waitUntil("the login is shown",
                   [&] { return player.sees(kServerList) || player.sees(kChosenServer); });
  if (player.sees(kServerList)) chooseServer(player);
  fillForm(player, account, "demo");
  player.tap("Đăng nhập");
  enterGame(player);
}

void beginner(Player& player) {
  enterAs(player, "beginner");
  nearestFigure(player, "Trưởng làng");
  nearestFigure(player, realm::kPartnerName);
  player.checkpoint("beginner in town", realm::kPartnerName);

  player.tell("place TiểuLong fenghuangcheng-main from-dongjiao");
  player.waitFor("map-loaded", 2);
  tapCell(player, 77, 55);
  player.checkSoon("the exit leads to the field",
                   [] { return gameScene().m_mapFileName == realm::kEastField; });
  nearestFigure(player, "Lợn rừng");

  // Must be read before the bandit is spawned, or the first blow could already be missing from it.
  const int fullHp = mainPlayer().m_hp;
  player.tell(textf("spawn TiểuLong %u -2 2", realm::npc::Bandit));
  player.checkSoon("a bandit attacks by itself", [&] { return mainPlayer().m_hp < fullHp; });
  player.tell("freeze on");
  player.picture("attacked in the field");
}

void beginnerAgain(Player& player) {
  enterAs(player, "beginner");
  player.check("the character is where it left", gameScene().m_mapFileName == realm::kEastField);
}

void veteran(Player& player) {
  enterAs(player, "veteran");
  player.checkSoon("the veteran has level and skills", [] {
    return mainPlayer().level() == 80 && mainPlayer().FindSkillByID(realm::skill::Thunder);
  });
  player.picture("veteran in town");
}

const Scenario kSampleWorld{
    41, "sample-world", {{.play = beginner}, {.play = beginnerAgain}, {.play = veteran, .player = 2}}};

}  // namespace
}  // namespace tour
