// Both table readers: every cell that they report can be read.
#include "core/StorageFolder.h"
#include "core/settings/KTabFile.h"
#include "core/settings/KTabFileCtrl.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static const StorageFolder storage;
  storage.write("a.txt", std::string(reinterpret_cast<const char*>(data), size));
  KTabFile table;
  KTabFileCtrl editable;
  table.Load("a.txt");
  editable.Load("a.txt");
  char text[16];
  int numbers[15];
  // Runs one past the reported size, up to a cap: a table of height 3 is asked for rows 0 to 4.
  // Both readers get the same cells, and the 16 bytes of text force long cells to be cut.
  for (int row = 0; row <= std::min(table.GetHeight(), 50) + 1; ++row)
    for (int column = 0; column <= std::min(table.GetWidth(), 50) + 1; ++column) {
      table.GetString(row, column, "", text, sizeof text);
      table.GetInt15(row, column, numbers);
      editable.GetString(row, column, "", text, sizeof text);
    }
  return editable.Save("a.txt") ? 0 : 1;
}
