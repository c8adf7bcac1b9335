#pragma once

// Draws one character, missile or object with its texts; the kinds are those of SceneObject, and the layer is
// one of SceneLayer. Does nothing for what is off the screen, except that its nodes go.
void CoreDrawGameObj(unsigned kind, int index, int x, int y, int layer);
