#pragma once
#include <functional>
#include <future>

namespace engine {

// Off: what would run on a thread runs at once, where it is started. For simulations, whose results must not
// depend on how the system schedules threads.
void allowThreads(bool);
bool areThreadsAllowed();

// Runs the function on a thread of its own. The future's destructor waits until it has ended. An exception
// ends the program.
std::future<void> runAsync(std::function<void()>);

}  // namespace engine
