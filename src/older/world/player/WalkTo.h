#pragma once
#include "older/world/map/FaceBook_link.h"

// Finds a way to a position in map units and follows it. False: there is none; that the position lies outside
// of the map, the player is told.
bool walkTo(int x, int y, ChosenBy);

// He stays where he is, also for the server, which would let him run on.
void stopHere();

// What the player asks of him himself ends the way on which he is, if there is one.
void leaveWay();

// Whom he follows or fights and what he fetches: for each order that isn't about that.
void forgetTarget();

// Whatever he does, he stops, and goes after nobody.
void halt();
