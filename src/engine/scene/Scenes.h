#pragma once
#include "engine/scene/Layer.h"

namespace engine {

class Texture;

// The running scene. A change takes effect when the current phase of the frame ends; of two requests in one
// phase the last wins. The old scene gets onExit while it is still the running one, then the new one enters:
// two are never on stage together.
class Scenes {
 public:
  Scenes();
  ~Scenes();
  // The first one too. With a fade the old scene leaves at its start; only its last picture fades to black,
  // then the new one appears. It runs throughout, but no scene gets touches until the fade is over.
  void replace(Scene* next, float fadeSeconds = 0);
  Scene* running() const { return m_running; }  // null before the first
  Node& overlay();                              // above every scene and fade, for the life of the app

  // Internal to the engine.
  bool fading() const { return m_fadeLeft > 0; }
  bool settle();  // makes the change that was asked for; true: there was one
  void step(float dt);
  void draw(Painter&);  // layer 0: the scene, 1: the fade, 2: the overlay
  bool clear();         // everything leaves the stage; false: nothing was there

 private:
  RefPtr<Scene> m_running, m_next;
  RefPtr<Node> m_overlay;
  RefPtr<Texture> m_lastPicture;  // of the scene that left
  float m_nextFade = 0, m_fade = 0, m_fadeLeft = 0;
};

}  // namespace engine
