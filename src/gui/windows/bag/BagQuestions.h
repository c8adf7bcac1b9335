#pragma once
// The confirmations of the item menus. Each closes before it calls `onYes`.
#include <functional>
#include <string>

#include "engine/engine.h"

namespace bag {

enum class QuestionLook { MainBag, SubBag };

// These take the place of the menu; a touch outside cancels them.
void showSaleQuestion(const std::string& itemName, Vec2 center, std::function<void()> onYes);
void showDiscardQuestion(const std::string& text, Vec2 center, QuestionLook look,
                         std::function<void()> onYes);

// Covers the screen until one of its buttons is pressed.
void showModalSaleQuestion(const std::string& text, std::function<void()> onYes);

}  // namespace bag
