// Puts the buildings around the focus into the painting order, and paints everything in it.
#include <algorithm>
#include <cmath>
#include <ranges>

#include "core/packs/KImageStore2.h"
#include "older/world/map/CoreDraw.h"
#include "older/world/map/Heights.h"
#include "older/world/map/ScenePlace.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/GameLayer.h"

namespace {

// The squares are enough, since lengths are only compared with each other.
int64_t squaredLength(POINT a, POINT b) { return (b.x - a.x) * (b.x - a.x) + (b.y - a.y) * (b.y - a.y); }

// Buildings whose base lines lie on one line: a row of houses, or a wall in pieces.
struct LineOfBuildings {
  // These are the values of the first member. Later ones are compared with them and not with their
  // neighbor, so small differences don't add up along a row.
  float slope, offset;
  std::vector<KIpotBuildinObj*> members;  // from left to right

  // A line with offset 100 takes a building of the same slope at 115, but not one at 116.
  bool isOnIt(const KIpotBuildinObj& building) const {
    return std::abs(building.slope - slope) < 0.01F && std::abs(building.offset - offset) < 16;
  }
  // Members are sorted by their left ends, so the last one needn't reach furthest to the right;
  // that end is searched for. There must be at least one member.
  int64_t length() const {
    const auto right = std::max_element(members.begin(), members.end(),
                                        [](auto* a, auto* b) { return a->end.x < b->end.x; });
    return squaredLength(members.front()->point, (*right)->end);
  }
};

// An interval of 0 means a still picture, and 1 that the timing hasn't been looked up yet. The
// first call turns 1 into the interval of the image, at least 20, or into 0 if there is no more
// than one frame, so the lookup isn't repeated. Until then the building counts as animated, also
// for its placing in isInView and drawWhole.
void BuildinObjNextFrame(KBuildinObj& building) {
  constexpr int kUnknown = 1, kShortest = 20;  // ms
  if (building.interval == 0) return;
  if (building.interval == kUnknown) {
    KImageParam image{};
    m_ImageStore.GetImageParam(building.image.c_str(), KImageStore2::kSprite, &image);
    if (image.frames > 1) {
      building.frameCount = image.frames;
      building.changed = IR_GetCurrentTime();
      building.interval = static_cast<uint16_t>(std::max<int>(image.interval, kShortest));
    } else {
      building.interval = 0;
      return;
    }
  }
  int frame = building.frame;
  IR_NextFrame(frame, building.frameCount, building.interval, building.changed);
  building.frame = static_cast<int16_t>(frame);
}

// Heights count double in y. An animated building is drawn centered on its base, so its box
// reaches a full width to both sides and its doubled height up and down: with base x 500 and width
// 100 it is out of view only if the view ends at 400 or before, or begins at 600 or after. A still
// one extends to the right and down from its first corner.
bool isInView(const KBuildinObj& building, const RECT& view) {
  const bool isAnimated = building.interval != 0;
  const MapPoint3 at = isAnimated ? building.base : building.corners[0];
  const int top = at.y - 2 * shownHeight(at.z), aside = isAnimated ? building.width : 0;
  return at.x + building.width > view.left && at.x - aside < view.right &&
         top + 2 * building.height > view.top && top - (isAnimated ? 2 * building.height : 0) < view.bottom;
}

int tintOf(const KBuildinObj& building) { return building.isHighlighted ? 1 : 0; }

// Draws the columns from `from` to `to` of a picture that is placed by its corners.
void drawColumns(const KBuildinObj& building, int from, int to) {
  KRUImagePart image;
  image.szImage = building.image;
  image.nFrame = building.frame;
  image.oPosition = building.corners[0];
  // The position moves by what is cut off on the left, so that a part stays where it is in the
  // whole picture: columns 40 to 90 begin 40 to the right of the corner and are 50 wide.
  image.oPosition.x += from;
  image.nLeft = from;
  image.nVisibleWidth = to - from;
  image.nVisibleHeight = building.height;
  image.bRenderFlag = KRUImage::kWithoutOffset;
  gameLayer().getIniDataForGame(1, &image, DrawKind::ClippedImages, false, 0, tintOf(building), 0);
}

void drawWhole(const KBuildinObj& building) {
  const bool isAnimated = building.interval != 0;
  KRUImage image;
  image.szImage = building.image;
  image.nFrame = building.frame;
  image.bRenderFlag = isAnimated ? KRUImage::kCentered : KRUImage::kWithoutOffset;
  image.oPosition = isAnimated ? building.base : building.corners[0];
  gameLayer().getIniDataForGame(1, &image, DrawKind::Images, false, 0, tintOf(building), 0);
}

void PaintABuildinObject(KBuildinObj& building, const RECT& view) {
  if (!isInView(building, view)) return;
  if (building.interval == 0 && building.cornerMode != 0)
    drawColumns(building, 0, building.width);
  else
    drawWhole(building);
  // Frames move on only while the building is in view.
  BuildinObjNextFrame(building);
}

// A building that another one's line cuts in two is painted in two parts.
void PaintABranchObject(const KIpotBuildinObj& object, const RECT& view) {
  KBuildinObj& building = *object.building;
  const int64_t start = std::min(building.base.x, building.baseEnd.x);
  const int64_t length = std::max(building.base.x, building.baseEnd.x) - start;
  // A base whose ends have the same x can't be divided into columns, and column would divide by
  // zero.
  if (length == 0 || !isInView(building, view)) return;
  // Turns a position along the base into a column of the picture: if the base runs from 1000 to
  // 1200 and the picture is 100 wide, the part from 1050 to 1100 gets the columns 25 to 50.
  const auto column = [&](int64_t x) { return static_cast<int>((x - start) * building.width / length); };
  const auto [left, right] = std::minmax({object.point.x, object.end.x});
  const int from = std::clamp(column(left), 0, static_cast<int>(building.width));
  const int to = std::clamp(column(right), 0, static_cast<int>(building.width));
  if (from < to) drawColumns(building, from, to);
  BuildinObjNextFrame(building);
}

}  // namespace

