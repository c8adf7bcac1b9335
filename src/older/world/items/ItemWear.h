#pragma once

class KItem;

// Whether gear is so worn that it can't be used before a repair.
bool isBroken(const KItem&);
