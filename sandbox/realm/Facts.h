#pragma once
// What a client should know of its own character, to compare it with what it does know.
#include <map>
#include <string>

#include "protocol/ItemRecord.h"
#include "protocol/MainData.h"
#include "sandbox/realm/Event.h"

namespace realm {

class OlderPlayer;
class Player;

using Facts = std::map<std::string, std::string>;  // such as "money" and "250"

std::string toLine(const Facts&);  // for the answer to a command
Facts readFacts(const std::string& line);

// For both sides, which have the same records.
void addFacts(Facts&, const _Object&);
void addFacts(Facts&, const t_MainUserData&);

namespace events {
inline constinit Event<Player&, Facts&> statingFacts;
namespace older {
inline constinit Event<OlderPlayer&, Facts&> statingFacts;
}
}  // namespace events

}  // namespace realm
