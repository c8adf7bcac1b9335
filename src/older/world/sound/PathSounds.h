#pragma once
#include "core/text/SharedText.h"

// Sounds of the older data, by their path, such as "\sound\skill\hit.wav". Silent when the player has turned
// sounds off. Main thread.
void playSoundFile(const SharedText& path, bool loop = false);
void stopSoundFile(const SharedText& path);  // its last voice
