/*
 * Holds the open map in m_place and steers which part of it is loaded, ordered for painting and
 * shown. A new focus goes through moveView, which asks for the regions around it; Breathe collects
 * those that have been read and renews the preprocessed scene after a change. Moving things enter
 * the painting order through MoveObject, which hands their leaves to the tree, while the callers
 * own them. The view and the map's picture share one focus plus a dragged offset, and
 * FollowMapMove decides which of the two the drag moves. Without an open map the operations do
 * nothing or give neutral values.
 */
#include "older/world/map/KScenePlaceC.h"

#include <algorithm>

#include "core/settings/KIniFile.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/ScenePlace.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

using engine::textf;

namespace {

constexpr int kMostRegions = 16'384;       // of a map; more are a broken file
constexpr int kAside = 140, kAbove = 180;  // map units around the screen that are painted too

std::string value(const KIniFile& list, const std::string& key, const char* absent) {
  char text[128];
  list.GetString("List", key.c_str(), absent, text, sizeof text);
  return text;
}

// Both ends belong to the map, so 3 to 5 is three regions wide. Each side is limited before the
// product is formed, which therefore stays within 2^28 and fits into 32 bits.
bool isSound(const RECT& bounds) {
  const auto width = bounds.right - bounds.left + 1, height = bounds.bottom - bounds.top + 1;
  return bounds.left >= 0 && bounds.top >= 0 && width > 0 && height > 0 && width <= kMostRegions &&
         height <= kMostRegions && width * height <= kMostRegions;
}

}  // namespace

// Constructor and destructor stand here because the header only declares Place, and unique_ptr
// needs the whole type to delete it.
KScenePlaceC::KScenePlaceC() = default;
KScenePlaceC::~KScenePlaceC() = default;

// The old map is closed first, so a failure leaves none open. The new one is built aside and
// becomes m_place only when its data has been read.
bool KScenePlaceC::OpenPlace(int mapId) {
  ClosePlace();
  KIniFile list, world;
  if (!list.Load("\\settings\\MapList.ini")) return false;
  const std::string key = std::to_string(mapId), folder = value(list, key, "");
  if (folder.empty() || !world.Load(textf("\\maps\\%s.wor", folder.c_str()).c_str())) {
    engine::logLine(engine::LogLevel::Error, "map", textf("%d has no world file", mapId));
    return false;
  }
  auto place = std::make_unique<Place>(mapId, "\\maps\\" + folder, m_regionLoaded);
  // The last part of the folder serves as the name if the list has none: "a\b" gives "b", and a
  // folder without a backslash is taken whole.
  const size_t last = folder.find_last_of('\\');
  place->name = value(list, key + "_name", folder.substr(last == std::string::npos ? 0 : last + 1).c_str());
  place->type = value(list, key + "_MapType", "Others");
  world.GetRect("MAIN", "rect", &place->bounds);
  if (!isSound(place->bounds)) {
    engine::logLine(engine::LogLevel::Error, "map", textf("%d has no valid extent", mapId));
    // The map opens nevertheless. As both ends count, the empty rectangle stands for region 0, 0
    // alone.
    place->bounds = {};
  }
  RECT shown = place->bounds;
  int corner[2];  // where the picture begins, if not with the map
  if (world.GetInt2("MAIN", "MapLTRegionIndex", corner) == 2) {
    shown.left = std::clamp(corner[0], 0, kMostRegions);
    shown.top = std::clamp(corner[1], 0, kMostRegions);
  }
  place->picture.Load(shown, place->folder);
  place->picture.SetShowElemsFlag(m_shownOnMap);
  place->picture.SetSize(m_mapWidth, m_mapHeight);
  m_place = std::move(place);
  m_place->initMapInfo();
  return true;
}

void KScenePlaceC::ClosePlace() {
  m_paints = false;
  if (!m_place) return;
  m_place.reset();
  gameLayer().FreeAllSprite();
}

void KScenePlaceC::LoadIni(const KIniFile* background) {
  if (m_place) m_place->background = SceneBackground(background);
}

// The focus is rounded down to cells: 1000, 1000 becomes 31, 15.
KScenePlaceC::SceneName KScenePlaceC::GetSceneNameAndFocus() const {
  if (!m_place) return {};
  return {m_place->name, m_place->type, m_place->id, m_place->focusX / 32, m_place->focusY / 64};
}

const std::string& KScenePlaceC::folder() const {
  // Lives on after the call, so the returned reference stays valid without a map.
  static const std::string none;
  return m_place ? m_place->folder : none;
}

tagRECT KScenePlaceC::regions() const { return m_place ? m_place->bounds : RECT{}; }

// ---- The view

void KScenePlaceC::SetFocusPosition(int x, int y, int, bool) {
  // While the view follows the dragged picture, a new focus is only noted; FollowMapMove(false)
  // goes back to it.
  if (!m_place) return;
  if (m_place->followsPicture) {
    m_place->parkedX = x;
    m_place->parkedY = y;
    return;
  }
  moveView(x, y);
}