// Gathers the branches of all painted regions into lines and gives them to the tree, the longest
// line first and each from left to right.
void KScenePlaceC::Place::addBranches() {
  std::vector<LineOfBuildings> lines;
  regions.eachPainted([&lines](KScenePlaceRegionC& region) {
    for (KIpotBuildinObj& building : region.GetBuildinObjs().branches) {
      // The search runs from the back, so where several lines would fit, the newest one gets the
      // building.
      auto line = std::find_if(lines.rbegin(), lines.rend(),
                               [&building](const LineOfBuildings& other) { return other.isOnIt(building); });
      if (line == lines.rend()) {
        lines.push_back({building.slope, building.offset, {}});
        // Adding a line may have moved the others in memory, so the iterator must be fetched anew.
        line = lines.rbegin();
      }
      auto& members = line->members;
      // The building takes over the values of its line, so that all members agree exactly and not
      // just nearly.
      building.slope = line->slope;
      building.offset = line->offset;
      members.insert(std::upper_bound(members.begin(), members.end(), &building,
                                      [](auto* a, auto* b) { return a->point.x < b->point.x; }),
                     &building);
    }
  });
  // The sort below is stable, so this decides among lines of equal length: the one begun last
  // comes first.
  std::reverse(lines.begin(), lines.end());
  std::stable_sort(lines.begin(), lines.end(), [](const LineOfBuildings& a, const LineOfBuildings& b) {
    return a.length() > b.length();
  });
  for (const LineOfBuildings& line : lines)
    for (KIpotBuildinObj* const building : line.members) tree.AddBranch(building);
}

void KScenePlaceC::Place::ClearPreprocess() {
  tree.Fell();
  aboveHead.clear();
}

// Builds the painting order anew from the painted regions. The old tree and the list above the
// heads are emptied first, since both hold pointers to buildings; then branches, lines and points
// go into the tree in this order, and the moving objects are strewn in last. The light is marked
// as unknown along the way.
void KScenePlaceC::Place::Preprocess() {
  constexpr int kAside = (SceneRegions::kAside + 1) * map::kRegionWidth, kAhead = 2 * map::kRegionHeight;
  isChanged = isLightKnown = false;
  if (KScenePlaceRegionC* const region = regions.GetLoadedRegion(highlightedRegion);
      region && highlighted >= 0)
    region->SetHightLightSpecialObject(static_cast<unsigned>(highlighted), true);  // it may have come later
  ClearPreprocess();
  // The permanent branch reaches one region further than what is painted: three region widths to
  // each side of the focus, and it lies two region heights above it.
  tree.SetPermanentBranchPos(focusX - kAside, focusX + kAside, focusY - kAhead);
  std::vector<KIpotBuildinObj*> lines;
  regions.eachPainted([&](KScenePlaceRegionC& region) {
    region.EnterProcessArea();
    // Within a region the later buildings come first, which the stable sort below keeps where base
    // y and z are equal.
    for (KBuildinObj& building : region.GetAboveHeadLayer() | std::views::reverse)
      aboveHead.push_back(&building);
    for (KIpotBuildinObj& building : region.GetBuildinObjs().lines) lines.push_back(&building);
  });
  std::stable_sort(aboveHead.begin(), aboveHead.end(), [](const KBuildinObj* a, const KBuildinObj* b) {
    return std::tie(a->base.y, a->base.z) < std::tie(b->base.y, b->base.z);
  });
  addBranches();
  // Longer lines go into the tree before shorter ones, and equal ones keep the order of their
  // regions.
  std::stable_sort(lines.begin(), lines.end(), [](const KIpotBuildinObj* a, const KIpotBuildinObj* b) {
    return squaredLength(a->point, a->end) > squaredLength(b->point, b->end);
  });
  for (KIpotBuildinObj* const building : lines) tree.AddLeafLine(building);
  // The points need a walk of their own, as the lines of all regions must be in the tree before
  // the first point.
  regions.eachPainted([this](KScenePlaceRegionC& region) {
    for (KIpotBuildinObj& building : region.GetBuildinObjs().points) tree.AddLeafPoint(&building);
  });
  constexpr int kMargin = 80;
  // The painted regions with a margin of 80: for a focus in column 10 these are the columns 8 to
  // 12, so x runs from 8 widths - 80 to 13 widths + 80.
  const auto [column, row] = regions.focus();
  tree.StrewRtoLeafs({(column - SceneRegions::kAside) * map::kRegionWidth - kMargin,
                      (row - SceneRegions::kAhead) * map::kRegionHeight - kMargin,
                      (column + SceneRegions::kAside + 1) * map::kRegionWidth + kMargin,
                      (row + SceneRegions::kAhead + 1) * map::kRegionHeight + kMargin});
}

