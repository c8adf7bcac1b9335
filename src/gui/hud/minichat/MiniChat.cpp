/*
 * Keeps the latest chat lines and shows those of the active tab in a small box, the newest at the
 * bottom. The HUD passes each message to addLine, which filters it, stores it and marks the box as
 * dirty. updateMiniChat then lays the lines out, at most once in each refresh interval, while a
 * change of tab does so at once. A line has a node only while it is on screen. The tabs and the
 * active index are kept in the app's store, and the tab list must never be empty, since the active
 * tab is read without a check.
 */
#include "gui/hud/minichat/MiniChat.h"

#include "core/Singleton.h"
#include "core/text/OneLine.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/minichat/EmotionPanel.h"
#include "gui/hud/minichat/MiniChatTabs.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"

namespace {

constexpr char kTabsKey[] = "minichat_tabs", kActiveTabKey[] = "minichat_tab_idx";
constexpr std::ptrdiff_t kMaxLines = 60;  // of private lines, and of all others
constexpr float kHeight = 83, kTabHeight = 22, kButtonSide = 40, kFontSize = 18, kMargin = 3;
constexpr float kRefreshSeconds = 0.2f;
constexpr int kBoxZ = 5, kEmotionPanelZ = 10000;

// The server repeats its notices about the ministers.
class MinisterFilter {
 public:
  bool drops(const std::string& text) {
    constexpr int64_t kQuietMs = 5000;
    // Both spellings are searched because find is case-sensitive. Other texts pass and leave the
    // remembered notice alone.
    if (text.find("Đại Thần") == text.npos && text.find("đại thần") == text.npos) return false;
    const int64_t now = app().clock.steadyMs();
    // The time is not renewed here, so the pause counts from the last notice that was let through.
    // Of equal ones at 0, 3 and 6 seconds, only the second is dropped. Just one text is
    // remembered, so two different notices in turn both pass.
    if (text == m_text && now - m_arrivedMs < kQuietMs) return true;
    m_text = text;
    m_arrivedMs = now;
    return false;
  }

 private:
  std::string m_text;
  int64_t m_arrivedMs = 0;
};

// The server may send a notice on several channels, but what a player says on two of them is meant for two
// audiences. In the text, every linked item looks alike.
bool isRepetition(const MiniChat::MiniChatMessage& line, const MiniChat::MiniChatMessage& last) {
  return line.text == last.text && line.senderName == last.senderName &&
         (line.type == last.type || line.senderName.empty()) &&
         std::ranges::equal(line.links, last.links, {}, &ChatItemLink::objectId, &ChatItemLink::objectId);
}

constexpr uint32_t kFirstGainCode = 12, kLastGainCode = 18;  // of experience, loot and silver

bool isGain(const MiniChat::MiniChatMessage& line) {
  // layOut also takes the marks for country and office from the code, so the number alone does not
  // make a gain. The sender must be empty too.
  return line.senderName.empty() && line.code >= kFirstGainCode && line.code <= kLastGainCode;
}

Button* addIconButton(Node& parent, const char* picture, float side, Vec2 at, int z,
                      std::function<void()> onClick) {
  Button* const button = parent.add(Button::create(picture), at, z);
  button->setSize({side, side});
  button->whenClicked(std::move(onClick));
  return button;
}

void takeOffScreen(MiniChat::MiniChatMessage& line) {
  // The pointer is cleared together with the removal, because a null node tells
  // refreshMiniChatLabels to lay the line out again.
  if (line.node) std::exchange(line.node, nullptr)->removeFromParent();
}

}  // namespace

