#include "scene/entities/Titles.h"

namespace {

constexpr size_t kOfficeTitleSize = 32;
constexpr unsigned kMale = 1, kFemale = 2;

std::string trimmed(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\n\r";
  const size_t first = text.find_first_not_of(kBlanks);
  if (first == std::string_view::npos) return {};
  return std::string(text.substr(first, text.find_last_not_of(kBlanks) - first + 1));
}

}  // namespace

std::string shownTitle(const MapUserInfo& user) { return trimmed(user.title.view()); }

std::string officeTitle(const MapUserInfo& user) {
  return trimmed(textIn({user.title.bytes, kOfficeTitleSize}));
}

bool hasImperialTitle(const MapUserInfo& user) {
  const std::string title = officeTitle(user);
  return (title.ends_with("Hoàng đế") && (user.charType & kMale)) ||
         (title.ends_with("Nữ hoàng") && (user.charType & kFemale));
}

bool hasRoyalTitle(const MapUserInfo& user) {
  const std::string title = officeTitle(user);
  return title.ends_with("Quốc vương") || title.ends_with("Nữ vương") || hasImperialTitle(user);
}
