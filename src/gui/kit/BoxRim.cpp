#include "gui/kit/BoxRim.h"

#include "gui/kit/Widgets.h"

namespace kit {

void addBoxRim(Node& box) {
  constexpr float kOutside = 12;  // from the picture's edge to the box's
  Frame* const picture = app().pictures.picture("UI/UIcommon/box_rim.png");
  if (!picture) return;
  Sprite* const rim = box.add(Sprite::create(picture), centerOf(box));
  rim->setName("rim");
  rim->setSlices(true);
  rim->setSize({box.size().width + 2 * kOutside, box.size().height + 2 * kOutside});
}

}  // namespace kit
