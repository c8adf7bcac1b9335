#pragma once
// The published DES in the form that our DES routines take: each S-box joined with the permutation after it.
#include "core/settings/Settings.h"

extern const DesTable kPublishedDesTable;
