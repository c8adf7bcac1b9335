/*
 * Sorts buildings and moving objects by where they stand to each other. Base lines given to
 * `AddBranch` divide the plane into a tree of near and far fields; objects added as leaves go down
 * to a field without a branch and into its list, which is ordered by y and may nest further lists
 * before and after a building. `Fell` takes the tree apart and collects the moving objects, and
 * `StrewRtoLeafs` puts them back, so the lines can be built anew in between. The lists own
 * nothing.
 */
#include "older/world/map/KIpoTree.h"

#include <algorithm>
#include <utility>

namespace {

// Deeper levels only arise from broken map files; what would go there is kept at the last one.
constexpr int kDeepest = 200;

// Unlike `movingOf`, this needs an object that isn't null.
KIpotBuildinObj* buildingOf(KIpotRuntimeObj* object) {
  return object->kind == KIpotRuntimeObj::Kind::Building ? static_cast<KIpotBuildinObj*>(object) : nullptr;
}
KIpotLeaf* movingOf(KIpotRuntimeObj* object) {
  return object && object->kind == KIpotRuntimeObj::Kind::Moving ? static_cast<KIpotLeaf*>(object) : nullptr;
}

// Inserts an object where `link` leads now.
void insert(KIpotRuntimeObj*& link, KIpotRuntimeObj* object) {
  // The rule for moving objects is that `holder` points to the very pointer that leads to them.
  // The old first object now hangs on `object->next`, so its holder has to follow.
  object->next = link;
  if (KIpotLeaf* const next = movingOf(link)) next->holder = &object->next;
  link = object;
  if (KIpotLeaf* const leaf = movingOf(object)) leaf->holder = &link;
}

// Both bounds are exclusive, so a margin of 1 just includes the ends: 10 to 20 with margins of 1
// accepts 10 and 20, but not 9 or 21.
bool isBetween(int64_t value, int64_t a, int64_t b, int64_t before, int64_t after) {
  return value > std::min(a, b) - before && value < std::max(a, b) + after;
}

// Of a line's ends, the one that is farther from another line decides on which side the whole line is.
Side sideOf(const KIpotBuildinObj& object, POINT start, POINT end) {
  const bool first =
      SM_Distance_PointLine(object.point, start, end) > SM_Distance_PointLine(object.end, start, end);
  return SM_Relation_PointLine(first ? object.point : object.end, start, end);
}

// Goes down into a building's inner lists as long as both ends of the line lie within that
// building's bounds, then inserts by y. Any side but near leads into `before`.
void AddLineLeafToList(KIpotRuntimeObj** list, KIpotBuildinObj* object) {
  const auto contains = [](const KIpotBuildinObj& other, POINT point) {
    return isBetween(point.x, other.point.x, other.end.x, 8, 8) &&
           isBetween(point.y, other.point.y, other.end.y, 1, 1);
  };
  for (int depth = 0; depth < kDeepest; ++depth) {
    KIpotBuildinObj* around = nullptr;
    for (KIpotRuntimeObj* entry = *list; entry && !around; entry = entry->next) {
      KIpotBuildinObj* const building = buildingOf(entry);
      if (building && contains(*building, object->point) && contains(*building, object->end))
        around = building;
    }
    if (!around) break;
    list = sideOf(*object, around->point, around->end) == Side::Near ? &around->after : &around->before;
  }
  const int64_t top = std::min(object->point.y, object->end.y);
  const auto isBelow = [top](KIpotRuntimeObj* entry) {
    const KIpotBuildinObj* const building = buildingOf(entry);
    // A building is below only if both its ends are. With top 100, one that runs from 90 to 120 is
    // passed, and the new line comes after it. The same goes for entries at an equal height.
    return entry->point.y > top && (!building || building->end.y > top);
  };
  while (*list && !isBelow(*list)) list = &(*list)->next;
  insert(*list, object);
}

// The building beside whose base line a point stands, and on which side.
KIpotBuildinObj* wallBeside(KIpotRuntimeObj* list, POINT point, Side& side) {
  constexpr int kAside = 13, kBehind = 3, kInFront = 128;
  KIpotBuildinObj* found = nullptr;
  for (KIpotRuntimeObj* entry = list; entry; entry = entry->next) {
    KIpotBuildinObj* const wall = buildingOf(entry);
    if (!wall || !wall->isWall() || !isBetween(point.x, wall->point.x, wall->end.x, kAside, kAside)) continue;
    const Side here = SM_Relation_PointLine(point, wall->point, wall->end);
    const bool isFar = here == Side::Far;
    // In front of a wall from y 100 to 120, points from 97 to 248 belong to it; on the far side
    // only those from 100 to 120 do.
    if (!isBetween(point.y, wall->point.y, wall->end.y, isFar ? 1 : kBehind + 1, isFar ? 1 : kInFront + 1))
      continue;
    found = wall;
    side = here;
    // A wall that the point is behind decides at once. Otherwise the last match in the list is
    // taken.
    if (isFar) break;
  }
  return found;
}

// Follows the walls beside the point from list to list, then inserts by y among what is left.
void AddPointLeafToList(KIpotRuntimeObj** list, KIpotRuntimeObj* object) {
  Side side = Side::Far;
  for (int depth = 0; depth < kDeepest; ++depth) {
    KIpotBuildinObj* const wall = wallBeside(*list, object->point, side);
    if (!wall) break;
    list = side == Side::Near ? &wall->after : &wall->before;
  }
  const auto isBelow = [y = object->point.y](KIpotRuntimeObj* entry) {
    const KIpotBuildinObj* const building = buildingOf(entry);
    // With corner mode 0 the start of a building alone counts. For y 100, a building from 110 to
    // 90 is then below the point; in other modes it is not.
    return entry->point.y > y && (!building || building->building->cornerMode == 0 || building->end.y > y);
  };
  while (*list && !isBelow(*list)) list = &(*list)->next;
  insert(*list, object);
}

// Empties a list; the moving objects go into `moving`.
void KIpotLeaf_RemoveAllRtoLeafs(KIpotRuntimeObj*& first, KIpotRuntimeObj*& moving) {
  // Each object is unhooked before its inner lists are emptied, so nothing leads to it any more.
  // Buildings are just dropped, and `insert` gives the moving ones a new holder in `moving`, in
  // reverse order.
  while (KIpotRuntimeObj* const object = std::exchange(first, first ? first->next : nullptr)) {
    KIpotLeaf_RemoveAllRtoLeafs(object->before, moving);
    KIpotLeaf_RemoveAllRtoLeafs(object->after, moving);
    object->next = nullptr;
    if (movingOf(object)) insert(moving, object);
  }
}

}  // namespace

