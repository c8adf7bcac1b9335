// The character's numbers, and spending attribute points.
#include <cstdlib>

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/windows/character/CharacterParts.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "gui/windows/character/ZELGuiChenghaoDlg.h"
#include "model/character/CharacterTexts.h"
#include "model/countries/CCountry.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using Player = const ZELMainPlayer&;
using Data = const t_MainUserData&;

// Six digits allow at most 999999, which fits the int that showAddPointBox parses.
constexpr int kTitlesButtonTag = 1721, kMaxPointDigits = 6;
constexpr char kCombatPowerFont[] = "fonts/common_font_effective_02.fnt";

std::string number(uint32_t value) { return textf("%d", value); }

std::string countryName(Player player) {
  const std::string name = CCountry::Singleton->nameOf(player.countryId());
  // A country without a known name still gets a text, so the label is never blank.
  return name.empty() ? "Vô danh" : name;
}

// Serves unions and septs alike; the member pointer picks the lookup in the scene. Id 0 means no
// group. Otherwise the player's own stored name comes first, then the scene's, and last the number
// itself: id 57 without any name shows as "57".
std::string groupName(uint32_t id, const std::string& ownName,
                      std::string (ZELGameScene::*lookUp)(uint32_t)) {
  if (id == 0) return "Không có";
  const std::string name = ownName.empty() ? (ZELGameScene::getInstance()->*lookUp)(id) : ownName;
  return name.empty() ? std::to_string(id) : name;
}

// One row of the table below. `text` is a plain function pointer, so its lambda cannot capture
// anything and must take what it needs from the two arguments.
struct ValueLabel {
  const char* name;
  Vec2 at;  // from the top left
  std::string (*text)(Player, Data);
};
// The order counts: updateLabels pairs row i with label i. buildAttributesTab finds some labels
// again by the names given here, so a renamed row must be renamed there too. The unary plus
// promotes fields narrower than int before they reach textf.
constexpr ValueLabel kValues[] = {
    {"level", {213, 137}, [](Player, Data d) { return textf("Cấp: %d", +d.level); }},
    {"country", {90, 175}, [](Player p, Data) { return countryName(p); }},
    {"union",
     {90, 196},
     [](Player p, Data) { return groupName(p.unionId(), g_myUnionName, &ZELGameScene::getUnionNameByID); }},
    {"sept",
     {90, 220},
     [](Player p, Data) { return groupName(p.septId(), g_mySeptName, &ZELGameScene::getSeptNameByID); }},
    {"profession", {268, 196}, [](Player, Data d) { return std::string(professionText(d.profession).name); }},
    {"infoValue1", {268, 220}, [](Player p, Data) { return number(p.m_userData.infoValue1); }},
    {"pkMode",
     {110, 287},
     [](Player, Data d) { return std::string(ZELMainPlayer::getPkAttackModeName(d.pkMode)); }},
    {"infoValue2", {268, 287}, [](Player p, Data) { return number(p.m_userData.infoValue2); }},
    {"unspentPoints", {120, 340}, [](Player, Data d) { return textf(" %d ", +d.unspentPoints); }},
    {"strength", {120, 360}, [](Player, Data d) { return number(d.strength); }},
    {"intelligence", {120, 385}, [](Player, Data d) { return number(d.intelligence); }},
    {"agility", {120, 405}, [](Player, Data d) { return number(d.agility); }},
    {"spirit", {120, 425}, [](Player, Data d) { return number(d.spirit); }},
    {"constitution", {120, 445}, [](Player, Data d) { return number(d.constitution); }},
    {"attack", {240, 360}, [](Player, Data d) { return textf("%d - %d", +d.attackMin, +d.attackMax); }},
    {"magicAttack",
     {240, 382},
     [](Player, Data d) { return textf("%d - %d", +d.magicAttackMin, +d.magicAttackMax); }},
    {"defence", {240, 403}, [](Player, Data d) { return number(d.defence); }},
    {"magicDefence", {240, 424}, [](Player, Data d) { return number(d.magicDefence); }},
    {"maxHp", {240, 444}, [](Player, Data d) { return number(d.maxHp); }},
    {"combatPower", {240, 465}, [](Player, Data d) { return number(ZELGuiMain::ComputeCombatPower(d)); }},
};

