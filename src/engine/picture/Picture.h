#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"

namespace engine {

class Image;  // a texture as the drawing backend keeps it

struct Pixels {
  int width = 0, height = 0, bitsPerPixel = 0;
  bool alpha = false;
  std::vector<uint8_t> rgba;  // rows from the top, straight alpha
};
inline constexpr int kMaxPictureSide = 8192;
std::optional<Pixels> decodePicture(Bytes);  // PNG, JPEG, TGA, ETC1 (PKM), by content; any thread
std::optional<Size> readPngSize(Bytes);      // from its header alone; nullopt: not a PNG

class Texture : public Ref {
 public:
  static Texture* create(Pixels);       // not cached; null without pixels, or with too many
  static Texture* empty(Size);          // without pixels, for a client without a screen
  Size size() const { return m_size; }  // pixels = points
  void setSmooth(bool);                 // false: nearest pixel

  // Internal to the engine.
  void change(int x, int y, const Pixels& part);  // from the top left
  Image* image() const { return m_image.get(); }

 protected:
  Texture();
  ~Texture() override;

 private:
  friend class Canvas;
  void setImage(Size, std::unique_ptr<Image>);
  Size m_size;
  std::unique_ptr<Image> m_image;
};

class Frame : public Ref {  // a rectangle of a texture, possibly trimmed
 public:
  static Frame* create(Texture*);
  static Frame* create(Texture*, Rect pixels, Vec2 offset = {}, Size whole = {}, bool turned = false);
  Texture* texture() const { return m_texture; }
  Rect pixels() const { return m_pixels; }  // from the texture's top left; upright, also when turned
  Size whole() const { return m_whole; }    // untrimmed; the sprite's size
  Vec2 offset() const { return m_offset; }  // trimmed center from the whole's center
  Vec2 corner() const;                      // the same between lower-left corners
  bool turned() const { return m_turned; }  // lies in the texture turned clockwise by 90°

 private:
  Frame() = default;
  RefPtr<Texture> m_texture;
  Rect m_pixels;
  Vec2 m_offset;
  Size m_whole;
  bool m_turned = false;
};

class Animation : public Ref {
 public:
  static Animation* create(std::vector<RefPtr<Frame>>, float secondsPerFrame);  // null without frames
  const std::vector<RefPtr<Frame>>& frames() const { return m_frames; }
  float secondsPerFrame() const { return m_secondsPerFrame; }

 private:
  Animation() = default;
  std::vector<RefPtr<Frame>> m_frames;
  float m_secondsPerFrame = 0;
};

class Pictures {  // what is loaded, by text key
 public:
  Pictures();
  ~Pictures();
  Texture* texture(const std::string& key) const;  // looks up only
  Texture* load(const std::string& file);          // kept under the name as given
  Texture* add(const std::string& key, Bytes encoded);
  Texture* add(const std::string& key, const Pixels&);
  bool loadAtlas(const std::string& plist);  // cached; returns false and logs once if it is missing
  Frame* frame(const std::string& name);  // null when absent; "UI/x/y.png" loads the sheet "UI/x.plist" once
  Frame* picture(const std::string& name);  // the frame of that name, else all of the file; null: neither
  Animation* animation(const std::string& key) const;
  void add(const std::string& key, Animation*);
  void dropAnimation(const std::string& key);
  void dropUnused();     // textures nobody else holds, at the frame's end
  size_t bytes() const;  // of all living textures

 private:
  bool addAtlas(const std::string& plist, Bytes list);
  struct Inside;
  std::unique_ptr<Inside> m_inside;
};

}  // namespace engine
