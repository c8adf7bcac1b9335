#pragma once
#include <array>

#include "older/world/items/KMagicAttrib.h"

class KNpc;

// Applies attributes to a character. Applying one again with its values negated takes it back, unless a limit
// was reached.
class KNpcAttribModify {
 public:
  // May change the values of `attrib`, so that its negated copy takes back what was really applied.
  void ModifyAttrib(KNpc*, KMagicAttrib* attrib, int = 0) const;

  // Nothing calls this.
  static void MixPoisonDamage(KMagicAttrib* target, const KMagicAttrib* added);
};
inline constexpr KNpcAttribModify g_NpcAttribModify;

// The attributes' names in the tables of items and skills, by their numbers.
inline constexpr int kMagicAttributes = 312;
extern const std::array<const char*, kMagicAttributes> MAGIC_ATTRIB_STRING;
int magicAttributeOf(const char* name);  // -1: no such name
