#pragma once
// A script whose main function is run line by line, a few at a time, so that a story can wait, jump and
// answer messages between two lines. Each line is a statement of its own; only if-blocks may go over several
// lines. The file ends main with the line "end;--main".
#include <string>
#include <vector>

#include "core/script/KLuaScript.h"

class KStepLuaScript : public KLuaScript {
 public:
  enum Status {
    Ended,
    Running,
    Repeating,  // the current line at every step, until it sets another status
    Pausing,    // after the current line
    Waiting,    // for a message
  };

  KStepLuaScript() = default;
  explicit KStepLuaScript(int) {}

  using KLuaScript::Load;
  bool Load(const char* fileName) override;  // its owner then sets it running
  bool Active();                             // one step; true when there is nothing more to run

  // Messages wait for the next step, which calls the function "On" + name with sender and data.
  bool AddMessage(lua_State* sender, const char* name, const char* data);
  bool SendMessage(KStepLuaScript* target, const char* name, const char* data);

  Status status() const { return m_status; }
  void SetStatus(Status status) { m_status = status; }
  void WaitForEvent(const char* message);
  void GotoLabel(const char* name);  // the line after Label("name")
  void PosUp();                      // back to the start of the line that was run last

  bool GetExeBuffer(const char* text, size_t length);  // the text to run; false without a whole main
  bool GetExeBufferFromFile(const char* fileName);
  bool GetNextLine(std::string* line);
  bool ExeLine(const char* line);
  bool CheckLine(const char*) { return true; }

 private:
  struct Message {
    std::string name, data;
    int sender;
  };

  void deliverMessages();

  std::string m_text;
  size_t m_position = 0, m_lineStart = 0;  // of the next line, and of the last one
  size_t m_mainStart = 0, m_mainEnd = 0;
  Status m_status = Ended;
  std::vector<Message> m_messages;
  std::string m_awaited;
};

int ScriptNumber(const lua_State*);  // under which scripts know each other; 0: none
