/*
 * Caches interface texts for one language file at a time. When language_mobile changes, the cache
 * is replaced, so references returned earlier must not be kept across a change.
 */
#include "older/world/shell/LanguageText.h"

#include <map>

#include "core/Global.h"
#include "core/text/CXmlStream.h"

namespace {

struct Language {
  std::string file;
  std::map<std::string, std::string, std::less<>> texts;  // those asked for so far
};
Global<Language> s_language;

}  // namespace

const std::string& languageText(const char* key) {
  if (s_language->file != language_mobile) *s_language = {.file = language_mobile};
  const auto found = s_language->texts.find(key);
  if (found != s_language->texts.end()) return found->second;
  const char* text = CXmlStream::GetStringByKeyFromFile(language_mobile.c_str(), key);
  // A missing key is cached as "" too, so it isn't looked up again.
  return s_language->texts[key] = text ? text : "";
}
