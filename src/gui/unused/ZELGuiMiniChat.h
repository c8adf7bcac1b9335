#pragma once
#include <array>
#include <deque>

#include "engine/engine.h"

// A strip with the three newest chat lines as plain text, for a screen without the HUD's mini chat. A touch
// opens the chat window. Its owner feeds it the lines.
class ZELGuiMiniChat : public Layer {
 public:
  static ZELGuiMiniChat* create();
  bool init();
  void addMessage(uint32_t type, uint32_t code, uint32_t titleForm, const char* sender, const char* text);
  static Color4B colorForType(uint32_t type);

 private:
  struct Line {
    std::string text;
    Color4B color;
  };
  void refreshLabels();

  std::array<Label*, 3> m_labels{};  // from the bottom
  std::deque<Line> m_lines;          // newest first
};
