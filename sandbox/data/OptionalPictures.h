#pragma once
#include <algorithm>
#include <string_view>

// The client looks for these on purpose and does without them. Any other picture that it asks for and the
// sample data lacks fails the tour and the data tests. An entry stands for all names that contain it.
inline constexpr std::string_view kOptionalPictures[] = {
    "pattern/",  // special looks of bodies and mounts
    "pattern\\",
    "ui/dialog_bg.png",  // of a dialog that no window uses
    "ui/close_normal.png",
    "ui/close_pressed.png",
    "UI/UIcommon/UIcommon.plist",  // the settings look for their pictures in these sheets, too
    "UI/comm01/comm01.plist",
    "10160.spr",   // one effect of the older client that is drawn in its own way
    "Resources/",  // placeholders for buildings and pets, which no message creates
};

inline bool isOptionalPicture(std::string_view name) {
  return std::ranges::any_of(
      kOptionalPictures, [&](std::string_view part) { return name.find(part) != std::string_view::npos; });
}
