// The chat window's input bar, and the way from a typed text to a request.
#include "core/text/Trim.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/OwnName.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"
#include "model/chat/ChatLines.h"
#include "protocol/Send.h"
#include "render/catalogs/ZELFaceInfo.h"
#include "scene/connection/SocketHook.h"

namespace {

constexpr int kReturnKeyAction = 3;
constexpr int kMostTyped = 1000;  // letters, far more than can be sent; longer texts slow the game down

std::vector<ChatItemLink> linksTo(const std::vector<uint32_t>& itemIds) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  std::vector<ChatItemLink> links;
  for (const uint32_t id : itemIds)
    if (links.size() < kMaxChatLinks)
      links.push_back(makeItemLink(id, player ? player->findItem(id) : nullptr));
  return links;
}

// "/Name text" is private. "//" and a slash without a blank after it are ordinary text.
bool namesRecipient(std::string_view text) {
  return text.starts_with('/') && !text.starts_with("//") && text.find(' ') != text.npos;
}

// The blank behind the name in such a text. The partner's name may have blanks, too.
size_t endOfName(std::string_view text, const std::string& partner) {
  return text.starts_with("/" + partner + " ") ? partner.size() + 1 : text.find(' ');
}

}  // namespace

void ZELGuiChat::buildInputBar() {
  const float width = m_panel.width;
  // A click beside the field is meant for it.
  kit::addFill(*this, {10, 10, 20, 240}, {0, 0, width, kInputBarHeight}, 1)->whenClicked([this] {
    startTyping();
  });
  const auto onLine = [this](void (ZELGuiChat::*act)()) {
    return [this, act] {
      if (m_voiceMode) toggleVoiceMode();
      (this->*act)();
    };
  };
  Button* const faces = add(Button::create("UI/operation_2/operation2_button_34.png"), {width - 88, 28}, 2);
  faces->setSize({44, 44});
  faces->setName("chatFaces");
  faces->whenClicked(kit::oncePerDoubleClick([this, toggle = onLine(&ZELGuiChat::onEmojiToggle)] {
    toggle();
    startTyping();
  }));
  kit::addButton(*this,
                 {.picture = kButtonPicture,
                  .size = {52, 40},
                  .title = "V.phẩm",
                  .style = {.color = kCaptionColor},
                  .titleMargin = 3},
                 {width - 140, 28}, onLine(&ZELGuiChat::toggleItemPicker), 2);
  kit::addButton(
      *this,
      {.picture = kButtonPicture,
       .size = {60, 40},
       .title = "Gửi",
       .style = {.size = 19},
       .name = "chatSend"},
      {width - 32, 28},
      [this] {
        if (m_voiceMode) {
          toggleVoiceMode();  // first shows the line that would go
        } else {
          onSendClicked();
        }
        startTyping();
      },
      2);

  m_input = add(EditBox::create({width - 240, 48}), {48, 4}, 2);
  m_input->setAnchor({0, 0});
  m_input->setName("chatInput");
  m_input->setStyle({.size = 19, .font = kit::kPlainFont});
  constexpr float kHintWidth = 135;  // at its full size, with the field's margins
  const float hintSize = 17 * std::min(m_input->size().width / kHintWidth, 1.f);
  m_input->setPlaceholder("Nhập nội dung...",
                          {.size = hintSize, .color = {166, 166, 166}, .font = kit::kPlainFont});
  m_input->setMaxLength(kMostTyped);
  m_input->setReturn(EditBox::Send);
  m_input->setDelegate(this);
  m_input->whenEdited([this](FieldEvent event) { onTyped(event); });
}

void ZELGuiChat::startTyping() {
  if (m_input->isVisible()) m_input->beginEditing();
}

// After a line the field stays open for the next one.
void ZELGuiChat::editBoxEditingDidEndWithAction(EditBox*, int action) {
  if (action != kReturnKeyAction) return;
  onSendClicked();
  m_input->beginEditing();  // at once, for keys that were pressed behind the Return
}

void ZELGuiChat::attachItem(uint32_t objectId, const std::string& name) {
  if (objectId == 0) return;
  std::string text = m_input->text();
  std::erase_if(m_pendingItems,
                [&](const PendingChatItem& item) { return text.find(item.token) == text.npos; });
  if (m_pendingItems.size() >= kMaxChatLinks)
    return ZELGameGuiManager::showToast("Mỗi tin chỉ gắn được tối đa 5 vật phẩm!");
  if (std::ranges::count(m_pendingItems, objectId, &PendingChatItem::objectId) > 0)
    return ZELGameGuiManager::showToast("Món này đã được gắn vào tin rồi!");
  const std::string token = "[" + name + "]";
  if (text.size() + token.size() > kMaxInputBytes)
    return ZELGameGuiManager::showToast("Nội dung đã quá dài!");
  if (!text.empty() && text.back() != ' ') text += ' ';
  m_pendingItems.push_back({objectId, token});
  m_input->enterText(text + token);
}

std::string ZELGuiChat::resolveItemTokens(const std::string& text, std::vector<uint32_t>& ids) const {
  ids.clear();
  std::vector<PendingChatItem> unused = m_pendingItems;
  std::ranges::stable_sort(unused, std::greater(),
                           [](const PendingChatItem& item) { return item.token.size(); });
  std::string resolved;
  for (std::string_view rest = text; !rest.empty();) {
    const auto item = std::ranges::find_if(
        unused, [rest](const PendingChatItem& other) { return rest.starts_with(other.token); });
    if (item == unused.end()) {
      resolved += rest.front();
      rest.remove_prefix(1);
      continue;
    }
    resolved += kChatLinkByte;
    rest.remove_prefix(item->token.size());
    ids.push_back(item->objectId);
    unused.erase(item);
  }
  return resolved;
}

