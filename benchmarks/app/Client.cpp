// The client as players get it, with the sample data and a realm, watched from outside
// (programs/watcher.cpp).
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <optional>
#include <thread>

#include "Bench.h"
#include "Child.h"
#include "sandbox/realm/Realm.h"

namespace {

constexpr char kData[] = BENCH_PROGRAMS "/../data";
constexpr char kClient[] = BENCH_PROGRAMS "/zelclient", kBare[] = BENCH_PROGRAMS "/bench_bare";

// A player's machine: what one start has downloaded, the next one finds.
class Machine {
 public:
  bench::Child& start(const std::string& program, const std::string& minimiseAfter = "0") {
    return m_running.emplace(std::vector{program},
                             std::vector<std::string>{"LD_PRELOAD=" BENCH_PROGRAMS "/libbench_watcher.so",
                                                      "MINIMISE_AFTER=" + minimiseAfter,
                                                      "PACKAGED_DATA=" + m_realm.packaged().string(),
                                                      "XDG_DATA_HOME=" + m_folder.path()});
  }
  void stop() { m_running.reset(); }

  // Some seconds after its start, when the update is done and the login is on the screen. Null: it failed.
  bench::Child* minimisedClient() {
    bench::Child& client = start(kClient, "300");
    return client.hear("minimised") ? &client : nullptr;
  }

 private:
  bench::Scratch m_folder;
  realm::Realm m_realm{{.data = kData, .home = m_folder.path() + "/realm"}};
  std::optional<bench::Child> m_running;
};

double start() {
  if (!std::filesystem::exists(kData)) return -1;
  Machine machine;
  bool shown = machine.minimisedClient();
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

double minimised() {
  if (!std::filesystem::exists(kData)) return -1;
  Machine machine;
  const bench::Child* client = machine.minimisedClient();
  if (!client) return -1;
  double least = 1e9;
  for (int round = 0; round < 3; ++round) {
    const double before = client->processorSeconds();
    const double seconds = bench::fastest([] { std::this_thread::sleep_for(std::chrono::seconds(1)); }, 1);
    least = std::min(least, (client->processorSeconds() - before) / seconds);
  }
  return least > 0 ? least : -1;  // a client that has ended costs nothing
}

const bench::Row starting{"start of the client with sample data, to its first picture", 5, start};
const bench::Row resting{"processor time of a minimised client, of one core", 0.05, minimised};

}  // namespace
