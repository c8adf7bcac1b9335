#pragma once
// A script state of the older runtime, with the C functions that its owner registers. Call InitForData first
// for scripts in the data files, which come with updates, or InitRestricted for texts that a server sends.
#include <cstdarg>
#include <cstddef>

#include "core/text/TextBuffer.h"
#include "lua4/lua.h"

struct TLua_Funcs {
  const char* name;  // its global name in scripts
  lua_CFunction function;
};

class KScript {
 public:
  virtual ~KScript() = default;
  virtual bool Init() { return true; }
  virtual void Exit() {}
  virtual bool Load(const char* /*fileName*/) { return true; }
  virtual bool Compile(const char* /*text*/) { return true; }
  virtual bool Execute() { return true; }
  virtual bool CallFunction(const char* /*name*/, int /*results*/, const char* /*format*/, ...) {
    return true;
  }
  virtual bool RegisterFunction(const char* /*name*/, lua_CFunction) { return true; }
};

class KLuaScript : public KScript {
 public:
  explicit KLuaScript(int stackSize = 128);  // opens a state without any library
  ~KLuaScript() override;
  KLuaScript(const KLuaScript&) = delete;
  KLuaScript& operator=(const KLuaScript&) = delete;

  bool Init() override;   // opens all libraries, also those for files and commands
  bool InitRestricted();  // a new sandboxed state: no files, no commands, limited run time
  bool InitForData();     // the same, but scripts may be precompiled
  bool SetInIt(int stackSize, const TLua_Funcs* table, int count);
  void Exit() override;  // closes the state
  bool Compile(const char*) override { return true; }

  bool RegisterFunctions(const TLua_Funcs* table, int count);
  bool RegisterFunction(const char* name, lua_CFunction) override;
  void RegisterStandardFunctions();

  // Runs the file's top level, which defines its functions. For `kind`, see KPakFile::Open.
  using KScript::Load;
  virtual bool Load(const char* fileName, int kind);
  virtual void SetScriptName(const char* name);
  bool LoadBuffer(const void* bytes, size_t length);  // source or precompiled; leaves the chunk on the stack
  bool ExecuteCode();                                 // runs the chunk that LoadBuffer left
  bool Execute() override;                            // calls "main"

  // `format` has one letter per argument: d int, n double, s string, f C function, p pointer, v int (a stack
  // index), N nil (takes no argument). Other characters are skipped. On success the results are on the stack.
  bool CallFunction(const char* name, int results, const char* format, ...) override;
  bool CallFunctionS(const char* name, int results, const char* format, va_list arguments);
  // Reads the last values on the stack: d into an int*, n into a double*, s into a const char**.
  bool GetValuesFromStack(const char* format, ...);

  int SafeCallBegin() const;             // the height of the stack
  void SafeCallEnd(int top);             // 0 empties the stack; otherwise pops top - 1 values
  int CreateTable();                     // returns its stack index, or -1
  int ModifyTable(const char* name);     // the same for an existing global table
  void SetGlobalName(const char* name);  // stores the top value
  int GetStackSpace() const;

  bool Stop();  // keeps the state, but nothing runs until Resume
  bool Resume();
  bool isRunning() const { return m_running; }
  const char* scriptName() const { return m_scriptName; }
  lua_State* state() const { return m_LuaState; }

  void ScriptError(int /*code*/) {}
  void ScriptError(int /*code*/, int /*detail*/) {}

 private:
  void opened(lua_State*);
  bool openRestricted(const lua_Limits&);
  void pushGlobal(const char* name);

  bool m_running = false;
  bool m_restricted = false;  // if set, the other libraries are never opened
  char m_scriptName[256] = "";
  int m_userTag = 0;  // the tag of pointers pushed with the format letter p
  lua_State* m_LuaState = nullptr;
};

// These return false unless the value at `index`, counted from the bottom, is a table.
bool Lua_SetTable_IntFromName(lua_State*, int index, const char* name, int value);
bool Lua_SetTable_DoubleFromName(lua_State*, int index, const char* name, double value);
bool Lua_SetTable_StringFromName(lua_State*, int index, const char* name, const char* value);
bool Lua_SetTable_CFunFromName(lua_State*, int index, const char* name, lua_CFunction value);
bool Lua_SetTable_IntFromId(lua_State*, int index, int id, int value);
bool Lua_SetTable_DoubleFromId(lua_State*, int index, int id, double value);
bool Lua_SetTable_StringFromId(lua_State*, int index, int id, const char* value);
bool Lua_SetTable_CFunFromId(lua_State*, int index, int id, lua_CFunction value);

// Like KLuaScript::GetValuesFromStack, for n and s only. With too few values it starts at the first one.
bool Lua_GetValuesFromStack(lua_State*, const char* format, ...);
void luaL_openlibs(lua_State*);  // the five standard libraries
