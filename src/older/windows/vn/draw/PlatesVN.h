/*
 * Declares the edition's form of Plates, which replaces the choice of texts, colours, pictures and
 * depths and the placing of life bars, while the base class keeps the plates themselves.
 */
#pragma once
#include "older/windows/draw/Plates.h"

class PlatesVN : public Plates {
 public:
  using Plates::Plates;
  ~PlatesVN() override;

 protected:
  Label* makeName(const std::string& text) const override;
  std::span<const NamedState> namedStates() const override;
  Color3B campColor(const KNpc&) const override;
  bool isNameShown(const KNpc&) const override;
  bool isCompanionGolden() const override { return true; }
  void placePlayerLife(Plate&, const KNpc&, int height) override;
  void placeLife(Plate&, const KNpc&, int height) override;
  const Signs& signs() const override;
  bool showsRank() const override { return false; }
  void placeFightingSign(Plate&, const KNpc&, int height) override;
  float depth(Layer) const override;

 private:
  /* Expects plate.life to exist already; creates plate.lifeGround when it is missing. */
  static void placeBar(Plate&, const KNpc&, float above);
};
