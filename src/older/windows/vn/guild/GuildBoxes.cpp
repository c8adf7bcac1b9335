/*
 * Fills in the plans for the guild window's small boxes: camp, search, rank, grand officer, member
 * changes, titles and announcement. Each init() passes pictures, places and a send function to
 * GuildBox::init(), which shows the box and calls send when it is confirmed. A send that returns
 * false keeps the box open, which is how a bad text or a full rank is refused. Since send runs
 * later than init(), the functions capture copies of the member and the callbacks, not references.
 * What the player may choose depends on his own rank, read from guild() as the box opens.
 */
#include "older/windows/vn/guild/GuildBoxes.h"

#include <algorithm>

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

// Looked up at each call, so a box opened later sees the guild's present state.
KPlayerTong& guild() { return Player[1].m_cTong; }

using namespace panelSize;
// Camp and order.
constexpr GuildBox::Rows kRows{.choices = {{W / 2, 77}, 7}, .keys = {{W / 2 + 4, 15}, 50}};
// Rank and grand officer.
constexpr PanelPlace kOfficer{80, 89}, kFirstRank{W / 2 - 105, H / 2 - 29},
    kSecondRank{W / 2 - 33, H / 2 - 29}, kThirdRank{W / 2 + 39, H / 2 - 29},
    kOfficerConfirm{W / 2 - 60, H / 2 - 60}, kOfficerCancel{W / 2 + 60, H / 2 - 60};
// Expelling, handing over and titles.
constexpr PanelPlace kExpelTitle{W / 2, H - 14}, kExpelled{W / 2, 49}, kNameTitle{W / 2, H - 17},
    kNameField{72, 56}, kConfirm{W / 2 - 32, 17}, kCancel{W / 2 + 34, 17};
// Low enough for GuildBox to make a field of one line; above 40 it would take several.
constexpr Size kNameSize{120, 20};
// The announcement.
constexpr PanelPlace kNews{151.5f, 67}, kSave{W / 2 - 70, 12}, kClose{W / 2 + 70, 12};
// Higher than the 40 at which GuildBox switches to several lines.
constexpr Size kNewsSize{293, 88};

}  // namespace

bool KuiTongChangeCamVN::init() {
  // Marks the guild's present camp at the start. Any value outside 1 to 3, such as 0, falls back
  // to 1, so one button is always chosen here.
  const int camp = guild().m_nCamp;
  return GuildBox::init({.panel = "\\ui\\tong\\tongchangecam\\changecambox.spr",
                         .choices = {{1, "\\ui\\tong\\tongchangecam\\cam_justice.spr"},
                                     {3, "\\ui\\tong\\tongchangecam\\cam_balance.spr"},
                                     {2, "\\ui\\tong\\tongchangecam\\cam_evil.spr"}},
                         .chosen = camp >= 1 && camp <= 3 ? camp : 1,
                         .rows = kRows,
                         .send = [](int chosen, const std::string&) {
                           ask(request::ChangeGuildCamp{chosen});
                           return true;
                         }});
}

// Asks nothing itself: the answer goes to one of two callbacks, byRank for the order by rank and
// sorted for the orders by level or points. Both are copied into send, as the caller's own objects
// may be gone when the player confirms.
bool KuiTongSearchVN::init(const std::function<void()>& byRank, const Sorted& sorted) {
  using request::AskGuild;
  // These numbers serve only as the values of the choices; send translates them for the request.
  enum Order { kRank, kPoints, kLevel };
  return GuildBox::init({.panel = "\\ui\\tong\\tongsearch\\searchbox.spr",
                         .choices = {{kRank, "\\ui\\tong\\tongsearch\\position.spr"},
                                     {kPoints, "\\ui\\tong\\tongsearch\\point.spr"},
                                     {kLevel, "\\ui\\tong\\tongsearch\\level.spr"}},
                         .chosen = kLevel,
                         .rows = kRows,
                         .send = [byRank, sorted](int chosen, const std::string&) {
                           if (chosen == kRank)
                             byRank();
                           else
                             sorted(chosen == kLevel ? AskGuild::ByLevel : AskGuild::ByPoints);
                           return true;
                         }});
}

