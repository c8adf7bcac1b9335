#pragma once
// Opening the bag beside another item window.
class ZELGuiItem;

namespace bag {

// Opens the bag and raises it. It moves to the right if it would cover what lies left of that world x.
ZELGuiItem* showRightOf(float x);
void hide();  // it stays in the scene, where it is

}  // namespace bag
