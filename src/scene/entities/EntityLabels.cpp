// ZELEntity: the name and what else stands above the head.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "model/PlayerOptions.h"
#include "model/countries/CCountry.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/NpcTypes.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/Titles.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

constexpr Color3B kGreenName{0, 255, 137}, kPurpleName{80, 66, 159};
constexpr Color3B kForeignerName{236, 0, 140}, kAllyName{255, 128, 192};
constexpr Size kHpBarSize{60, 6};
constexpr float kRowHeight = 20;
constexpr float kOthersGlobalZ = kHeadTextGlobalZ - 0.01f;  // so that the own name is found in a crowd
// Stands in for the top of the body while there is no body sprite. It is also the height above
// which head effects begin to be lifted.
constexpr float kDefaultBodyTop = 96;
constexpr int kMaxVipLevel = 10;

// "[Xích Hà] " for the country "Xích Hà quốc".
std::string countryPrefix(uint32_t countryId) {
  constexpr std::string_view kEnding = " quốc";
  // Country 0 means none and isn't looked up. An empty name gives no prefix at all, instead of a
  // pair of empty brackets.
  std::string name = countryId != 0 ? CCountry::Singleton->nameOf(countryId) : "";
  if (name.ends_with(kEnding)) name.resize(name.size() - kEnding.size());
  return name.empty() ? "" : "[" + name + "] ";
}

// The return value is tested first, so that the initial 0 can't make an entity without a country
// look like an ally.
bool isAlly(uint32_t countryId) {
  uint32_t ally = 0;
  return CCountry::Singleton->GetAllyCountry(ally) && ally == countryId;
}

// A country of 0 on either side counts as unknown, and then nobody is treated as a foreigner.
bool isForeignToPlayer(const ZELEntity& entity) {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player && player->countryId() != 0 && entity.countryId() != 0 &&
         player->countryId() != entity.countryId();
}

}  // namespace

// The low 16 bits hold a signed value, and bit 16 is a separate flag that overrides it. 0xFFC3
// reads as -61 and gets the first colour, 0xFFC4 is -60 and gets the second, and 181 lies beyond
// the table and gets the last return. The rows must stay in ascending order, because the first
// match wins.
Color3B ZELEntity::GetNameColorByGoodness(uint32_t goodness) {
  constexpr uint32_t kKiller = 1 << 16;
  constexpr struct {
    int upTo;
    Color3B color;
  } kColors[] = {{-61, {3, 106, 32}},  {-1, {36, 203, 173}}, {0, kWhite},
                 {60, {255, 155, 21}}, {120, {225, 97, 21}}, {180, {200, 33, 58}}};
  if (goodness & kKiller) return {63, 43, 0};
  for (const auto& row : kColors)
    if (static_cast<int16_t>(goodness) <= row.upTo) return row.color;
  return {225, 18, 24};
}

// The player's own head nodes get a slightly higher global z than those of others; `z` orders the
// nodes of one entity among themselves.
void ZELEntity::addHeadNode(Node* node, int z) {
  node->setGlobalZ(IsMainRole() ? kHeadTextGlobalZ : kOthersGlobalZ);
  addChild(node, z, kHeadTextName);
}

// Must run before the refresh methods, which use these nodes without a null check. The heights are
// provisional until updateLabelPositions places everything by the body.
void ZELEntity::createLabels() {
  const auto addLabel = [this](float y, Color3B color, bool visible) {
    Label* label = Label::create("", {.size = 20, .outline = 1, .font = kEntityFont});
    label->setPosition({0, y});
    label->setColor(color);
    label->setVisible(visible);
    addHeadNode(label, 10);
    return label;
  };
  m_nameLabel = addLabel(140, {229, 217, 106}, true);
  m_unionLabel = addLabel(175, kWhite, false);
  // This label can hold two lines of different length, the union and the sept, so they are
  // centred.
  m_unionLabel->setArea({}, Align::Center);
  m_titleLabel = addLabel(190, {30, 150, 43}, false);
  m_countryWarLabel = addLabel(205, kPurpleName, false);

  m_hpBarBack = LayerColor::create({0, 0, 0, 150}, kHpBarSize);
  m_hpBarBack->setPosition({-kHpBarSize.width / 2, 120 - kHpBarSize.height / 2});
  m_hpBarBack->setVisible(false);
  addHeadNode(m_hpBarBack, 9);
  m_hpBarFill = m_hpBarBack->add(LayerColor::create({255, 0, 0}, kHpBarSize), {});
  // With the anchor at the left edge, scaling in refreshHpBar shortens the bar from the right.
  m_hpBarFill->setAnchor({0, 0.5f});
}

void ZELEntity::refreshHpBar() {
  // While the maximum isn't known the bar keeps its length, which also avoids a division by zero.
  // 30 of 120 HP gives a scale of 0.25, so 15 of the 60 units are filled.
  if (m_maxHp > 0) m_hpBarFill->setScale(static_cast<float>(m_hp) / static_cast<float>(m_maxHp), 1);
}

