#include "core/settings/KTabFile.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>

#include "core/files/DataFile.h"
#include "core/files/KFile.h"
#include "core/text/NumberList.h"

int columnOfLetters(const char* letters) {
  const std::string_view text = letters ? letters : "";
  if (text.empty() || text.size() > 2) return 0;
  int column = 0;
  for (const char c : text) {
    const int place = (c & ~0x20) - 'A';  // either case
    if (place < 0 || place > 25) return 0;
    column = column * 26 + place + 1;
  }
  return column;
}

namespace {

// The first bytes of a cell as a NUL-terminated string.
template <size_t N>
class Start {
 public:
  explicit Start(std::string_view cell) { TextBuffer(m_text).set(cell); }
  operator const char*() const { return m_text; }

 private:
  char m_text[N + 1];
};
using NumberText = Start<64>;

}  // namespace

bool KTabFile::Load(const char* name, int lookupKind) {
  Clear();
  auto text = name && *name ? readDataFile(name, lookupKind) : std::nullopt;
  return text && LoadText(std::move(*text));
}

bool KTabFile::LoadText(std::string text) {
  Clear();
  if (text.empty()) return false;
  m_text = std::move(text);
  const std::string_view all = m_text;
  m_width = 1 + static_cast<int>(std::ranges::count(all.substr(0, all.find_first_of("\r\n")), '\t'));
  for (size_t at = 0; at < all.size(); ++m_height) {
    const size_t end = std::min(all.find_first_of("\r\n", at), all.size());
    m_rows.push_back(m_cells.size());
    for (int column = 0; column < m_width && at <= end; ++column) {
      const size_t stop = std::min(all.substr(0, end).find('\t', at), end);
      m_cells.push_back({static_cast<uint32_t>(at), static_cast<uint32_t>(stop - at)});
      at = stop + 1;
    }
    at = end + (all.substr(end, 2) == "\r\n" ? 2 : 1);
  }
  m_rows.push_back(m_cells.size());
  return true;
}

void KTabFile::Clear() {
  m_text.clear();
  m_cells.clear();
  m_rows.clear();
  m_width = m_height = 0;
}

bool KTabFile::CreatFile(const char* name) {
  KFile file;
  return name && file.Create(name);
}

std::string_view KTabFile::cell(int row, int column) const {
  if (row < 1 || row > m_height || column < 1) return {};
  const size_t place = m_rows[row - 1] + (column - 1);
  if (place >= m_rows[row]) return {};
  const Cell& cell = m_cells[place];
  return std::string_view(m_text).substr(cell.offset, cell.length);
}

int KTabFile::FindRow(const char* text) {
  for (int row = 1; text && row <= m_height; ++row)
    if (cell(row, 1).starts_with(text)) return row;
  return -1;
}

int KTabFile::FindColumn(const char* text) {
  for (int column = 1; text && column <= m_width; ++column)
    if (cell(1, column).starts_with(text)) return column;
  return -1;
}

int KTabFile::columnOf(const char* column, int byName) {
  return byName ? FindColumn(column) : columnOfLetters(column);
}

void KTabFile::Col2Str(int index, TextBuffer out) {
  const char letters[] = {static_cast<char>(64 + index / 26), static_cast<char>(65 + index % 26)};
  out.set(index < 26 ? std::string_view(letters + 1, 1) : std::string_view(letters, 2), 3);
}

bool KTabFile::GetString(int row, int column, const char* absent, char* out, uint32_t size) {
  const std::string_view text = cell(row, column);
  TextBuffer(out, size).set(!text.empty() ? text : absent ? absent : "");
  return !text.empty();
}

bool KTabFile::GetString(int row, const char* column, const char* absent, char* out, uint32_t size,
                         int byName) {
  return GetString(row, columnOf(column, byName), absent, out, size);
}

bool KTabFile::GetString(const char* row, int column, const char* absent, char* out, uint32_t size) {
  return GetString(FindRow(row), column, absent, out, size);
}

bool KTabFile::GetString(const char* row, const char* column, const char* absent, char* out, uint32_t size) {
  return GetString(FindRow(row), FindColumn(column), absent, out, size);
}

bool KTabFile::GetValue(int rowIndex, int columnIndex, char* out, uint32_t size) const {
  if (rowIndex < 0 || rowIndex >= m_height || columnIndex < 0 || columnIndex >= m_width) return false;
  const std::string_view text = cell(rowIndex + 1, columnIndex + 1);
  TextBuffer(out, size).set(text);
  return !text.empty();
}

bool KTabFile::GetInteger(int row, int column, int absent, int* out) {
  const std::string_view text = cell(row, column);
  *out = text.empty() ? absent : std::atoi(NumberText(text));
  return true;
}

bool KTabFile::GetInteger(int row, const char* column, int absent, int* out, int byName) {
  const int number = columnOf(column, byName);
  return GetInteger(row, number, absent, out) && !cell(row, number).empty();
}

bool KTabFile::GetInteger(const char* row, const char* column, int absent, int* out) {
  return GetInteger(FindRow(row), column, absent, out);
}

bool KTabFile::GetInteger3(int row, const char* a, const char* b, const char* c, int absent, int* out,
                           int byName) {
  for (const char* column : {a, b, c}) GetInteger(row, column, absent, out++, byName);
  return true;
}

bool KTabFile::GetInteger6(int row, const char* a, const char* b, const char* c, const char* d, const char* e,
                           const char* f, int absent, int* out, int byName) {
  return GetInteger3(row, a, b, c, absent, out, byName) && GetInteger3(row, d, e, f, absent, out + 3, byName);
}

bool KTabFile::GetIntegerDW(int row, const char* column, uint32_t absent, uint32_t* out, int byName) {
  const std::string_view text = cell(row, columnOf(column, byName));
  *out = text.empty() ? absent : static_cast<uint32_t>(std::atoi(NumberText(text)));
  return !text.empty();
}

std::optional<double> KTabFile::number(int row, int column) const {
  const std::string_view text = cell(row, column);
  return text.empty() ? std::nullopt : std::optional(std::atof(NumberText(text)));
}

bool KTabFile::GetDword(int row, const char* column, uint32_t absent, uint32_t* out, int byName) {
  const auto value = number(row, columnOf(column, byName));
  constexpr double kMost = std::numeric_limits<uint32_t>::max();
  if (!value) *out = absent;
  if (value) *out = std::isnan(*value) ? 0 : static_cast<uint32_t>(std::clamp(*value, 0.0, kMost));
  return value.has_value();
}

bool KTabFile::GetDouble(int row, const char* column, double absent, double* out, int byName) {
  const auto value = number(row, columnOf(column, byName));
  *out = value.value_or(absent);
  return value.has_value();
}

bool KTabFile::GetFloat(int row, int column, float absent, float* out) {
  const auto value = number(row, column);
  *out = static_cast<float>(value.value_or(absent));
  return value.has_value();
}

bool KTabFile::GetFloat(int row, const char* column, float absent, float* out, int byName) {
  return GetFloat(row, columnOf(column, byName), absent, out);
}

bool KTabFile::GetFloat(const char* row, const char* column, float absent, float* out) {
  return GetFloat(FindRow(row), FindColumn(column), absent, out);
}

void KTabFile::getInts(int row, int column, int* out, int most) const {
  const std::string_view text = cell(row, column);
  if (!text.empty()) readNumbers(Start<256>(text), '|', out, most);
}
