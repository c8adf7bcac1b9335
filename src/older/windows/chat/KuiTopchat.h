#pragma once
#include "engine/engine.h"

// What a character says, in a bubble above it. Its picture grows with the text; its width stays.
class KuiTopchat : public Node {
 public:
  // `at` is the bubble's middle while the text has at most two rows. Null without the picture.
  static KuiTopchat* create(const std::string& text, Vec2 at) { return make<KuiTopchat>(text, at); }
  bool init(const std::string& text, Vec2 at);

  void Show(const std::string& text);  // costs little while the text stays the same

  // Nothing calls this.
  void setChatPosition(Vec2);

 private:
  WeakPtr<Sprite> m_bubble;
  WeakPtr<RichText> m_rich;
  Vec2 m_at;
  std::string m_shown;
};
