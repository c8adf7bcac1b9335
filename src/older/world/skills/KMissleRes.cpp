/*
 * Chooses and draws the frame of a flying missile's body, then the effects that hang on it.
 * Pictures, sounds and frame counts come from entry, which prefers the missile's own states to
 * those of its template. take only points at the template's states, while ownEntry makes a private
 * set on first use. Effects whose time is over are deleted during drawing, just before the others
 * are shown.
 */
#include "older/world/skills/KMissleRes.h"

#include <algorithm>

#include "core/text/ZrtStrings.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillSpecial.h"
#include "older/world/sound/PathSounds.h"

namespace {

// The frame within one direction; frames or more: nothing is shown.
int frameOf(const KMissleRes& res, const KMissleResEntry& fly, int frames, int totalTicks, int tick) {
  // One pass fills the flight: with 8 frames and 40 ticks, tick 20 shows frame 4, and tick 40
  // gives 8, which is past the end. Without a total the frame is the tick itself.
  if (!res.m_LoopPlay) return frames * tick / (totalTicks ? totalTicks : frames);
  const int played = tick / fly.interval;
  if (!res.m_SubLoop) return played % frames;
  const int looped = res.m_SubStop - res.m_SubStart;
  if (played < res.m_SubStart) return played;
  // An empty range holds the frame at m_SubStart, which also avoids a modulo by zero.
  return looped > 0 ? (tick - res.m_SubStart) / fly.interval % looped + res.m_SubStart : res.m_SubStart;
}

}  // namespace

void KMissleResEntry::readInfo(const char* text) {
  frames = ZRT_StringGetInt(&text, 100);
  ZRT_StringSkipSymbol(&text, ',');
  // drawBody divides by this and by 64 / directions, so it must stay within 1 to 64.
  directions = std::clamp(ZRT_StringGetInt(&text, 16), 1, 64);
  ZRT_StringSkipSymbol(&text, ',');
  interval = std::max(ZRT_StringGetInt(&text, 1), 1);
}

KMissleRes::KMissleRes() = default;
KMissleRes::~KMissleRes() { m_SpecialList.Delete(); }

int KMissleRes::Init() {
  Clear();
  return 1;
}

void KMissleRes::Clear() {
  m_SpecialList.Delete();
  m_own.reset();
}

const KMissleResEntry& KMissleRes::entry(int state) const {
  static const KMissleResEntry none;
  // Own states replace the template's as a whole: a state that was never filled in gives an empty
  // entry, not the template's.
  const MissleStates* const states = m_own ? m_own.get() : m_Entries;
  return states && state >= 0 && state < 4 ? (*states)[static_cast<size_t>(state)] : none;
}

KMissleResEntry& KMissleRes::ownEntry(int state) {
  if (!m_own) m_own = std::make_unique<MissleStates>();
  return (*m_own)[static_cast<size_t>(std::clamp(state, 0, 3))];
}

void KMissleRes::take(const MissleStates& states, const MissleLoop& loop) {
  // Otherwise entry would go on preferring the old states to the new template.
  m_own.reset();
  m_Entries = &states;
  static_cast<MissleLoop&>(*this) = loop;
  m_Ended = 0;
}

void KMissleRes::LoadResource(int state, const char* image, const char* sound) {
  KMissleResEntry& own = ownEntry(state);
  own.image = image;
  own.sound = sound;
}

int KMissleRes::Draw(int state, int x, int y, int z, int dir, int totalFrames, int curFrame) {
  if (state == MissleFlies && !drawBody(x, y, z, dir, totalFrames, curFrame)) return 0;
  drawEffects();
  return 1;
}

bool KMissleRes::drawBody(int x, int y, int z, int dir, int totalFrames, int curFrame) {
  if (curFrame < 0 || (totalFrames && curFrame > totalFrames)) return false;
  const KMissleResEntry& fly = entry(MissleFlies);
  const int frames = fly.frames / fly.directions;
  // True although nothing is drawn, because false would make Draw skip the effects too.
  if (frames < 1 || fly.image.empty()) return true;
  const int step = 64 / fly.directions;
  // Rounds to the nearest direction and wraps around: with 16 directions a step is 4, so 62 gives
  // 15, rounds up to 16 and becomes 0.
  const int direction = (dir / step + (dir % step >= 32 / fly.directions)) % fly.directions;
  const int frame = frameOf(*this, fly, frames, totalFrames, curFrame);
  if (frame >= frames) return false;
  KRUImage body;
  body.bRenderFlag = KRUImage::kCentered;
  body.oPosition = {x, y, z};
  body.szImage = fly.image;
  // The image holds the directions one after another: with 8 frames each, frame 2 of direction 3
  // is number 26.
  body.nFrame = static_cast<int16_t>(frame + direction * frames);
  gameLayer().getIniDataForGame(1, &body, DrawKind::Images, false, 0, 0, 0);
  return true;
}

void KMissleRes::dropEndedEffects() {
  const uint32_t now = g_SubWorldSet->GetGameTime();
  for (KNode* node = m_SpecialList.GetHead(); node;) {
    // Read before the node may be deleted.
    KNode* const next = node->GetNext();
    // An effect still shows during its end tick itself.
    if (static_cast<KSkillSpecialNode*>(node)->m_Special.m_nEndTick < now) delete node;
    node = next;
  }
}

void KMissleRes::drawEffects() {
  dropEndedEffects();
  const uint32_t now = g_SubWorldSet->GetGameTime();
  for (KNode* node = m_SpecialList.GetHead(); node; node = node->GetNext()) {
    KSkillSpecial& effect = static_cast<KSkillSpecialNode*>(node)->m_Special;
    if (effect.m_nStartTick <= now) effect.DrawC(now);
  }
}

void KMissleRes::PlaySound(int state, int, int, int loop) {
  const SharedText& sound = entry(state).sound;
  if (sound.empty()) return;
  playSoundFile(sound, loop > 0);
  // StopSound finds the file to stop through this state.
  m_SoundState = state;
}

void KMissleRes::StopSound() { stopSoundFile(entry(m_SoundState).sound); }
