/*
 * Draws one thing of the scene for each call, after checking that its index is a slot. A character
 * is drawn over two layers: its body comes with the objects, its texts and the mark of the target
 * come above them. Characters and objects off the screen have their nodes cleared, while a missile
 * there is just not painted.
 */
#include "older/world/map/CoreDraw.h"

#include "older/world/figures/KNpc.h"
#include "older/world/map/Heights.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"

namespace {

// Or beside or below it, but still reaching into the picture.
template <class Thing>
bool isOnScreen(const Thing& thing) {
  // Things reach upward from their ground point, so there is room below the picture but none above
  // it. In a picture 600 pixels high, y from 0 to 740 counts.
  constexpr int kBeside = 80, kBelow = 140;
  int x = 0, y = 0;
  thing.GetMpsPos(&x, &y);
  SubWorld->GetLocalPositionByMps(x, y, 0);
  return x >= -kBeside && x <= static_cast<int>(visibleSize.width) + kBeside && y >= 0 &&
         y <= static_cast<int>(visibleSize.height) + kBelow;
}

void drawObject(int index, int layer) {
  KObj& object = Object_[index];
  if (!isOnScreen(object)) return gameLayer().ClearObjNode(1, index);
  object.m_NodeCleared = false;
  if (layer == SceneLayer::kAbove)
    object.DrawInfo();
  else
    object.Draw();
}

bool isInOwnTeam(const KNpc& npc) {
  return npc.m_Kind == NpcKind::kPlayer && Player[1].m_cTeam.has(npc.m_ID);
}

void drawNpc(int index, int layer) {
  KNpc& npc = Npc[index];
  if (!isOnScreen(npc)) return gameLayer().ClearOtherNode(1, index);
  npc.m_PlateCleared = false;
  const bool isOwn = index == Player[1].m_nNpcIndex;
  const bool isVisible = npc.m_NormalState[NormalState::kHidden].Time <= 0 || isOwn;
  // A hidden member of the own team is still painted, but `isVisible` stays false for him, so he
  // gets no target mark.
  const bool isSeen = isVisible || isInOwnTeam(npc);
  if (layer == SceneLayer::kAbove && !isSeen) gameLayer().ClearOtherNode(2, index);  // he has just hidden
  if (layer == SceneLayer::kAbove) npc.PaintBlood(0);
  if (layer == SceneLayer::kAbove && isSeen) npc.PaintOther();
  if (layer == SceneLayer::kObjects && isSeen) npc.Paint();
  if (layer == SceneLayer::kAbove && isVisible && Player[1].npc().m_TargetNpc == index) {
    const bool isFoe = npc.m_Kind == NpcKind::kMonster || npc.m_Kind == NpcKind::kPlayer;
    const int texts = npc.m_Kind == NpcKind::kMonster ? 8 : 36;  // half a name; a name, guild and title
    int x = 0, y = 0;
    npc.GetMpsPos(&x, &y);
    // The height is wanted in map units, so the pixels are converted: 100 become 115, which
    // `shownHeight` turns back into 99.
    npc.SetClientSpr(isFoe ? "\\spr\\npcres\\targetdo.spr" : "\\spr\\npcres\\targetxanh.spr", x, y,
                     heightShownAs(npc.GetNpcPate() + texts), 0, "", 0);
  }
}

void drawMissile(int index) {
  KMissle& missile = Missle[index];
  // The player's own missiles stay visible when the option hides missiles.
  const bool isHidden = options->nIsHideMis && missile.m_Launcher != Player[1].m_nNpcIndex;
  if (!isHidden && isOnScreen(missile)) missile.Paint();
}

}  // namespace

void CoreDrawGameObj(unsigned kind, int index, int, int, int layer) {
  constexpr int kCopies = 7;
  if (kind == SceneObject::kObject && Object_->isSlot(index)) drawObject(index, layer);
  if (kind == SceneObject::kNpc && Npc->isSlot(index)) drawNpc(index, layer);
  if (kind == SceneObject::kMissile && Missle->isSlot(index)) drawMissile(index);
  // The kind itself carries the number of the blur copy, which is found by comparing it with the
  // kind of each copy.
  for (int copy = 0; copy < kCopies; ++copy)
    if (kind == SceneObject::blur(copy) && Npc->isSlot(index)) Npc[index].m_DataRes.DrawBlur(copy);
}
