#pragma once
// Windows in which goods change hands. The bag's menu offers what fits the open one, so a table says which of
// them close when another one opens.

namespace deal {

enum Kind : int {  // bits
  Shop = 1,
  Crafting = 2,
  Storage = 4,
  UpgradeBox = 8,
  Trade = 16,
  OwnStall = 32,  // only hides; one that sells closes only with the map
  OthersStall = 64,
  Talk = 128,
};

void closeBeside(Kind opening);  // call it before the window opens
void closeAllOfMap();            // the other side stays behind
void showBagBeside();            // moves the open bag off the open one; a trade moves both itself

}  // namespace deal
