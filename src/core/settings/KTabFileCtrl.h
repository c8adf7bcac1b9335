#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/settings/KITabFile.h"

using TTabColNode = std::string;
using TTabLineNode = std::vector<TTabColNode>;

// An editable table. Empty cells count as present; rows and columns are found by exact match.
class KTabFileCtrl : public KITabFile {
 public:
  bool Load(const char* name, int lookupKind = 0) override;  // appends; a missing file is created
  bool openfile(const char* name);                           // the same from a loose file
  bool LoadPack(const char*) { return true; }
  bool Save(const char* name) override;
  bool CreatFile(const char* name) override;
  void Clear() override;

  const char* GetRowName(int row) const;  // null: none
  const char* GetColName(int column) const;
  int FindRow(const char* text) override;
  int FindColumn(const char* text) override;
  int GetWidth() const override { return m_rows.empty() ? 0 : static_cast<int>(m_rows[0].size()); }
  int GetHeight() const override { return static_cast<int>(m_rows.size()); }

  bool GetString(int row, int column, const char* absent, char* out, uint32_t size) override;
  bool GetString(int row, const char* column, const char* absent, char* out, uint32_t size,
                 int byName = 1) override;
  bool GetString(const char* row, const char* column, const char* absent, char* out, uint32_t size) override;
  bool GetInteger(int row, int column, int absent, int* out) override;
  bool GetInteger(int row, const char* column, int absent, int* out, int byName = 1) override;
  bool GetInteger(const char* row, const char* column, int absent, int* out) override;
  bool GetFloat(int row, int column, float absent, float* out) override;
  bool GetFloat(int row, const char* column, float absent, float* out, int byName = 1) override;
  bool GetFloat(const char* row, const char* column, float absent, float* out) override;

  // Writing creates missing rows and cells.
  bool WriteString(int row, int column, const char* text, int length = 0);  // length 0: the whole text
  bool WriteInteger(int row, int column, int value);
  bool WriteFloat(int row, int column, float value);
  bool Remove(int row);  // here and below, a row number under 1 means the first row
  bool InsertAfter(int row);
  bool InsertBefore(int row);
  int InsertNewCol(const char* text);  // finds or creates the column; -1 without a name

  // These use zero-based indices.
  bool GetValue(int rowIndex, int columnIndex, const char** out) const;
  bool SetValue(int rowIndex, int columnIndex, const char* text, int length, bool grow);
  static int Str2Col(const char* letters) { return columnOfLetters(letters) - 1; }

 private:
  void append(std::string_view text);
  const char* cell(int row, int column) const;  // one-based; null if missing
  int columnOf(const char* column, int byName);
  bool insert(int row, int behind);

  std::vector<TTabLineNode> m_rows;
};
