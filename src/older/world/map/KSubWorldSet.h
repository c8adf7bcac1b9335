#pragma once
// The world's clock, and what closes the world. The client has one map at a time.
#include <cstdint>
#include <string>

// `Close` is where the character's stay in the world ends. What belongs to the character is reset there, best
// by being a member of `Player[1]`.
class KSubWorldSet {
 public:
  void MainLoop();  // one tick, 18 a second
  void Close();
  uint32_t GetGameTime() const { return m_nLoopRate; }

  // Maps have an index in scripts: 0 is the open one, -1 any other.
  int SearchWorld(int mapId) const;

  int m_nPing = 0;            // half the time of the last ping's round trip, ms
  uint32_t m_dwPingTime = 0;  // when that ping was sent

  // Nothing calls these.
  int SearchWorldRows(int index) const;  // the map's id
  static int64_t getCilentRunTime();     // ms
  // These call a function of a script and return its result, 0 if there is no such script.
  int SubExecuteScriptA(const char* file, const char* function, int number, const char* text);
  int SubExecuteScriptB(const char* file, const char* function, int number, const char* text);
  int SubExecuteScript(uint32_t script, const char* function, const char* first, const char* second, int a,
                       int b, int c);
  int SubExecuteScript(const char* file, const char* function, const char* first, const char* second, int a,
                       int b, int c);

 private:
  uint32_t m_nLoopRate = 0;  // ticks since the start
};

// A text of "\settings\StringResource.txt"; "" for an unknown number.
std::string g_GetStringRes(int id);
