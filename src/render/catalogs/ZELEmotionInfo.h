#pragma once
// The emotions that a character can show over its head: "datas/emotiondesc.xml", read on first use.
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

struct stEmotionDesc {
  int32_t animation = 0;
  std::string music, desc1, desc2, desc3;
};

class ZELEmotionInfo {
 public:
  static constexpr int32_t kKeyBase = 1000;  // messages carry the key: the file's id + kKeyBase

  static ZELEmotionInfo* getInstance();

  int getAnimation(int key) const;                                                 // 0: no such emotion
  const std::map<int32_t, stEmotionDesc>& emotions() const { return m_emotions; }  // by key
  void parseXml(std::string_view text);

 private:
  void loadFromFile();

  std::map<int32_t, stEmotionDesc> m_emotions;
  bool m_loaded = false;
};
