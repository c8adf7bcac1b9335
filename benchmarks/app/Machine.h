#pragma once
#include <filesystem>
#include <optional>

#include "Child.h"
#include "core/settings/Settings.h"
#include "sandbox/realm/Realm.h"

namespace bench {

inline constexpr char kData[] = BENCH_PROGRAMS "/../data";
inline constexpr char kClient[] = BENCH_PROGRAMS "/zelclient", kBare[] = BENCH_PROGRAMS "/bench_bare";

// A player's machine and a realm: what one start has downloaded, the next one finds. One program runs at a
// time, watched by programs/watcher.cpp.
class Machine {
 public:
  Child& start(const std::string& program, const std::string& minimizeAfter = "0") {
    return m_running.emplace(
        std::vector{program},
        std::vector<std::string>{"LD_PRELOAD=" BENCH_PROGRAMS "/libbench_watcher.so",
                                 "MINIMISE_AFTER=" + minimizeAfter,
                                 "PACKAGED_DATA=" + m_realm.packaged().string(),
                                 "XDG_DATA_HOME=" + m_folder.path(), "REALM_HOME=" + realmHome()});
  }
  void stop() { m_running.reset(); }

  // Puts in place what the program's first start would download.
  void installUpdate(const std::filesystem::path& program) const {
    std::filesystem::copy(std::filesystem::path(kData) / "update", m_folder.path() / program.filename(),
                          std::filesystem::copy_options::recursive);
  }
  std::string realmHome() const { return m_folder.path() + "/realm"; }

 private:
  struct SampleSettings {  // the realm writes its addresses with their keys
    SampleSettings() { setSettings(Settings(realm::readFile(std::string(kData) + "/packaged/client.ini"))); }
  };

  Scratch m_folder;
  SampleSettings m_settings;
  realm::Realm m_realm{{.data = kData, .home = realmHome()}};
  std::optional<Child> m_running;
};

}  // namespace bench
