// The older game's nights.
#include "sandbox/hours/Nights.h"

std::vector<NightRow> olderNights(bool /*isPlain*/) { return {}; }
