#pragma once
// Buying a new hair style and hair color, or a new face.
#include <string>
#include <vector>

#include "engine/engine.h"

namespace kit {
class SelectableList;
}

enum class LookMode { Hair, Head };

class ZELGuiLookChange : public Layer {
 public:
  struct Choice {
    std::string label;
    uint32_t cost;   // silver
    uint32_t value;  // a hair style's id, a color as 0xFFRRGGBB, or a face's picture number
  };

  static ZELGuiLookChange* create(LookMode);
  bool init(LookMode);

  void show();  // lists everything but the current look, with nothing chosen
  void hide() { setVisible(false); }

 private:
  struct Column {
    std::vector<Choice> choices;
    kit::SelectableList* list = nullptr;  // null: the mode has no such column

    const Choice* chosen() const;  // null: none
  };

  void buildPanel();
  void buildList(Column&, const char* title, float x, float width);
  void fillChoices();
  void rebuildList(Column&);
  uint32_t totalCost() const;
  void updateTotalLabel();
  void refreshPreview();
  void onConfirm();

  LookMode m_mode = LookMode::Hair;
  Column m_styles, m_colors;
  Node *m_panel = nullptr, *m_previewNode = nullptr;
  Label* m_totalLabel = nullptr;
};
