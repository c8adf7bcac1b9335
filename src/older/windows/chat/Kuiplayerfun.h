#pragma once
#include "gui/kit/PanelDrag.h"
#include "older/windows/chat/ChatChannels.h"
#include "older/windows/chat/ChatLook.h"

// The chat window: a list of lines for each kind of channel. It also keeps the channels, so it lives as long
// as the game layer, which hides and shows it.
class Kuiplayerfun : public Layer, public ChatChannels {
 public:
  static Kuiplayerfun* create(std::function<void()> closed) { return make<Kuiplayerfun>(std::move(closed)); }
  bool init(std::function<void()> closed);

  int NewChannelMessageArrival(uint32_t channel, const std::string& sender, const std::string& text,
                               uint32_t link);  // 0: no channel is open
  void ShowMSNMessage(const std::string& sender, std::string text, uint32_t link, bool own);
  void addGameLine(const ShownLine& line) { addchatmsg(Guild, line); }  // under "Hệ thống" alone
  void _removeDelegate(bool shows);
  void showNewest();  // also to whoever has scrolled up
  void Clear();       // all but the private lines
  void setCanMove(bool can) { m_canMove = can; }
  void raiseHome(float by) { m_home.y += by; }  // the panel goes there when the window is shown
  bool showsLinesOf(int kind) const;            // private lines or the team's, by ChatKind

  // Nothing calls these.
  // Of a key that explains the game's own messages, and of a box that opens the team to others. The window
  // has neither; a panel beside it may.
  static void touchBtnEventBtn(Button& key, TouchPhase);
  static void selectedBoxStateEvent(engine::CheckBox& box, bool checked);

 private:
  enum List {
    All = 1,
    Nearby = 2,
    World = 3,
    City = 4,
    Team = 5,
    Private = 6,
    Guild = 7,
    Faction = 8,
    Notices = 9
  };
  struct Tab;
  static const Tab kTabs[];

  void addchatmsg(List, ShownLine);
  void addTabs();
  void checkboxValueChanged(const Tab&);
  void menuNameCallback(const std::string& player, Vec2 touch);              // a name in a line
  void selectedPlayersListItemEvent(const std::string& player, Vec2 touch);  // the line, or its name

  WeakPtr<Sprite> m_panel;
  std::array<WeakPtr<ListView>, 10> m_lists;  // by List
  std::vector<Button*> m_tabs;
  PanelDrag m_drag;
  Vec2 m_home;
  bool m_choosesPerson = false;  // a tap on a line opens a menu about its speaker
  bool m_canMove = true;
};
