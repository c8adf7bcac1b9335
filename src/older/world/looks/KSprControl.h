#pragma once
#include <cstdint>

#include "core/text/SharedText.h"

// The animation of one sprite. Its frames lie direction by direction. Steps follow the world's ticks: drawn
// twice in a tick, it goes on once.
class KSprControl {
 public:
  int m_nFrameCount = 1;  // of all directions
  int m_nFrame = 0;
  int m_nDirCount = 1, m_nDir = 0;
  int m_nLastTick = 0;  // of the last change
  int m_nInterval = 1;  // ticks for one pass over a direction
  int m_nX = 0, m_nY = 0;
  int m_nCenterX = 0, m_nCenterY = 0;
  SharedText m_szFile;  // "": none

  void Release() { *this = {}; }
  // Keeps frame and direction. The same file again changes nothing.
  void SetSprFile(const SharedText& file, int frames, int directions, int interval);
  void SetPos(int x, int y);
  void SetCenterPos(int x, int y);

  int GetOneDirFrames() const { return m_nDirCount ? m_nFrameCount / m_nDirCount : 0; }
  bool CheckEnd() const;  // at the last frame of the direction
  bool hasFile() const { return !m_szFile.empty(); }

  void SetCurFrame(int frame);
  void SetDirFrame(int direction, int frame);
  int SetCurDir(int direction);  // 1: it has this direction already
  int SetCurDir64(int direction64);
  void SetDirStart();

  // 1: goes on; 0: no file, or at the end without `loop`
  int GetNextFrame(int loop = 1) { return hasFile() ? ChangeNextFrame(loop) : 0; }
  int ChangeNextFrame(int loop = 1);
  int GetPrevFrame(int loop = 1) { return hasFile() ? ChangePrevFrame(loop) : 0; }
  int ChangePrevFrame(int loop = 1);

  // Nothing calls these.
  void SetFileName(const SharedText& file);
  void SetTotalFrame(int frames);
  void SetTotalDir(int directions);
  void SetInterVal(unsigned interval) { m_nInterval = static_cast<int>(interval); }
  int GetCurDirFrameNo() const { return m_nFrame - GetOneDirFrames() * m_nDir; }
  void Set64DirFrame(int direction64, int frame);
  void SetDirEnd();
  int ChangeCurFrame(int loop = 1);  // the frame that belongs to the ticks passed

 private:
  int mapped(int direction64) const;
};
