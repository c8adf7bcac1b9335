#pragma once
// Precompiled for the client's code.
#include "Standard.h"
#include "engine/engine.h"
