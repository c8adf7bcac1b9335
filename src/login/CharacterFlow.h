#pragma once
// The account's characters, and what is said about them with the gateway: create one, delete one, enter the
// game. It has no picture: the character scene shows what it says, and calls `update` every frame.
//
// One request is under way at a time: for some seconds after it, asking again only repeats its status. Then
// the player may try anew. The line isn't watched; that it is dead is told when a request can't go out.
#include <string>
#include <string_view>
#include <vector>

#include "login/LoginConnection.h"
#include "login/NewCharacter.h"
#include "protocol/Login.h"

// What the flow shows and asks. Calls may come from inside any call to the flow.
class CharacterView {
 public:
  virtual ~CharacterView() = default;
  virtual void setStatus(const std::string&) = 0;
  virtual void showBox(const std::string& text, const std::string& title) = 0;
  virtual void showSelectMode() = 0;  // the list has changed
  virtual void refreshCountryChoices() = 0;

  virtual void enterGame(const std::string& characterName) = 0;  // the next scene takes over the connection
  virtual void keepForGame(const Message&) = 0;                  // a message that only the game understands
};

class CharacterFlow {
 public:
  using Characters = std::vector<MobileLogin::SelectUserInfo>;
  static constexpr size_t kMostCharacters = 2;
  static constexpr char kNoCharacterYet[] = "Chưa có nhân vật. Vui lòng tạo mới.";

  CharacterFlow(const engine::Clock&, LoginConnection&, CharacterView&);

  void update();

  void setCharList(const Characters&);                  // the selection stays if it can, else it is the first
  const MobileLogin::SelectUserInfo* selected() const;  // null: none
  bool hasRoom() const { return charList.size() < kMostCharacters; }

  void enterGame();
  void checkName(std::string_view typed);  // if the gateway likes it, `choices` are sent with it
  bool mayDelete();                        // the selected one; if not now, the player is told why
  void sendDeleteChar(const std::string& code);
  void stopWaiting() { m_waitsUntil = 0; }  // the player has turned to something else

  Characters charList;     // without gaps; the gateway is told places in this list
  int selectedIndex = -1;  // -1: none
  NewCharacter choices;

 private:
  enum Request { kNone, kCheckName, kCreate, kDelete };

  template <class Record>
  void ask(Request, const Record&);
  bool stillWaits();  // true: the player has been told for what
  void showUnanswered();

  void handle(const Message&);
  void received(const stCharListUserCmd&);
  void nameChecked(std::string_view name, uint8_t result);
  void refused(uint8_t code);
  void sendCreateCommand(std::string_view name);
  void complain(const std::string& text, const char* title);

  const engine::Clock& m_clock;
  LoginConnection& m_connection;
  CharacterView& m_view;
  Request m_unanswered = kNone;
  int64_t m_waitsUntil = 0;
  bool m_enteringGame = false;  // what comes from now on is the game's
};
