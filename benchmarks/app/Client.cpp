// The client as players get it, with the sample data and a realm, watched from outside
// (programs/watcher.cpp).
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

#include "Bench.h"
#include "app/Machine.h"

namespace {

using bench::kBare, bench::kClient, bench::kData, bench::Machine;

// Some seconds after its start, when the update is done and the login is on the screen. Null: it failed.
bench::Child* minimizedClient(Machine& machine) {
  bench::Child& client = machine.start(kClient, "300");
  return client.hear("minimized") ? &client : nullptr;
}

double start() {
  if (!std::filesystem::exists(kData)) return -1;
  Machine machine;
  bool shown = minimizedClient(machine);
  const auto secondsToPicture = [&](const char* program) {
    machine.stop();
    return bench::fastest([&] { shown &= machine.start(program).hear("first picture"); }, 1);
  };
  double client = 1e9, bare = 1e9;
  for (int round = 0; round < 10; ++round) {
    client = std::min(client, secondsToPicture(kClient));
    bare = std::min(bare, secondsToPicture(kBare));
  }
  return shown ? client / bare : -1;
}

double minimized() {
  if (!std::filesystem::exists(kData)) return -1;
  Machine machine;
  const bench::Child* client = minimizedClient(machine);
  if (!client) return -1;
  double least = 1e9;
  for (int round = 0; round < 3; ++round) {
    const double before = client->processorSeconds();
    const double seconds = bench::fastest([] { std::this_thread::sleep_for(std::chrono::seconds(1)); }, 1);
    least = std::min(least, (client->processorSeconds() - before) / seconds);
  }
  return least > 0 ? least : -1;  // a client that has ended costs nothing
}

const bench::Row starting{"start of the client with sample data, to its first picture", 2.7, start};
const bench::Row resting{"processor time of a minimized client, of one core", 0.05, minimized};

}  // namespace
