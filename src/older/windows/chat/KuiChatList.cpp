/*
 * Keeps the last few chat lines on a small panel and offers a menu with keys for them. A message
 * goes through NewChannelMessageArrival, which finds its channel and kind, to addmsg, which
 * appends the row, drops old ones and reports the line through `missed` if the panel isn't on
 * view. Two states decide that view: setCovered hides the panel, while _removeDelegate moves it
 * off the screen. ChatMenu writes chosen emoticons into the chat bar's field.
 */
#include "older/windows/chat/KuiChatList.h"

#include "core/text/Translate.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/chat/ChatChannels.h"
#include "older/windows/chat/KuiFaceSelector.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kMostLines = 5;
constexpr Vec2 kMargin{10, 7};  // of the lines on their panel

using namespace panelSize;
constexpr Size kMenu{860, 120};
constexpr PanelPlace kMenuAt{W / 2 - 450, 156};  // on the screen, above the lines
constexpr PanelPlace kTitle{W / 2, H / 2 + 30}, kKeys{W / 2, H / 2 - 30}, kFaces{382, 120};
constexpr float kKeyScale = 0.7f, kBetweenKeys = 5;
constexpr engine::Color3B kIdle{130, 130, 130};  // the title of a key without a function

// The senders in kMarks get the kinds 1, 2 and 3. None of these has an entry in the table of
// looks, so their lines look like messages of the game.
constexpr int kFirstMark = 1;

// Senders of the game's own lines, which are shown as they stand.
constexpr const char* kMarks[] = {"G_MESSAGE_SYSTEM_ADVICE_HEAD", "Chat_Channel_SongJin",
                                  "Chat_Channel_Declare_War"};

}  // namespace

// The order is that of the channels' rows: row 3 gives kFaction. Rows outside the table, such as
// -1 or 7, give kOther.
int chatKindOfRow(int row) {
  constexpr int kKinds[] = {ChatKind::kNearby, ChatKind::kTeam,         ChatKind::kWorld, ChatKind::kFaction,
                            ChatKind::kGuild,  ChatKind::kAnnouncement, ChatKind::kCity};
  return row >= 0 && row < static_cast<int>(std::size(kKinds)) ? kKinds[row] : ChatKind::kOther;
}

bool KuiChatList::init(Rect panel) {
  if (!Layer::init()) return false;
  m_place = panel;
  m_panel = Sprite::create("ui_vn/KuiChatList/khungchat.png");
  m_panel->setSize({panel.width, panel.height});
  m_panel->setVisible(false);  // until there is a line
  addChild(m_panel.get());
  m_list = ListView::create({panel.width - 2 * kMargin.x, panel.height - 2 * kMargin.y});
  m_list->setPosition(kMargin);
  m_panel->addChild(m_list.get());
  return true;
}

void KuiChatList::addmsg(const ShownLine& line) {
  if (m_list->rows() >= kMostLines) removeOldest();
  m_list->append(makeChatLine(line, m_list->size().width - 5));
  float height = 0;
  for (int row = 0; row < m_list->rows(); ++row) height += m_list->row(row)->size().height;
  // Two limits hold: five rows, and a height that may exceed the list's by 7. With a list of 80
  // and five rows of 20, the sum 100 is above 87, so one row goes and 80 is left. The last row
  // stays however tall it is. The body subtracts the height of row 0 before the loop's step
  // removes that row.
  for (; height > m_list->size().height + kMargin.y && m_list->rows() > 1; removeOldest())
    height -= m_list->row(0)->size().height;
  m_list->toBottom();
  m_panel->setVisible(!m_covered);
  if (missed && !showsLines()) missed(line);
}

// The reference is taken before the list lets go of the row, which therefore outlives its removal.
// Five removed rows are kept; a sixth pushes out the oldest of them.
void KuiChatList::removeOldest() {
  if (std::ssize(m_removed) >= kMostLines) m_removed.erase(m_removed.begin());
  m_removed.emplace_back(m_list->row(0));
  m_list->remove(0);
}

void KuiChatList::setCovered(bool covered) {
  m_covered = covered;
  m_panel->setVisible(!covered && m_list->rows() > 0);
}

// The height is tested because _removeDelegate moves the panel without hiding it.
bool KuiChatList::showsLines() const { return isVisible() && !m_covered && m_panel->position().y > 0; }

