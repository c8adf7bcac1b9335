/*
 * Turns the data of one region into drawing records and answers what blocks a position in it.
 * Neighbors get copies of each other's overlapping cover pictures through introduce, and
 * prepareGround clips them so that each region draws just its own share. The records are made at
 * the first PaintGround, and again after a new neighbor or LeaveProcessArea has reset
 * m_isPrepared. The painting order of the buildings exists only from EnterProcessArea until
 * LeaveProcessArea.
 */
#include "older/world/map/KScenePlaceRegionC.h"

#include <algorithm>
#include <tuple>

#include "older/world/shell/GameLayer.h"

namespace {

constexpr int kTileWidth = 32, kTileHeight = 64;
constexpr int kLargestTile = 512;  // units that a tile's picture may reach beyond its place

enum Shape { kUpperLeft = 2, kUpperRight = 3, kLowerLeft = 4, kLowerRight = 5 };  // blocked half of a cell

// The low four bits hold the kind, the next four the shape: 0x21 is kind 1 with shape 2, so its
// upper left half is blocked.
constexpr int kindOf(int32_t cell) { return cell & 15; }
constexpr int shapeOf(int32_t cell) { return cell >> 4 & 15; }

// Cells are stored column by column. x and y count from the region's corner, and the caller must
// pass a place inside of the region.
size_t cellAt(int x, int y) {
  return static_cast<size_t>(x / map::kCell) * map::kRows + static_cast<size_t>(y / map::kCell);
}

bool comesAfter(const KSPRCoverGroundObj& a, const KSPRCoverGroundObj& b) {
  return std::tie(a.layer, a.order, a.y, a.owner) > std::tie(b.layer, b.order, b.y, b.owner);
}

}  // namespace

KScenePlaceRegionC::KScenePlaceRegionC(map::Region place, std::unique_ptr<RegionData> data)
    : m_place(place), m_data(std::move(data)) {}

void KScenePlaceRegionC::introduce(KScenePlaceRegionC& a, KScenePlaceRegionC& b) {
  if (&a == &b || !map::isBeside(a.m_place, b.m_place)) return;
  a.SetNestRegion(b);
  b.SetNestRegion(a);
}

void KScenePlaceRegionC::SetNestRegion(const KScenePlaceRegionC& other) {
  const int dx = other.m_place.column - m_place.column, dy = other.m_place.row - m_place.row;
  // Tells from which side a copy came: a region one column to the left gives 3 * -1 + 0 + 4 = 1,
  // and 4 would be the region itself. Copies with the same number are dropped first, so meeting a
  // neighbor again doesn't double them.
  const auto owner = static_cast<int8_t>(3 * dx + dy + 4);
  // The neighbor may have been read before, and dropped since.
  std::erase_if(m_data->covers, [owner](const KSPRCoverGroundObj& cover) { return cover.owner == owner; });
  for (const KSPRCoverGroundObj& cover : other.m_data->covers) {
    const bool overlaps = cover.x < left() + map::kRegionWidth && left() < cover.x + cover.width &&
                          cover.y < top() + map::kRegionHeight && top() < cover.y + 2 * cover.height;
    // Copies that the neighbor got from others are skipped; otherwise they would be passed on from
    // region to region.
    if (cover.owner != KSPRCoverGroundObj::kOwn || !overlaps) continue;
    KSPRCoverGroundObj copy = cover;
    copy.owner = owner;
    AddGrundCoverObj(copy);
  }
  m_isPrepared = false;
}

void KScenePlaceRegionC::AddGrundCoverObj(const KSPRCoverGroundObj& cover) {
  auto& covers = m_data->covers;
  // Searches from the back, so the list stays sorted by comesAfter and equal covers keep the order
  // in which they came.
  auto place = covers.end();
  while (place != covers.begin() && comesAfter(*std::prev(place), cover)) --place;
  covers.insert(place, cover);
}

void KScenePlaceRegionC::EnterProcessArea() {
  m_objects.clear();           // they may have been cut in two
  constexpr int kInFront = 6;  // so that figures at the same place stand behind it
  // The buildings are stored as points, lines, branches and, last, those above the heads. With 3,
  // 2, 4 and 1 of them, count is 9 and the spans of GetBuildinObjs start at 0, 3 and 5.
  const auto count = m_data->buildings.size() - static_cast<size_t>(m_data->aboveHead);
  m_objects.reserve(count);
  for (size_t i = 0; i < count; ++i)
    m_objects.emplace_back(m_data->buildings[i], i < static_cast<size_t>(m_data->points) ? kInFront : 0);
}

void KScenePlaceRegionC::LeaveProcessArea() {
  m_objects.clear();
  m_ground = {};
  m_covers = {};
  m_isPrepared = false;
}

KScenePlaceRegionC::BuildinObjs KScenePlaceRegionC::GetBuildinObjs() {
  // Outside of the process area the counts in m_data would reach beyond the empty list.
  if (m_objects.empty()) return {};
  const auto points = static_cast<size_t>(m_data->points), lines = static_cast<size_t>(m_data->lines);
  const std::span all = m_objects;
  return {all.first(points), all.subspan(points, lines),
          all.subspan(points + lines, static_cast<size_t>(m_data->branches))};
}

std::span<KBuildinObj> KScenePlaceRegionC::GetAboveHeadLayer() {
  return std::span(m_data->buildings).last(static_cast<size_t>(m_data->aboveHead));
}

