#pragma once
// The animations over the crafting and upgrade windows. They come from the resource "interfaces".
#include "engine/engine.h"

// Runs for ever in the panel's center. Null if there is no such animation.
Sprite* addLoopingEffect(Node& panel, int group, int frame, int z);
// Plays once and removes itself. A single picture stays for a second.
void playEffectOnce(Node& panel, int group, int frame);
