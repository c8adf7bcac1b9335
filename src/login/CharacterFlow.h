#pragma once
// Holds the account's characters and talks to the gateway to create one, delete one or enter the game. It
// draws nothing: the character scene is its view and calls `update` every frame.
//
// Only one request is pending at a time. For a few seconds, repeating it only shows its status again; then
// the player may retry. The connection matters only while a request is pending or when one can't be sent.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "login/LoginConnection.h"
#include "login/NewCharacter.h"
#include "protocol/Login.h"

// The flow's user interface. These may be called from inside any call to the flow.
class CharacterView {
 public:
  virtual ~CharacterView() = default;
  virtual void setStatus(const std::string&) = 0;
  virtual void showBox(const std::string& text, const std::string& title) = 0;
  virtual void showSelectMode() = 0;  // the list has changed
  virtual void refreshCountryChoices() = 0;

  virtual void enterGame(const std::string& characterName) = 0;  // the next scene takes over the connection
  virtual void keepForGame(const Message&) = 0;                  // queues a message for the game scene
};

class CharacterFlow {
 public:
  using Characters = std::vector<MobileLogin::SelectUserInfo>;
  static constexpr size_t kMostCharacters = 2;
  static constexpr char kNoCharacterYet[] = "Chưa có nhân vật. Vui lòng tạo mới.";

  CharacterFlow(const engine::Clock&, LoginConnection&, CharacterView&);

  void update();

  void setCharList(const Characters&);  // keeps the selection if possible, else selects the first
  const MobileLogin::SelectUserInfo* selected() const;  // null: none
  bool hasFreeSlot() const { return charList.size() < kMostCharacters; }

  bool stillWaits();  // if a request is pending, shows its status and returns true
  void enterGame();
  void checkName(std::string_view typed);  // if the gateway accepts the name, `choices` are sent with it
  bool mayDelete();                        // for the selected character; if false, the player is shown why
  void sendDeleteChar(const std::string& code);
  void stopWaiting();  // abandons the pending request; a name that is still checked creates nothing

  Characters charList;     // without gaps; requests to the gateway use indices into this list
  int selectedIndex = -1;  // -1: none
  NewCharacter choices;

 private:
  enum Request { kNone, kCheckName, kCreate, kDelete };

  template <class Record>
  void ask(Request, const Record&);
  void showUnanswered();
  void watchRequest();  // tells the player when no answer will come
  void answered();

  void handle(const Message&);
  void received(const stCharListUserCmd&);
  void nameChecked(std::string_view name, uint8_t result);
  void refused(uint8_t code);
  void sendCreateCommand(std::string_view name);
  void showError(const std::string& text, const char* title);

  const engine::Clock& m_clock;
  LoginConnection& m_connection;
  CharacterView& m_view;
  Request m_unanswered = kNone;
  int64_t m_waitsUntil = 0;
  std::optional<int64_t> m_silentAt;  // when the player is told; nullopt: nothing to tell
  std::string m_checkedName;          // of the last name check
  int m_lateChecks = 0;               // earlier ones whose answers may still come
  bool m_enteringGame = false;        // later messages belong to the game scene
};
