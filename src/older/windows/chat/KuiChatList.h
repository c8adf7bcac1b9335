#pragma once
#include "older/windows/chat/ChatLook.h"

class ChatChannels;
class ChatMenu;

// The last lines of the chat, over the chat bar.
class KuiChatList : public Layer {
 public:
  static KuiChatList* create(Rect panel) { return make<KuiChatList>(panel); }
  // The menu beside the lines. `toggles`: its key that hides or shows them.
  static ChatMenu* Chat_ListBoxMenu(bool isShown, std::function<void()> toggles,
                                    std::function<void()> closes);
  bool init(Rect panel);

  void addmsg(const ShownLine&);
  // 0: there is no chat window, which knows the channels.
  int NewChannelMessageArrival(uint32_t channel, const std::string& sender, const std::string& text,
                               uint32_t link);
  void _removeDelegate(bool shows);  // false: moves the lines off the screen
  void setCovered(bool);             // the chat window is open
  bool showsLines() const;           // false: hidden, moved below the screen, or covered

  ChatChannels* channelManager = nullptr;
  std::function<void(const ShownLine&)> missed = {};  // gets each line that comes while they aren't shown

 private:
  void removeOldest();

  Rect m_place;
  bool m_covered = false;
  WeakPtr<Sprite> m_panel;
  WeakPtr<ListView> m_list;
  std::vector<RefPtr<Node>> m_removed;  // the last lines: a press on one counts although it is gone
};

// The kind of a channel's lines, by its row in the data.
int chatKindOfRow(int row);

// The keys for emoticons and for hiding the chat.
class ChatMenu : public Layer {
 public:
  bool init(bool isShown, std::function<void()> toggles, std::function<void()> closes);
  void BieuCam();  // opens or closes the emoticons

 private:
  static void FaceCallBackPad(int face);  // writes it behind what is typed
  WeakPtr<Node> m_bar, m_faces;
};
