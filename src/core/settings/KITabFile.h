#pragma once
// Tables of text: cells between tabs, the names of the columns in the first row. Rows and columns count from
// 1; the row of names is row 1.
#include <cstdint>

class KITabFile {
 public:
  virtual ~KITabFile() = default;
  virtual bool Load(const char* name, int lookupKind = 0) = 0;
  virtual bool Save(const char* name) = 0;
  virtual bool CreatFile(const char* name) = 0;  // an empty one
  virtual int FindRow(const char* text) = 0;     // by its first cell; -1: none
  virtual int FindColumn(const char* text) = 0;  // by its name; -1: none
  virtual int GetWidth() const = 0;
  virtual int GetHeight() const = 0;

  // A column may be given by name or, with byName 0, by one or two letters as in a spreadsheet. True when
  // there is such a cell; else `out` gets the default.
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

// The column of one or two letters, from 1 on: A is 1, AA 27. 0: these are none.
int columnOfLetters(const char* letters);
