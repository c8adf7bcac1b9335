#pragma once
#include "older/windows/login/LoginScene.h"

struct AccountReply;
class Message;

// Where the player types account and password. The account server is connected already.
class Klogin : public LoginScene {
 public:
  static Scene* scene();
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
    bool capitals;          // are allowed
  };
  virtual const Look& look() const;
  void logIn(const std::string& account, const std::string& digest);

 private:
  enum Step { Idle = 0, Ready = 1, LoginSent = 2, WaitsForRoles = 3, HasRoles = 4 };

  EditBox* addField(Vec2 at, int tag, int letters, const std::string& text);
  void endSoon();  // ends the program
  void waitFor(Step);

  int m_step = Idle;
  float m_waited = 0;
};
