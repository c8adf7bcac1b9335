#pragma once
// Precompiled for the tests.
#include <gtest/gtest.h>

#include "Standard.h"
