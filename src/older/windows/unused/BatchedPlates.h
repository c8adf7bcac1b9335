#pragma once
#include "older/windows/draw/Plates.h"

// The plates of the plain edition with all texts in one label, for crowds, in place of Plates.
class BatchedPlates : public Plates {
 public:
  BatchedPlates(Node& names, Node& numbers);
  ~BatchedPlates() override;

 protected:
  float write(Plate&, Layer, const std::string& text, Color3B, float above, bool visible) override;
  void erase(Plate&, Layer) override {}  // what isn't written again is gone
  bool isNameShown(const KNpc&) const override { return true; }
  void placePlayerLife(Plate&, const KNpc&, int height) override;
  void placeLife(Plate&, const KNpc&, int height) override;
};
