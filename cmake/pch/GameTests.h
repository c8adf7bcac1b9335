#pragma once
// Precompiled for the tests of the client's code.
#include "Client.h"
#include "Tests.h"
