/*
 * Starts the program and handles its moves between background and foreground. The launch sets up
 * data files first, then models, options and the screen, then signals and the check of the
 * settings, and only then makes the first layer, which relies on them. The launch stops with exit
 * code 1 if broken pipes can't be ignored or the update address is missing. One tagged slot in the
 * overlay holds the notification that layers and the version label share.
 */
#include "app/GameApplication.h"

#include <algorithm>
#include <csignal>

#include "app/DesignSizes.h"
#include "app/KUpdateLayer.h"
#include "core/files/Paths.h"
#include "core/settings/Settings.h"
#include "core/text/Translate.h"
#include "engine/system/WindowTitle.h"
#include "gui/ModelWiring.h"
#include "gui/loading/ZELLoadingTips.h"
#include "gui/settings/ZELGuiSettings.h"
#include "login/ZELLoginScene.h"
#include "model/PlayerOptions.h"
#include "older/world/shell/ClientValues.h"
#include "res/ResFile.h"
#include "res/archives/PakManifest.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/ZELGameScene.h"

namespace {

constexpr float kHeight = kLargeDesign.height;  // points, on every screen
constexpr float kNarrowest = 1.6f;              // width / height; the minimum that the login needs
constexpr int kNotification = 1;                // its tag in the overlay
constexpr char kNotice[] = "Thông báo";

void setScreen() {
  engine::Screen& screen = app().screen;
  screen.setStatistics(false);
  screen.setFrameRate(60);
  const Size frame = screen.frameSize();
  // A height of 0 would divide by zero, so the shape becomes 0 and the minimum applies. A 1920 x
  // 1080 frame gives about 1072 x 603 points; a 1024 x 768 one has a shape of 1.33, is raised to
  // 1.6 and gets about 965 x 603.
  const float shape = frame.height > 0 ? frame.width / frame.height : 0;
  screen.setDesignSize({std::max(shape, kNarrowest) * kHeight, kHeight});
  __scaleFactor = contentScale(frame.height);
}

// By default, writing to a connection that the other side has closed ends the process. With the
// signal ignored, the write fails with an error instead.
bool ignoreBrokenPipes() {
  struct sigaction ignore{};
  ignore.sa_handler = SIG_IGN;
  return sigemptyset(&ignore.sa_mask) == 0 && sigaction(SIGPIPE, &ignore, nullptr) == 0;
}

// A thread inherits the mask when it is created, so this has to run before the update's worker
// starts.
bool blockBrokenPipes() {  // in this thread and the threads that it starts
  sigset_t pipes;
  return sigemptyset(&pipes) == 0 && sigaddset(&pipes, SIGPIPE) == 0 &&
         pthread_sigmask(SIG_BLOCK, &pipes, nullptr) == 0;
}

void reportFailure() { app().device.messageBoxAndWait("failed to Init", "Init Error"); }

// If a key or cipher table silently fell back to its default, packs and servers would seem to be broken.
std::string unreadableSettings() {
  std::string text;
  for (const std::string& line : settings().unreadable) text += "\n" + line;
  return text.empty() ? "" : "Không đọc được các dòng sau trong client.ini:" + text;
}

// Without an update the game can't start, and the player would be told to check the network.
std::string missingSettings() {
  // Looks for the nearest cause in turn: the settings file is absent, some of its lines can't be
  // read, or the line itself is missing. An address that is present ends the search, even if other
  // lines are unreadable; launched() reports those later.
  if (!settings().updateAddress.empty()) return "";
  const std::string file = app().files.packagedFolder() + "client.ini";
  if (!app().files.exists(file)) return "Không tìm thấy dữ liệu đi kèm trò chơi:\n" + file;
  const std::string unreadable = unreadableSettings();
  return unreadable.empty() ? "Thiếu dòng sau trong client.ini:\n[Addresses] update" : unreadable;
}

void showVersion() {
  const std::string name = app().device.versionName();
  if (name.empty()) return;
  const std::string code = app().device.ask<std::string>("getVersionCode").value_or("");
  // Name "1.2" with code "15" shows "v1.2 (15)"; a missing code, or one equal to the name, shows
  // just "v1.2".
  const bool more = !code.empty() && code != name;
  Label* const label = Label::create("v" + name + (more ? " (" + code + ")" : ""),
                                     {.size = 14, .color = {0, 255, 10}, .outline = 1, .opacity = 170});
  label->setAnchor({1, 0});
  const Rect safe = app().screen.safeArea();
  setNotificationNode(label, {safe.x + safe.width - 6, safe.y + 3});
}

}  // namespace

