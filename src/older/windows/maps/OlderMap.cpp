/*
 * Shows the current map's picture through a clipping window and moves the picture, not the window,
 * to follow the player. The scene's shownMap gives the picture and the regions by which pointOf
 * and placeAt convert between map units and the picture's points. Flag, names and dots are
 * children of the picture, so they move with it and are built anew when it changes. A touch goes
 * through began, drag and release; a finger on the map, and a short rest after it, hold back the
 * following that update does.
 */
#include "older/windows/maps/OlderMap.h"

#include "core/packs/Kgetinidata.h"
#include "core/settings/KIniFile.h"
#include "core/text/Strings.h"
#include "core/text/Translate.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

using engine::Painter, engine::Transform;

namespace {

// A pixel covers twice as many units down as across, so the two axes must never share a factor.
constexpr int kPixelWidth = 16, kPixelHeight = 32;  // map units of a pixel
constexpr float kRestSeconds = 1.5f;
constexpr float kDotSize = 8;
constexpr Vec2 kBelowFlag{0, -10};  // the coordinates would cover the name of the chosen place
constexpr Color4B kFigure{165, 48, 255, 255}, kOwn{255, 255, 0, 255}, kFriend{0, 255, 0, 255},
    kOther{255, 72, 0, 255}, kWay{0, 255, 255, 130}, kFrame{176, 138, 72, 255};

OlderMap::Place ownPlace() {
  OlderMap::Place place;
  int map = 0;
  g_ScenePlace->GetSceneFocus(map, place.x, place.y);
  return place;
}

// Null: it isn't shown.
const Color4B* colorOf(int slot, OlderMap::Hidden hidden) {
  constexpr int kBattleOfCamps = 249;  // a task's value
  const KNpc& npc = Npc[slot];
  // Asked before the hidden state, so the player sees his own dot even while he hides.
  if (slot == Player[1].m_nNpcIndex) return &kOwn;
  if (npc.m_Kind == NpcKind::kMonster || npc.m_Kind == NpcKind::kDialog) return &kFigure;
  if (npc.m_Kind != NpcKind::kPlayer) return nullptr;
  // In this mode the dots tell camps instead of teams: green is the player's current camp, and
  // those who hide are shown too.
  const bool byCamp =
      hidden == OlderMap::Hidden::Everyone && Player[1].m_cTask.GetSaveVal(kBattleOfCamps) > 0;
  // Without a battle, only members of the own team are green; being no enemy isn't enough.
  const bool isFriend =
      byCamp ? npc.m_CurrentCamp == Player[1].npc().m_CurrentCamp : Player[1].m_cTeam.has(npc.m_ID);
  if (npc.m_NormalState[NormalState::kHidden].Time > 0 && !byCamp) {
    const bool isEnemy = NpcSet->GetRelation(slot, Player[1].m_nNpcIndex) == Relation::kEnemy;
    if (hidden == OlderMap::Hidden::Everyone || (hidden == OlderMap::Hidden::Enemies ? isEnemy : !isFriend))
      return nullptr;
  }
  return isFriend ? &kFriend : &kOther;
}

// A white disc, which the brush colors.
Texture* discPicture() {
  // Made once, at first use, and shared by all dots.
  constexpr int kSide = 32;
  static Global<RefPtr<Texture>> picture{[](RefPtr<Texture>& made) {
    engine::Pixels pixels{.width = kSide, .height = kSide, .bitsPerPixel = 32, .alpha = true};
    pixels.rgba.assign(size_t{4} * kSide * kSide, 255);
    for (int y = 0; y < kSide; ++y)
      for (int x = 0; x < kSide; ++x) {
        constexpr float kMiddle = (kSide - 1) / 2.0F;
        const float away = std::hypot(static_cast<float>(x) - kMiddle, static_cast<float>(y) - kMiddle);
        const auto pixel = static_cast<size_t>(y) * kSide + static_cast<size_t>(x);
        // Opaque inside and fading over the last pixel at the rim, which smooths the edge: pixel
        // (0, 15) is 15.51 from the middle, so 0.49 of 255 gives 125. The corners, about 21.9
        // away, get 0.
        pixels.rgba[4 * pixel + 3] = static_cast<uint8_t>(255 * std::clamp(kSide / 2.0F - away, 0.0F, 1.0F));
      }
    made = Texture::create(std::move(pixels));
  }};
  return *picture;
}

void drawDisc(Painter& painter, const Transform& toScreen, Vec2 at, float size, Color4B color) {
  Texture* const disc = discPicture();
  const Size whole = disc->size();
  painter.quad({.texture = disc, .color = color}, toScreen, {at.x - size / 2, at.y - size / 2, size, size},
               {0, 0, whole.width, whole.height});
}

}  // namespace

