/*
 * Puts the map picture behind a clipping mask and starts its blinking when a touch hits the
 * visible part of the window.
 */
#include "older/windows/unused/KuiAttackSkillsMenu.h"

#include "older/windows/maps/OlderMap.h"

namespace {
constexpr Size kWindow{360, 360};
}

bool KuiAttackSkillsMenu::init() {
  const RefPtr<Sprite> mask = Sprite::create("mask.png");
  // The mask also gives the panel its size, so nothing can be built without it.
  if (!mask->frame() ||
      !OlderDialog::init({.size = mask->size(), .color = {0, 0, 0, 125}, .modal = false, .movable = true}))
    return false;
  addDialogData();
  return true;
}

void KuiAttackSkillsMenu::addDialogData() {
  const RefPtr<Sprite> map = mapPicture();
  if (!map) return;
  Sprite* const mask = Sprite::create("mask.png");
  mask->setAnchor({});
  // Centres the window vertically: a panel 480 high puts it at 60.
  m_window = panel().add(engine::Clip::create(mask), {0, (panel().size().height - kWindow.height) / 2});
  m_map = m_window->add(map.get(), {kWindow.width / 2, kWindow.height / 2});
}

void KuiAttackSkillsMenu::touchedBeside(const Touch& touch) {
  if (!m_window || !m_window->showsAt(touch.at)) return;
  m_map->run(act::forever(act::sequence({act::fadeTo(0.5f, 88), act::fadeTo(1, 255)})));
}
