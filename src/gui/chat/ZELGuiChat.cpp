// The chat window's frame, tabs and stored lines.
#include "gui/chat/ZELGuiChat.h"

#include <utility>

#include "core/Singleton.h"
#include "core/text/Trim.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "gui/kit/NewestLast.h"
#include "gui/kit/Widgets.h"
#include "model/PlayerOptions.h"
#include "model/social/OwnTeam.h"
#include "model/social/SocialTies.h"
#include "render/sound/ZELSoundManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr size_t kMaxMessages = 200;  // of private lines, and of all others
constexpr float kListBottom = 76, kTabScale = 0.85f;
constexpr char kActiveTab[] = "UI/UIcommon/Button_B4_1.png", kIdleTab[] = "UI/UIcommon/Button_B4_2.png";
constexpr const char* kSheets[] = {"UI/operation1.plist", "UI/operation.plist", "UI/operation_pc.plist",
                                   "UI/UIcommon.plist",   "UI/comm01.plist",    "UI/CommonUI.plist",
                                   "UI/skill.plist",      "UI/chat.plist"};
constexpr uint32_t kTabTypes[] = {ChatType::All,     ChatType::Country, ChatType::World,  ChatType::Family,
                                  ChatType::Guild,   ChatType::Area,    ChatType::Nearby, ChatType::Team,
                                  ChatType::Friends, ChatType::Private, ChatType::System};

// Plays an arriving clip by itself unless sound or voice is off, or the sender is blacklisted or
// muted. A clip that arrives while another plays isn't queued; the player can still start it from
// its row.
void playIfNewClip(const ChatMessage& line) {
  std::string id;
  int seconds = 0;
  if (!ZELSoundManager::isSoundEnabled() || option::kVoiceVolume.get() == 0) return;
  if (!ZELVoiceMessage::parseToken(line.text, id, seconds)) return;
  ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (player && player->social().GetRelationType(line.senderName) == RelationType::Blacklist) return;
  ZELVoiceMessage& voice = *ZELVoiceMessage::getInstance();
  if (voice.isEnabled() && !voice.isMuted(line.senderName) && !voice.isHeard(id) && !voice.isPlaying())
    voice.play(id, {}, seconds);
}

}  // namespace

ZELGuiChat* ZELGuiChat::create() { return make<ZELGuiChat>(); }

ZELGuiChat::~ZELGuiChat() {
  // Without an input field init() didn't get far enough, and there is nothing to keep. Otherwise
  // the field is first cut off from this window, so that it can't call into an object that is
  // being destroyed.
  if (!m_input) return;
  m_input->setDelegate(nullptr);
  m_input->whenEdited(nullptr);
  auto& kept = singleton<KeptForNextEntry>();
  kept.chatDraft = m_input->text();
  kept.chatItems = std::move(m_pendingItems);
  kept.privatePartner = m_privatePartner;
  kept.offeredName = m_offeredName;
  kept.chatTab = m_currentTab;
  kept.chatLines = std::move(m_messages);
}

// The order of the build steps counts: the voice bar copies the input's size, placeMessageList()
// reads the face panel, and choosing the first tab uses the list and the input.
bool ZELGuiChat::init() {
  if (!Layer::init()) return false;
  setName("ZELGuiChat");
  for (const char* sheet : kSheets) app().pictures.loadAtlas(sheet);
  m_panel = {0.35f * size().width, size().height};
  kit::swallowTouches(*kit::addFill(*this, {42, 32, 18, 225}, {0, 0, m_panel.width, m_panel.height}));
  kit::addButton(
      *this, {.picture = "UI/comm/common_close.png", .name = "closeChat"},
      {m_panel.width - 19, m_panel.height - 23},
      [] { ZELGameGuiManager::getInstance()->showChatPanel(false); }, 10)
      ->setSize({30, 30});
  setVisible(false);

  m_list = add(ListView::create({}), {}, 1);
  m_list->setName("chatLines");
  m_list->setGap(2);
  buildInputBar();
  buildVoiceBar();
  buildFacePanel();
  placeMessageList();
  buildTabs();
  restoreKept();
  return true;
}

