#pragma once
#include <string>

namespace engine::sdl {

// Where a program finds and keeps its files. All end in "/".
struct Places {
  std::string program;   // its name
  std::string packaged;  // $PACKAGED_DATA, else "data" beside the program, else ../share/NAME
  std::string writable;  // $XDG_DATA_HOME/NAME
};
Places findPlaces();

}  // namespace engine::sdl
