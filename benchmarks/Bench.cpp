/*
 * Runs benchmark rows and fails when one exceeds its limit. Row constructors fill the list behind
 * entries() before main starts; main sorts it, picks rows by name and hands each to
 * keepsToItsLimit, which forks. The child measures, prints and answers through its exit status, so
 * lines collected by note() stay in that child and don't reach the next row. The timing helpers
 * are for the rows to call inside their measure function.
 */
#include "Bench.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <limits>
#include <utility>
#include <vector>

#include "engine/base/Text.h"

namespace bench {
namespace {

struct Entry {
  std::string name;
  double limit;
  std::function<double()> measure;
};

// A static inside the function exists as soon as the first Row needs it. Rows are built during
// static initialization, whose order across source files isn't fixed.
std::vector<Entry>& entries() {
  static std::vector<Entry> all;
  return all;
}

std::string notes;

bool printResult(const Entry& row) {
  // Has to run before anything is printed, since it also fills `notes`.
  const double result = row.measure();
  if (result < 0) {
    std::printf("%-70s FAILED: not measured\n", row.name.c_str());
  } else {
    std::printf("%-70s %s %.3g %g\n", row.name.c_str(), result > row.limit ? "OVER" : "ok  ", result,
                row.limit);
  }
  std::fputs(notes.c_str(), stdout);
  std::fflush(stdout);
  // The limit itself still passes: with a limit of 3, a result of 3 is ok, 3.01 is over and -1 has
  // failed.
  return result >= 0 && result <= row.limit;
}

// Each row has a process of its own: memory and caches that other rows have used would change its result.
bool keepsToItsLimit(const Entry& row) {
  const pid_t child = fork();
  if (child == 0) std::exit(printResult(row) ? 0 : 1);
  int status = 0;
  // A row that crashes has no exit status, and a failed fork gives no child; both fall through to
  // the message below.
  if (child > 0 && waitpid(child, &status, 0) == child && WIFEXITED(status)) return WEXITSTATUS(status) == 0;
  std::printf("%-70s FAILED: its process has ended early\n", row.name.c_str());
  // Flushed before the next fork, or that child would inherit the unwritten text and print it
  // again.
  std::fflush(stdout);
  return false;
}

}  // namespace

double seconds(const Work& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

double fastest(const Work& work, int rounds) {
  double best = std::numeric_limits<double>::max();
  for (int i = 0; i < rounds; ++i) best = std::min(best, seconds(work));
  return best;
}

double ratio(const Work& ours, const Work& yardstick, int rounds) {
  // Needs at least one round: with none, both keep this start value and the quotient is 1.
  double own = std::numeric_limits<double>::max(), other = own;
  for (int i = 0; i < rounds; ++i) {
    own = std::min(own, seconds(ours));
    other = std::min(other, seconds(yardstick));
  }
  return own / other;
}

double ratioOfMeasured(const std::function<double()>& ours, const std::function<double()>& yardstick,
                       int rounds) {
  double own = std::numeric_limits<double>::max(), other = own;
  for (int i = 0; i < rounds; ++i) {
    own = std::min(own, ours());
    other = std::min(other, yardstick());
  }
  // The minimum keeps a failure from whichever round it came: 0.02, -1, 0.02 ends as -1.
  if (own < 0 || other < 0) return -1;
  note(engine::textf("%.2f ms against %.2f ms", own * 1000, other * 1000));
  return own / other;
}

double percentile(std::vector<double> values, int percent) {
  if (values.empty()) return -1;
  // Rounds down: of 10 values, 50 percent gives 9 * 50 / 100 = 4, the fifth smallest. Percent must
  // be within 0 to 100.
  const auto place = values.begin() + (std::ssize(values) - 1) * percent / 100;
  std::ranges::nth_element(values, place);
  return *place;
}

void note(const std::string& line) { notes += "    " + line + "\n"; }

Row::Row(std::string name, double limit, std::function<double()> measure) {
  entries().push_back({std::move(name), limit, std::move(measure)});
}

}  // namespace bench

// The arguments are substrings of the names of the rows to run. Without arguments, all rows run.
int main(int count, char** words) {
  auto& all = bench::entries();
  std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.name < b.name; });
  int over = 0, measured = 0;
  for (const auto& row : all) {
    bool wanted = count < 2;
    for (int i = 1; i < count; ++i) wanted |= row.name.find(words[i]) != std::string::npos;
    if (!wanted) continue;
    ++measured;
    over += !bench::keepsToItsLimit(row);
  }
  if (measured == 0) std::puts("No row has such a name.");
  // A name that matches nothing fails too, so a typing error can't pass for a good run.
  return over || measured == 0 ? 1 : 0;
}
