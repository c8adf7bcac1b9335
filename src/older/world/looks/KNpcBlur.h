#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "older/world/looks/KRUImage.h"
#include "older/world/map/KIpotLeaf.h"

// The trail of a fast character: copies of its body that fade where it was.
class KNpcBlur {
 public:
  int Init();
  void Remove();
  void ChangeAlpha();  // once a drawn frame
  int NowGetBlur() const { return m_FadeCounter == 0; }
  void ClearCurNo();
  void SetFile(int part, const SharedText& file, int frame, int x, int y, int z, uint8_t alpha);
  void SetMapPos(int x, int y, int z, int npcIndex);
  void SetNextNo();
  void Draw(int copy);

  // Nothing calls these.
  void clearBlur();
  void AddObj() {}
  void RemoveObj() {}

 private:
  struct Copy {
    MapPoint3 position;
    int npc = 0;
    SceneLeaf leaf;                // in the painting order
    std::vector<KRUImage> images;  // visible while their alpha is not 0
  };
  static constexpr int kCopies = 7;
  Copy& current() { return m_Copies[static_cast<size_t>(m_CurCopy)]; }

  bool m_Active = false;
  int m_CurCopy = 0, m_FadeCounter = 0, m_FadeInterval = 3;
  std::array<Copy, kCopies> m_Copies;
};