// A layout may have labels for these values too.
std::vector<std::pair<int, std::string>> layoutTexts(Player player, Data d) {
  // Each pair is a control's tag and its text; updateLabels skips tags that the layout lacks. Tags
  // 302 and 307 are left out because showLifeAndMana writes them.
  return {{300, textf("%d-%d", +d.attackMin, +d.attackMax)},
          {301, textf("%d-%d", +d.magicAttackMin, +d.magicAttackMax)},
          {303, number(d.strength)},
          {304, number(d.constitution)},
          {305, number(d.defence)},
          {306, textf(" %d", +d.magicDefence)},
          {308, number(d.agility)},
          {309, number(d.spirit)},
          {315, player.m_name},
          {316, textf("Lv.%d", +d.level)}};
}

// Works on its own copy, so the caller's data stays as it was until the result is stored. Spending
// 3 of 5 points on a strength of 20 returns 2 points and a strength of 23, with the other four
// attributes unchanged.
t_MainUserData withPointsSpent(t_MainUserData data, int attribute, int amount) {
  const auto raised = [&](int value, int which) {
    return static_cast<uint16_t>(value + (which == attribute ? amount : 0));
  };
  // The subtraction is done in int, so it can go below zero and be caught there before the value
  // is narrowed again.
  data.unspentPoints = static_cast<uint16_t>(std::max(data.unspentPoints - amount, 0));
  data.constitution = raised(data.constitution, PointAttribute::Constitution);
  data.strength = raised(data.strength, PointAttribute::Strength);
  data.agility = raised(data.agility, PointAttribute::Agility);
  data.intelligence = raised(data.intelligence, PointAttribute::Intelligence);
  data.spirit = raised(data.spirit, PointAttribute::Spirit);
  return data;
}

void toggleTitlesWindow() {
  ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  // A titles window that is registered but detached or hidden counts as closed, so the button
  // opens it.
  if (auto* titles = gui.window<ZELGuiChenghaoDlg>(); titles && titles->parent() && titles->isVisible()) {
    titles->hide();
  } else {
    gui.AddChenghao();
  }
}

}  // namespace

// Must run before updateLabels, which uses m_professionLabel without a null test. It must also run
// only once per window: a second run would append labels with indexes beyond the end of kValues.
void ZELGuiCharacterProperty::buildAttributesTab() {
  m_attributesPage = addPage();
  for (const ValueLabel& value : kValues) {
    m_attributeLabels.push_back(addValueLabel(*m_attributesPage, value.at));
    m_attributeLabels.back()->setName(value.name);
  }
  // These two names can be long, and from x 90 they would run into the right-hand column, which
  // starts at 268.
  for (const char* const name : {"union", "sept"}) m_attributesPage->child<Label>(name)->shrinkToWidth(110);
  m_professionLabel = m_attributesPage->child<Label>("profession");
  m_attributesPage->child<Label>("unspentPoints")
      ->setStyle({.size = 13, .color = {255, 255, 120}, .outline = 1});
  Label* power = m_attributesPage->child<Label>("combatPower");
  // The old style is saved before the new one is tried. If setStyle reports failure, the label
  // goes back to it, so the number stays readable without the special font.
  if (const TextStyle plain = power->style(); !power->setStyle({.size = 16, .font = kCombatPowerFont}))
    power->setStyle(plain);

  // The layout numbers its plus buttons in a row from kFirstAddPointTag, in the order of
  // PointAttribute. A missing button is skipped, and the click handler keeps its own copy of the
  // loop's value.
  for (int attribute = 0; attribute < PointAttribute::Count; ++attribute) {
    Button* plus = getButton(kFirstAddPointTag + attribute);
    if (!plus) continue;
    plus->setSize({70, 29});
    plus->setName(textf("addPoint%d", attribute));
    plus->whenClicked([this, attribute] { showAddPointBox(attribute, attributeName(attribute)); });
  }

  constexpr float kButtonScale = 0.75f;
  m_titlesButton = m_attributesPage->add(
      Button::create("UI/UIcommon/Button_B5_1.png", "UI/UIcommon/Button_B5_2.png"), fromTop(104, 118), 10);
  m_titlesButton->setTag(kTitlesButtonTag);
  m_titlesButton->setAnchor({0, 1});
  m_titlesButton->setScale(kButtonScale);
  // The title is scaled along with the button, so its size is divided by the scale first: 15 /
  // 0.75 = 20, which appears as 15.
  m_titlesButton->setTitle("Danh hiệu", {.size = 15 / kButtonScale, .font = kit::kFont});
  m_titlesButton->whenClicked(toggleTitlesWindow);
}

