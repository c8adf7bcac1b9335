// After entering, the client knows what the realm knows; and the comparison notices if it doesn't.
#include "older/world/player/KPlayer.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/OlderSteps.h"
#include "sandbox/tour/Steps.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

template <class Number>
void compare(Player& player, Number& knownExperience) {
  checkAgreement(player);
  ++knownExperience;
  const std::vector<std::string> all = Comparison(player).differences();
  player.check("a wrong experience is noticed", all.size() == 1 && all[0].starts_with("experience: "));
}

const Scenario kAgreement{
    940, "agreement", {inGame([](Player& player) { compare(player, mainPlayer().m_exp); })}};
const Scenario kOlderAgreement{
    941, "older-agreement", {older::inTown([](Player& player) { compare(player, ::Player[1].m_nExp); })}};

}  // namespace
}  // namespace tour
