/*
 * Exercises two readers of tab-separated tables: one that only reads, and one that can also be
 * edited and written back. The tests put text into a temporary storage folder, load it from there,
 * and compare cells, return values and output arguments. Rows and columns mostly count from 1, the
 * header line being row 1, and a column can also be given by its title or by letters as in a
 * spreadsheet. The two readers differ on empty cells: the first replaces them by the default, the
 * second counts them as present.
 */
#include "core/settings/KTabFile.h"

#include <gtest/gtest.h>

#include "core/StorageFolder.h"
#include "core/settings/KTabFileCtrl.h"

namespace {

// The default "-" makes a cell the table treats as missing differ from one that is returned empty.
std::string cell(KITabFile& table, int row, int column) {
  char text[32];
  table.GetString(row, column, "-", text, sizeof text);
  return text;
}

TEST(KTabFile, CellsByNumberNameAndLetters) {
  const StorageFolder storage;
  // Rows of uneven width on purpose: row 3 has one cell, row 4 is blank and row 5 has a fourth
  // cell beyond the header's three.
  storage.write("settings/items.txt",
                "NameEx\tName\tId\r\nSword\tKiếm\t7\r\nShield\r\n\nlast\t\t1|2|3\textra");
  KTabFile table;
  ASSERT_TRUE(table.Load("\\settings\\items.txt"));
  EXPECT_EQ(table.GetWidth(), 3);
  EXPECT_EQ(table.GetHeight(), 5);
  EXPECT_EQ(cell(table, 2, 2), "Kiếm");
  // In order: a cell after the end of a short row, a blank line, an empty cell, a cell beyond the
  // header's width, a row after the last, and the indexes 0, which lie outside because counting
  // starts at 1.
  for (const auto& [row, column] : {std::pair{3, 2}, {4, 1}, {5, 2}, {5, 4}, {6, 1}, {0, 1}, {2, 0}})
    EXPECT_EQ(cell(table, row, column), "-") << row << column;

  // Room for three characters and the terminator, so "Sword" is cut to "Swo".
  char text[4];
  // NameEx comes first and matches the prefix.
  EXPECT_TRUE(table.GetString(2, "Name", "", text, sizeof text));
  EXPECT_STREQ(text, "Swo");
  // The row is found by a prefix too: "Sw" matches "Sword" in the first column.
  EXPECT_TRUE(table.GetString("Sw", 3, "", text, sizeof text));
  EXPECT_STREQ(text, "7");
  int number, numbers[3] = {};
  EXPECT_TRUE(table.GetInteger(2, "Id", 5, &number));
  EXPECT_EQ(number, 7);
  // The final 0 makes "c" count as letters instead of a title: the third column, which is "Id".
  EXPECT_TRUE(table.GetInteger(2, "c", 5, &number, 0));
  EXPECT_EQ(number, 7);
  EXPECT_FALSE(table.GetInteger(3, "Id", 5, &number));
  EXPECT_EQ(number, 5);
  // The same missing cell as above, but asked for by numbers this returns true, still storing the
  // default. Callers can't rely on one meaning of the result.
  EXPECT_TRUE(table.GetInteger(3, 3, 6, &number));
  EXPECT_EQ(number, 6);
  EXPECT_FALSE(table.GetInteger("None", "Id", 5, &number));
  // The unknown middle column yields the default without failing the whole call.
  EXPECT_TRUE(table.GetInteger3(2, "Id", "None", "Id", -1, numbers));
  EXPECT_EQ(numbers[1], -1);
  table.GetInt3s(5, "Id", numbers);
  EXPECT_EQ(numbers[2], 3);
  // GetValue counts from 0: row 1, column 0 is "Sword", and row 2, column 1 is the missing cell
  // after "Shield". On failure it empties the buffer.
  EXPECT_TRUE(table.GetValue(1, 0, text, sizeof text));
  EXPECT_FALSE(table.GetValue(2, 1, text, sizeof text));
  EXPECT_STREQ(text, "");
  EXPECT_FALSE(table.Save("x"));
  EXPECT_FALSE(table.Load("missing"));
  // A failed load drops the table that was loaded before.
  EXPECT_EQ(table.GetHeight(), 0);
}

TEST(KTabFile, Numbers) {
  KTabFile table;
  ASSERT_TRUE(table.LoadText("a\tb\tc\n4278190080\t-1.5\t2.5"));
  uint32_t color;
  float real;
  double exact;
  // 4278190080 is above the largest int32_t, so it survives only when it is read as unsigned.
  EXPECT_TRUE(table.GetDword(2, "a", 0, &color));
  EXPECT_EQ(color, 4'278'190'080u);
  // A negative fraction isn't an error for an unsigned read: it returns true and stores 0.
  EXPECT_TRUE(table.GetDword(2, "b", 0, &color));
  EXPECT_EQ(color, 0u);
  EXPECT_TRUE(table.GetFloat(2, "b", 0, &real));
  EXPECT_EQ(real, -1.5f);
  EXPECT_FALSE(table.GetFloat(3, 1, 0.5f, &real));
  EXPECT_EQ(real, 0.5f);
  EXPECT_TRUE(table.GetDouble(2, "c", 0, &exact));
  EXPECT_EQ(exact, 2.5);
}

TEST(KTabFile, LettersOfColumns) {
  // Letters are digits of base 26 without a zero: "AZ" is 1 * 26 + 26 = 52 and "ba" is 2 * 26 + 1
  // = 53.
  const struct Case {
    const char* letters;
    int column;
  } cases[] = {{"A", 1}, {"z", 26}, {"AA", 27}, {"AZ", 52}, {"ba", 53}};
  for (const auto& c : cases) {
    EXPECT_EQ(KTabFile::Str2Col(c.letters), c.column);
    // The editable table's version counts from 0, as Col2Str does, so its results are one less.
    EXPECT_EQ(KTabFileCtrl::Str2Col(c.letters), c.column - 1);
    char letters[3];
    KTabFile::Col2Str(c.column - 1, letters);
    EXPECT_STRCASEEQ(letters, c.letters);
  }
  // Everything but one or two letters gives 0, which is no valid column when counting from 1.
  for (const char* none : {"", "AAA", "1", "A1"}) EXPECT_EQ(KTabFile::Str2Col(none), 0);
}

TEST(KTabFileCtrl, ChangesAreSaved) {
  const StorageFolder storage;
  storage.write("path.txt", "NameEx\tName\r\nx\t1\r\n");
  KTabFileCtrl table;
  ASSERT_TRUE(table.Load("path.txt"));
  EXPECT_EQ(table.GetHeight(), 2);
  EXPECT_EQ(table.FindColumn("Name"), 2);
  EXPECT_EQ(table.FindRow("x"), 2);
  EXPECT_EQ(table.FindRow("none"), -1);
  // Row 3 doesn't exist yet and is added. The tab and the line feed would split the cell in the
  // saved file, so they turn into spaces.
  table.WriteString(3, 2, "x\ty\n");
  table.WriteInteger(2, 2, -5);
  table.WriteFloat(2, 3, 0.5f);
  // An existing title isn't inserted twice; its column is returned. "New" becomes column 3, above
  // the value already written there.
  EXPECT_EQ(table.InsertNewCol("Name"), 2);
  EXPECT_EQ(table.InsertNewCol("New"), 3);
  EXPECT_EQ(table.InsertNewCol(""), -1);
  // Rows count from 1 here, so both calls add an empty row at the top. Removing one of them leaves
  // a single empty row above the header.
  EXPECT_TRUE(table.InsertBefore(1));
  EXPECT_TRUE(table.InsertAfter(0));
  EXPECT_TRUE(table.Remove(1));
  EXPECT_FALSE(table.Remove(9));
  EXPECT_FALSE(table.SetValue(0, 0, "x", 1, false));
  // The last argument limits the length: only "fi" of "first" is stored.
  EXPECT_TRUE(table.WriteString(1, 1, "first", 2));
  ASSERT_TRUE(table.Save("path.txt"));
  EXPECT_EQ(storage.read("path.txt"), "fi\r\nNameEx\tName\tNew\r\nx\t-5\t0.500000\r\n\tx y \r\n");
}

TEST(KTabFileCtrl, ReadsEveryLineEndAndAppends) {
  const StorageFolder storage;
  // Line ends are LF, LF and a lone CR, which makes four rows: "a b", a blank one, "c" with an
  // empty second cell, and "d".
  storage.write("a.txt", "a\tb\n\nc\t\rd");
  KTabFileCtrl table;
  ASSERT_TRUE(table.Load("a.txt"));
  EXPECT_EQ(table.GetHeight(), 4);
  // A blank line still has one empty cell, but no second one.
  EXPECT_EQ(cell(table, 2, 1), "");
  EXPECT_EQ(cell(table, 2, 2), "-");
  EXPECT_EQ(cell(table, 3, 2), "");
  // Unlike Load, this keeps the rows already there and adds the file's four after them.
  EXPECT_TRUE(table.openfile("a.txt"));
  EXPECT_EQ(table.GetHeight(), 8);
  int number;
  EXPECT_TRUE(table.GetInteger(3, "B", 5, &number, 0));  // an empty cell counts as present
  EXPECT_EQ(number, 0);

  KTabFileCtrl fresh;
  // Loading a missing file succeeds and creates it, but not its folder, hence the failure at the
  // end of this test.
  EXPECT_TRUE(fresh.Load("new.txt"));
  EXPECT_TRUE(std::filesystem::exists(storage.path() + "new.txt"));
  EXPECT_FALSE(fresh.InsertAfter(1));
  EXPECT_FALSE(fresh.Load("no folder\\new.txt"));
}

}  // namespace
