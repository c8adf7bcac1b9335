#pragma once
// The chat of the game layer: the line where the player types, the channel key, the last lines, the chat
// window, and the questions of other players. The game layer's chat operations lead here.
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "older/windows/chat/KuiChatList.h"
#include "older/windows/chat/Kuiplayerfun.h"
#include "older/windows/talk/KuiTalkDialog1.h"
#include "older/world/shell/Deadline.h"
#include "older/world/shell/Records.h"

class KgameWorld;
struct ChatCost;
struct TypedLine;

void writeTo(const std::string& person);        // begins a private line in the chat's field
void stopWritingTo(const std::string& person);  // unless he has typed something behind the name

class ChatBar {
 public:
  explicit ChatBar(KgameWorld& world) : m_world(world) {}
  virtual ~ChatBar() = default;
  virtual void build();
  void update(float);  // each frame: sends the lines that are due

  // ---- Speaking
  EditBox* input() const { return m_input; }
  void onsendCallback_(const std::string& typed);
  virtual void setChannel(const std::string& name);
  int GetChannelIndex(const std::string& name) const;
  static void OnDirectSendChannelMessage(const ChatChannels::Line&);
  bool OnSendChannelMessage(int channel, const std::string& text);  // false: refused, and the player was told
  bool OnSendSomeoneMessage(const std::string& name, const std::string& text);  // false: nothing went out
  int AddRecentPlayer(const std::string& name);                                 // -1: not a partner

  // ---- Listening
  void channelLine(uint32_t channel, const std::string& sender, std::string text, uint32_t link);
  void privateLine(const std::string& partner, const std::string& text, uint32_t link, bool own);
  void gameLine(const char* headKey, const std::string& text, bool isFromPlayer = false);
  // Takes away the lines that pass by above the running game's windows, but not what players say or ask.
  static void hidePassing();
  virtual void takeMessage(const KSystemMessage&, const KUiPlayerItem* asker);
  void askPlayer(const std::string& question, const std::string& agree, std::function<void()> act);

  // ---- Questions of other players
  struct Question {
    std::string text;
    int kind = 0;        // of KuiTalkDialog1
    uint32_t value = 0;  // who asks, with `name`
    std::string name;
    Deadline quiet;  // meanwhile the chat doesn't tell of it again
    bool isSame(const Question& other) const {
      return kind == other.kind && value == other.value && name == other.name;
    }
  };
  // It waits until it is answered. The same one again replaces it, and the sixth drops the oldest.
  void saveMessage(Question);
  void openNext();  // the oldest one, unless one is open
  // For automatic play, which answers by itself. Nothing: none of that kind waits.
  std::optional<Question> takeQuestion(int kind);
  const std::deque<Question>& questions() const { return m_questions; }  // for tests

  // ---- Showing
  void showList(bool);
  void moveList(bool ontoScreen);  // unless the player has hidden it
  void toggleList();
  bool isListShown() const;
  void toggleMenu();
  void toggleWindow();
  Kuiplayerfun* window() const { return m_window; }

 protected:
  struct Look {
    const char *box, *send, *list;
    Vec2 boxAt, channelAt, sendAt, listAt, inputAt;
    Size input;
    float listScale;
    float boxWidth = 0;  // 0: its picture's
  };
  void addParts(const Look&, Rect lines);
  virtual std::string channelPicture(const std::string& name) const;
  virtual void channelTapped();                                 // the key that shows the current channel
  virtual const char* ending() const { return ""; }             // of each line in a channel
  virtual std::string privateStart() const { return " "; }      // of each private line
  virtual bool sendCommand(std::string_view) { return false; }  // false: the line is no command
  virtual const char* gameHead() const { return "G_MESSAGE_SYSTEM_ADVICE_HEAD"; }
  virtual KuiTalkDialog1::Answers answersTo(int kind) const;  // words and places of a question's keys
  virtual void showCount() {}                                 // of the waiting questions
  virtual bool opensQuestions() const { return true; }        // by themselves, one after the other
  virtual bool windowCoversList() const { return true; }      // the chat window, the last lines
  virtual float passingTop(float height) const;  // of the lines that pass by, where they cover no keys
  void die();

  KgameWorld& m_world;
  bool m_isBehindWindow = false;
  std::deque<Question> m_questions;

 private:
  void tellCost(const ChatCost&);
  void passBy(const ShownLine&, bool isFromPlayer);  // for some seconds, above the windows
  void placePassing();
  void sendPrivately(const TypedLine&);
  bool canSpeak() const;                    // what is said now reaches the server
  void beginLine(const std::string& text);  // after one that was sent

  WeakPtr<EditBox> m_input;
  WeakPtr<Button> m_channelKey;
  WeakPtr<KuiChatList> m_list;
  WeakPtr<ChatMenu> m_menu;
  WeakPtr<Kuiplayerfun> m_window;
  WeakPtr<Node> m_passing;
  std::vector<std::string> m_partners;  // of private lines; oldest first
  std::string m_channelName;
};
