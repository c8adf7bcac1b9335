/*
 * Builds a panel that takes its size from its background picture; closing only hides it, so it can
 * be shown again.
 */
#include "gui/kit/unused/ZELGuiBaseDialog.h"

#include "gui/kit/Widgets.h"

bool ZELGuiBaseDialog::init() {
  if (!Panel::init()) return false;
  if (Frame* picture = app().pictures.picture("ui/dialog_bg.png")) {
    // The size has to be set first, as the positions below are worked out from it.
    setSize(picture->whole());
    m_background = add(Sprite::create(picture), kit::centerOf(*this));
  }
  m_closeButton = add(Button::create("ui/close_normal.png", "ui/close_pressed.png"),
                      {size().width - 20, size().height - 20});
  m_closeButton->setName("close");
  m_closeButton->whenClicked([this] { Close(); });
  m_centerText = add(Label::create("", {.size = 20, .font = "Arial"}), kit::centerOf(*this));
  return true;
}
