/*
 * Fills the models' hook table with lambdas that forward to the toast, the number pad and the
 * sound manager, so models reach these without naming a GUI class.
 */
#include "gui/ModelWiring.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "model/ModelHooks.h"
#include "render/sound/ZELSoundManager.h"

void connectModelsToGui() {
  ModelHooks& hooks = modelHooks();
  hooks.showToast = [](const std::string& text) { ZELGameGuiManager::showToast(text); };
  hooks.askForCode = [](const std::string& title, const std::string& hint, ModelHooks::CodeEntered entered) {
    ZELGuiNumPad::show(title, hint, std::move(entered));
  };
  hooks.playMusic = [](const std::string& name) { ZELSoundManager::getInstance()->playBackMusic(name); };
}
