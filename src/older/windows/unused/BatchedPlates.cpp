/*
 * Writes the texts of all plates through the single BatchLable instance, which the constructor
 * hangs into the names' node and the destructor takes out again. Two objects of this type at once
 * would therefore share one label, and the end of either would remove it for both.
 */
#include "older/windows/unused/BatchedPlates.h"

#include "older/windows/draw/BatchLable.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/world/figures/KNpc.h"
#include "older/world/shell/ClientValues.h"

BatchedPlates::BatchedPlates(Node& names, Node& numbers) : Plates(names, numbers) {
  BatchLable* const texts = BatchLable::GetInstance();
  texts->InitializeWithTTF(_language_FontPath, 14);
  names.addChild(texts, 2);
}

BatchedPlates::~BatchedPlates() { BatchLable::GetInstance()->removeFromParent(); }

float BatchedPlates::write(Plate& plate, Layer, const std::string& text, Color3B color, float above, bool) {
  constexpr float kHalfRow = 8;
  // The text goes half a row below the wanted height: 40 above the plate's root becomes 32.
  // Fractions are cut off afterwards.
  const Vec2 at = plate.root->position() + Vec2{0, above - kHalfRow};
  return 2.f * static_cast<float>(BatchLable::GetInstance()->DrawSubLable(
                   static_cast<int>(at.x), static_cast<int>(at.y), color, text));
}

// One white bar for all, in the color of the player's mode.
void BatchedPlates::placePlayerLife(Plate& plate, const KNpc& npc, int height) {
  Plates::placePlayerLife(plate, npc, height - 2);
  constexpr Color3B kColors[] = {kGreen, kYellow, kRed};
  setLifePicture(plate, "ui/state/normal.png");
  // Flags 0, 1 and 2 give green, yellow and red; a higher one leaves the color as it is.
  if (npc.m_PKFlag < std::size(kColors)) plate.life->setColor(kColors[npc.m_PKFlag]);
}

void BatchedPlates::placeLife(Plate& plate, const KNpc& npc, int height) {
  Plates::placeLife(plate, npc, height);
  setLifePicture(plate, "ui/state/normal.png");
  plate.life->setColor(kGreen);
}
