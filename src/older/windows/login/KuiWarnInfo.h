#pragma once
// The message box of the start screen and of the older client. One kind also logs in again after a lost
// connection; that part is in Relink.cpp.
#include <functional>
#include <optional>
#include <string>

#include "engine/engine.h"
#include "older/windows/login/OlderLogin.h"

class KuiWarnInfo : public Layer {
 public:
  enum Mode {
    WaitsForWorld = 0,  // closes once the older game layer exists
    ClosesOnTouch = 1,  // anywhere
    Relinks = 2,
    Meridian = 3,  // like ClosesOnTouch; its button sends `value` and `value2` to the server
    EndsApp = 4,   // stays open; its button quits the program
  };
  using Callback = std::function<void(Node* sender)>;  // when the box closes; the sender may be null

  // The caller adds the box to its scene. The title is never shown.
  static KuiWarnInfo* ccMessageBox_new(const std::string& text, const std::string& title, int mode, int value,
                                       int value2);
  static KuiWarnInfo* create(const std::string& text, Callback, int mode);
  void setcoloseButton(Callback);  // also starts listening for the events that close the box

  bool init();
  void update(float) override;
  void AcceptNetMsg(const Message&);  // from the account server
  void coloseAccServer();
  bool relinks() const { return m_mode == Relinks; }
  void relinkAgain();  // unless an attempt is running, or would be refused like the last one

  // Nothing calls these.
  void buttonCallBackFunc(Node* sender) { close(sender); }
  static void closePopLayer(Node* sender) { sender->removeFromParent(); }
  Rect getRect(const Node* onPanel) const;  // in the box's space, wherever the panel was dragged

 protected:
  enum RelinkState {
    Idle = 0,
    LoginRefused = 1,
    LoginSent = 2,
    WaitsForRoles = 3,
    HasRoles = 4,
    RoleSent = 8,
    InGame = 9
  };

  template <class Box>
  static Box* open(const std::string& text, int mode, int value, int value2, Callback);

  virtual void addDialogData(const std::string& text);
  virtual void sendAccInfoToRelink();
  virtual void EnterGame();
  virtual void loggingIn() {}  // called once the account server is connected
  virtual const char* sendFailedKey() const { return "WARM_INFO_CONNECT_FAIL"; }

  void addMessage(const std::string& text, float size);
  Button* addButton(const char* tag, const std::string& title, Vec2 at);
  void pressed(const std::string& tag);
  void close(Node* sender = nullptr);
  void leaveWorld();  // closes the box and returns the older game layer to its login
  void say(const std::string& text);

  void connectAccount();
  void accountConnected(bool);
  void giveUpWaiting(float seconds);
  void takeLogin(const AccountReply&);
  void takeHandOver(std::optional<olderLogin::HandOver::Result>, const GameServerNotice* = nullptr);
  static const char* refusalOf(const GameServerNotice&);

  Sprite* m_panel = nullptr;
  Label* m_message = nullptr;
  Label* m_counterLabel = nullptr;
  int m_mode = 0, m_value = 0, m_value2 = 0;
  int m_counter = 0;  // reconnect attempts
  int m_relinkState = Idle;
  bool m_isRefusedForGood = false;

 private:
  bool touched(const Touch&);
  void released(const Touch&);

  Callback m_callback;
  TouchListener* m_touch = nullptr;
  Vec2 m_start;  // the panel's position before dragging
  std::optional<Connecting> m_connecting;
  float m_waited = 0;  // in this attempt
  olderLogin::HandOver m_handOver;
};

// The same in the Vietnamese edition.
class KuiWarnInfoVN : public KuiWarnInfo {
 public:
  static KuiWarnInfoVN* ccMessageBox_new(const std::string& text, const std::string& title, int mode,
                                         int value, int value2);

 protected:
  void addDialogData(const std::string& text) override;
  void sendAccInfoToRelink() override;
  void EnterGame() override;
  void loggingIn() override;
  const char* sendFailedKey() const override { return "WARM_INFO_LOGIN_FAIL"; }

 private:
  int m_maxTries = 5;  // only displayed, not enforced
};