bool MiniChat::init() {
  // On a screen 1280 wide this is 384 - 40 = 344.
  const float width = 0.3f * kit::screenSize().width - 40;
  if (!LayerColor::init(kMiniChatShade, {width, kHeight})) return false;
  setName("miniChatBg");
  setAnchor({0, 0});
  setPosition({270, 20});
  m_clip = add(Clip::create(size()), {}, 1);
  loadMiniChatTabs();
  buildMiniChatTabBar();
  const auto openChat = [] { ZELGameGuiManager::getInstance()->showChatPanel(true); };
  // At depth 10, under the two icon buttons at 11, so that they get their own clicks and the rest
  // of the box opens the chat.
  addTouchArea(*this, {0, 0, width, kHeight}, 10, openChat)->setName("miniChatBox");
  const float x = width - kButtonSide / 2;
  addIconButton(*this, "UI/CommonUI/btn20_btn.png", kButtonSide, {x, 63}, 11, openChat)->setRotation(90);
  addIconButton(*this, "UI/CommonUI/btn18_btn.png", kButtonSide, {x, 20}, 11, kit::oncePerDoubleClick([this] {
    toggleEmotionPanel();
  }))->setName("miniChatEmotions");
  for (const ChatMessage& line :
       singleton<KeptForNextEntry>().chatLines)  // before the chat window takes them
    addLine({line.type, line.code, line.titleForm, line.senderName, line.text, line.links, line.displayName});
  return true;
}

void MiniChat::toggleEmotionPanel() {
  ZELGameGuiManager& windows = *ZELGameGuiManager::getInstance();
  const auto* const chat = windows.window<ZELGuiChat>();
  // Asked before the chat is closed in the next line. A panel that was open behind the chat should
  // come into view with this click and not be hidden by it.
  const bool areCovered = chat && chat->isVisible();
  windows.showChatPanel(false);
  if (m_emotions) return m_emotions->setVisible(areCovered || !m_emotions->isVisible());
  // Added beside the box and not inside it, so it has its own place and depth in the HUD. Later
  // clicks only show or hide it.
  m_emotions = parent()->add(make<EmotionPanel>(), {50, 50}, kEmotionPanelZ);
}

// ---- Tabs

void MiniChat::loadMiniChatTabs() {
  m_tabs = parseMiniChatTabs(app().store.text(kTabsKey, ""));
  m_activeTab = app().store.number(kActiveTabKey, 0);
  // The stored index may not fit the stored list. With three tabs, 0 to 2 are valid and a 3
  // becomes 0.
  if (m_activeTab < 0 || m_activeTab >= std::ssize(m_tabs)) m_activeTab = 0;
}

void MiniChat::saveMiniChatTabs() const {
  app().store.setText(kTabsKey, formatMiniChatTabs(m_tabs));
  app().store.setNumber(kActiveTabKey, m_activeTab);
  app().store.flush();
}

void MiniChat::buildMiniChatTabBar() {
  if (m_tabBar) m_tabBar->removeFromParent();
  // These point to nodes of the bar that was just removed.
  m_tabLooks.clear();
  m_tabBar = add(make<Node>(), {0, kHeight + 2}, 6);
  // The tabs share what the settings button leaves. At a width of 344 the button starts at 322,
  // and four tabs get 80 each.
  const float gearX = size().width - kTabHeight, stride = (gearX - 2) / static_cast<float>(m_tabs.size());
  TextStyle letters{.size = 15, .outline = 1};  // the same for all tabs
  for (const uint32_t type : m_tabs) {
    const RefPtr<Label> full = Label::create(ZELGuiChat::tabLabelForType(type), {.size = 15, .outline = 1});
    // The longest label decides the size for all. With 80 per tab, a label 100 wide at size 15
    // gives 15 * 74 / 100 = 11.1. The lower bound of 1 avoids a division by zero for an empty
    // label.
    letters.size = std::min(letters.size, 15 * (stride - 6) / std::max(full->size().width, 1.f));
  }
  for (int i = 0; i < std::ssize(m_tabs); ++i) {
    const Rect box{static_cast<float>(i) * stride, 0, stride - 1, kTabHeight};
    m_tabLooks.push_back({kit::addFill(*m_tabBar, kMiniChatShade, box),
                          kit::addFittedLabel(*m_tabBar, ZELGuiChat::tabLabelForType(m_tabs[i]), letters,
                                              {box.x + box.width / 2, kTabHeight / 2}, stride - 6)});
    // The area remembers the tab's index, not its type, so the bar must be rebuilt whenever m_tabs
    // changes.
    addTouchArea(*m_tabBar, box, 2, [this, i] {
      switchMiniChatTab(i);
    })->setName(textf("miniChatTab%u", m_tabs[i]));
  }
  kit::addFill(*m_tabBar, kMiniChatShade, {gearX, 0, kTabHeight, kTabHeight});
  addIconButton(*m_tabBar, "UI/operation1/Opration1_button_map_shezhi.png", 18,
                {gearX + kTabHeight / 2, kTabHeight / 2}, 2, [this] { showMiniChatTabSettings(); })
      ->setName("miniChatSettings");
  refreshMiniChatTabBar();
}

