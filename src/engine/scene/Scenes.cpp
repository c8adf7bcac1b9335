/*
 * Keeps one scene on stage and changes it on request. replace() only notes the wish; settle()
 * carries it out, and step() then counts m_fadeLeft from m_fade down to 0. In the first half
 * draw() shows the last picture of the old scene under growing black, in the second half the new
 * scene under waning black.
 */
#include "engine/scene/Scenes.h"

#include "engine/base/App.h"
#include "engine/picture/Painter.h"
#include "engine/scene/Canvas.h"
#include "engine/system/Screen.h"

namespace engine {

Scenes::Scenes() = default;
Scenes::~Scenes() = default;

void Scenes::replace(Scene* next, float fadeSeconds) {
  if (!next) return;
  m_next = next;
  m_nextFade = fadeSeconds;
}

Node& Scenes::overlay() {
  if (!m_overlay) {
    m_overlay = make<Layer>();
    m_overlay->enterStage();
  }
  return *m_overlay.get();
}

bool Scenes::settle() {
  // Taken out before any scene is told, so a replace() made while scenes exit or enter stays in
  // m_next for the next settle().
  const RefPtr<Scene> next = std::exchange(m_next, nullptr);
  if (!next || next == m_running) return false;
  // If the previous scene's picture is still fading out, that fade continues.
  const bool unseen = m_fadeLeft > m_fade / 2;
  // The share of the fade still to go carries over: with 1.5 of 2 seconds left, a new fade of 1
  // second begins at 0.75.
  const float left = unseen ? m_fadeLeft / m_fade : 1;
  m_fade = std::max(m_nextFade, 0.f);
  m_fadeLeft = m_fade * left;
  if (!unseen || m_fade == 0) m_lastPicture = nullptr;
  if (m_running) {
    if (m_fade > 0 && !unseen) {
      Canvas* canvas = Canvas::create(app().screen.visibleSize());
      canvas->draw(*m_running.get());
      m_lastPicture = canvas->texture();
    }
    m_running->exitStage();  // while it is still the running one
    m_running->endActions();
  }
  m_running = next;
  m_running->enterStage();
  return true;
}

void Scenes::step(float dt) {
  if (m_fadeLeft <= 0) return;
  m_fadeLeft = std::max(m_fadeLeft - dt, 0.f);
  if (m_fadeLeft <= m_fade / 2) m_lastPicture = nullptr;
}

void Scenes::draw(Painter& painter) {
  const Size visible = app().screen.visibleSize();
  const Rect all{0, 0, visible.width, visible.height};
  const bool leaving = m_fadeLeft > m_fade / 2;
  if (leaving && m_lastPicture) {
    const Size pixels = m_lastPicture->size();
    painter.quad({.texture = m_lastPicture}, {}, all, {0, 0, pixels.width, pixels.height});
  } else if (!leaving && m_running) {
    m_running->visit(painter, {});
  }
  painter.nextLayer();
  if (m_fadeLeft > 0) {
    // With a fade of 2 seconds, 1.5 left gives 0.5, 1 left gives full black and 0.5 left gives 0.5
    // again. Without a picture the first half is black throughout.
    const float dark = m_lastPicture || !leaving ? 1 - std::abs(2 * m_fadeLeft / m_fade - 1) : 1;
    painter.quad({.color = Color4B::floats(0, 0, 0, dark)}, {}, all, {});
  }
  painter.nextLayer();
  if (m_overlay) m_overlay->visit(painter, {});
}

bool Scenes::clear() {
  const bool any = m_next || m_running || m_overlay;
  m_next = nullptr;
  if (m_running) m_running->exitStage();
  if (m_overlay) m_overlay->exitStage();
  m_running = nullptr;
  m_overlay = nullptr;
  m_lastPicture = nullptr;
  return any;
}

}  // namespace engine
