#pragma once
// Interface texts by key, from XML property lists. Main thread.
#include <map>
#include <string>

#include "engine/base.h"

extern std::string language_mobile;  // the main string table
extern std::string language_Btn;     // the buttons' texts

class StringTable : public engine::Ref {
 public:
  bool init(const char* path);  // false: no texts
  const char* find(const char* key) const;
  const char* findForLanguage(const char* key);

 private:
  std::map<std::string, std::string> m_texts, m_chinese;
};

// A returned text is valid until the end of the frame in which its table is released, so copy it or use it at
// once. A missing key returns null.
class CXmlStream {
 public:
  explicit CXmlStream(const char* path);
  const char* GetStringByKey(const char* key);

  // These reload the file on each call. The first one returns GB2312 in the Chinese edition.
  static const char* GetStringByKeyFromFile(const char* path, const char* key);
  static const char* GetStringByKeyFromFile_old(const char* path, const char* key);

 private:
  engine::RefPtr<StringTable> m_table;
};
