#include "sandbox/realm/older/OlderText.h"

#include "core/text/Translate.h"
#include "engine/base/Text.h"

namespace realm {

std::string toUtf8(const std::string& name) {
  std::string_view rest = name;
  while (!rest.empty())
    if (engine::nextLetter(rest) == '?') {
      std::string text = convertText(name, "TCVN", "utf-8");
      while (text.ends_with(' ')) text.pop_back();
      return text;
    }
  return name;
}

}  // namespace realm