// The stored colour serves currentNameColor for figures that aren't players and aren't foreign.
// For the others the next refreshNameLabel replaces the colour set here.
void ZELEntity::setNameColor(Color3B color) {
  m_nameColour = color;
  m_nameLabel->setColor(color);
}

// Brings the name and everything that depends on it up to date. Entities that don't use this label
// stop after hiding it, so their other labels stay as they are.
void ZELEntity::refreshNameLabel() {
  if (!usesEntityNameLabel()) {
    m_nameLabel->setVisible(false);
    return;
  }
  std::string text = countryPrefix(countryId()) + m_name;
  bool shown = isPlayerFigure() || playerOptions()._showMonsterName;
  if (const auto* npc = m_isCharacter ? nullptr : dynamic_cast<const ZELNpc*>(this)) {
    const int type = npc->GetNpcTypeItem();
    // A quest mark or certain types show the name even if the option for monster names is off, but
    // death hides it in each case.
    shown = (shown || npc->hasQuestMark() || npcTypeAlwaysShowsName(type)) && !m_dead;  // its loot has names
    if (npcTypeShowsLevel(type)) text += textf(" (Lv.%d)", npc->npcLevel());
  }
  m_nameLabel->setVisible(shown);
  m_nameLabel->setText(text);
  m_nameLabel->setColor(currentNameColor());

  const std::string title = shownTitle(m_userData);
  m_titleLabel->setText(title);
  m_titleLabel->setVisible(!title.empty());

  refreshShopNameLabel();
  refreshUnionLabel();
  // Both icons are placed by the size of the name label, so its text must be set before this
  // point.
  refreshVipIcon();
  refreshEmperorIcon();
  refreshCountryWarFlag();
}

// The first matching rule wins: the purple state, then a foreign country, then the stored colour
// of non-players, then the green state and finally the goodness. A foreign player with the green
// state therefore still gets the ally or foreigner colour.
Color3B ZELEntity::currentNameColor() const {
  if (isPlayerFigure() && hasState(State::PurpleName)) return kPurpleName;
  if (isForeignToPlayer(*this)) return isAlly(countryId()) ? kAllyName : kForeignerName;
  if (!isPlayerFigure()) return m_nameColour;
  return hasState(State::GreenName) ? kGreenName : GetNameColorByGoodness(goodness());
}

// Rebuilds the text but never turns the label on; that is left to setDetailLabelsVisible. A name
// that comes back empty adds no line, and without any line the label is hidden.
void ZELEntity::refreshUnionLabel() {
  ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene) return;
  std::string text;
  const auto addLine = [&](const char* prefix, const std::string& name) {
    if (name.empty()) return;
    if (!text.empty()) text += '\n';
    text += prefix + name;
  };
  if (unionId() != 0) addLine("[Bang] ", scene->getUnionNameByID(unionId()));
  if (septId() != 0) addLine("[Gia] ", scene->getSeptNameByID(septId()));
  m_unionLabel->setText(text);
  if (text.empty()) m_unionLabel->setVisible(false);
}

// Hiding always works, but a request to show is ignored while the label has no text, since it
// would otherwise take up a row in the stack.
void ZELEntity::setDetailLabelsVisible(bool show) {
  if (!show || !m_unionLabel->text().empty()) m_unionLabel->setVisible(show);
}

// Replaces the whole text, sept line included, until refreshUnionLabel builds it anew. The label
// stays hidden until the details are asked for.
void ZELEntity::setUnionName(const std::string& name) {
  m_unionLabel->setText(name.empty() ? "" : "[Bang hội] " + name);
  m_unionLabel->setVisible(false);
}

// Called on first need by refreshShopNameLabel, which also gives the background its real size.
void ZELEntity::createShopLabel() {
  m_shopNode = make<Node>();
  addHeadNode(m_shopNode, 11);
  m_shopBack = m_shopNode->add(LayerColor::create({0, 0, 0, 170}, {1, 1}), {}, -1);
  m_shopLabel = m_shopNode->add(
      Label::create("", {.size = 16, .color = {255, 226, 140}, .outline = 1, .font = kEntityFont}), {});
  m_shopNode->listen({.began = [this](const Touch& touch) {
    // Touches beside the sign or on a closed shop are declined. A touch on the sign is accepted
    // even when the shop can't be opened yet and just the toast appears.
    if (!m_shopOpen || !m_shopBack->covers(touch.at)) return false;
    if (!ZELGuiShopDialog::OnOpenShop(m_tempId))
      ZELGameGuiManager::showToast("Đang tải hàng của gian hàng trước, chờ một chút...");
    return true;
  }});
}

void ZELEntity::refreshShopNameLabel() {
  const bool shown = m_shopOpen && !m_name.empty();
  if (shown && !m_shopNode) createShopLabel();
  if (m_shopNode) m_shopNode->setVisible(shown);
  if (!shown) return;
  m_shopLabel->setText("Gian hàng của " + m_name);
  // The background leaves a margin around the text and is centred on the node: a text of 100 x 16
  // gives 110 x 22, placed at (-55, -11).
  const Size back{m_shopLabel->size().width + 10, m_shopLabel->size().height + 6};
  m_shopBack->setSize(back);
  m_shopBack->setPosition({-back.width / 2, -back.height / 2});
}