// Offers ranks 1 and 0, and rank 2 as well if the player is the guild's master. The new rank is
// asked for together with the lowest free place in it.
bool KuiTongPositionVN::init(const KTongMemberItem& member, std::span<const KTongMemberItem> members) {
  std::vector<Choice> choices{{1, "\\ui\\tong\\tongposition\\captain.spr", kSecondRank},
                              {0, "\\ui\\tong\\tongposition\\student.spr", kThirdRank}};
  if (guild().m_nFigure == static_cast<int>(TongFigure::Master))
    choices.push_back({2, "\\ui\\tong\\tongposition\\elder.spr", kFirstRank});
  // Finds the lowest place nobody of this rank holds, counting from 0. With 0, 1 and 3 taken it
  // gives 2; with nobody in the rank it gives 0.
  const auto freePlace = [&](int rank) {
    int place = 0;
    while (std::ranges::any_of(members,
                               [&](const auto& one) { return one.figure == rank && one.index == place; }))
      ++place;
    return place;
  };
  // The free places are worked out now and stored by rank, so send needs no access to members, a
  // span that doesn't own its data. They are as old as the box: changes made while it is open
  // aren't seen. A member whose figure is above 2 starts with nothing chosen.
  return GuildBox::init({.panel = "\\ui\\tong\\tongposition\\chucvu.spr",
                         .choices = choices,
                         .chosen = member.figure <= 2 ? member.figure : -1,
                         .line = {.text = member.name, .at = kOfficer},
                         .confirmAt = kOfficerConfirm,
                         .cancelAt = kOfficerCancel,
                         .send = [member, places = std::array{freePlace(0), freePlace(1), freePlace(2)}](
                                     int chosen, const std::string&) {
                           // Nothing chosen, or the rank he already has, closes the box without a
                           // request. The test must stay ahead of the next line, where -1 would
                           // become a huge index.
                           if (chosen < 0 || chosen == member.figure) return true;
                           const int place = places[static_cast<size_t>(chosen)];
                           // Places count from 0, so a place equal to kMostOfRank means that all
                           // are taken. Rank 0 has no such limit here.
                           if (chosen > 0 && place >= KPlayerTong::kMostOfRank) {
                             showBox(textf("Chức này đã đủ %d người.", KPlayerTong::kMostOfRank));
                             return false;
                           }
                           // Names both the old figure and index and the new ones, with the
                           // member's name beside them.
                           ask(request::ChangeGuildMember{{.kind = KTongMemberRequest::kInstate,
                                                           .figure = member.figure,
                                                           .index = member.index,
                                                           .newFigure = chosen,
                                                           .newIndex = place},
                                                          member.name});
                           return true;
                         }});
}

bool KuiTongDelegateVN::init(const KTongMemberItem& member) {
  std::vector<Choice> choices{{2, "\\ui\\tong\\tongdelegate\\nguyensoai.spr", kSecondRank},
                              {3, "\\ui\\tong\\tongdelegate\\tienphong.spr", kThirdRank}};
  // The third choice is added only for the guild's master.
  if (guild().m_nFigure == static_cast<int>(TongFigure::Master))
    choices.push_back({1, "\\ui\\tong\\tongdelegate\\thuatuong.spr", kFirstRank});
  return GuildBox::init({.panel = "\\ui\\tong\\tongdelegate\\daithanbox.spr",
                         .choices = choices,
                         .chosen = 2,
                         .line = {.text = member.name, .at = kOfficer},
                         .confirmAt = kOfficerConfirm,
                         .cancelAt = kOfficerCancel,
                         .send = [](int, const std::string&) { return true; }});
}

