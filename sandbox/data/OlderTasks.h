#pragma once
// The tasks of the older game, from tables/older_tasks.txt. The realm reads it too.
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

struct OlderTask {
  std::string title, request, journal, progress, where;
  int wanted = 1;            // monsters or people
  std::optional<int> kills;  // the monster's row; none: somebody is greeted
  int map = 1;
  std::string goal;  // its spot or area
};
std::vector<OlderTask> readOlderTasks(const std::filesystem::path& tables);
