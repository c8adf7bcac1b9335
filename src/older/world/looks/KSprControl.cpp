/*
 * Moves a sprite's frame number within the run of frames that belongs to its current direction,
 * where direction d begins at d times the frames of one direction. ChangeNextFrame and
 * ChangePrevFrame compare m_nLastTick with the world's clock, so repeated drawing within a tick
 * doesn't speed them up. Setting a frame or a direction stamps that tick too. The clock is read
 * through g_SubWorldSet, which must exist before such calls.
 */
#include "older/world/looks/KSprControl.h"

#include <algorithm>

#include "older/world/map/KSubWorldSet.h"
#include "older/world/shell/Globals.h"

namespace {

int now() { return static_cast<int>(g_SubWorldSet->GetGameTime()); }

}  // namespace

void KSprControl::SetSprFile(const SharedText& file, int frames, int directions, int interval) {
  if (file.empty()) return Release();
  if (file == m_szFile) return;
  m_szFile = file;
  m_nDirCount = std::max(directions, 1);
  // At least one frame for each direction, so that GetOneDirFrames doesn't become 0: 8 directions
  // with 0 frames count as 8 frames.
  m_nFrameCount = std::max(frames, m_nDirCount);
  m_nLastTick = now();
  m_nInterval = interval;
}

void KSprControl::SetFileName(const SharedText& file) {
  if (file.empty()) return Release();
  m_szFile = file;
}

void KSprControl::SetTotalFrame(int frames) {
  if (frames > 0) m_nFrameCount = frames;
}

void KSprControl::SetTotalDir(int directions) {
  if (directions > 0) m_nDirCount = directions;
}

void KSprControl::SetPos(int x, int y) {
  m_nX = x;
  m_nY = y;
}

void KSprControl::SetCenterPos(int x, int y) {
  m_nCenterX = x;
  m_nCenterY = y;
}

bool KSprControl::CheckEnd() const { return m_nFrame == GetOneDirFrames() * (m_nDir + 1) - 1; }

void KSprControl::SetCurFrame(int frame) {
  if (frame < 0 || frame >= m_nFrameCount) return;
  const int perDirection = GetOneDirFrames();
  m_nFrame = frame;
  // The direction follows from the frame: with 64 frames in 8 directions, frame 19 lies in
  // direction 2.
  m_nDir = perDirection ? frame / perDirection : 0;
  m_nLastTick = now();
}

void KSprControl::SetDirFrame(int direction, int frame) {
  if (direction < 0 || direction >= m_nDirCount) return;
  const int perDirection = GetOneDirFrames();
  m_nDir = direction;
  m_nFrame = perDirection * direction + (frame >= 0 && frame < perDirection ? frame : 0);
  m_nLastTick = now();
}

int KSprControl::SetCurDir(int direction) {
  if (direction == m_nDir) return 1;
  SetDirFrame(direction, 0);
  return 0;
}

// Rounds to the nearest direction of the sprite by adding half a step first. With 8 directions, 59
// gives 63 / 8 = 7, while 60 gives 8, which wraps to 0.
int KSprControl::mapped(int direction64) const {
  const int step = 64 / m_nDirCount;
  if (step == 0) return 0;  // more than 64 directions
  const int direction = (32 / m_nDirCount + direction64) / step;
  return direction >= m_nDirCount ? direction - m_nDirCount : direction;
}

int KSprControl::SetCurDir64(int direction64) {
  if (direction64 < 0 || direction64 > 63 || m_nDirCount < 1) return 0;
  return SetCurDir(mapped(direction64));
}

void KSprControl::Set64DirFrame(int direction64, int frame) {
  if (direction64 < 0 || direction64 > 63 || m_nDirCount < 1) return;
  SetDirFrame(mapped(direction64), frame);
}

void KSprControl::SetDirStart() {
  m_nFrame = GetOneDirFrames() * m_nDir;
  m_nLastTick = now();
}

void KSprControl::SetDirEnd() { m_nFrame = GetOneDirFrames() * (m_nDir + 1) - 1; }

int KSprControl::ChangeNextFrame(int loop) {
  if (m_nInterval == 0) m_nInterval = 1;
  if (m_nLastTick == now()) return 1;
  m_nLastTick = now();
  const int end = GetOneDirFrames() * (m_nDir + 1);
  if (++m_nFrame < end) return 1;
  m_nFrame = loop ? GetOneDirFrames() * m_nDir : end - 1;
  return loop ? 1 : 0;
}

int KSprControl::ChangePrevFrame(int loop) {
  if (m_nLastTick == now()) return 1;
  m_nLastTick = now();
  const int start = GetOneDirFrames() * m_nDir;
  // The old value is compared, so at the first frame the number has already dropped below `start`
  // and the next line must repair it.
  if (m_nFrame-- > start) return 1;
  m_nFrame = loop ? GetOneDirFrames() * (m_nDir + 1) - 1 : start;
  return loop ? 1 : 0;
}

int KSprControl::ChangeCurFrame(int loop) {
  if (!hasFile() || m_nDirCount == 0) return 0;
  if (m_nInterval == 0) m_nInterval = 1;
  const int elapsed = now() - m_nLastTick;
  if (elapsed < 0) {
    m_nLastTick = now();
    return 1;
  }
  const int start = GetOneDirFrames() * m_nDir;
  if (elapsed < m_nInterval) {
    // With 8 frames, an interval of 20 and 5 ticks passed, this shows frame 2 of the direction.
    m_nFrame = start + GetOneDirFrames() * elapsed / m_nInterval;
    return 1;
  }
  if (!loop) {
    SetDirEnd();
    return 0;
  }
  SetDirStart();
  return 1;
}
