#pragma once
// The order in which buildings and figures are painted, from the far side of the view to the near one. The
// base lines of long buildings divide the ground again and again in two; in the fields between them hang
// short buildings and points, sorted by y. All positions are map units.
#include <memory>
#include <vector>

#include "older/world/map/KIpotLeaf.h"
#include "older/world/map/LineGeometry.h"
#include "older/world/map/RegionData.h"

struct KIpotBuildinObj : KIpotRuntimeObj {
  KIpotBuildinObj(KBuildinObj& record, int belowPoint);
  bool isWall() const { return building->cornerMode == 1; }  // figures sort by its whole line
  // Cuts it in two: this one keeps what is left of the point. Null if nothing would be right of it.
  std::unique_ptr<KIpotBuildinObj> Clone(POINT cut);

  POINT end;            // `point` is where its base line begins
  float slope, offset;  // equal for buildings on one line
  KBuildinObj* building;
};

class KIpotBranch;

// A field between the lines: a further line, or what stands there.
struct IpotField {
  IpotField();
  ~IpotField();
  std::unique_ptr<KIpotBranch> branch;
  KIpotRuntimeObj* first = nullptr;  // without a branch
};

class KIpotBranch {
 public:
  void AddBranch(KIpotBuildinObj*, int depth = 0);
  void AddLeafLine(KIpotBuildinObj*);
  void AddLeafPoint(KIpotRuntimeObj*);
  void SetLine(POINT start, POINT end) {
    m_start = start;
    m_end = end;
  }

  template <class Visit>  // in painting order; `visit` takes a KIpotRuntimeObj& and whether it is a branch's
  void EnumerateObjects(const Visit& visit) const;

 private:
  friend class KIpoTree;
  void AddAObject(KIpotBuildinObj*);
  void AddSubBranch(Side, KIpotBuildinObj*, int depth);
  void split(KIpotBuildinObj*, POINT cut, int depth);
  IpotField& field(Side side) { return side == Side::Far ? m_far : m_near; }
  IpotField& fieldOf(POINT);                         // the innermost one that holds the point
  void RemoveAllRtoLeafs(KIpotRuntimeObj*& moving);  // empties the fields; moving objects go into that list

  POINT m_start, m_end;                     // of the line that divides this field
  std::vector<KIpotBuildinObj*> m_objects;  // on the line
  std::vector<std::unique_ptr<KIpotBuildinObj>> m_clones;
  IpotField m_far, m_near;
};

class KIpoTree {
 public:
  KIpoTree();
  ~KIpoTree();
  KIpoTree(const KIpoTree&) = delete;
  KIpoTree& operator=(const KIpoTree&) = delete;

  void SetPermanentBranchPos(int64_t x1, int64_t x2, int64_t y);  // the line while no building gives one
  void AddBranch(KIpotBuildinObj*);
  void AddLeafLine(KIpotBuildinObj* building) { root().AddLeafLine(building); }
  void AddLeafPoint(KIpotRuntimeObj* object) { root().AddLeafPoint(object); }

  void Fell();                             // takes everything out, but remembers the moving objects
  void StrewRtoLeafs(const RECT&);         // puts those back that are inside
  void RemoveRtoGroupWithPermanentLeaf();  // forgets them
  void Clear();

  template <class Visit>
  void EnumerateObjects(const Visit& visit) const {
    root().EnumerateObjects(visit);
  }

 private:
  KIpotBranch& root() const { return *(m_root ? m_root : m_permanent); }

  std::unique_ptr<KIpotBranch> m_root, m_permanent;
  KIpotRuntimeObj* m_felled = nullptr;  // a list of moving objects
};

template <class Visit>
void KIpotLeaf_EnumerateObjects(const KIpotRuntimeObj* first, const Visit& visit) {
  for (const KIpotRuntimeObj* object = first; object; object = object->next) {
    KIpotLeaf_EnumerateObjects(object->before, visit);
    visit(*object, false);
    KIpotLeaf_EnumerateObjects(object->after, visit);
  }
}

template <class Visit>
void KIpotBranch::EnumerateObjects(const Visit& visit) const {
  const auto enumerate = [&visit](const IpotField& field) {
    if (field.branch) field.branch->EnumerateObjects(visit);
    KIpotLeaf_EnumerateObjects(field.first, visit);
  };
  enumerate(m_far);
  for (const KIpotBuildinObj* object : m_objects) visit(*object, true);
  enumerate(m_near);
}
