/*
 * Appends text and animation cells to the last line of a tooltip, opening lines as needed.
 */
#include "model/items/tooltips/CToolTips.h"

void CToolTips::stTipLine::add(Location at, Flow flow) {
  if (at) cells.push_back(std::make_unique<MockTipAnimCell>(*at, flow));
}

CToolTips::stTipLine& CToolTips::line(bool newLine) {
  if (newLine || lines.empty()) lines.emplace_back();
  return lines.back();
}

void CToolTips::AddText(std::string_view text, int) {
  while (!text.empty()) {
    const size_t end = text.find('\n');
    // Runs before a leading break too, so "\nA" in an empty tooltip leaves an empty first line.
    stTipLine& last = line(false);
    if (end != 0) last.cells.push_back(std::make_unique<MockTipTextCell>(text.substr(0, end), textColour));
    if (end == std::string_view::npos) return;
    lines.emplace_back();
    text.remove_prefix(end + 1);
  }
}
