#pragma once
// Tab-separated text tables. Rows and columns are numbered from 1; row 1 holds the column names.
#include <cstdint>

class KITabFile {
 public:
  virtual ~KITabFile() = default;
  virtual bool Load(const char* name, int lookupKind = 0) = 0;
  virtual bool Save(const char* name) = 0;
  virtual bool CreatFile(const char* name) = 0;  // creates an empty table
  virtual int FindRow(const char* text) = 0;     // by its first cell; -1: none
  virtual int FindColumn(const char* text) = 0;  // by its name; -1: none
  virtual int GetWidth() const = 0;
  virtual int GetHeight() const = 0;

  // `column` is a name or, if byName is 0, one or two letters as in a spreadsheet. Returns true if the cell
  // exists; otherwise `out` gets the default.
  virtual bool GetString(int row, const char* column, const char* absent, char* out, uint32_t size,
                         int byName = 1) = 0;
  virtual bool GetString(int row, int column, const char* absent, char* out, uint32_t size) = 0;
  virtual bool GetString(const char* row, const char* column, const char* absent, char* out,
                         uint32_t size) = 0;
  virtual bool GetInteger(int row, const char* column, int absent, int* out, int byName = 1) = 0;
  virtual bool GetInteger(int row, int column, int absent, int* out) = 0;
  virtual bool GetInteger(const char* row, const char* column, int absent, int* out) = 0;
  virtual bool GetFloat(int row, const char* column, float absent, float* out, int byName = 1) = 0;
  virtual bool GetFloat(int row, int column, float absent, float* out) = 0;
  virtual bool GetFloat(const char* row, const char* column, float absent, float* out) = 0;
  virtual void Clear() = 0;
};

// The number in a cell. `column`: its name, or its number from 1.
template <class Column>
int numberIn(KITabFile& table, int row, Column column, int absent = 0) {
  int value = absent;
  table.GetInteger(row, column, absent, &value);
  return value;
}

// Converts one or two column letters to a number: A is 1, AA is 27. Returns 0 if they are invalid.
int columnOfLetters(const char* letters);
