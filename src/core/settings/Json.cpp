#include "core/settings/Json.h"

#include <cstdlib>
#include <string>

namespace {

// Parses numbers itself: RapidJSON reads outside its table of powers when an exponent overflows.
struct Builder : rapidjson::Document {
  bool RawNumber(const char* digits, rapidjson::SizeType length, bool /*copy*/) {
    return Double(std::strtod(std::string(digits, length).c_str(), nullptr));
  }
};

}  // namespace

rapidjson::Document parseJson(std::string_view text) {
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  const std::string terminated(text);
  Builder builder;
  auto read = [&](rapidjson::Document&) {
    constexpr unsigned kFlags = rapidjson::kParseIterativeFlag | rapidjson::kParseNumbersAsStringsFlag;
    rapidjson::StringStream stream(terminated.c_str());
    return !rapidjson::Reader().Parse<kFlags>(stream, builder).IsError();
  };
  return std::move(builder.Populate(read));
}
