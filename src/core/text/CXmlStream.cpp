/*
 * Looks up interface texts by key in a table that each CXmlStream loads from its XML file. In the
 * Chinese edition a text is converted to GB2312 when it is first asked for and then kept beside
 * the original.
 */
#include "core/text/CXmlStream.h"

#include "core/text/Translate.h"

std::string language_mobile = "string_vn.xml";
std::string language_Btn = "btn_string_vn.xml";

bool StringTable::init(const char* path) {
  if (path) m_texts = engine::app().files.readDictionary(path);
  return !m_texts.empty();
}

const char* StringTable::find(const char* key) const {
  const auto found = m_texts.find(key ? key : "");
  // A std::string can't be built from null, so a null key searches for "" and the first test then
  // rejects whatever is found.
  return key && found != m_texts.end() ? found->second.c_str() : nullptr;
}

const char* StringTable::findForLanguage(const char* key) {
  const char* text = find(key);
  if (!text || _clientlanguage != kChinese) return text;
  const auto [entry, isNew] = m_chinese.try_emplace(key);
  if (isNew) entry->second = convertText(text, "utf-8", "gb2312");
  return entry->second.c_str();
}

CXmlStream::CXmlStream(const char* path) : m_table(engine::make<StringTable>(path)) {}

const char* CXmlStream::GetStringByKey(const char* key) {
  return m_table ? m_table->findForLanguage(key) : nullptr;
}

const char* CXmlStream::GetStringByKeyFromFile(const char* path, const char* key) {
  return CXmlStream(path).GetStringByKey(key);
}

const char* CXmlStream::GetStringByKeyFromFile_old(const char* path, const char* key) {
  const CXmlStream stream(path);
  return stream.m_table ? stream.m_table->find(key) : nullptr;
}
