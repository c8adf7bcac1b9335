/*
 * Keeps one plate and one set of numbers for each character slot, and brings them up to date
 * whenever the world draws that character. draw() finds or makes the plate, moves its root to the
 * character's place on the screen, then writes the name and branches by kind. The name comes first
 * because its width places the marks beside it. Numbers have a root and layer of their own, so
 * they don't depend on the plate. The KgameWorld functions at the end are the way in and do
 * nothing while there are no plates.
 */
#include "older/windows/draw/Plates.h"

#include "core/text/Translate.h"
#include "older/windows/chat/KuiTopchat.h"
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr Color3B kOrange{255, 127, 0}, kMagenta{255, 0, 255};

constexpr const char* kSeriesSprites[] = {"\\spr\\ui3\\npc\\series0.spr", "\\spr\\ui3\\npc\\series1.spr",
                                          "\\spr\\ui3\\npc\\series2.spr", "\\spr\\ui3\\npc\\series3.spr",
                                          "\\spr\\ui3\\npc\\series4.spr"};

// Only players and companions can be hidden this way, and only from an enemy; others still see
// their plate.
bool isHiddenEnemy(const KNpc& npc) {
  return (npc.m_Kind == NpcKind::kPlayer || npc.m_Kind == NpcKind::kCompanion) &&
         npc.m_NormalState[NormalState::kHidden].Time >= 1 &&
         NpcSet->GetRelation(npc.m_Index, Player[1].m_nNpcIndex) == Relation::kEnemy;
}

Color3B colorOfCamp(int camp, Color3B others) {
  constexpr Color3B kColors[] = {kOrange, kMagenta, kGreen, kRed};
  // Camps count from 1, so camp 3 takes the third color, green. Camp 0 or 5 gets the fallback.
  return camp >= 1 && camp <= 4 ? kColors[camp - 1] : others;
}

int auraSkillOf(const KNpc& npc) {
  int skill = 0;
  // Setting 0 is in row 2. Without an entry the skill is 0, which goldColor() takes as no aura.
  g_NpcSetting->GetInteger(npc.m_NpcSettingIdx + 2, "AuraSkillId", 0, &skill);
  return skill;
}

}  // namespace

Color3B goldColor(int goldType, int auraSkill) {
  constexpr Color3B kPaleBlue{100, 100, 255}, kAmber{234, 189, 11}, kPaleRed{255, 62, 62};
  // The tests below go upwards through the types and rely on their order: green, blue, yellow,
  // red. A type outside that range is no gold at all, and then an aura skill alone makes the name
  // amber.
  if (goldType < GoldType::kGreen || goldType > GoldType::kLastRed) return auraSkill > 0 ? kAmber : kWhite;
  if (goldType == GoldType::kGreen) return kGreen;
  if (goldType <= GoldType::kLastBlue) return kPaleBlue;
  return goldType <= GoldType::kLastYellow ? kAmber : kPaleRed;
}

Plates::~Plates() = default;

Label* Plates::makeName(const std::string& text) const {
  return Label::create(text, {.size = 14, .font = "fonts/font_14.fnt"});
}

std::span<const Plates::NamedState> Plates::namedStates() const {
  // Static, because the returned span only points to the array.
  static constexpr NamedState kStates[] = {
      {NormalState::kFreeze, "STATE_FREEZE"},     {NormalState::kPoison, "STATE_POISON"},
      {NormalState::kConfusion, "STATE_CONFUSE"}, {NormalState::kStun, "STATE_STUN"},
      {NormalState::kFear, "STATE_RANDOM_MOVE"},  {NormalState::kHidden, "STATE_HIDE"}};
  return kStates;
}

Color3B Plates::campColor(const KNpc& npc) const { return colorOfCamp(npc.m_CurrentCamp, kWhite); }

Color3B Plates::colorOfOther(const KNpc& npc) const {
  const Color3B gold = goldColor(npc.m_Gold.GetGoldType(), auraSkillOf(npc));
  if (npc.m_Kind != NpcKind::kCompanion) return gold;
  // A camp from 1 to 4 decides a companion's color. Its gold counts only without such a camp, and
  // only if isCompanionGolden() allows it; otherwise it is white.
  return colorOfCamp(npc.m_CurrentCamp, isCompanionGolden() ? gold : kWhite);
}

bool Plates::isNameShown(const KNpc&) const { return !options->nIsHideName; }

float Plates::lifeShare(const KNpc& npc) {
  // Prevents a division by zero. Life above the maximum is cut below, so 150 of 100 still gives a
  // full bar.
  if (npc.m_CurrentLifeMax <= 0) return 0;
  return std::clamp(static_cast<float>(npc.m_CurrentLife) / static_cast<float>(npc.m_CurrentLifeMax), 0.f,
                    1.f);
}

