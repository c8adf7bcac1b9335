#include "sandbox/hours/Twins.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "core/Random.h"
#include "engine/widget/Finder.h"
#include "sandbox/hours/Notebook.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/Controls.h"
#include "sandbox/tour/RandomPlayer.h"

namespace {

namespace fs = std::filesystem;
using tour::Player, tour::RandomGame;
using Lines = std::vector<std::string>;

// Moments of the client's clock, in seconds. Both clients do the same at the same moment.
constexpr int64_t kRealmRestarts = 4000, kNewcomerEnters = 4100;
constexpr int64_t kLineBreaks = 4150, kLineIsBack = 4170, kComparison = 4230;
constexpr float kFormerPlays = 60;  // seconds, before he begins what he leaves unfinished

constexpr char kStops[] = "can't go on: ";

constexpr const char* kFormers[] = {"player1 LạcHà veteran", "other1 TânThủ beginner"};
constexpr struct {
  const char *name, *account, *character;
} kNewcomers[] = {{"another account", "ruler1", "VânĐế king"},
                  {"another character", "player1", "VânĐế king"},
                  {"a beginner", "player1", "VânĐế beginner"}};

void waitUntil(Player& player, int64_t second) {
  const int64_t ms = second * 1000;
  if (app().clock.steadyMs() > ms) throw std::runtime_error("what came before has taken too long");
  while (app().clock.steadyMs() < ms) player.input.wait(0);
}

// With each frame: else one number more that a client has drawn would change all that follows.
void seedChance() {
  const auto seed = static_cast<unsigned>(app().clock.steadyMs());
  std::srand(seed);
  g_RandomSeed(seed);
}

void begin(const TwinGame& its, Player& player, RandomGame& game, const std::string& name) {
  const auto act = std::ranges::find(its.acts, name, &TwinGame::Act::name);
  if (act != its.acts.end()) return act->begin(player, game);
  const auto occasion = std::ranges::find(game.occasions, name, &RandomGame::Occasion::name);
  if (occasion == game.occasions.end()) throw std::runtime_error("There is no occasion " + name);
  occasion->begin();
}

Twins chooseRest(const TwinGame& game, Twins row, unsigned seed) {
  constexpr size_t kAfterwards = 5, kMessagesAtEntry = 17;
  constexpr std::string_view kAny = "ANY";
  std::mt19937 random(seed);
  const auto any = [&random](const auto& list) { return list[random() % std::size(list)]; };
  const std::string begun = any(game.occasions), exit = any(game.exits).name, newcomer = any(kNewcomers).name;
  if (row.begun.empty()) {
    row.begun = begun;
    row.breaksOff = !row.isCut;
  }
  if (row.exit.empty()) row.exit = exit;
  if (row.newcomer.empty()) row.newcomer = newcomer;
  while (!row.isCut && row.afterwards.size() < kAfterwards) row.afterwards.push_back(any(game.occasions));
  for (std::string& command : row.realm)
    if (const size_t at = command.find(kAny); at != command.npos)
      command.replace(at, kAny.size(), std::to_string(1 + random() % kMessagesAtEntry));
  return row;
}

// ---- What the newcomer does

class Course {
 public:
  Course(const TwinGame& its, Player& player, RandomGame& game, Notebook& notes)
      : m_its(its), m_player(player), m_game(game), m_notes(notes) {}

  void run(const std::vector<std::string>& occasions) {
    step("stands still", [this] { m_player.input.wait(15); });
    for (const std::string& key : keys()) step("presses " + key, [&] { press(key); });
    for (const char* const usual : {"talks to a townsperson", "hunts"}) follow(usual);
    step("walks", [this] { m_game.canWalk(); });
    step("plays automatically", [this] {
      m_game.beginHunt();
      m_player.input.wait(20);
    });
    for (const std::string& occasion : occasions) follow(occasion);
  }

 private:
  void step(const std::string& name, const std::function<void()>& act) {
    m_game.seed(++m_steps);
    m_notes.beginStep(name);
    act();
  }

  void follow(const std::string& occasion) {
    step(occasion, [&] {
      begin(m_its, m_player, m_game, occasion);
      m_player.input.wait(5);
      tour::closeWindows(m_player);
    });
  }

  void press(const std::string& key) {
    if (const Node* const found = engine::findOnScreen(key)) m_player.tapAt(engine::centerOf(*found));
    m_player.input.wait(1);
    tour::closeWindows(m_player);
  }

