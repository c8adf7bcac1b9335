/*
 * Loads a layout, centers it and connects touches, dragging and the close button. `init` may leave
 * the window without a layout; `setLayout` can supply one later, and until then lookups give null
 * and the wheel passes through.
 */
#include "gui/kit/ZELGuiDialog.h"

#include "gui/kit/LayoutReader.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZOrder.h"

namespace {

constexpr int kCloseButtonTag = 10;

}  // namespace

ZELGuiDialog* ZELGuiDialog::create(const std::string& xmlFile) { return make<ZELGuiDialog>(xmlFile); }

bool ZELGuiDialog::init(const std::string& xmlFile) {
  if (!Layer::init()) return false;
  listen({.began = [this](const Touch& touch) { return beginDrag(touch); },
          .moved = [this](const Touch& touch) { m_drag.move(touch); }});
  // A right click would use an item of the bag behind the window.
  whenWheel([this](Vec2 at, float) { return m_layout && m_layout->isShown() && m_layout->covers(at); });
  Panel* const loaded = xmlFile.empty() ? nullptr : kit::loadLayout(xmlFile);
  // No layout is not a failure, since windows built in code start this way.
  if (!loaded) return true;

  loaded->setAnchor({0.5f, 0.5f});
  loaded->setPosition(kit::screenCenter());
  setLayout(loaded);
  Button* closeButton = getButton(kCloseButtonTag);
  if (!closeButton) closeButton = loaded->find<Button>("CloseBox");
  if (closeButton) closeButton->whenClicked([this] { close(); });
  return true;
}

void ZELGuiDialog::setLayout(Node* layout) {
  m_layout = layout;
  // A node that already has a parent stays there and is only remembered, so a nested panel can
  // serve as the layout.
  if (layout && !layout->parent()) addChild(layout, 0, layout->tag());
}

void ZELGuiDialog::close() { removeFromParent(); }

void ZELGuiDialog::onEnter() {
  Layer::onEnter();
  onInitDialog();
}

bool ZELGuiDialog::beginDrag(const Touch& touch) {
  // The window is raised only if the drag accepts the touch; false lets the touch pass on.
  if (!m_drag.begin(m_layout, touch)) return false;
  zorder::raise(this);
  return true;
}
