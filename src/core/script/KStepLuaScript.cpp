// Only story scripts use this, and nothing runs those.
#include "core/script/KStepLuaScript.h"

#include <cstdint>

#include "core/files/DataFile.h"
#include "core/script/KLubCmpl_Blocker.h"

int ScriptNumber(const lua_State* state) {
  // Drops the low four bits and keeps 31, so the result is never negative: 0x12345670 becomes
  // 0x1234567. A null state gives 0.
  return static_cast<int>(reinterpret_cast<uintptr_t>(state) >> 4 & 0x7FFFFFFF);
}

bool KStepLuaScript::Load(const char* fileName) {
  if (!fileName) return false;
  SetScriptName(fileName);
  KLubCmpl_Blocker source;
  KLineNode* const main = source.Load(fileName, 0);
  if (!main) return false;
  // This must precede ScanIf, which appends the moved bodies behind it. Otherwise main would run
  // on into the first body after its last line.
  source.AppendToMain("Exit();\n");
  source.ScanIf(main);
  std::string text;
  source.GetBuffer(&text);
  // GetExeBuffer keeps a copy for stepping, while Lua receives the same text as a whole.
  return GetExeBuffer(text.data(), text.size()) && LoadBuffer(text.data(), text.size()) && ExecuteCode();
}

bool KStepLuaScript::GetExeBuffer(const char* text, size_t length) {
  m_text.assign(text, length);
  m_position = m_lineStart = m_mainStart = m_mainEnd = 0;
  std::string line;
  bool inMain = false, isWhole = false;
  while (!isWhole && GetNextLine(&line)) {
    if (!inMain) {
      inMain = line.find("function main()") != line.npos;
      // Updated up to and including the header line, so it ends as the offset of the first line
      // inside main.
      m_mainStart = m_position;
    } else if (line.find("end;--main") != line.npos) {
      m_mainEnd = m_lineStart;
      isWhole = true;
    }
  }
  m_position = isWhole ? m_mainStart : 0;
  return isWhole;
}

bool KStepLuaScript::GetExeBufferFromFile(const char* fileName) {
  auto text = readDataFile(fileName, 0);
  if (!text) return false;
  *text += "\r\n";
  return GetExeBuffer(text->data(), text->size());
}

// Skips empty lines and drops the line feed. For "\n\nA();\nB();" from 0, the line starts at 2 and
// the next position is 7.
bool KStepLuaScript::GetNextLine(std::string* line) {
  const size_t start = m_text.find_first_not_of("\r\n", m_position);
  if (start == m_text.npos) return false;
  const size_t end = m_text.find('\n', start);
  m_lineStart = start;
  if (end == m_text.npos) {
    *line = m_text.substr(start) + "\r\n";
    m_position = m_text.size();
  } else {
    *line = m_text.substr(start, end - start);
    m_position = end + 1;
  }
  return true;
}

// Returns false on a Lua error. Active ignores that and goes on with the next line.
bool KStepLuaScript::ExeLine(const char* line) { return state() && lua_dostring(state(), line) == 0; }

void KStepLuaScript::PosUp() { m_position = m_lineStart; }

void KStepLuaScript::GotoLabel(const char* name) {
  if (!name) return;
  // The closing quote keeps "AutoLabel1" from matching "AutoLabel12". The first match wins; an
  // unknown label leaves the position alone.
  const size_t found = m_text.find("Label(\"" + std::string(name) + "\")");
  if (found == m_text.npos) return;
  const size_t end = m_text.find('\n', found);
  m_position = end == m_text.npos ? m_text.size() : end + 1;
}

void KStepLuaScript::WaitForEvent(const char* message) {
  // An empty name is never matched, because AddMessage refuses such messages; the script then
  // waits until its status is set in another way.
  m_awaited = message ? message : "";
  m_status = Waiting;
}

// The texts are copied: the sender may be gone before they arrive.
bool KStepLuaScript::AddMessage(lua_State* sender, const char* name, const char* data) {
  if (!name || !*name) return false;
  m_messages.push_back({name, data ? data : "", ScriptNumber(sender)});
  return true;
}

bool KStepLuaScript::SendMessage(KStepLuaScript* target, const char* name, const char* data) {
  return target && target->AddMessage(state(), name, data);
}

void KStepLuaScript::deliverMessages() {
  // Takes the queue away first, since a handler may send this script another message. That one
  // waits for the next step.
  const std::vector<Message> arrived = std::move(m_messages);
  m_messages.clear();
  for (const Message& m : arrived) {
    CallFunction(("On" + m.name).c_str(), 0, "ds", m.sender, m.data.c_str());
    SafeCallEnd(0);
    // Checked after the handler has run, so the handler's effects are in place before main
    // continues.
    if (m_status == Waiting && m.name == m_awaited) m_status = Running;
  }
}

// Runs lines until one of them pauses, repeats, waits or ends the script. Messages are delivered
// first, so the awaited one lets main continue in the same step.
bool KStepLuaScript::Active() {
  constexpr int kMostLines = 10'000;  // jumps may make an endless loop
  deliverMessages();
  if (m_status == Ended) return true;
  std::string line;
  for (int lines = 0; lines < kMostLines; ++lines) {
    // A jump to a label outside main ends the script too.
    if (m_position < m_mainStart || m_position >= m_mainEnd) {
      m_status = Ended;
      return true;
    }
    if (m_status == Waiting) return false;
    if (!GetNextLine(&line) || m_lineStart >= m_mainEnd) {  // only empty lines were left
      // GetNextLine may have skipped past the end of main; this puts the position where the next
      // round ends the script.
      m_position = m_mainEnd;
      continue;
    }
    const size_t start = m_lineStart;
    ExeLine(line.c_str());
    SafeCallEnd(0);
    switch (m_status) {
      case Ended: return true;
      // Reset here, so that the next step continues with the following line.
      case Pausing: m_status = Running; return false;
      case Repeating: m_position = start; return false;
      default: break;
    }
  }
  m_status = Ended;
  return true;
}
