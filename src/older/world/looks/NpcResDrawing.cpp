// Draws a body with its shadow, effects, title and trail, from back to front.
#include "older/world/figures/KNpc.h"
#include "older/world/looks/KNpcRes.h"
#include "older/world/looks/KNpcResNode.h"
#include "older/world/looks/KNpcResVN.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kSaddle = 38;  // how high a rider sits
constexpr uint8_t kTrailAlpha = 64;
enum Place { kHead = 0, kBody = 1, kFoot = 2 };

// Gives the sprite up as soon as a step lands on its last frame. Without a file, Batch passes over
// it from then on.
void playOnce(KSprControl& sprite) {
  if (sprite.GetNextFrame(0) && sprite.CheckEnd()) sprite.Release();
}

}  // namespace

// Records that go to the game layer together.
class KNpcRes::Batch {
 public:
  Batch(const KNpcRes& body, int positionsLocal) : m_body(body), m_local(positionsLocal != 0) {}

  void add(const KSprControl& sprite, int height) { addAt(sprite, {m_body.m_PosX, m_body.m_PosY, height}); }
  void addAt(const KSprControl& sprite, const MapPoint3& at, uint8_t style = 0) {
    if (!sprite.hasFile() || m_count == m_images.size()) return;  // the rest is dropped
    KRUImage& image = m_images[m_count++];
    image.oPosition = at;
    image.szImage = sprite.m_szFile;
    image.nFrame = static_cast<int16_t>(sprite.m_nFrame);
    image.bRenderFlag = KRUImage::kCentered;
    image.bRenderStyle = style;
  }
  // Hands over what has gathered and empties the batch. Later calls paint over earlier ones, so
  // the order of these calls in drawBody is the order on the screen.
  void draw(int tint = 0) {
    if (m_count)
      gameLayer().getIniDataForGame(static_cast<int>(m_count), m_images.data(), DrawKind::Images, m_local, 0,
                                    tint, 0);
    m_count = 0;
  }

 private:
  const KNpcRes& m_body;
  const bool m_local;
  // Room for both layers of each part and the shadow, the fullest batch that drawBody puts
  // together.
  std::array<KRUImage, 2 * kNpcParts + 1> m_images;
  size_t m_count = 0;
};

// An animation that runs by itself. A sprite that turns begins its new direction.
KNpcRes::Sorting KNpcRes::stepFreely(int dir64) {
  if (m_ShadowSpr.SetCurDir64(dir64)) m_ShadowSpr.GetNextFrame(1);
  Sorting last;
  for (size_t part = 0; part < kNpcParts; ++part) {
    for (auto& layer : m_Parts) {
      KSprControl& sprite = layer[part];
      // SetCurDir64 gives 0 when the sprite has just turned. It then stays on the first frame of
      // the new direction for this call and doesn't change `last`.
      if (!sprite.hasFile() || !sprite.SetCurDir64(dir64)) continue;
      sprite.GetNextFrame(1);
      last = {sprite.m_nDir, sprite.m_nFrame};
    }
  }
  return last;
}

// The frame that belongs to the character's tick.
KNpcRes::Sorting KNpcRes::stepWithAction(int dir64, int frameCount, int curFrame) {
  Sorting last;
  // Rounds the direction like KSprControl::mapped, then scales the tick to the sprite's own
  // frames. At tick 5 of 20, a sprite with 8 frames for each direction shows frame 2 of its
  // direction, which is frame 26 in direction 3. The division needs a frameCount above 0; drawBody
  // sends 0 to stepFreely instead.
  const auto set = [&](KSprControl& sprite) {
    const int dirs = std::max(1, sprite.m_nDirCount), frames = sprite.m_nFrameCount / dirs;
    int direction = kDirections / dirs ? (dir64 + kDirections / 2 / dirs) / (kDirections / dirs) : 0;
    if (direction >= dirs) direction -= dirs;
    last = {direction, direction * frames + curFrame * frames / frameCount};
    sprite.SetCurFrame(last.frame);
  };
  set(m_ShadowSpr);
  // The parts come after the shadow, so that the result describes a part whenever one has a file.
  for (size_t part = 0; part < kNpcParts; ++part)
    for (auto& layer : m_Parts)
      if (layer[part].hasFile()) set(layer[part]);
  return last;
}

void KNpcRes::stepEffects() {
  for (KStateSpr& state : m_StateSpr)
    if (state.m_StateId) state.m_Spr.GetNextFrame(1);
  for (KStateSpr& title : m_TitleSpr)
    if (title.m_StateId) title.m_Spr.GetNextFrame(1);
  playOnce(m_SpecialSpr);
  playOnce(m_FrameSpr);
}

