/*
 * Reads the tables that tell which actions exist, in which order the parts of a body are drawn and
 * which graphics belong to a state, and holds the grids for sprites and weapon styles. The
 * position of a name in CActionName is the action's number, and CSortTable files its lines under
 * that number, so the names must be loaded first. Lookups outside a table give a fallback such as
 * null, -1 or 0 instead of reading past its end.
 */
#include "older/world/looks/NpcResTables.h"

#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"
#include "older/world/looks/NpcResFiles.h"

namespace {

constexpr int kDirectionLines = 16;  // of the drawing order
constexpr int kStates = 500;

std::string numbered(const char* key, int number) { return textf("%s%d", key, number); }

}  // namespace

int CActionName::Init(const char* file) {
  m_Names.clear();
  KTabFile table;
  if (!file || !*file || !table.Load((std::string(npcres::kFolder) + file).c_str())) return 0;
  // Row 1 is passed over, so the name in row 2 becomes action 0. Blank names are kept, because
  // dropping one would shift the numbers of all later actions. The limit keeps the numbers below
  // kMaxNpcActions.
  for (int row = 2; row <= std::min(table.GetHeight(), kMaxNpcActions + 1); ++row) {
    char name[256];
    table.GetString(row, 1, "", name, sizeof name);
    m_Names.emplace_back(name);
  }
  return !m_Names.empty();
}

// Of equal names the first one counts. An empty name gives -1 even though blank rows are stored.
int CActionName::GetActionNo(const std::string& name) const {
  const auto found = std::ranges::find(m_Names, name);
  return name.empty() || found == m_Names.end() ? -1 : static_cast<int>(found - m_Names.begin());
}

const std::string* CActionName::GetActionName(int index) const {
  return index >= 0 && index < GetActionCount() ? &m_Names[static_cast<size_t>(index)] : nullptr;
}

// Discards the old cells. Negative sizes count as 0, and a grid without cells is reported as 0.
int CRESINFO::AutoNew(int columns, int rows) {
  m_Columns = std::max(0, columns);
  m_Rows = std::max(0, rows);
  m_Cells.assign(static_cast<size_t>(m_Columns) * static_cast<size_t>(m_Rows), {});
  return !m_Cells.empty();
}

void CRESINFO::AutoDelete() { AutoNew(0, 0); }

const SpriteInfo* CRESINFO::find(int column, int row) const {
  if (column < 0 || column >= m_Columns || row < 0 || row >= m_Rows) return nullptr;
  // Cells lie row by row: in a grid of 3 columns, column 2 of row 1 is cell 5.
  return &m_Cells[static_cast<size_t>(column + row * m_Columns)];
}

SpriteInfo* CRESINFO::find(int column, int row) {
  return const_cast<SpriteInfo*>(std::as_const(*this).find(column, row));
}

// `out` is set in either case, so the result is what tells a missing cell from one with an empty
// name.
int CRESINFO::GetName(int column, int row, const char* missing, std::string& out) const {
  const SpriteInfo* const cell = find(column, row);
  out = cell ? cell->file.text() : missing ? missing : "";
  return cell != nullptr;
}

int CRESINFO::GetInterval(int column, int row, int missing) const {
  const SpriteInfo* const cell = find(column, row);
  return cell ? cell->interval : missing;
}

int CRESINFO::GetTotalFrames(int column, int row, int missing) const {
  const SpriteInfo* const cell = find(column, row);
  return cell ? cell->frames : missing;
}

int CRESINFO::GetTotalDirs(int column, int row, int missing) const {
  const SpriteInfo* const cell = find(column, row);
  return cell ? cell->dirs : missing;
}

int CEquipStyleTable::AutoNew(int columns, int rows) {
  AutoDelete();
  if (columns < 0 || rows < 0) return 0;
  m_Columns = columns;
  m_Rows = rows;
  // Cells start at -1, the value that GetValue also gives outside the table, so callers can't tell
  // an unset cell from a missing one.
  m_Values.assign(static_cast<size_t>(columns) * static_cast<size_t>(rows), -1);
  return 1;
}

void CEquipStyleTable::AutoDelete() {
  m_Columns = m_Rows = 0;
  m_Values.clear();
}

void CEquipStyleTable::SetValue(int column, int row, int value) {
  if (column >= 0 && column < m_Columns && row >= 0 && row < m_Rows)
    m_Values[static_cast<size_t>(column + row * m_Columns)] = value;
}

int CEquipStyleTable::GetValue(int column, int row) const {
  if (column < 0 || column >= m_Columns || row < 0 || row >= m_Rows) return -1;
  return m_Values[static_cast<size_t>(column + row * m_Columns)];
}

int CSortTable::GetcTable(const char* file, const CActionName& actions, int partCount) {
  if (!file || !*file) return 0;
  KIniFile ini;
  // Until the file has loaded, the present table is left alone; GetkTable is what clears it.
  return ini.Load((std::string(npcres::kFolder) + file).c_str()) ? GetkTable(ini, actions, partCount) : 0;
}

void CSortTable::Release() {
  m_Lines.clear();
  m_LineCount = 0;
  m_Actions = {};
}

