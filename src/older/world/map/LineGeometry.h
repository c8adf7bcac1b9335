#pragma once
// Which side of a line on the ground something stands on. With y growing towards the viewer, `Far` is behind
// the line and `Near` in front of it.
#include "core/Rect.h"

enum class Side : int { Far = 0, On = 1, Near = 2, Crossing = 3 };

// Points within 3 units of an end of the line are on it.
Side SM_Relation_PointLine(POINT, POINT lineStart, POINT lineEnd);
// The side of a whole line. `cut` is set if it crosses the other one.
Side SM_Relation_LineLine_CheckCut(POINT start, POINT end, POINT lineStart, POINT lineEnd, POINT& cut);
int SM_Distance_PointLine(POINT, POINT lineStart, POINT lineEnd);

// Nothing calls these.
bool SM_IsPointOnLine(POINT lineStart, POINT lineEnd, POINT);
// Reads up to three numbers such as "1.5,2,3", each in cells, as map units; missing ones are 0.
void SM_GetPointFromFloatSting32(const char* text, float& x, float& y, float& z);
