/*
 * Shows the map of the current scene and sends the player to a place on it. Places come from the
 * typed coordinates or from taps on the picture, and both ways end in runTo, which checks canRun,
 * marks the goal and starts the run. Refusals are told through warn, with text keys that
 * MapRefusals supplies for the common cases. init adds the map before the controls.
 */
#include "legacy/ui/maps/KuiMaxMap.h"

#include <algorithm>

#include "core/text/Translate.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/kit/SprFrame.h"
#include "world/map/FaceBook_link.h"
#include "world/map/KScenePlaceC.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"

namespace {

constexpr Size kWindow{618, 400};
constexpr int kStepX = 256, kStepY = 512;  // map units of a step of the coordinates

// "215/118", or one number for both. Nothing if there is anything else.
std::optional<OlderMap::Place> placeOf(const std::string& text) {
  // Only the characters are checked, not the form: "/" passes and gives 0/0, and in "1/2/3" the
  // second number ends at the next slash, giving 1/2.
  if (text.empty() || text.find_first_not_of("0123456789/") != std::string::npos) return std::nullopt;
  const size_t slash = text.find('/');
  const auto number = [](const std::string& digits) {
    // Keeps the lower 16 bits, so 65537 becomes 1. This also keeps the products with the steps
    // below within an int.
    return static_cast<int>(std::strtol(digits.c_str(), nullptr, 10) & 0xFFFF);
  };
  const int x = number(text.substr(0, slash));
  // "215/118" becomes 55040, 60416. "215" alone uses the number for both and becomes 55040,
  // 110080, as the steps differ.
  return OlderMap::Place{x * kStepX,
                         (slash == std::string::npos ? x : number(text.substr(slash + 1))) * kStepY};
}

}  // namespace

bool KuiMaxMap::init() {
  if (!OlderDialog::init({.panel = "\\spr\\Ui3\\activityguide\\activityguideui.spr", .modal = false}))
    return false;
  addDialogData();
  addControls();
  return true;
}

void KuiMaxMap::addDialogData() {
  const Size size = panel().size();
  // Shrinks the map on a small panel. 24 leaves 12 at each side; 76 leaves 16 below and 60 above
  // for the row with the name, the field and the buttons.
  const Size window{std::min(kWindow.width, size.width - 24), std::min(kWindow.height, size.height - 76)};
  m_map = panel().add(
      OlderMap::create(
          {.window = window, .flagScale = 2, .dotSize = 8, .showsPlaces = true, .showsGoal = true}),
      {std::round((size.width - window.width) / 2), 16}, 1);
  m_map->whenTapped([this](const OlderMap::Tap& tap) { tapped(tap); });
  const std::string name = translate(g_ScenePlace->GetSceneNameAndFocus().name.c_str());
  Label* const title = addText(name, {28, size.height - 32}, 18, {0, 255, 0});
  title->setAnchor({0, 0.5f});
}

void KuiMaxMap::addControls() {
  const float y = panel().size().height - 32, middle = panel().size().width / 2;
  m_field = panel().add(EditBox::create({84, 30}, "ui/btn/btn_bg_auto.png"), {middle, y}, 1);
  m_field->setStyle({.size = 14, .color = {255, 255, 0}, .font = _language_FontPath});
  m_field->setPlaceholder("0/0", {.size = 14, .color = {255, 255, 0}, .font = _language_FontPath});
  m_field->setMaxLength(12);
  m_field->setName("place");
  if (Button* const go =
          addButton("\\ui\\maxmap\\btn_location.spr", {middle + 100, y}, [this] { oktouchEvent(); }))
    go->setName("go");
  if (Button* const close =
          addButton("\\ui\\maxmap\\btn_close.spr", {middle + 240, y}, [this] { buttonCallBackFunc(); }))
    close->setName("close");
}

void KuiMaxMap::warn(const char* key) {
  ccMessageBox_new(coreText(key).c_str(), coreText("G_TITLE_NOTIFY").c_str(), false, 1);
}

void KuiMaxMap::oktouchEvent() {
  // Checked before the text is read, so a player who can't run hears that reason and not a
  // complaint about the input. runTo checks again because taps reach it directly.
  if (!canRun()) return;
  if (g_fp->isFollowing()) return warn(MapRefusals().isLoading);
  const std::string text = m_field->text();
  if (text.empty()) return warn("MaxMap_Not_Null");
  const auto place = placeOf(text);
  if (!place) return warn("Input_Invalid_Number");
  runTo(*place);
}

void KuiMaxMap::tapped(const OlderMap::Tap& tap) {
  // A first tap only marks the place; the second one sends the player there.
  if (!tap.isSecond) return m_map->showGoal(tap.place);
  g_fp->setFaceBookState(0, false);
  runTo(tap.place);
}

bool KuiMaxMap::canRun(const MapRefusals& refusals) {
  const bool isLoading = !g_ScenePlace->isOpen();
  // Running needs an open scene and no automatic play. Without a core shell, automatic play counts
  // as off. If both reasons apply, the loading one is told.
  if (!isLoading && !(g_pCoreShell && g_pCoreShell->GetAutoplayid(true))) return true;
  warn(isLoading ? refusals.isLoading : refusals.playsByItself);
  return false;
}

bool KuiMaxMap::runTo(OlderMap::Place place, const MapRefusals& refusals) {
  if (!canRun(refusals)) return false;
  m_map->showGoal(place);
  if (!g_fp->goTo(place.x, place.y)) warn(refusals.isNowhere);
  // The result tells whether the place lies on the map, not whether a way was found: goTo may fail
  // and warn while this still returns true.
  return g_ScenePlace->checkPos(place.x, place.y).first >= 0;
}

void KgameWorld::maxmapCallBackFunc(Node*) {
  if (isOpen(slot::kWorldMap)) return close(slot::kWorldMap);
  open(slot::kWorldMap, KuiMaxMap::create());
}
