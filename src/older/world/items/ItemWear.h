#pragma once

class KItem;

// Whether gear is so worn that it can't be used before a repair. Nobody repairs a mask: it has uses, also a
// last one.
bool isBroken(const KItem&);
