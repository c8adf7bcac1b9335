#pragma once
#include <filesystem>

#include "core/packs/KPakList.h"
#include "older/world/Entry.h"
#include "older/world/WorldTest.h"

// The older world with the sample data. The player stands in the town after `enter`.
class SampleWorldTest : public WorldTest {
 public:
  SampleWorldTest() {
    std::filesystem::create_directory_symlink(std::string(ZEL_SAMPLE_DATA) + "/update/data",
                                              folder.path() + "data");
    packs.Open("\\data\\older.ini");
    g_InitCore();
  }
  ~SampleWorldTest() override { resetSingletons(); }  // the map's thread reads the packs
  void enter(const OlderEntry& entry = {}) {
    for (const std::string& message : entry.messages()) feedBytes(message);
  }
  void meet(const OlderNeighbor& neighbor) {
    for (const std::string& message : neighbor.messages()) feedBytes(message);
  }

 private:
  KPakList packs;
};
