#pragma once
// The tables below "\settings\npcres\" that describe what characters look like.
#include <array>
#include <string>
#include <vector>

#include "core/text/SharedText.h"

class KIniFile;

inline constexpr int kNpcParts = 24, kNpcLayers = 2, kMaxNpcActions = 128;

struct SpriteInfo {  // a sprite file and what the tables say about it
  SharedText file;
  int frames = 0, dirs = 0, interval = 0;
};

class CActionName {  // the names of actions; their order gives the numbers
 public:
  int Init(const char* file);
  int GetActionNo(const std::string& name) const;     // -1: no such action
  const std::string* GetActionName(int index) const;  // null: none
  int GetActionCount() const { return static_cast<int>(m_Names.size()); }

 private:
  std::vector<std::string> m_Names;
};

class CRESINFO {  // the sprites of one part, by action (column) and style (row)
 public:
  int AutoNew(int columns, int rows);
  SpriteInfo* find(int column, int row);  // null: outside of the table
  const SpriteInfo* find(int column, int row) const;

  // Nothing calls these.
  void AutoDelete();
  int GetName(int column, int row, const char* missing, std::string& out) const;
  int GetInterval(int column, int row, int missing) const;
  int GetTotalFrames(int column, int row, int missing) const;
  int GetTotalDirs(int column, int row, int missing) const;

 private:
  int m_Columns = 0, m_Rows = 0;
  std::vector<SpriteInfo> m_Cells;
};

class CEquipStyleTable {  // the body's action, by what the character does (column) and its weapon (row)
 public:
  int AutoNew(int columns, int rows);
  void AutoDelete();
  void SetValue(int column, int row, int value);
  int GetValue(int column, int row) const;  // -1: none

 private:
  int m_Columns = 0, m_Rows = 0;
  std::vector<int> m_Values;
};

class CSortTable {  // the order in which the parts are drawn
 public:
  int GetcTable(const char* file, const CActionName&, int partCount);
  int GetkTable(const KIniFile&, const CActionName&, int partCount);
  int GetSort(int action, int direction, int frame, int* out, int outCount) const;  // 0: no order
  void Release();
  int SortStrToNum(const char* text, int* out, int outCount) const;

 private:
  struct Action {
    int firstLine = 0, lineCount = 0;
    bool frameKeyed = true;
  };
  void parse(const std::string& text, int line);
  int& at(int line, int place) { return m_Lines[line * (m_PartsPerLine + 1) + place]; }
  const int* lineAt(int line) const { return &m_Lines[line * (m_PartsPerLine + 1)]; }

  std::array<Action, kMaxNpcActions> m_Actions{};
  std::vector<int> m_Lines;  // a frame number, then the parts
  int m_LineCount = 0, m_PartsPerLine = 1;
  std::string m_FileName;
};

class CShadowFileName {  // the shadow of each action
 public:
  struct Record : SpriteInfo {
    int centerX = 0, centerY = 0;
  };
  void Init(int count) { m_Records.assign(count > 0 ? static_cast<size_t>(count) : 0, {}); }
  Record* find(int action);  // null: none
  const Record* GetFile(int action) const;

 private:
  std::vector<Record> m_Records;
};

class CStateMagicTable {  // the graphics of states and titles, 1 to 500
 public:
  struct Graphics : SpriteInfo {
    int position = 0;  // 0: head, 1: body, 2: foot
    bool loop = false;
    int behindFrom = 0, behindTo = 0;  // the frames that are drawn behind the body
  };
  int Init();
  const Graphics& GetInfo(int graphics) const;  // an empty one without such a number

 private:
  std::vector<Graphics> m_Graphics;
};
