#pragma once

struct KChanelBaseInfo {  // the values of a player's companion
  int physicsDamage = 0;
  int physicsMagic = 0, fireMagic = 0, coldMagic = 0, lightingMagic = 0, poisonMagic = 0;
  int fireResist = 0, coldResist = 0, poisonResist = 0, lightingResist = 0;
  int physicsResist = 0;
};
