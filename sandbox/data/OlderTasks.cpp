/*
 * Reads the tasks from their table and makes the journal's list and its Lua script of them. Both
 * outputs go through the tasks in the order of the table, so the nth entry of the Lua table
 * belongs to TaskId n, counted from 1.
 */
#include "sandbox/data/OlderTasks.h"

#include "core/text/Format.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/TextTable.h"

std::vector<OlderTask> readOlderTasks(const std::filesystem::path& tables) {
  std::vector<OlderTask> tasks;
  readTable(tables / "older_tasks.txt", [&tasks](Line& line) {
    OlderTask task{.title = line.text("title"),
                   .request = line.text("request"),
                   .journal = line.text("journal"),
                   .progress = line.text("progress"),
                   .where = line.text("where"),
                   .wanted = line.integer("wanted"),
                   .map = line.integer("map"),
                   .goal = line.text("goal")};
    // An empty cell leaves kills unset, which marks a task of greeting somebody; a row of 0 would
    // still be a monster.
    if (const std::string row = line.text("kills"); !row.empty()) task.kills = std::stoi(row);
    tasks.push_back(std::move(task));
  });
  return tasks;
}

// The list of the journal, and its script.
void addOlderTasks(DataBundle& bundle, const std::filesystem::path& tables) {
  const std::vector<OlderTask> tasks = readOlderTasks(tables);
  std::string list = textf("[0]\r\nName=Dân trong thành\r\nTaskId=-1\r\nCount=%zu\r\n", tasks.size());
  std::string script = "Tasks = {\n";
  size_t number = 0;
  for (const OlderTask& task : tasks) {
    ++number;
    list += textf("[%zu]\r\nName=%s\r\nTaskId=%zu\r\n", number, task.title.c_str(), number);
    // The script's goal is the progress text, not the task's own goal field. The texts are put
    // between quotes unchanged, so they must not contain double quotes or backslashes.
    script += textf("  { title = \"%s\", text = \"%s\", goal = \"%s\", count = %d },\n", task.title.c_str(),
                    task.journal.c_str(), task.progress.c_str(), task.wanted);
  }
  bundle.add("\\ui\\uitasklist.ini", list);
  bundle.add("\\ui\\uitasklist_vn.ini", list);
  // The table stands before the code from older_tasks.lua, so Tasks is already set when that code
  // runs.
  bundle.add("\\ui\\fsnewtaskwindow.lua", script + "}\n\n" + readFile(tables / "older_tasks.lua"));
}