// After the tabs: choosing one changes the name that is offered.
void ZELGuiChat::restoreKept() {
  auto& kept = singleton<KeptForNextEntry>();
  m_privatePartner = std::exchange(kept.privatePartner, {});
  m_offeredName = kept.offeredName;
  m_input->suggest("/" + m_privatePartner + " ");
  m_input->setText(std::exchange(kept.chatDraft, {}));
  m_pendingItems = std::exchange(kept.chatItems, {});
  // No rows are built here. The window is still hidden, and showPanel() fills the list when it
  // opens.
  m_messages = std::exchange(kept.chatLines, {});
  for (ChatMessage& line : m_messages) line.senderId = 0;  // may be somebody else's by now
}

void ZELGuiChat::onExit() {
  // Leaving the scene discards a clip that is being recorded, which also stops its tick.
  finishVoiceRecord(true);
  Layer::onExit();
}

void ZELGuiChat::buildTabs() {
  Node* const column = add(make<Node>(), {0, kListBottom}, 2);
  // Spreads the tabs over the height, at most 48 apart: a panel of 600 gives 514 / 11 = 46.7, one
  // of 800 is held to 48.
  const float top = m_panel.height - 86, step = std::min(top / std::size(kTabTypes), 48.f);
  for (int i = 0; i < std::ssize(kTabTypes); ++i) {
    const std::string label = tabLabelForType(kTabTypes[i]);
    Button* const button = column->add(Button::create(kIdleTab), {2, top - static_cast<float>(i) * step});
    button->setAnchor({0, 1});
    button->setScale(kTabScale);
    // Divided by the button's scale, so that the caption appears at size 16.
    button->setTitle(label, {.size = 16 / kTabScale});
    button->setName(textf("chatTab%u", kTabTypes[i]));
    button->whenClicked([this, i] {
      switchTab(i);
      startTyping();
    });
    // m_tabs has the order of kTabTypes, so a position found in one is an index into the other.
    // showChannel() and beginPrivateChat() rely on this.
    m_tabs.push_back({kTabTypes[i], label, button});
  }
  // Comes after the loop because currentChannel() reads m_tabs. The kept index is used up and goes
  // back to 0.
  switchTab(std::exchange(singleton<KeptForNextEntry>().chatTab, 0));
}

void ZELGuiChat::placeMessageList() {
  const float covered = m_facePanel->isVisible() ? facePanelHeight() : 0;
  // An open face panel takes the list's room from below. For a height of 600 that is 600 - 126 -
  // 504 = -30, so the list gets height 0 instead of a negative one.
  m_list->setSize({m_panel.width - 112, std::max(m_panel.height - 126 - covered, 0.f)});
  m_list->setPosition({110, kListBottom + covered});
  scrollToBottom();
}

void ZELGuiChat::showPanel(bool show) {
  if (!show) {
    closePickers();
    closeItemDetail();
  }
  // Must come before the refresh, which clears the rows and builds new ones just for a visible
  // window. Closing therefore drops the rows and keeps m_messages.
  setVisible(show);
  refreshMessageList();
  if (show) startTyping();
}

void ZELGuiChat::switchTab(int index) {
  // Also catches a type without a tab: std::find then yields the end, which is one past the last
  // index.
  if (index < 0 || index >= std::ssize(m_tabs)) return;
  m_currentTab = index;
  if (currentChannel() == ChatType::Private) {
    offerPartner();
  } else {
    withdrawOfferedName();
  }
  for (const TabInfo& tab : m_tabs) {
    const bool active = tab.type == currentChannel();
    tab.button->setPictures(active ? kActiveTab : kIdleTab, kActiveTab, kActiveTab);
    tab.button->title()->setColor(active ? Color3B{255, 220, 60} : Color3B{180, 180, 180});
  }
  refreshMessageList();
}

void ZELGuiChat::showChannel(uint32_t type) {
  // A field that holds just "/Name " for the current partner counts as empty, since no message has
  // been begun. Other text keeps its tab.
  const std::string_view text = trimBlanks(m_input->text());
  if (text.empty() || text == "/" + m_privatePartner)
    switchTab(static_cast<int>(std::ranges::find(kTabTypes, type) - kTabTypes));
}

void ZELGuiChat::refreshMessageList() {
  m_list->clear();
  if (!isVisible()) return;
  for (const ChatMessage& line : m_messages)
    if (matchesTab(line.type, currentChannel())) appendMsgWidget(line);
  scrollToBottom();
}