void KScenePlaceC::moveView(int x, int y) {
  Place& place = *m_place;
  // Without a focus yet, even an unchanged 0, 0 has to go on, or the first regions would not be
  // requested.
  if (place.hasFocus && x == place.focusX && y == place.focusY) return;
  place.focusX = x;
  place.focusY = y;
  SubWorld->LookAt(x, y, 0);
  place.picture.SetFocusPosition(x + place.pictureX, y + place.pictureY);
  const map::Region region = map::regionAt(x, y);
  // Has to be worked out before hasFocus is set and before the regions get their new focus, as it
  // compares with the old one.
  const bool isFar = !place.hasFocus || !map::isBeside(region, place.regions.focus());
  place.hasFocus = true;
  if (region == place.regions.focus()) return;
  // Buildings in the painting order point to records of the loaded regions, so this comes before
  // the regions are exchanged.
  place.ClearPreprocess();
  place.regions.SetRegionsToLoad(region);
  place.regions.collect();
  // After a jump nothing around the new focus can be expected to be there, so the main thread
  // waits. A step into a neighboring region goes on at once, and Breathe collects the rest.
  if (isFar) place.regions.waitForProcessArea();
  place.isChanged = true;
}

void KScenePlaceC::FocusToPlayer() {
  int x = 0, y = 0;
  Player[1].npc().GetMpsPos(&x, &y);
  SetFocusPosition(x, y);
}

void KScenePlaceC::GetSceneFocus(int& mapId, int& x, int& y) const {
  mapId = m_place ? m_place->id : -1;
  x = m_place ? m_place->focusX : 0;
  y = m_place ? m_place->focusY : 0;
}

void KScenePlaceC::GetFocusPosition(int& x, int& y, int& height) const {
  int id = 0;
  GetSceneFocus(id, x, y);
  height = 0;
}

void KScenePlaceC::SetRepresentAreaSize(int width, int height) {
  m_width = width;
  m_height = height;
}

// Heights count twice, as a pixel down is two map units. For a screen of 800 x 600 and the focus
// 1000, 2000 this gives 460 to 1540 across and 1220 to 2900 down, that is 780 units above the
// focus and 900 below it.
RECT KScenePlaceC::Place::view(int width, int height) const {
  const int left = focusX - width / 2 - kAside, top = focusY - height - kAbove;
  return {left, top, left + width + 2 * kAside, top + 2 * height + 480};
}

void KScenePlaceC::ViewPortCoordToSpaceCoord(int& x, int& y, int height) const {
  SubWorld->GetMpsByLocalPosition(x, y, height);
}

// The change may come from a region collected just now or from an earlier moveView, so several
// moves between two ticks cost one Preprocess. The preload list waits until all regions are there.
void KScenePlaceC::Breathe() {
  if (!m_place) return;
  if (m_place->regions.collect()) m_place->isChanged = true;
  if (m_place->isChanged) m_place->Preprocess();
  if (m_place->regions.isComplete()) PreLoadProcess();
}

void KScenePlaceC::PreLoadProcess() {
  if (m_place) m_place->regions.PreLoadProcess();
}

std::span<const KScenePlaceC::PreLoad> KScenePlaceC::preLoads() const {
  return m_place ? m_place->regions.preLoads() : std::span<const PreLoad>{};
}

// ---- Whatever moves

bool KScenePlaceC::isInProcessArea(int x, int y) const {
  return m_place && m_place->hasFocus && map::isBeside(map::regionAt(x, y), m_place->regions.focus());
}

SceneLeaf KScenePlaceC::AddObject(unsigned descriptor, int id, int x, int y, int param, int layers) {
  SceneLeaf leaf;
  MoveObject(descriptor, id, x, y, param, leaf, layers);
  return leaf;
}

void KScenePlaceC::MoveObject(unsigned descriptor, int id, int x, int y, int param, SceneLeaf& leaf,
                              int layers) {
  constexpr int kInFront = 6;  // of buildings at the same place
  // Destroying the leaf also takes it out of the painting order.
  if (layers == 0 || !isInProcessArea(x, y)) return leaf.reset();
  if (!leaf) leaf = std::make_unique<KIpotLeaf>();
  leaf->descriptor = descriptor;
  leaf->id = id;
  leaf->param = param;
  leaf->layers = layers;
  // A larger y is nearer and painted later: something at y 100 is sorted as 106 and so comes after
  // a point at 104.
  const POINT place{x, y + kInFront};
  // The fields above are renewed in any case, but the tree is left alone if the place is the same.
  // A leaf without a holder is in no list and must be inserted even then.
  if (leaf->holder && leaf->point == place) return;
  // Must precede the new point, because the lists are sorted by y and a changed point would break
  // their order.
  leaf->Pluck();
  leaf->point = place;
  m_place->tree.AddLeafPoint(leaf.get());
}

