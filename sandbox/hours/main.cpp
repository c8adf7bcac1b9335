// Plays hours of the games in seconds and reports what has gone wrong.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <thread>

#include "sandbox/older/OlderApplication.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/RandomGames.h"
#include "sandbox/tour/Simulation.h"

namespace {

namespace fs = std::filesystem;

constexpr char kUsage[] =
    "usage: ./run --hours WHAT..., or hours DATA WHAT...\n"
    "WHAT: [newer|older|plain]... [good|bad]... [seed=1] [runs=1] [minutes=60] [pictures=FOLDER]\n"
    "Plays so many runs of each game on each line, and reports what has gone wrong. older: its Vietnamese "
    "edition.\n";

struct Run {
  std::string game, line;
  unsigned seed, minutes;
  fs::path pictures = {};  // a folder for them; empty: none
  std::string name() const {
    return textf("%s %s seed=%u minutes=%u", game.c_str(), line.c_str(), seed, minutes);
  }
};

// Returns whether nothing has been reported.
bool play(const Run& run, const fs::path& data) {
  constexpr int kDelays[] = {20, 50, 100, 200, 350, 500};  // milliseconds
  const bool isNewer = run.game == "newer";
  GameApplication newer;
  OlderApplication older(run.game == "plain" ? OlderApplication::Edition::Plain
                                             : OlderApplication::Edition::Vietnamese);
  tour::Simulation simulation{.data = data, .seed = run.seed, .pictures = run.pictures};
  tour::RandomRole role{{"veteran", "beginner"}, realm::kPartnerName};
  if (isNewer) {
    simulation.commands = {"character player1 LạcHà veteran", "character other1 TânThủ beginner",
                           "character ruler1 VânĐế king"};
    role.accounts = {"player1", "other1", "ruler1"};
  }
  bool isWell = false;
  simulation.run(isNewer ? newer : older, [&](tour::Player& player) {
    try {
      const auto game = isNewer ? tour::newerGame(player, role) : tour::olderGame(player, role);
      game->enter();
      player.patience = 8;
      tour::RandomPlayer random(
          player, *game, run.seed,
          {.isBad = run.line == "bad", .delayMs = kDelays[run.seed % std::size(kDelays)]});
      random.playFor(static_cast<float>(run.minutes) * 60);
      isWell = random.failures() == 0;
    } catch (const std::exception& problem) {
      player.check(problem.what(), false);
    }
  });
  return isWell;
}

// A process of its own, since much of the client exists only once. What it prints goes to the file.
struct Process {
  Run run;
  std::FILE* output;
  pid_t id;
};

Process start(const Run& run, const fs::path& data, bool showsLog) {
  std::FILE* const output = std::tmpfile();
  std::fflush(nullptr);
  const pid_t id = fork();
  if (id != 0) return {run, output, id};
  dup2(fileno(output), STDOUT_FILENO);
  if (!showsLog) std::freopen("/dev/null", "w", stderr);
  bool isWell = false;
  try {
    isWell = play(run, data);
  } catch (const std::exception& problem) {
    std::printf("%s\n", problem.what());
  }
  std::fflush(nullptr);
  std::_Exit(isWell ? 0 : 1);
}

// Prints what the run has reported. False: something has gone wrong.
bool finish(const Process& process, int status) {
  const bool isWell = status == 0;
  std::printf("%s  %s\n", isWell ? "well  " : "FAILED", process.run.name().c_str());
  if (!WIFEXITED(status)) std::printf("  the client has crashed\n");
  std::rewind(process.output);
  char line[4096];
  while (std::fgets(line, sizeof line, process.output)) std::printf("  %s", line);
  std::fclose(process.output);
  std::fflush(stdout);
  return isWell;
}

}  // namespace

int main(int count, char** given) try {
  constexpr std::string_view kPictures = "pictures=";
  std::vector<std::string> games, lines;
  fs::path pictures;
  std::map<std::string, unsigned> numbers{{"seed", 1}, {"runs", 1}, {"minutes", 60}};
  for (int i = 2; i < count; ++i) {
    const std::string word = given[i];
    const size_t equals = word.find('=');
    if (word.starts_with(kPictures)) {
      pictures = fs::absolute(word.substr(kPictures.size()));
    } else if (word == "newer" || word == "older" || word == "plain") {
      games.push_back(word);
    } else if (word == "good" || word == "bad") {
      lines.push_back(word);
    } else if (const auto number = numbers.find(word.substr(0, equals));
               number != numbers.end() && equals + 1 < word.size() &&
               word.find_first_not_of("0123456789", equals + 1) == std::string::npos) {
      number->second = static_cast<unsigned>(std::stoul(word.substr(equals + 1)));
    } else {
      throw std::runtime_error(kUsage);
    }
  }
  if (count < 2) throw std::runtime_error(kUsage);
  if (games.empty()) games = {"newer", "older", "plain"};
  if (lines.empty()) lines = {"good"};

  std::vector<Run> runs;
  for (unsigned i = 0; i < numbers["runs"]; ++i)
    for (const std::string& line : lines)
      for (const std::string& game : games)
        runs.push_back({game, line, numbers["seed"] + i, numbers["minutes"], pictures});

  const char* const jobs = std::getenv("JOBS");
  const size_t most =
      std::max(jobs ? std::atoi(jobs) : static_cast<int>(std::thread::hardware_concurrency()), 1);
  std::vector<Process> running;
  int failed = 0;
  for (size_t next = 0; next < runs.size() || !running.empty();) {
    if (next < runs.size() && running.size() < most) {
      running.push_back(start(runs[next++], fs::absolute(given[1]), runs.size() == 1));
      continue;
    }
    int status = 0;
    const auto ended = std::ranges::find(running, wait(&status), &Process::id);
    if (ended == running.end()) continue;
    if (!finish(*ended, status)) ++failed;
    running.erase(ended);
  }
  std::printf("%zu passed, %d failed\n", runs.size() - static_cast<size_t>(failed), failed);
  return failed == 0 ? 0 : 1;
} catch (const std::exception& problem) {
  std::fprintf(stderr, "%s\n", problem.what());
  return 2;
}