void KIpotLeaf::Pluck() {
  // Without a holder it is in no list, so plucking twice does no harm.
  if (!holder) return;
  *holder = next;
  // The next object now hangs where this one did; with its old holder it would write into the
  // plucked object later.
  if (KIpotLeaf* const other = movingOf(next)) other->holder = holder;
  next = nullptr;
  holder = nullptr;
}

// Keeps a pointer to the record, which must therefore outlive this object.
KIpotBuildinObj::KIpotBuildinObj(KBuildinObj& record, int belowPoint)
    : KIpotRuntimeObj(Kind::Building),
      end{record.baseEnd.x, record.baseEnd.y},
      slope(record.slope),
      offset(record.offset),
      building(&record) {
  point = {record.base.x, record.base.y + belowPoint};
}

// This object keeps the part up to the cut and the returned one gets the rest: a line from x 0 to
// 100, cut at 40, becomes 0 to 40 and 40 to 100. Null means that the cut is at the end and nothing
// was changed.
std::unique_ptr<KIpotBuildinObj> KIpotBuildinObj::Clone(POINT cut) {
  if (cut.x == end.x) return nullptr;
  auto right = std::make_unique<KIpotBuildinObj>(*this);
  right->point = cut;
  end = cut;
  return right;
}

IpotField::IpotField() = default;
IpotField::~IpotField() = default;

// The first object gives the branch its line; later ones can only lengthen it, judged by x.
void KIpotBranch::AddAObject(KIpotBuildinObj* object) {
  if (m_objects.empty()) SetLine(object->point, object->end);
  if (object->point.x < m_start.x) m_start = object->point;
  if (object->end.x > m_end.x) m_end = object->end;
  m_objects.push_back(object);
}

void KIpotBranch::AddBranch(KIpotBuildinObj* object, int depth) {
  // Objects with the same slope and offset lie on one line, so no cut is computed. At the greatest
  // depth everything is taken in here as well, which ends the recursion.
  const bool isAligned =
      !m_objects.empty() && m_objects[0]->slope == object->slope && m_objects[0]->offset == object->offset;
  POINT cut;
  const Side side = isAligned || depth >= kDeepest
                        ? Side::On
                        : SM_Relation_LineLine_CheckCut(object->point, object->end, m_start, m_end, cut);
  if (side == Side::On)
    AddAObject(object);
  else if (side == Side::Crossing)
    split(object, cut, depth);
  else
    AddSubBranch(side, object, depth);
}

