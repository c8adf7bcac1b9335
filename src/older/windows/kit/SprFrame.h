#pragma once
#include <string>

#include "engine/engine.h"

// Loads a sprite's frames for buttons, lists and check boxes, and returns the name of one for the picture
// cache: Button::create(sprFrame(path, 0), sprFrame(path, 2)). "" if the sprite or the frame is missing.
std::string sprFrame(const std::string& path, int frame);

std::string packPicture(const std::string& path);  // the same of a plain picture in a pack

Size sprSize(const std::string& path);  // of its first frame; (0, 0): missing

// All frames of a sprite, at its own pace or another one. Null if it is missing.
Animation* sprAnimation(const std::string& path, float secondsPerFrame = 0);