void ZELGuiChat::addMessage(const ChatMessage& line) {
  if (!m_recording) playIfNewClip(line);  // it would be heard in the recording
  // The last writer becomes the partner if nothing is typed, or if the line typed in another tab
  // names nobody. If the field holds just an offered name, that name is replaced. A line begun to
  // somebody keeps its recipient.
  if (isPrivateChatType(line.type) && !line.senderName.empty()) {
    const std::string text = m_input->text();
    const bool isOnlyOffered =
        m_offeredName == OfferedName::Alone && m_input->wholeText() == "/" + m_privatePartner + " ";
    if (text.empty() || (currentChannel() != ChatType::Private && !text.starts_with('/'))) {
      m_privatePartner = line.senderName;
      if (currentChannel() == ChatType::Private) offerPartner();
    } else if (isOnlyOffered) {
      address(line.senderName);
    }
  }
  const auto hasRow = [this](const ChatMessage& message) {
    return isVisible() && matchesTab(message.type, currentChannel());
  };
  // A busy world must not push out what friends have written.
  const auto isLikeThis = [isPrivate = isPrivateChatType(line.type)](const ChatMessage& message) {
    return isPrivateChatType(message.type) == isPrivate;
  };
  // The limit counts private lines and the others apart: with 200 of both stored, a new world line
  // pushes out the oldest line that isn't private.
  if (std::ranges::count_if(m_messages, isLikeThis) >= std::ptrdiff_t{kMaxMessages}) {
    const auto oldest = std::ranges::find_if(m_messages, isLikeThis);
    if (hasRow(*oldest))
      kit::removeOldLine(*m_list, static_cast<int>(std::count_if(m_messages.begin(), oldest, hasRow)));
    m_messages.erase(oldest);
  }
  ChatMessage& stored = m_messages.emplace_back(line);
  stored.color = getColorForType(line.type, line.code);
  if (stored.displayName.empty()) stored.displayName = line.senderName;
  if (!hasRow(stored)) return;
  // Asked before the new row is added, since that row changes where the end is. A player who has
  // scrolled up to read stays there.
  const bool follows = kit::showsNewest(*m_list);
  appendMsgWidget(stored);
  if (follows) scrollToBottom();
}

void ZELGuiChat::beginPrivateChat(const std::string& name) {
  if (name.empty()) return;
  address(name);
  m_offeredName = OfferedName::None;  // this one was chosen, and stays
  switchTab(static_cast<int>(std::ranges::find(kTabTypes, ChatType::Private) - kTabTypes));
  // Voice mode hides the text field, where the name has just been put.
  if (m_voiceMode) toggleVoiceMode();
  ZELGameGuiManager::getInstance()->showChatPanel(true);
}

// Without a main player, the stored lines alone decide. In an OwnPrivate line senderName is the
// person written to. Once such lines have been pushed out of m_messages, they no longer count.
bool ZELGuiChat::isStranger(const std::string& name) const {
  if (ZELMainPlayer* const player = ZELGameScene::getMainPlayer()) {
    const SocialTies& ties = player->social();
    const RelationType relation = ties.GetRelationType(name);
    if (relation == RelationType::Friend || relation == RelationType::Spouse) return false;
    if (ties.FindTongMember(name) || ties.FindSeptMember(name) || player->team().FindMember(name))
      return false;
  }
  return std::ranges::none_of(m_messages, [&](const ChatMessage& line) {
    return line.type == ChatType::OwnPrivate && line.senderName == name;
  });
}

bool ZELGuiChat::hasSaidPrivately(const std::string& text) const {
  return std::ranges::any_of(m_messages, [&](const ChatMessage& line) {
    return line.type == ChatType::OwnPrivate && line.text == text;
  });
}

uint32_t ZELGuiChat::findSenderIDByName(const std::string& name) const {
  if (name.empty()) return 0;
  // Goes from the newest line back, so the latest known id wins. Lines taken over from an earlier
  // scene have id 0 and are passed over.
  for (auto line = m_messages.rbegin(); line != m_messages.rend(); ++line)
    if (line->senderId != 0 && line->senderName == name && isPlayerChatType(line->type))
      return line->senderId;
  return 0;
}
