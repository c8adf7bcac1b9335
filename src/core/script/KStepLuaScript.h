#pragma once
// A script whose main function runs a few lines at a time, so that a story script can wait, jump and handle
// messages between lines. Each line is a complete statement; only if-blocks may span several lines. The main
// function must end with the line "end;--main".
#include <string>
#include <vector>

#include "core/script/KLuaScript.h"

class KStepLuaScript : public KLuaScript {
 public:
  enum Status {
    Ended,
    Running,
    Repeating,  // reruns the current line at every step, until it sets another status
    Pausing,    // after the current line
    Waiting,    // for a message
  };

  KStepLuaScript() = default;
  explicit KStepLuaScript(int) {}

  using KLuaScript::Load;
  bool Load(const char* fileName) override;  // the owner must then set the status to running
  bool Active();                             // runs one step; true when the script has finished

  // Messages are queued. The next step calls the function "On" + name with the sender and the data.
  bool AddMessage(lua_State* sender, const char* name, const char* data);
  bool SendMessage(KStepLuaScript* target, const char* name, const char* data);

  Status status() const { return m_status; }
  void SetStatus(Status status) { m_status = status; }
  void WaitForEvent(const char* message);
  void GotoLabel(const char* name);  // jumps to the line after Label("name")
  void PosUp();                      // back to the start of the line that was run last

  // Extracts the text to run; false without a complete main.
  bool GetExeBuffer(const char* text, size_t length);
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
  size_t m_position = 0, m_lineStart = 0;  // offsets of the next line and of the previous one
  size_t m_mainStart = 0, m_mainEnd = 0;
  Status m_status = Ended;
  std::vector<Message> m_messages;
  std::string m_awaited;
};

int ScriptNumber(const lua_State*);  // the id by which scripts address each other; 0: none
