#pragma once
// Sample pictures in lacquer and gold, drawn at start.

namespace gallery {

// Afterwards these can be shown by name, from "gallery/": panel, button, button-pressed, button-disabled,
// jade, jade-pressed, field, box, mark, bar, bar-fill, knob, cell, coin, flag, flower, mask, tile-0 to
// tile-3; and the font digits.fnt.
void drawSamples();

}  // namespace gallery