int KuiChatList::NewChannelMessageArrival(uint32_t channel, const std::string& sender,
                                          const std::string& text, uint32_t link) {
  // Only a missing manager gives 0. A line of a channel that isn't active is dropped, yet counts
  // as handled with 1.
  if (!channelManager) return 0;
  const int index = channelManager->FindActivateChannelIndex(channel);
  if (index < 0) return 1;
  ShownLine line{.name = translate(sender.c_str()) + ":", .text = text, .link = link, .owner = sender};
  for (int mark = 0; mark < static_cast<int>(std::size(kMarks)); ++mark) {
    if (!isSentBy(sender, kMarks[mark])) continue;
    line.name = sender;
    line.kind = kFirstMark + mark;
    addmsg(line);
    return 1;
  }
  const int row = channelManager->GetChannelResourceIndex(index);
  line.kind = chatKindOfRow(row);
  // Rows from 7 on have no kind of their own and show their text without a name.
  if (row > 6) line.name.clear();
  addmsg(line);
  return 1;
}

// Sets the panel's middle. With a height of 100 at y 50 that is 100 when shown and -100 when not.
// init doesn't place the panel, so this has to be called once before the lines are in their place.
void KuiChatList::_removeDelegate(bool shows) {
  m_list->setTouchable(shows);
  m_panel->setPosition({m_place.x + m_place.width / 2, m_place.height * (shows ? 0.5f : -1.5f) + m_place.y});
}

// ---- The menu

ChatMenu* KuiChatList::Chat_ListBoxMenu(bool isShown, std::function<void()> toggles,
                                        std::function<void()> closes) {
  return make<ChatMenu>(isShown, std::move(toggles), std::move(closes));
}

bool ChatMenu::init(bool isShown, std::function<void()> toggles, std::function<void()> closes) {
  if (!Layer::init()) return false;
  m_bar = add(engine::LayerColor::create({0, 0, 0, 150}, kMenu), kMenuAt.on(size()), -1);
  m_bar->listen({.began = [this](const Touch& touch) { return m_bar->covers(touch.at); }});
  const auto outlined = [](engine::Color3B color, float size) {
    TextStyle style = olderText(color, size);
    style.outline = 2;
    return style;
  };
  m_bar->add(Label::create("Thiết lập hộp thoại", outlined(kWhite, 0)), kTitle.on(kMenu), 1)
      ->setAnchor({0.5f, 0});
  const auto makeKey = [&](const char* title, std::function<void()> pressed) {
    Button* const key = OlderButton::create("ui/textbg_1.png", "ui/textbg_2.png");
    key->setScale(kKeyScale);
    key->setTitle(title, outlined(pressed ? kYellow : kIdle, 18));
    // An empty function makes a gray key that can't be pressed. Title and state are set before the
    // function is moved away, after which it could no longer be tested.
    key->setEnabled(static_cast<bool>(pressed));
    key->whenClicked(std::move(pressed));
    return key;
  };
  // The empty function only keeps the key enabled; the work is done at the start of the touch. If
  // it waited for the click, open emoticons would have closed themselves by then, and BieuCam
  // would open them again.
  Button* const faces = makeKey("Biểu cảm", [] {});
  faces->whenTouched([this](TouchPhase phase, const Touch&) {
    if (phase == TouchPhase::Began) BieuCam();  // before the emoticons close because of this touch
  });
  const std::vector<Node*> row{makeKey("Tin vắng", {}), makeKey("Tin nhắn gần đây", {}), faces,
                               makeKey(isShown ? "Ẩn hộp thoại" : "Hiện hộp thoại", std::move(toggles)),
                               makeKey("Đóng", std::move(closes))};
  engine::lineUp(row, false, kBetweenKeys);
  for (Node* const key : row) m_bar->add(key, key->position() + kKeys.on(kMenu), 1);
  return true;
}

void ChatMenu::BieuCam() {
  // m_faces is weak: it is null again once the emoticons have removed themselves, so nobody has to
  // reset it.
  if (m_faces) return m_faces->removeFromParent();
  m_faces = KuiFaceSelector::create(m_bar->position() + kFaces.on(kMenu), FaceCallBackPad);
  addChild(m_faces.get(), 1);
}

void ChatMenu::FaceCallBackPad(int face) {
  if (!g_GameWorld || !g_GameWorld->m_chatBar || !g_GameWorld->m_chatBar->input()) return;
  EditBox& field = *g_GameWorld->m_chatBar->input();
  // Face 7 is added as "(:07)", at the end of the text.
  field.setText(field.text() + textf("(:%02d)", face));
  field.beginEditing();  // the tap has ended it
}
