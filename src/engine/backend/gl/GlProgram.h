#pragma once
#include <GLES2/gl2.h>

#include <map>
#include <string>

#include "engine/backend/gl/GlImage.h"

namespace engine::gl {

enum Attribute : GLuint { kAt, kUv, kColor };

// A fragment program and the values that it takes.
class GlProgram : public Material::Program {
 public:
  static std::unique_ptr<GlProgram> compile(const Graphics* maker, const std::shared_ptr<Pages>&,
                                            const std::string& fragmentSource, std::string& fault);
  ~GlProgram() override;
  const Graphics* maker() const { return m_pages.expired() ? nullptr : m_maker; }
  void use() const { glUseProgram(m_id); }
  void setView(const float view[4]);  // scale and shift from points to -1..1
  void set(const char* uniform, float);
  void set(const Material&);  // its textures use units 1 and above

 private:
  struct Uniform {
    GLint location;
    GLenum type;
    GLint count;
  };
  void set(const Uniform&, const std::vector<float>&);

  std::weak_ptr<Pages> m_pages;  // expired: the GL context is gone too
  const Graphics* m_maker = nullptr;
  GLuint m_id = 0;
  GLint m_view = -1;
  std::map<std::string, Uniform> m_uniforms;
};

}  // namespace engine::gl
