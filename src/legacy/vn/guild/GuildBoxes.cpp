/*
 * Builds the dialogs of the guild's window. The small ones are a GuildBox described by a Plan: a
 * factory fills in pictures, choices, a field and a send function, init lays them out, and confirm
 * runs send and closes the box only if it returns true. The windows for rights and for all guilds
 * instead ask for their data in init and wait until an Update method brings it. Expelling and
 * handing over go through g_pCoreShell; the other requests go through the guild of Player[1].
 */
#include "legacy/vn/guild/GuildBoxes.h"

#include <algorithm>

#include "core/files/Paths.h"
#include "core/text/Translate.h"
#include "legacy/ui/kit/Markup.h"
#include "legacy/ui/kit/SprFrame.h"
#include "world/player/KPlayer.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"
#include "world/shell/PlayerTexts.h"
#include "world/shell/Records.h"

namespace {

constexpr engine::Color3B kName{0, 255, 0};
constexpr int kPage = 20;

KPlayerTong& guild() { return Player[1].m_cTong; }
// Requests name a guild by an id computed from its name. It must be the name as received, not the
// translated one on screen, or the id would differ.
int guildId() { return static_cast<int>(g_FileName2Id(guild().GetTongName().c_str())); }
// Counts letters of UTF-8 by skipping the continuation bytes, which have the form 10xxxxxx. "Hà"
// has three bytes, 48 C3 A0, of which A0 is skipped, so it counts as 2.
int lettersIn(const std::string& text) {
  return static_cast<int>(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

// The value is what send receives, so the choices can stand in any order on the panel.
struct Choice {
  int value;
  const char* picture;
  Vec2 at;  // from the panel's middle
};

// A panel with choices, of which the chosen one looks pressed, a field or only a name, and two buttons.
class GuildBox : public OlderDialog {
 public:
  // What differs from box to box. An empty title or name, or a field without width, leaves that
  // part out. The title must not be null, because init reads its first character, and send must be
  // set, because confirm calls it unchecked.
  struct Plan {
    const char* panel;
    std::vector<Choice> choices = {};
    int chosen = -1;
    std::string name = "";   // of the member
    Vec2 nameAt = {0, 0};    // from the panel's middle
    const char* title = "";  // a picture
    Size field = {0, 0};
    int mostLetters = 64;
    std::string hint = "";  // in the empty field
    Vec2 fieldAt = {0, 0};
    Vec2 confirmAt, cancelAt;
    const char *confirm = "\\ui\\common\\btn_confirm_2.spr", *cancel = "\\ui\\common\\btn_cancel_2.spr";
    std::function<bool(int chosen, const std::string& text)> send;  // false: stays open
  };

  bool init(const Plan& plan) {
    if (!OlderDialog::init({.panel = plan.panel})) return false;
    // The factory's plan is a temporary, while choose and confirm need the choices and send for as
    // long as the box is open.
    m_plan = plan;
    const Vec2 middle{panel().size().width / 2, panel().size().height / 2};
    for (const Choice& choice : plan.choices) {
      // A button that could not be made is still entered, as null, so that m_buttons and
      // m_plan.choices keep the same indexes for choose.
      m_buttons.push_back(
          addButton(choice.picture, middle + choice.at, [this, value = choice.value] { choose(value); }));
      if (m_buttons.back()) m_buttons.back()->setName(textf("choice %d", choice.value));
    }
    if (*plan.title)
      panel().add(Sprite::create(sprFrame(plan.title, 0)), {middle.x, panel().size().height - 16}, 1);
    if (!plan.name.empty()) addText(translate(plan.name.c_str()), middle + plan.nameAt, 13, kName);
    if (plan.field.width > 0) {
      m_field = panel().add(EditBox::create(plan.field, "ui/editbg.png"), middle + plan.fieldAt, 1);
      m_field->setStyle({.size = 13, .font = _language_FontPath});
      m_field->setPlaceholder(plan.hint, {.size = 13, .color = {170, 160, 140}, .font = _language_FontPath});
      m_field->setMaxLength(plan.mostLetters);
      // The height decides between one line and several: the announcement's field of 84 takes
      // lines, a title's field of 24 does not.
      if (plan.field.height > 40) m_field->setInput(EditBox::Lines);
      m_field->setName("field");
    }
    if (Button* const ok = addButton(plan.confirm, middle + plan.confirmAt, [this] { confirm(); }))
      ok->setName("confirm");
    if (Button* const no = addButton(plan.cancel, middle + plan.cancelAt, [this] { buttonCallBackFunc(); }))
      no->setName("cancel");
    // This comes after the buttons exist, so that the first choice is drawn as pressed. A value of
    // -1 matches none of the choices and leaves them all unpressed.
    choose(plan.chosen);
    return true;
  }

 private:
  void choose(int value) {
    m_plan.chosen = value;
    for (size_t i = 0; i < m_buttons.size(); ++i) {
      const Choice& choice = m_plan.choices[i];
      const bool isChosen = choice.value == value;
      // The chosen button has its two frames swapped: it rests on frame 1 and shows frame 0 while
      // touched. The others do the reverse.
      if (m_buttons[i])
        m_buttons[i]->setPictures(sprFrame(choice.picture, isChosen), sprFrame(choice.picture, !isChosen));
    }
  }
  // A box without choices sends -1 and one without a field sends an empty text; each send function
  // ignores the argument it has no use for. When send refuses, the box and its text stay for
  // another try.
  void confirm() {
    if (m_plan.send(m_plan.chosen, m_field ? m_field->text() : "")) buttonCallBackFunc();
  }

  Plan m_plan;
  std::vector<Button*> m_buttons;  // children of the panel
  WeakPtr<EditBox> m_field;
};

constexpr Vec2 kLowLeft{-46, -30}, kLowRight{46, -30};

}  // namespace

OlderDialog* makeCampBox() {
  // A camp outside 1 to 3, such as 0, starts the box on 1, so that confirming at once still sends
  // a value the box offers.
  const int camp = guild().m_nCamp;
  return make<GuildBox>(
      GuildBox::Plan{.panel = "\\ui\\tong\\tongchangecam\\changecambox.spr",
                     .choices = {{1, "\\ui\\tong\\tongchangecam\\cam_justice.spr", {-62, 6}},
                                 {3, "\\ui\\tong\\tongchangecam\\cam_balance.spr", {0, 6}},
                                 {2, "\\ui\\tong\\tongchangecam\\cam_evil.spr", {62, 6}}},
                     .chosen = camp >= 1 && camp <= 3 ? camp : 1,
                     .confirmAt = kLowLeft,
                     .cancelAt = kLowRight,
                     .send = [](int chosen, const std::string&) {
                       guild().SetTongCamp(static_cast<uint8_t>(chosen));
                       return true;
                     }});
}

OlderDialog* makeOrderBox() {
  // These values stay inside the box; send turns them into the numbers of the request.
  enum Order { kRank, kPoints, kLevel };
  return make<GuildBox>(GuildBox::Plan{.panel = "\\ui\\tong\\tongsearch\\searchbox.spr",
                                       .choices = {{kRank, "\\ui\\tong\\tongsearch\\position.spr", {-62, 6}},
                                                   {kPoints, "\\ui\\tong\\tongsearch\\point.spr", {0, 6}},
                                                   {kLevel, "\\ui\\tong\\tongsearch\\level.spr", {62, 6}}},
                                       .chosen = kLevel,
                                       .confirmAt = kLowLeft,
                                       .cancelAt = kLowRight,
                                       .send = [](int chosen, const std::string&) {
                                         // Rank has a request of its own, without arguments.
                                         // Points and level share request 8, whose last argument
                                         // is 1 for level and 0 for points.
                                         if (chosen == kRank)
                                           guild().ApplyInfo(6, 0, 0, 0, 0);
                                         else
                                           guild().ApplyInfo(8, guildId(), 0, kPage, chosen == kLevel);
                                         return true;
                                       }});
}

OlderDialog* makeRankBox(const KTongMemberItem& member, const KClientTongInfo& info) {
  std::vector<Choice> choices{{1, "\\ui\\tong\\tongposition\\captain.spr", {0, -8}},
                              {0, "\\ui\\tong\\tongposition\\student.spr", {72, -8}}};
  // Rank 2 is offered only if the player is the guild's master.
  if (guild().m_nFigure == static_cast<int>(TongFigure::Master))
    choices.push_back({2, "\\ui\\tong\\tongposition\\elder.spr", {-72, -8}});
  // The order must follow the choices' values, since the chosen rank is the index: 0 members, 1
  // managers, 2 directors. With 4 managers, choosing 1 sends place 4.
  const int places[] = {info.members, info.managers, info.directors};  // the next free one of each rank
  // A figure above 2 starts with nothing chosen. send runs long after this function has returned,
  // so it holds copies; capturing the plain array would keep only a pointer to a dead local, which
  // is why to_array is used.
  return make<GuildBox>(
      GuildBox::Plan{.panel = "\\ui\\tong\\tongposition\\chucvu.spr",
                     .choices = choices,
                     .chosen = member.figure <= 2 ? member.figure : -1,
                     .name = member.name,
                     .nameAt = {0, 22},
                     .confirmAt = {-50, -50},
                     .cancelAt = {50, -50},
                     .send = [member, places = std::to_array(places)](int chosen, const std::string&) {
                       // Without a choice the value is -1, which must not reach the index below;
                       // the box then closes without a request.
                       if (chosen >= 0)
                         guild().ApplyInstate(member.figure, member.index, chosen,
                                              places[static_cast<size_t>(chosen)], member.name.c_str());
                       return true;
                     }});
}

OlderDialog* makeGrandOfficerBox(const KTongMemberItem& member) {
  std::vector<Choice> choices{{2, "\\ui\\tong\\tongdelegate\\nguyensoai.spr", {0, -8}},
                              {3, "\\ui\\tong\\tongdelegate\\tienphong.spr", {72, -8}}};
  // Only a master gets choice 1. The box therefore starts on 2, which is there for everybody.
  if (guild().m_nFigure == static_cast<int>(TongFigure::Master))
    choices.push_back({1, "\\ui\\tong\\tongdelegate\\thuatuong.spr", {-72, -8}});
  return make<GuildBox>(GuildBox::Plan{.panel = "\\ui\\tong\\tongdelegate\\daithanbox.spr",
                                       .choices = choices,
                                       .chosen = 2,
                                       .name = member.name,
                                       .nameAt = {0, 22},
                                       .confirmAt = {-50, -50},
                                       .cancelAt = {50, -50},
                                       .send = [](int, const std::string&) { return true; }});
}

// One box serves both requests. The title picture appears only for expelling, and handsOver is
// kept by send to pick the kind.
OlderDialog* makeMemberBox(const KTongMemberItem& member, bool handsOver) {
  return make<GuildBox>(GuildBox::Plan{
      .panel = "\\ui\\tong\\tongmemberchange\\memberchangebox.spr",
      .name = member.name,
      .nameAt = {0, 4},
      .title = handsOver ? "" : "\\ui\\tong\\tongmemberchange\\title_kick.spr",
      .confirmAt = {-34, -26},
      .cancelAt = {34, -26},
      .send = [member, handsOver](int, const std::string&) {
        // Figure and index together give the member's place in the guild; the name is passed
        // beside this record, not in it.
        KTongMemberRequest asked{
            .kind = handsOver ? KTongMemberRequest::kHandOver : KTongMemberRequest::kKick,
            .figure = member.figure,
            .index = member.index};
        // Without a shell nothing is sent, but the box closes all the same.
        if (g_pCoreShell)
          g_pCoreShell->TongOperation(3, noticeData(&asked),
                                      static_cast<intptr_t>(noticeData(member.name.c_str())), 0, nullptr);
        return true;
      }});
}

OlderDialog* makeTitleBox(GuildTitle kind, const KTongMemberItem& member) {
  // Indexed by GuildTitle, so the order must follow that enum. The last entry is empty because a
  // single member's title has no picture.
  constexpr const char* kTitles[] = {"\\ui\\tong\\tongchangetitle\\title_boy.spr",
                                     "\\ui\\tong\\tongchangetitle\\title_girl.spr", ""};
  return make<GuildBox>(GuildBox::Plan{
      .panel = "\\ui\\tong\\tongchangetitle\\changetitlebox.spr",
      .title = kTitles[static_cast<size_t>(kind)],
      .field = {124, 24},
      .hint = coreText("G_TEXT_INPUT_MSG"),
      .fieldAt = {0, 2},
      .confirmAt = {-34, -32},
      .cancelAt = {34, -32},
      .send = [kind, member](int, const std::string& text) {
        constexpr int kLeast = 6, kMost = 12;  // letters
        // The limits count letters, not bytes, as an accented letter takes two or three bytes in
        // UTF-8. 5 letters are refused, 6 and 12 pass, 13 are refused. The field itself accepts up
        // to 64, so the upper limit is kept only here.
        if (lettersIn(text) < kLeast || lettersIn(text) > kMost) {
          ccMessageBox_new(translate(strCoreInfo["G_NEW_PLAYER_INVALID_MIN"].c_str()).c_str(), "", false, 1);
          return false;
        }
        // The conversion has to follow the count, because lettersIn reads UTF-8 and TCVN3 has one
        // byte for a letter. The member's name is passed on as it was received.
        const std::string title = translateUTF8ToTCVN3(text.c_str());
        const char* const name = member.name.c_str();
        // Men and Women set the title of a whole group and ignore the member. For a single member
        // the rank picks the call, and the master's needs no index. Any other figure sends
        // nothing.
        if (kind != GuildTitle::Member)
          guild().SetTongNormalTitle(title.c_str(), kind == GuildTitle::Women);
        else if (member.figure == static_cast<int>(TongFigure::Manager))
          guild().SetTongManagerTitle(name, title.c_str(), member.index);
        else if (member.figure == static_cast<int>(TongFigure::Director))
          guild().SetTongDirectorTitle(name, title.c_str(), member.index);
        else if (member.figure == static_cast<int>(TongFigure::Master))
          guild().SetTongMasterTitle(name, title.c_str());
        return true;
      }});
}

OlderDialog* makeAnnouncementBox() {
  return make<GuildBox>(GuildBox::Plan{.panel = "\\ui\\tong\\tongdiary\\diarybox.spr",
                                       .field = {293, 84},
                                       .mostLetters = 128,
                                       .fieldAt = {0, 4},
                                       .confirmAt = {-60, -54},
                                       .cancelAt = {60, -54},
                                       .confirm = "\\ui\\tong\\tongdiary\\btn_save.spr",
                                       .cancel = "\\ui\\tong\\tongdiary\\btn_close.spr",
                                       .send = [](int, const std::string& text) {
                                         // Only a text without a single character is refused; one
                                         // made of spaces passes. False keeps the box open for
                                         // typing.
                                         if (text.empty()) {
                                           ccMessageBox_new(coreText("G_TEXT_INPUT_MSG").c_str(), "", false,
                                                            1);
                                           return false;
                                         }
                                         guild().ApplyChangeAnnounce(text.c_str());
                                         return true;
                                       }});
}

// ---- Rights

bool KuiTongPowerVN::init(const KTongMemberItem& member) {
  if (!OlderDialog::init({.panel = "\\ui\\tong\\tongpower\\powerbox.spr"})) return false;
  m_member = member;
  struct Switch {
    size_t right;
    Vec2 at;
    const char* key;
  };
  // The first number is the index into the rights, while the order here is free. Each index from 0
  // to 5 must appear once, because UpdateMemberPower goes through all six switches without a
  // check.
  constexpr Switch kSwitches[] = {
      {4, {45, 160}, "Guild_Diary"},       {3, {224, 160}, "Label_Kick"},
      {1, {45, 117}, "Guild_Switch_Side"}, {5, {224, 117}, "Guild_Money_Credit"},
      {2, {45, 74}, "Label_Change_Name"},  {0, {224, 74}, "Guild_Appoint_Dismiss"}};
  const std::string picture = "\\ui\\common\\switch.spr";
  for (const Switch& one : kSwitches) {
    CheckBox* const box =
        panel().add(CheckBox::create(sprFrame(picture, 2), sprFrame(picture, 1)), one.at, 6);
    box->setName(one.key);
    box->setEnabled(false);  // until the server has told the rights
    box->whenChanged([this, right = one.right](bool on) { valueChanged(right, on); });
    // Both handles must be stored before showThumb, which finds the switch and its thumb by the
    // same index.
    m_switches[one.right] = box;
    m_thumbs[one.right] = box->add(Sprite::create(sprFrame(picture, 3)), {}, 1);
    showThumb(one.right);
    addText(coreText(one.key), one.at + Vec2{30, 0}, 13)->setAnchor({0, 0.5f});
  }
  if (Button* const close = addButton("\\ui\\tong\\tongpower\\btn_close.spr", {panel().size().width / 2, 27},
                                      [this] { buttonCallBackFunc(); }))
    close->setName("close");
  // Asks for this member's rights. The answer comes in through UpdateMemberPower, which enables
  // the switches.
  guild().ApplyInfo(9, guildId(), 0, 0, 0, member.name.c_str());
  return true;
}

void KuiTongPowerVN::showThumb(size_t right) {
  const CheckBox& box = *m_switches[right];
  const float half = box.size().height / 2;
  // The thumb's middle stays half the height away from either end. In a switch 50 wide and 24 high
  // it sits at x 12 when off and at 38 when on.
  m_thumbs[right]->setPosition({box.isChecked() ? box.size().width - half : half, half});
}

void KuiTongPowerVN::valueChanged(size_t right, bool on) {
  showThumb(right);
  m_rights[right] = on;
  // A change sends the whole set of rights, not just the one switched. Before the server's values
  // are in m_rights this would overwrite the others with zeros, so m_isKnown holds it back.
  if (m_isKnown) guild().ApplyPower(m_member.name.c_str(), m_member.index, m_rights);
}

void KuiTongPowerVN::UpdateMemberPower(const GuildWindow::Rights& rights) {
  m_isKnown = true;
  m_rights = {};
  for (size_t right = 0; right < m_switches.size(); ++right) {
    m_rights[right] = rights[right];
    m_switches[right]->setEnabled(true);
    // Any value but 0 shows as on. The thumb is moved afterwards because showThumb reads the
    // checked state.
    m_switches[right]->setChecked(rights[right] != 0);
    showThumb(right);
  }
}

// ---- All guilds

namespace {
constexpr int kGuildsOnPage = 10;
}

bool KuiTongListVN::init() {
  // The window stands 440 left of the screen's middle, but never closer than 72 to the edge: a
  // width of 1280 gives 200, a width of 960 gives 72 instead of 40.
  if (!OlderDialog::init({.panel = "\\ui\\tong\\tonglist\\bg.spr",
                          .at = {std::max(72.0F, visibleSize.width / 2 - 440), visibleSize.height / 2},
                          .modal = false}))
    return false;
  // The rows have a node of their own, so that UpdateMemberList can clear them without removing
  // the panel's buttons.
  m_rows = panel().add(make<Node>(), {}, 1);
  const float middle = panel().size().width / 2;
  addButton("\\ui\\tong\\tonglist\\btn_truoc.spr", {middle - 35, 51}, [this] { turn(-1); });
  addButton("\\ui\\tong\\tonglist\\btn_sau.spr", {middle + 35, 51}, [this] { turn(1); });
  if (Button* const close =
          addButton("\\ui\\common\\btn_close_4_1.spr", {middle, 18}, [this] { buttonCallBackFunc(); }))
    close->setName("close list");
  guild().ApplyInfo(7, 0, 0, kPage, 0);
  return true;
}

void KuiTongListVN::turn(int pages) {
  // A page with fewer than ten guilds is taken for the last one, and there is none before 1.
  // m_count starts at 0, so turning forward waits for the first answer.
  if ((pages > 0 && m_count < kGuildsOnPage) || m_page + pages < 1) return;
  m_page += pages;
  // The third argument is the first guild wanted, counted from 0: page 3 starts at 20. The old
  // rows stay until the answer replaces them.
  guild().ApplyInfo(7, 0, (m_page - 1) * kGuildsOnPage, kGuildsOnPage, 0);
}

void KuiTongListVN::UpdateMemberList(std::span<const KTongMemberItem> guilds) {
  m_rows->removeChildren();
  // A longer list is cut to one page. The count also tells turn whether another page may follow,
  // and it never exceeds the span's size, as first requires.
  m_count = std::min(static_cast<int>(guilds.size()), kGuildsOnPage);
  float y = panel().size().height - 56;
  for (const KTongMemberItem& one : guilds.first(static_cast<size_t>(m_count))) {
    Button* const row = Button::create();
    row->setSize({panel().size().width - 16, 38});
    row->setTitle(translate(one.name.c_str()), {.size = 14, .color = kName, .font = _language_FontPath});
    // The row keeps its own copy of the name, because the span belongs to the caller and may be
    // gone by the time of the click. The id is computed from this name, not from the translated
    // title.
    row->whenClicked(
        [name = one.name] { guild().ApplyInfo(6, static_cast<int>(g_FileName2Id(name.c_str())), 0, 0, 0); });
    m_rows->add(row, {panel().size().width / 2, y});
    // Rows are 38 high, which leaves a gap of 4 between them.
    y -= 42;
  }
}
