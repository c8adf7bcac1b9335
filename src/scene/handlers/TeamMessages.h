#pragma once
#include "net/Message.h"

// Those messages of the chat's command that are about the team. False for all others.
bool ParseTeamMessage(const Message&);
