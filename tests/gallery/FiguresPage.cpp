// The bodies of the older game, from the sample data in build/data: each movement in all directions.
#include "OlderData.h"
#include "older/windows/draw/DirectDrawing.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/looks/KNpcResVN.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

// The clock's value is taken as milliseconds, so 1000 of them make 18 ticks and a round of 12
// ticks lasts two thirds of a second.
constexpr int kTicksPerSecond = 18;

// One movement in one outfit. A horse of -1 means on foot, while 0 is already a horse. The running
// tick is divided by ticks, so that must not be 0.
struct Pose {
  const char* body;
  int motion, ticks;  // of one round
  int helm = 0, armor = 0, weapon = 0, horse = -1, cloak = 0;
  bool trail = false;
};

class Figure {
 public:
  // The body is dressed once, here, and draw() only picks the tick. stand(0) reads visibleSize, so
  // stageOn() has to run before a figure is made.
  Figure(const Pose& pose, int direction, Vec2 at) : m_pose(pose), m_direction(direction), m_at(at) {
    m_body.Init(pose.body, *g_NpcResList, 1);
    m_body.SetRideHorse(pose.horse >= 0);
    m_body.SetDoing(pose.motion);
    m_body.ChangeFeature(pose.body, pose.helm, pose.armor, pose.weapon, pose.horse, pose.cloak);
    m_body.SetBlur(pose.trail);
    stand(0);
  }
  void draw(int tick) {
    // In a round of 12 ticks this goes from -24 to 20 along the figure's direction, around its
    // place, and then starts again.
    if (m_pose.trail) stand(4 * (tick % m_pose.ticks - m_pose.ticks / 2));  // it needs a way
    for (int copy = 0; copy < 7; ++copy) m_body.DrawBlur(copy);
    m_body.Draw(1, m_direction * 8, m_pose.ticks, tick % m_pose.ticks, 0);
  }

 private:
  void stand(int ahead) {
    // Directions 0 to 7 become indexes 0 to 56 into tables whose values are scaled by 1024. The
    // height is turned over below because y grows upwards on the page but downwards on the map.
    const auto dir = static_cast<size_t>(8 * m_direction);
    // The map has two units for a pixel downwards.
    m_body.SetPos(1, static_cast<int>(m_at.x) + ahead * g_nCos[dir] / 1024,
                  2 * static_cast<int>(visibleSize.height - m_at.y) + ahead * g_nSin[dir] / 1024, 0, 0, 1);
  }

  const Pose m_pose;
  const int m_direction;
  const Vec2 m_at;
  KNpcResVN m_body;
};

// A node and a game layer in one: figures are added up front, and at each draw the older code
// hands their images back through getIniDataForGame().
class Stage : public Node, private GameLayer {
 public:
  void add(const Pose& pose, int direction, Vec2 at) {
    m_figures.push_back(std::make_unique<Figure>(pose, direction, at));
  }
  void draw(Painter& painter, const Transform& toScreen) override {
    IR_UpdateTime();
    const DirectDrawing drawing(painter, toScreen);
    // The figures' images arrive at the layer set here, so it is set around the loop alone and
    // cleared before the painter's turn ends.
    setGameLayer(this);
    // Multiplied in 64 bits, because 32 would overflow after about 238 million milliseconds, less
    // than three days. The remainder keeps the result small enough for an int.
    const auto tick = static_cast<int>(uint64_t{IR_GetCurrentTime()} * kTicksPerSecond / 1000 % 100000);
    for (const auto& figure : m_figures) figure->draw(tick);
    setGameLayer(nullptr);
  }

