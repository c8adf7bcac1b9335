#pragma once
// What differs between a guild and a family.
#include <string>

#include "model/social/Group.h"

struct GroupTraits {
  GroupMessages messages;
  std::string caption;    // of tabs and menus
  std::string noun;       // in titles and questions
  std::string plainNoun;  // in running text
  std::string standing;   // what the ranking compares
  std::string election;
};

inline const GroupTraits& traitsOf(GroupKind kind) {
  static const GroupTraits kGuild{kGuildMessages, "Bang Hội",     "Bang hội",
                                  "bang hội",     "Độ phồn vinh", "Bầu Bang Chủ"};
  static const GroupTraits kFamily{kFamilyMessages, "Gia Tộc",    "Gia tộc",
                                   "gia tộc",       "Thanh danh", "Bầu Tộc Trưởng"};
  return kind == GroupKind::Guild ? kGuild : kFamily;
}