  std::vector<std::string> keys() const {  // of the HUD
    std::vector<std::string> names;
    for (const tour::Control& control : tour::controlsOnScreen(m_game.world()))
      if (const std::string& name = control.node->name();
          dynamic_cast<const Button*>(control.node) && !name.empty() && std::ranges::count(names, name) == 0)
        names.push_back(name);
    return names;
  }

  const TwinGame& m_its;
  Player& m_player;
  RandomGame& m_game;
  Notebook& m_notes;
  unsigned m_steps = 0;
};

// ---- One of the two clients

class Twin {
 public:
  // `device`: where the used one leaves the settings and files of its device for the new one.
  Twin(const TwinGame& its, Twins chosen, unsigned seed, fs::path device)
      : m_its(its), m_chosen(std::move(chosen)), m_seed(seed), m_device(std::move(device)) {}

  Lines play(tour::Simulation simulation, engine::Application& application, bool isUsed) {
    simulation.watch = [this](const engine::TestApp& client) {
      m_notes.look(client);
      seedChance();
    };
    if (!isUsed) simulation.player = m_device;
    simulation.run(application, [&](Player& player) {
      try {
        if (m_chosen.isCut)
          playThroughCut(player, simulation, isUsed);
        else
          playCourse(player, simulation, isUsed);
      } catch (const std::exception& problem) {
        m_notes.begin();
        m_notes.beginStep(kStops + std::string(problem.what()));
      }
    });
    return m_lasting.empty() ? m_notes.lines() : m_lasting;
  }

 private:
  void playCourse(Player& player, tour::Simulation& simulation, bool isUsed) {
    if (isUsed) {
      playFormer(player);
      app().store.flush();
      fs::copy(app().files.writableFolder(), m_device / "written", fs::copy_options::recursive);
    }
    const auto game = logInNewcomer(player);
    m_notes.begin();
    enter(player, *game, simulation);
    Course(m_its, player, *game, m_notes).run(m_chosen.afterwards);
  }

  // Both clients tell a minute later what lasts.
  void playThroughCut(Player& player, tour::Simulation& simulation, bool isCut) {
    constexpr int kWatches = 20;  // seconds
    const auto game = logInNewcomer(player);
    enter(player, *game, simulation);
    game->seed(m_seed);
    begin(m_its, player, *game, m_chosen.begun);
    waitUntil(player, kLineBreaks);
    if (isCut) player.tell("drop");
    waitUntil(player, kLineIsBack);
    for (const std::string& next : m_chosen.afterwards) begin(m_its, player, *game, next);
    game->enter();  // some occasions end with a logout
    waitUntil(player, kComparison);
    tour::closeWindows(player);
    std::set<std::string> lasting;
    const bool isFight = std::ranges::count(m_its.acts, m_chosen.begun, &TwinGame::Act::name) > 0;
    const auto add = [&](const realm::Facts& facts) {
      for (const auto& [fact, value] : facts)
        if (std::ranges::none_of(m_its.exceptions, [&](const TwinGame::Exception& one) {
              return fact.starts_with(one.fact) && (isFight || !one.onlyInFights);
            }))
          lasting.insert(fact + ": " + value);
    };
    for (int i = 0; i < kWatches; ++i) {
      if (m_its.choices) add(m_its.choices());
      player.input.wait(1);
    }
    add(tour::knownFacts());
    m_lasting.assign(lasting.begin(), lasting.end());
  }

  // Animations begin when they are drawn first, so both clients draw the entry at the same moments.
  static void enter(Player& player, const RandomGame& game, tour::Simulation& simulation) {
    const unsigned usual = std::exchange(simulation.framesPerDrawing, 1);
    player.tap(game.entryKey());
    player.waitUntil("the character is in the game", [&] { return game.isPlaying(); });
    simulation.framesPerDrawing = usual;
    player.patience = 8;
  }

  void playFormer(Player& player) {
    for (const char* const former : kFormers) player.tell(m_its.characterCommand + " " + former);
    const auto game = m_its.create(player, {{"player1", "other1"}, realm::kPartnerName});
    game->enter();
    const float usual = std::exchange(player.patience, 8);
    tour::RandomPlayer(player, *game, m_seed).playFor(kFormerPlays);
    game->enter();
    game->breaksOff = m_chosen.breaksOff;
    for (const std::string& command : m_chosen.formerRealm) player.tell(command);
    ::begin(m_its, player, *game, m_chosen.begun);
    if (game->isPlaying())
      std::ranges::find(m_its.exits, m_chosen.exit, &TwinGame::Act::name)->begin(player, *game);
    player.patience = usual;
  }

