#pragma once
// The upper list of the crafting window: entries under category headers that fold.
#include <set>

#include "engine/engine.h"

struct GroupedEntry {
  std::string label;
  uint32_t makeKey = 0;  // decides the category
  bool highlighted = false;
  Color3B color = {};
  std::function<void()> onClick = {};
  uint64_t key = 0;                   // for `setSelectedPropRow`
  std::function<void()> onView = {};  // if set, the row has a "Xem" button
  uint32_t level = 0;                 // 0: not shown
};

// Must live as long as its view. Without a view it does nothing.
class GroupedList {
 public:
  void setView(ScrollView* view) { m_view = view; }
  const ScrollView* view() const { return m_view; }
  void renderGroupedPropList(std::vector<GroupedEntry> entries, std::string textIfEmpty);
  void setSelectedPropRow(uint64_t key);  // 0: none
  void scrollTo(uint64_t key);            // if its group is open

 private:
  struct Row {
    const GroupedEntry* entry;
    Panel* background;
    Label* label;
  };

  void draw();
  void addHeader(int group, size_t entryCount, float top);
  void addRow(const GroupedEntry&, float top);
  void colorRows();

  ScrollView* m_view = nullptr;
  std::vector<GroupedEntry> m_entries;
  std::string m_textIfEmpty;
  std::vector<Row> m_rows;
  std::set<int> m_expandedGroups;
};
