#include "Bench.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <limits>
#include <vector>

namespace bench {
namespace {

struct Entry {
  std::string name;
  double limit;
  std::function<double()> measure;
};

std::vector<Entry>& entries() {
  static std::vector<Entry> all;
  return all;
}

double seconds(const Work& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

double fastest(const Work& work, int rounds) {
  double best = std::numeric_limits<double>::max();
  for (int i = 0; i < rounds; ++i) best = std::min(best, seconds(work));
  return best;
}

double ratio(const Work& ours, const Work& yardstick, int rounds) {
  double own = std::numeric_limits<double>::max(), other = own;
  for (int i = 0; i < rounds; ++i) {
    own = std::min(own, seconds(ours));
    other = std::min(other, seconds(yardstick));
  }
  return own / other;
}

Row::Row(std::string name, double limit, std::function<double()> measure) {
  entries().push_back({std::move(name), limit, std::move(measure)});
}

}  // namespace bench

// The arguments are substrings of the names of the rows to run. Without arguments, all rows run.
int main(int count, char** words) {
  auto& all = bench::entries();
  std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.name < b.name; });
  int over = 0;
  for (const auto& row : all) {
    bool wanted = count < 2;
    for (int i = 1; i < count; ++i) wanted |= row.name.find(words[i]) != std::string::npos;
    if (!wanted) continue;
    const double result = row.measure();
    if (result < 0) {
      std::printf("%-70s FAILED: not measured\n", row.name.c_str());
      ++over;
      continue;
    }
    over += result > row.limit;
    std::printf("%-70s %s %.3g %g\n", row.name.c_str(), result > row.limit ? "OVER" : "ok  ", result,
                row.limit);
    std::fflush(stdout);
  }
  return over ? 1 : 0;
}