void KIpotBranch::AddSubBranch(Side side, KIpotBuildinObj* object, int depth) {
  std::unique_ptr<KIpotBranch>& branch = field(side).branch;
  if (branch) return branch->AddBranch(object, depth + 1);
  branch = std::make_unique<KIpotBranch>();
  branch->AddAObject(object);
}

void KIpotBranch::split(KIpotBuildinObj* object, POINT cut, int depth) {
  // The side of the start settles both parts: the left one goes there, the right one to the
  // opposite side.
  const bool startsNear = SM_Relation_PointLine(object->point, m_start, m_end) == Side::Near;
  std::unique_ptr<KIpotBuildinObj> right = object->Clone(cut);
  // A cut right at the start leaves a left part without width, which is left out.
  if (object->point.x != object->end.x) AddSubBranch(startsNear ? Side::Near : Side::Far, object, depth);
  if (!right) return;
  // The branch owns the right part, while the branches below keep bare pointers to it. Those stay
  // valid when the vector grows, because it moves the owners and not the objects.
  m_clones.push_back(std::move(right));
  AddSubBranch(startsNear ? Side::Far : Side::Near, m_clones.back().get(), depth);
}

// Unlike `AddBranch`, this never cuts the line: it goes as a whole to the side that `sideOf`
// names.
void KIpotBranch::AddLeafLine(KIpotBuildinObj* object) {
  KIpotBranch* branch = this;
  for (;;) {
    IpotField& field = branch->field(sideOf(*object, branch->m_start, branch->m_end));
    if (!field.branch) return AddLineLeafToList(&field.first, object);
    branch = field.branch.get();
  }
}

void KIpotBranch::AddLeafPoint(KIpotRuntimeObj* object) {
  AddPointLeafToList(&fieldOf(object->point).first, object);
}

// Takes the side of the point at each branch until a field has no branch below it.
IpotField& KIpotBranch::fieldOf(POINT point) {
  IpotField* field = &this->field(SM_Relation_PointLine(point, m_start, m_end));
  while (field->branch)
    field = &field->branch->field(SM_Relation_PointLine(point, field->branch->m_start, field->branch->m_end));
  return *field;
}

void KIpotBranch::RemoveAllRtoLeafs(KIpotRuntimeObj*& moving) {
  for (IpotField* const field : {&m_far, &m_near}) {
    if (field->branch) field->branch->RemoveAllRtoLeafs(moving);
    KIpotLeaf_RemoveAllRtoLeafs(field->first, moving);
  }
}

KIpoTree::KIpoTree() : m_permanent(std::make_unique<KIpotBranch>()) {}
// Moving objects may outlive the tree, so their holders must not be left pointing into it.
KIpoTree::~KIpoTree() { Clear(); }

void KIpoTree::SetPermanentBranchPos(int64_t x1, int64_t x2, int64_t y) {
  constexpr int kLength = 2048;
  // Equal x values would give a line without length, which has no sides: 500 and 500 become 500 to
  // 2548.
  m_permanent->SetLine({std::min(x1, x2), y}, {x1 == x2 ? x2 + kLength : std::max(x1, x2), y});
}

void KIpoTree::AddBranch(KIpotBuildinObj* object) {
  if (m_root) return m_root->AddBranch(object);
  m_root = std::make_unique<KIpotBranch>();
  m_root->AddAObject(object);
}

// Collects before the root goes, since the holders of the moving objects point into its fields.
// The permanent branch is emptied but keeps its line.
void KIpoTree::Fell() {
  if (m_root) m_root->RemoveAllRtoLeafs(m_felled);
  m_permanent->RemoveAllRtoLeafs(m_felled);
  m_root.reset();
}

void KIpoTree::Clear() {
  Fell();
  RemoveRtoGroupWithPermanentLeaf();
}

void KIpoTree::RemoveRtoGroupWithPermanentLeaf() {
  while (KIpotLeaf* const leaf = movingOf(m_felled)) leaf->Pluck();
}

// `Pluck` moves `m_felled` on to the next object, so the loop ends when the list is empty. Objects
// outside of the area, whose right and bottom edges are excluded, stay out of any list.
void KIpoTree::StrewRtoLeafs(const RECT& area) {
  while (KIpotLeaf* const leaf = movingOf(m_felled)) {
    leaf->Pluck();
    const POINT& at = leaf->point;
    if (at.x >= area.left && at.x < area.right && at.y >= area.top && at.y < area.bottom) AddLeafPoint(leaf);
  }
}