std::string placeText(OlderMap::Place place) {
  // The division drops what is left of a step: x = 55040 and y = 60416 give "215/118", and so does
  // any place less than 256 to the right or 512 below.
  return textf("%d/%d", place.x / OlderMap::kStepX, place.y / OlderMap::kStepY);
}

// The way and the characters, drawn on the picture.
class OlderMap::Marks : public Node {
 public:
  bool init(const OlderMap& map) {
    m_map = &map;
    return true;
  }

  void draw(Painter& painter, const Transform& toScreen) override {
    std::vector<Vec2> way;
    for (const auto& [x, y] : g_fp->wayAhead()) way.push_back(m_map->pointOf({x, y}));
    // Drawn before the dots, so the way lies under them.
    if (!way.empty()) painter.points({.color = kWay}, toScreen, way, m_map->m_look.isLarge ? 4 : 3);
    for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot))
      if (slot != Player[1].m_nNpcIndex) drawDot(painter, toScreen, slot);
    // The own dot comes last and lies over the others; that is why the loop leaves it out.
    if (Player[1].hasNpc()) drawDot(painter, toScreen, Player[1].m_nNpcIndex);
  }

 private:
  void drawDot(Painter& painter, const Transform& toScreen, int slot) const {
    // A negative region index gives no dot, whatever the character's kind.
    const Color4B* const color = Npc[slot].m_RegionIdx >= 0 ? colorOf(slot, m_map->m_look.hidden) : nullptr;
    if (!color) return;
    Place place;
    Npc[slot].GetMpsPos(&place.x, &place.y);
    const Vec2 at = m_map->pointOf(place);
    drawDisc(painter, toScreen, at, kDotSize, *color);
  }

  const OlderMap* m_map = nullptr;  // an ancestor of this node
};

bool OlderMap::init(const Look& look) {
  m_look = look;
  setSize(look.window);
  // The clip cuts off the parts of the larger picture that lie outside the window.
  m_window = add(Clip::create(look.window), {});
  listen({.began = [this](const Touch& touch) { return began(touch); },
          .moved = [this](const Touch& touch) { drag(touch); },
          .ended = [this](const Touch& touch) { release(touch, true); },
          .cancelled = [this](const Touch& touch) { release(touch, false); }});
  startUpdates();
  // The result doesn't matter here: each update tries again until a picture is there.
  upDataMap();
  return true;
}

RefPtr<Sprite> mapPicture() {
  const ShownMap& shown = *shownMap;
  std::string name = shown.maxMapPicPath;
  if (name.empty()) return nullptr;
  // Lowered in a copy, for the search by name; a plain file below is opened by its path as it was
  // reported.
  g_StrLower(name.data());
  RefPtr<Sprite> picture = shown.isOwnPicture() ? Sprite::create(_getinidata.getpicPath(name.c_str()))
                                                : Sprite::create(shown.maxMapPicPath);
  return picture->frame() ? picture : nullptr;
}

bool OlderMap::upDataMap() {
  const ShownMap& shown = *shownMap;
  // Only the path decides whether the picture is replaced. The regions aren't kept here, since the
  // conversions read them from shownMap at each call. The result tells whether any picture is
  // shown, even an earlier one.
  if (shown.maxMapPicPath == m_shown) return m_picture;
  const RefPtr<Sprite> picture = mapPicture();
  if (!picture) return m_picture;  // it may come later
  // Noted only after the new picture was found. Set earlier, it would make the next update believe
  // that the picture is already shown.
  m_shown = shown.maxMapPicPath;
  if (m_picture) m_picture->removeFromParent();
  // With the origin in the lower left corner, the picture's position is directly the offset that
  // centerOn computes and drag changes.
  picture->setAnchor({});
  m_picture = m_window->add(picture.get(), {});
  constexpr int kRimZ = 3, kFlagZ = 5, kGoalZ = 6, kMarksZ = 8;  // over the names of places
  const Size size = m_picture->size();
  m_picture->add(make<engine::Shapes>(), {}, kRimZ)
      ->frame({-2, -2, size.width + 4, size.height + 4}, 2, kFrame);
  m_picture->add(make<Marks>(*this), {}, kMarksZ);
  m_flag = m_picture->add(Sprite::create(sprFrame("\\Spr\\Ui3\\小地图\\地图小旗帜.spr", 0)), {}, kFlagZ);
  m_flag->setAnchor({});
  m_flag->setScale(m_look.isLarge ? 3 : 1.5f);
  // Hidden until the player follows a way or showGoal is called.
  m_flag->setVisible(false);
  if (m_look.isLarge) {
    addPlaces();
    m_goal = m_picture->add(Label::create("", {.size = 16, .font = "fonts/number_16_w.fnt"}), {}, kGoalZ);
    m_goal->setVisible(false);
  }
  // A new picture starts at the player, even if a finger still holds the map.
  centerOn(ownPlace());
  return true;
}