void ZELGuiChat::address(const std::string& name) {
  std::string text = m_input->text();
  if (namesRecipient(text)) text.erase(0, endOfName(text, m_privatePartner) + 1);
  m_privatePartner = name;
  m_input->suggest("/" + name + " ");
  m_input->setText(m_input->text() + text);
}

void ZELGuiChat::offerPartner() {
  const std::string text = m_input->text();
  if (m_privatePartner.empty() || text.starts_with('/')) return;
  address(m_privatePartner);
  m_offeredName = text.empty() ? OfferedName::Alone : OfferedName::BeforeLine;
}

void ZELGuiChat::withdrawOfferedName() {
  const std::string text = m_input->text(), name = "/" + m_privatePartner + " ";
  const bool goes = m_offeredName == OfferedName::BeforeLine
                        ? text.starts_with(name)
                        : m_offeredName == OfferedName::Alone && text == name;
  if (goes) m_input->setText(text.substr(name.size()));
  m_offeredName = OfferedName::None;
}

// On the private tab no line is written without the name of the person who gets it. Who has emptied the field
// answers the person who has written since his own last line.
void ZELGuiChat::onTyped(FieldEvent event) {
  if (currentChannel() != ChatType::Private) return;
  const std::string text = m_input->text();
  if (event == FieldEvent::Inserted) {
    if (!text.starts_with('/')) offerPartner();
    // What is written on this tab is private, also behind a line that was begun on another one.
    if (m_offeredName == OfferedName::BeforeLine) m_offeredName = OfferedName::Alone;
  } else if (event == FieldEvent::Deleted && text.empty()) {
    const auto last = std::find_if(m_messages.rbegin(), m_messages.rend(), [](const ChatMessage& line) {
      return isPrivateChatType(line.type) && !line.senderName.empty();
    });
    if (last != m_messages.rend() && last->type != ChatType::OwnPrivate) m_privatePartner = last->senderName;
  }
}

void ZELGuiChat::onSendClicked() {
  std::string text(trimBlanks(m_input->text())), recipient;
  if (text.empty()) return;
  // Another "/Name" typed behind the suggested one replaces it.
  const std::string partner = "/" + m_privatePartner;
  if (text.starts_with(partner + " ") && namesRecipient(std::string_view(text).substr(partner.size() + 1))) {
    text.erase(0, partner.size() + 1);
    m_input->setText(text);
  }
  if (text == partner) return m_input->beginEditing();  // the line is still to be written
  uint32_t channel = currentChannel() == ChatType::All ? ChatType::Nearby : currentChannel();
  if (namesRecipient(text)) {
    const size_t blank = endOfName(text, m_privatePartner);
    recipient = text.substr(1, blank - 1);
    if (recipient.empty()) return;
    text = std::string(trimBlanks(std::string_view(text).substr(blank)));
    channel = ChatType::Private;
    m_privatePartner = recipient;
  } else if (channel == ChatType::Private) {
    recipient = m_privatePartner;
    if (recipient.empty())
      return ZELGameGuiManager::showToast(
          "Chưa chọn người nhận: bấm vào tên người chơi rồi chọn \"Chat riêng\", hoặc gõ /Tên nội dung.");
  }

  std::vector<uint32_t> itemIds;
  text = resolveItemTokens(ZELFaceInfo::getInstance()->escToPicChar(text), itemIds);
  if (text.size() > kMaxChatTextBytes) return ZELGameGuiManager::showToast("Nội dung đã quá dài!");
  if (isServerSilent() || !sendChatPacket(channel, text, recipient, itemIds))
    return ZELGameGuiManager::showToast("Mất kết nối với máy chủ, tin nhắn chưa được gửi.");
  // The server doesn't send a private line back.
  if (channel == ChatType::Private)
    addMessage({ChatType::OwnPrivate, 0, 1, recipient, text, {}, ownName(), linksTo(itemIds), 0});
  const bool goesOn = currentChannel() == ChatType::Private;  // on other tabs, the next line is for the tab
  m_offeredName = goesOn ? OfferedName::Alone : OfferedName::None;
  m_input->suggest(goesOn ? "/" + recipient + " " : "");
  m_pendingItems.clear();
  closePickers();
  scrollToBottom();
}

void ZELGuiChat::closePickers() {
  if (m_facePanel->isVisible()) onEmojiToggle();
  closeItemPicker();
}

bool ZELGuiChat::sendChatPacket(uint32_t channel, const std::string& text, const std::string& recipient,
                                const std::vector<uint32_t>& itemIds) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  const std::vector<ChatItemLink> links = linksTo(itemIds);
  ChatRequest request{};
  request.type = channel;
  request.senderId = player ? player->m_tempId : 0;
  request.linkCount = static_cast<uint8_t>(links.size());
  request.name.set(recipient.empty() ? ownName() : recipient);
  request.text.set(text);
  MessageBuilder message(request);
  for (const ChatItemLink& link : links)
    message.add(
        ChatLinkRecord{link.baseId, link.objectId, fixedText<32>(link.name), link.attrByte, link.attrWord});
  return send(message);
}
