/*
 * Holds the one shared state, created at the first call.
 */
#include "net/CGameState.h"

CGameState& GetGameState() {
  static CGameState state;
  return state;
}
