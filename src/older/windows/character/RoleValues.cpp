/*
 * Fetches the values of characters, writes them on labels and checks typed points before they are
 * spent. RoleLines pairs labels and lines by index, so build has to come before show.
 */
#include "older/windows/character/RoleValues.h"

#include "older/windows/kit/Markup.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"

void RoleValues::UpdateBaseData(uint32_t player) { role = ask(query::Role{player}); }
void RoleValues::BreatheUpdateInfo() {
  runtime = ask(query::Runtime{});
  attributes = ask(query::Attributes{});
}

// Keeps the span without copying the lines. Labels are appended, so one object is built once.
void RoleLines::build(Node& panel, std::span<const RoleLine> lines) {
  m_lines = lines;
  for (const RoleLine& line : lines) {
    const auto& [size, color, isNumber] = line.letters;
    const TextStyle style = isNumber
                                ? TextStyle{.size = size, .color = color, .font = "fonts/number_16_w.fnt"}
                                : olderText(color, size);
    Label* const label = panel.add(Label::create("", style), line.at.on(panel.size()), 3);
    if (line.fromCorner) label->setAnchor({0, 0});
    label->setName(line.name);
    m_labels.emplace_back(label);
  }
}

// A label that has gone since is skipped, while the others keep their index.
void RoleLines::show(const RoleValues& values) {
  for (size_t i = 0; i < m_labels.size(); ++i)
    if (m_labels[i]) m_labels[i]->setText(m_lines[i].text(values));
}

// An invalid letter ends the check at once, and too many points at once outrank too large a sum.
// With 10 free and 100 allowed at once, "5", "" and "7" make 12 and give the message about the
// sum; the empty text counts as 0.
const char* pointsRefusal(std::span<const std::string> typed, int free, int mostAtOnce) {
  int64_t sum = 0;
  const char* refusal = nullptr;
  for (const std::string& text : typed) {
    if (text.find_first_not_of("0123456789") != std::string::npos) return "Input_Invalid_Number";
    // Twelve digits fit easily into 64 bits, where a longer row of them could overflow.
    const int64_t points = std::atoll(text.substr(0, 12).c_str());
    if (points > mostAtOnce) refusal = "ROLE_STATE_INVALID_ADDPOINT";
    sum += points;
  }
  return refusal ? refusal : sum > free ? "ROLE_STATE_INVALID_OVERPOINT" : nullptr;
}
