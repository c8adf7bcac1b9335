// The client as players get it, with the sample data, watched from outside (programs/watcher.cpp).
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <optional>
#include <thread>

#include "Bench.h"
#include "Child.h"

namespace {

constexpr char kData[] = BENCH_PROGRAMS "/../data/packaged";
constexpr char kClient[] = BENCH_PROGRAMS "/zelclient", kBare[] = BENCH_PROGRAMS "/bench_bare";

std::vector<std::string> settings(const bench::Scratch& files) {
  return {"LD_PRELOAD=" BENCH_PROGRAMS "/libbench_watcher.so", std::string("PACKAGED_DATA=") + kData,
          "XDG_DATA_HOME=" + files.path()};
}

double start() {
  if (!std::filesystem::exists(kData)) return -1;
  const bench::Scratch files;
  bool shown = true;
  const auto secondsToPicture = [&](const char* program) {
    std::optional<bench::Child> child;  // its end doesn't count
    return bench::fastest(
        [&] {
          shown &= child.emplace(std::vector<std::string>{program}, settings(files)).hear("first picture");
        },
        1);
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
  const bench::Scratch files;
  auto all = settings(files);
  all.emplace_back("MINIMISE_AFTER=180");
  bench::Child client({kClient}, all);
  if (!client.hear("minimised")) return -1;
  double least = 1e9;
  for (int round = 0; round < 3; ++round) {
    const double before = client.processorSeconds();
    const double seconds = bench::fastest([] { std::this_thread::sleep_for(std::chrono::seconds(1)); }, 1);
    least = std::min(least, (client.processorSeconds() - before) / seconds);
  }
  return least > 0 ? least : -1;  // a client that has ended costs nothing
}

const bench::Row starting{"start of the client with sample data, to its first picture", 5, start};
const bench::Row resting{"processor time of a minimised client, of one core", 0.05, minimised};

}  // namespace
