/*
 * Paints the objects, figures and missiles of the older world with the painter of a scene node.
 * While draw() runs, the node is itself the game layer, so the images of what it paints come back
 * to it as records, which it places and draws one by one.
 */
#pragma once
#include <span>

#include "older/windows/draw/DirectDrawing.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"
#include "older/world/skills/KMissleSet.h"

// Draws whatever stands, lies and flies in the older world, without the map and the game layer.
class WorldStage : public Node, private GameLayer {
 public:
  void draw(Painter& painter, const Transform& toScreen) override {
    const DirectDrawing drawing(painter, toScreen);
    setGameLayer(this);
    // Slot 0 starts the walk and also ends it. Objects come first and missiles last, so that
    // missiles lie on top.
    for (int slot = ObjSet->GetNextIdx(0); slot; slot = ObjSet->GetNextIdx(slot)) Object_[slot].Draw();
    for (const int slot : m_figures) Npc[slot].Paint();
    for (int slot = MissleSet->GetNextIdx(0); slot; slot = MissleSet->GetNextIdx(slot)) Missle[slot].Paint();
    setGameLayer(nullptr);
  }
  // Filled from outside: unlike objects and missiles, figures are not taken from their set.
  std::vector<int> m_figures;  // to draw

 private:
  void getIniDataForGame(int count, const KRepresentUnit* first, DrawKind, bool local, int, int,
                         float) override {
    // The array holds the larger image records, so stepping through it as the base type would go
    // wrong.
    const auto* const images = static_cast<const KRUImage*>(first);
    for (const KRUImage& image : std::span(images, static_cast<size_t>(count))) {
      const PlacedFrame frame =
          ccgetTxtData(image.szImage, image.nFrame, image.oPosition, image.bRenderFlag, local);
      if (frame) setInRect_temp(frame.texture, false, false, frame.rect());
    }
  }
};