void Plates::hideLife(Plate& plate) {
  plate.life->setVisible(false);
  // Unlike the life bar, which plateOf() makes with each plate, the ground may be absent.
  if (plate.lifeGround) plate.lifeGround->setVisible(false);
}

void Plates::setLifePicture(Plate& plate, const char* picture) {
  // Called at each draw, so the picture is set only when its name changes.
  if (plate.lifePicture == picture) return;
  plate.lifePicture = picture;
  plate.life->setPicture(picture);
}

Plates::Plate& Plates::plateOf(int npc) {
  Plate& plate = m_plates[static_cast<size_t>(npc)];
  // The root is a weak pointer and turns null once its node is destroyed. The children went with
  // it, so the whole plate is reset before a new root is made; otherwise their old pointers would
  // be used again.
  if (plate.root) return plate;
  plate = {};
  Node* const root = make<Node>();
  m_nameLayer.addChild(root, 1, npc);
  plate.root = root;
  plate.life = Sprite::create("ui/state/life_normal.png");
  root->addChild(plate.life, 11);
  return plate;
}

float Plates::write(Plate& plate, Layer layer, const std::string& text, Color3B color, float above,
                    bool visible) {
  // A reference, so a label made below is stored in the plate. Only the four text layers have a
  // place in this array.
  Label*& label = plate.texts[layer];
  if (!label) {
    // Font and size are fixed when the label is made; text, color, height and visibility are set
    // at each call.
    const float size = layer == kStallName ? 14 : static_cast<float>(__FontSize);
    label = layer == kName ? makeName(text) : Label::create(text, olderText(kWhite, size));
    label->setGlobalZ(depth(layer));
    // The stall's name lies over the pieces of its sign, which are added at 1.
    plate.root->addChild(label, layer == kStallName ? 2 : 1);
  }
  label->setText(text);
  label->setColor(color);
  label->setPosition({0, above});
  label->setVisible(visible);
  // Returned for hidden labels too, so marks beside the name keep their places.
  return label->size().width;
}

// Its name, with what troubles it in brackets.
std::string Plates::nameOf(const KNpc& npc) const {
  // The table of names goes first, and a name it lacks is translated. With two states active the
  // result has the form "Wolf(A, B)", in the order of namedStates().
  const auto known = strNpcInfo->find(npc.m_Name);
  std::string name = known == strNpcInfo->end() ? translate(npc.m_Name.c_str()) : known->second;
  std::string states;
  for (const auto& [state, text] : namedStates())
    if (npc.m_NormalState[state].Time) states += (states.empty() ? "" : ", ") + coreText(text);
  return states.empty() ? name : name + "(" + states + ")";
}

void Plates::draw(int slot) {
  // plateOf() indexes its array without a check, so a bad slot must stop here.
  if (!Npc->isSlot(slot)) return;
  const KNpc& npc = Npc[slot];
  Plate& plate = plateOf(slot);
  // Set at each draw, so a plate comes back once its owner is no longer hidden. Until then the
  // rest of it isn't updated.
  plate.root->setVisible(!isHiddenEnemy(npc));
  if (!plate.root->isVisible()) return;
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  // Only the root follows the character. Everything below is placed relative to it, which is why
  // the heights are offsets and not points on the screen.
  plate.root->setPosition(screenPoint({x, y, 0}));
  plate.root->setZ(npc.m_ChatLen > 0 || npc.m_IsStall ? 2 : 1);  // over the names of others
  plate.nameShown = isNameShown(npc);

  const int height = npc.GetNpcPate();
  const auto writeName = [&](Color3B color, int above) {
    // The width is kept for the series mark and the action picture, so this has to run before
    // drawPlayer() and drawOther().
    plate.nameWidth = write(plate, kName, nameOf(npc), color, static_cast<float>(above), plate.nameShown);
  };
  switch (npc.m_Kind) {
    case NpcKind::kPlayer: writeName(campColor(npc), height); return drawPlayer(plate, npc, height);
    case NpcKind::kMonster:
    case NpcKind::kCompanion: writeName(colorOfOther(npc), height); return drawOther(plate, npc, height);
    case NpcKind::kDialog:
      // plateOf() gives every plate a life bar, so the kinds that show none must hide it.
      hideLife(plate);
      writeName(kWhite, height / 2 + 50);
      return drawBubble(plate, npc, height / 2 + 60);
    default:
      hideLife(plate);
      writeName(kWhite, 0);
      drawBubble(plate, npc, 0);
  }
}

