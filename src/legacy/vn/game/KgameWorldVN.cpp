/*
 * Completes the edition's world, whose createParts only calls the base class.
 */
#include "legacy/vn/game/KgameWorldVN.h"

int TAMLU_OFFSET_TOP_FOR_WIDE_DEVICE_VN = 0, TAMLU_OFFSET_TOP_FOR_WIDE_DEVICE_VN_TOUCH = 20;

KgameWorldVN::~KgameWorldVN() = default;

void KgameWorldVN::createParts() { KgameWorld::createParts(); }
