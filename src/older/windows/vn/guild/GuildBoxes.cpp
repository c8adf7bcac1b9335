#include "older/windows/vn/guild/GuildBoxes.h"

#include <algorithm>

#include "core/files/Paths.h"
#include "core/text/Translate.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

using request::AskGuild;

constexpr int kPage = 20;

KPlayerTong& guild() { return Player[1].m_cTong; }
uint32_t guildId() { return g_FileName2Id(guild().GetTongName().c_str()); }
int lettersIn(const std::string& text) {
  return static_cast<int>(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

constexpr Vec2 kLowLeft{-46, -30}, kLowRight{46, -30};

}  // namespace

bool KuiTongChangeCamVN::init() {
  const int camp = guild().m_nCamp;
  return GuildBox::init({.panel = "\\ui\\tong\\tongchangecam\\changecambox.spr",
                         .choices = {{1, "\\ui\\tong\\tongchangecam\\cam_justice.spr", {-62, 6}},
                                     {3, "\\ui\\tong\\tongchangecam\\cam_balance.spr", {0, 6}},
                                     {2, "\\ui\\tong\\tongchangecam\\cam_evil.spr", {62, 6}}},
                         .chosen = camp >= 1 && camp <= 3 ? camp : 1,
                         .confirmAt = kLowLeft,
                         .cancelAt = kLowRight,
                         .send = [](int chosen, const std::string&) {
                           ask(request::ChangeGuildCamp{chosen});
                           return true;
                         }});
}

bool KuiTongSearchVN::init() {
  enum Order { kRank, kPoints, kLevel };
  return GuildBox::init(
      {.panel = "\\ui\\tong\\tongsearch\\searchbox.spr",
       .choices = {{kRank, "\\ui\\tong\\tongsearch\\position.spr", {-62, 6}},
                   {kPoints, "\\ui\\tong\\tongsearch\\point.spr", {0, 6}},
                   {kLevel, "\\ui\\tong\\tongsearch\\level.spr", {62, 6}}},
       .chosen = kLevel,
       .confirmAt = kLowLeft,
       .cancelAt = kLowRight,
       .send = [](int chosen, const std::string&) {
         if (chosen == kRank)
           ask(AskGuild{.what = AskGuild::Facts});
         else
           ask(AskGuild{.what = AskGuild::SortedMembers,
                        .guild = guildId(),
                        .to = kPage,
                        .order = chosen == kLevel ? AskGuild::ByLevel : AskGuild::ByPoints});
         return true;
       }});
}

bool KuiTongPositionVN::init(const KTongMemberItem& member, const KClientTongInfo& info) {
  std::vector<Choice> choices{{1, "\\ui\\tong\\tongposition\\captain.spr", {0, -8}},
                              {0, "\\ui\\tong\\tongposition\\student.spr", {72, -8}}};
  if (guild().m_nFigure == static_cast<int>(TongFigure::Master))
    choices.push_back({2, "\\ui\\tong\\tongposition\\elder.spr", {-72, -8}});
  const int places[] = {info.members, info.managers, info.directors};  // the next free one of each rank
  return GuildBox::init({.panel = "\\ui\\tong\\tongposition\\chucvu.spr",
                         .choices = choices,
                         .chosen = member.figure <= 2 ? member.figure : -1,
                         .name = member.name,
                         .nameAt = {0, 22},
                         .confirmAt = {-50, -50},
                         .cancelAt = {50, -50},
                         .send = [member, places = std::to_array(places)](int chosen, const std::string&) {
                           if (chosen >= 0)
                             ask(request::ChangeGuildMember{{.kind = KTongMemberRequest::kInstate,
                                                             .figure = member.figure,
                                                             .index = member.index,
                                                             .newFigure = chosen,
                                                             .newIndex = places[static_cast<size_t>(chosen)]},
                                                            member.name});
                           return true;
                         }});
}

bool KuiTongDelegateVN::init(const KTongMemberItem& member) {
  std::vector<Choice> choices{{2, "\\ui\\tong\\tongdelegate\\nguyensoai.spr", {0, -8}},
                              {3, "\\ui\\tong\\tongdelegate\\tienphong.spr", {72, -8}}};
  if (guild().m_nFigure == static_cast<int>(TongFigure::Master))
    choices.push_back({1, "\\ui\\tong\\tongdelegate\\thuatuong.spr", {-72, -8}});
  return GuildBox::init({.panel = "\\ui\\tong\\tongdelegate\\daithanbox.spr",
                         .choices = choices,
                         .chosen = 2,
                         .name = member.name,
                         .nameAt = {0, 22},
                         .confirmAt = {-50, -50},
                         .cancelAt = {50, -50},
                         .send = [](int, const std::string&) { return true; }});
}

bool KuiTongMemberChangeVN::init(Kind kind, const KTongMemberItem& member) {
  const bool handsOver = kind == HandOver;
  return GuildBox::init({.panel = "\\ui\\tong\\tongmemberchange\\memberchangebox.spr",
                         .name = member.name,
                         .nameAt = {0, 4},
                         .title = handsOver ? "" : "\\ui\\tong\\tongmemberchange\\title_kick.spr",
                         .confirmAt = {-34, -26},
                         .cancelAt = {34, -26},
                         .send = [member, handsOver](int, const std::string&) {
                           ask(request::ChangeGuildMember{
                               {.kind = handsOver ? KTongMemberRequest::kHandOver : KTongMemberRequest::kKick,
                                .figure = member.figure,
                                .index = member.index},
                               member.name});
                           return true;
                         }});
}

bool KuiTongNameVN::init(Kind kind, const KTongMemberItem& member) {
  constexpr const char* kTitles[] = {"\\ui\\tong\\tongchangetitle\\title_boy.spr",
                                     "\\ui\\tong\\tongchangetitle\\title_girl.spr", ""};
  return GuildBox::init({.panel = "\\ui\\tong\\tongchangetitle\\changetitlebox.spr",
                         .name = kind == Member ? coreText("Label_Title") : "",
                         .nameAt = {0, 33},
                         .title = kTitles[static_cast<size_t>(kind)],
                         .field = {124, 24},
                         .hint = coreText("G_TEXT_INPUT_MSG"),
                         .fieldAt = {0, 2},
                         .confirmAt = {-34, -32},
                         .cancelAt = {34, -32},
                         .send = [kind, member](int, const std::string& text) {
                           constexpr int kLeast = 6, kMost = 12;  // letters
                           if (lettersIn(text) < kLeast || lettersIn(text) > kMost) {
                             showBox(coreText("G_NEW_PLAYER_INVALID_MIN"));
                             return false;
                           }
                           const std::string title = translateUTF8ToTCVN3(text.c_str());
                           if (kind != Member)
                             ask(request::ChangeGuildTitle{.index = kind == Women, .title = title});
                           else if (member.figure > 0)  // a plain member has no title of his own
                             ask(request::ChangeGuildTitle{member.figure, member.index, member.name, title});
                           return true;
                         }});
}

bool KuiTongDiaryVN::init() {
  return GuildBox::init({.panel = "\\ui\\tong\\tongdiary\\diarybox.spr",
                         .field = {293, 84},
                         .mostLetters = 128,
                         .fieldAt = {0, 4},
                         .confirmAt = {-60, -54},
                         .cancelAt = {60, -54},
                         .confirm = "\\ui\\tong\\tongdiary\\btn_save.spr",
                         .cancel = "\\ui\\tong\\tongdiary\\btn_close.spr",
                         .send = [](int, const std::string& text) {
                           if (text.empty()) {
                             showBox(coreText("G_TEXT_INPUT_MSG"));
                             return false;
                           }
                           ask(request::ChangeGuildAnnouncement{text});
                           return true;
                         }});
}
