/*
 * Places a skill's description beside a given rectangle and keeps it there while its text changes.
 * init measures the text, picks the side and corner and listens for touches; create then calls
 * renew, which puts in the lines of the real level. renew relies on the width and the covered
 * height that init stored, so it can't come first.
 */
#include "older/windows/skills/KuiSkilldesc.h"

#include <algorithm>

#include "engine/scene/Touches.h"
#include "older/windows/kit/LineStack.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr float kWidth = 360, kNarrowest = 280, kUnderEdge = 10;
constexpr float kLeast = 200;  // of the keys that one edition has below the text

}  // namespace

KuiSkilldesc* KuiSkilldesc::create(const SkillView& view, Rect beside) {
  auto* const description = make<KuiSkilldesc>(view, beside);
  if (description) description->renew(view);
  return description;
}

bool KuiSkilldesc::init(const SkillView& view, Rect beside) {
  SkillView learned = view;
  learned.level = std::max(view.level, 1);
  const std::vector<ItemLine> lines = linesOf(learned);
  if (lines.empty()) return false;
  const Size screen = app().screen.visibleSize();
  const float end = beside.x + beside.width, right = screen.width - end;
  // The left side wins if it has the full width or at least as much room as the right. On a screen
  // 1136 wide with `beside` from 400 to 700, the right has 436, so 400 is enough for the left and
  // the width becomes 360.
  const bool isLeft = beside.x >= std::min(right, kWidth);
  m_width = std::clamp(isLeft ? beside.x : right, kNarrowest, kWidth);
  const RefPtr<Node> stack = makeLineStack(lines, {.width = m_width, .least = kLeast, .size = letters()});
  const Size size = stack->size();
  // A text that would pass the upper edge hangs 10 below it instead. On a screen 640 high, one of
  // 700 gets its corner at -70, and m_covered becomes 70.
  const bool isTooHigh = beside.y + size.height > screen.height;
  const Vec2 corner{std::max(isLeft ? beside.x - size.width : std::min(end, screen.width - size.width), 0.f),
                    isTooHigh ? screen.height - size.height - kUnderEdge : beside.y};
  if (!OlderDialog::init({.size = size, .color = kBackground, .at = corner, .anchor = {}})) return false;
  m_text = panel().add(stack.get(), {});
  m_covered = std::max(-corner.y, 0.f);
  // Returns false on every path, so the touch isn't held here and can go on to the key below.
  listen({.began = [this](const Touch& touch) {
    const auto* const window = dynamic_cast<const OlderDialog*>(parent());
    if (!window || !window->hasKeyAt(touch.at) || isOnPanel(touch.at)) return false;
    // Found by the name that the skill window gives to its key.
    const Node* const addPoint = window->panel().child("add point");
    if (addPoint && addPoint->covers(touch.at)) return false;
    app().touches.closePopup([this] { buttonCallBackFunc(); }, true);
    return false;
  }});
  return true;
}

// The lower left corner stays where it is, and so do the keys below the text. A shorter text moves up as far
// as the panel's end is covered.
void KuiSkilldesc::renew(const SkillView& view) {
  if (m_text) m_text->removeFromParent();
  const Size before = panel().size();
  m_text = makeLineStack(linesOf(view), {.width = m_width, .least = before.width, .size = letters()});
  const Size text = m_text->size();
  // With 500 before, a text of 300 and 70 covered, the panel gets 370 and the text stands 70 above
  // its lower end.
  const Size size{text.width, std::max(text.height, std::min(before.height, text.height + m_covered))};
  panel().setSize(size);
  // Half the growth on each axis keeps the lower left corner still, as the position is the panel's
  // middle.
  panel().setPosition(panel().position() +
                      Vec2{(size.width - before.width) / 2, (size.height - before.height) / 2});
  panel().add(m_text.get(), {0, size.height - text.height});
}

// The edition's panel has a further ground below it, for its keys.
bool KuiSkilldesc::isOnPanel(Vec2 at) const {
  return panel().covers(at) || std::ranges::any_of(panel().children(), [at](const Node* node) {
           return node->isVisible() && node->covers(at);
         });
}

SkillView viewOfSkill(int skill, int level, bool fromKeys) {
  const KSkillList& skills = Player[1].npc().m_SkillList;
  const KSkillList::Entry& entry = skills.entry(skills.FindSame(skill));
  return {.id = skill,
          .level = level,
          .added = fromKeys ? 0 : entry.nAddPoint,
          .enhancement = fromKeys ? 0 : entry.nEnChance,
          .fromKeys = fromKeys};
}
