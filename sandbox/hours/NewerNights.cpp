// The newer game's nights.
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "sandbox/hours/Nights.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/RandomGames.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

class NewerNight : public Night {
 public:
  std::vector<std::string> commands() const override { return {"character player1 LạcHà veteran"}; }

  void begin(tour::Player& player) override {
    m_game = tour::newerGame(player, {{"player1"}, realm::kPartnerName});
    m_game->enter();
    tour::tellAbout(player, "place", std::string(realm::kEastField) + " 26 63");
    player.holdsWithin(8, [] { return tour::gameScene().m_mapFileName == realm::kEastField; });
    ZELGuiAutoAttack::getInstance()->OnOffAutoAttackSummon();
    m_experience = tour::mainPlayer().m_exp;
  }

  Hour endHour(tour::Player&, unsigned) override {
    const auto now = tour::mainPlayer().m_exp;
    Hour hour{.numbers = textf("%lld experience", static_cast<long long>(now - m_experience)), .failure = ""};
    if (now == m_experience) hour.failure = "no kill";
    m_experience = now;
    return hour;
  }

 private:
  std::unique_ptr<tour::RandomGame> m_game;
  decltype(ZELMainPlayer::m_exp) m_experience = 0;
};

}  // namespace

std::vector<NightRow> newerNights() {
  return {{"swordsman", "field", [] { return std::make_unique<NewerNight>(); }}};
}
