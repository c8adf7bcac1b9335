// The world map's frame, its gestures, and what the player can do with a place.
#include "gui/hud/maps/ZELGuiMaxMap.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/maps/WorldMapData.h"
#include "gui/windows/quests/QuestActions.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "protocol/Items.h"
#include "protocol/Send.h"
#include "protocol/Travel.h"
#include "render/map/ZELMapLayer.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The smallest zoom shows the whole picture. Each wheel step multiplies or divides the zoom by
// 1.15.
constexpr float kMinZoom = 1, kMaxZoom = 4, kWheelZoom = 1.15f;
constexpr float kLongestTap = 12;    // points of finger travel
constexpr float kSnapDistance = 14;  // points on the screen
constexpr float kMarkRefreshSeconds = 0.5f, kTeamRefreshSeconds = 2;
constexpr float kStripHeight = 74;

void toast(const std::string& text) { ZELGameGuiManager::showToast(text); }

// Uses the scene's file name, or the map layer's name if that is empty. With neither, the key is
// empty, and an empty key matches no choice.
std::string currentMapKey() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene) return "";
  return scene->m_mapFileName.empty() && scene->m_mapLayer ? scene->m_mapLayer->mapName()
                                                           : scene->m_mapFileName;
}

uint32_t playerCountry() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? player->countryId() : 0;
}

// The share is the button's position as a part of the strip's width: 0.28 in a strip of 340 points
// is about 95.
void addStripButton(Node& strip, const char* title, float share, std::function<void()> clicked) {
  constexpr float kScale = 0.6f;
  Button* button = strip.add(Button::create("UI/UIcommon/Button_B2_1.png", "UI/UIcommon/Button_B2_2.png"),
                             {share * strip.size().width, 22});
  button->setTitle(title, hudText(17, kWhite, 0));
  // The picture is widened where the title needs it.
  const Size picture = button->size() * kScale;
  // The button is resized instead of scaled, so its title isn't shrunk with the picture.
  button->setSlices(true);
  button->setSize({std::max(picture.width, button->title()->size().width + 20), picture.height + 4});
  button->whenClicked(std::move(clicked));
}

}  // namespace

ZELGuiMaxMap* ZELGuiMaxMap::create() { return make<ZELGuiMaxMap>(); }

// buildFrame has to come first, because it sets the rectangles by which the view and the side
// panel are placed. The lists and the map are filled in onEnter.
bool ZELGuiMaxMap::init() {
  if (!ZELGuiDialog::init("")) return false;
  setName("ZELGuiMaxMap");
  buildFrame();
  m_view = add(make<Node>(), viewOrigin(), 1);
  buildSidePanel(m_sideRect);
  listenToGestures();
  return true;
}

void ZELGuiMaxMap::buildFrame() {
  const Size screen = app().screen.visibleSize();
  addChild(LayerColor::create({0, 0, 0, 180}), -1);
  Sprite* background = add(Sprite::create("UI/UIcommon_01/background_big_02.png"), centerOf(screen));
  background->setScale(std::min(scaleToFit(background->size(), screen * 0.98f), 0.9f));
  // A background without a size, as when its picture is missing, would leave no room for the map,
  // so the whole screen is taken as the frame.
  const Rect frame = background->box().empty() ? Rect{0, 0, screen.width, screen.height} : background->box();

  const Rect inner{frame.x + 0.0077669905f * frame.width, frame.y + 0.017064847f * frame.height,
                   0.9825243f * frame.width, 0.9197952f * frame.height};
  // The panel wants 26.4% of the width, kept between 152 and 256 points, but never gets more than
  // 36%. A width of 800 gives about 211; a width of 400 gives 152 at first and then 144 by the
  // last limit.
  const float sideWidth = std::min(std::clamp(0.264f * inner.width, 152.f, 256.f), 0.36f * inner.width);
  m_sideRect = {inner.x + inner.width - sideWidth, inner.y, sideWidth, inner.height};
  // The map gets the rest, less a gap of 6 points.
  m_viewRect = {inner.x, inner.y, inner.width - sideWidth - 6, inner.height};

  addLabel(*this, "Bản đồ thế giới", hudText(19, kit::kTitleColor, 1, 200),
           {frame.x + frame.width / 2, frame.y + frame.height - 18}, kCentered);
  Button* close = add(Button::create("UI/comm/common_close.png"),
                      {frame.x + frame.width - 26, frame.y + frame.height - 18}, 10);
  close->setScale(0.6f);
  close->setName("CloseWorldMap");
  close->whenClicked([this] { closeCallback(); });
}

