#pragma once
// A row of ./bench: the time of our code, relative to a reference measured in the same run.
#include <functional>
#include <string>

namespace bench {

using Work = std::function<void()>;

// Seconds that the fastest of several rounds took.
double fastest(const Work&, int rounds = 10);

// The time of `ours` divided by that of `yardstick`. They run alternately; the best round of each counts.
double ratio(const Work& ours, const Work& yardstick, int rounds = 10);

// Declares a row at file level: `static const bench::Row row{"name", limit, [] { return ratio(...); }};`
// A negative result means that the work failed, and so does the row.
struct Row {
  Row(std::string name, double limit, std::function<double()> measure);
};

}  // namespace bench
