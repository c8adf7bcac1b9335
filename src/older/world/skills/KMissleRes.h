#pragma once
#include <array>
#include <memory>

#include "core/memory/KNode.h"
#include "core/text/SharedText.h"
#include "older/world/looks/KRUImage.h"

enum eMissleStatus : int { MissleWaits = 0, MissleFlies = 1, MissleVanishes = 2, MissleCollides = 3 };

struct KMissleResEntry {  // what a missile shows and sounds like in one state
  SharedText image, sound;
  int frames = 100;  // of all directions
  int interval = 1;  // ticks for each frame
  int directions = 16;

  void readInfo(const char* text);  // "frames,directions,interval"
};
using MissleStates = std::array<KMissleResEntry, 4>;  // by eMissleStatus

struct MissleLoop {
  int m_LoopPlay = 0;  // the body's animation repeats; else one pass takes the whole flight
  int m_SubLoop = 0, m_SubStart = 0, m_SubStop = 0;  // only these frames repeat
};

// The pictures and sounds of one missile: its body, and the effects when it starts, hits and vanishes.
class KMissleRes : public MissleLoop {
 public:
  KMissleRes();
  ~KMissleRes();

  const MissleStates* m_Entries = nullptr;  // of its template; null: none
  int m_Ended = 0;                          // it has vanished, only its effects are left
  KList m_SpecialList;                      // of KSkillSpecialNode, oldest first

  void take(const MissleStates&, const MissleLoop&);  // they must outlive the missile
  int Init();
  void Clear();
  void LoadResource(int state, const char* image, const char* sound);  // for missiles without a template
  int Draw(int state, int x, int y, int z, int dir, int totalFrames, int curFrame);

  void dropEndedEffects();
  const KMissleResEntry& entry(int state) const;
  KMissleResEntry& ownEntry(int state);

  // Nothing calls these.
  void PlaySound(int state, int = 0, int = 0, int loop = 0);
  void StopSound();
  static int GetSndVolume(int = 0) { return 0; }
  void Remove() {}

 private:
  bool drawBody(int x, int y, int z, int dir, int totalFrames, int curFrame);
  void drawEffects();

  std::unique_ptr<MissleStates> m_own;
  int m_SoundState = 0;
};