// The file has a section for each map id, with keys such as "3_Type", "3_Point" and "3_Content".
// Numbers run from 1 to 99 and may have gaps: an entry without a type is skipped, and the search
// goes on.
void OlderMap::addPlaces() {
  constexpr int kMost = 99, kText = 1, kPicture = 2, kZ = 7;
  const std::string section = std::to_string(g_ScenePlace->GetSceneNameAndFocus().mapId);
  for (int number = 1; number <= kMost; ++number) {
    const std::string key = std::to_string(number);
    int type = 0, x = 0, y = 0;
    char content[128];
    if (!g_MapTraffic->GetInteger(section.c_str(), (key + "_Type").c_str(), 0, &type) || type == 0) continue;
    g_MapTraffic->GetInteger2(section.c_str(), (key + "_Point").c_str(), &x, &y);
    g_MapTraffic->GetString(section.c_str(), (key + "_Content").c_str(), "", content, sizeof content);
    // The file counts y downward from the upper edge: with a picture 600 high, y = 120 becomes
    // 480, and a text is then lowered to 475.
    Vec2 at{static_cast<float>(x), m_picture->size().height - static_cast<float>(y)};
    Node* mark = nullptr;
    if (type == kPicture) mark = Sprite::create(sprFrame(content, 0));
    if (type == kText) {
      at.y -= 5;
      mark = Label::create(translate(content), {.size = static_cast<float>(__FontSize - 2),
                                                .color = {255, 255, 0},
                                                .outline = 1,
                                                .font = _language_FontPath});
    }
    // A type that is neither text nor picture has made no node.
    if (!mark) continue;
    // The middle of the lower edge stands on the point, so the mark rises above it.
    mark->setAnchor({0.5f, 0});
    m_picture->add(mark, at, kZ);
  }
}

// Map units grow downward from the upper left region, points upward from the picture's lower edge.
// 1600 units right of the left edge and 3200 below the upper one become x = 100 and, in a picture
// 600 high, y = 500. Without a picture the result is the origin.
Vec2 OlderMap::pointOf(Place place) const {
  if (!m_picture) return {};
  const RECT& regions = shownMap->maxMapRc;
  const auto left = static_cast<int>(regions.left) * map::kRegionWidth;
  const auto top = static_cast<int>(regions.top) * map::kRegionHeight;
  return {static_cast<float>(place.x - left) / kPixelWidth,
          m_picture->size().height - static_cast<float>(place.y - top) / kPixelHeight};
}

// The reverse of pointOf, from a point of the screen. toOwn takes the picture's present position
// into account, so the result holds only until the picture moves.
OlderMap::Place OlderMap::placeAt(Vec2 onScreen) const {
  if (!m_picture) return {};
  const Vec2 point = m_picture->toOwn(onScreen);
  const RECT& regions = shownMap->maxMapRc;
  return {static_cast<int>(regions.left) * map::kRegionWidth + static_cast<int>(point.x * kPixelWidth),
          static_cast<int>(regions.top) * map::kRegionHeight +
              static_cast<int>((m_picture->size().height - point.y) * kPixelHeight)};
}

void OlderMap::centerOn(Place place) {
  if (!m_picture) return;
  const bool isOwn = shownMap->isOwnPicture();
  if (!isOwn && !m_look.isLarge) return m_picture->setPosition({});
  // Nothing beside the picture is seen, unless it is smaller than the window. The player may stand beside a
  // picture that isn't the map's own.
  const auto along = [isOwn](float window, float picture, float point) {
    const float room = window - picture;
    if (!isOwn) return std::round(window / 2 - point);
    // A window of 128 and a picture of 400 leave room = -272. A point at 300 gives -236 and comes
    // to the middle; one at 20 would give 44 and is held at 0, one at 390 would give -326 and is
    // held at -272. The clamp needs room to be no more than 0, so a smaller picture is centered
    // before it.
    return std::round(room > 0 ? room / 2 : std::clamp(window / 2 - point, room, 0.0F));
  };
  const Vec2 point = pointOf(place);
  const Size window = m_look.window, picture = m_picture->size();
  m_picture->setPosition(
      {along(window.width, picture.width, point.x), along(window.height, picture.height, point.y)});
}

