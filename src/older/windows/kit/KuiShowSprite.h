#pragma once
// Plays one sprite at a place: marks over characters, portraits, small pictures in texts. Its frames advance
// by the clock of the older drawing (older/world/shell/FrameClock.h).
#include <functional>
#include <string>

#include "engine/engine.h"

struct SpriteOptions {
  int frames = 0;               // 0: all of the sprite
  bool fromCenter = false;      // the place is that of the sprite's middle point, not of its corner
  bool ignoresOffsets = false;  // frames that are smaller than the sprite stand in its corner
  bool takesTouches = false;    // else touches also go to what is below
  bool hearsTouches = false;    // a touch on the picture calls the callback
  bool onMap = false;           // the sprite's place is a point of the map
  bool refreshesClock = false;  // where nothing else does: outside the game
};

class KuiShowSprite : public Layer {
 public:
  using Callback = std::function<void(Node*)>;

  // The place is the lower left corner; a negative x centers the sprite. Without the file the layer is empty.
  static KuiShowSprite* create(const std::string& path, Vec2 at, Callback = {}, SpriteOptions = {});
  bool init(const std::string& path, Vec2 at, Callback, const SpriteOptions&);

  void upSpriteData(const std::string& path);  // goes on with another sprite
  void setShowPosition(Vec2);
  Size getShowSize() const { return m_canvas; }
  void setInterval(uint32_t milliseconds) { m_interval = milliseconds; }
  void setcoloseButton(Callback callback) { m_callback = std::move(callback); }
  void callAtEnd(bool on) { m_callsAtEnd = on; }  // once, with null, after the last frame
  void removeShowSprite();                        // calls back and removes the layer

  void update(float) override;

  // Nothing calls these.
  int getShowTga() const;  // -1: none
  void setShowVisible(bool);
  void setShowTga(int tag);
  void setCentered(bool on) { m_centered = on; }
  void removeAtEnd(bool on) { m_removedAtEnd = on; }  // the same, and the layer is removed

 private:
  bool load(int frame);  // false: the file is missing or has no such frame
  void ended();

  SpriteOptions m_options;
  Callback m_callback;
  std::string m_path;
  WeakPtr<Node> m_container;
  WeakPtr<Sprite> m_picture;
  Size m_canvas;
  int m_frames = 0, m_frame = 0;
  uint32_t m_interval = 100, m_time = 0;
  bool m_centered = false, m_callsAtEnd = false, m_removedAtEnd = false;
};
