// What only players have above them: guild, title, signs of rank, and the sign of their stall.
#include "core/text/Translate.h"
#include "legacy/draw/Plates.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/kit/KuiShowSprite.h"
#include "legacy/ui/kit/Markup.h"
#include "legacy/ui/kit/SprFrame.h"
#include "world/figures/KNpc.h"
#include "world/player/KPlayer.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/DisplayOptions.h"
#include "world/shell/Globals.h"

namespace {

constexpr Color3B kMagenta{255, 0, 255};
// Indexed by m_TongFigure from 0 to 4. drawTitles cuts higher values down to the last entry, so a
// longer list needs that bound raised too.
constexpr const char* kGuildRanks[] = {"TONG_FIGURE_MEMBER", "TONG_FIGURE_MANAGER", "TONG_FIGURE_DIRECTOR",
                                       "TONG_FIGURE_MASTER", "TONG_FIGURE_ANCHORITE"};
constexpr const char* kAdvanceSprites[] = {"\\spr\\skill\\门派进阶\\金.spr", "\\spr\\skill\\门派进阶\\木.spr",
                                           "\\spr\\skill\\门派进阶\\水.spr", "\\spr\\skill\\门派进阶\\火.spr",
                                           "\\spr\\skill\\门派进阶\\土.spr"};
// drawStall unpacks the pieces made from these as left, center and right, so the order matters.
constexpr const char* kStallSprites[] = {"\\spr\\ui3\\摆摊\\摆摊头顶条－左.spr",
                                         "\\spr\\ui3\\摆摊\\摆摊头顶条－中.spr",
                                         "\\spr\\ui3\\摆摊\\摆摊头顶条－右.spr"};

// Any second title is shown as the first row.
std::string titleOf(const KNpc& npc) {
  // One title at most: a second title wins over the first, and the rank counts only if there is
  // neither.
  char text[33] = "";
  if (npc.m_TitleId2 > 0) {
    g_PlayerTitle->GetString(2, "TitleName", "", text, sizeof text);
  } else if (npc.m_TitleId > 0) {
    // Rows are one ahead of the ids: title 1 reads row 2, the same row that any second title gets.
    g_PlayerTitle->GetString(npc.m_TitleId + 1, "TitleName", "", text, sizeof text);
  } else if (npc.m_RankId > 0) {
    g_RankTabSetting->GetString(npc.m_RankId, "RANKSTR", "", text, sizeof text);
  }
  return translate(text);
}

std::string cloakSprite(int rank) {
  static Global<KIniFile> ranks{[](KIniFile& file) { file.Load("\\Ui\\npcbobo.ini"); }};
  int count = 11;
  ranks->GetInteger("FortuneRank", "count", count, &count);
  char path[128];
  // Ranks above the count share the last picture: with a count of 11, rank 14 reads key 11.
  ranks->GetString("FortuneRank", std::to_string(std::min(count, rank)).c_str(), "", path, sizeof path);
  return path;
}

// Creates the label on first use and stores it in the caller's pointer. Text, color and position
// are set on each call, but the depth only at creation.
void setLine(Node& plate, Label*& label, const std::string& text, Color3B color, float depth, float above) {
  if (!label) {
    label = Label::create(text, olderText(kWhite, static_cast<float>(__FontSize)));
    label->setGlobalZ(depth);
    plate.addChild(label, 1);
  }
  label->setText(text);
  label->setColor(color);
  label->setPosition({0, above});
}

}  // namespace

// Creates, moves or drops a sign, depending on whether it is wanted. The sprite's path is read
// only while there is no sign, so a different path has no effect until the old sign has been
// dropped. Fractions are cut off towards zero: 12.7 becomes 12 and -12.7 becomes -12.
void Plates::placeSign(Plate& plate, KuiShowSprite*& sign, const char* sprite, bool wanted, Vec2 at) {
  if (!wanted) return drop(sign);
  if (!sign) {
    sign = KuiShowSprite::create(sprite, {0, 0});
    if (!sign) return;
    plate.root->addChild(sign, 1);
  }
  sign->setShowPosition({std::trunc(at.x), std::trunc(at.y)});
}

// Stacks the parts from the name upwards. The titles come first, because they yield the top that
// the signs, the stall and the bubble build on, and placeFightingSign looks at the guild label
// they leave. With a height of 100 and a guild shown, top is 114, the stall stands at 144 and the
// bubble at 169.
void Plates::drawPlayer(Plate& plate, const KNpc& npc, int height) {
  const Color3B color = campColor(npc);
  plate.name->setColor(color);
  plate.name->setPosition({0, static_cast<float>(height)});
  int top = height;
  if (options->nIsShowTitle) {
    top = drawTitles(plate, npc, height);
  } else {
    drop(plate.guild);
    drop(plate.title);
  }
  drawSigns(plate, npc, height, top);
  drawStall(plate, npc, top + 30);
  placeFightingSign(plate, npc, top);
  placePlayerLife(plate, npc, height);
  drawBubble(plate, npc, top + 55);
}

// Returns the height above which the next parts may stand. The guild line raises it by 14; the
// title doesn't change it, but is itself placed according to whether there is a guild line.
int Plates::drawTitles(Plate& plate, const KNpc& npc, int height) {
  const bool hasGuild = npc.m_TongFigure >= 0 && !npc.m_TongName.empty();
  const auto above = static_cast<float>(height);
  if (hasGuild) {
    // hasGuild has ruled out negative values, so the cast can't wrap around.
    const auto rank = static_cast<size_t>(std::min(npc.m_TongFigure, 4));
    const std::string text = npc.m_TongName + " [" + translate(strCoreInfo[kGuildRanks[rank]].c_str()) + "]";
    setLine(*plate.root, plate.guild, text, campColor(npc), depth(1),
            above + static_cast<float>(titleAbove(false)));
    plate.guild->setVisible(plate.name->isVisible());
  } else {
    drop(plate.guild);
  }
  const std::string title = titleOf(npc);
  if (title.empty()) {
    drop(plate.title);
  } else {
    setLine(*plate.root, plate.title, title, kMagenta, depth(2),
            above + static_cast<float>(titleAbove(hasGuild)));
  }
  return hasGuild ? height + 14 : height;
}

