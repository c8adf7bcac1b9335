// What only players have above them: guild, title, signs of rank, and the sign of their stall.
#include <algorithm>
#include <cmath>

#include "core/text/Translate.h"
#include "older/windows/draw/Plates.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr Color3B kMagenta{255, 0, 255};
constexpr const char* kGuildRanks[] = {"TONG_FIGURE_MEMBER", "TONG_FIGURE_MANAGER", "TONG_FIGURE_DIRECTOR",
                                       "TONG_FIGURE_MASTER", "TONG_FIGURE_ANCHORITE"};

// Any second title is shown as the first row.
std::string titleOf(const KNpc& npc, bool showsRank) {
  // Stays empty when no title applies, and drawTitles() then removes the row. A first title with
  // id 3 is read from row 4.
  char text[33] = "";
  if (npc.m_TitleId2 > 0) {
    g_PlayerTitle->GetString(2, "TitleName", "", text, sizeof text);
  } else if (npc.m_TitleId > 0) {
    g_PlayerTitle->GetString(npc.m_TitleId + 1, "TitleName", "", text, sizeof text);
  } else if (showsRank && npc.m_RankId > 0) {
    g_RankTabSetting->GetString(std::to_string(npc.m_RankId).c_str(), "RANKSTR", "", text, sizeof text);
  }
  return translate(text);
}

std::string cloakSprite(int rank) {
  // Static, so the settings are kept between calls. A rank above the count uses the last entry:
  // with a count of 11, rank 14 reads key "11".
  static Global<KIniFile> ranks{[](KIniFile& file) { file.Load("\\Ui\\npcbobo.ini"); }};
  int count = 11;
  ranks->GetInteger("FortuneRank", "count", count, &count);
  char path[128];
  ranks->GetString("FortuneRank", std::to_string(std::min(count, rank)).c_str(), "", path, sizeof path);
  return path;
}

}  // namespace

const Plates::Signs& Plates::signs() const {
  static constexpr Signs kSigns{
      .gm = "\\spr\\gm\\gm01.spr",
      .advance = {"\\spr\\skill\\门派进阶\\金.spr", "\\spr\\skill\\门派进阶\\木.spr",
                  "\\spr\\skill\\门派进阶\\水.spr", "\\spr\\skill\\门派进阶\\火.spr",
                  "\\spr\\skill\\门派进阶\\土.spr"},
      .stall = {"\\spr\\ui3\\摆摊\\摆摊头顶条－左.spr", "\\spr\\ui3\\摆摊\\摆摊头顶条－中.spr",
                "\\spr\\ui3\\摆摊\\摆摊头顶条－右.spr"}};
  return kSigns;
}

// The sprite's name matters only when the sign is made. While a sign exists another name changes
// nothing, so a caller who wants a new picture must drop the old sign first. Positions lose their
// fractions, so -20.5 becomes -20. If creation fails, the next call tries again.
void Plates::placeSign(Plate& plate, KuiShowSprite*& sign, const char* sprite, bool wanted, Vec2 at) {
  if (!wanted) return drop(sign);
  if (!sign) {
    sign = KuiShowSprite::create(sprite, {0, 0});
    if (!sign) return;
    plate.root->addChild(sign, 1);
  }
  sign->setShowPosition({std::trunc(at.x), std::trunc(at.y)});
}

// The name must be written before this, as the signs use its width. Titles come first because they
// set `top`, from which the stall, the bubble and some signs are placed. With a height of 100 and
// a shown guild, `top` is 114, the stall's sign stands at 144 and the bubble at 169.
void Plates::drawPlayer(Plate& plate, const KNpc& npc, int height) {
  int top = height;
  if (options->nIsShowTitle) {
    top = drawTitles(plate, npc, height);
  } else {
    // Labels stay until they are removed, so switching titles off has to erase them here.
    erase(plate, kGuild);
    erase(plate, kTitle);
  }
  drawSigns(plate, npc, height, top);
  drawStall(plate, npc, top + 30);
  placeFightingSign(plate, npc, top);
  placePlayerLife(plate, npc, height);
  drawBubble(plate, npc, top + 55);
}

