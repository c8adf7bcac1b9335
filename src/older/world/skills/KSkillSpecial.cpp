/*
 * Plays a sprite once, at a fixed point or on a character that it follows. SetFrameSpr prepares
 * it, and each DrawC advances it and passes the image to the game layer until the end releases it.
 */
#include "older/world/skills/KSkillSpecial.h"

#include <algorithm>

#include "core/packs/KImageStore2.h"
#include "older/world/figures/KNpc.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

void KSkillSpecial::Init() {
  m_Image.szImage = {};
  m_Spr.Release();
}

void KSkillSpecial::SetFrameSpr(const SharedText& file, int x, int y, int z, int defaultInterval, int) {
  KImageParam sprite{};
  m_ImageStore.GetImageParam(file.c_str(), KImageStore2::kSprite, &sprite);
  const int interval = sprite.interval > 0 && sprite.interval <= 1000 ? sprite.interval : defaultInterval;
  const int directions = std::max<int>(sprite.directions, 1);
  const int frames = std::max<int>(sprite.frames, directions);
  m_Spr.SetPos(x, y);
  m_Spr.SetCenterPos(m_Spr.m_nCenterX, z);
  // The running time covers the frames of one direction: 16 frames in 8 directions at interval 100
  // give 100 * 2 / 50 = 4.
  m_Spr.SetSprFile(file, frames, directions, interval * (frames / directions) / 50);
}

void KSkillSpecial::DrawC(unsigned) {
  const int goesOn = m_Spr.GetNextFrame(0);
  if (!m_Spr.hasFile()) return;
  if (goesOn && m_Spr.CheckEnd()) {  // the end
    m_Spr.Release();
    return;
  }
  m_Image.szImage = m_Spr.m_szFile;
  m_Image.nFrame = static_cast<int16_t>(m_Spr.m_nFrame);
  // The slot may have passed to another character, so the id must match too; otherwise the sprite
  // stays at its last place.
  if (Npc->isSlot(m_nNpc) && Npc[m_nNpc].m_ID == m_dwNpcId) {
    const KNpc& npc = Npc[m_nNpc];
    npc.GetMpsPos(&m_nX, &m_nY);
    ++m_nY;  // in front of it
    m_nZ = npc.m_Height;
  }
  m_Image.oPosition = {m_nX, m_nY, m_nZ};
  gameLayer().getIniDataForGame(1, &m_Image, DrawKind::Images, false, 0, 0, 0);
}
