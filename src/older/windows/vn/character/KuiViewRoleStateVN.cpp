/*
 * Shows another player's character: a few values, the portrait, the guild and the gear.
 * OpenViewStateDialog makes the window from a KUiPlayerItem, and init looks up the figure in Npc
 * by the item's index. The base class receives the panel picture, the lines, the gear places and
 * the close key in one go; portrait and guild are added afterwards, because they need the finished
 * panel.
 */
#include "core/text/Translate.h"
#include "older/windows/character/KuiViewRoleState.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kWoman = -2;  // the template of women

using V = RoleValues;
using namespace panelSize;
constexpr RoleLetters kText{14, kGreen}, kRank{14, kYellow}, kNumber{16, kGreen, true};

// Of other players, the server tells neither the rebirths nor the luck.
std::string knownNumber(int value) { return value < 1 ? " ? " : std::to_string(value); }

// Rebirths and luck go through knownNumber, so 0 becomes " ? ". The three roleValue numbers are
// printed as they come, and a 0 there stays "0".
constexpr RoleLine kLines[] = {
    {{86, H / 2 + 230}, kText, [](const V& v) { return v.role.name; }, "name"},
    {{86, H / 2 + 209}, kRank, [](const V& v) { return v.role.rankTitle; }, "rank"},
    {{86, H / 2 + 167}, kText, [](const V& v) { return knownNumber(v.role.reborn); }, "rebirths"},
    {{61, H / 2 + 131}, kNumber, [](const V& v) { return std::to_string(v.role.roleValue1); }},
    {{61, H / 2 + 107}, kText, [](const V& v) { return knownNumber(v.role.luck); }},
    {{248, H / 2 + 131}, kNumber, [](const V& v) { return std::to_string(v.role.roleValue2); }},
    {{248, H / 2 + 108}, kNumber, [](const V& v) { return std::to_string(v.role.roleValue3); }},
};
// The same layout as on the own character's page, but with coordinates for this panel's picture.
constexpr KUiEquipPlace kGearPlaces[kEquipPlaces] = {
    {2, 2, 84, 92},  {2, 3, 84, 174},  {2, 1, 84, 292}, {2, 4, 196, 200}, {2, 2, 196, 349},
    {1, 2, 11, 191}, {2, 1, 196, 151}, {1, 1, 11, 269}, {1, 1, 11, 309},  {1, 2, 11, 352},
    {2, 3, 84, 348}, {1, 1, 11, 148},  {1, 1, 11, 427}, {1, 1, 191, 427}, {1, 1, 235, 427}};
// The guild fills the gap left in kLines between the rank at H / 2 + 209 and the rebirths at H / 2
// + 167, in the same steps of 21.
constexpr PanelPlace kPortrait{179, H / 2 + 158}, kGuild{86, H / 2 + 188};

}  // namespace

class KuiViewRoleStateVN : public KuiViewRoleState {
 public:
  bool init(const KUiPlayerItem& player) {
    // The index is used without a check, so player.index has to be a slot of Npc.
    const KNpc& npc = Npc[player.index];
    const std::string sprite = "\\ui\\rolestate\\viewrolestate.spr";
    // The sprite holds both backgrounds: frame 1 for the template kWoman, frame 0 for every other.
    if (!KuiViewRoleState::init(player, {.panel = sprFrame(sprite, npc.m_NpcSettingIdx == kWoman ? 1 : 0),
                                         .lines = kLines,
                                         .places = {kGearPlaces, 35},
                                         .closeButton = "\\ui\\common\\btn_close_4.spr",
                                         .closeAt = {W / 2, 17}}))
      return false;
    Sprite* const portrait = Sprite::create("avatar/0.png");
    portrait->setAnchor({0, 0});
    panel().add(portrait, kPortrait.on(panel().size()), 1);
    // Not a line of kLines, since it appears only under a condition: the figure needs a
    // m_TongFigure of 0 or more and a name that is not empty. Otherwise no label is created, and
    // the place stays free.
    if (npc.m_TongFigure >= 0 && !npc.m_TongName.empty()) {
      Label* const guild = addText(translate(npc.m_TongName.c_str()), kGuild, 14, kYellow);
      guild->setName("guild");
    }
    return true;
  }
};

void KgameWorldVN::OpenViewStateDialog(KUiPlayerItem* player) {
  // A null player opens nothing. The item is handed on to init, which reads the figure while the
  // window is being made.
  if (player) open(slot::kOthersGear, make<KuiViewRoleStateVN>(*player));
}
