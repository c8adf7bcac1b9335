#pragma once
// The standard DES tables in the form that our DES routines use: each S-box combined with the P permutation.
#include "core/settings/Settings.h"

extern const DesTable kPublishedDesTable;
