#pragma once
#include "login/Account.h"
#include "net/Connecting.h"
#include "older/windows/login/LoginScene.h"

struct AccountReply;
class Message;

// Where the player types account and password. The account server is connected already; if that connection
// has been lost, the login opens a new one.
class Klogin : public LoginScene {
 public:
  static Scene* scene();
  // Logs the session's account in anew at the same server, which leads to its characters. If that is refused,
  // the player can type another account.
  static Scene* again();
  bool init();
  void update(float) override;

  virtual void mianLoginCallback();
  virtual void mianCancelCallback();
  void AcceptNetMsg(const Message&);
  void ProcessAccountLoginResponse(const AccountReply&);
  virtual void loadSuccess();  // the characters are known

 protected:
  struct Look {
    float fields;           // how far right of the box's middle they are
    float keys;             // how far from the middle
    int account, password;  // letters that fit
  };
  virtual const Look& look() const;

 private:
  enum Step { Idle = 0, Ready = 1, LoginSent = 2, WaitsForRoles = 3, HasRoles = 4 };

  EditBox* addField(Vec2 at, int tag, int letters, const std::string& text);
  void logInAgain();
  void logIn(const std::string& account, const std::string& digest);
  void sendLogin();
  void fail(const char* key);  // closes the connection; the player may try again
  void endSoon();              // ends the program
  void waitFor(Step);

  int m_step = Idle;
  float m_waited = 0;
  int m_repeats = 0;  // left, while the account still counts as logged in
  std::optional<Connecting> m_connecting;
  Account m_typed;     // remembered once the server has accepted it
  std::string m_kept;  // the password that was filled in for the player
};
