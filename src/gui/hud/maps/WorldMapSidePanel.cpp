// The lists of maps and NPCs at the right of the world map.
#include "gui/hud/HudParts.h"
#include "gui/hud/maps/WorldMapData.h"
#include "gui/hud/maps/ZELGuiMaxMap.h"
#include "model/text/SearchKey.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"

namespace {

constexpr float kMargin = 4, kTitleHeight = 22, kSearchHeight = 26;
constexpr float kMapRowHeight = 30, kNpcRowHeight = 28;
constexpr Color4B kSelectedFill{120, 90, 20};

Color4B stripe(size_t index) { return index % 2 ? Color4B{22, 22, 28} : Color4B{30, 30, 38}; }

void addTitle(Node& window, const char* text, Vec2 topLeft) {
  addLabel(window, text, hudText(20, {255, 220, 120}), topLeft, {0, 1}, 2);
}

// Anchored at its top left corner, so that buildSidePanel can stack its parts downwards from a
// falling top edge.
ScrollView* addList(Node& window, Size size, Vec2 topLeft) {
  ScrollView* list = window.add(ScrollView::create(size), topLeft, 2);
  list->setAnchor({0, 1});
  list->setFill({10, 10, 14, 200});
  return list;
}

// Must come before the rows are added, because addRow measures their places from the inner height
// set here.
void clearList(ScrollView& list, size_t rows, float rowHeight) {
  list.inner().removeChildren();
  list.setInnerSize({list.size().width, rowHeight * static_cast<float>(rows)});
}

Panel* addRow(ScrollView& list, size_t index, float height, const std::string& text, Color3B color) {
  const float width = list.size().width;
  // Heights count upwards, so the first row gets the highest place. In an inner height of 84 with
  // rows of 28, row 0 stands at 56 and row 2 at 0.
  Panel* row = list.inner().add(Panel::create({width, height}),
                                {0, list.inner().size().height - height * static_cast<float>(index + 1)});
  row->setFill(stripe(index));
  kit::addFittedLabel(*row, text, hudText(18, color, 0), {6, height / 2}, width - 10, {0, 0.5f});
  return row;
}

std::vector<ZELGuiMaxMap::NpcRow> rowsOf(const std::vector<ZELGameScene::MapFunctionNpc>& npcs) {
  std::vector<ZELGuiMaxMap::NpcRow> rows;
  for (const ZELGameScene::MapFunctionNpc& npc : npcs)
    if (isShownOnWorldMap(npc.type)) rows.push_back({npc.name, {npc.x, npc.y}});
  return rows;
}

std::vector<ZELGuiMaxMap::NpcRow> rowsOf(std::span<const zelmapnpc::Entry> entries) {
  std::vector<ZELGuiMaxMap::NpcRow> rows;
  for (const zelmapnpc::Entry& entry : entries) {
    const _NpcBase* npc = ZELTableManager::getInstance()->getNpcBase(entry.npcId);
    // An id that the NPC table lacks is skipped, as it has neither a name nor a type to go by.
    if (npc && isShownOnWorldMap(npc->type))
      rows.push_back({npc->name.text(), {static_cast<float>(entry.x), static_cast<float>(entry.y)}});
  }
  return rows;
}

// The built-in list has only some of the NPCs that the server names when the player enters a map.
std::vector<ZELGuiMaxMap::NpcRow> npcsOfOtherMap(const std::string& mapKey) {
  // Kept entries replace the built-in ones altogether; the two lists are not merged.
  if (const auto kept = zelmapnpc::keptEntries(mapKey); !kept.empty()) return rowsOf(kept);
  int count = 0;
  const zelmapnpc::Entry* const builtIn = zelmapnpc::getEntries(mapKey.c_str(), count);
  // For an unknown map this is a null pointer with a count of 0, which makes an empty span and so
  // no rows.
  return rowsOf(std::span(builtIn, count));
}

}  // namespace

