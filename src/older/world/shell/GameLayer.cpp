/*
 * Holds the current layer without owning it; null brings back the empty one.
 */
#include "older/world/shell/GameLayer.h"

namespace {

GameLayer none;
GameLayer* current = nullptr;

}  // namespace

GameLayer& gameLayer() { return current ? *current : none; }
void setGameLayer(GameLayer* layer) { current = layer; }
