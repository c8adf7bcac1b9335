#pragma once
#include <cstdint>

// What the local player's steps share.

class KNpc;
class KObj;

namespace own {

inline constexpr int kMovePause = 4;  // ticks between two requests to move

bool fightsAutomatically(const KNpc&);
bool reaches(const KNpc&, const KObj&);
void move(int x, int y);  // asks to walk or run there, as the player has chosen
void sit(KNpc&);
bool sitsWithGoods();  // whoever sells things stays seated, and is told so
bool hasHorse();       // wears one, or rides
// On or off. The request only toggles, so the next one waits `patience` ms for the answer.
void changeHorse(int64_t patience = 2000);
bool isChangingHorse();      // the answer hasn't come yet
bool rides();                // or will, once it has come
void mountFor(const KNpc&);  // on or off the horse, if the active skill needs it
void resetAttack();

}  // namespace own