// Lays the parts out from top to bottom: top is the upper edge of the free space and drops by the
// height of each part. Only the frame is built here; the rows come with rebuildMapList and
// rebuildNpcList.
void ZELGuiMaxMap::buildSidePanel(Rect panel) {
  add(LayerColor::create({0, 0, 0, 110}, {panel.width, panel.height}), {panel.x, panel.y}, 1);
  const float left = panel.x + kMargin, width = panel.width - 2 * kMargin;
  float top = panel.y + panel.height;

  addTitle(*this, "Bản đồ", {left, top});
  top -= kTitleHeight;
  // The list takes 42% of the panel but at most 184 points: a panel of 400 gives 168, one of 500
  // gives 184.
  m_mapList = addList(*this, {width, std::min(0.42f * panel.height, 184.f)}, {left, top});
  top -= m_mapList->size().height + 6;
  addTitle(*this, "NPC", {left, top});
  top -= kTitleHeight;

  LayerColor* box =
      add(LayerColor::create({24, 24, 30, 235}, {width, kSearchHeight}), {left, top - kSearchHeight}, 2);
  box->setName("SearchBox");
  m_searchField = add(TextField::create(hudText(18, kWhite, 0)), {left + 6, top - kSearchHeight / 2}, 3);
  m_searchField->setMaxLength(100);
  m_searchField->setAnchor({0, 0.5f});
  m_searchField->setPlaceholder("Tìm NPC...", hudText(18, {140, 140, 140}, 0));
  kit::setupInputField(*m_searchField, box, {width - 12, kSearchHeight}, [this](FieldEvent event) {
    if (event == FieldEvent::Began || event == FieldEvent::Ended) return;
    // The click on a row ends an unfinished word, and must still find its row.
    const std::string key = foldSearchKey(m_searchField->wholeText());
    // The new key is stored before the rebuild, which filters by m_searchKey. If the key is the
    // same as before, the rows are left alone.
    if (std::exchange(m_searchKey, key) != key) rebuildNpcListUI();
  });
  top -= kSearchHeight + kMargin;
  // The NPC list gets the height that is left, but at least 60 points even in a low panel.
  m_npcList = addList(*this, {width, std::max(top - panel.y - kMargin, 60.f)}, {left, top});
}

void ZELGuiMaxMap::rebuildMapList() {
  clearList(*m_mapList, m_choices.size(), kMapRowHeight);
  for (int i = 0; i < std::ssize(m_choices); ++i) {
    const bool selected = i == m_selected;
    Panel* row = addRow(*m_mapList, i, kMapRowHeight, m_choices[i].displayName,
                        selected ? Color3B{255, 240, 200} : Color3B{215, 215, 215});
    // Replaces the stripe that addRow has set.
    if (selected) row->setFill(kSelectedFill);
    // The index stays right because onEnter, after making new choices, rebuilds these rows as
    // well.
    row->whenClicked([this, i] { selectMapChoice(i); });
  }
}

void ZELGuiMaxMap::rebuildNpcList() {
  // m_npcRows holds all the rows of the chosen map, whatever the search says: the dots on the map
  // and the snapping of a tap use it too.
  m_npcRows = isCurrentMapSelected() ? rowsOf(ZELGameScene::getInstance()->m_functionNpcs)
                                     : npcsOfOtherMap(selectedMapFileKey());
  m_searchKey.clear();
  m_searchField->setText("");
  rebuildNpcListUI();
}

void ZELGuiMaxMap::rebuildNpcListUI() {
  // The search thins out a copy, so that a shorter word can bring rows back without loading them
  // again.
  std::vector<NpcRow> shown = m_npcRows;
  std::erase_if(shown, [this](const NpcRow& npc) {
    // An empty key is found at position 0 of any name, so without a search all the rows stay.
    return foldSearchKey(npc.name).find(m_searchKey) == std::string::npos;
  });
  clearList(*m_npcList, shown.size(), kNpcRowHeight);
  m_npcList->toTop();
  for (size_t i = 0; i < shown.size(); ++i) {
    const NpcRow& npc = shown[i];
    const std::string text =
        textf("%s (%d,%d)", npc.name.c_str(), static_cast<int>(npc.cell.x), static_cast<int>(npc.cell.y));
    // The row is captured by value, since the shown list ends with this method while the click
    // comes later.
    addRow(*m_npcList, i, kNpcRowHeight, text, {220, 220, 220})->whenClicked([this, npc] {
      showActionMenu(npc.cell, npc.name);
    });
  }
  // An empty list has two causes, told apart by m_npcRows: the map has no NPC data, or the search
  // matches none.
  if (shown.empty())
    addLabel(m_npcList->inner(), m_npcRows.empty() ? "(không có dữ liệu NPC)" : "(không tìm thấy NPC nào)",
             hudText(18, {150, 150, 150}, 0), {6, m_npcList->size().height - 4}, {0, 1});
}
