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
// The numbers of the values that tell the client about them: those of the first task, then those of the next.
inline constexpr int kFirstTaskValue = 1010, kValuesOfTask = 10;
std::vector<OlderTask> readOlderTasks(const std::filesystem::path& tables);