void KNpcRes::drawBody(int npcIndex, int dir64, int frameCount, int curFrame, int positionsLocal,
                       const Style& style) {
  if (dir64 < 0 || frameCount < 0 || curFrame < 0 || !m_ResNode) return;
  const Sorting sorting = frameCount ? stepWithAction(dir64, frameCount, curFrame) : stepFreely(dir64);
  // Effects are stepped before the drawing order is looked up, so they go on even if there turns
  // out to be nothing to draw.
  stepEffects();
  // The action counts as begun during its first quarter: ticks 0 to 4 of 20. Later, and with a
  // frameCount of 0, this is -1. Since m_BegunAction keeps the value between calls, the sound
  // starts once when the action begins, not at each drawing, and it can start again after the -1.
  const int begun = curFrame < frameCount / 4 ? m_ResAction : -1;
  if (std::exchange(m_BegunAction, begun) != begun && begun >= 0 && style.sounds) {
    GetSoundName();
    PlaySound();
  }
  // The order stays in m_SortOrder after this call. captureTrail and DrawBorder read it from
  // there, so they repeat the stacking that was drawn last.
  if (!m_ResNode->GetnSort(m_ResAction, sorting.direction, sorting.frame, m_SortOrder.data(), kNpcParts))
    return;

  const KNpc& npc = Npc[npcIndex];
  const int saddle = m_RideHorse ? kSaddle : 0;
  Batch batch(*this, positionsLocal);
  // m_StateSpr holds six slots for each place: 0 to 5 for the head, 6 to 11 for the body, 12 to 17
  // for the feet. `test` splits the body's effects into those drawn before the parts and those
  // drawn after them.
  const auto addStates = [&](int place, int height, auto test) {
    for (size_t i = 0; i < 6; ++i) {
      const KStateSpr& state = m_StateSpr[static_cast<size_t>(place) * 6 + i];
      if (state.m_StateId && test(state)) batch.add(state.m_Spr, height);
    }
    batch.draw();
  };
  const auto addTitle = [&](int place, int height, bool shown) {
    const KStateSpr& title = m_TitleSpr[static_cast<size_t>(place)];
    if (options->nIsShowTitle && title.m_StateId && shown) batch.add(title.m_Spr, height);
    batch.draw();
  };
  const auto always = [](const KStateSpr&) { return true; };

  addStates(kHead, m_PosZ + style.head, always);
  addStates(kBody, m_PosZ + saddle, [](const KStateSpr& state) { return state.isBehind(); });
  addTitle(kBody, m_PosZ + saddle, m_TitleSpr[kBody].isBehind());
  addStates(kFoot, 0, always);
  addTitle(kFoot, 0, true);
  batch.add(m_SpecialSpr, m_PosZ + saddle);
  batch.draw();

  // The shadow shares the batch of the parts and so gets the same tint from m_ShownState.
  if (options->nIsShowShadow) batch.add(m_ShadowSpr, m_PosZ);
  // Both layers of a part are added before the next part, so the second layer covers its own part
  // but not those that come later in the order. Entries of -1 are empty places.
  for (const int part : m_SortOrder)
    if (part >= 0 && part < kNpcParts)
      for (const auto& layer : m_Parts) batch.add(layer[static_cast<size_t>(part)], m_PosZ);
  batch.draw(npc.m_ShownState);

  addStates(kBody, m_PosZ + saddle, [](const KStateSpr& state) { return !state.isBehind(); });
  addTitle(kHead, m_PosZ + style.title, true);
  if (m_FrameSpr.hasFile()) {
    int x = 0, y = 0;
    npc.GetMpsPos(&x, &y);
    batch.addAt(m_FrameSpr, {x, y, npc.m_MapZ + saddle});
    batch.draw();
  }
  m_Blur.ChangeAlpha();
  if (!options->_hideBlur && m_BlurOn == 1 && m_Blur.NowGetBlur()) captureTrail(npcIndex, 0, 0, kTrailAlpha);
}

// Copies only layer 0, in the order of the last drawing. `slot` counts just the parts that have a
// file, so the copies are numbered without gaps.
void KNpcRes::captureTrail(int npcIndex, int dx, int dy, uint8_t alpha) {
  m_Blur.ClearCurNo();
  int slot = 0;
  for (const int part : m_SortOrder) {
    if (part < 0 || part >= kNpcParts) continue;
    const KSprControl& sprite = m_Parts[0][static_cast<size_t>(part)];
    if (sprite.hasFile())
      m_Blur.SetFile(slot++, sprite.m_szFile, sprite.m_nFrame, m_PosX + dx, m_PosY + dy, m_PosZ, alpha);
  }
  m_Blur.SetMapPos(m_PosX, m_PosY, m_PosZ, npcIndex);
  m_Blur.SetNextNo();
}

