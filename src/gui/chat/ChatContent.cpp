// Turns a chat text into text runs, faces and item links.
#include "gui/chat/ZELGuiChat.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "render/catalogs/ZELFaceInfo.h"
#include "res/tables/ZELTableManager.h"

namespace {

// Splits a chat text into styled text, face pictures and underlined item links, and adds them to a
// RichText in reading order. appendContentElements walks through the bytes, takes the next link
// for each link byte and leaves the rest to a ContentWriter. The writer gathers letters until a
// picture or link interrupts them, so the last ones reach the target only through a closing flush.
constexpr Color3B kLinkColor{60, 220, 90};
constexpr float kFaceExtraHeight = 2;

class ContentWriter {
 public:
  ContentWriter(RichText& target, Color3B color, float fontSize)
      : m_target(target), m_style{.size = fontSize, .color = color, .outline = 1} {}

  void addText(std::string_view text) { m_pending += text; }

  void addNode(Node* node) {
    // The gathered letters stand before the node and must be in the target first.
    flush();
    m_target.addNode(node);
  }

  void flush() { m_target.addText(std::exchange(m_pending, {}), m_style); }

  // Writes the face, escape code or letter at the position and returns its length in bytes.
  size_t addNext(std::string_view text, size_t at) {
    const ZELFaceInfo& faces = *ZELFaceInfo::getInstance();
    uint32_t letter = 0;
    size_t length = 0;
    if (!ZELFaceInfo::decodeUtf8(text, at, letter, length)) {
      // A byte that can't be decoded counts as one, so the caller's loop still moves on.
      length = 1;
    } else if (letter >= ZELFaceInfo::kFirstFaceChar && letter <= ZELFaceInfo::kLastFaceChar) {
      const auto id = static_cast<int>(letter - ZELFaceInfo::kFirstFaceChar);
      if (addFace(id)) return length;
      // A face without a picture is written as its first escape code; without a code, its letter
      // is handled like any other.
      if (const ZELFaceEntry* face = faces.getFaceById(id); face && !face->escapes.empty()) {
        addText(face->escapes.front());
        return length;
      }
    }
    size_t escapeLength = 0;
    const int escapedId = faces.matchEscAt(text, at, escapeLength);
    // A match of length 0 must not be returned, or the caller would stay at the same position for
    // good.
    if (escapedId >= 0 && escapeLength > 0 && addFace(escapedId)) return escapeLength;
    addText(text.substr(at, length));
    return length;
  }

 private:
  bool addFace(int id) {
    Node* const face = ZELFaceInfo::getInstance()->createFaceNode(id, m_style.size + kFaceExtraHeight);
    if (face) addNode(face);
    return face != nullptr;
  }

  RichText& m_target;
  TextStyle m_style;
  std::string m_pending;
};

}  // namespace

std::string ZELGuiChat::itemLinkDisplayName(const ChatItemLink& link) {
  const _ObjectBase* const base = ZELTableManager::getInstance()->getObjectBase(link.baseId);
  if (!base) return "Giao dịch vật phẩm";
  const size_t dash = link.name.find('-');
  // Keeps the link's name up to its first dash: "A-B" with the base name "X" becomes "A-X".
  return (dash == std::string::npos ? "" : link.name.substr(0, dash + 1)) + base->name.text();
}

void ZELGuiChat::appendContentElements(RichText* target, const std::string& text, Color3B color,
                                       float fontSize, const std::vector<ChatItemLink>& links,
                                       LinkNodes& linkNodes) {
  ContentWriter writer(*target, color, fontSize);
  std::string clipId;
  // A voice token stands for the whole text, so links are not looked at.
  if (int seconds = 0; ZELVoiceMessage::parseToken(text, clipId, seconds)) {
    writer.addText(ZELVoiceMessage::tokenPlainText(seconds));
    return writer.flush();
  }
  auto link = links.begin();
  for (size_t at = 0; at < text.size();) {
    if (text[at] != kChatLinkByte) {
      at += writer.addNext(text, at);
      continue;
    }
    ++at;
    // A link byte without a link left is dropped.
    if (link == links.end()) continue;
    Label* const label =
        Label::create(itemLinkDisplayName(*link), {.size = fontSize, .color = kLinkColor, .underline = true});
    writer.addNode(label);
    linkNodes.emplace_back(label, link->objectId);
    ++link;
  }
  writer.flush();
}