// Refreshes everything that may have changed since the window was last shown: the choices, the
// selected map, the lists and the marks.
void ZELGuiMaxMap::onEnter() {
  ZELGuiDialog::onEnter();
  const auto askForTeam = [] {
    ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
    // A team id of 0 means that the player has no team, and then nothing is asked.
    if (player && player->team().teamId != 0) ZELGuiTeam::RequestTeamPosition();
  };
  askForTeam();
  tasks().every(kTeamRefreshSeconds, "teamPositions", [askForTeam](float) { askForTeam(); });
  // Fingers left over from an earlier showing would otherwise count towards the next gesture.
  m_gesture = {};
  buildMapChoices();
  rebuild();
  // Works on a copy, because showActionMenu assigns m_destination while it still reads the name
  // passed to it. The strip comes back only if rebuild has kept the destination.
  if (const auto destination = m_destination) showActionMenu(destination->cell, destination->name);
  tasks().every(kMarkRefreshSeconds, "updateMaxMap", [this](float) {
    // The player, the route and the team are drawn on the current map only, so the marks of other
    // maps needn't be refreshed by the timer.
    if (isCurrentMapSelected()) updateMap();
  });
}

void ZELGuiMaxMap::onExit() {
  tasks().cancel("updateMaxMap");
  tasks().cancel("teamPositions");
  ZELGuiDialog::onExit();
}

void ZELGuiMaxMap::closeCallback() { removeFromParent(); }

// ---- The chosen map

void ZELGuiMaxMap::buildMapChoices() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  const std::string key = currentMapKey();
  m_choices = worldMapChoices(playerCountry(), key, scene ? scene->m_mapDisplayName : "");
  const auto current = std::ranges::find_if(
      m_choices, [&](const MapChoice& choice) { return isSameMapKey(choice.fileKey, key); });
  // If no choice matches, as when the current key is empty, the first one is selected.
  m_selected = current == m_choices.end() ? 0 : static_cast<int>(current - m_choices.begin());
}

// A destination belongs to the map on which it was picked, and stays while the window is closed.
void ZELGuiMaxMap::rebuild() {
  hideActionMenu();
  // Done before buildMapView, which would draw the old destination's cross on the new map.
  if (m_destinationMap != selectedMapFileKey()) m_destination.reset();
  rebuildMapList();
  buildMapView();
}

void ZELGuiMaxMap::selectMapChoice(int index) {
  // Choosing the selected map again changes nothing, so the zoom, the search and the open strip
  // are kept.
  if (index < 0 || index >= std::ssize(m_choices) || index == m_selected) return;
  m_selected = index;
  rebuild();
}

const ZELGuiMaxMap::MapChoice* ZELGuiMaxMap::selectedChoice() const {
  // Only the upper end needs a check, as m_selected isn't set to a negative number. The result is
  // null as long as there are no choices.
  return m_selected < std::ssize(m_choices) ? &m_choices[m_selected] : nullptr;
}

std::string ZELGuiMaxMap::selectedMapFileKey() const {
  return selectedChoice() ? selectedChoice()->fileKey : "";
}
// True only if there is a scene: without one the current key is empty, and empty keys are never
// the same. Callers rely on this when they use the scene without checking it.
bool ZELGuiMaxMap::isCurrentMapSelected() const {
  return isSameMapKey(selectedMapFileKey(), currentMapKey());
}

// ---- Gestures

void ZELGuiMaxMap::listenToGestures() {
  // A cancelled touch takes the same path as an ended one; otherwise its finger would stay in the
  // gesture, and the next touch would look like a second finger.
  const auto ended = [this](const Touch& touch) { touchEnded(touch); };
  listen({.began =
              [this](const Touch& touch) {
                touchBegan(touch);
                return true;
              },
          .moved = [this](const Touch& touch) { touchMoved(touch); },
          .ended = ended,
          .cancelled = ended,
          .area = this});
  whenWheel([this](Vec2 at, float amount) {
    if (amount != 0 && m_viewRect.contains(at))  // 0: a right click
      zoomAround(m_zoom * std::pow(kWheelZoom, -amount), at);
    return true;
  });
}

