/*
 * Builds the common window: an optional dimmer, then a panel with background, title and close
 * button, all placed in the panel's unscaled units.
 */
#include "gui/kit/WindowFrame.h"

#include "gui/kit/Widgets.h"

namespace kit {

float scaleToScreen(Size size, float share) {
  // The smaller ratio decides, so the window fits both ways. For 795 by 478 on a 1280 by 720
  // screen the ratios are about 1.61 and 1.51, and a share of 0.92 gives about 1.39.
  return share * std::min(screenSize().width / size.width, screenSize().height / size.height);
}

Panel* addWindowFrame(Node& window, const FrameSpec& spec, std::function<void()> onClose) {
  // Takes a copy of `onClose`, since the close button below still needs it.
  if (spec.dimmer) addDimmer(window, *spec.dimmer, spec.closeOnOutsideTap ? onClose : nullptr);
  Panel* const panel = addBox(window, spec.size, screenCenter(), {0, 0, 0, 0}, 1);
  panel->setName("panel");
  if (spec.screenShare > 0) panel->setScale(scaleToScreen(spec.size, spec.screenShare));
  addBackground(*panel, spec.picture);

  const float headY = spec.size.height - 21;
  const TextStyle style{.size = spec.titleSize,
                        .color = spec.titleColor,
                        .outline = spec.titleOutline,
                        .outlineColor = {0, 0, 0, 200}};
  addFittedLabel(*panel, spec.title, style, spec.titleAt.value_or(Vec2{spec.size.width / 2, headY}),
                 spec.size.width - 130, {0.5f, 0.5f}, 3)
      ->setName("title");
  addButton(*panel, {.picture = spec.closePicture, .name = "close"},
            spec.closeAt.value_or(Vec2{spec.size.width - 40, headY}), std::move(onClose), 6)
      ->setScale(spec.closeScale);
  return panel;
}

}  // namespace kit
