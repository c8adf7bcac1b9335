/*
 * Shows the large world map and sends the player to a place that is tapped or typed. Taps go
 * through tapped, the go key and the field's confirmation through oktouchEvent; both end in
 * choose, which marks the goal and starts the run through g_fp. m_kept is the place that the empty
 * field stands for, m_goal the last one that a run was asked for. canRun refuses while no scene is
 * open or the player is on automatic.
 */
#include "older/windows/maps/KuiMaxMap.h"

#include <algorithm>

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kGo{W / 2, H - 19}, kField{W / 2 + 100, H - 19}, kMap{W / 2, 207}, kClose{W / 2, 13};
constexpr PanelLength kMapWidth = W - 40;
constexpr float kMapHeight = 374;

// "215/118", or one number for both. Nothing if there is anything else.
std::optional<OlderMap::Place> placeOf(const std::string& text) {
  // "215/118" gives 215 steps across and 118 down the second axis, "215" gives 215 for both. A
  // missing number counts as 0, as in "/5"; a third one is ignored; and 70000 wraps to 4464
  // through the mask of 16 bits.
  if (text.empty() || text.find_first_not_of("0123456789/") != std::string::npos) return std::nullopt;
  const size_t slash = text.find('/');
  const auto number = [](const std::string& digits) {
    return static_cast<int>(std::strtol(digits.c_str(), nullptr, 10) & 0xFFFF);
  };
  const int x = number(text.substr(0, slash));
  return OlderMap::Place{
      x * OlderMap::kStepX,
      (slash == std::string::npos ? x : number(text.substr(slash + 1))) * OlderMap::kStepY};
}

}  // namespace

bool KuiMaxMap::init() {
  Look look{.panel = "\\spr\\Ui3\\activityguide\\activityguideui.spr", .modal = false};
  if (sprFrame(look.panel, 0).empty())  // the map itself is enough to see
    look = {.size = app().screen.visibleSize(), .color = {0, 0, 0, 0}, .modal = false};
  if (!OlderDialog::init(look)) return false;
  addDialogData();
  return true;
}

void KuiMaxMap::addDialogData() {
  const Size size = panel().size();
  // The tap handler set here uses m_field, which addField creates next; both must exist before the
  // first tap arrives.
  addMap({kMapWidth.of(size.width), kMapHeight}, kMap);
  addField({70, 24}, "ui/editbg.png", kField, 16);
  Button* const go = panel().add(OlderButton::create("ui/textbg.png"), kGo.on(size), 1);
  go->setSlices(true);
  go->setSize({90, 28});
  go->setTitle("Bản đồ", {.size = 14, .font = _language_FontPath});
  go->setName("go");
  go->whenClicked([this] { oktouchEvent(); });
  if (Button* const close =
          addButton("\\spr\\Ui3\\activityguide\\closebutton.spr", kClose, [this] { buttonCallBackFunc(); }))
    close->setName("close");
}

void KuiMaxMap::addMap(Size window, PanelPlace place) {
  const Vec2 middle = place.on(panel().size());
  panel().add(Sprite::create("ui/selcolor.png"), middle)->setSize(window);
  // Rounded to whole units, so that a panel of odd size doesn't put the map at half a unit.
  m_map = panel().add(OlderMap::create({.window = window, .isLarge = true}),
                      {std::round(middle.x - window.width / 2), std::round(middle.y - window.height / 2)}, 1);
  m_map->whenTapped([this](const OlderMap::Tap& tap) {
    keep(tap.place);
    tapped(tap);
  });
}

void KuiMaxMap::keep(OlderMap::Place place) {
  m_kept = place;
  // The text is emptied and the place shown as placeholder, so typing starts afresh, and
  // oktouchEvent reads an empty field as m_kept.
  m_field->setText("");
  m_field->setPlaceholder(placeText(place), m_fieldStyle);
}

void KuiMaxMap::addField(Size size, const char* picture, PanelPlace at, float letters) {
  m_field = panel().add(EditBox::create(size, picture), at.on(panel().size()), 1);
  m_fieldStyle = {.size = letters, .color = {255, 255, 0}, .font = _language_FontPath};
  m_field->setStyle(m_fieldStyle);
  m_field->setPlaceholder("0/0", m_fieldStyle);
  // Enough for the longest pair within 16 bits: "65535/65535" has 11 characters.
  m_field->setMaxLength(12);
  m_field->setName("place");
  m_field->whenConfirmed([this] {
    m_field->beginEditing();  // a refused place can be corrected at once
    oktouchEvent();
  });
}

void KuiMaxMap::warn(const char* key) { showBox(coreText(key), coreText("G_TITLE_NOTIFY")); }

void KuiMaxMap::oktouchEvent() {
  if (!canRun()) return;
  const std::string text = m_field->text();
  const auto place = text.empty() ? m_kept : placeOf(text);
  if (g_fp->isFollowing()) {
    // During a run, asking for the same goal again is passed over silently, but only if the run
    // was started from the map; another place, or none, brings the refusal.
    const bool isRepeated = place && place == m_goal && g_fp->chosenBy() == ChosenBy::Map;
    if (!isRepeated) warn(MapRefusals().isLoading);  // a double click needs no refusal
    return;
  }
  if (!place) return warn(text.empty() ? "MaxMap_Not_Null" : "Input_Invalid_Number");
  choose(*place, true);
  // The field is cleared only when the run has begun; a refused text stays there to be corrected.
  if (g_fp->isFollowing()) keep(*place);
}

void KuiMaxMap::tapped(const OlderMap::Tap& tap) {
  // The first tap only marks the place. The second resets g_fp before choosing and, unlike
  // oktouchEvent, isn't held back by a run in progress.
  if (!tap.isSecond) return m_map->showGoal(tap.place);
  g_fp->setFaceBookState(0, false);
  choose(tap.place, true);
}

bool KuiMaxMap::canRun(const MapRefusals& refusals) {
  const bool isLoading = !g_ScenePlace->isOpen();
  // The scene is tested first, so the question about automatic play is put only when a scene is
  // open.
  if (!isLoading && !ask(query::IsAutomatic{.orPaused = false})) return true;
  warn(isLoading ? refusals.isLoading : refusals.playsByItself);
  return false;
}

bool KuiMaxMap::choose(OlderMap::Place place, bool runs, const MapRefusals& refusals) {
  if (!canRun(refusals)) return false;
  m_map->showGoal(place);
  if (runs) m_goal = place;
  const bool isOnMap = g_fp->isOnMap(place.x, place.y);
  // goTo is called only for a place on the map. The result tells whether the place is on the map,
  // not whether the run began: a failed goTo warns but still returns true.
  if (!isOnMap || (runs && !g_fp->goTo(place.x, place.y))) warn(refusals.isNowhere);
  return isOnMap;
}

void KgameWorld::maxmapCallBackFunc(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // If the window's slot is already taken care of by closing or raising, no second map is created.
  if (closeOrRaise(slot::kWorldMap)) return;
  open(slot::kWorldMap, KuiMaxMap::create());
}
