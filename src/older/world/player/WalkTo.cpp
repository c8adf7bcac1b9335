/*
 * Starts and ends the character's ways. g_fp finds and follows them; to stop him, he is set off to
 * the very spot where he stands.
 */
#include "older/world/player/WalkTo.h"

#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

bool walkTo(int x, int y, ChosenBy chosenBy) {
  if (g_fp->isOnMap(x, y)) return g_fp->goTo(x, y, chosenBy);
  showBox("not find dest pos");
  return false;
}

void stopHere() {
  int x = 0, y = 0;
  Player[1].npc().GetMpsPos(&x, &y);
  Player[1].setOff(true, x, y);
}

void leaveWay() {
  if (!g_fp->isFollowing()) return;
  // The way is dropped first, then he is stopped where he has got to.
  g_fp->reSet(true);
  stopHere();
}

void forgetTarget() {
  KNpc& own = Player[1].npc();
  own.m_TargetNpc = own.m_TargetObj = 0;
}

void halt() {
  const KNpc& own = Player[1].npc();
  // Someone who sits with a target isn't going anywhere, so he only loses the target.
  const bool follows = own.m_TargetNpc > 0 && own.m_Doing != Doing::kSit;
  if (g_fp->isFollowing()) {
    leaveWay();
  } else if (follows || own.m_Doing == Doing::kWalk || own.m_Doing == Doing::kRun) {
    stopHere();
  }
  forgetTarget();
}