// Redraws the tab's own labels, then those of the layout, then life and mana. Without a player the
// texts stay as they are.
void ZELGuiCharacterProperty::updateLabels() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  const t_MainUserData& data = player->m_mainUserData;
  for (size_t i = 0; i < m_attributeLabels.size(); ++i)
    m_attributeLabels[i]->setText(kValues[i].text(*player, data));
  // Changes the colour alone; copying the current style keeps its size and font.
  TextStyle style = m_professionLabel->style();
  style.color = professionText(data.profession).color;
  m_professionLabel->setStyle(style);
  for (const auto& [tag, text] : layoutTexts(*player, data))
    if (Label* label = getLabel(tag)) label->setText(text);
  showLifeAndMana();
}

// They change too often for an event.
void ZELGuiCharacterProperty::showLifeAndMana() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  // Life and mana come from the player object itself, not from the main user data that feeds the
  // other numbers. Either label may be missing from the layout.
  if (Label* life = getLabel(302)) life->setText(textf("%d/%d", player->m_hp, player->m_maxHp));
  if (Label* mana = getLabel(307)) mana->setText(textf("%d/%d", player->m_mp, player->m_maxMp));
}

void ZELGuiCharacterProperty::showAddPointBox(int attribute, const std::string& attributeName) {
  // At most one box is open; asking for another attribute replaces it.
  closeAddPointBox();
  kit::PopupStyle style = kit::smallPopupStyle("__addpoint__", kCharacterPopupZ);
  style.size.width = 300;
  style.confirm = "Lưu";
  style.buttonsAt.x = 55;
  const FieldBox box{.title = "+ " + attributeName,
                     .titleSize = 20,
                     .placeholder = "Số điểm",
                     .fieldWidth = 140,
                     .maxLength = kMaxPointDigits,
                     .numeric = true,
                     .style = style};
  // The handler captures the attribute by value, as it runs long after this method has returned.
  // It returns false for an amount it refuses and true once the amount has been passed on.
  m_addPointBox = showFieldBox(box, [this, attribute](const std::string& text) {
    // An empty field parses as 0 and is refused below without a toast.
    const int amount = std::atoi(text.c_str());
    if (amount <= 0) return false;
    const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
    // Read when the player confirms, because the points may have changed while the box was open.
    // With 5 points left, an entry of 8 is refused with a toast that names both numbers; without a
    // player the limit is 0.
    const int points = player ? player->m_mainUserData.unspentPoints : 0;
    if (amount > points) {
      ZELGameGuiManager::showToast(textf("Chỉ còn %d điểm, không thể cộng %d", points, amount));
      return false;
    }
    sendAddPoint(attribute, amount);
    return true;
  });
}

void ZELGuiCharacterProperty::closeAddPointBox() {
  if (m_addPointBox) m_addPointBox->removeFromParent();
}

// Expects an amount from 1 up to the unspent points, which showAddPointBox has checked. If sending
// fails, the method ends with a toast and leaves the local data alone, so the window never shows
// points the server was not asked to spend.
void ZELGuiCharacterProperty::sendAddPoint(int attribute, int amount) {
  if (!send(AddPointRequest{.points = static_cast<uint32_t>(amount),
                            .attribute = static_cast<uint32_t>(attribute)}))
    return ZELGameGuiManager::showToast(kNotConnectedToast);
  // Shown at once; the server's next character data replaces it.
  if (ZELMainPlayer* player = ZELGameScene::getMainPlayer())
    player->setMainUserData(withPointsSpent(player->m_mainUserData, attribute, amount));
  // Redraws from the data just stored, so the point count, the raised attribute and the combat
  // power computed from that data change together.
  updateLabels();
}