void Plates::drawSigns(Plate& plate, const KNpc& npc, int height, int top) {
  const bool shown = options->nIsShowTitle;
  // A sign that doesn't exist yet counts as having no size. Positions are worked out before
  // placeSign creates it, so a sign 40 wide starts at x = 0 and moves to -20 with the next
  // drawing.
  const auto sizeOf = [](const KuiShowSprite* sign) { return sign ? sign->getShowSize() : Size{}; };
  const auto middle = [&](const KuiShowSprite* sign) { return -sizeOf(sign).width / 2; };
  const auto pate = static_cast<float>(height), over = static_cast<float>(top);
  placeSign(plate, plate.totem, "\\spr\\skill\\others\\totempole_phoenix.spr", shown && npc.m_Totem > 0,
            {middle(plate.totem), over + 20});
  placeSign(plate, plate.gm, gmSprite(), shown && npc.m_GmMark == 1, {middle(plate.gm), over + 22});
  // A series outside 0 to 4 takes the first picture instead of reading past the array.
  const auto series = static_cast<size_t>(npc.m_Series >= 0 && npc.m_Series < 5 ? npc.m_Series : 0);
  placeSign(plate, plate.advance, kAdvanceSprites[series], shown && npc.m_FactionAdvance != 0,
            {middle(plate.advance), -sizeOf(plate.advance).height / 4});
  const bool hasCloak = shown && npc.m_PiFeng > 0;
  // The path is looked up only while the sign is missing, since placeSign ignores it later. The
  // temporary string lives until the call has returned, which keeps its c_str valid.
  placeSign(plate, plate.cloak, hasCloak && !plate.cloak ? cloakSprite(npc.m_PiFeng).c_str() : "", hasCloak,
            {-sizeOf(plate.cloak).width - 15, pate - sizeOf(plate.cloak).height / 2});

  // Who looks like somebody else has a picture of what it does.
  const char* action = "";
  if (shown && npc.m_BianShen > 0 && npc.m_RideHorse) {
    action = "\\spr\\ui3\\npc\\actionicon_ridehorse.spr";
  } else if (shown && npc.m_BianShen > 0 && npc.m_Doing == Doing::kSit) {
    action = "\\spr\\ui3\\npc\\actionicon_sit.spr";
  }
  if (plate.actionPicture != action) {
    plate.actionPicture = action;
    drop(plate.action);
    // The action is remembered even if it has no picture, so the lookup isn't repeated until the
    // action changes.
    const std::string picture = *action ? sprFrame(action, 0) : "";
    if (!picture.empty()) {
      plate.action = Sprite::create(picture);
      plate.action->setAnchor({0, 0});
      plate.root->addChild(plate.action, 1);
    }
  }
  // Just right of the name and level with its middle: a name 80 wide puts the picture's left edge
  // at 45.
  if (plate.action)
    plate.action->setPosition({plate.name->size().width / 2 + 5, pate - plate.action->size().height / 2});
}

void Plates::drawStall(Plate& plate, const KNpc& npc, int above) {
  if (!npc.m_IsStall) {
    drop(plate.stallName);
    for (Sprite*& piece : plate.stall) drop(piece);
    return;
  }
  const std::string* const name = npc.GetstrInfo(8);
  const std::string text = translate(name ? name->c_str() : "");
  if (!plate.stallName) {
    plate.stallName = Label::create(text, olderText(kYellow, 14));
    plate.stallName->setGlobalZ(depth(4));
    plate.root->addChild(plate.stallName, 2);
    // The pieces are created together with the name. One without a picture stays null, which the
    // placing below allows for, and isn't tried again until the stall has closed.
    for (size_t i = 0; i < plate.stall.size(); ++i) {
      const std::string picture = sprFrame(kStallSprites[i], 0);
      if (picture.empty()) continue;
      plate.stall[i] = Sprite::create(picture);
      plate.stall[i]->setGlobalZ(depth(3));
      plate.root->addChild(plate.stall[i], 1);
    }
  }
  plate.stallName->setText(text);
  const float width = plate.stallName->size().width, y = static_cast<float>(above);
  plate.stallName->setPosition({0, y});
  const auto& [left, center, right] = plate.stall;
  // The side pieces flank a center stretched to the name's width: for a name 100 wide and sides 20
  // wide they stand at -60 and 60.
  if (left) left->setPosition({-(width + left->size().width) / 2, y});
  if (right) right->setPosition({(width + right->size().width) / 2, y});
  if (center) {
    center->setPosition({0, y});
    center->setScale(width / std::max(1.f, center->size().width), 1);
  }
}

void Plates::placeFightingSign(Plate& plate, const KNpc& npc, int height) {
  const bool fights = npc.IsPlayer() && g_pCoreShell && g_pCoreShell->GetAutoplayid(false);
  // drawPlayer passes the top, which includes 14 for a guild line. Both cases thus end 2 above the
  // name's height: from 100, either 114 - 12 or 100 + 2 gives 102.
  placeSign(plate, plate.fighting, "\\spr\\Ui3\\Durvamel助手\\state_autofight.spr", fights,
            {0, static_cast<float>(plate.guild ? height - 12 : height + 2)});
}
