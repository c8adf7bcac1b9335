/*
 * Builds a GL program from a fixed vertex shader and a caller's fragment source, then feeds it
 * values. Compiling lists the active uniforms in a map by name, and the setters look there for a
 * uniform's location, type and size to choose the GL call. They write to whichever program is
 * current, so use() has to come first. Setting a material walks the map rather than the material,
 * so names that the shader lacks do no harm.
 */
#include "engine/backend/gl/GlProgram.h"

#include <algorithm>
#include <cmath>

namespace engine::gl {
namespace {

// Positions are scaled by u_view.xy, then shifted by u_view.zw. With a scale of 0.01 and a shift
// of -1, x = 0 lands on -1 and x = 200 on 1.
constexpr char kVertexSource[] = R"(
attribute vec2 a_at;
attribute vec2 a_uv;
attribute vec4 a_color;
uniform vec4 u_view;
varying vec2 v_uv;
varying vec4 v_color;
void main() {
  v_uv = a_uv;
  v_color = a_color;
  gl_Position = vec4(a_at * u_view.xy + u_view.zw, 0.0, 1.0);
}
)";

// Precedes every fragment source. GLES 2 has no default float precision in fragment shaders, and
// highp is optional there. The #line restarts the count, so that messages refer to lines of the
// caller's source.
constexpr char kFragmentHead[] = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec2 v_uv;
varying vec4 v_color;
uniform sampler2D u_texture;
#line 1
)";

// Serves shaders and programs alike, as the caller passes the matching pair of GL functions.
template <class Id, class Ask, class Read>
std::string report(Id id, Ask ask, Read read) {
  GLint length = 0;
  ask(id, GL_INFO_LOG_LENGTH, &length);
  // At least one byte, so that an empty log still gives a terminated string. The length that GL
  // reports includes the terminator, which c_str() drops again.
  std::string text(static_cast<size_t>(std::max(length, 1)), '\0');
  read(id, length, nullptr, text.data());
  return text.c_str();
}

// GL joins the parts into one source. Returns 0 on failure, with the log in `fault`; otherwise the
// caller must delete the shader.
GLuint compileShader(GLenum kind, std::initializer_list<const char*> parts, std::string& fault) {
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, static_cast<GLsizei>(parts.size()), parts.begin(), nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (good) return shader;
  fault = report(shader, glGetShaderiv, glGetShaderInfoLog);
  glDeleteShader(shader);
  return 0;
}

}  // namespace

std::unique_ptr<GlProgram> GlProgram::compile(const Graphics* maker, const std::shared_ptr<Pages>& pages,
                                              const std::string& source, std::string& fault) {
  const GLuint vertex = compileShader(GL_VERTEX_SHADER, {kVertexSource}, fault);
  const GLuint fragment = compileShader(GL_FRAGMENT_SHADER, {kFragmentHead, source.c_str()}, fault);
  auto program = std::make_unique<GlProgram>();
  program->m_maker = maker;
  program->m_pages = pages;
  // The object owns the id from here on, so the early return below also deletes the GL program.
  const GLuint id = program->m_id = glCreateProgram();
  GLint good = 0;
  if (vertex && fragment) {
    glAttachShader(id, vertex);
    glAttachShader(id, fragment);
    // Locations take effect at linking, so they must be bound before it.
    glBindAttribLocation(id, kAt, "a_at");
    glBindAttribLocation(id, kUv, "a_uv");
    glBindAttribLocation(id, kColor, "a_color");
    glLinkProgram(id);
    glGetProgramiv(id, GL_LINK_STATUS, &good);
    if (!good) fault = report(id, glGetProgramiv, glGetProgramInfoLog);
  }
  // Attached shaders are only marked here; GL frees them along with the program.
  glDeleteShader(vertex);  // ignores 0
  glDeleteShader(fragment);
  if (!good) return nullptr;

  GLint count = 0;
  glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char name[256];
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(id, static_cast<GLuint>(i), sizeof name, nullptr, &size, &type, name);
    const std::string plain = std::string(name).substr(0, std::string(name).find('['));  // "a[0]" is "a"
    program->m_uniforms[plain] = {glGetUniformLocation(id, name), type, size};
  }
  program->m_view = glGetUniformLocation(id, "u_view");
  return program;
}

