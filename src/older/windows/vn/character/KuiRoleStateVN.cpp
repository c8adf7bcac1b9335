/*
 * Shows the own character on one movable page: values, portrait, gear and a mask switch. kLines
 * ties each place on the panel to a function that reads one text from RoleValues; addDialogData
 * builds these lines once, and BreathAttributeUpdate rewrites them from m_values. Keys laid over
 * the four base attributes lead to AddPointCallBack, which asks for an amount, and from there to
 * DoAddPointCallback, which checks the amount and spends it. The mask box sends out its state when
 * it changes and is set in turn from the own figure's m_BianShen.
 */
#include "older/windows/vn/character/KuiRoleStateVN.h"

#include "core/UiSound.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// Serves both as the limit given to pointsRefusal and as the number in the text of the refusal, so
// the two cannot differ.
constexpr int kMostPointsAtOnce = 250;

std::string number(int value) { return std::to_string(value); }
std::string pair(int a, int b) { return textf("%d/%d", a, b); }

using V = RoleValues;
using namespace panelSize;
constexpr RoleLetters kText{14, kGreen}, kSeries{12, kGreen}, kResistance{14, kYellow},
    kValue{14, kGreen, true}, kNumber{14, kYellow, true}, kFreePoints{14, kRed, true}, kPk{16, kGreen, true};
// The functions run at each m_lines.show, so the table itself holds no values. Luck below 1 counts
// as unknown: 0 gives " ? ", 7 gives "7". Series and resistances are texts already and pass
// through without number().
constexpr RoleLine kLines[] = {
    {{175, H / 2 + 190}, kText, [](const V& v) { return v.role.name; }, "name"},
    {{175, H / 2 + 170}, kText, [](const V& v) { return v.role.rankTitle; }},
    {{117, H / 2 + 150}, kValue, [](const V& v) { return number(v.attributes.reputation); }},
    {{245, H / 2 + 150}, kValue, [](const V& v) { return number(v.attributes.fortune); }},
    {{117, H / 2 + 128}, kValue, [](const V& v) { return number(v.attributes.level); }, "level"},
    {{245, H / 2 + 128},
     kText,
     [](const V& v) { return v.attributes.luck < 1 ? " ? " : number(v.attributes.luck); }},
    {{226, H / 2 + 103}, kValue, [](const V& v) { return pair(v.runtime.life, v.runtime.lifeMax); }, "life"},
    {{226, H / 2 + 84}, kValue, [](const V& v) { return pair(v.runtime.mana, v.runtime.manaMax); }},
    {{226, H / 2 + 63}, kValue, [](const V& v) { return pair(v.runtime.stamina, v.runtime.staminaMax); }},
    {{228, H / 2 + 39}, kSeries, [](const V& v) { return v.attributes.series; }},
    {{99, H / 2 + 13}, kNumber, [](const V& v) { return number(v.attributes.strength); }, "strength"},
    {{99, H / 2 - 18}, kNumber, [](const V& v) { return number(v.attributes.vitality); }, "vitality"},
    {{239, H / 2 + 13}, kNumber, [](const V& v) { return number(v.attributes.dexterity); }, "dexterity"},
    {{239, H / 2 - 18}, kNumber, [](const V& v) { return number(v.attributes.energy); }, "energy"},
    {{179, H / 2 - 43},
     kNumber,
     [](const V& v) { return pair(v.runtime.experience, v.runtime.nextExperience); }},
    {{179, H / 2 - 62},
     kNumber,
     [](const V& v) { return pair(v.attributes.damage.min, v.attributes.damage.max); }},
    {{179, H / 2 - 83},
     kNumber,
     [](const V& v) { return pair(v.attributes.secondDamage.min, v.attributes.secondDamage.max); }},
    {{99, 148}, kNumber, [](const V& v) { return number(v.attributes.attackRating); }},
    {{99, 128}, kNumber, [](const V& v) { return number(v.attributes.defence); }},
    {{99, 107}, kNumber, [](const V& v) { return number(v.attributes.runSpeed); }},
    {{99, 86}, kNumber, [](const V& v) { return pair(v.attributes.attackSpeed, v.attributes.castSpeed); }},
    {{99, 67}, kFreePoints, [](const V& v) { return number(v.attributes.freePoints); }, "free points"},
    {{236, 148}, kResistance, [](const V& v) { return v.attributes.resistances[0]; }},
    {{236, 128}, kResistance, [](const V& v) { return v.attributes.resistances[1]; }},
    {{236, 107}, kResistance, [](const V& v) { return v.attributes.resistances[2]; }},
    {{236, 86}, kResistance, [](const V& v) { return v.attributes.resistances[3]; }},
    {{236, 66}, kResistance, [](const V& v) { return v.attributes.resistances[4]; }},
    {{W - 50, H / 2 + 163}, kPk, [](const V& v) { return number(v.attributes.pkValue); }},
    {{W - 100, H / 2 + 185},
     kText,
     [](const V& v) { return coreText("G_TEXT_RE_LIFE") + ": " + number(v.attributes.reborn); },
     "",
     true},
};

