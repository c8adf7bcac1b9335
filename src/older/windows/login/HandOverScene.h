#pragma once
#include "older/windows/login/LoginScene.h"
#include "older/windows/login/OlderLogin.h"

// A scene from which the player enters the game: it waits for the account server's notice, logs in at the
// game server and feeds the world with what that one sends.
class HandOverScene : public LoginScene {
 public:
  void update(float) override;
  virtual void AcceptNetMsg(const Message&);  // from the account server
  void ProcessToLoginGameServResponse(const Message&);

  // Nothing calls this.
  static int GetRoleCount(int& last);  // `last`: the place of the character that was played last

 protected:
  enum State { Choosing = 4, Creating = 5, Entering = 8, Entered = 9 };

  virtual void onBack(const char* key) { toStart(key); }  // after a failure, with its text's key
  virtual void onSuccess();                               // into the world of this edition
  virtual const char* refusalOf(const GameServerNotice&) const;
  void waitFor(State);

  int m_state = Choosing;
  bool m_isNewRole = false;  // the character has just been made

 private:
  void take(std::optional<olderLogin::HandOver::Result>, const GameServerNotice* = nullptr);

  olderLogin::HandOver m_handOver;
  float m_waited = 0;
};

// The pictures of characters to choose from: 0 chosen, 1 while it is being chosen, 2 not chosen. "" for an
// unknown series.
std::string GetRoleImageName(bool isWoman, int series, int picture);
float spaceBelow(bool isWoman, int series);  // how much lower that picture has to stand
std::string seriesText(int series);
std::string sexText(bool isWoman);