int KScenePlaceRegionC::GetObstacleInfoMin(int x, int y, int offsetX, int offsetY) const {
  constexpr int kFine = 1024, kEdge = map::kCell * kFine;
  x -= left();
  y -= top();
  const int32_t cell = m_data->obstacles[cellAt(x, y)];
  const int dx = x % map::kCell * kFine + offsetX, dy = y % map::kCell * kFine + offsetY;
  // A point on the dividing line counts as blocked. At a quarter of the width and half the height,
  // dx + dy is three quarters of kEdge: kUpperLeft and kLowerLeft block there, the other two
  // halves are free. With a different shape the kind holds for the whole cell.
  const bool isFree = (shapeOf(cell) == kUpperLeft && dx + dy > kEdge) ||
                      (shapeOf(cell) == kUpperRight && dx < dy) || (shapeOf(cell) == kLowerLeft && dx > dy) ||
                      (shapeOf(cell) == kLowerRight && dx + dy < kEdge);
  return isFree ? 0 : kindOf(cell);
}

uint32_t KScenePlaceRegionC::GetTrap(int x, int y) const {
  return m_data->traps[cellAt(x - left(), y - top())];
}

void KScenePlaceRegionC::SetHightLightSpecialObject(unsigned number, bool on) {
  if (number < m_data->buildings.size()) m_data->buildings[number].isHighlighted = on;
}

void KScenePlaceRegionC::prepareGround() {
  m_isPrepared = true;
  m_ground.clear();
  m_covers.clear();
  for (const GroundTile& tile : m_data->tiles) {
    KRUImage image;
    image.oPosition = {left() + tile.column * kTileWidth, top() + tile.row * kTileHeight, 0};
    image.szImage = tile.image;
    image.nFrame = tile.frame;
    m_ground.push_back(image);
  }
  const int right = left() + map::kRegionWidth, bottom = top() + map::kRegionHeight;
  for (const KSPRCoverGroundObj& cover : m_data->covers) {
    KRUImagePart part;
    part.szImage = cover.image;
    part.bRenderFlag = KRUImage::kWithoutOffset;
    part.nFrame = cover.frame;
    // Cuts off what lies beyond the region. A cover that starts 40 units left of it loses 40
    // columns, one that starts 40 units above it loses 20 rows, and oPosition then falls on the
    // region's edge.
    part.nLeft = std::max(0, left() - cover.x);
    part.nTop = std::max(0, (top() - cover.y) / 2);
    part.nVisibleWidth = std::min(cover.width, right - cover.x) - part.nLeft;
    part.nVisibleHeight = std::min(cover.height, (bottom - cover.y) / 2) - part.nTop;
    part.oPosition = {cover.x + part.nLeft, cover.y + 2 * part.nTop, 0};
    if (part.nVisibleWidth > 0 && part.nVisibleHeight > 0) m_covers.push_back(part);
  }
}

void KScenePlaceRegionC::PaintGround(const RECT& view) {
  if (!m_isPrepared) prepareGround();
  const auto isInView = [&view](const KRUImage& image) {
    return image.oPosition.x + kLargestTile > view.left && image.oPosition.x < view.right &&
           image.oPosition.y + 2 * kLargestTile > view.top && image.oPosition.y < view.bottom;
  };
  // Each unbroken run of visible tiles goes out in one call: if tiles 2, 3, 4 and 7 are in view,
  // that makes two calls.
  for (auto first = m_ground.begin(); first != m_ground.end();) {
    first = std::find_if(first, m_ground.end(), isInView);
    const auto end = std::find_if_not(first, m_ground.end(), isInView);
    if (first != end)
      gameLayer().getIniDataForGame(static_cast<int>(end - first), &*first, DrawKind::Images, false, 0, 0, 0);
    first = end;
  }
  if (!m_covers.empty())
    gameLayer().getIniDataForGame(static_cast<int>(m_covers.size()), m_covers.data(), DrawKind::OffsetImages,
                                  false, 0, 0, 0);
}

void KScenePlaceRegionC::PaintGroundDirect_full(const RECT& view, int map) {
  // A new neighbor resets m_isPrepared, so a picture without its covers isn't used again.
  // PaintGround has to come before the two drawing calls, since it fills m_ground and m_covers.
  if (m_isPrepared && gameLayer().checkAndPaint_full(m_place, map)) return;
  PaintGround(view);
  gameLayer().Draw_Full_map(m_ground, m_place, map);  // for the next frames
  gameLayer().Draw_Part_map(m_covers, m_place, map);
}

void KScenePlaceRegionC::PaintObstacle() const {
  struct Corner {
    int x, y;
  };
  constexpr Corner kA{0, 0}, kB{1, 0}, kC{1, 1}, kD{0, 1};  // clockwise from the upper left
  const auto outlineOf = [&](int shape) -> std::vector<Corner> {
    switch (shape) {
      case 1: return {kA, kB, kC, kD};
      case kUpperLeft: return {kA, kB, kD};
      case kUpperRight: return {kA, kB, kC};
      case kLowerLeft: return {kA, kC, kD};
      case kLowerRight: return {kB, kC, kD};
      default: return {};
    }
  };
  for (int i = 0; i < map::kCells; ++i) {
    const int x = left() + i / map::kRows * map::kCell, y = top() + i % map::kRows * map::kCell;
    const auto corners = outlineOf(shapeOf(m_data->obstacles[static_cast<size_t>(i)]));
    std::vector<KRepresentUnit> outline(corners.size());
    const auto at = [&](Corner corner) {
      return MapPoint3{x + corner.x * map::kCell, y + corner.y * map::kCell, 0};
    };
    for (size_t corner = 0; corner < corners.size(); ++corner) {
      outline[corner].oPosition = at(corners[corner]);
      outline[corner].oEndPos = at(corners[(corner + 1) % corners.size()]);
    }
    if (!outline.empty())
      gameLayer().getIniDataForGame(static_cast<int>(outline.size()), outline.data(), DrawKind::Lines, false,
                                    0, 0, 0);
  }
}
