#pragma once
// Many short texts anywhere on the screen without a node for each. They last for one frame: the game layer
// forgets them before it draws.
#include <map>
#include <string_view>

#include "core/Global.h"
#include "engine/engine.h"
#include "engine/picture/Lettering.h"

// Only BatchedPlates writes texts to it, and nothing uses those plates.
class BatchLable : public Node {
 public:
  static BatchLable* GetInstance();  // one for the whole game; it shows once it is part of the scene
  BatchLable* InitializeWithTTF(const std::string& font, float size);
  // Centered over (x, y), which are points with y up. Returns half of its width.
  int DrawSubLable(int x, int y, Color3B, std::string_view text);
  void ClearAllSubLable();
  void draw(engine::Painter&, const engine::Transform&) override;

 private:
  TextStyle m_style;
  std::map<uint32_t, engine::Lettering> m_texts;  // by color
};

inline Global<RefPtr<BatchLable>> g_batch_lable;