// Lines 0 to 15 hold the order for each direction; those of the actions follow. An action has 16 lines of its
// own for the directions, or lines for single frames, or both.
int CSortTable::GetkTable(const KIniFile& ini, const CActionName& actions, int partCount) {
  Release();
  // Must be settled before the first line is added, since it fixes the length of all lines. A
  // count of 1 or less keeps the present value.
  if (partCount > 1) m_PartsPerLine = partCount;
  const auto value = [&ini](const std::string& section, const char* key, int number) {
    return ini.FindValue(section.c_str(), numbered(key, number).c_str());
  };
  const auto addLine = [this](const char* text) {
    // A line is one key followed by the parts. Whatever the text doesn't fill stays -1, which
    // drawBody skips as an empty place. The space must exist before parse writes into it.
    m_Lines.resize(m_Lines.size() + static_cast<size_t>(m_PartsPerLine) + 1, -1);
    ++m_LineCount;
    if (text && *text) parse(text, m_LineCount - 1);
  };
  int missing = 0;
  for (int direction = 1; direction <= kDirectionLines; ++direction) {
    const char* const line = value("DEFAULT", "Dir", direction);
    missing += !line;
    addLine(line);
  }
  for (int a = 0; a < actions.GetActionCount(); ++a) {
    const std::string& section = *actions.GetActionName(a);
    Action& action = m_Actions[static_cast<size_t>(a)];
    const int first = m_LineCount;
    bool hasDirections = false;
    // A single direction is enough to give the action all 16 lines; those it lacks are taken from
    // DEFAULT, so that the direction can serve as an offset.
    for (int d = 1; d <= kDirectionLines; ++d) hasDirections = hasDirections || value(section, "Dir", d);
    for (int d = 1; hasDirections && d <= kDirectionLines; ++d) {
      const char* const line = value(section, "Dir", d);
      addLine(line ? line : value("DEFAULT", "Dir", d));
    }
    // Numbers must run on from 1 without a gap, for the first one missing ends the list.
    for (int number = 1; const char* line = value(section, "Line", number); ++number) addLine(line);
    // If the first action has directions and 3 lines for frames, it gets first 16 and count 19,
    // and the next action's lines begin at 35.
    if (m_LineCount > first) action = {first, m_LineCount - first, !hasDirections};
  }
  // Default directions that were missing still took up a line each and are subtracted here.
  // Without any entries this is 16 - 16 = 0, and the table is emptied.
  if (m_LineCount - missing >= kDirectionLines) return 1;
  Release();
  return 0;
}

void CSortTable::parse(const std::string& text, int line) {
  SortStrToNum(text.c_str(), &at(line, 0), m_PartsPerLine + 1);
}

// Anything but digits and minus signs separates numbers: "3,-1,7" gives 3, -1 and 7. A run such as
// "1-2" gives only 1, because the whole run is skipped after reading.
int CSortTable::SortStrToNum(const char* text, int* out, int outCount) const {
  int count = 0;
  const int most = std::min(outCount, m_PartsPerLine + 1);
  const auto isNumber = [](char c) { return c == '-' || (c >= '0' && c <= '9'); };
  while (text && *text && count < most) {
    if (!isNumber(*text)) {
      ++text;
      continue;
    }
    out[count++] = std::atoi(text);
    while (isNumber(*text)) ++text;
  }
  return count;
}

int CSortTable::GetSort(int action, int direction, int frame, int* out, int outCount) const {
  if (direction < 0 || direction >= kDirectionLines || action < 0 || action >= kMaxNpcActions || !out ||
      m_Lines.empty())
    return 0;
  const auto& [first, count, frameKeyed] = m_Actions[static_cast<size_t>(action)];
  int line = first && !frameKeyed ? first + direction : direction;
  for (int keyed = frameKeyed ? first : first + kDirectionLines; first && keyed < first + count; ++keyed) {
    if (lineAt(keyed)[0] != frame) continue;
    line = keyed;
    break;
  }
  const int* const parts = lineAt(line) + 1;
  // Fills the caller's whole array, so no part of an earlier order remains in it.
  for (int i = 0; i < outCount; ++i) out[i] = i < m_PartsPerLine ? parts[i] : -1;
  return 1;
}

CShadowFileName::Record* CShadowFileName::find(int action) {
  return const_cast<Record*>(std::as_const(*this).GetFile(action));
}

const CShadowFileName::Record* CShadowFileName::GetFile(int action) const {
  return action >= 0 && action < static_cast<int>(m_Records.size()) ? &m_Records[static_cast<size_t>(action)]
                                                                    : nullptr;
}

int CStateMagicTable::Init() {
  KTabFile table;
  if (!table.Load(npcres::kStateGraphics)) return 0;
  m_Graphics.assign(kStates, {});
  for (int i = 0; i < kStates; ++i) {
    Graphics& graphics = m_Graphics[static_cast<size_t>(i)];
    const int row = i + 2;
    char text[128];
    table.GetString(row, 2, "", text, sizeof text);
    graphics.file = text;
    table.GetString(row, 3, "", text, sizeof text);
    // Anything but "Head" or "Foot" means the body. The numbers agree with Place in
    // NpcResDrawing.cpp and must change together with it.
    graphics.position = std::strcmp(text, "Head") == 0 ? 0 : std::strcmp(text, "Foot") == 0 ? 2 : 1;
    table.GetString(row, 4, "", text, sizeof text);
    graphics.loop = std::strcmp(text, "Loop") == 0;
    table.GetInteger(row, 5, 0, &graphics.behindFrom);
    table.GetInteger(row, 6, 0, &graphics.behindTo);
    table.GetInteger(row, 7, 1, &graphics.frames);
    table.GetInteger(row, 8, 1, &graphics.dirs);
    table.GetInteger(row, 9, 1, &graphics.interval);
  }
  return 1;
}

// Graphics are counted from 1, so number 1 is row 2 of the file. Other numbers, 0 included, share
// one record without a file. A reference into the table holds only until the next Init.
const CStateMagicTable::Graphics& CStateMagicTable::GetInfo(int graphics) const {
  static const Graphics none{{{}, 1, 1, 1}};
  return graphics >= 1 && graphics <= static_cast<int>(m_Graphics.size())
             ? m_Graphics[static_cast<size_t>(graphics - 1)]
             : none;
}