// The layers are bits, so an object can take part in several passes.
void KScenePlaceC::Place::Painted::paint(int layer) const {
  if (layers & layer) CoreDrawGameObj(descriptor, id, static_cast<int>(at.x), static_cast<int>(at.y), layer);
}

// Also those outside of the view: they take their names off the screen.
void KScenePlaceC::Place::PaintNoneObjectLayer(int layer) const {
  for (const Painted& painted : m_order) painted.paint(layer);
}

void KScenePlaceC::Place::PaintObjectLayer(const RECT& view) const {
  const auto isInView = [&view](const POINT& at) {
    return at.x >= view.left && at.x < view.right && at.y >= view.top && at.y < view.bottom;
  };
  for (const Painted& painted : m_order) {
    if (!painted.building) {
      if (isInView(painted.at)) painted.paint(SceneLayer::kObjects);
    } else if (painted.isBranch) {
      // Branches are tested before the option, so they are painted even if it hides the other
      // buildings.
      PaintABranchObject(*painted.building, view);
    } else if (!options->nIsHideTreeAndBuilding) {
      PaintABuildinObject(*painted.building->building, view);
    }
  }
}

// Paints from back to front. The lower clouds need a picture behind them and are left out where
// none was drawn; the upper ones depend only on their own area.
void KScenePlaceC::Place::paint(const RECT& view) {
  const map::Region focus = regions.focus();
  if (background.PaintBackGround(focus)) background.PaintBackGroundCloud(focus);
  regions.eachPainted([&view](KScenePlaceRegionC& region) { region.PaintGround(view); });

  // What is painted may leave the scene, so the order is noted before.
  m_order.clear();
  // Moving objects are noted by value, so a leaf that goes away during the painting isn't touched
  // again. Buildings are noted as pointers, so their regions must stay until the painting ends.
  tree.EnumerateObjects([this](const KIpotRuntimeObj& object, bool isBranch) {
    if (object.kind == KIpotRuntimeObj::Kind::Building) {
      m_order.push_back({static_cast<const KIpotBuildinObj*>(&object), isBranch, 0, 0, {}, 0});
      return;
    }
    const auto& leaf = static_cast<const KIpotLeaf&>(object);
    m_order.push_back({nullptr, false, leaf.descriptor, leaf.id, leaf.point, leaf.layers});
  });
  PaintNoneObjectLayer(SceneLayer::kGround);
  PaintObjectLayer(view);
  if (!options->nIsHideTreeAndBuilding)
    for (KBuildinObj* const building : aboveHead) PaintABuildinObject(*building, view);
  PaintNoneObjectLayer(SceneLayer::kAbove);
  background.PaintOverCloud(focus);
}

void KScenePlaceC::Paint() {
  if (!m_paints) {
    ++m_nSkippedPaints;
    return;
  }
  // Comes before the test for a map, so the time also moves on while none is open.
  IR_UpdateTime();
  if (!m_place || !m_place->hasFocus) return;
  m_nSkippedPaints = 0;
  // However many changes came since the last painting, the order is rebuilt once.
  if (m_place->isChanged) m_place->Preprocess();
  m_place->paint(m_place->view(m_width, m_height));
}
