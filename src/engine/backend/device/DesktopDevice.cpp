/*
 * The Device service for a desktop: fixed or SDL-based answers to the queries a phone would get,
 * message boxes, and web pages opened in the user's browser. Queries are registered by name in the
 * constructor. Message boxes are drawn by the engine itself, so waiting for one means running
 * frames from within the call. Browsers are started as child processes, whose ids are kept until
 * they have been reaped.
 */
#include "engine/backend/device/DesktopDevice.h"

#include <SDL.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <vector>

#include "engine/backend/sound/Microphone.h"
#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/widget/MessageBox.h"

extern char** environ;

namespace engine {
namespace {

constexpr char kVersionName[] = "1.0.0", kVersionCode[] = "100";
constexpr int kAndroidVersion = 33;  // the game refuses phones up to 24

// Asks the first display; 0 means that the rate is unknown.
float refreshRate() {
  SDL_DisplayMode mode;
  return SDL_GetCurrentDisplayMode(0, &mode) == 0 ? static_cast<float>(mode.refresh_rate) : 0;
}

float batteryLevel() {
  // SDL also reports an unknown charge as -1, so callers see one value for "no battery" and "can't
  // tell".
  int percent = -1;
  const SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
  return state == SDL_POWERSTATE_NO_BATTERY ? -1 : static_cast<float>(percent);
}

// A web address that the browser reads as one argument and never as an option.
bool isWebAddress(const std::string& url) {
  // Without a colon this is the length, where compare() finds an empty text and the address is
  // refused; npos would make it throw.
  const size_t colon = std::min(url.find(':'), url.size());
  std::string scheme = url.substr(0, colon);
  for (char& c : scheme) c = static_cast<char>(SDL_tolower(c));
  return (scheme == "http" || scheme == "https") && url.compare(colon, 3, "://") == 0 &&
         std::all_of(url.begin(), url.end(),
                     [](char c) { return static_cast<unsigned char>(c) > ' ' && c != 127; });
}

// Starts a program that inherits neither our sockets, which it would keep open, nor our signal settings.
// Returns its process id, or 0 on failure.
pid_t startProgram(std::string program, std::string word) {
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
#ifdef __GLIBC__
  // Closes everything above standard error in the child; input, output and error output stay
  // shared.
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
#endif
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  sigset_t signals;
  sigemptyset(&signals);
  // The mask is copied into the attributes, so the same set can be filled again for the signals to
  // reset.
  posix_spawnattr_setsigmask(&attributes, &signals);
  // A signal that is ignored here would stay ignored in the new program, which may rely on SIGPIPE
  // to end it.
  sigaddset(&signals, SIGPIPE);
  posix_spawnattr_setsigdefault(&attributes, &signals);
  // Without these flags the mask and the defaults set above would have no effect.
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK | POSIX_SPAWN_SETSIGDEF);
  // The arguments must be writable, hence the parameters by value. No shell takes part, so the
  // word arrives exactly as it is.
  char* const words[] = {program.data(), word.data(), nullptr};
  pid_t process = 0;
  // Searches PATH, and returns the error number instead of setting errno.
  const int problem = posix_spawnp(&process, words[0], &files, &attributes, words, environ);
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&files);
  if (problem == 0) return process;
  logLine(LogLevel::Error, "Device", "can't start " + program + ": " + std::strerror(problem));
  return 0;
}

class DesktopDevice : public Device {
 public:
  explicit DesktopDevice(std::function<bool()> frame) : m_frame(std::move(frame)) {
    provide("getAndroidVersion", [](const std::string&) { return kAndroidVersion; });
    provide("getDeviceRefreshRate", [](const std::string&) { return refreshRate(); });
    provide("getBatteryLevel", [](const std::string&) { return batteryLevel(); });
    provide("getVersionCode", [](const std::string&) { return std::string(kVersionCode); });
    provide("getInstallerPackage", [](const std::string&) { return std::string(); });
    provide("getStoragePath", [](const std::string&) { return std::string(); });  // the writable folder
    provideMicrophone(*this);
  }

  void messageBox(const std::string& text, const std::string& title) override {
    // The texts are copied, as the caller's strings may be gone when the box is shown.
    app().later([text, title] { showMessageBox(text, title); });
  }

  void messageBoxAndWait(const std::string& text, const std::string& title) override {
    showMessageBox(text, title);
    // Each turn runs a whole frame, so other game code runs before this returns. The wait also
    // ends when the frame function answers false, even with the box still open.
    while (isMessageBoxOpen() && m_frame()) {
    }
  }

  bool openUrl(const std::string& url) override {
    if (!isWebAddress(url)) return false;
    // Reaps finished ones.
    std::erase_if(m_browsers, [](pid_t one) { return waitpid(one, nullptr, WNOHANG) != 0; });
    const pid_t browser = startProgram("xdg-open", url);
    // True means that the opener was started, not that a page was shown.
    if (browser == 0) return false;
    m_browsers.push_back(browser);
    return true;
  }

  void keepScreenOn(bool on) override {
    if (on) {
      SDL_DisableScreenSaver();
    } else {
      SDL_EnableScreenSaver();
    }
  }
  std::string versionName() const override { return kVersionName; }

 private:
  std::function<bool()> m_frame;
  // Browsers started and not yet reaped. waitpid answers 0 for one that still runs; any other
  // answer, an error included, takes it off the list at the next openUrl.
  std::vector<pid_t> m_browsers;
};

}  // namespace

// `frame` runs one frame for messageBoxAndWait and answers false to stop the waiting.
std::unique_ptr<Device> makeDevice(std::function<bool()> frame) {
  return std::make_unique<DesktopDevice>(std::move(frame));
}

}  // namespace engine
