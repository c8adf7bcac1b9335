#pragma once
#include "net/Message.h"
#include "protocol/MapScreen.h"

class ZELGameScene;

// Adds everything in a MapBatch message, as far as it is whole. False at a group of an unknown kind.
bool addMapBatch(ZELGameScene&, const Message&, void (*addCharacter)(ZELGameScene&, const t_MapUserDataPos&),
                 void (*addNpc)(ZELGameScene&, const t_MapNpcDataPos&));
