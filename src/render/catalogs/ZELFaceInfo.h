#pragma once
// The chat faces: "datas/face.xml", read on first use. Players type a face as an escape code such as "#12";
// chat text carries it as the private-use character U+F000 + id.
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {
class Node;
}

struct ZELFaceEntry {
  int32_t id = 0;
  int32_t pic = 0;  // frame in group 2 of the icon pack; negative: none
  std::vector<std::string> escapes;
};

class ZELFaceInfo {
 public:
  static constexpr uint32_t kFirstFaceChar = 0xF000, kLastFaceChar = 0xFFFF;

  static ZELFaceInfo* getInstance();

  const std::vector<ZELFaceEntry>& entries() const { return m_entries; }  // in file order
  const ZELFaceEntry* getFaceById(int id) const;                          // null: none

  // False at the end of the text, and where no complete sequence starts.
  static bool decodeUtf8(std::string_view text, size_t position, uint32_t& codePoint, size_t& length);
  // The face whose escape code starts at the position, or -1. The longest code wins.
  int matchEscAt(std::string_view text, size_t position, size_t& length) const;
  std::string escToPicChar(std::string_view text) const;
  std::string picCharToEsc(std::string_view text) const;

  // An animated picture, scaled down to that height (0: full size); null when the face has none.
  engine::Node* createFaceNode(int id, float height) const;

  void parseXml(std::string_view text);

 private:
  void load();

  std::vector<ZELFaceEntry> m_entries;
  std::map<int32_t, size_t> m_indexById;
  std::vector<std::pair<std::string, int32_t>> m_escapeList;  // code and face id, longest code first
  bool m_loaded = false;
};