GlProgram::~GlProgram() {
  if (!m_pages.expired()) glDeleteProgram(m_id);
}

void GlProgram::setView(const float view[4]) { glUniform4fv(m_view, 1, view); }

// A name that the shader doesn't use is ignored. So is a vector uniform, because one value makes 1
// / 2 = 0 whole elements.
void GlProgram::set(const char* uniform, float value) {
  if (const auto found = m_uniforms.find(uniform); found != m_uniforms.end()) set(found->second, {value});
}

void GlProgram::set(const Uniform& uniform, const std::vector<float>& values) {
  // Whole elements only, and no more than the uniform has: 5 values for a vec2[4] set 2 elements.
  // This keeps GL from reading past the vector.
  const auto elements = [&](size_t each) {
    return static_cast<GLsizei>(std::min(values.size() / each, static_cast<size_t>(uniform.count)));
  };
  const auto whole = [&] {
    std::vector<GLint> numbers;
    numbers.reserve(values.size());
    // Rounds, because a cast alone would turn 0.9999 into 0.
    for (const float value : values) numbers.push_back(static_cast<GLint>(std::lround(value)));
    return numbers;
  };
  const GLint at = uniform.location;
  const float* from = values.data();
  switch (uniform.type) {
    case GL_FLOAT: return glUniform1fv(at, elements(1), from);
    case GL_FLOAT_VEC2: return glUniform2fv(at, elements(2), from);
    case GL_FLOAT_VEC3: return glUniform3fv(at, elements(3), from);
    case GL_FLOAT_VEC4: return glUniform4fv(at, elements(4), from);
    // GLES 2 accepts only GL_FALSE here, so matrices are given column by column.
    case GL_FLOAT_MAT2: return glUniformMatrix2fv(at, elements(4), GL_FALSE, from);
    case GL_FLOAT_MAT3: return glUniformMatrix3fv(at, elements(9), GL_FALSE, from);
    case GL_FLOAT_MAT4: return glUniformMatrix4fv(at, elements(16), GL_FALSE, from);
    case GL_BOOL:
    case GL_INT: return glUniform1iv(at, elements(1), whole().data());
    case GL_BOOL_VEC2:
    case GL_INT_VEC2: return glUniform2iv(at, elements(2), whole().data());
    case GL_BOOL_VEC3:
    case GL_INT_VEC3: return glUniform3iv(at, elements(3), whole().data());
    case GL_BOOL_VEC4:
    case GL_INT_VEC4: return glUniform4iv(at, elements(4), whole().data());
    default: return;  // textures are set separately
  }
}

// Materials share the program, so uniforms that this one doesn't set are reset to 0.
void GlProgram::set(const Material& material) {
  GLint units = 0;
  for (const auto& [name, uniform] : m_uniforms) {
    if (uniform.location == m_view) continue;
    if (uniform.type != GL_SAMPLER_2D) {
      const auto value = material.values().find(name);
      if (value != material.values().end()) {
        set(uniform, value->second);
      } else {
        set(uniform, std::vector<float>(static_cast<size_t>(uniform.count) * 16));  // enough for matrices
      }
      continue;
    }
    const auto found = material.textures().find(name);
    Image* const image =
        found != material.textures().end() && found->second ? found->second->image() : nullptr;
    // An image of another maker counts as missing. The cast to GlImage below relies on this check.
    const bool given = image && image->maker() == m_maker;
    // Given textures get units 1, 2 and so on in the order of the map; a missing one reads from
    // unit 0.
    glUniform1i(uniform.location, given ? ++units : 0);
    if (!given) continue;
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(units));
    glBindTexture(GL_TEXTURE_2D, static_cast<GlImage*>(image)->texture());
  }
  // Later binds that don't choose a unit expect unit 0.
  if (units) glActiveTexture(GL_TEXTURE0);
}

}  // namespace engine::gl
