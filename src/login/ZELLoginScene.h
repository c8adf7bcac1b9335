#pragma once
// The first screen after the update: server selection, login and reconnect. LoginFlow talks to the servers.
#include <string>
#include <vector>

#include "engine/engine.h"
#include "login/LoginFlow.h"
#include "login/WebReply.h"

class ZELLoginScene : public Scene, private LoginView {
 public:
  static ZELLoginScene* createScene();
  bool init();
  void update(float dt) override;

 private:
  using Here = ZELLoginScene;
  struct Look {
    const char* normal;
    const char* pressed;
  };
  static constexpr Look kRedButton{"UI/CommonUI/btn7_1_btn.png", "UI/CommonUI/btn7_2_btn.png"};
  static constexpr Look kDarkButton{"UI/CommonUI/btn7_3_btn.png", "UI/CommonUI/btn7_2_btn.png"};
  static constexpr Color3B kGold{255, 230, 120}, kSilver{200, 200, 200};

  // A button's action runs in the next frame as a keyed task, so that a double tap runs it once.
  struct Choice {
    const char* label;
    float textSize;
    Color3B color;
    Look look;
    Vec2 at;
    const char* key;
    void (ZELLoginScene::*act)();
  };
  Button* addChoice(Node& parent, const Choice&);
  static TextStyle style(float size, Color3B = kWhite, float outline = 0, Color3B outlineColor = {0, 0, 0});
  static void fit(Label& name, float width);  // server names can be of any length

  void addBackground();
  void startOlderCore();

  // One of the panels at a time: the chosen server, the login form, the server list.
  Node* openPanel(Vec2 at, int z);
  void closePanels();
  void turnElsewhere();  // ends what the player has begun before
  void showServer();     // the chosen one; without one, the list
  void showServerSelectedUI();
  void showLoginFormUI() override;
  void showServerPickerUI();

  // ---- Login form
  void addFields();
  TextField* addField(const char* hint, Vec2 at, Rect touchArea, Vec2 headerAt, int maxLength);
  void showPassword(bool);
  void doLogin();
  void autoLogin();

  // ---- Web service
  void checkForcedUpdate();
  void applyForcedUpdate(std::string_view reply);
  void showForcedUpdateUI() override;
  void openUpdateAddress();
  void fetchServerList();
  void parseAndShowPicker(std::string_view reply);

  // ---- Server list
  void addServer(Node& list, int index, Vec2 at, Size);
  void selectServer(int index);
  void confirmServer();
  void cancelPicker();

  // ---- What the flow shows and asks
  void setStatus(const std::string&) override;
  void showBox(const std::string&) override;
  void resumeTyping() override;
  void showReconnect(const std::string&) override;
  void hideReconnect() override;
  void cancelReconnect();
  Account rememberedAccount() override;
  void rememberAccount(const Account&) override;
  void openCharacters(const std::vector<MobileLogin::SelectUserInfo>&) override;
  void enterGame(const std::string& characterName) override;
  void keepForGame(const Message&) override;

  LoginFlow m_flow{app().clock, gameConnection(), *this};
  bool m_serverChosen = false;
  int m_turns = 0;  // counts what the player has turned to; a late server list belongs to an earlier one

  Node* m_root = nullptr;
  Label* m_status = nullptr;
  WeakPtr<Node> m_panel;
  bool m_showsChosenServer = false;

  Node* m_fields = nullptr;  // created when first shown, hidden with the form
  TextField* m_account = nullptr;
  TextField* m_password = nullptr;
  WeakPtr<Sprite> m_eye;  // null if its picture is missing
  bool m_passwordShown = false;

  std::vector<ServerInfo> m_servers;
  std::vector<Button*> m_rows;  // of the open list
  int m_selectedIndex = -1;

  UpdateNotice m_notice;
  WeakPtr<Node> m_noticeOverlay;
  WeakPtr<Node> m_reconnectOverlay;
  WeakPtr<Label> m_reconnectText;
};
