#pragma once
#include <functional>
#include <string>

#include "engine/base/App.h"
#include "engine/widget/Tour.h"

namespace engine {

// Replaces runApplication: runs the real program in an offscreen window (unless SDL_VIDEODRIVER is set),
// driven only by SDL events. Ends when the script ends and returns the program's exit code. `window`
// overrides the initial size in pixels. Pictures are saved as "007 name.png" in the folder.
int runTour(Application&, const std::string& folder, const std::function<void(Tour&)>& script,
            Size window = {});

}  // namespace engine
