/*
 * Shows a member's rights as switches and sends every change to the server. init asks for the
 * present rights, and UpdateMemberPower enables the switches once they are known. From then on
 * valueChanged sends the whole set each time, and m_answersToCome holds back answers that are
 * already outdated.
 */
#include "older/windows/vn/guild/KuiTongPowerVN.h"

#include "core/files/Paths.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;
// `right` is the index in m_rights, m_switches and m_thumbs. The table is ordered by place and
// names each of 0 to 5 once.
struct Switch {
  size_t right;
  Vec2 at;
  const char* key;
};
constexpr Switch kSwitches[] = {{4, {45, 160}, "Guild_Diary"},       {3, {224, 160}, "Label_Kick"},
                                {1, {45, 117}, "Guild_Switch_Side"}, {5, {224, 117}, "Guild_Money_Credit"},
                                {2, {45, 74}, "Label_Change_Name"},  {0, {224, 74}, "Guild_Appoint_Dismiss"}};
constexpr PanelPlace kClose{W / 2, 27};
constexpr float kCaptionBelow = 8;  // from the switch's middle

}  // namespace

bool KuiTongPowerVN::init(const KTongMemberItem& member) {
  if (!OlderDialog::init({.panel = "\\ui\\tong\\tongpower\\powerbox.spr"})) return false;
  m_member = member;
  const std::string picture = "\\ui\\common\\switch.spr";
  for (const Switch& one : kSwitches) {
    CheckBox* const box =
        panel().add(CheckBox::create(sprFrame(picture, 2), sprFrame(picture, 1)), one.at, 6);
    box->setName(one.key);
    // A change sends all rights together, so one made too early would overwrite the others with
    // values not yet known.
    box->setEnabled(false);  // until the server has told the rights
    box->whenChanged([this, right = one.right](bool on) { valueChanged(right, on); });
    m_switches[one.right] = box;
    m_thumbs[one.right] = box->add(Sprite::create(sprFrame(picture, 3)), {}, 1);
    // Needs both the switch and its thumb, so it follows the two assignments.
    showThumb(one.right);
    addText(coreText(one.key), one.at + Vec2{box->size().width, -kCaptionBelow}, 13)->setAnchor({0, 0});
  }
  if (Button* const close =
          addButton("\\ui\\tong\\tongpower\\btn_close.spr", kClose, [this] { buttonCallBackFunc(); }))
    close->setName("close");
  ask(request::AskGuild{.what = request::AskGuild::Rights,
                        .guild = g_FileName2Id(Player[1].m_cTong.GetTongName().c_str()),
                        .member = member.name});
  return true;
}

// The thumb's middle stays half a height from either end: in a box 60 by 20 it is at 10 when off
// and at 50 when on.
void KuiTongPowerVN::showThumb(size_t right) {
  const CheckBox& box = *m_switches[right];
  const float half = box.size().height / 2;
  m_thumbs[right]->setPosition({box.isChecked() ? box.size().width - half : half, half});
}

void KuiTongPowerVN::valueChanged(size_t right, bool on) {
  showThumb(right);
  m_rights[right] = on;
  // Only a request that was really sent is counted, as no answer would follow otherwise.
  if (ask(request::ChangeGuildRights{m_member.name, m_member.index, m_rights})) ++m_answersToCome;
}

// After two quick changes the first answer lowers the count from 2 to 1 and is ignored; the second
// brings it to 0 and is shown. With a count of 0, as for the request from init, the rights are
// taken at once.
void KuiTongPowerVN::UpdateMemberPower(const GuildWindow::Rights& rights) {
  // The answer to an earlier change doesn't know the later ones.
  if (m_answersToCome > 0 && --m_answersToCome > 0) return;
  m_rights = {};
  for (size_t right = 0; right < m_switches.size(); ++right) {
    m_rights[right] = rights[right];
    m_switches[right]->setEnabled(true);
    m_switches[right]->setChecked(rights[right] != 0);
    // Comes after setChecked, since the thumb's place is read from the switch.
    showThumb(right);
  }
}
