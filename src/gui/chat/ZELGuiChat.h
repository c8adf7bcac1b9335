#pragma once
#include <deque>
#include <string>
#include <utility>
#include <vector>

#include "engine/engine.h"
#include "model/chat/ChatMessage.h"
#include "protocol/Chat.h"

struct _Object;

bool isSystemNotificationChatType(uint32_t type);
bool isPrivateChatType(uint32_t type);

// The chat window. The window manager keeps it and routes lines to it.
class ZELGuiChat : public Layer, public EditBoxDelegate {
 public:
  using LinkNodes = std::vector<std::pair<Label*, uint32_t>>;  // the label of an item link and its object id

  // ---- Channels (ChatChannels.cpp)
  static std::string tabLabelForType(uint32_t type);  // empty if the channel has no tab
  static bool matchesTab(uint32_t type, uint32_t tabType);
  static std::string getChannelPrefix(uint32_t type);
  static Color4B getColorForType(uint32_t type, uint32_t code);
  static bool isPlayerChatType(uint32_t type);

  // ---- Texts (ChatContent.cpp)
  static std::string itemLinkDisplayName(const ChatItemLink&);
  // Appends text runs, faces and item links, and adds the links' labels to `linkNodes`.
  static void appendContentElements(RichText*, const std::string& text, Color3B color, float fontSize,
                                    const std::vector<ChatItemLink>& links, LinkNodes& linkNodes);

  // ---- The window (ZELGuiChat.cpp)
  static ZELGuiChat* create();
  bool init();
  void onExit() override;
  void showPanel(bool show);
  void addMessage(const ChatMessage&);
  void switchTab(int index);
  void showChannel(uint32_t type);  // unless a line is begun: its tab says who gets it
  void beginPrivateChat(const std::string& name);
  // Neither a friend nor of an own group, and the player hasn't written to them.
  bool isStranger(const std::string& name) const;
  bool hasSaidPrivately(const std::string& text) const;
  uint32_t findSenderIDByName(const std::string& name) const;             // 0: no stored line has it
  const std::deque<ChatMessage>& messages() const { return m_messages; }  // oldest first

  // ---- Popups (ChatPopups.cpp)
  static void showItemDetail(const _Object* item, const std::string& owner);
  static void closeItemDetail();
  static void showPlayerNameMenu(const std::string& name, Vec2 position, uint32_t senderId);
  static void requestItemDetail(uint32_t objectId, const std::string& owner);

  // ---- Input (ChatInput.cpp)
  void onSendClicked();
  void attachItem(uint32_t objectId, const std::string& name);
  // Replaces the tokens of attached items by link bytes, and lists the items' ids in that order.
  std::string resolveItemTokens(const std::string& text, std::vector<uint32_t>& ids) const;
  // False if nothing went out.
  static bool sendChatPacket(uint32_t channel, const std::string& text, const std::string& recipient,
                             const std::vector<uint32_t>& itemIds);
  void editBoxEditingDidEndWithAction(EditBox*, int action) override;

 protected:
  ~ZELGuiChat() override;

 private:
  struct TabInfo {
    uint32_t type;
    std::string label;
    Button* button;
  };
  static constexpr float kInputBarHeight = 56, kRowFontSize = 20;
  static constexpr Color3B kCaptionColor{255, 226, 140};
  static constexpr size_t kMaxInputBytes = 249;  // for faces and items; typing has no limit
  static constexpr char kButtonPicture[] = "UI/chat/chat_icon_109.png";

  void buildTabs();
  void restoreKept();  // what the chat of the last scene has left
  void placeMessageList();
  void refreshMessageList();
  void scrollToBottom() { m_list->toBottom(); }
  uint32_t currentChannel() const { return m_tabs[m_currentTab].type; }
  float rowWidth() const { return m_panel.width - 140; }
  float facePanelHeight() const { return m_panel.height - 96; }
  void appendMsgWidget(const ChatMessage&);  // ChatRows.cpp

  void buildInputBar();
  void startTyping();
  void closePickers();
  // Puts "/Name " in front of what is typed, in place of another name.
  void address(const std::string& name);
  void offerPartner();         // the same by itself, so that the private tab always says who gets the line
  void withdrawOfferedName();  // when the player leaves that tab
  void onTyped(FieldEvent);

  // ---- Faces and items for the input (ChatPickers.cpp)
  void buildFacePanel();
  void onEmojiToggle();
  void onEmojiSelected(int faceId);
  void toggleItemPicker();
  void buildItemPicker();
  Node* createItemRow(const _Object&);
  void closeItemPicker();

  // ---- Voice (VoiceBar.cpp, VoiceRow.cpp)
  void buildVoiceBar();
  void toggleVoiceMode();
  void applyVoiceToggleIcon();
  void startVoiceRecord();
  void armCancel(const Touch&);  // far enough above the bar, a release cancels the clip
  void tickVoiceRecord();
  void finishVoiceRecord(bool cancel);
  void showVoiceBar(const std::string& text, float filled = 0);
  bool appendVoiceWidget(const ChatMessage&, const std::string& clipId, int seconds);

  Size m_panel;
  std::vector<TabInfo> m_tabs;
  int m_currentTab = 0;
  std::deque<ChatMessage> m_messages;
  ListView* m_list = nullptr;  // while the window is open: one row for each stored line of the current tab
  EditBox* m_input = nullptr;
  Node* m_facePanel = nullptr;
  WeakPtr<Node> m_itemPicker;
  std::vector<PendingChatItem> m_pendingItems;
  std::string m_privatePartner;  // whom a begun line names, else who wrote last
  OfferedName m_offeredName = OfferedName::None;

  Button* m_voiceToggle = nullptr;
  Panel* m_voiceBar = nullptr;
  Label* m_voiceLabel = nullptr;
  Node* m_voiceFill = nullptr;
  uint32_t m_voiceChannel = 0;  // of the clip that is recorded
  bool m_voiceMode = false, m_recording = false, m_cancelArmed = false;
};
