#pragma once
// Opening the bag beside another item window.
class ZELGuiItem;

namespace engine {
class Node;
}

namespace bag {

// Opens the bag and raises it. It moves to the right if it would cover the window that ends at that world x,
// unless that one was dragged to the right and leaves no space there.
ZELGuiItem* showRightOf(float x);
// Moves the panel of a centered window to the left of the screen's middle, and opens the bag to its right.
void showBeside(engine::Node& panel);
// Moves the panel off the open bag, to its left or right, as far as the screen allows.
void moveOffBag(engine::Node& panel, bool toTheRight);
void hide();  // it stays in the scene, where it is

}  // namespace bag
