#pragma once
#include <functional>
#include <string>

// Asks before an act that can't be undone. `agree`: the word on the key that does it. Things and people may
// move and go while the question is open, so `act` has to find them by their numbers or names. A question
// that is already open stays.
void askPlayer(const std::string& question, const std::string& agree, std::function<void()> act);
