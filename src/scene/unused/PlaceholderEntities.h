#pragma once
// Buildings and pets as entities of their own: a placeholder picture with a name. The scene shows no
// buildings, and pets arrive as NPCs.
#include "scene/entities/ZELEntity.h"

class ZELBuild : public ZELEntity {
 public:
  static ZELBuild* create() { return make<ZELBuild>(); }
  void loadBuildData(uint32_t id, const std::string& name);

  uint32_t m_buildId = 0;
};

class ZELPet : public ZELEntity {
 public:
  static ZELPet* create() { return make<ZELPet>(); }
  void loadPetData(uint32_t id, const std::string& name);

  uint32_t m_petId = 0;
};