void OlderMap::update(float seconds) {
  // Asked with each frame, so a change of map is noticed here.
  if (!upDataMap()) return;
  const bool goesOn = g_fp->isFollowing() && !g_fp->wayAhead().empty();
  if (goesOn) {
    // The last point of the way is its goal; the test above makes sure that there is one.
    const auto [x, y] = g_fp->wayAhead().back();
    m_flag->setPosition(pointOf({x, y}));
    if (m_goal) {
      m_goal->setText(placeText({x, y}));
      m_goal->setPosition(pointOf({x, y}) + kBelowFlag);
    }
  }
  // Three cases: on a way, the flag stands at its end; without one, but during a touch or the rest
  // after it, the flag stays as showGoal left it; otherwise it disappears.
  const bool showsGoal = goesOn || m_rest > 0 || m_finger;
  if (!showsGoal || goesOn) m_flag->setVisible(goesOn);
  if (m_goal && (!showsGoal || goesOn)) m_goal->setVisible(goesOn);
  m_rest = std::max(m_rest - seconds, 0.f);
  // The player is followed again only when no finger is down and the rest has run out.
  if (m_finger || m_rest > 0) return;
  centerOn(ownPlace());
}

void OlderMap::showGoal(Place place) {
  if (!m_picture) return;
  m_flag->setPosition(pointOf(place));
  m_flag->setVisible(true);
  if (m_goal) {
    m_goal->setText(placeText(place));
    m_goal->setPosition(pointOf(place) + kBelowFlag);
    m_goal->setVisible(true);
  }
  // A tap is reported before its finger is let go, so a goal shown from there leaves the picture
  // where it is. Otherwise the place comes to the middle for the length of the rest.
  if (!m_finger) centerOn(place);
  m_rest = kRestSeconds;
}

bool OlderMap::began(const Touch& touch) {
  if (!covers(touch.at)) {
    // A touch beside the map breaks the pair: the next tap on it counts as a first one.
    m_lastTap = 0;
    return false;
  }
  if (m_finger) return true;  // a second one does nothing
  // At least 1, because 0 in m_lastTap means that there was no tap.
  const uint32_t now = std::max(1u, g_SubWorldSet->GetGameTime());
  const uint32_t sinceLast = m_lastTap ? now - m_lastTap : Tap::kNever;
  // A second tap can't be the first of another pair: touches at ticks 100, 106, 112 and 118 give
  // no, yes, no, yes.
  m_wasSecond = sinceLast <= Tap::kQuick && !m_wasSecond;
  m_lastTap = now;
  m_finger = touch.id;
  m_held = toOwn(touch.at);
  // The place is taken when the finger comes down, before a small movement can shift the picture
  // under it.
  m_tap = {placeAt(touch.at), sinceLast, m_wasSecond};
  return true;
}

void OlderMap::drag(const Touch& touch) {
  constexpr float kStillATap = 10;
  // Other fingers were accepted by began but change nothing, as only the id that holds the map
  // passes.
  if (m_finger != touch.id || !m_picture) return;
  if (touch.at.distance(touch.start) > kStillATap) {
    m_lastTap = 0;  // who drags twice doesn't tap twice
    // Coming back to the start doesn't make it a tap again.
    m_tap.reset();
  }
  const Vec2 at = toOwn(touch.at);
  // Moved by the step since the last event. This happens within the tolerance for taps too, so the
  // picture follows the finger from the start.
  m_picture->setPosition(m_picture->position() + at - m_held);
  m_held = at;
}

void OlderMap::release(const Touch& touch, bool taps) {
  if (m_finger != touch.id) return;
  // Told while the finger still holds the map: so it doesn't move, and a second tap means the same place.
  const std::optional<Tap> tap = std::exchange(m_tap, std::nullopt);
  // A cancelled touch lets go of the map but isn't a tap, nor is one that was dragged.
  if (taps && tap && m_tapped) m_tapped(*tap);
  m_finger.reset();
  m_rest = kRestSeconds;  // then it follows the player again
}
