/*
 * Counts the calls of MainLoop; Close leaves that count alone.
 */
#include "world/map/KSubWorldSet.h"

void KSubWorldSet::MainLoop() { ++m_nLoopRate; }
void KSubWorldSet::Close() {}
