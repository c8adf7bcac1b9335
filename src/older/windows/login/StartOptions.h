#pragma once
#include <functional>

#include "engine/engine.h"

// The options dialog as the start screen shows it; written beside the dialog. `closed` is called before it
// goes.
Node* makeStartOptions(std::function<void(Node*)> closed);