void ZELEntity::setVipLevel(int level) {
  // Clamping comes before the comparison, so a level of 15 counts as 10 and doesn't refresh an
  // icon that already shows 10.
  level = std::clamp(level, 0, kMaxVipLevel);
  if (level == m_vipLevel) return;
  m_vipLevel = level;
  refreshVipIcon();
}

// The sprite is replaced when the level differs from the one it was made for. At level 0 it is
// merely hidden, so a return to the same level uses it again. The pictures count from 0, hence
// level - 1.
void ZELEntity::refreshVipIcon() {
  const int level = m_isCharacter ? m_vipLevel : 0;
  if (level > 0 && (!m_vipIcon || level != m_shownVipLevel)) {
    if (m_vipIcon) m_vipIcon->removeFromParent();
    m_vipIcon =
        m_nameLabel->add(ZELPakManager::getInstance()->createSprite({"interfaces3", 100, level - 1}), {}, 1);
    m_shownVipLevel = level;
  }
  if (!m_vipIcon) return;
  m_vipIcon->setVisible(level > 0);
  m_vipIcon->setAnchor({0, 1});
  // Set on every refresh, because the icon stands to the right of the name and the name may have
  // changed its width.
  m_vipIcon->setPosition({m_nameLabel->size().width + 2, m_nameLabel->size().height + 5});
}

// The emperor is recognised by his name alone. His icon is created once, then shown or hidden, and
// stands to the left of the name.
void ZELEntity::refreshEmperorIcon() {
  const CCountry* countries = CCountry::Singleton;
  const bool shown = isPlayerFigure() && countries->m_isEmperor && m_name == countries->m_king;
  if (shown && !m_emperorIcon)
    m_emperorIcon =
        m_nameLabel->add(ZELPakManager::getInstance()->createSprite({"interfaces", 4, 16}), {}, 1);
  if (!m_emperorIcon) return;
  m_emperorIcon->setVisible(shown);
  m_emperorIcon->setAnchor({1, 1});
  m_emperorIcon->setPosition({-2, m_nameLabel->size().height - 2});
}

// A country listed in the dare wars is judged by that war alone, even if the answer is no.
// Otherwise the flag is shown just for the player's own countrymen while their country war lasts.
bool ZELEntity::checkShowCountryWarFlag() const {
  if (!isPlayerFigure() || countryId() == 0) return false;
  const CCountry* countries = CCountry::Singleton;
  if (countries->m_dare.wars.contains(countryId())) return countries->IsDareCountryInWar(countryId());
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player && player->countryId() == countryId() && countries->IsCountryWarState();
}

void ZELEntity::refreshCountryWarFlag() {
  const bool shown = usesEntityNameLabel() && checkShowCountryWarFlag();
  if (shown) {
    Color3B color = GetNameColorByGoodness(goodness());
    if (isForeignToPlayer(*this) && !isAlly(countryId()))
      color = CCountry::Singleton->IsDareCountryInWar(countryId()) ? kPurpleName : kForeignerName;
    m_countryWarLabel->setText("Quốc Chiến");
    m_countryWarLabel->setColor(color);
  }
  // The rows are stacked again only if the flag appeared or vanished; a new colour needs no new
  // layout.
  if (shown == m_countryWarLabel->isVisible()) return;
  m_countryWarLabel->setVisible(shown);
  updateLabelPositions();
}

// Stacks the visible rows upwards from the name, with `y` as the centre of the topmost row so far.
// With the top at 96 the name stands at 124, a title at 144 and a union label of two rows at 174,
// which leaves `y` at 184 and a chat bubble at 204. Hidden labels take no room.
void ZELEntity::updateLabelPositions() {
  const float top = m_bodySprite ? bodyTop() : kDefaultBodyTop;
  m_hpBarBack->setPosition({-kHpBarSize.width / 2, top + 8 - kHpBarSize.height / 2});
  float y = top + 28;
  m_nameLabel->setPosition({0, y});
  const auto stack = [&y](Node* node, int rows) {
    const float height = kRowHeight * static_cast<float>(rows);
    node->setPosition({0, y + (kRowHeight + height) / 2});
    y += height;
  };
  for (Label* label : {m_titleLabel, m_unionLabel, m_countryWarLabel})
    if (label->isVisible()) stack(label, label->rows());
  if (m_shopNode && m_shopNode->isVisible()) stack(m_shopNode, 1);

  if (m_emotionSprite) m_emotionSprite->setPosition({0, top + 18});
  if (m_chatBubble) m_chatBubble->setPosition({0, y + kRowHeight});
  // Taller bodies lift the effects by the difference, such as 34 for a top of 130. Lower ones
  // don't pull them down.
  liftHeadEffects(std::max(top - kDefaultBodyTop, 0.f));
}
