#include "sandbox/realm/world/Tables.h"

#include "sandbox/realm/Service.h"

namespace realm {
namespace {

constexpr Unsaved<Tables> kTables;

// A table file is a count followed by the rows.
template <class Row>
std::vector<Row> readRows(const World& world, const char* name) {
  const std::string file = readFile(world.data / "realm" / name);
  std::string_view bytes = file;
  std::vector<Row> rows;
  deserialize(bytes, rows);
  return rows;
}

void load(World& world) {
  Tables& tables = kTables.of(world);
  for (const auto& row : readRows<_ObjectBase>(world, "items.tbl")) tables.items[+row.id] = row;
  for (const auto& row : readRows<_NpcBase>(world, "npcs.tbl")) tables.npcs[+row.id] = row;
  for (const auto& row : readRows<_SkillBase>(world, "skills.tbl"))
    tables.skills[{+row.id, +row.level}] = row;
  tables.hairStyles = readRows<_HairStyle>(world, "hair_styles.tbl");
  tables.hairColors = readRows<_HairColor>(world, "hair_colors.tbl");
  tables.heads = readRows<_HeadList>(world, "heads.tbl");
}

template <class Table>
const typename Table::mapped_type* findRow(const Table& table, const typename Table::key_type& key) {
  const auto found = table.find(key);
  return found == table.end() ? nullptr : &found->second;
}

const Service kTableService{when(events::started, load, start::Data)};

}  // namespace

const Tables& tablesOf(World& world) { return kTables.of(world); }
const _ObjectBase* findItemRow(World& world, uint32_t baseId) {
  return findRow(tablesOf(world).items, baseId);
}
const _NpcBase* findNpcRow(World& world, uint32_t npcId) { return findRow(tablesOf(world).npcs, npcId); }
const _SkillBase* findSkillRow(World& world, uint32_t skillId, uint32_t level) {
  return findRow(tablesOf(world).skills, {skillId, level});
}

}  // namespace realm
