#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/settings/KITabFile.h"
#include "core/text/TextBuffer.h"

// A read-only table. An empty cell counts as missing; rows and columns are found by prefix.
class KTabFile : public KITabFile {
 public:
  bool Load(const char* name, int lookupKind = 0) override;  // false also for an empty file
  bool LoadText(std::string text);
  bool Save(const char*) override { return false; }
  bool CreatFile(const char* name) override;
  void Clear() override;
  int FindRow(const char* text) override;
  int FindColumn(const char* text) override;
  int GetWidth() const override { return m_width; }
  int GetHeight() const override { return m_height; }

  bool GetString(int row, const char* column, const char* absent, char* out, uint32_t size,
                 int byName = 1) override;
  bool GetString(const char* row, int column, const char* absent, char* out, uint32_t size);
  bool GetString(const char* row, const char* column, const char* absent, char* out, uint32_t size) override;
  bool GetString(int row, int column, const char* absent, char* out, uint32_t size) override;
  bool GetValue(int rowIndex, int columnIndex, char* out, uint32_t size) const;  // zero-based

  bool GetInteger(int row, const char* column, int absent, int* out, int byName = 1) override;
  bool GetInteger(const char* row, const char* column, int absent, int* out) override;
  bool GetInteger(int row, int column, int absent, int* out) override;  // always true
  bool GetInteger3(int row, const char* a, const char* b, const char* c, int absent, int* out,
                   int byName = 1);
  bool GetInteger6(int row, const char* a, const char* b, const char* c, const char* d, const char* e,
                   const char* f, int absent, int* out, int byName = 1);
  bool GetIntegerDW(int row, const char* column, uint32_t absent, uint32_t* out, int byName = 1);
  bool GetDword(int row, const char* column, uint32_t absent, uint32_t* out, int byName = 1);
  bool GetFloat(int row, const char* column, float absent, float* out, int byName = 1) override;
  bool GetFloat(const char* row, const char* column, float absent, float* out) override;
  bool GetFloat(int row, int column, float absent, float* out) override;
  bool GetDouble(int row, const char* column, double absent, double* out, int byName = 1);

  // These read cells such as "1|2|3". `out` is unchanged if the cell is missing.
  void GetInt2(int row, int column, int* out) const { getInts(row, column, out, 2); }
  void GetInt3(int row, int column, int* out) const { getInts(row, column, out, 3); }
  void GetInt15(int row, int column, int* out) const { getInts(row, column, out, 15); }
  void GetInt2s(int row, const char* column, int* out) { getInts(row, FindColumn(column), out, 2); }
  void GetInt3s(int row, const char* column, int* out) { getInts(row, FindColumn(column), out, 3); }
  void GetInt15s(int row, const char* column, int* out) { getInts(row, FindColumn(column), out, 15); }

  static int Str2Col(const char* letters) { return columnOfLetters(letters); }  // one-based
  static void Col2Str(int index, TextBuffer out);                               // zero-based

 private:
  struct Cell {
    uint32_t offset, length;
  };
  std::string_view cell(int row, int column) const;  // "": none
  int columnOf(const char* column, int byName);
  std::optional<double> number(int row, int column) const;
  void getInts(int row, int column, int* out, int most) const;

  std::string m_text;          // in any code page
  std::vector<Cell> m_cells;   // the cells present in the file, row by row
  std::vector<size_t> m_rows;  // index of each row's first cell, plus an end marker
  int m_width = 0, m_height = 0;
};
