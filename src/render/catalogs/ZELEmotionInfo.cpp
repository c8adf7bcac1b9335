/*
 * Loads the emotion list once and answers lookups by key. Each getInstance call goes through
 * loadFromFile, whose flag stops all but the first read, even if that one failed.
 */
#include "render/catalogs/ZELEmotionInfo.h"

#include "core/Singleton.h"
#include "render/DataText.h"
#include "render/Xml.h"

ZELEmotionInfo* ZELEmotionInfo::getInstance() {
  auto& catalog = singleton<ZELEmotionInfo>();
  catalog.loadFromFile();
  return &catalog;
}

void ZELEmotionInfo::loadFromFile() {
  if (m_loaded) return;
  m_loaded = true;
  parseXml(readDataText("datas/emotiondesc.xml"));
}

void ZELEmotionInfo::parseXml(std::string_view text) {
  tinyxml2::XMLDocument document;
  if (!parseXmlText(document, text)) return;
  for (const auto* icon : childElements(document.FirstChildElement("emotion"), "icon")) {
    const auto id = intAttribute(icon, "id");
    // Skips ids whose key would overflow 32 bits; id 5 gets key 1005.
    if (!id || *id > INT32_MAX - kKeyBase) continue;
    // A repeated id reuses its entry: the animation is set anew, but texts missing from the later
    // element keep their earlier values.
    stEmotionDesc& emotion = m_emotions[*id + kKeyBase];
    emotion.animation = intAttribute(icon, "animation").value_or(*id);
    if (const char* value = icon->Attribute("music")) emotion.music = value;
    if (const char* value = icon->Attribute("desc1")) emotion.desc1 = value;
    if (const char* value = icon->Attribute("desc2")) emotion.desc2 = value;
    if (const char* value = icon->Attribute("desc3")) emotion.desc3 = value;
  }
}

// Expects the key, not the file's id: 1005 for id 5.
int ZELEmotionInfo::getAnimation(int key) const {
  const auto emotion = m_emotions.find(key);
  return emotion == m_emotions.end() ? 0 : emotion->second.animation;
}
