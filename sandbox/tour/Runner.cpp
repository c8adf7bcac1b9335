/*
 * Plays the chosen scenarios side by side and reports them in a fixed order. runScenarios lets
 * worker threads take scenarios by index; each calls runScenario, which starts this same program
 * again for each launch. A launch's standard output becomes its checkpoints, its standard error a
 * log, and its pictures wait in a folder of the scenario. Workers hand each Outcome over through a
 * promise, so only the main thread prints, counts and renumbers the pictures. Old results must be
 * cleared before the first worker starts.
 */
#include "sandbox/tour/Runner.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>
#include <future>
#include <optional>
#include <regex>
#include <set>
#include <sstream>

#include "engine/base/Text.h"
#include "sandbox/data/OptionalPictures.h"
#include "sandbox/realm/Realm.h"
#include "sandbox/tour/Scenario.h"

namespace tour {
namespace {

using namespace std::chrono_literals;
using engine::textf;

constexpr auto kLongestSilence = 10min;  // of a launch's log and checkpoints, for one that hangs in a frame

struct Outcome {
  std::vector<std::string> lines;  // one for each checkpoint
  std::vector<fs::path> pictures;
  std::set<std::string> missing;  // pictures that the client asked for

  bool hasFailed() const {
    return std::ranges::any_of(lines, [](const std::string& line) { return line.starts_with(kFailed); });
  }
};

std::vector<std::string> linesOf(const fs::path& file) {
  std::istringstream text(realm::readFile(file));
  std::vector<std::string> lines;
  for (std::string line; std::getline(text, line);) lines.push_back(line);
  return lines;
}

std::vector<char*> pointers(std::vector<std::string>& words) {
  std::vector<char*> all;
  all.reserve(words.size() + 1);
  for (std::string& word : words) all.push_back(word.data());
  all.push_back(nullptr);
  return all;
}

// Keeps a client away from the user's data folder, keyring, screen and proxy.
std::vector<std::string> environment(const fs::path& packaged, const fs::path& own) {
  std::map<std::string, std::string> values = {
      {"PACKAGED_DATA", packaged},   {"XDG_DATA_HOME", own},     {"DBUS_SESSION_BUS_ADDRESS", "disabled:"},
      {"SECRET_BACKEND", "service"}, {"no_proxy", realm::kHost}, {"SDL_VIDEODRIVER", "offscreen"},
      {"SDL_AUDIODRIVER", "dummy"},  {"LP_NUM_THREADS", "0"},  // the other cores are for the other scenarios
  };
  // emplace leaves an existing key alone, so the values above win: an inherited SDL_VIDEODRIVER
  // can't replace "offscreen", while a variable not listed passes through.
  for (char** entry = environ; *entry; ++entry)
    if (const char* equals = std::strchr(*entry, '='))
      values.emplace(std::string(*entry, equals - *entry), equals + 1);
  std::vector<std::string> all;
  all.reserve(values.size());
  for (const auto& [name, value] : values) all.push_back(textf("%s=%s", name.c_str(), value.c_str()));
  return all;
}

// The process of one launch.
class Client {
 public:
  Client(std::vector<std::string> words, std::vector<std::string> settings, fs::path folder, fs::path log)
      : m_folder(std::move(folder)), m_log(std::move(log)) {
    fs::create_directories(m_folder / "pictures");
    words.push_back(m_folder / "pictures");
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, (m_folder / "checkpoints").c_str(),
                                     O_WRONLY | O_CREAT, 0644);
    posix_spawn_file_actions_addopen(&files, STDERR_FILENO, m_log.c_str(), O_WRONLY | O_CREAT | O_TRUNC,
                                     0644);
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);  // the sockets of all realms
    // The temporary arrays live until the whole call has ended, and they point into words and
    // settings, which live longer. posix_spawn returns its error number instead of setting errno.
    const int problem = posix_spawn(&m_process, words[0].c_str(), &files, nullptr, pointers(words).data(),
                                    pointers(settings).data());
    posix_spawn_file_actions_destroy(&files);
    if (problem != 0)
      throw std::runtime_error("Can't start the client: " + std::string(std::strerror(problem)));
  }

