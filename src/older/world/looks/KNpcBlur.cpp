/*
 * Keeps a ring of fading body images at places where a character has been. SetNextNo picks the
 * slot, and ClearCurNo, SetFile and SetMapPos work on that slot alone, so a copy must be finished
 * before the ring moves on. ChangeAlpha ages all slots together and takes them out of the scene
 * once none is visible.
 */
#include "older/world/looks/KNpcBlur.h"

#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr uint8_t kFade = 64;
constexpr size_t kParts = 24;

}  // namespace

int KNpcBlur::Init() {
  for (Copy& copy : m_Copies) copy.images.clear();
  return 1;
}

void KNpcBlur::Remove() {
  for (Copy& copy : m_Copies) {
    copy.leaf.reset();
    copy.npc = 0;
  }
}

// Alpha falls at each m_FadeInterval-th call, by default the third: 200 goes to 136, 72, 8 and
// then 0. Visibility is noted before the subtraction, so the scene leaves are released one fading
// step after the last image reaches 0.
void KNpcBlur::ChangeAlpha() {
  if (!m_Active) return;
  const bool fades = ++m_FadeCounter >= m_FadeInterval;
  if (fades) {
    m_FadeCounter = 0;
    m_Active = false;
  }
  bool visible = false;
  for (Copy& copy : m_Copies) {
    for (KRUImage& image : copy.images) {
      uint8_t& alpha = image.Color[3];
      if (!alpha) continue;
      visible = true;
      image.oPosition = copy.position;
      if (fades) alpha = alpha > kFade ? static_cast<uint8_t>(alpha - kFade) : 0;
    }
  }
  if (!fades) return;
  m_Active = visible;
  if (!visible) Remove();
}

void KNpcBlur::ClearCurNo() { current().images.clear(); }

void KNpcBlur::SetFile(int part, const SharedText& file, int frame, int x, int y, int z, uint8_t alpha) {
  if (part < 0 || part >= static_cast<int>(kParts)) return;
  std::vector<KRUImage>& images = current().images;
  // Skipped part numbers become default images, so that the index stays equal to the part number.
  if (images.size() <= static_cast<size_t>(part)) images.resize(static_cast<size_t>(part) + 1);
  KRUImage& image = images[static_cast<size_t>(part)];
  image.bRenderStyle = KRUImage::kTrail;
  image.bRenderFlag = KRUImage::kCentered;
  image.szImage = file;
  image.nFrame = static_cast<int16_t>(frame);
  image.oPosition = {x, y, z};
  image.Color[3] = alpha;
  m_Active = true;
}

void KNpcBlur::SetMapPos(int x, int y, int z, int npcIndex) {
  Copy& copy = current();
  copy.position = {x, y, z};
  copy.npc = npcIndex;
  g_ScenePlace->MoveObject(SceneObject::blur(m_CurCopy), npcIndex, x, y, z, copy.leaf, SceneLayer::kObjects);
}

void KNpcBlur::SetNextNo() { m_CurCopy = (m_CurCopy + 1) % kCopies; }

void KNpcBlur::clearBlur() {
  Init();
  Remove();
}

void KNpcBlur::Draw(int copy) {
  if (!m_Active || copy < 0 || copy >= kCopies) return;
  const std::vector<KRUImage>& images = m_Copies[static_cast<size_t>(copy)].images;
  if (!images.empty())
    gameLayer().getIniDataForGame(static_cast<int>(images.size()), images.data(), DrawKind::Images, false, 0,
                                  0, KRUImage::kTrail);
}
