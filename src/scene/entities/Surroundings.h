#pragma once
// What entities look up around them. Each function also works outside the game and then finds nothing.
#include <cstdint>

class ZELEntity;
class ZELGuiMain;
class ZELMapLayer;
struct _ObjectBase;

inline constexpr char kEntityFont[] = "fonts/simli.ttf";
inline constexpr float kHeadTextGlobalZ = -4;  // above every figure and map object

int64_t entityClockMs();
inline uint32_t entityClockMs32() { return static_cast<uint32_t>(entityClockMs()); }

ZELMapLayer* currentMapLayer();
ZELGuiMain* currentHud();
// An NPC and a character may have the same id. Of the two, the character is found if it is to be helped; else
// the selected one if it can be attacked, else the NPC. Null for 0.
ZELEntity* findNpcOrCharacter(uint32_t tempId, bool isHelped = false);
void refreshTargetFrameOf(const ZELEntity&);  // if it shows that entity

const _ObjectBase* itemRow(uint32_t baseId);  // null for 0
bool isItemOfKind(uint32_t baseId, uint32_t kind);