  // Waits for the process, then adds its results to those of earlier launches. The checkpoints are
  // collected before the status is judged, so a crashed client still shows how far it came.
  void finish(Outcome& outcome) const {
    const int status = waitForEnd();
    for (const std::string& line : linesOf(m_folder / "checkpoints")) outcome.lines.push_back(line);
    // A directory is listed in no particular order. The set sorts by path, so the numbered
    // pictures come in the order of their numbers.
    const std::set<fs::path> pictures(fs::directory_iterator(m_folder / "pictures"), {});
    outcome.pictures.insert(outcome.pictures.end(), pictures.begin(), pictures.end());

    const std::vector<std::string> log = linesOf(m_log);
    // A sprite group is searched under many spellings; the first is the one that the sample data uses.
    const std::regex lacking(R"(no such picture: (.*)|no such file: (.*\d{5}\.grp))");
    // Only one of the two groups can match and the other is empty, so joining them gives the name.
    for (const std::string& line : log)
      if (std::smatch found; std::regex_search(line, found, lacking))
        outcome.missing.insert(found.str(1) + found.str(2));
    for (const std::string& line : log)
      if (line.ends_with(" isn't protected: add it to PlayerFiles.cpp"))
        outcome.lines.push_back(kFailed + line);
    if (status == 0) return;
    std::string failure = kFailed + ("the client crashed, leaked or hung: " + m_log.string());
    for (const std::string& line : log)
      if (line.starts_with("SUMMARY:")) failure += "\n          " + line;  // of a sanitizer
    outcome.lines.push_back(failure);
  }

 private:
  // Polls, since a blocking wait couldn't notice silence. The later write time of the two files
  // counts, so writing to either keeps the client alive. After a kill the loop goes on until
  // waitpid has collected the process, and its status is then not 0, which finish reports as a
  // failure.
  int waitForEnd() const {
    const auto lastSign = [this] {
      return std::max(fs::last_write_time(m_log), fs::last_write_time(m_folder / "checkpoints"));
    };
    int status = -1;
    while (waitpid(m_process, &status, WNOHANG) == 0) {
      if (fs::file_time_type::clock::now() > lastSign() + kLongestSilence) kill(m_process, SIGKILL);
      std::this_thread::sleep_for(20ms);
    }
    return status;
  }

  fs::path m_folder, m_log;
  pid_t m_process = 0;
};

void copyData(const fs::path& from, const fs::path& to) {
  fs::create_directories(to);
  fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::skip_existing);
}

fs::path workOf(const Plan& plan) { return plan.pictures / ".scenarios"; }

Outcome runScenario(const Plan& plan, const Scenario& scenario) {
  const fs::path work = workOf(plan) / scenario.name, home = work / "realm";
  const fs::path program = fs::read_symlink("/proc/self/exe");
  Outcome outcome;
  try {
    std::optional<realm::Realm> servers;
    if (scenario.needs != Needs::Nothing) servers.emplace(realm::Realm::Options{plan.data, home});
    std::vector<Client> running;
    for (size_t i = 0; i < scenario.launches.size() && !outcome.hasFailed(); ++i) {
      const Launch& launch = scenario.launches[i];
      const fs::path playerFolder = work / textf("player-%d", launch.player);
      if (scenario.needs == Needs::Network) copyData(plan.data / "update", playerFolder / program.filename());
      running.push_back(
          {{program, kLaunchOption, scenario.name, std::to_string(i), plan.data, home, playerFolder},
           environment(home / "packaged", playerFolder),
           work / textf("launch-%zu", i),
           plan.pictures / "logs" / textf("%s %zu.log", scenario.name.c_str(), i + 1)});
      // Launches alongside are gathered first and finished together. If only launch 1 of three is
      // alongside, the first pass just starts launch 0, the second starts launch 1 and waits for
      // both, and the third runs launch 2 alone.
      if (i + 1 < scenario.launches.size() && scenario.launches[i + 1].alongside) continue;
      for (const Client& client : std::exchange(running, {})) client.finish(outcome);
    }
  } catch (const std::exception& problem) {
    // An exception that left the worker's thread would end the whole program, so it becomes a
    // failed line of this scenario.
    outcome.lines.push_back(kFailed + std::string(problem.what()));
  }
  return outcome;
}

