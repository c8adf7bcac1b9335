// What depends on a line's channel or on its sender's code.
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"

namespace {

// Answers what depends on a line's channel type or on its sender's code from constant tables. Tab,
// label, prefix and player-channel colour go through channelOf, so one row of kChannels settles
// how a channel behaves. Lines on the system tab take their colour from the code instead.
// getChatDisplayInfo compares the code with the office ranges first and with the country list
// after them. No state is kept, so the calls need no order.
constexpr Color3B kGray{200, 200, 200};

struct Channel {
  uint32_t type;
  // Equal to the type for a channel with a tab of its own, else the tab that shows its lines:
  // Popup lines appear under System.
  uint32_t tab;
  // Empty for a type without its own tab. It must not be null, because tabLabelForType builds a
  // std::string from it; the same holds for the prefix.
  const char* tabLabel;
  const char* prefix;
  Color3B color = kGray;  // system channels take theirs from the line's code
};

constexpr Channel kChannels[] = {
    {ChatType::All, ChatType::All, "Tất cả", ""},
    {ChatType::PrivateFromServer, ChatType::Private, "", ""},
    {ChatType::Nearby, ChatType::Nearby, "Lân cận", "", {255, 255, 255}},
    {ChatType::Team, ChatType::Team, "Tổ đội", "[Tổ đội] ", {152, 244, 23}},
    {ChatType::Friends, ChatType::Friends, "Hảo hữu", "[Hảo hữu] ", {0, 127, 255}},
    {ChatType::GameMaster, ChatType::System, "", "[GM] "},
    {ChatType::System, ChatType::System, "Hệ thống", "[Hệ thống] "},
    {ChatType::Guild, ChatType::Guild, "Bang", "[Bang hội] ", {52, 255, 187}},
    {ChatType::Popup, ChatType::System, "", "[Thông báo] "},
    {ChatType::PrivateNotice, ChatType::Private, "", ""},
    {ChatType::Private, ChatType::Private, "Riêng tư", "[Riêng tư] ", {255, 72, 24}},
    {ChatType::OwnPrivate, ChatType::Private, "", "Gửi "},  // the name is the recipient's
    {ChatType::Country, ChatType::Country, "Quốc gia", "[Quốc gia] ", {255, 209, 0}},
    {ChatType::Area, ChatType::Area, "Khu vực", "[Khu vực] ", {0, 255, 0}},
    {ChatType::Family, ChatType::Family, "Gia tộc", "[Gia tộc] ", {255, 98, 124}},
    {ChatType::World, ChatType::World, "Thế giới", "[Thế giới] ", {255, 240, 160}},
    {ChatType::Automatic, ChatType::System, "", "[Tự động] "},
    {ChatType::Battlefield, ChatType::System, "", "[Chiến trường] "},
    {ChatType::SystemA, ChatType::System, "", ""},
    {ChatType::SystemB, ChatType::System, "", ""},
    {ChatType::SystemAlert, ChatType::System, "", ""},
    {ChatType::Notice, ChatType::System, "", "[Thông báo] "},
};

const Channel& channelOf(uint32_t type) {
  // Static, because a reference to it is returned. With the tab All, an unlisted type counts
  // neither as system nor as private nor as player chat.
  static constexpr Channel kUnknown{ChatType::All, ChatType::All, "", ""};
  for (const Channel& channel : kChannels)
    if (channel.type == type) return channel;
  return kUnknown;
}

constexpr uint32_t kFailureCode = 11, kFirstRewardCode = 12, kLastRewardCode = 18;

struct Office {
  // Both ends belong to the range. The ranges don't overlap, so the order of the rows doesn't
  // matter.
  uint32_t firstCode, lastCode;
  const char* title;
  Color3B color;
  // Null means that the office has the same title in both forms.
  const char* secondTitle = nullptr;
};

constexpr uint32_t kSecondTitleForm = 2;
constexpr Color3B kOfficial{79, 170, 81}, kConsort{214, 146, 223}, kSecondTitleColor{255, 0, 255};
constexpr Office kOffices[] = {
    {36, 37, "Bổ đầu", kOfficial},
    {38, 39, "Ngự sử đại phu", kOfficial},
    {40, 40, "Nguyên soái", kOfficial},
    {41, 41, "Tể tướng", kOfficial},
    {42, 42, "Thành chủ", kOfficial},
    {43, 43, "Quốc vương", {255, 128, 64}, "Nữ vương"},
    {44, 44, "Vương hậu", kConsort, "Vương phu"},
    {45, 45, "Hoàng đế", {70, 70, 255}, "Nữ hoàng"},
    {46, 46, "Hoàng hậu", kConsort, "Hoàng phu"},
};

constexpr uint32_t kFirstCountryCode = 47;
// The position is the code minus 47, so the order is fixed: 47 is the first name and 56 the last.
constexpr const char* kCountries[] = {"Tống quốc", "Ngụy quốc", "Tề quốc",    "Yên quốc", "Đường quốc",
                                      "Hán quốc",  "Ngô quốc",  "Triệu quốc", "Chu quốc", "Sở quốc"};

}  // namespace

bool isSystemNotificationChatType(uint32_t type) { return channelOf(type).tab == ChatType::System; }

bool isPrivateChatType(uint32_t type) { return channelOf(type).tab == ChatType::Private; }

std::string ZELGuiChat::tabLabelForType(uint32_t type) { return channelOf(type).tabLabel; }

std::string ZELGuiChat::getChannelPrefix(uint32_t type) { return channelOf(type).prefix; }

bool ZELGuiChat::matchesTab(uint32_t type, uint32_t tabType) {
  // A Popup line matches All, System and its own type, but not Team.
  return tabType == ChatType::All || type == tabType || channelOf(type).tab == tabType;
}

bool ZELGuiChat::isPlayerChatType(uint32_t type) {
  const uint32_t tab = channelOf(type).tab;
  return tab != ChatType::All && tab != ChatType::System;
}

Color4B ZELGuiChat::getColorForType(uint32_t type, uint32_t code) {
  if (!isSystemNotificationChatType(type)) return channelOf(type).color;
  // Tested before the alert type, so a SystemAlert line with code 12 is green and not red.
  if (code >= kFirstRewardCode && code <= kLastRewardCode) return {128, 255, 0};
  if (type == ChatType::SystemAlert || code == kFailureCode) return {255, 60, 60};
  return {255, 230, 80};
}

ChatDisplayInfo ZELGameGuiManager::getChatDisplayInfo(uint32_t code, uint32_t titleForm) {
  for (const Office& office : kOffices) {
    if (code < office.firstCode || code > office.lastCode) continue;
    // Code 43 in form 2 gives "Nữ vương", while 42 has no second title and stays "Thành chủ" in
    // its own colour.
    if (titleForm == kSecondTitleForm && office.secondTitle)
      return {.officeTitle = office.secondTitle, .officeColor = kSecondTitleColor};
    return {.officeTitle = office.title, .officeColor = office.color};
  }
  // The subtraction is unsigned, so one comparison checks both ends: 35 wraps round to 4294967284,
  // and 57 gives 10, which is past the last index.
  if (code - kFirstCountryCode < std::size(kCountries))
    return {.countryName = kCountries[code - kFirstCountryCode]};
  return {};
}