void setUpDataFiles() {
  engine::Files& files = app().files;
  std::vector<std::string> paths = files.searchPaths();
  // Folders are searched in order, so the writable one goes to the front to win over the packaged
  // files.
  paths.insert(paths.begin(), files.writableFolder());
  files.setSearchPaths(paths);
  if (const std::string& own = settings().trust; !own.empty()) app().http.trust(files.packagedFolder() + own);
  InitFilePackHelper();
  PakManifest::getInstance().initDefault();
  g_SetRootPath();
}

bool GameApplication::launched() {
  setUpDataFiles();
  connectModelsToGui();
  ZELGameScene::setLoginSceneFactory([] { return ZELLoginScene::createScene(); });
  playerOptions().load();  // the login screen plays music
  ZELGuiSettings::applyScreenLockSetting();
  ZELLoadingTips::getInstance()->init("");
  setScreen();
  app().font = "fonts/simli.ttf";
  app().repairText = readable;
  if (!ignoreBrokenPipes()) {
    reportFailure();
    app().quit(1);
    return false;
  }
  // Only reported, since the signal is already ignored for the whole process at this point;
  // failing to ignore it ends the launch.
  if (!blockBrokenPipes()) reportFailure();
  // Has to come before the first layer is made, because that layer starts the update.
  if (const std::string problem = missingSettings(); !problem.empty()) {
    logLine(LogLevel::Error, "client.ini", problem);
    app().device.messageBoxAndWait(problem, kNotice);
    app().quit(1);
    return false;
  }
  const std::string& icon = settings().windowIcon;
  engine::setWindowTitle(settings().windowTitle, icon.empty() ? "" : app().files.packagedFolder() + icon);

  Scene* const first = make<Scene>();
  first->addChild(firstLayer());
  app().scenes.replace(first);
  // Follows the making of the layer: KUpdateLayer puts its own label into the same slot, and the
  // later one replaces it.
  showVersion();
  if (const std::string problem = unreadableSettings(); !problem.empty())
    app().device.messageBox(problem, kNotice);
  return true;
}

Node* GameApplication::firstLayer() { return make<KUpdateLayerVN>(); }

void GameApplication::toBackground() { bInBackground = true; }

void GameApplication::toForeground() {
  bInBackground = false;
  // Restarting the clock and skipping one breath belong together: the time spent in the background
  // isn't made up for.
  timerStart.Start();
  bSkipBreatheOnce = true;
  g_lastForegroundMs = app().clock.steadyMs();
}

void loadEarlyTables() {
  ZELPropertyManager& properties = *ZELPropertyManager::getInstance();
  const struct {
    std::string file;
    bool (ZELPropertyManager::*load)(const std::string&);
  } tables[] = {{"datas/magic/0000.pro", &ZELPropertyManager::loadMagicProperty},
                {"datas/tables/characterstatebase.tbl", &ZELPropertyManager::loadCharacterStateBase}};
  // A table that fails is logged and the next is still tried, so one damaged file doesn't keep the
  // other from loading.
  for (const auto& table : tables) {
    if (!(properties.*table.load)(table.file))
      logLine(LogLevel::Error, "tables", "missing or damaged: " + table.file);
  }
}

void setNotificationNode(Node* node, Vec2 at) {
  Node& overlay = app().scenes.overlay();
  overlay.removeChild(kNotification);
  node->setPosition(at);
  overlay.addChild(node, 0, kNotification);
}

float contentScale(float frameHeight) {
  // A height of 1080 picks 1200 x 696 and gives min(2.175, 2.5) = 2.175. A height of 600 picks
  // 1040 x 603.2 and gives 1.885. Exactly 540 isn't above the medium limit, so it gives 1.6875.
  // The smaller ratio keeps the base layout within both sides.
  const Size size = frameHeight > kLargeDesign.height    ? kExtraDesign
                    : frameHeight > kMediumDesign.height ? kLargeDesign
                                                         : kMediumDesign;
  return std::min(size.height / kBaseDesign.height, size.width / kBaseDesign.width);
}