// The result has the order of Scenario::all(), whatever the order of the names, and a repeated
// name selects its scenario once. runScenarios calls this before clear, so a mistyped name throws
// before anything is deleted.
std::vector<const Scenario*> chosen(const std::vector<std::string>& names) {
  std::vector<const Scenario*> scenarios;
  std::string known;
  for (const Scenario* scenario : Scenario::all()) {
    if (names.empty() || std::ranges::count(names, scenario->name)) scenarios.push_back(scenario);
    known += " " + scenario->name;
  }
  for (const std::string& name : names)
    if (!std::ranges::count(scenarios, name, &Scenario::name))
      throw std::runtime_error(textf("There is no scenario %s. There are:%s", name.c_str(), known.c_str()));
  return scenarios;
}

// Deletes only what a tour has written there: the folder may hold the user's files.
void clear(const Plan& plan) {
  fs::create_directories(plan.pictures / "logs");
  fs::remove_all(workOf(plan));
  const std::regex numbered(R"(\d{3} .*\.png)");
  // The set is filled before the first removal, so nothing is deleted under a running iterator.
  // "012 shop.png" matches, "shop.png" doesn't.
  for (const fs::path& old : std::set<fs::path>(fs::directory_iterator(plan.pictures), {}))
    if (std::regex_match(old.filename().string(), numbered)) fs::remove(old);
}

// JOBS=3 gives 3. Text that isn't a number reads as 0, and hardware_concurrency may return 0 too;
// the lower bound keeps one worker for both cases.
size_t scenariosAtOnce() {
  const char* const jobs = std::getenv("JOBS");
  return std::max(jobs ? std::atoi(jobs) : static_cast<int>(std::thread::hardware_concurrency()), 1);
}

}  // namespace

bool runScenarios(const Plan& plan) {
  const std::vector<const Scenario*> scenarios = chosen(plan.scenarios);
  clear(plan);
  std::vector<std::promise<Outcome>> outcomes(scenarios.size());
  std::vector<std::future<Outcome>> coming;
  coming.reserve(outcomes.size());
  for (auto& outcome : outcomes) coming.push_back(outcome.get_future());
  std::atomic<size_t> next = 0;
  // Declared after the promises and the counter that the threads use, so that they are joined
  // before those are destroyed.
  std::vector<std::jthread> workers;
  while (workers.size() < scenariosAtOnce())
    workers.emplace_back([&] {
      for (size_t i; (i = next++) < scenarios.size();)
        outcomes[i].set_value(runScenario(plan, *scenarios[i]));
    });

  int passed = 0, failed = 0, pictures = 0;
  std::set<std::string> missing;
  for (size_t i = 0; i < scenarios.size(); ++i) {
    Outcome outcome = coming[i].get();
    std::printf("%s\n", scenarios[i]->name.c_str());
    for (const std::string& line : outcome.lines) {
      std::printf("  %s\n", line.c_str());
      // Noted lines don't count. Whatever is neither noted nor passed is a failure, even without
      // kFailed in front.
      if (!line.starts_with(kNoted)) ++(line.starts_with(kPassed) ? passed : failed);
    }
    std::fflush(stdout);
    // The first three characters give way to a number that runs through all scenarios: after two
    // pictures of the first, "001 shop.png" of the second becomes "003 shop.png".
    for (const fs::path& picture : outcome.pictures)  // each launch has counted from 001
      fs::rename(picture,
                 plan.pictures / (textf("%03d", ++pictures) + picture.filename().string().substr(3)));
    missing.merge(outcome.missing);
  }
  fs::remove_all(workOf(plan));

  std::printf("%d pictures in %s\n", pictures, plan.pictures.c_str());
  // Judged once for all scenarios, so a picture that several of them lacked is a single failure.
  std::erase_if(missing, isOptionalPicture);
  for (const std::string& name : missing)
    std::printf("%sthe data lacks the picture %s\n", kFailed, name.c_str());
  failed += static_cast<int>(missing.size());
  std::printf("%d passed, %d failed\n", passed, failed);
  return failed == 0;
}

}  // namespace tour
