#pragma once
#include <cstdint>

#include "core/memory/KNode.h"
#include "older/world/looks/KRUImage.h"
#include "older/world/looks/KSprControl.h"

// A sprite that is shown once, at a point or at a character.
class KSkillSpecial {
 public:
  int m_nX = 0, m_nY = 0, m_nZ = 0;  // map units
  int m_nNpc = 0;                    // the character that it follows; 0: none
  uint32_t m_dwNpcId = 0;
  KSprControl m_Spr;
  KRUImage m_Image;

  // Set by the missile that it belongs to
  int m_nMissle = 0;
  int m_nDir = -1;  // of the sprite; -1: as it stands
  uint32_t m_nStartTick = 0, m_nEndTick = 0;
  int m_nState = 0;

  KSkillSpecial() { m_Image.bRenderFlag = KRUImage::kCentered; }
  void Init();
  void SetFrameSpr(const SharedText& file, int x, int y, int z, int defaultInterval, int = 0);
  void DrawC(unsigned tick = 0);  // once for each drawn frame

  // Nothing calls these.
  void SetAnimation(const SharedText& file) { m_Image.szImage = file; }
  void Remove() {}
};

class KSkillSpecialNode : public KNode {
 public:
  KSkillSpecial m_Special;
};