// More entries than kEquipPlaces would not compile, but a missing one would, and would leave the
// last place without its numbers.
constexpr KUiEquipPlace kGearPlaces[kEquipPlaces] = {
    {2, 2, 89, 11},  {2, 3, 89, 94},  {2, 1, 89, 212}, {2, 4, 201, 106}, {2, 2, 201, 260},
    {1, 2, 14, 71},  {2, 1, 201, 60}, {1, 1, 14, 150}, {1, 1, 14, 190},  {1, 2, 14, 237},
    {2, 3, 89, 266}, {1, 1, 14, 21},  {1, 1, 14, 339}, {1, 1, 197, 339}, {1, 1, 241, 339}};

struct PointKey {  // over the value of its attribute
  int attribute;
  PanelPlace at;
  const char *name, *title;
};
// The places repeat those of strength, vitality, dexterity and energy in kLines. If a value moves
// there, its key has to move here as well, or a tap on the number misses it.
constexpr PointKey kPointKeys[] = {
    {BaseAttribute::kStrength, {99, H / 2 + 13}, "add strength", "ROLE_STATE_STRENGTH"},
    {BaseAttribute::kVitality, {99, H / 2 - 18}, "add vitality", "ROLE_STATE_VITALITY"},
    {BaseAttribute::kDexterity, {239, H / 2 + 13}, "add dexterity", "ROLE_STATE_DEXTERIT"},
    {BaseAttribute::kEnergy, {239, H / 2 - 18}, "add energy", "ROLE_STATE_ENERGY"}};
constexpr PanelPlace kPortrait{W / 2 - 273, 288}, kMask{W / 2 + 72, H - 91}, kGearCorner{W / 2, H - 55},
    kClose{W / 2, 24};
// The name under which AddPointCallBack finds a box that is still open.
constexpr char kAmount[] = "amount";

}  // namespace

// The panel exists only after the base class has been set up, so addDialogData comes last and is
// left out when that fails.
bool KuiRoleStateVN::init() {
  const std::string picture = "\\ui\\rolestate\\rolestate.spr";
  if (!OlderDialog::init(
          {.panel = picture, .at = {35, H / 2}, .anchor = {0, 0.5f}, .modal = false, .movable = true}))
    return false;
  addDialogData();
  return true;
}