// `set` reads the noted building when it is called, so it first turns off the old one and, after
// the assignment, turns on the new one. A negative number highlights none, and a region that isn't
// loaded is passed over.
void KScenePlaceC::SetHightLightSpecialObject(int column, int row, int number) {
  if (!m_place) return;
  const auto set = [this](bool on) {
    KScenePlaceRegionC* const region = m_place->regions.GetLoadedRegion(m_place->highlightedRegion);
    if (region && m_place->highlighted >= 0)
      region->SetHightLightSpecialObject(static_cast<unsigned>(m_place->highlighted), on);
  };
  set(false);
  m_place->highlightedRegion = {column, row};
  m_place->highlighted = number;
  set(true);
}

// Without a map or dynamic lights nothing casts a shadow. Positions are taken relative to the
// corner of the region up and left of the focus, the same origin the light map is filled with.
bool KScenePlaceC::CanLighting(int x1, int y1, int x2, int y2) const {
  if (!m_place || !m_hasDynamicLights) return true;
  const map::Region focus = m_place->regions.focus();
  int left = 0, top = 0;
  GetRegionLeftTopPos(focus.column - 1, focus.row - 1, left, top);
  // Filled on the first question only; later ones reuse it for as long as isLightKnown stays set.
  if (!std::exchange(m_place->isLightKnown, true)) m_place->light.fill(m_place->tree, {left, top});
  return m_place->light.CanLighting(x1 - left, y1 - top, x2 - left, y2 - top);
}

// ---- The picture of the whole map

void KScenePlaceC::PaintMap(int x, int y) {
  if (m_place) m_place->picture.PaintMap(x, y);
}

void KScenePlaceC::SetMapParam(unsigned shown, int size) {
  m_shownOnMap = shown;
  if (shown) {
    // 300 x 200 pixels arrive as 200 * 65536 + 300 = 13107500.
    m_mapWidth = size & 0xFFFF;
    m_mapHeight = size >> 16;
  }
  if (!m_place) return;
  m_place->picture.SetShowElemsFlag(m_shownOnMap);
  m_place->picture.SetSize(m_mapWidth, m_mapHeight);
}

// While the view follows, the offset moves the view away from the parked focus; otherwise it
// shifts only the picture and the view stays.
void KScenePlaceC::SetMapFocusPositionOffset(int dx, int dy) {
  if (!m_place) return;
  if (m_place->followsPicture) return moveView(m_place->parkedX + dx, m_place->parkedY + dy);
  m_place->pictureX = dx;
  m_place->pictureY = dy;
  m_place->picture.SetFocusPosition(m_place->focusX + dx, m_place->focusY + dy);
}

// The picture doesn't jump at the switch. With the focus at x 1000 and an offset of 100, turning
// it on parks 1000, clears the offset and moves the view to 1100; turning it off makes the offset
// 100 again and returns the view to 1000. The picture shows 1100 throughout. The offset must be
// set before moveView, which adds it.
void KScenePlaceC::FollowMapMove(bool on) {
  if (!m_place || m_place->followsPicture == on) return;
  Place& place = *m_place;
  place.followsPicture = on;
  if (on) {
    place.parkedX = place.focusX;
    place.parkedY = place.focusY;
    const int x = place.focusX + std::exchange(place.pictureX, 0),
              y = place.focusY + std::exchange(place.pictureY, 0);
    moveView(x, y);
  } else {
    place.pictureX = place.focusX - place.parkedX;
    place.pictureY = place.focusY - place.parkedY;
    moveView(place.parkedX, place.parkedY);
  }
}

// Focus and offset mean the same in both modes: their sum is the middle of the shown picture. The
// result is false if the picture isn't loaded, although the fields are filled then.
bool KScenePlaceC::GetMapInfo(KSceneMapInfo& info) const {
  if (!m_place) return false;
  const Place& place = *m_place;
  const RECT map = place.picture.GetMapRect();
  // The border is twice the reach of the view: 1080 and 1560 units for a screen of 800 x 600. On a
  // map smaller than both borders the range shrinks to a single value instead of turning negative.
  const int aside = 2 * (m_width / 2 + kAside), above = 2 * (m_height + kAbove);
  info.left = static_cast<int>(map.left) + aside;
  info.top = static_cast<int>(map.top) + above;
  info.right = std::max(info.left, static_cast<int>(map.right) - aside);
  info.bottom = std::max(info.top, static_cast<int>(map.bottom) - above);
  const bool follows = place.followsPicture;
  info.focusX = follows ? place.parkedX : place.focusX;
  info.focusY = follows ? place.parkedY : place.focusY;
  info.offsetX = follows ? place.focusX - place.parkedX : place.pictureX;
  info.offsetY = follows ? place.focusY - place.parkedY : place.pictureY;
  return place.picture.isLoaded();
}

bool KScenePlaceC::GetMapSizePosInfo(KSceneMapSizePos& position) const {
  if (m_place) m_place->picture.GetMapSizePos(position);
  return m_place != nullptr;
}

void KScenePlaceC::DrawGreenLine(int x, int y, int mode) {
  if (m_place) m_place->picture.SetGreenLine(x, y, mode);
}

void KScenePlaceC::DelGreenLine() {
  if (m_place) m_place->picture.DelGreenLine();
}
