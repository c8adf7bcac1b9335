#pragma once
#include <string>

#include "engine/engine.h"

// What plain code opens of the Vietnamese edition; written in vn/.
Scene* editionGameScene();
Node* makeChatNameMenu(const std::string& player, Vec2 at);  // what can be done with who wrote a line