void KuiRoleStateVN::addDialogData() {
  const Size size = panel().size();
  const KNpc& own = Player[1].npc();
  // Reads the values before the lines are built, so that the first display has something to show.
  m_values.UpdateBaseData();
  Sprite* const portrait =
      Sprite::create(own.m_Sex ? "ui/gameworld/AvatarNu.png" : "ui/gameworld/AvatarNam.png");
  portrait->setAnchor({0, 0});
  portrait->setScale(1.2f);
  panel().add(portrait, kPortrait.on(size), 1);

  const std::string box = "\\ui\\common\\check_box_3.spr";
  CheckBox* const mask = CheckBox::create(sprFrame(box, 0), sprFrame(box, 1));
  mask->setName("mask");
  mask->whenChanged(CheckBoxCallBackFunc);
  // Kept because BreathAttributeUpdate sets the tick later. The box starts without one, which fits
  // m_isMasked = false; a figure that is already masked therefore counts as a change at the first
  // update.
  m_mask = panel().add(mask, kMask.on(size), 1);

  m_lines.build(panel(), kLines);
  for (const PointKey& key : kPointKeys) {
    // Created without pictures: just an area of 62 by 19 that takes the tap, while the number
    // below it stays readable.
    Button* const button = OlderButton::create();
    button->setSize({62, 19});
    button->setName(key.name);
    // Capturing key by reference is possible because it refers to an element of kPointKeys, which
    // outlives the loop and the window.
    button->whenClicked([this, &key] { AddPointCallBack(key.attribute, key.title); });
    panel().add(button, key.at.on(size), 4);
  }
  addGear(panel(), {kGearPlaces, 35}, kGearCorner.on(size), false);
  // addButton may return null; then the window simply has no such key to name.
  if (Button* close = addButton("\\ui\\common\\btn_close_4.spr", kClose, [this] { buttonCallBackFunc(); }))
    close->setName("close");
  // Requests new values, then updates at once with what is known, so the page does not wait for
  // the answer. The lines and the mask box must exist by now.
  ask(request::UpdateValues{});
  update(0);
}

void KuiRoleStateVN::BreathAttributeUpdate() {
  m_lines.show(m_values);
  // Only a change counts: after a press the mask stays as it is until the server's answer.
  const bool isMasked = Player[1].npc().m_BianShen != 0;
  // std::exchange stores the new state and returns the old one. From false to true the box gets
  // its tick; while the state stays true, later calls leave the box alone.
  if (std::exchange(m_isMasked, isMasked) != isMasked) m_mask->setChecked(isMasked);
}

void KuiRoleStateVN::AddPointCallBack(int attribute, const char* title) {
  // Removes a box left from an earlier tap, so that two attributes never ask at the same time.
  if (Node* const former = child(kAmount)) former->removeFromParent();
  AmountBox* const box = AmountBox::create({.title = coreText(title), .maxLength = 10, .text = "1"},
                                           [this, attribute](const AmountBox::Answer& answer) {
                                             // An empty answer spends nothing. The attribute was
                                             // captured when the box opened, so the amount goes to
                                             // the one that was tapped.
                                             if (answer) DoAddPointCallback(attribute, answer->number());
                                           });
  if (!box) return;
  box->setName(kAmount);
  addChild(box, 6);
}

void KuiRoleStateVN::DoAddPointCallback(int attribute, uint32_t points) {
  // pointsRefusal takes a list of typed texts, so the number becomes a list of one. The string has
  // a name because the call receives its address.
  const std::string typed = std::to_string(points);
  // A null result means that nothing speaks against the amount. Otherwise it is the key of the
  // text to show, and the function ends before anything is spent. The free points are those this
  // window read last.
  if (const char* refusal = pointsRefusal({&typed, 1}, m_values.attributes.freePoints, kMostPointsAtOnce))
    return showBox(coreText(refusal, kMostPointsAtOnce), coreText("G_TITLE_NOTIFY"));
  spend(attribute, static_cast<int>(points));
}

// The request counts the other way round: a ticked box sends 0, an empty one sends 1.
void KuiRoleStateVN::CheckBoxCallBackFunc(bool showsMask) { KItemList::ApplySetMaskLock(showsMask ? 0 : 1); }

void KgameWorldVN::mRoleStatusCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // A second press raises the open window instead of creating another, so an amount being typed is
  // kept.
  if (Node* const window = dialog(slot::kCharacter)) return window->bringToFront();
  open(slot::kCharacter, KuiRoleStateVN::create());
}
