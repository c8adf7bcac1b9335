#include "core/settings/KTabFileCtrl.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "core/files/DataFile.h"
#include "core/files/KFile.h"
#include "core/text/TextBuffer.h"

bool KTabFileCtrl::Load(const char* name, int lookupKind) {
  if (!name || !*name) return false;
  auto text = readDataFile(name, lookupKind);
  if (!text && KFile().Append(name)) text = readDataFile(name, lookupKind);
  if (!text) return false;
  append(*text);
  return true;
}

bool KTabFileCtrl::openfile(const char* name) {
  KFile file;
  if (!file.Open(name)) return false;
  std::string text(file.Size(), '\0');
  text.resize(file.Read(text.data(), text.size()));
  append(text);
  return true;
}

void KTabFileCtrl::append(std::string_view text) {
  while (!text.empty()) {
    const size_t end = std::min(text.find_first_of("\r\n"), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + (text.substr(end, 2) == "\r\n" ? 2 : 1), text.size()));
    TTabLineNode& row = m_rows.emplace_back();
    for (size_t tab; (tab = line.find('\t')) != std::string_view::npos; line.remove_prefix(tab + 1))
      row.emplace_back(line.substr(0, tab));
    row.emplace_back(line);
  }
}

bool KTabFileCtrl::Save(const char* name) {
  if (!name || !*name) return false;
  std::string text;
  for (const TTabLineNode& row : m_rows) {
    for (size_t i = 0; i < row.size(); ++i) {
      if (i > 0) text += '\t';
      const size_t from = text.size();
      text += row[i].c_str();
      // Keeps a cell's text from adding cells or rows to the saved file.
      std::replace_if(
          text.begin() + from, text.end(), [](char c) { return c == '\t' || c == '\r' || c == '\n'; }, ' ');
    }
    text += "\r\n";
  }
  return saveWhole(name, text);
}

bool KTabFileCtrl::CreatFile(const char* name) {
  KFile file;
  return name && *name && file.Create(name);
}

void KTabFileCtrl::Clear() { m_rows.clear(); }

bool KTabFileCtrl::GetValue(int rowIndex, int columnIndex, const char** out) const {
  if (rowIndex < 0 || rowIndex >= GetHeight()) return false;
  const TTabLineNode& row = m_rows[rowIndex];
  if (columnIndex < 0 || columnIndex >= static_cast<int>(row.size())) return false;
  *out = row[columnIndex].c_str();
  return true;
}

const char* KTabFileCtrl::cell(int row, int column) const {
  const char* text = nullptr;
  return row > 0 && column > 0 && GetValue(row - 1, column - 1, &text) ? text : nullptr;
}

const char* KTabFileCtrl::GetRowName(int row) const { return cell(row, 1); }
const char* KTabFileCtrl::GetColName(int column) const { return cell(1, column); }

int KTabFileCtrl::FindRow(const char* text) {
  for (int row = 1; const char* name = text ? GetRowName(row) : nullptr; ++row)
    if (std::strcmp(name, text) == 0) return row;
  return -1;
}

int KTabFileCtrl::FindColumn(const char* text) {
  for (int column = 1; const char* name = text ? GetColName(column) : nullptr; ++column)
    if (std::strcmp(name, text) == 0) return column;
  return -1;
}

int KTabFileCtrl::columnOf(const char* column, int byName) {
  return byName ? FindColumn(column) : Str2Col(column) + 1;
}

bool KTabFileCtrl::GetString(int row, int column, const char* absent, char* out, uint32_t size) {
  const char* const text = cell(row, column);
  TextBuffer(out, size).set(text ? text : absent ? absent : "");
  return text != nullptr;
}

bool KTabFileCtrl::GetString(int row, const char* column, const char* absent, char* out, uint32_t size,
                             int byName) {
  return GetString(row, columnOf(column, byName), absent, out, size);
}

bool KTabFileCtrl::GetString(const char* row, const char* column, const char* absent, char* out,
                             uint32_t size) {
  return GetString(FindRow(row), FindColumn(column), absent, out, size);
}

bool KTabFileCtrl::GetInteger(int row, int column, int absent, int* out) {
  const char* const text = cell(row, column);
  *out = text ? std::atoi(text) : absent;
  return text != nullptr;
}

bool KTabFileCtrl::GetInteger(int row, const char* column, int absent, int* out, int byName) {
  return GetInteger(row, columnOf(column, byName), absent, out);
}

bool KTabFileCtrl::GetInteger(const char* row, const char* column, int absent, int* out) {
  return GetInteger(FindRow(row), FindColumn(column), absent, out);
}

bool KTabFileCtrl::GetFloat(int row, int column, float absent, float* out) {
  const char* const text = cell(row, column);
  *out = text ? static_cast<float>(std::atof(text)) : absent;
  return text != nullptr;
}

bool KTabFileCtrl::GetFloat(int row, const char* column, float absent, float* out, int byName) {
  return GetFloat(row, columnOf(column, byName), absent, out);
}

bool KTabFileCtrl::GetFloat(const char* row, const char* column, float absent, float* out) {
  return GetFloat(FindRow(row), FindColumn(column), absent, out);
}

bool KTabFileCtrl::SetValue(int rowIndex, int columnIndex, const char* text, int length, bool grow) {
  if (rowIndex < 0 || columnIndex < 0 || !text || length < 0) return false;
  const char* present;
  if (!GetValue(rowIndex, columnIndex, &present)) {
    if (!grow) return false;
    if (rowIndex >= GetHeight()) m_rows.resize(size_t{1} + rowIndex);
    m_rows[rowIndex].resize(size_t{1} + columnIndex);
  }
  m_rows[rowIndex][columnIndex].assign(text, strnlen(text, static_cast<size_t>(length)));
  return true;
}

bool KTabFileCtrl::WriteString(int row, int column, const char* text, int length) {
  if (!text) return false;
  return SetValue(row - 1, column - 1, text, length ? length : static_cast<int>(std::strlen(text)), true);
}

bool KTabFileCtrl::WriteInteger(int row, int column, int value) {
  return WriteString(row, column, std::to_string(value).c_str());
}

bool KTabFileCtrl::WriteFloat(int row, int column, float value) {
  return WriteString(row, column, std::to_string(value).c_str());
}

bool KTabFileCtrl::Remove(int row) {
  row = std::max(row, 1);
  if (row > GetHeight()) return false;
  m_rows.erase(m_rows.begin() + (row - 1));
  return true;
}

bool KTabFileCtrl::insert(int row, int behind) {
  row = std::max(row, 1);
  if (row > GetHeight()) return false;
  m_rows.emplace(m_rows.begin() + (row - 1 + behind));
  return true;
}

bool KTabFileCtrl::InsertAfter(int row) { return insert(row, 1); }
bool KTabFileCtrl::InsertBefore(int row) { return insert(row, 0); }

int KTabFileCtrl::InsertNewCol(const char* text) {
  if (!text || !*text) return -1;
  if (const int present = FindColumn(text); present > 0) return present;
  const int column = GetWidth() + 1;
  WriteString(1, column, text);
  return column;
}
