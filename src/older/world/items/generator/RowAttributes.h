#pragma once
// Attributes from a line of their tables.
#include "older/world/items/KMagicAttrib.h"

enum class Reroll {  // an attribute whose third value is 2 or more takes its values from GoldMagic.txt
  Never,
  FromRow,   // at the line of the row's minimum
  FromDraw,  // at the line of the drawn value
};

KMagicAttrib drawnAttribute(int line, Reroll, int step);  // of magicattrib.txt; `step` is added to the line
KMagicAttrib interpolatedAttribute(int line, int luck, Reroll, int step);  // luck 0 to 10: minimum to maximum
KMagicAttrib goldAttribute(int line);       // of GoldMagic.txt, by the columns' numbers
KMagicAttrib namedGoldAttribute(int line);  // the same by their names
KMagicAttrib interpolatedGoldAttribute(int line, int tenths);
void rerollFromGold(KMagicAttrib&, int line);
