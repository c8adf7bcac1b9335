// The nodes that the game layer keeps for characters, missiles and things on the ground: their state
// pictures, names and numbers. Bodies are drawn without nodes, see draw/DrawRecords.cpp.
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/hud/KuiMyMenu.h"
#include "older/world/figures/KNpc.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

enum ObjectKind { kMissile = 3, kCharacter = 4, kObject = 6 };  // of `MoveObject`

// The layer is a pointer to a member, so the table can be constant and works before there is a
// world. `slots` is the bound that an index has to stay below.
struct KindRow {
  int kind;
  Node* KgameWorld::* layer;
  int slots, z;
};
constexpr KindRow kKinds[] = {{kMissile, &KgameWorld::m_pMissleLayer, decltype(Missle)::Object::kSize, 1},
                              {kCharacter, &KgameWorld::m_pNpcLayer, decltype(Npc)::Object::kSize, 1},
                              {kObject, &KgameWorld::m_pObjectLayer, decltype(Object_)::Object::kSize, 0}};

bool isOwn(int npc) { return npc == Player[1].m_nNpcIndex; }

}  // namespace

// A node's tag is the index of its slot, which is how it is found again. Slot 0 is never drawn: of
// 100 slots, 1 to 99 are accepted. An unknown kind matches no row and changes nothing.
void KgameWorld::MoveObject(int kind, int index, bool remove, int x, int y, int z) {
  for (const KindRow& row : kKinds) {
    if (row.kind != kind || index < 1 || index >= row.slots) continue;
    Node* const layer = this->*row.layer;
    Node* node = layer->child(index);
    const bool isCharacter = kind == kCharacter, own = isCharacter && isOwn(index);
    // The player's own node is kept even if its removal is asked for; it is moved instead.
    // Somebody else's nodes in the other two layers go first, since they are not children of this
    // one.
    if (node && remove && !own) {
      if (isCharacter) ClearOtherNode(0, index);
      return node->removeFromParent();
    }
    if (!node) layer->addChild(node = make<Node>(), row.z, index);
    node->setPosition(screenPoint({x, y, z}));
    if (own) setUiplayerPos(index, x, y, z);
  }
}

void KgameWorld::RemoveObject(int kind, int index) {
  if (kind == kCharacter) m_pNpcLayer->removeChild(index);
}

void KgameWorld::ClearOtherNode(int mode, int npc) {
  if (isOwn(npc)) return;
  // Mode 1 clears only once: the exchange sets the mark and returns the old one, so a second call
  // stops here. Mode 0 removes them at any time.
  if (mode == 1 && std::exchange(Npc[npc].m_PlateCleared, true)) return;
  m_pNpcOtherLayer->removeChild(npc);
  m_pBloodLayer->removeChild(npc);
}

void KgameWorld::ClearObjNode(int mode, int object) {
  if (mode == 1 && std::exchange(Object_[object].m_NodeCleared, true)) return;
  m_pObjectLayer->removeChild(object);
}

// Others are ignored, and so is the player until the HUD has built its menu.
void KgameWorld::setUiplayerPos(int npc, int x, int y, int z) {
  if (isOwn(npc) && m_hud->m_pAuxSkillMenu) m_hud->m_pAuxSkillMenu->setPlayerPoint(screenPoint({x, y, z}));
}
