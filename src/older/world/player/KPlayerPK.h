#pragma once
#include <cstdint>
#include <string>

// The player's fights with other players. The server decides; the requests change nothing here.
class KPlayerPK {
 public:
  enum Enmity { kNoEnmity = 0, kCountDown = 1, kFighting = 2 };

  void Init();                            // keeps the normal state and the PK value
  void Active() { EnmityPKCountDown(); }  // one tick
  void EnmityPKCountDown();

  void SetNormalPKState(int state, int showMessage);
  int GetNormalPKState() const { return m_nNormalPKState; }  // a PkMode
  static void ApplySetNormalPKState(uint8_t state);

  void ApplyEnmityPK(int npcId) const;
  void SetEnmityPKState(int state, int target, const char* name);
  void SetExercisePKState(int on, int target, const char* name);

  bool isOpponent(uint32_t npcId) const;  // of the duel or the hunt that has begun

  void SetPKValue(int value);  // 0 to 10
  int GetPKValue() const { return m_nPKValue; }

  int m_nEnmityState = kNoEnmity, m_nEnmityTarget = 0, m_nEnmityCountDown = 0;  // ticks
  std::string m_szEnmityName;
  int m_nExerciseState = 0, m_nExerciseTarget = 0;
  std::string m_szExerciseName;

  // Nothing calls this.
  void ApplyEnmityPK(const char* name) const;

 private:
  int m_nNormalPKState = 0;
  int m_nPKValue = 0;
};