 private:
  void getIniDataForGame(int count, const KRepresentUnit* first, DrawKind, bool local, int, int,
                         float) override {
    // The kind is ignored and each unit is read as a KRUImage, so nothing but images may be drawn
    // on this stage.
    const auto* const images = static_cast<const KRUImage*>(first);
    for (const KRUImage& image : std::span(images, static_cast<size_t>(count))) {
      const PlacedFrame frame =
          ccgetTxtData(image.szImage, image.nFrame, image.oPosition, image.bRenderFlag, local);
      // Only a trail takes its opacity from the image's colour; the rest is drawn solid.
      const uint8_t alpha = image.bRenderStyle == KRUImage::kTrail ? image.Color[3] : 255;
      if (frame) setInRect_temp(frame.texture, false, false, frame.rect(), {255, 255, 255, alpha});
    }
  }
  std::vector<std::unique_ptr<Figure>> m_figures;
};

// Sets up what the figures read, in this order: the data is opened before SubWorld is used, and
// visibleSize becomes the page's size before stand() turns a height over. These are globals, so
// each page here sets them anew before it adds figures.
Stage& stageOn(Node& area) {
  openOlderData();
  SubWorld->m_nLookX = SubWorld->m_nLookY = 0;  // other pages look at the town
  visibleSize = gallery::kPageSize;
  origin = {};
  auto* const stage = make<Stage>();
  area.addChild(stage);
  return *stage;
}

// One row for each pose and one column for each direction. A figure's place is the middle of its
// cell, 12 above the lower edge: at a width of 66, direction 0 is at left + 33.
void addRows(Node& area, Stage& stage, std::span<const Pose> poses, float left, float width, float height) {
  for (size_t row = 0; row < poses.size(); ++row)
    for (int direction = 0; direction < 8; ++direction)
      stage.add(poses[row], direction,
                {left + width * (static_cast<float>(direction) + 0.5f),
                 area.size().height - height * (static_cast<float>(row) + 1) + 12});
}

const gallery::Page players{
    "Older players", [](Node& area) {
      using namespace Motion;
      constexpr Pose kMen[] = {{"MainMan", kStand, 18, 0, 0, 1, -1, 1},
                               {"MainMan", kWalk, 12, 0, 1, 1},
                               {"MainMan", kRun, 12, 1, 2, 2, -1, 2, true},
                               {"MainMan", kAttack, 14, 0, 1, 1},
                               {"MainMan", kHurt, 10, 0, 0, 3},
                               {"MainMan", kRun, 12, 0, 2, 1, 0, 2}};
      constexpr Pose kWomen[] = {
          {"MainLady", kFightStand, 18, 0, 0, 4}, {"MainLady", kWalk, 12, 1, 1, 1, -1, 1},
          {"MainLady", kAttack, 14, 0, 0, 4},     {"MainLady", kCast, 14, 0, 2, 3, -1, 2},
          {"MainLady", kDeath, 16, 0, 1, 1},      {"MainLady", kAttack, 14, 0, 1, 2, 1}};
      Stage& stage = stageOn(area);
      addRows(area, stage, kMen, 0, 66, 88);
      // Eight columns of 66 take 528, so this group starts at 536, 8 to the right of the men.
      addRows(area, stage, kWomen, 536, 66, 88);
    }};

const gallery::Page others{"Older monsters", [](Node& area) {
                             using namespace Motion;
                             constexpr Pose kLeft[] = {{"enemy001", kWalk, 12},
                                                       {"enemy002", kRun, 12},
                                                       {"enemy003", kAttack, 14},
                                                       {"enemy004", kHurt, 10},
                                                       {"enemy005", kStand, 18}};
                             constexpr Pose kRight[] = {{"enemy006", kAttack, 14},
                                                        {"enemy007", kStand, 18},
                                                        {"passerby001", kStand, 18},
                                                        {"passerby005", kStand, 18},
                                                        {"enemy003", kDeath, 16}};
                             Stage& stage = stageOn(area);
                             // Five rows of 106 need 530, about the height of the six rows of 88
                             // for the players.
                             addRows(area, stage, kLeft, 0, 66, 106);
                             addRows(area, stage, kRight, 536, 66, 106);
                           }};

}  // namespace