// One box for three questions: handing over, expelling and leaving. Only expelling has a title
// picture, so its line needs no more than the name.
bool KuiTongMemberChangeVN::init(Kind kind, const KTongMemberItem& member) {
  // This array and texts are both indexed by kind, so their entries must follow the order of
  // Kind's values.
  constexpr int kRequests[] = {KTongMemberRequest::kHandOver, KTongMemberRequest::kKick,
                               KTongMemberRequest::kLeave};
  // All three texts are made, though only one is shown.
  const std::string texts[] = {textf("Nhường chức cho %s?", member.name.c_str()), member.name,
                               "Rời bang thật sao?"};
  return GuildBox::init(
      {.panel = "\\ui\\tong\\tongmemberchange\\memberchangebox.spr",
       .line = {.text = texts[kind], .at = kExpelled, .letters = 14, .isCentered = true},
       .title = kind == Expel ? "\\ui\\tong\\tongmemberchange\\title_kick.spr" : "",
       .titleAt = kExpelTitle,
       .confirmAt = kConfirm,
       .cancelAt = kCancel,
       .send = [member, request = kRequests[kind]](int, const std::string&) {
         ask(request::ChangeGuildMember{{.kind = request, .figure = member.figure, .index = member.index},
                                        member.name});
         return true;
       }});
}

// Changes the title of the men, the women or a single member. The first two show a picture as
// heading; for a member the picture is empty and a written line stands in the same place. kTitles
// is indexed by kind and must keep its order.
bool KuiTongNameVN::init(Kind kind, const KTongMemberItem& member) {
  constexpr const char* kTitles[] = {"\\ui\\tong\\tongchangetitle\\title_boy.spr",
                                     "\\ui\\tong\\tongchangetitle\\title_girl.spr", ""};
  return GuildBox::init(
      {.panel = "\\ui\\tong\\tongchangetitle\\changetitlebox.spr",
       .line = {.text = kind == Member ? coreText("Label_Title") : "", .at = kNameTitle, .isCentered = true},
       .title = kTitles[static_cast<size_t>(kind)],
       .titleAt = kNameTitle,
       .field = {.size = kNameSize, .at = kNameField, .hint = coreText("G_TEXT_INPUT_MSG")},
       .confirmAt = kConfirm,
       .cancelAt = kCancel,
       .send = [kind, member](int, const std::string& text) {
         // Both limits are included: 5 letters are refused, 6 and 12 pass, 13 are refused. The
         // field itself allows more, as the plan leaves its mostLetters at 64, so this check is
         // what enforces the limit.
         constexpr int kLeast = 6, kMost = 12;  // letters
         if (countLetters(text) < kLeast || countLetters(text) > kMost) {
           showBox(textf("Danh hiệu phải có từ %d đến %d ký tự.", kLeast, kMost));
           return false;
         }
         // Letters are counted in the typed text, before it is converted from UTF-8 to TCVN3 for
         // the request.
         const std::string title = translateUTF8ToTCVN3(text.c_str());
         // For a whole group the comparison gives the index: 1 for the women, 0 for the men. A
         // single member is named by figure, index and name instead.
         if (kind != Member)
           ask(request::ChangeGuildTitle{.index = kind == Women, .title = title});
         else if (member.figure > 0)  // a plain member has no title of his own
           ask(request::ChangeGuildTitle{member.figure, member.index, member.name, title});
         return true;
       }});
}

// Opens with the present announcement in the field, so that it can be edited instead of typed
// anew.
bool KuiTongDiaryVN::init(const std::string& present) {
  return GuildBox::init(
      {.panel = "\\ui\\tong\\tongdiary\\diarybox.spr",
       .field = {.size = kNewsSize, .at = kNews, .letters = 14, .mostLetters = 128, .text = present},
       .confirmAt = kSave,
       .cancelAt = kClose,
       .confirm = "\\ui\\tong\\tongdiary\\btn_save.spr",
       .cancel = "\\ui\\tong\\tongdiary\\btn_close.spr",
       .send = [](int, const std::string& text) {
         // An empty text is refused with a message and the box stays open, so an announcement
         // can't be cleared this way.
         if (text.empty()) {
           showBox(coreText("G_TEXT_INPUT_MSG"));
           return false;
         }
         // Closes only if the request could be made. Otherwise the player is told, and his text
         // stays in the field for another try.
         if (ask(request::ChangeGuildAnnouncement{text})) return true;
         showBox(coreText("G_TEXT_CANNOT_CONNECT"));
         return false;
       }});
}
