#pragma once
#include "engine/picture/Painter.h"
#include "engine/scene/Widget.h"

namespace engine {

struct Play {
  bool forever = true, thereAndBack = false, restore = false;  // restore: the frame before it
  float from = 0;                                              // seconds into the round
  std::function<void()> done = {};
};

class Sprite : public Widget {
 public:
  static Sprite* create();                            // empty, size 0: a holder
  static Sprite* create(const std::string& picture);  // frame of that name, else file; neither: empty
  static Sprite* create(Frame*);
  static Sprite* create(Texture*);  // null: empty
  static Sprite* plain(Size);       // white; color and opacity act on it
  Sprite* copy() const;             // look, scale and rotation; not place, children, actions
  Frame* frame() const;             // null only while empty; a texture's is all of it
  void setFrame(Frame*);  // place, anchor and children stay; the size is the frame's unless one was set
  bool setPicture(const std::string&);        // false: missing, the former stays
  void setSlices(bool on, Rect middle = {});  // nine parts; middle in pixels, else the middle third
  void setFlip(bool x, bool y);
  bool flipX() const;
  bool flipY() const;
  void setBlend(Blend);
  Blend blend() const;
  void setMaterial(Material*);
  void play(Animation*, Play = {});  // part of the picture: survives removal and re-opening
  void stop();                       // stop() and stopActions() keep the current frame

  void setSize(Size) override;
  void stopActions() override;
  void draw(Painter&, const Transform&) override;

  // The part of it on the inner side of these edges (four at most), for gauges.
  struct Edge {
    Vec2 at, inwards;
  };
  void drawInside(Painter&, const Transform&, Color4B shade, float globalZ, std::initializer_list<Edge>);

 protected:
  Sprite() = default;
  template <class T, class... A>
  friend T* make(A&&...);
  void step(float dt) override;

 private:
  struct Playing;
  void showFrame(Frame*);
  void measure();
  template <class Show>
  void eachPiece(Show) const;

  RefPtr<Frame> m_frame;
  Rect m_bounds;  // bounding box, for culling
  Brush m_brush;
  std::shared_ptr<Playing> m_playing;
  Size m_ownSize;  // (0, 0): the frame's
  Rect m_middle;   // of nine parts
  bool m_sliced = false, m_flipX = false, m_flipY = false;
};

}  // namespace engine
