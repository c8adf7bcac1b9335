#pragma once
// What follows from the type in an NPC's table row. The lists differ on purpose. A missing row has type -1.
#include "engine/base/Geometry.h"

bool npcTypeAlwaysShowsName(int type);  // whatever the option for monster names says
bool npcTypeShowsLevel(int type);
bool isFunctionNpcType(int type);  // is spoken to rather than attacked
bool isGatheredNpcType(int type);
bool npcTypeBlocksPath(int type);
bool npcTypeHasDeathAnimation(int type);
engine::Color3B npcTypeNameColor(int type);
