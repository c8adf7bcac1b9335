#pragma once
#include "sandbox/realm/older/OlderFigure.h"

namespace realm {

// One of the guide's four awards for time online; false: there is no such award.
bool giveOlderAward(OlderPlayer&, int award, int minutes);

}  // namespace realm
