/*
 * Draws entries under headers that fold and unfold, one header per group. draw throws away the
 * rows and builds them anew from m_entries and the set of expanded groups, while a change of
 * highlighting merely recolours the rows present. Each row points into m_entries, so whatever
 * replaces the entries must draw again before the rows are used.
 */
#include "gui/windows/crafting/GroupedList.h"

#include <algorithm>

#include "gui/kit/Widgets.h"
#include "model/crafting/CraftGroups.h"

namespace {

constexpr float kRowHeight = 24, kMiddle = kRowHeight / 2, kIndent = 12, kIconScale = 0.55f;
constexpr Color4B kEvenFill{0, 0, 0, 70}, kOddFill{0, 0, 0, 110}, kHighlightFill{105, 105, 105, 235};

}  // namespace

void GroupedList::renderGroupedPropList(std::vector<GroupedEntry> entries, std::string textIfEmpty) {
  m_entries = std::move(entries);
  m_textIfEmpty = std::move(textIfEmpty);
  draw();
}

// Key 0 clears the highlight. Entries in folded groups are marked too, and the colour shows once
// their group is unfolded.
void GroupedList::setSelectedPropRow(uint64_t key) {
  for (GroupedEntry& entry : m_entries) entry.highlighted = key != 0 && entry.key == key;
  colorRows();
}

void GroupedList::scrollTo(uint64_t key) {
  const auto row = std::ranges::find(m_rows, key, [](const Row& row) { return row.entry->key; });
  // An entry in a folded group has no row, so nothing moves.
  if (row == m_rows.end()) return;
  // Leaves one line visible above the row: with a view 240 high and a row whose top is at 312, the
  // line above has its top at 336 and the offset is -96.
  const float rowAbove = row->background->position().y + kRowHeight;
  m_view->setOffset(m_view->size().height - rowAbove);
}

void GroupedList::draw() {
  if (!m_view) return;
  m_view->removeChildren();
  m_rows.clear();

  std::map<int, std::vector<const GroupedEntry*>> groups;
  for (const GroupedEntry& entry : m_entries) groups[getGroupIdForMakeType(entry.makeKey)].push_back(&entry);
  size_t lines = groups.size();
  for (const auto& [id, entries] : groups)
    if (m_expandedGroups.contains(id)) lines += entries.size();
  // Lines are placed from the top down, with y falling by one row height each time. Two headers
  // and five unfolded entries need 7 * 24 = 168; in a view 240 high the content is still 240, so
  // the first header sits at the top.
  float top = std::max(static_cast<float>(lines) * kRowHeight, m_view->size().height);
  m_view->setInnerSize({m_view->size().width, top});

  // The order of the groups comes from craftGroups, not from the map, and a group it does not list
  // is not drawn.
  for (const CraftGroup& group : craftGroups()) {
    const auto found = groups.find(group.id);
    if (found == groups.end()) continue;
    addHeader(group.id, found->second.size(), top);
    top -= kRowHeight;
    if (!m_expandedGroups.contains(group.id)) continue;
    for (const GroupedEntry* entry : found->second) {
      addRow(*entry, top);
      top -= kRowHeight;
    }
  }
  colorRows();
  if (m_entries.empty())
    kit::addTextArea(m_view->inner(), m_textIfEmpty, {.size = 15}, kit::centerOf(m_view->inner()),
                     m_view->inner().size());
}

void GroupedList::addHeader(int group, size_t entryCount, float top) {
  Panel* const header = m_view->inner().add(Panel::create({m_view->size().width, kRowHeight}), {0, top});
  header->setAnchor({0, 1});
  header->whenClicked([this, group] {
    // erase returns 0 if the group was folded, so one call both folds an open group and tells
    // which way the click goes.
    const bool opens = m_expandedGroups.erase(group) == 0;
    if (opens) m_expandedGroups.insert(group);
    draw();
    const auto first = std::ranges::find(
        m_rows, group, [](const Row& row) { return getGroupIdForMakeType(row.entry->makeKey); });
    if (opens && first != m_rows.end()) m_view->scrollTo(*first->background);
  });
  const bool expanded = m_expandedGroups.contains(group);
  Sprite* const icon = header->add(
      Sprite::create(expanded ? "UI/UIcommon/Button_B62.png" : "UI/UIcommon/Button_B61.png"), {2, kMiddle});
  icon->setScale(kIconScale);
  icon->setAnchor({0, 0.5f});
  kit::addLabel(*header, textf("%s (%zu)", getGroupName(group), entryCount),
                {.size = 15, .color = {255, 220, 120}}, {icon->size().width * kIconScale + 8, kMiddle},
                {0, 0.5f});
}

void GroupedList::addRow(const GroupedEntry& entry, float top) {
  const float width = m_view->size().width - kIndent;
  Panel* const row = m_view->inner().add(Panel::create({width, kRowHeight}), {kIndent, top});
  row->setAnchor({0, 1});
  row->whenClicked(entry.onClick);

  // The space taken at the right end, which the name may not use. In a row 300 wide with the
  // button and a level label 20 wide it grows from 54 to 82, and the name gets 300 - 4 - 82 = 214.
  float margin = 4;
  if (entry.onView) {
    kit::addButton(*row,
                   {.picture = "UI/UIcommon/Frame_C07_04.png",
                    .size = {46, 20},
                    .title = "Xem",
                    .style = {.size = 12, .color = {235, 225, 195}}},
                   {width - 8, kMiddle}, entry.onView)
        ->setAnchor({1, 0.5f});
    margin = 54;
  }
  if (entry.level > 0) {
    const Label* const level =
        kit::addLabel(*row, textf("Cấp %u", entry.level), {.size = 13, .color = {190, 210, 245}},
                      {width - margin - 8, kMiddle}, {1, 0.5f});
    margin += level->size().width + 8;
  }
  m_rows.push_back(
      {&entry, row,
       kit::addFittedLabel(*row, entry.label, {.size = 14}, {4, kMiddle}, width - 4 - margin, {0, 0.5f})});
}

// Stripes alternate over the drawn rows across groups; headers do not count. A highlight overrides
// both the stripe and the entry's own text colour.
void GroupedList::colorRows() {
  bool odd = false;
  for (const Row& row : m_rows) {
    row.background->setFill(row.entry->highlighted ? kHighlightFill : odd ? kOddFill : kEvenFill);
    row.label->setColor(row.entry->highlighted ? kYellow : row.entry->color);
    odd = !odd;
  }
}
