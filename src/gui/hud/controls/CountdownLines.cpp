/*
 * Keeps a list of timers in the order they were added and redraws them as a column from the top
 * down. A timer stores its start and its length, and the rest is worked out from the steady clock
 * at each draw, so slow or skipped frames don't stretch it. Lines that run out are dropped during
 * the same pass that places the others.
 */
#include "gui/hud/controls/CountdownLines.h"

#include "gui/hud/HudParts.h"

namespace {
constexpr int kMinute = 60, kHour = 3600;
constexpr float kTop = 0.62f;  // of the screen's height
constexpr float kMargin = 8, kGap = 4;
}  // namespace

// 3725 s leave 125 s after the full hour, which gives 1 giờ 2 phút 5 giây.
std::string CountdownLines::format(const std::string& caption, int seconds) {
  const int minutes = seconds % kHour / kMinute;
  if (seconds >= kHour)
    return textf("%s %d giờ %d phút %d giây", caption.c_str(), seconds / kHour, minutes, seconds % kMinute);
  if (seconds >= kMinute) return textf("%s %d phút %d giây", caption.c_str(), minutes, seconds % kMinute);
  return textf("%s %d giây", caption.c_str(), seconds);
}

void CountdownLines::add(uint32_t id, const std::string& text, uint32_t seconds) {
  auto line = std::ranges::find(m_lines, id, &TaskTimeMessage::id);
  if (line == m_lines.end())
    line = m_lines.insert(line,
                          {.id = id, .label = addLabel(m_hud, "", hudText(14), {}, {1, 1}, HudZ::Countdown)});
  line->text = text;
  line->seconds = seconds;
  line->startMs = app().clock.steadyMs();
}

void CountdownLines::remove(uint32_t id) {
  const auto line = std::ranges::find(m_lines, id, &TaskTimeMessage::id);
  if (line == m_lines.end()) return;
  line->label->removeFromParent();
  m_lines.erase(line);
}

void CountdownLines::drawTaskTimeMessage() {
  const int64_t now = app().clock.steadyMs();
  Vec2 at{m_hud.size().width - kMargin, kTop * m_hud.size().height};
  for (auto line = m_lines.begin(); line != m_lines.end();) {
    // Elapsed time is cut to whole seconds: a 10 s timer shows 10 during its first second and goes
    // when 10 s have passed.
    const auto remaining = static_cast<int32_t>(line->seconds - (now - line->startMs) / 1000);
    Label* label = line->label;
    if (remaining < 1) {
      label->removeFromParent();
      line = m_lines.erase(line);
      continue;
    }
    label->setText(format(line->text, remaining));
    label->setColor(remaining >= kMinute ? kGreen : kRed);
    label->setPosition(at);
    // Only lines that stay move the position down, so the column closes up over a removed one.
    at.y -= label->size().height + kGap;
    ++line;
  }
}