void ZELGuiMaxMap::touchBegan(const Touch& touch) {
  auto& touches = m_gesture.touches;
  // The first finger decides for the whole gesture whether it belongs to the side panel, even if
  // it later slides onto the map.
  if (touches.empty()) m_gesture.onPanel = m_sideRect.contains(touch.at);
  touches[touch.id] = touch.at;
  if (touches.size() != 2) return;
  // The distance and the zoom at the moment the second finger lands are the base for the whole
  // pinch.
  m_gesture.startDistance = touches.begin()->second.distance(touches.rbegin()->second);
  m_gesture.startZoom = m_zoom;
  // Two fingers on nearly the same spot don't start a pinch, since touchMoved divides by this
  // distance.
  m_gesture.pinching = m_gesture.startDistance > 1;
}

void ZELGuiMaxMap::touchMoved(const Touch& touch) {
  auto& touches = m_gesture.touches;
  // Stores the finger's new place and takes the step from its old one. A finger not seen before is
  // entered at its present place, which makes the step zero.
  const Vec2 step = touch.at - std::exchange(touches.try_emplace(touch.id, touch.at).first->second, touch.at);
  // Adds up the length of the path, so a finger that wanders off and comes back to its start
  // doesn't count as a tap.
  m_gesture.movement += step.length();
  if (!m_inner || m_gesture.onPanel) return;
  if (touches.size() < 2) {
    m_offset += step;
    applyMapTransform();
  } else if (m_gesture.pinching) {
    const Vec2 first = touches.begin()->second, second = std::next(touches.begin())->second;
    if (const float distance = first.distance(second); distance > 1)
      zoomAround(m_gesture.startZoom * distance / m_gesture.startDistance, (first + second) / 2);
  }
}

void ZELGuiMaxMap::touchEnded(const Touch& touch) {
  m_gesture.touches.erase(touch.id);
  // The gesture is judged when the last finger is lifted. Having pinched at any time rules out a
  // tap, however little the fingers moved.
  if (!m_gesture.touches.empty()) return;
  const Gesture ended = std::exchange(m_gesture, {});
  if (!ended.pinching && !ended.onPanel && ended.movement < kLongestTap) onMapClicked(touch.at);
}

void ZELGuiMaxMap::zoomAround(float zoom, Vec2 focus) {
  zoom = std::clamp(zoom, kMinZoom, kMaxZoom);
  if (!m_inner || std::abs(zoom - m_zoom) < 0.0001f) return;
  const Vec2 inView = focus - viewOrigin();
  // Keeps the map point under the focus in place. With the focus at 200, an offset of 0 and a zoom
  // from 1 to 2, the offset becomes -200, and point 200 is still at -200 + 2 * 200 = 200. Near the
  // edges applyMapTransform may shift it.
  m_offset = inView - (inView - m_offset) / m_zoom * zoom;
  m_zoom = zoom;
  applyMapTransform();
  drawEntities();
}

void ZELGuiMaxMap::onMapClicked(Vec2 location) {
  if (!m_inner || !hasMapSize() || !m_viewRect.contains(location)) return;
  // Undoes the offset and the zoom, which gives a point in the same space as the results of
  // gridToDraw.
  const Vec2 point = (location - viewOrigin() - m_offset) / m_zoom;
  if (point.x < 0 || point.y < 0 || point.x > m_drawSize.width || point.y > m_drawSize.height) return;

  const auto cellAt = [](float share, float cells) {
    // Rounds to the nearest cell and keeps the far edge inside the map: on 1000 cells a share of
    // 0.25 gives 250, and a share of 1 gives 999 instead of 1000.
    return std::min(std::floor(share * cells + 0.5f), cells - 1);
  };
  NpcRow place{"",
               {cellAt(point.x / m_drawSize.width, m_mapSize.width),
                cellAt(1 - point.y / m_drawSize.height, m_mapSize.height)}};
  // Divided by the zoom because the distances below are in picture points: at zoom 2, 7 of them
  // are 14 on the screen.
  float nearest = kSnapDistance / m_zoom;
  for (const NpcRow& npc : m_npcRows) {
    const float distance = gridToDraw(npc.cell).distance(point);
    // The limit shrinks to each closer NPC, so the nearest one wins, and of two equally near ones
    // the later. Its own cell and name then replace the tapped cell.
    if (distance > nearest) continue;
    nearest = distance;
    place = npc;
  }
  showActionMenu(place.cell, place.name);
}

