#pragma once
#include <functional>
#include <string>

namespace tour::newerHunt {

// Automatic play of the newer game, for the random player.
void begin(const std::function<size_t(size_t)>& below);  // where he stands, with options chosen by chance
bool hasWork();  // it is on, not in town, and he may walk or has a monster in reach
std::string deeds();
std::string words();
std::string situation();

}  // namespace tour::newerHunt
