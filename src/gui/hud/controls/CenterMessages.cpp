/*
 * Stacks short announcements upwards from one point near the top centre of the screen. updateGate
 * has to be called each frame, since show drops its text until the gate has opened, and an opened
 * gate stays open. The container's children are the only record of what is on screen: show counts
 * and shifts them, and each label leaves by its own action.
 */
#include "gui/hud/controls/CenterMessages.h"

#include "core/Singleton.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"

namespace {

constexpr int64_t kQuietStartMs = 5000;
constexpr size_t kMaxMessages = 3;
constexpr float kFontSize = 20;  // layout units
constexpr float kFadeShare = 0.3f;

// The time is taken when the singleton is first asked for, so a HUD built later in the same
// process doesn't begin a new wait.
struct FirstHudUpdate {
  int64_t timeMs = app().clock.steadyMs();
};

// The bitmap fonts are colored: red, black and yellow.
const char* bitmapFontFor(Color3B color) {
  if (color.r >= 201 && color.g <= 99 && color.b <= 99) return "fonts/font_do.fnt";
  if (color.r < 80 && color.g < 80 && color.b < 80) return "fonts/font_den.fnt";
  return "fonts/font_vang.fnt";
}

}  // namespace

CenterMessages::CenterMessages(Node& hud) {
  const Size screen = hud.size();
  const Vec2 at{screen.width / 2, screen.height - (screen.height / 6 + 10 * ZELGuiMain::layoutScale())};
  m_container = hud.add(make<Node>(), at, HudZ::CenterMessages);
  m_container->setName("CenterMessages");
}

void CenterMessages::updateGate() {
  m_allowed = m_allowed || app().clock.steadyMs() - singleton<FirstHudUpdate>().timeMs > kQuietStartMs;
}

void CenterMessages::show(std::string text, Color3B color, float seconds) {
  if (seconds <= 0 || text.empty() || !m_allowed) return;
  const float size = kFontSize * ZELGuiMain::layoutScale();
  while (m_container->children().size() >= kMaxMessages) m_container->children().front()->removeFromParent();
  for (Node* older : m_container->children()) older->setPosition(older->position() + Vec2{0, size + 2});

  std::ranges::replace(text, '[', '(');
  std::ranges::replace(text, ']', ')');
  Label* label = m_container->add(Label::create(text), {});
  if (!label->setStyle({.size = size, .font = bitmapFontFor(color)}))
    label->setStyle(hudText(size, color, 1, 200));
  // A message of 2 s stands for 1.4 s and fades for 0.6 s. Removing itself then frees its place
  // among the three.
  label->run(act::sequence(
      {act::delay((1 - kFadeShare) * seconds), act::fadeTo(kFadeShare * seconds, 0), act::removeSelf()}));
}
