/*
 * Gives buildings and pets their id, name, picture and label through one shared helper.
 */
#include "scene/unused/PlaceholderEntities.h"

namespace {

// Adds children and removes none, so an entity is meant to be loaded once. The label stands 50
// above the entity's origin.
void showPlaceholder(ZELEntity& entity, const std::string& name, const char* picture, Color3B color) {
  entity.setEntityName(name);
  entity.addChild(Sprite::create(picture));
  entity.add(Label::create(name, {.size = 14, .color = color, .font = "Resources/fonts/Roboto-Regular.ttf"}),
             {0, 50});
}

}  // namespace

void ZELBuild::loadBuildData(uint32_t id, const std::string& name) {
  m_buildId = id;
  showPlaceholder(*this, name, "Resources/map/default_vn.png", {255, 0, 255});
}

void ZELPet::loadPetData(uint32_t id, const std::string& name) {
  m_petId = id;
  showPlaceholder(*this, name, "Resources/map/default.png", kGreen);
}
