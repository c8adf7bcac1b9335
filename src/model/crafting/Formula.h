#pragma once
// What making an item takes, the player's choice of materials, and the chances of the result's quality.
#include <optional>
#include <string>
#include <vector>

#include "model/items/ItemStore.h"
#include "protocol/Crafting.h"

struct _ObjectBase;

struct MaterialNeed {
  uint32_t id = 0;
  int level = 0;  // the lowest that counts
  int count = 0;
};

struct Formula {
  uint32_t cost = 0;  // silver, without tax
  std::vector<MaterialNeed> materials;
};
std::optional<Formula> formulaOf(const _ObjectBase& product);  // nothing: its column holds no number

struct SkillNeed {
  uint32_t id, level;
};
std::optional<SkillNeed> skillNeededFor(const _ObjectBase& product);  // everybody meets level 1

int getOwnedCountByLevel(const ItemStore&, uint32_t baseId, int level);  // in the bags

// Silver and materials suffice. The skill is not tested.
bool canMakeFormula(const _ObjectBase* product, const ItemStore&, uint32_t silver, uint32_t taxPercent);
uint64_t costWithTax(uint32_t cost, uint32_t taxPercent);

// ---- The choice of materials

struct MaterialRow {
  uint32_t id = 0;
  std::string name = {};
  int level = 0, requiredLevel = 0;
  int available = 0, chosen = 0;
  int requiredCount = 0;
  int step = 1;           // units per click
  int maximum = 0;        // on this row
  bool optional = false;  // a rate item
};
using MaterialRows = std::vector<MaterialRow>;

std::string getNameAndLevel(std::string_view name, int level, uint32_t makeKey, bool hasLevels);
std::string materialName(const _ObjectBase& material, int level);
uint32_t getMakeRateObject(uint32_t productKind);  // the rate item; 0: none

// A row for each level at which a material is owned. `singleUnits`: a click moves one unit instead of all.
MaterialRows listMaterials(const _ObjectBase& product, const ItemStore&, bool singleUnits);

inline constexpr int kAnyLevel = -1;
int getSelectedNumByObjectID(const MaterialRows&, uint32_t id);
int getMaterialData(const MaterialRows&, uint32_t id, int level = kAnyLevel);  // available and chosen units

bool canAddMaterial(const MaterialRows&, const MaterialRow&);
inline bool canRemoveMaterial(const MaterialRow& row) { return row.chosen >= row.step; }
bool matchesFormula(const MaterialRows&, const Formula&);  // exactly the counts that it asks for
std::vector<MaterialEntry> chosenMaterials(const MaterialRows&);

// ---- Chances. The server computes the same values, so the types and the order of the operations matter.

struct QualityChances {  // percent
  float white = 0, blue = 0, yellow = 0, divine = 0;
};
struct Crafter {
  uint32_t skillLevel = 1;
  uint32_t attribute1 = 0, attribute2 = 0;
};

double materialWeight(const _ObjectBase&);  // of one unit, in the average
// 1 if all chosen materials have the level that the formula asks for, 1 more for each level above; 0 if
// nothing is chosen.
double averageLevelGain(const MaterialRows&);
QualityChances qualityChances(uint32_t productKind, double levelGain, const Crafter&);

// Nothing calls this.
int getOwnedCount(const ItemStore&, uint32_t baseId);  // anywhere
