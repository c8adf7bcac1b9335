#pragma once
// Bodies of characters as nodes: another way to show what draw/DrawRecords.cpp draws without them. Each part
// of a body, its shadow and the pictures of its states are sprites below the character's node; a call moves
// them and gives them their current frame. Main thread, while the game layer is drawn. Nothing makes such
// nodes.
#include "engine/engine.h"
#include "older/world/looks/KRUImage.h"

class BodyNodes {
 public:
  explicit BodyNodes(Node& characters) : m_layer(characters) {}  // the game layer's m_pNpcLayer

  void setBuWeiHide(int npc, bool visible);  // all parts but the second one of the armor
  void _setBuWeiHide(int npc, bool visible, int tag);

  // Nothing calls these.
  // `group` is that of the equipment, from 1, and `part` one of its parts; `images[index]` is drawn. Local
  // positions are those on the screen, y down.
  void DrawPrimitives(int npc, int index, const KRUImage* images, unsigned group, int part, int order,
                      bool local);
  void DrawPrimitives_State(int npc, int state, int index, const KRUImage* images, int on, bool local);
  void DrawPrimitives_MenuState(int npc, int state, int index, const KRUImage* images, bool local);
  void removespriteByIdx(int npc, int state);  // the picture of a state
  void removeMenuByIdx(int npc, int state);    // the one above the head
  void SetHorseState(int npc);                 // hides the horse of those who have none
  void SetPiFengState(int npc);                // the same for the cloak
  static void setadjustColor(int npc, Sprite*);

 private:
  Node* nodeOf(int npc) const;  // null: it has none

  Node& m_layer;

  // Only for functions that nothing calls
  Sprite* place(Node& character, Sprite*, const KRUImage&, bool local, int z) const;
};
