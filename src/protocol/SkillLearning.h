#pragma once
#include "protocol/ValueMessage.h"

// Learns the skill with this id, or raises it by one level. The answer is `stAddUserSkillPropertyUserCmd`.
using LearnSkillRequest = NumberMessage<Command::Property, 18>;