void MiniChat::refreshMiniChatTabBar() {
  for (int i = 0; i < std::ssize(m_tabLooks); ++i)
    colorTab(*m_tabLooks[i].background, *m_tabLooks[i].label, i == m_activeTab);
}

void MiniChat::switchMiniChatTab(int index) {
  if (index < 0 || index >= std::ssize(m_tabs) || index == m_activeTab) return;
  m_activeTab = index;
  saveMiniChatTabs();
  refreshMiniChatTabBar();
  refreshMiniChatLabels();
}

void MiniChat::setTabs(std::vector<uint32_t> tabs) {
  // Looked up before m_tabs is replaced, so the player stays on the same tab even if it has moved.
  // If the third of three tabs is active and comes first in the new list, the index goes from 2 to
  // 0. If it is gone, the first tab becomes active.
  const auto active = std::ranges::find(tabs, m_tabs[m_activeTab]);
  m_activeTab = active == tabs.end() ? 0 : static_cast<int>(active - tabs.begin());
  m_tabs = std::move(tabs);
  saveMiniChatTabs();
  buildMiniChatTabBar();
  refreshMiniChatLabels();
}

void MiniChat::showMiniChatTabSettings() {
  // Closes an open chooser first, so that there is one at most.
  closeMiniChatTabSettings();
  // The chooser is not a child of the box and may outlive it. The weak pointer then makes its
  // answer do nothing.
  m_settings = showMiniChatTabChooser(m_tabs, [self = WeakPtr<MiniChat>(this)](std::vector<uint32_t> tabs) {
    if (self) self->setTabs(std::move(tabs));
  });
}

void MiniChat::closeMiniChatTabSettings() {
  if (m_settings) m_settings->removeFromParent();
}

// ---- Lines

void MiniChat::addLine(MiniChatMessage line) {
  if (line.text.empty()) return;
  // Compared with the last stored line only, so the same text is kept again once another line has
  // come between.
  if (!m_lines.empty() && isRepetition(line, m_lines.back())) return;
  if (singleton<MinisterFilter>().drops(line.text)) return;
  // A busy world must not push out what customers write.
  const auto isLikeThis = [isPrivate = isPrivateChatType(line.type)](const MiniChatMessage& other) {
    return isPrivateChatType(other.type) == isPrivate;
  };
  // Each of the two groups has its own limit, so up to 120 lines are stored. Only a line of the
  // new one's group makes way for it.
  if (std::ranges::count_if(m_lines, isLikeThis) >= kMaxLines) {
    const auto oldest = std::ranges::find_if(m_lines, isLikeThis);
    // Must come before the erase, which takes away the pointer to the node and would leave the
    // text in the box.
    takeOffScreen(*oldest);
    m_lines.erase(oldest);
  }
  // Set here and not by the caller. refreshMiniChatLabels measures the minute for private lines
  // from it.
  line.arrivedMs = app().clock.steadyMs();
  m_lines.push_back(std::move(line));
  m_dirty = true;
}

void MiniChat::updateMiniChat(float dt) {
  // After a quiet time the first line appears with the next update. One that comes 0.05 seconds
  // later waits for the rest of the 0.2 seconds, and all that arrive meanwhile are laid out
  // together.
  if (m_refreshDelay > 0) m_refreshDelay -= dt;
  if (!m_dirty || m_refreshDelay > 0) return;
  m_dirty = false;
  m_refreshDelay = kRefreshSeconds;
  refreshMiniChatLabels();
}

bool MiniChat::miniChatMessageVisible(const MiniChatMessage& line) const {
  return ZELGuiChat::matchesTab(line.type, m_tabs[m_activeTab]);
}

