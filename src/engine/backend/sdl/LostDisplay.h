#pragma once
#include <SDL.h>

#include <chrono>

namespace engine::sdl {

// Ends the program when the window's X server has gone. Does nothing for other kinds of windows.
void endWithDisplay(SDL_Window*);

// The two ways to notice that, for tests.
// Xlib's own way is to call exit() in the middle of a frame, which destroys static objects while other
// threads still use them.
void endOnDisplayError();
// A graphics driver may wait for the server forever. Without an end, the program does so after `patience`.
void endOnHangUp(int connection, std::chrono::milliseconds patience);

}  // namespace engine::sdl