// ---- Running and flying

void ZELGuiMaxMap::showActionMenu(Vec2 cell, const std::string& name) {
  // Removes the strip of the place picked before, so that there is only one at a time.
  hideActionMenu();
  const MapChoice* choice = selectedChoice();
  if (!choice) return;
  m_destination = {name, cell};
  // Remembered so that rebuild can tell whether the destination still belongs to the selected map.
  m_destinationMap = choice->fileKey;

  const float width = std::min(m_viewRect.width - 8, 340.f);
  Panel* strip =
      add(Panel::create({width, kStripHeight}), viewOrigin() + Vec2{(m_viewRect.width - width) / 2, 6}, 20);
  strip->setFill({12, 12, 18, 225});
  strip->setTouchable(true);
  m_actionStrip = strip;

  const std::string place = name.empty() ? choice->displayName : choice->displayName + " - " + name;
  kit::addFittedLabel(*strip,
                      textf("%s  (%d,%d)", place.c_str(), static_cast<int>(cell.x), static_cast<int>(cell.y)),
                      hudText(16, {255, 235, 180}), {width / 2, 70}, width - 8, {0.5f, 1});
  addStripButton(*strip, "Chạy tới", 0.28f, [this] { doRunTo(); });
  addStripButton(*strip, "Chuồn chuồn tre", 0.72f, [this] { doDragonfly(); });
  // Shows the cross at once. On a map other than the current one the timer wouldn't draw it at
  // all.
  updateMap();
}

void ZELGuiMaxMap::hideActionMenu() {
  // Only the strip goes; the destination and its cross stay.
  if (m_actionStrip) std::exchange(m_actionStrip, nullptr)->removeFromParent();
}

void ZELGuiMaxMap::doRunTo() {
  if (!m_destination) return;
  // A route can be sought only on the map where the player is, so for other maps the message
  // points to the flying item.
  if (!isCurrentMapSelected())
    return toast("Chỉ chạy tới được trong bản đồ đang đứng - hãy dùng Chuồn chuồn tre");
  const Vec2 cell = m_destination->cell;
  // If no route is found the strip stays open, and the player can still choose to fly.
  if (!goToPlace(static_cast<int>(cell.x), static_cast<int>(cell.y)))
    return toast(noRouteText("Không tìm thấy đường tới vị trí cần tới"));
  hideActionMenu();
}

std::string ZELGuiMaxMap::buildDestSceneName() const {
  const MapChoice* choice = selectedChoice();
  if (!choice) return "";
  // A choice with a prefix is passed on as a complete scene name, which sceneNameOf returns
  // unchanged. One without a prefix gets it there, from the table or the player's country.
  return sceneNameOf(choice->scenePrefix.empty() ? choice->displayName
                                                 : choice->scenePrefix + "@" + choice->displayName);
}

// Checks the item and the scene name before sending, each with a message of its own, so a request
// never goes out without a target map.
void ZELGuiMaxMap::doDragonfly() {
  if (!m_destination) return;
  const _Object* item = findFlyingItem();
  if (!item) return toast("Cần có Chuồn chuồn tre trong hành trang");
  const std::string sceneName = buildDestSceneName();
  if (sceneName.empty()) return toast("Chưa xác định được bản đồ đích - không dùng Chuồn chuồn tre");

  const auto x = static_cast<int32_t>(m_destination->cell.x), y = static_cast<int32_t>(m_destination->cell.y);
  // If the request can't be sent, the strip stays open and no flight is announced.
  if (!send(FlyToRequest{
          .itemId = item->thisId, .x = x, .y = y, .itemCount = 1, .sceneName = fixedText<128>(sceneName)}))
    return;
  toast(textf("Dùng 1 Chuồn chuồn tre bay tới %s (%d,%d)", selectedChoice()->displayName.c_str(), x, y));
  hideActionMenu();
}

ZELGuiMaxMap* ZELGameGuiManager::AddMaxMap() {
  return openWindow<ZELGuiMaxMap>({WindowParent::RunningScene, zorder::kWorldMap});
}