  std::unique_ptr<RandomGame> logInNewcomer(Player& player) {
    waitUntil(player, kRealmRestarts);
    player.tell("restart");
    const auto& who =
        *std::ranges::find(kNewcomers, m_chosen.newcomer, [](const auto& one) { return one.name; });
    player.tell(m_its.characterCommand + " " + who.account + " " + who.character);
    for (const std::string& command : m_chosen.realm) player.tell(command);
    auto game = m_its.create(player, {{who.account}, realm::kPartnerName});
    game->logIn();
    waitUntil(player, kNewcomerEnters);
    if (m_its.prepare) m_its.prepare();
    return game;
  }

  const TwinGame& m_its;
  const Twins m_chosen;
  const unsigned m_seed;
  const fs::path m_device;
  Notebook m_notes;
  Lines m_lasting;  // after a lost line
};

// In a process of its own, since much of the client exists only once.
Lines play(const TwinGame& game, const Twins& chosen, const tour::Simulation& simulation,
           engine::Application& application, const fs::path& device, bool isUsed) {
  std::FILE* const output = std::tmpfile();
  std::fflush(nullptr);
  const pid_t id = fork();
  if (id == 0) {
    if (!std::freopen("/dev/null", "w", stdout)) std::perror("/dev/null");
    for (const std::string& line :
         Twin(game, chosen, simulation.seed, device).play(simulation, application, isUsed))
      std::fprintf(output, "%s\n", line.c_str());
    std::fflush(nullptr);
    std::_Exit(0);
  }
  int status = 0;
  waitpid(id, &status, 0);
  Lines lines;
  std::rewind(output);
  char* line = nullptr;
  size_t size = 0;
  for (ssize_t length; (length = getline(&line, &size, output)) > 0;)
    lines.emplace_back(line, static_cast<size_t>(length) - 1);
  std::free(line);
  std::fclose(output);
  if (status != 0) lines.emplace_back(isUsed ? "the used client has crashed" : "the new client has crashed");
  return lines;
}

// ---- Comparing both

using Rest = std::ranges::subrange<Lines::const_iterator>;

// Those that the other client hasn't noted at that moment.
void print(const char* whose, const Rest& rest, const Rest& others) {
  int left = 8;
  for (const std::string& line : rest) {
    if (std::ranges::find(others, line) != others.end()) continue;
    std::printf("%s %s\n", whose, line.c_str());
    if (--left == 0) return;
  }
}

// `mayStop`: a client that is told less may not get into the game at all.
bool isEqual(const Lines& fresh, const Lines& used, bool mayStop) {
  constexpr ptrdiff_t kBefore = 4;
  const auto [first, second] = std::ranges::mismatch(fresh, used);
  if (first == fresh.end() && second == used.end()) {
    const auto stop =
        std::ranges::find_if(fresh, [](const std::string& line) { return line.find(kStops) != line.npos; });
    if (stop != fresh.end()) std::printf("both: %s\n", stop->c_str());
    return !fresh.empty() && (mayStop || stop == fresh.end());
  }
  const auto isStep = [](const std::string& line) { return line.find(Notebook::kStep) != line.npos; };
  const auto step = std::find_if(std::reverse_iterator(first), fresh.rend(), isStep);
  if (step != fresh.rend()) std::printf("%s\n", step->c_str());
  const Rest freshRest(first, fresh.end()), usedRest(second, used.end());
  print("both:", {first - std::min(kBefore, first - fresh.begin()), first}, {});
  print("new: ", freshRest, usedRest);
  print("used:", usedRest, freshRest);
  return false;
}

}  // namespace

bool playTwins(const TwinGame& game, const Twins& row, const tour::Simulation& simulation,
               engine::Application& application) {
  const Twins chosen = chooseRest(game, row, simulation.seed);
  if (chosen.isCut) {
    std::printf("the line breaks while he %s\n", chosen.begun.c_str());
  } else {
    std::printf("after \"%s\" he %s; then comes %s", chosen.begun.c_str(), chosen.exit.c_str(),
                chosen.newcomer.c_str());
    for (const std::string& next : chosen.afterwards) std::printf(", %s", next.c_str());
    for (const std::string& command : chosen.realm) std::printf("; %s", command.c_str());
    std::printf("\n");
  }
  const fs::path device = fs::temp_directory_path() / textf("twins-%d", getpid());
  fs::remove_all(device);  // of a run that was stopped
  fs::create_directories(device);
  const Lines used = play(game, chosen, simulation, application, device, true);
  const Lines fresh = play(game, chosen, simulation, application, device, false);
  fs::remove_all(device);
  const bool isToldLess = std::ranges::any_of(
      chosen.realm, [](const std::string& command) { return command.find(" without ") != command.npos; });
  return isEqual(fresh, used, isToldLess);
}