// The trail of a dash: copies along the way.
void KNpcRes::CreateBlur(int npcIndex, int distance, int dir64) {
  if (npcIndex <= 0 || distance <= 0) return;
  const auto dir = static_cast<size_t>(normalDirection(dir64));
  // Short dashes get a copy every 50 units: 300 gives 7 copies, at 0 to 300. From 400 on there are
  // always 8, spread wider: 750 gives a step of 400 / 7 + 50 = 107, with the last copy at 749.
  const int step = distance < 400 ? 50 : (distance / 50 * 50 - 350) / 7 + 50;
  const int count = distance < 400 ? distance / 50 : 7;
  for (int k = 0; k <= count; ++k)
    captureTrail(npcIndex, k * step * g_nCos[dir] >> 10, k * step * g_nSin[dir] >> 10,
                 static_cast<uint8_t>((k + 1) * kTrailAlpha));
}

void KNpcRes::Draw(int npcIndex, int dir64, int frameCount, int curFrame, int positionsLocal) {
  const KNpc& npc = Npc[npcIndex];
  // A borrowed look ignores sitting and riding and gets fixed additions instead. A rider of his
  // own look with a visible guild name has the head effects at 70 + 28 + 28 = 126 and the title at
  // 80; a borrowed look without a guild has them at 90 and 56.
  const bool own = !npc.m_BianShen, sits = own && m_NpcAction == Motion::kSit, rides = own && m_RideHorse;
  const bool guild = !npc.m_TongName.empty() && !npc.m_ClearTong;
  const int mark = npc.m_GmMark ? 20 : 0;
  drawBody(npcIndex, dir64, frameCount, curFrame, positionsLocal,
           {.head = (sits ? 50 : 70) + (rides ? 28 : 0) + (guild ? 28 : 0) + (own ? 0 : 20) + mark,
            .title = (sits ? 12 : 32) + (rides ? 28 : 0) + (guild ? 20 : 0) + (own ? 0 : 24) + mark,
            .sounds = true});
}

// Paints layer 0 again in another style without stepping the sprites, so the border fits the
// frames that drawBody has just set.
void KNpcRes::DrawBorder() {
  if (!m_ResNode) return;
  constexpr uint8_t kBorder = 3;
  Batch batch(*this, 0);
  for (const int part : m_SortOrder)
    if (part >= 0 && part < kNpcParts)
      batch.addAt(m_Parts[0][static_cast<size_t>(part)], {m_PosX, m_PosY, m_PosZ}, kBorder);
  batch.draw();
}

// The icon is stepped here and not in stepEffects, so it moves only while this is called. The
// height comes back unchanged, with or without an icon.
int KNpcRes::DrawMenuState(int height, int npcIndex) {
  const KNpc& npc = Npc[npcIndex];
  if (!m_MenuStateSpr.hasFile()) return height;
  m_MenuStateSpr.GetNextFrame(1);
  Batch batch(*this, 0);
  batch.add(m_MenuStateSpr, height + (npc.m_AutoFight ? 65 : 45) + (npc.m_GmMark ? 20 : 0));
  batch.draw();
  return height;
}

KNpcResVN::KNpcResVN() = default;

KNpcResVN::~KNpcResVN() = default;

void KNpcResVN::Draw(int npcIndex, int dir64, int frameCount, int currentFrame, int screenCoordinates) {
  const KNpc& npc = Npc[npcIndex];
  // `alike` levels the head effects but not the title: a rider with his own look has them at 70
  // instead of 98, while his title stays at 60. The guild name plays no part in these heights,
  // unlike in KNpcRes::Draw.
  const bool own = !npc.m_BianShen, alike = options->nIsShowSamePlayer;
  const bool sits = m_NpcAction == Motion::kSit;
  const int mark = npc.m_GmMark ? 20 : 0;
  drawBody(npcIndex, dir64, frameCount, currentFrame, screenCoordinates,
           {.head = (sits && own && !alike ? 50 : 70) + (m_RideHorse && own && !alike ? 28 : 0) +
                    (alike && !own ? 20 : 0) + mark,
            .title = (sits && own ? 12 : 32) + (m_RideHorse && own ? 28 : 0) + (own ? 0 : 24) + mark,
            .sounds = false});
}
