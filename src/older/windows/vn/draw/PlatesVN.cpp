/*
 * Decides how names, states, signs and life bars over the figures look and where they stand. The
 * base class asks for the names, colours, pictures and depths through the overridden functions.
 * For life bars, placeLife and placePlayerLife first choose the picture and then share placeBar,
 * which sizes the bar and puts its ground behind it.
 */
#include "older/windows/vn/draw/PlatesVN.h"

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/kit/Markup.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"

namespace {

// Compared with >, so 9 itself does not yet change the picture.
constexpr int kMostPkValue = 9;

const char* pictureOfShare(float share) {
  // Both limits belong to the worse side or the better one: exactly 0.4 still gives life_tusha,
  // exactly 0.7 already gives life_normal, and between them lies life_deathmatch.
  if (share <= 0.4f) return "ui/state/life_tusha.png";
  return share < 0.7f ? "ui/state/life_deathmatch.png" : "ui/state/life_normal.png";
}

}  // namespace

PlatesVN::~PlatesVN() = default;

Label* PlatesVN::makeName(const std::string& text) const {
  return Label::create(text, olderText(kWhite, 14));
}

std::span<const Plates::NamedState> PlatesVN::namedStates() const {
  // Has to be static: the returned span only points to the array, which must live on after the
  // call.
  static constexpr NamedState kStates[] = {
      {NormalState::kFreeze, "STATE_FREEZE"},     {NormalState::kPoison, "STATE_POISON"},
      {NormalState::kFear, "STATE_RANDOM_MOVE"},  {NormalState::kStun, "STATE_STUN"},
      {NormalState::kConfusion, "STATE_CONFUSE"}, {NormalState::kHidden, "STATE_HIDE"}};
  return kStates;
}

// Their names were damaged when the data was converted. The files bear the damaged names.
const Plates::Signs& PlatesVN::signs() const {
  // Static for the same reason as the states, since a reference is returned.
  static constexpr Signs kSigns{
      .gm = "\\spr\\gm\\gmvn.spr",
      .advance = {"\\spr\\skill\\ÃÅÅÉ½ø½×\\½ð.spr", "\\spr\\skill\\ÃÅÅÉ½ø½×\\Ä¾.spr",
                  "\\spr\\skill\\ÃÅÅÉ½ø½×\\Ë®.spr", "\\spr\\skill\\ÃÅÅÉ½ø½×\\»ð.spr",
                  "\\spr\\skill\\ÃÅÅÉ½ø½×\\ÍÁ.spr"},
      .stall = {"\\spr\\ui3\\°ÚÌ¯\\°ÚÌ¯Í·¶¥Ìõ£×ó.spr", "\\spr\\ui3\\°ÚÌ¯\\°ÚÌ¯Í·¶¥Ìõ£ÖÐ.spr",
                "\\spr\\ui3\\°ÚÌ¯\\°ÚÌ¯Í·¶¥Ìõ£ÓÒ.spr"}};
  return kSigns;
}

Color3B PlatesVN::campColor(const KNpc& npc) const {
  constexpr Color3B kColors[] = {kWhite, {255, 168, 94}, {255, 146, 255}, {85, 255, 145}, kRed,
                                 kWhite, {238, 18, 137}, {74, 74, 255},   kGreen};
  const int camp = npc.m_CurrentCamp;
  // Camps 0 to 8 have a colour, for example 4 is red. A camp outside that range, such as -1 or 9,
  // is drawn in white and does not read beyond the table.
  return camp >= 0 && camp < static_cast<int>(std::size(kColors)) ? kColors[camp] : kWhite;
}

// The option hides the names of other figures; players keep theirs.
bool PlatesVN::isNameShown(const KNpc& npc) const { return !options->nIsHideName || npc.IsPlayer(); }

// Texts and pictures of one kind lie side by side in the drawing order, below what somebody says.
float PlatesVN::depth(Layer layer) const {
  // Layer is used as the index, so the entries must follow the order of that enumeration.
  constexpr float kDepths[] = {-1, -8, -9, -4, -5, 0};
  return kDepths[layer];
}

// The bar shrinks to the left, on a ground of its full width.
void PlatesVN::placeBar(Plate& plate, const KNpc& npc, float above) {
  // The ground is created at the first call for a plate and reused after that. plate.life is used
  // without a check, so setLifePicture has to come first, as both callers do.
  if (!plate.lifeGround) {
    plate.lifeGround = Sprite::create("ui/state/life_bg.png");
    plate.root->addChild(plate.lifeGround, 10);
  }
  const float share = lifeShare(npc);
  plate.life->setScale(share, 1);
  // Scaling works from the middle, so the bar is moved left by half of what it lost. A bar 100
  // wide at a share of 0.6 is 60 wide and moves to -20: it covers -50 to 10, and its left end
  // stays where it was.
  plate.life->setPosition({(share - 1) * plate.life->size().width / 2, above});
  plate.lifeGround->setPosition({0, above});
}

void PlatesVN::placeLife(Plate& plate, const KNpc& npc, int height) {
  setLifePicture(plate, pictureOfShare(lifeShare(npc)));
  // The distance below the given height depends on the client's language: 10 for Chinese, 15
  // otherwise.
  placeBar(plate, npc, static_cast<float>(height - (_clientlanguage == kChinese ? 10 : 15)));
  // Bar and ground disappear together with the name. This follows placeBar, because the ground may
  // have been created only there.
  plate.life->setVisible(plate.nameShown);
  plate.lifeGround->setVisible(plate.nameShown);
}

void PlatesVN::placePlayerLife(Plate& plate, const KNpc& npc, int height) {
  const KPlayerPK& pk = Player[1].m_cPK;
  // Later conditions overwrite earlier ones, so their order is their rank. The share of life is
  // the fallback, the PK mode replaces it, and being the target of a running enmity wins over
  // everything. Reordering the lines would change the picture shown.
  const char* picture = pictureOfShare(lifeShare(npc));
  if (npc.m_PKFlag == PkMode::kFight) picture = "ui/state/life_pk.png";
  if (npc.m_PKFlag == PkMode::kKill) picture = "ui/state/life_killer.png";
  if (npc.m_PKFlag && npc.IsPlayer() && pk.GetPKValue() > kMostPkValue) picture = "ui/state/life_tusha.png";
  if (npc.m_PKFlag && pk.m_nEnmityState == KPlayerPK::kFighting &&
      pk.m_nEnmityTarget == static_cast<int>(npc.m_ID))
    picture = "ui/state/life_deathmatch.png";
  setLifePicture(plate, picture);
  // Here the distance is 12 in each language, and the visibility is not touched.
  placeBar(plate, npc, static_cast<float>(height - 12));
}

void PlatesVN::placeFightingSign(Plate& plate, const KNpc& npc, int) {
  const bool fights = npc.IsPlayer() && ask(query::IsAutomatic{});
  placeSign(plate, plate.fighting, "\\ui\\auto\\state_autofight.spr", fights, {-60, -134});
  // The sign need not exist, for example if none has been needed so far.
  if (plate.fighting) plate.fighting->setInterval(60);
}
