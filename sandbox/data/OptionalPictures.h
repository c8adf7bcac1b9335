#pragma once
#include <algorithm>
#include <string_view>

// The client looks for these on purpose and does without them. Any other picture that it asks for and the
// sample data lacks fails the tour and the data tests. An entry stands for all names that contain it.
inline constexpr std::string_view kOptionalPictures[] = {
    // Special looks of bodies and mounts
    "pattern/",
    "pattern\\",
    // A dialog that no window uses
    "ui/dialog_bg.png",
    "ui/close_normal.png",
    "ui/close_pressed.png",
    // Further sheets in which the settings window looks for its pictures
    "UI/UIcommon/UIcommon.plist",
    "UI/comm01/comm01.plist",
    // An effect of the older client that is drawn in its own way
    "10160.spr",
    // Placeholders for buildings and pets, which no message creates
    "Resources/",
};

inline bool isOptionalPicture(std::string_view name) {
  return std::ranges::any_of(
      kOptionalPictures, [&](std::string_view part) { return name.find(part) != std::string_view::npos; });
}
