#pragma once
#include "engine/engine.h"

// The key of automatic play, which glows while it runs.
class KuiEffectMenu : public Node {
 public:
  static KuiEffectMenu* menuWithItem(Button* key) { return make<KuiEffectMenu>(key); }
  bool init(Button* key);
  // kind 0: name_0.jpg …, 1: name_0.png … in the packs, 2: one sprite file, others: files outside of them
  void setEffect(const std::string& name, int count, int kind);
  void setDialogPosition(Vec2 at) { setPosition(at); }
  void update(float) override;

 private:
  WeakPtr<Button> m_key;
  WeakPtr<Sprite> m_effect;
};
