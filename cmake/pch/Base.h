#pragma once
// Precompiled for the client's code that draws nothing, so that a change of a widget doesn't compile it
// again.
#include "Standard.h"
#include "engine/base.h"
