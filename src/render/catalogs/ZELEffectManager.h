#pragma once
// Named sprite effects, and the one that each NPC type shows over its head: "datas/effect.xml", read on first
// use, on top of sixteen built-in entries.
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

class ZELEffectManager {
 public:
  struct Effect {
    std::string fileName;  // the pack
    int32_t group = 0, frame = 0;
    int32_t offsetX = 0, offsetY = 0;
  };

  static ZELEffectManager* getInstance();

  void load();                                       // only the first call does anything
  const Effect* getEffect(const std::string& name);  // null: none
  std::string effectNameForNpcType(int npcType);     // "": none
  bool parseXml(std::string_view text);              // true when it stored at least one effect

 private:
  void installBuiltinDefaults();

  std::unordered_map<std::string, Effect> m_effects;
  std::unordered_map<int32_t, std::string> m_nameByNpcType;
  bool m_loaded = false;
};
