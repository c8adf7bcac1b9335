#pragma once
// What a character's title says about its office.
#include <string>

#include "protocol/MapScreen.h"

std::string shownTitle(const MapUserInfo&);   // without the blanks around it
std::string officeTitle(const MapUserInfo&);  // the same of its first 32 bytes, which name the office
bool hasImperialTitle(const MapUserInfo&);    // emperor or empress, matching the character's sex
bool hasRoyalTitle(const MapUserInfo&);       // that, or king or queen
