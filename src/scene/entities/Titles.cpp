/*
 * Reads a character's rank from the ending of its title, so other words may stand before the rank;
 * the royal check builds on the imperial one.
 */
#include "scene/entities/Titles.h"

#include "core/text/Trim.h"

namespace {

constexpr size_t kOfficeTitleSize = 32;
constexpr unsigned kMale = 1, kFemale = 2;

}  // namespace

std::string shownTitle(const MapUserInfo& user) { return std::string(trimBlanks(user.title.view())); }

std::string officeTitle(const MapUserInfo& user) {
  return std::string(trimBlanks(textIn({user.title.bytes, kOfficeTitleSize})));
}

bool hasImperialTitle(const MapUserInfo& user) {
  const std::string title = officeTitle(user);
  return (title.ends_with("Hoàng đế") && (user.charType & kMale)) ||
         (title.ends_with("Nữ hoàng") && (user.charType & kFemale));
}

bool hasRoyalTitle(const MapUserInfo& user) {
  const std::string title = officeTitle(user);
  // Unlike the imperial titles, these two are accepted without a look at the sex bits.
  return title.ends_with("Quốc vương") || title.ends_with("Nữ vương") || hasImperialTitle(user);
}
