#pragma once
// What the models need of the running game, which they may not include. The game sets these; each does
// nothing until then. Main thread.
#include <functional>
#include <string>

struct ModelHooks {
  using CodeEntered = std::function<void(const std::string& digits)>;

  std::function<void(const std::string& text)> showToast = [](const std::string&) {};
  std::function<void(const std::string& title, const std::string& hint, CodeEntered)> askForCode =
      [](const std::string&, const std::string&, const CodeEntered&) {};
  std::function<void(const std::string& name)> playMusic = [](const std::string&) {};

  std::function<std::string()> countryOfMap = [] { return std::string(); };  // its name; "": no map
  std::function<void()> countryWarChanged = [] {};
};

inline ModelHooks& modelHooks() {
  static ModelHooks hooks;
  return hooks;
}