bool Plates::hasGuild(const KNpc& npc) { return npc.m_TongFigure >= 0 && !npc.m_TongName.empty(); }

int Plates::drawTitles(Plate& plate, const KNpc& npc, int height) {
  // For a height of 100 the guild is written at 113 and the title at 127, and 114 is returned.
  // Without a guild the title moves down to 113 and 100 is returned.
  constexpr int kRow = 14, kText = 13;  // the middle of a text above its row's foot
  int top = height;
  if (hasGuild(npc)) {
    // hasGuild() has ruled out negative ranks, and ranks above 4 use the last text, so the index
    // stays inside kGuildRanks.
    const auto rank = static_cast<size_t>(std::min(npc.m_TongFigure, 4));
    const std::string text = npc.m_TongName + " [" + coreText(kGuildRanks[rank]) + "]";
    // Where showsRank() is true the guild stays visible even with names hidden, while the title
    // below follows the name.
    write(plate, kGuild, text, campColor(npc), static_cast<float>(top + kText),
          plate.nameShown || showsRank());
    top += kRow;
  } else {
    erase(plate, kGuild);
  }
  const std::string title = titleOf(npc, showsRank());
  if (title.empty()) {
    erase(plate, kTitle);
  } else {
    write(plate, kTitle, title, kMagenta, static_cast<float>(top + kText), plate.nameShown);
  }
  return top;
}

void Plates::drawSigns(Plate& plate, const KNpc& npc, int height, int top) {
  const bool shown = options->nIsShowTitle && plate.nameShown;
  // A sign that doesn't exist yet counts as having no size. The positions are worked out before
  // placeSign() creates it, so a new sign gets its offset from its real size at the next draw.
  const auto sizeOf = [](const KuiShowSprite* sign) { return sign ? sign->getShowSize() : Size{}; };
  const auto middle = [&](const KuiShowSprite* sign) { return -sizeOf(sign).width / 2; };
  const auto pate = static_cast<float>(height), over = static_cast<float>(top);
  placeSign(plate, plate.totem, "\\spr\\skill\\others\\totempole_phoenix.spr", shown && npc.m_Totem > 0,
            {middle(plate.totem), over + 20});
  placeSign(plate, plate.gm, signs().gm, shown && npc.m_GmMark == 1, {middle(plate.gm), over + 22});
  // Any series outside 0 to 4 takes the first picture, which keeps the index inside the array.
  const auto series = static_cast<size_t>(npc.m_Series >= 0 && npc.m_Series < 5 ? npc.m_Series : 0);
  placeSign(plate, plate.advance, signs().advance[series], shown && npc.m_FactionAdvance != 0,
            {middle(plate.advance), -sizeOf(plate.advance).height / 4});
  const bool hasCloak = shown && npc.m_PiFeng > 0;
  // placeSign() keeps an existing picture, so a change of rank has to drop the old cloak for the
  // new one to be made.
  if (std::exchange(plate.cloakRank, npc.m_PiFeng) != npc.m_PiFeng) drop(plate.cloak);
  // The settings are read only when a cloak has to be made, not at each draw. The temporary string
  // lives until the end of this call, so its pointer stays valid inside placeSign().
  placeSign(plate, plate.cloak, hasCloak && !plate.cloak ? cloakSprite(npc.m_PiFeng).c_str() : "", hasCloak,
            {-sizeOf(plate.cloak).width - 15, pate - sizeOf(plate.cloak).height / 2});

  // Who looks like somebody else has a picture of what it does.
  const char* action = "";
  if (shown && npc.m_BianShen > 0 && npc.m_RideHorse) {
    action = "\\spr\\ui3\\npc\\actionicon_ridehorse.spr";
  } else if (shown && npc.m_BianShen > 0 && npc.m_Doing == Doing::kSit) {
    action = "\\spr\\ui3\\npc\\actionicon_sit.spr";
  }
  // Compared by content, so the sprite is replaced only when the action changes. The name is
  // stored even if no picture is found, and that one isn't looked for again until the action
  // changes.
  if (plate.actionPicture != action) {
    plate.actionPicture = action;
    drop(plate.action);
    const std::string picture = *action ? sprFrame(action, 0) : "";
    if (!picture.empty()) {
      plate.action = Sprite::create(picture);
      plate.action->setAnchor({0, 0});
      plate.root->addChild(plate.action, 1);
    }
  }
  // Its left edge is 5 to the right of the name: a name 80 wide puts it at x 45.
  if (plate.action)
    plate.action->setPosition({plate.nameWidth / 2 + 5, pate - plate.action->size().height / 2});
}

