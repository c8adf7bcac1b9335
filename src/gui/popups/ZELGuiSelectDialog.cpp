/*
 * Shows a list of maps, lets the player select one row and sends the choice to the server. The
 * entries and the selected index are the state; adding an item or selecting a row changes them,
 * and `rebuildList` then draws the rows anew. `onOk` reads the selection back through the same
 * getters that other code can use. `AddSelectDlg` opens the dialog in place of an earlier one, and
 * its caller then adds the items.
 */
#include "gui/popups/ZELGuiSelectDialog.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/BoxRim.h"
#include "gui/kit/Widgets.h"
#include "protocol/Send.h"
#include "protocol/Travel.h"

namespace {

constexpr Size kListSize{296, 200};
constexpr float kRowHeight = 28;

Color4B rowColor(int index, bool selected) {
  if (selected) return {120, 90, 20};
  return index % 2 ? Color4B{22, 22, 28} : Color4B{30, 30, 38};
}

}  // namespace

ZELGuiSelectDialog* ZELGuiSelectDialog::create() { return make<ZELGuiSelectDialog>(); }

// Has to run before items are added, because `rebuildList` uses the list view made here without a
// check.
bool ZELGuiSelectDialog::init() {
  if (!ZELGuiDialog::init("")) return false;
  m_panel = kit::addBox(*this, {320, 320}, kit::screenCenter(), {24, 24, 32, 235}, 110);
  kit::addBorder(*m_panel, Color4B::floats(0.9f, 0.75f, 0.2f), 2);
  kit::addBoxRim(*m_panel);
  kit::addLabel(*m_panel, "Chon Ban Do", {.size = 16, .color = {255, 220, 120}}, {160, 310}, {0.5f, 1});
  kit::addCloseButton(*m_panel, {312, 312}, [this] { close(); }, {28, 28})->setAnchor({1, 1});
  m_listView = m_panel->add(ScrollView::create(kListSize), {12, 280 - kListSize.height});
  m_listView->setFill({10, 10, 14, 200});
  m_panel->add(kit::createCommonButton("Di"), {115, 30})->whenClicked([this] { onOk(); });
  m_panel->add(kit::createCommonButton("Dong"), {205, 30})->whenClicked([this] { onCancel(); });
  return true;
}

// New items go to the end, so a selected index keeps its meaning. Returns the dialog so that calls
// can be chained.
ZELGuiSelectDialog* ZELGuiSelectDialog::AddListItem(const std::string& text, uint32_t data) {
  m_entries.push_back({text, data});
  rebuildList();
  return this;
}

void ZELGuiSelectDialog::ClearList() {
  m_entries.clear();
  selectItem(-1);
}

// The index isn't checked here; one outside the list highlights no row and counts as no entry in
// the getters.
void ZELGuiSelectDialog::selectItem(int index) {
  m_selectedIndex = index;
  rebuildList();
}

// As an unsigned number, -1 becomes the largest value, so the one comparison rejects both "none"
// and an index past the end.
const ZELGuiSelectDialog::Entry* ZELGuiSelectDialog::selectedEntry() const {
  const auto index = static_cast<size_t>(m_selectedIndex);
  return index < m_entries.size() ? &m_entries[index] : nullptr;
}

uint32_t ZELGuiSelectDialog::GetCurSelectItemData() const {
  return selectedEntry() ? selectedEntry()->data : 0;
}

std::string ZELGuiSelectDialog::GetCurItemText() const {
  return selectedEntry() ? selectedEntry()->text : "";
}

// Rows are placed from the top down, with y growing upwards. Three entries need only 84, so the
// inner height stays 200 and the rows lie at 172, 144 and 116. Ten entries make it 280, and the
// last row lies at 0.
void ZELGuiSelectDialog::rebuildList() {
  m_listView->removeChildren();
  float top = std::max(kListSize.height, kRowHeight * static_cast<float>(m_entries.size()));
  m_listView->setInnerSize({kListSize.width, top});
  for (int index = 0; const Entry& entry : m_entries) {
    const bool selected = index == m_selectedIndex;
    top -= kRowHeight;
    Panel* const row = m_listView->inner().add(Panel::create({kListSize.width, kRowHeight}), {0, top});
    row->setFill(rowColor(index, selected));
    row->whenClicked([this, index] { selectItem(index); });
    kit::addFittedLabel(*row, entry.text,
                        {.size = 14, .color = selected ? Color3B{255, 240, 200} : Color3B{220, 220, 220}},
                        {8, kRowHeight / 2}, kListSize.width - 16, {0, 0.5f});
    ++index;
  }
}

// Without a selection the dialog stays open and shows a hint. An entry whose data is 0 closes it
// without sending anything.
void ZELGuiSelectDialog::onOk() {
  if (m_entries.empty() || m_selectedIndex < 0) return ZELGameGuiManager::showToast("Vui long chon ban do");
  if (const uint32_t scrollId = GetCurSelectItemData())
    send(MessageBuilder(stScrollMapPropertyUserCmd{.scrollId = scrollId, .count = 1})
             .add(fixedText<sizeof(ScrollMapName)>(GetCurItemText())));
  close();
}

ZELGuiSelectDialog* ZELGameGuiManager::AddSelectDlg(bool visible) {
  auto* const dialog = replaceWindow<ZELGuiSelectDialog>();
  dialog->setVisible(visible);
  return dialog;
}
