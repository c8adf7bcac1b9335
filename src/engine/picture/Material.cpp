/*
 * Makes materials and stores their uniforms by name, where a later set replaces an earlier one;
 * the program comes first, so a failed compile leaves no material behind, and compile here accepts
 * any source.
 */
#include "engine/base/App.h"
#include "engine/picture/Graphics.h"

namespace engine {

Material* Material::create(const std::string& fragmentSource) {
  auto program = app().graphics.compile(fragmentSource);
  if (!program) return nullptr;
  auto* material = new Material;
  material->m_program = std::move(program);
  return material;
}

void Material::set(const std::string& uniform, std::vector<float> value) {
  m_values[uniform] = std::move(value);
}

void Material::set(const std::string& uniform, Texture* texture) { m_textures[uniform] = texture; }

std::shared_ptr<Material::Program> Graphics::compile(const std::string&) {
  return std::make_shared<Material::Program>();
}

}  // namespace engine
