#pragma once
#include <string>

// Loads a sprite's frames for buttons, lists and check boxes, and returns the name of one for the picture
// cache: Button::create(sprFrame(path, 0), sprFrame(path, 2)). "" if the sprite or the frame is missing.
std::string sprFrame(const std::string& path, int frame);