void Plates::drawStall(Plate& plate, const KNpc& npc, int above) {
  if (!npc.m_IsStall) {
    // The text and the three pieces go together, as each is made again when a stall opens.
    erase(plate, kStallName);
    for (Sprite*& piece : plate.stall) drop(piece);
    return;
  }
  const auto y = static_cast<float>(above);
  const std::string* const name = npc.GetstrInfo(NpcText::kStall);
  const float width = write(plate, kStallName, translate(name ? name->c_str() : ""), kYellow, y);
  for (size_t i = 0; i < plate.stall.size(); ++i) {
    // Each piece is made on its own. One whose picture isn't available is left out and tried again
    // at the next draw.
    if (plate.stall[i]) continue;
    const std::string picture = sprFrame(signs().stall[i], 0);
    if (picture.empty()) continue;
    plate.stall[i] = Sprite::create(picture);
    plate.stall[i]->setGlobalZ(depth(kStallSign));
    plate.root->addChild(plate.stall[i], 1);
  }
  const auto& [left, center, right] = plate.stall;
  // The ends touch the text from outside: with a text 100 wide and a left piece 20 wide, its
  // middle is at -60 and it covers -70 to -50.
  if (left) left->setPosition({-(width + left->size().width) / 2, y});
  if (right) right->setPosition({(width + right->size().width) / 2, y});
  if (center) {
    center->setPosition({0, y});
    // Stretched to the text's width: 100 over a picture 20 wide gives a scale of 5. The minimum of
    // 1 prevents a division by zero.
    center->setScale(width / std::max(1.f, center->size().width), 1);
  }
}

int Plates::stallAt(Vec2 at) const {
  const auto covers = [at](const Node* node) { return node && node->covers(at); };
  // In a crowded market signs overlap: the one whose middle is nearest.
  const auto distance = [&](const Plate& plate) {
    // The root is tested first, because the pointers to its children mean nothing once it is gone.
    const bool isSign = plate.root && plate.root->isVisible() &&
                        (covers(plate.texts[kStallName]) || std::ranges::any_of(plate.stall, covers));
    return isSign ? std::abs(plate.root->toOwn(at).x) : HUGE_VALF;
  };
  // If no sign is hit, all distances are equally infinite and min_element returns the first plate.
  // That is slot 0, which callers read as nobody.
  return static_cast<int>(std::ranges::min_element(m_plates, {}, distance) - m_plates.begin());
}

void Plates::placeFightingSign(Plate& plate, const KNpc& npc, int height) {
  const bool fights = npc.IsPlayer() && ask(query::IsAutomatic{});
  // The height passed in is that above the guild. With titles shown the sign lands 2 above the
  // name's height either way: for 100, a guild gives 114 - 12 and no guild 100 + 2.
  placeSign(plate, plate.fighting, "\\spr\\Ui3\\Durvamel助手\\state_autofight.spr", fights,
            {0, static_cast<float>(hasGuild(npc) ? height - 12 : height + 2)});
}
