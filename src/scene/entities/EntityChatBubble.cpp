// ZELEntity: what a figure says, with faces between the letters.
#include "protocol/Chat.h"
#include "render/catalogs/ZELFaceInfo.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELEntity.h"

namespace {

constexpr int kUnitsPerLine = 45;  // letters and faces
constexpr float kLineHeight = 20, kFaceHeight = 16, kPadding = 5;

using Line = std::vector<Node*>;

// Gathers letters and faces into lines of nodes. Letters collect in `m_run` and become one label
// when a face, a line's end or `finish` calls `endRun`, which keeps the nodes in reading order.
// `m_lines` starts with one empty line, so `back()` has a line to add to until `finish` moves them
// out.
class LineBreaker {
 public:
  explicit LineBreaker(Color3B color) : m_color(color) {}

  void addText(std::string_view unit) {
    m_run += unit;
    count();
  }
  void addFace(Node* face) {
    endRun();
    m_lines.back().push_back(face);
    count();
  }
  void endLine() {
    endRun();
    m_lines.emplace_back();
    m_units = 0;
  }
  std::vector<Line> finish() {
    // The waiting letters become a label first. Then empty lines at the end are dropped, but the
    // first stays, so an empty text still gives one line.
    endRun();
    while (m_lines.size() > 1 && m_lines.back().empty()) m_lines.pop_back();
    return std::move(m_lines);
  }

 private:
  void count() {
    // The unit is already in the line when it is counted, so the 45th ends it.
    if (++m_units < kUnitsPerLine) return;
    // The last word goes on to the next line, unless it fills this one.
    const size_t blank = m_run.rfind(' ');
    // A blank at the very start is no place to break, as nothing would be left before it. After a
    // face the run is empty, and the line simply ends.
    const bool hasWords = blank != std::string::npos && blank > 0;
    // From the run "ab cd", "ab" stays, "cd" moves on and the blank between them disappears.
    const std::string rest = hasWords ? m_run.substr(blank + 1) : "";
    if (hasWords) m_run.resize(blank);
    endLine();
    // Restored only after `endLine`, which would otherwise put these letters into the old line and
    // set their count to 0.
    m_run = rest;
    // Bytes of the form 10xxxxxx continue a UTF-8 letter and aren't counted: "Mã" has three bytes
    // but two units.
    m_units = static_cast<int>(std::ranges::count_if(rest, [](char byte) { return (byte & 0xC0) != 0x80; }));
  }
  void endRun() {
    if (m_run.empty()) return;
    m_lines.back().push_back(
        Label::create(std::exchange(m_run, {}), {.size = 14, .color = m_color, .font = kEntityFont}));
  }

  Color3B m_color;
  std::vector<Line> m_lines{1};
  std::string m_run;
  int m_units = 0;
};

std::string withItemLinksNamed(const std::string& text) {
  std::string result;
  for (const char byte : text) {
    if (byte == kChatLinkByte) {
      result += "[Vật phẩm]";
    } else {
      result += byte;
    }
  }
  return result;
}

// Adds the letter or face at the position and returns its length in bytes.
size_t addUnit(LineBreaker& lines, std::string_view text, size_t position) {
  const ZELFaceInfo* faces = ZELFaceInfo::getInstance();
  uint32_t letter = 0;
  size_t length = 0;
  // A byte that can't be decoded is skipped alone, so that the loop in `layOut` moves on.
  if (!ZELFaceInfo::decodeUtf8(text, position, letter, length)) return 1;

  if (letter >= ZELFaceInfo::kFirstFaceChar && letter <= ZELFaceInfo::kLastFaceChar) {
    const auto id = static_cast<int>(letter - ZELFaceInfo::kFirstFaceChar);
    if (Node* face = faces->createFaceNode(id, kFaceHeight)) {
      lines.addFace(face);
    } else {
      // Without a picture the face appears as its first escape code, or else as the character
      // itself.
      const ZELFaceEntry* entry = faces->getFaceById(id);
      lines.addText(entry && !entry->escapes.empty() ? entry->escapes.front()
                                                     : text.substr(position, length));
    }
    return length;
  }
  size_t codeLength = 0;
  const int id = faces->matchEscAt(text, position, codeLength);
  if (Node* face = id >= 0 ? faces->createFaceNode(id, kFaceHeight) : nullptr) {
    lines.addFace(face);
    // The whole escape code is consumed, not just the letter decoded at its start.
    return codeLength;
  }
  if (letter == '\n') {
    lines.endLine();
  } else {
    lines.addText(text.substr(position, length));
  }
  return length;
}

float widthOf(const Line& line) {
  float width = 0;
  for (const Node* item : line) width += item->box().width;
  return width;
}

// Fills the node, centered on its origin, and returns the size used.
Size layOut(const std::string& text, Color3B color, Node& content) {
  LineBreaker breaker(color);
  for (size_t position = 0; position < text.size();) position += addUnit(breaker, text, position);
  const std::vector<Line> lines = breaker.finish();

  Size size{1, kLineHeight * static_cast<float>(lines.size())};
  // `y` is the middle of a line. Two lines are 40 high, so they lie at 10 and -10.
  float y = (size.height - kLineHeight) / 2;
  for (const Line& line : lines) {
    const float width = widthOf(line);
    float x = -width / 2;
    for (Node* item : line) {
      item->setAnchor({0, 0.5f});
      content.add(item, {x, y});
      x += item->box().width;
    }
    size.width = std::max(size.width, width);
    y -= kLineHeight;
  }
  return size;
}

}  // namespace

void ZELEntity::showChatBubble(const std::string& text, Color3B color, float seconds) {
  if (!m_chatBubble) {
    m_chatBubble = add(make<Node>(), {0, 160}, 100);
    m_chatBubble->setName(kChatBubbleName);
    m_chatBubble->setGlobalZ(kHeadTextGlobalZ);
    m_chatBubbleBack = m_chatBubble->add(LayerColor::create({0, 0, 0, 180}, {1, 1}), {}, -1);
  }
  // The bubble and its back are kept for the next text; only the content is built anew.
  if (m_chatBubbleContent) m_chatBubbleContent->removeFromParent();
  m_chatBubbleContent = m_chatBubble->add(make<Node>(), {});

  const Size size = layOut(withItemLinksNamed(text), color, *m_chatBubbleContent);
  m_chatBubbleBack->setSize({size.width + 2 * kPadding, size.height + 2 * kPadding});
  // Further lines are added at the top, so that the bubble leaves the name free.
  const float bottom = -kPadding;
  // One line of text spans -5 to 15; the back starts at -10 and is 30 high, which leaves the
  // padding on both sides.
  m_chatBubbleBack->setPosition({-kPadding - size.width / 2, bottom - kPadding});
  m_chatBubbleContent->setPosition({0, bottom + size.height / 2});

  // The timer of the text before must go, or it would hide this one too early.
  m_chatBubble->stopActions();
  m_chatBubble->setVisible(true);
  m_chatBubble->run(act::sequence({act::delay(seconds), act::hide()}));
}
