#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace tour {

struct Plan {
  std::filesystem::path data, pictures;
  std::vector<std::string> scenarios;  // empty: all
};

// Runs the scenarios, each launch in a process of its own, and prints the results. True: all passed.
bool runScenarios(const Plan&);

// The first argument of such a process. Then: scenario, index of the launch, data folder, the realm's home
// folder, the client's folder, a folder for its pictures.
constexpr char kLaunchOption[] = "--launch";

}  // namespace tour
