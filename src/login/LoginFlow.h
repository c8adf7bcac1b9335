#pragma once
// The login sequence from account and password to the character list: the login server, then the gateway.
// After a lost connection it retries until the character is back in the game. It draws nothing: the login
// scene is its view and calls `update` every frame.
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "login/Account.h"
#include "login/LoginConnection.h"
#include "login/ServerInfo.h"
#include "protocol/Login.h"

// The flow's user interface. These may be called from inside any call to the flow.
class LoginView {
 public:
  virtual ~LoginView() = default;
  virtual void setStatus(const std::string&) = 0;
  virtual void showBox(const std::string&) = 0;  // the cursor goes back to the form, if that is open
  virtual void resumeTyping() = 0;               // the same without a box
  virtual void showLoginFormUI() = 0;
  virtual void showForcedUpdateUI() = 0;

  virtual void showReconnect(const std::string&) = 0;  // a second call replaces the text
  virtual void hideReconnect() = 0;

  virtual Account rememberedAccount() = 0;
  virtual void rememberAccount(const Account&) = 0;

  // The next scene takes over the connection.
  virtual void openCharacters(const std::vector<MobileLogin::SelectUserInfo>&) = 0;
  virtual void enterGame(const std::string& characterName) = 0;
  virtual void keepForGame(const Message&) = 0;  // queues a message for the game scene
};

class LoginFlow {
 public:
  LoginFlow(const engine::Clock&, LoginConnection&, LoginView&);

  ServerInfo server;  // the selected server; without an address the default one is used

  void doLoginWithCredentials(const Account&);
  void cancelLogin();  // the player has turned to something else
  void update();

  // Whether this version of the client may play. Logins wait for the answer.
  enum UpdateCheck { kPending, kPassed, kForced };
  void finishUpdateCheck();  // lets this version play; ignored if there is already a result
  void forceUpdate();        // blocks this version, overriding any earlier result, and stops the login

  // The automatic reconnect, with the remembered account and ZELAutoReconnect's character. Up to that share
  // of each delay is added at random: else all players would log in at one moment after a restart of the
  // server.
  float delaySpread = 0.5f;
  void beginAutoReconnect();
  bool reconnecting() const { return m_reconnecting; }
  void abortReconnect(const std::string& reason);  // "": no message; the caller shows its own

 private:
  struct Task {
    int64_t due;
    std::function<void()> run;
  };

  int64_t now() const { return m_clock.steadyMs(); }
  void forgetPendingLogin();
  void schedule(const std::string& key, float seconds, std::function<void()>);
  void runDueTasks();
  void dropConnection();  // also cancels the tasks that depend on it
  void showUnreachable(const std::string& status);

  std::string serverAddress() const;
  std::string gatewayAddress(const std::string& given) const;
  void connectToLoginServer(const Account&, const std::string& address, uint16_t port);
  void connectToGateway(const stLoginAcceptUserCmd&, const LoginConnection::DesKey&);

  bool timedOut();  // true if a running attempt was aborted
  void watchLoginServer();
  void handle(const Message&);
  void accepted(const stLoginAcceptUserCmd&, const LoginConnection::DesKey&);
  void refused(uint8_t code);
  void received(const stCharListUserCmd&);

  void runReconnectAttempt();
  void reconnectAfter(float seconds);
  void retryReconnect(const std::string& reason);
  void showCountdown();
  bool enterGameAfterReconnect(const stCharListUserCmd&);

  const engine::Clock& m_clock;
  LoginConnection& m_connection;
  LoginView& m_view;

  std::map<std::string, Task> m_tasks;        // by key
  std::function<void(bool)> m_whenConnected;  // empty: not connecting

  UpdateCheck m_updateCheckState = kPending;
  Account m_pendingLogin;                     // waits for the update check
  Account m_login;                            // the login in progress
  bool m_passedLoginServer = false;           // connecting or connected to the gateway
  std::optional<int64_t> m_gatewayWaitStart;  // while waiting for the character list
  std::optional<int64_t> m_requestSent;       // while waiting for the login server's answer
  std::optional<int64_t> m_attemptStart;      // of a reconnect, until the login server has accepted
  std::string m_retryReason;                  // of the last failed attempt, while the next one is due
  int64_t m_retrySeconds = 0;                 // as shown
  bool m_reconnecting = false;
  bool m_leaving = false;  // the next scene has the connection
};
