/*
 * Builds the window that shows another player's name, rank and rebirths beside the gear he wears.
 * The public init supplies the plain look and hands it to the overload with a Style, which makes
 * the labels and the cells before UpdateData fills them. KgameWorld opens the result in the slot
 * for others' gear.
 */
#include "older/windows/character/KuiViewRoleState.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemPopups.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using V = RoleValues;
using namespace panelSize;
constexpr RoleLetters kText{12, kWhite}, kRank{12, kGreen};
constexpr RoleLine kLines[] = {
    {{50, H / 2 + 142}, kText, [](const V& v) { return v.role.name; }, "name", true},
    {{50, H / 2 + 124}, kRank, [](const V& v) { return v.role.rankTitle; }, "rank", true},
    {{W - 100, H / 2 + 124},
     kText,
     [](const V& v) {  // of other players, the server doesn't tell it
       // A count of 0 leaves the label empty; 2 gives the translated word, a blank and "2".
       return v.role.reborn < 1 ? "" : coreText("G_TEXT_RE_LIFE") + " " + std::to_string(v.role.reborn);
     },
     "",
     true},
    {{W - 100, H / 2 + 108}, kText, [](const V&) { return coreText("Label_Role_Reborn_Level"); }, "", true},
};
constexpr PanelPlace kGearCorner{2, H - 53};

}  // namespace

bool KuiViewRoleState::init(const KUiPlayerItem& player) {
  return init(player, {.panel = "ui/state/view_other.png",
                       .lines = kLines,
                       .places = {kPlainGearPlaces, 27},
                       .closeButton = "\\spr\\ui3\\activityguide\\closebutton.spr",
                       .closeAt = {W / 2, 13}});
}

bool KuiViewRoleState::init(const KUiPlayerItem& player, const Style& style) {
  if (!OlderDialog::init({.panel = style.panel})) return false;
  m_lines.build(panel(), style.lines);
  m_gear = panel().add(WornItems::create(style.places, false), kGearCorner.on(panel().size()), 2);
  m_gear->tapped = [this](OlderCell& cell) { onTouchItem(cell); };
  // The window also works without this key, so a null button is passed over.
  if (Button* close = addButton(style.closeButton, style.closeAt, [this] { buttonCallBackFunc(); }))
    close->setName("close");
  // Comes last, because UpdateData writes to the labels and to m_gear without checking that they
  // exist.
  UpdateData(player);
  return true;
}

void KuiViewRoleState::UpdateData(const KUiPlayerItem& player) {
  // UpdateBaseData takes 0 for the player's own character, so without this check his own name
  // would stand above the other's gear.
  if (player.id) m_values.UpdateBaseData(player.id);  // 0: he isn't near, so only his gear is known
  m_lines.show(m_values);
  m_gear->UpdateAllEquips({.byOther = true});
}

void KuiViewRoleState::onTouchItem(OlderCell& cell) { showItemPopup(*this, cell.tapped(), ItemView::Plain); }

void KgameWorld::OpenViewStateDialog(KUiPlayerItem* player) {
  if (player) open(slot::kOthersGear, KuiViewRoleState::create(*player));
}
