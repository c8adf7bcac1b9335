/*
 * Keeps a table from line numbers to places on a map and builds the rows that show such lines.
 * store() fills the table from server records, goTo() looks a line up there and sends the request
 * to travel, and makeTaskRow() turns marked text into a row.
 */
#include "older/windows/tasks/TaskRows.h"

#include "core/text/Translate.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

bool TaskPaths::store(const KTaskPathInfo& path, int asLine) {
  const auto& v = path.values;
  const TaskPath read{v[0], v[1], v[2], v[3], v[4], v[5]};
  // A negative asLine means that the record's own number is the key, so only then is that number
  // checked: 511 passes, 512 is refused.
  if (asLine < 0 && (read.nMsgidx < 0 || read.nMsgidx >= kMost)) {
    showBox(coreText("Task_Data_Error"));
    return false;
  }
  m_paths[asLine < 0 ? read.nMsgidx : asLine] = read;
  return true;
}

void TaskPaths::goTo(int line) const {
  const auto found = m_paths.find(line);
  if (found == m_paths.end() || found->second.nMapIdx < 1) return;
  const TaskPath& path = found->second;
  ask(request::GoToTask{path.nMapIdx, path.nXpos, path.nYpos});
}

Button* makeTaskRow(const std::string& text, const TaskRowStyle& style, std::function<void()> touched) {
  RichText* const rich = RichText::create(style.width);
  rich->setAnchor({0, 0});
  rich->setRowGap(style.gap);
  AddMarkedText(*rich, translate(text.c_str()),
                {.color = style.color, .moving = true, .rules = {.openColor = 3}});
  // Text that gives no height gets a space, so that the row still takes up a line.
  if (rich->size().height <= 0) rich->addText(" ", olderText(style.color));
  Button* const row = touched ? OlderButton::create() : Button::create();
  row->setSize(rich->size());
  row->add(rich, {0, 0}, 2);
  row->setName("TextButton");
  if (touched) row->whenClicked(std::move(touched));
  return row;
}
