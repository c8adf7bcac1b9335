/*
 * Holds the messages and texts of guilds and families in two tables of the same shape. Code that
 * serves both kinds can call traitsOf() once and read the fields, as groupRankingText() does,
 * instead of branching at each text. Both tables are compile-time constants, so a reference to one
 * stays valid for the whole run.
 */
#pragma once
// What differs between a guild and a family.
#include "model/social/Group.h"

// The tables name the fields in this order, as C++ demands of such initializers. A pointer that a
// table leaves out would be null, so a new field needs a text in both.
struct GroupTraits {
  GroupMessages messages;
  const char *caption, *standing, *election, *noGroup;
  const char *namePrompt, *founded, *guideTitle, *guideHint, *noteTitle;
  const char *invitePrompt, *inviteSent;
  // Each takes one %s: with "An", the guild's invitation asks about "Bang hội [An]".
  const char *invitation, *application;  // formats that take the group's or the applicant's name
  const char *applicationRefused, *noun, *expelled;
  // Both end in a line break, because groupRankingText() appends the first row straight after
  // them.
  const char *countryRanking, *worldRanking;
};

inline constexpr GroupTraits kGuildTraits{
    .messages = kGuildMessages,
    .caption = "Bang Hội",
    .standing = "Độ phồn vinh",
    .election = "Bầu Bang Chủ",
    .noGroup = "Bạn chưa có Bang hội.\nTạo mới hoặc tìm bang hội để xin gia nhập.",
    .namePrompt = "Tên Bang hội mới",
    .founded = "Lập Bang hội thành công!",
    .guideTitle = "Hướng dẫn Bang hội",
    .guideHint = "Đây là nơi nhập hướng dẫn bang hội",
    .noteTitle = "Công cáo Bang hội",
    .invitePrompt = "Mời vào Bang hội",
    .inviteSent = "Đang chờ đối phương chấp nhận lời mời vào bang hội!",
    .invitation = "Bạn được mời gia nhập Bang hội [%s]. Đồng ý?",
    .application = "[%s] xin gia nhập Bang hội của bạn. Đồng ý?",
    .applicationRefused = "Yêu cầu gia nhập bang hội đã bị từ chối.",
    .noun = "Bang hội",
    .expelled = "Bạn đã bị khai trừ khỏi Bang hội.",
    .countryRanking = "BXH Bang hội quốc gia:\n",
    .worldRanking = "BXH Bang hội thế giới:\n",
};

inline constexpr GroupTraits kFamilyTraits{
    .messages = kFamilyMessages,
    .caption = "Gia Tộc",
    .standing = "Thanh danh",
    .election = "Bầu Tộc Trưởng",
    .noGroup = "Bạn chưa có Gia tộc.\nTạo mới hoặc tìm gia tộc để xin gia nhập.",
    .namePrompt = "Tên Gia tộc mới",
    .founded = "Lập Gia tộc thành công!",
    .guideTitle = "Hướng dẫn Gia tộc",
    .guideHint = "Đây là nơi nhập hướng dẫn gia tộc",
    .noteTitle = "Công cáo Gia tộc",
    .invitePrompt = "Mời vào Gia tộc",
    .inviteSent = "Đang chờ đối phương chấp nhận lời mời vào gia tộc!",
    .invitation = "Bạn được mời gia nhập Gia tộc [%s]. Đồng ý?",
    .application = "[%s] xin gia nhập Gia tộc của bạn. Đồng ý?",
    .applicationRefused = "Yêu cầu gia nhập gia tộc đã bị từ chối.",
    .noun = "Gia tộc",
    .expelled = "Bạn đã bị khai trừ khỏi Gia tộc.",
    .countryRanking = "BXH Gia tộc quốc gia:\n",
    .worldRanking = "BXH Gia tộc thế giới:\n",
};

// Any kind but Guild gets the family's table, so a third kind would need its own case here.
constexpr const GroupTraits& traitsOf(GroupKind kind) {
  return kind == GroupKind::Guild ? kGuildTraits : kFamilyTraits;
}