void Plates::drawOther(Plate& plate, const KNpc& npc, int height) {
  const bool companion = npc.m_Kind == NpcKind::kCompanion;
  // Made once and then kept. While no picture is available, each draw tries again.
  if (!plate.series && npc.m_Series >= 0 && npc.m_Series < 5) {
    const std::string picture = sprFrame(kSeriesSprites[npc.m_Series], 0);
    if (!picture.empty()) {
      plate.series = Sprite::create(picture);
      plate.root->addChild(plate.series, 1);
    }
  }
  if (plate.series) {
    plate.series->setVisible(!companion && plate.nameShown);
    // The mark's right edge meets the name's left one: a mark 16 wide beside a name 80 wide has
    // its middle at -48.
    plate.series->setPosition(
        {-(plate.series->size().width + plate.nameWidth) / 2, static_cast<float>(height)});
  }
  placeLife(plate, npc, height);
  drawBubble(plate, npc, height / 2 + 60);
}

void Plates::placeLife(Plate& plate, const KNpc& npc, int height) {
  plate.life->setPosition({0, static_cast<float>(height - (_clientlanguage == kChinese ? 10 : 15))});
  // Life is shown by the bar's width: 30 of 120 scales it to a quarter.
  plate.life->setScale(lifeShare(npc), 1);
}

void Plates::placePlayerLife(Plate& plate, const KNpc& npc, int height) {
  constexpr const char* kPictures[] = {"ui/state/life_normal.png", "ui/state/life_pk.png",
                                       "ui/state/life_tusha.png"};
  // A flag without a picture of its own leaves the present one in place.
  if (npc.m_PKFlag < std::size(kPictures)) setLifePicture(plate, kPictures[npc.m_PKFlag]);
  plate.life->setPosition({0, static_cast<float>(height - 10)});
  plate.life->setScale(lifeShare(npc), 1);
  // An enemy's life is hidden unless its flag is kKill, which shows it to everyone.
  plate.life->setVisible(npc.m_PKFlag == PkMode::kKill ||
                         NpcSet->GetRelation(npc.m_Index, Player[1].m_nNpcIndex) != Relation::kEnemy);
}

void Plates::drawBubble(Plate& plate, const KNpc& npc, int above) {
  // Without a text to say the bubble is removed, and the next text makes a new one.
  if (npc.m_ChatLen <= 0) return drop(plate.bubble);
  if (!plate.bubble) {
    // The height is used only here; later calls just pass on the text.
    plate.bubble = KuiTopchat::create(npc.m_ChatText, {0, static_cast<float>(above)});
    if (!plate.bubble) return;
    plate.bubble->setGlobalZ(depth(kBubble));
    plate.root->addChild(plate.bubble, 1);
  }
  plate.bubble->Show(npc.m_ChatText);
}

// ---- Numbers

void Plates::drawNumber(int npc, int row, const char* text, int x, int y, float above) {
  Numbers& numbers = m_numbers[static_cast<size_t>(npc)];
  // There are five rows, 0 to 4. Other rows and a null text are ignored before a node is made.
  if (row < 0 || row >= static_cast<int>(numbers.rows.size()) || !text) return;
  if (!numbers.root) {
    // The old labels were destroyed with their root, so their pointers are cleared before new ones
    // are made.
    numbers = {};
    Node* const root = make<Node>();
    m_numberLayer.addChild(root, 1, npc);
    numbers.root = root;
  }
  Label*& label = numbers.rows[static_cast<size_t>(row)];
  if (!label) {
    label = Label::create(text, {.size = 16, .font = "fonts/number_16_r.fnt"});
    label->setGlobalZ(-1);
    numbers.root->addChild(label, row + 1);
  }
  label->setText(text);
  // The numbers' root isn't moved, so each label gets its full place on the screen, raised by
  // `above`.
  label->setPosition(screenPoint({x, y, 0}) + Vec2{0, above});
}

void Plates::removeNumber(int npc, int row) {
  Numbers& numbers = m_numbers[static_cast<size_t>(npc)];
  if (!numbers.root) return;
  if (row < 0) {
    numbers.root->removeFromParent();
    // Removing the root takes the labels along, so their pointers have to be cleared too.
    numbers = {};
  } else if (row < static_cast<int>(numbers.rows.size())) {
    drop(numbers.rows[static_cast<size_t>(row)]);
  }
}

// ---- The game layer's operations

void KgameWorld::DrawPrimitives_NpcOther(int npc, int, bool) {
  if (m_plates) m_plates->draw(npc);
}

void KgameWorld::DrawPrimitives_NpcBlood(int npc, int row, const char* text, int x, int y, float above,
                                         bool remove) {
  // The slot is checked here because removeNumber() and drawNumber() index their array directly.
  if (!m_plates || !Npc->isSlot(npc)) return;
  // A negative row clears all rows even when `remove` is false.
  if (remove || row < 0) {
    m_plates->removeNumber(npc, row);
  } else {
    m_plates->drawNumber(npc, row, text, x, y, above);
  }
}
