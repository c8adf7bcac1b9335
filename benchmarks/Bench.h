#pragma once
// A row of ./bench: the time of our code, relative to a reference measured in the same run.
#include <functional>
#include <string>
#include <vector>

namespace bench {

using Work = std::function<void()>;

double seconds(const Work&);

// Seconds that the fastest of several rounds took.
double fastest(const Work&, int rounds = 10);

// The time of `ours` divided by that of `yardstick`. They run alternately; the best round of each counts.
double ratio(const Work& ours, const Work& yardstick, int rounds = 10);

// The same for two measurements that each set up a game of their own, and return seconds. Negative if one is.
double ratioOfMeasured(const std::function<double()>& ours, const std::function<double()>& yardstick,
                       int rounds);

double percentile(std::vector<double> values, int percent);
inline double median(std::vector<double> values) { return percentile(std::move(values), 50); }

// Adds a line below the row that is being measured: the figures behind its ratio.
void note(const std::string&);

// Declares a row at file level: `static const bench::Row row{"name", limit, [] { return ratio(...); }};`
// A negative result means that the work failed, and so does the row.
struct Row {
  Row(std::string name, double limit, std::function<double()> measure);
};

}  // namespace bench
