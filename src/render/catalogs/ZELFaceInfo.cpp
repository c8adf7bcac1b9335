/*
 * Loads the chat faces and converts their codes in both directions between typed text and
 * private-use characters. The first getInstance call parses the file into a list of faces, an
 * index by id and a list of escape codes sorted by length. escToPicChar depends on that order
 * through matchEscAt, while picCharToEsc goes through decodeUtf8 and the index. createFaceNode
 * uses the same index to build the picture.
 */
#include "render/catalogs/ZELFaceInfo.h"

#include <bit>

#include "core/Singleton.h"
#include "render/DataText.h"
#include "render/Xml.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr int kFaceGroup = 2;
constexpr float kFrameSeconds = 0.12f;

void log(const std::string& text) { logLine(LogLevel::Info, "render", text); }

// Always three bytes: ids above 4095 wrap within 16 bits.
void appendFaceChar(std::string& text, int id) {
  // Encodes U+F000 + id as UTF-8. For ids below 4096 the division gives 0, and -1 masked to four
  // bits is 15, hence the lead byte 0xEF: id 12 becomes EF 80 8C, which is U+F00C.
  text += static_cast<char>(0xE0 | ((id / 4096 - 1) & 0x0F));
  text += static_cast<char>(0x80 | ((id / 64) & 0x3F));
  text += static_cast<char>(0x80 | (id & 0x3F));
}

}  // namespace

ZELFaceInfo* ZELFaceInfo::getInstance() {
  auto& catalog = singleton<ZELFaceInfo>();
  catalog.load();
  return &catalog;
}

void ZELFaceInfo::load() {
  if (m_loaded) return;
  // Stays set when the file can't be read, so the message is logged once and the catalog remains
  // empty.
  m_loaded = true;
  const std::string text = readDataText("datas/face.xml");
  if (text.empty())
    return log("[ZELFaceInfo] Khong doc duoc datas/face.xml (ca file roi lan trong datas.pak)");
  parseXml(text);
}

void ZELFaceInfo::parseXml(std::string_view text) {
  tinyxml2::XMLDocument document;
  if (!parseXmlText(document, text))
    return log(textf("[ZELFaceInfo] face.xml loi cu phap (ma loi tinyxml2 = %d)",
                     static_cast<int>(document.ErrorID())));
  const auto* root = document.FirstChildElement("faces");
  if (!root) return log("[ZELFaceInfo] face.xml khong co node goc <faces>");

  for (const auto* face : childElements(root, "face")) {
    const auto id = intAttribute(face, "id"), pic = intAttribute(face, "pic");
    if (!id || !pic) continue;
    // The size before the insertion is the new entry's index. When an id repeats, the later face
    // wins in lookups, though both stay in the list.
    m_indexById[*id] = m_entries.size();
    ZELFaceEntry& entry = m_entries.emplace_back(ZELFaceEntry{*id, *pic});
    for (const auto* escape : childElements(face, "esc")) {
      const char* code = escape->GetText();
      if (!code || !*code) continue;
      entry.escapes.emplace_back(code);
      m_escapeList.emplace_back(code, *id);
    }
  }
  // Puts "#12" before "#1", so that the first match is the longest. The stable sort keeps file
  // order among equal lengths, so of two identical codes the earlier one wins.
  std::ranges::stable_sort(m_escapeList, std::greater(),
                           [](const auto& escape) { return escape.first.size(); });
  log(textf("[ZELFaceInfo] Da nap %d mat cuoi, %d chuoi go tat tu face.xml",
            static_cast<int>(m_entries.size()), static_cast<int>(m_escapeList.size())));
}

// The pointer leads into a vector, so another parseXml call may invalidate it.
const ZELFaceEntry* ZELFaceInfo::getFaceById(int id) const {
  const auto index = m_indexById.find(id);
  return index == m_indexById.end() ? nullptr : &m_entries[index->second];
}

// Writes codePoint and length only on success; picCharToEsc relies on that for its preset length
// of 1.
bool ZELFaceInfo::decodeUtf8(std::string_view text, size_t position, uint32_t& codePoint, size_t& length) {
  if (position >= text.size()) return false;
  const auto first = static_cast<uint8_t>(text[position]);
  const auto leadingOnes = static_cast<size_t>(std::countl_one(first));
  const size_t bytes = std::max<size_t>(leadingOnes, 1);
  // One leading 1 bit marks a continuation byte, which can't start a sequence. The subtraction
  // can't wrap, because position is below the size here.
  if (leadingOnes == 1 || leadingOnes > 4 || bytes > text.size() - position) return false;

  // The mask keeps the payload bits of the first byte: 0x0F for a three-byte sequence. EF 80 8C
  // gives 15, then 960, then 61452, which is U+F00C.
  uint32_t value = first & (0x7Fu >> leadingOnes);
  for (size_t i = 1; i < bytes; ++i) {
    const auto next = static_cast<uint8_t>(text[position + i]);
    if ((next & 0xC0) != 0x80) return false;
    value = value << 6 | (next & 0x3F);
  }
  codePoint = value;
  length = bytes;
  return true;
}

// Codes that don't begin with '#' never match. In "#123", with "#1" and "#12" known, it finds
// "#12" and sets length to 3.
int ZELFaceInfo::matchEscAt(std::string_view text, size_t position, size_t& length) const {
  if (position >= text.size() || text[position] != '#') return -1;
  for (const auto& [code, id] : m_escapeList) {
    if (!text.substr(position).starts_with(code)) continue;
    length = code.size();
    return id;
  }
  return -1;
}

std::string ZELFaceInfo::escToPicChar(std::string_view text) const {
  std::string result;
  for (size_t position = 0; position < text.size();) {
    size_t length = 0;
    if (const int id = matchEscAt(text, position, length); id >= 0) {
      appendFaceChar(result, id);
      position += length;
    } else {
      // Copying single bytes keeps longer UTF-8 characters whole, since '#' never occurs inside
      // one.
      result += text[position++];
    }
  }
  return result;
}

std::string ZELFaceInfo::picCharToEsc(std::string_view text) const {
  std::string result;
  for (size_t position = 0; position < text.size();) {
    uint32_t codePoint = 0;
    size_t length = 1;
    const bool isFace = decodeUtf8(text, position, codePoint, length) && codePoint >= kFirstFaceChar &&
                        codePoint <= kLastFaceChar;
    const ZELFaceEntry* face = isFace ? getFaceById(static_cast<int>(codePoint - kFirstFaceChar)) : nullptr;
    // Writes the face's first code, so a face typed with another of its codes comes back with the
    // first. Unknown faces and those without codes keep their character.
    if (face && !face->escapes.empty())
      result += face->escapes.front();
    else
      result += text.substr(position, length);
    position += length;
  }
  return result;
}

Node* ZELFaceInfo::createFaceNode(int id, float height) const {
  const ZELFaceEntry* face = getFaceById(id);
  if (!face || face->pic < 0) return nullptr;
  Sprite* sprite = ZELPakManager::getInstance()->createAnimationSprite(
      {"data\\icons.gl", kFaceGroup, face->pic}, kFrameSeconds);
  // Also keeps the division below from meeting a height of 0.
  if (!sprite || sprite->size().width < 1 || sprite->size().height < 1) return nullptr;

  // Only shrinks: a picture 40 high gets scale 0.5 for height 20, but 1 for height 60.
  const float scale = height > 0 ? std::min(height / sprite->size().height, 1.f) : 1;
  sprite->setScale(scale);
  sprite->setAnchor({0, 0});
  Node* node = make<Node>();
  node->setSize(sprite->size() * scale);
  node->addChild(sprite);
  return node;
}