// From the newest line upwards. The newest is shown even if it is taller than the box. A hunt brings several
// gains a second, so for a minute they leave room for the last private line. Other channels are never quiet.
void MiniChat::refreshMiniChatLabels() {
  constexpr int64_t kKeptMs = 60'000;
  const int64_t since = app().clock.steadyMs() - kKeptMs;
  float y = kMargin, kept = 0;
  bool placed = false, full = false;
  // The newest private line that is under a minute old and belongs to the active tab. If there is
  // none, the search ends at rend, which the loop below does not reach, so no room is kept.
  const auto said = std::find_if(m_lines.rbegin(), m_lines.rend(), [&](const MiniChatMessage& line) {
    return ZELGuiChat::matchesTab(line.type, ChatType::Private) && line.arrivedMs > since &&
           miniChatMessageVisible(line);
  });
  if (said != m_lines.rend()) {
    // Laid out ahead of its turn, because its height is needed before the newer lines are placed.
    if (!said->node) layOut(*said);
    kept = said->height + 1;
  }
  for (auto line = m_lines.rbegin(); line != m_lines.rend(); ++line) {
    // Once the box is full, all older lines come off the screen too, including those that an
    // earlier refresh had placed.
    if (full || !miniChatMessageVisible(*line)) {
      takeOffScreen(*line);
      continue;
    }
    if (!line->node) layOut(*line);
    // Its turn has come, so it may use the room that was kept for it.
    if (line == said) kept = 0;
    if (isGain(*line) && (placed || kept > 0) && y + line->height > kHeight - kMargin - kept) {
      takeOffScreen(*line);
      continue;
    }
    // Only for a line that is not the first, so the newest is placed whatever its height.
    full = placed && y + line->height > kHeight - kMargin;
    if (full) {
      takeOffScreen(*line);
      continue;
    }
    // Of a line that is too tall, the end is missing and not the beginning.
    line->node->setPosition({4, placed ? y : std::min(y, kHeight - line->height)});
    y += line->height + 1;
    placed = true;
  }
}

void MiniChat::layOut(MiniChatMessage& line) {
  // Leaves the column of the icon buttons free. A box 344 wide gives the text 304.
  RichText* const text = RichText::create(size().width - kButtonSide);
  text->setAnchor({0, 0});
  const auto addRun = [text](const std::string& run, Color3B color) {
    text->addText(run, {.size = kFontSize, .color = color, .outline = 1});
  };
  const Color3B color = ZELGuiChat::getColorForType(line.type, line.code).rgb();
  const ChatDisplayInfo marks = ZELGameGuiManager::getChatDisplayInfo(line.code, line.titleForm);
  addRun(ZELGuiChat::getChannelPrefix(line.type), color);
  if (!marks.countryName.empty()) addRun("[" + marks.countryName + "] ", marks.countryColor);
  if (!marks.officeTitle.empty()) addRun("[" + marks.officeTitle + "] ", marks.officeColor);
  if (!line.senderName.empty()) addRun(oneLine(line.senderName) + ": ", color);
  ZELGuiChat::LinkNodes links;
  ZELGuiChat::appendContentElements(text, line.text, color, kFontSize, line.links, links);
  line.node = text;
  // At least one line's height, so that even a text which measures nothing moves the next line up.
  line.height = std::max(kFontSize, text->size().height);
  // It has no position yet. refreshMiniChatLabels sets one or takes the node off again in the same
  // pass.
  m_clip->addChild(text);
}

// ---- The HUD's side

void ZELGuiMain::buildMiniChatBar() {
  // Can be called any number of times, and the box is made once.
  if (m_miniChat) return;
  m_miniChat = make<MiniChat>();
  addChild(m_miniChat, kBoxZ);
}

void ZELGuiMain::addMiniChatMessage(unsigned type, unsigned code, unsigned titleForm, const char* senderName,
                                    const char* text, const std::vector<ChatItemLink>& links,
                                    const char* displayName) {
  // A message may come before the HUD has built its box.
  buildMiniChatBar();
  const char* const sender = senderName ? senderName : "";
  // Null pointers are replaced first, since a std::string must not be made from null. A missing
  // text becomes empty and is dropped by addLine, and a missing display name falls back to the
  // sender's.
  m_miniChat->addLine(
      {type, code, titleForm, sender, text ? text : "", links, displayName ? displayName : sender});
}

void ZELGuiMain::updateMiniChat(float dt) {
  if (m_miniChat) m_miniChat->updateMiniChat(dt);
}
