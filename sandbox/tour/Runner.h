#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace tour {

struct Plan {
  std::filesystem::path data, pictures;
  std::vector<std::string> scenarios;  // empty: all
};

// Leads the scenarios, each visit in a process of its own, and says how they went. True: all passed.
bool guide(const Plan&);

// The first word of such a process. Then: scenario, number of the visit, data, the realm's home, a folder for
// its pictures.
constexpr char kVisitWord[] = "--visit";

}  // namespace tour
