#pragma once
// Finds and presses things on screen by their text.
#include <string>

#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "engine/test/TestApp.h"
#include "engine/widget/Finder.h"

inline Label* seen(const std::string& text, Node* at = nullptr) {  // null: it isn't on screen
  if (!at) at = app().scenes.running();
  if (!at || !at->isVisible()) return nullptr;
  if (auto* label = dynamic_cast<Label*>(at); label && label->text().find(text) != std::string::npos)
    return label;
  for (Node* child : at->children())
    if (Label* found = seen(text, child)) return found;
  return nullptr;
}

inline bool press(TestApp& player, const std::string& text) {  // false if missing or covered
  Node* node = seen(text);
  for (; node; node = node->parent())
    if (auto* widget = dynamic_cast<Widget*>(node); widget && widget->isTouchable()) break;
  const bool taken = node && player.tap(*node);
  player.run(0.05f);
  return taken;
}
