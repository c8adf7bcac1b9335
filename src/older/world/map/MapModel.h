#pragma once

// How obstacles are stored in the regions of the data's maps, as its version file says. Only 1 exists.
inline int _mapRefModel = 1;
