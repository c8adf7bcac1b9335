/*
 * Shows the chosen character in a small panel and offers a menu of actions for him. init builds
 * the panel, and update then refreshes it, follows the target of the player's character and
 * removes the panel when the shown character is gone. PlayerItemTurn builds the menu from
 * kActions, whose entries pair a test for being offered with the function that sends the request.
 * The character is held as a slot number together with his ID, because a slot can be taken by
 * somebody else.
 */
#include "older/windows/vn/people/KuiPlayerSelFunVN.h"

#include "core/text/Translate.h"
#include "gui/kit/DoubleClick.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/people/EnmityQuestion.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerMenuState.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/player/KPlayerTong.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

constexpr int kReach = 1024;  // map units

using namespace panelSize;
constexpr PanelPlace kOnScreen{W - 350, H - 150};
constexpr Vec2 kPortrait{5, 20}, kName{100, 45}, kLevel{24, 5}, kLife{47, 26};  // lower edges
constexpr float kLifeTextY = 32, kNameWidth = 106;
constexpr float kBetweenKeys = 5;

// Compares squares, so no root is needed, and 64 bits leave room for them. 600 across and 800 down
// give 1000000, below 1024 * 1024 = 1048576, so that is near; exactly 1024 in a straight line is
// not.
bool isNear(const KNpc& other) {
  int ownX = 0, ownY = 0, x = 0, y = 0;
  Player[1].npc().GetMpsPos(&ownX, &ownY);
  other.GetMpsPos(&x, &y);
  const int64_t across = x - ownX, down = y - ownY;
  return across * across + down * down < int64_t{kReach} * kReach;
}

bool leadsOrIsFree(const KNpc&) {
  const KPlayerTeam& team = Player[1].m_cTeam;
  return !team.m_nFlag || team.isCaptain();
}

void playerItemInviteTeamCallback(const KNpc& npc, int) {
  // An invitation needs a team, so a player without one asks for it first. The order of the two
  // requests matters.
  if (!Player[1].m_cTeam.m_nFlag) ask(request::CreateTeam{});
  ask(request::InviteToTeam{npc.m_ID, npc.m_Name});
}

// Officers invite those without a guild; who has none applies to officers.
bool canAskGuild(const KNpc& npc) {
  const auto isOfficer = [](int figure) {
    return figure >= static_cast<int>(TongFigure::Manager) && figure <= static_cast<int>(TongFigure::Master);
  };
  const KPlayerTong& own = Player[1].m_cTong;
  // Both must hold: a guild's name with a negative figure counts as no guild.
  const bool hasGuild = !npc.m_TongName.empty() && npc.m_TongFigure >= 0;
  return own.IsInTong() ? !hasGuild && isOfficer(own.m_nFigure) : hasGuild && isOfficer(npc.m_TongFigure);
}

void playerItemBangCallback(const KNpc& npc, int) {
  // The same test as in canAskGuild decides the direction: a member invites the other one, a
  // player without a guild asks to join through him.
  const bool invites = Player[1].m_cTong.IsInTong();
  ask(request::ChangeGuildMember{{.kind = invites ? KTongMemberRequest::kInvite : KTongMemberRequest::kJoin},
                                 npc.m_Name});
}

void playerItemChatCallback(const KNpc& npc, int) { writeTo(translate(npc.m_Name.c_str())); }
void playerItemFriendCallback(const KNpc& npc, int) { ask(request::AddFriend{npc.m_Name}); }
void playerItemFollowCallback(const KNpc& npc, int index) {
  if (!isNear(npc)) return;  // he may have left since the menu opened
  // Comes before the way and the orders are given up, so a refusal leaves both as they were.
  if (ask(query::IsAutomatic{.orPaused = false})) return tellPlayer(coreText("G_TEXT_WAITING"));
  leaveWay();
  Player[1].m_orders.forgetAll();  // they are older
  g_pCoreShell->LockSomeoneAction(index);
}
void playerItemInfoCallback(const KNpc&, int index) { ask(request::ViewGear{index}); }
void playerItemPkCallback(const KNpc&, int index) { askToHunt(index); }
void playerItemTradeCallback(const KNpc&, int index) { ask(request::AskToTrade{index}); }
void playerItemBlackListCallback(const KNpc& npc, int) {
  ask(request::BlockPlayer{npc.m_Name});
  stopWritingTo(translate(npc.m_Name.c_str()));
}

bool offersTrade(const KNpc& npc) { return npc.GetMenuState() == MenuState::kTradeOpen; }

}  // namespace

// What is offered: always, or only for players who are near.
struct KuiPlayerSelFunVN::Action {
  const char* sprite;
  bool onlyNear;
  // Null means that there is no further condition.
  bool (*isOffered)(const KNpc&);
  void (*act)(const KNpc&, int index);
};
// The order here is the order of the keys in the menu.
const KuiPlayerSelFunVN::Action KuiPlayerSelFunVN::kActions[] = {
    {"tanngau", false, nullptr, playerItemChatCallback},
    {"haohuu", true, nullptr, playerItemFriendCallback},
    {"todoi", true, leadsOrIsFree, playerItemInviteTeamCallback},
    {"theosau", true, nullptr, playerItemFollowCallback},
    {"tintuc", true, nullptr, playerItemInfoCallback},
    {"vaobang", true, canAskGuild, playerItemBangCallback},
    {"cuusat", true, nullptr, playerItemPkCallback},
    {"giaodich", true, offersTrade, playerItemTradeCallback},
    {"blacklist", false, nullptr, playerItemBlackListCallback}};

bool KuiPlayerSelFunVN::init(int npc, bool isTapped) {
  if (!Layer::init() || !Npc->isSlot(npc)) return false;
  show(npc);
  // Has to follow show(), which clears the flag.
  m_isTapped = isTapped;
  app().pictures.loadAtlas("ui_vn/UiKgameWorld.plist");
  Sprite* const ground = Sprite::create("KuiPlayerSelFun/selplayeritem.png");
  // Without a picture the panel would have no area to tap, so it gets a fixed size.
  if (ground->size().width == 0) ground->setSize({160, 65});
  ground->setAnchor({0, 0});
  ground->setName("chosen player");
  m_panel = add(ground, kOnScreen.on(size()));
  const auto addLabel = [&](const char* font, float letters, engine::Color3B color, Vec2 at) {
    return ground->add(Label::create("", {.size = letters, .color = color, .font = font}), at, 1);
  };
  m_portrait = Sprite::create("KuiPlayerSelFun/0-0.png");
  m_portrait->setAnchor({0, 0});
  m_portrait->setScale(0.5f);
  ground->add(m_portrait.get(), kPortrait, 1);
  m_name = addLabel("fonts/font_12.fnt", 12, kGreen, kName);
  m_name->setAnchor({0.5f, 0});
  m_level = addLabel("fonts/font_14.fnt", 14, kYellow, kLevel);
  m_level->setAnchor({0.5f, 0});
  m_life = Sprite::create("KuiPlayerSelFun/selplayer_life.png");
  m_life->setAnchor({0, 0});
  ground->add(m_life.get(), kLife, 1);
  m_lifeText = addLabel("fonts/font_12.fnt", 12, kWhite, {kLife.x + m_life->size().width / 2, kLifeTextY});
  // m_menu is weak and becomes null once the menu is removed, so the same tap opens and closes it.
  ground->whenClicked(kit::oncePerDoubleClick([this] {
    m_isTapped = true;
    PlayerItemTurn(!m_menu);
  }));
  startUpdates();
  // Taken over before the first update. Otherwise a target that the player already had would look
  // new there and replace the character just asked for.
  m_target = Player[1].npc().m_TargetNpc;
  update(0);
  return true;
}

void KuiPlayerSelFunVN::show(int npc) {
  m_isTapped = false;
  m_npc = npc;
  m_id = Npc[npc].m_ID;
}

void KuiPlayerSelFunVN::update(float) {
  // Automatic play changes its target all the time. A player who was tapped stays.
  const bool isKept = m_isTapped && Npc[m_npc].m_Kind == NpcKind::kPlayer && ask(query::IsAutomatic{});
  const int target = Player[1].npc().m_TargetNpc;
  // m_target is renewed even if the shown player is kept, so a target that was passed over once is
  // not taken up later; only the next change counts. Losing the target changes nothing either, as
  // long as its number is no valid slot.
  const bool isNew = std::exchange(m_target, target) != target;
  if (isNew && target != m_npc && Npc->isSlot(target) && !isKept) {
    show(target);
    PlayerItemTurn(false);  // its keys were chosen for the former one
  }
  const KNpc& npc = Npc[m_npc];
  // The ID tells the shown character from another one who has taken over his slot.
  const bool isGone = npc.m_Index < 1 || npc.m_ID != m_id || npc.m_RegionIdx < 0;
  if (isGone) return removeFromParent();
  m_name->setText(translate(npc.m_Name.c_str()));
  m_name->shrinkToWidth(kNameWidth);
  m_level->setText(std::to_string(npc.m_Level));
  // At least 1, so that a maximum of zero does not divide by zero. 150 of 600 scales the bar to
  // 0.25 of its width; the clamp keeps odd values between empty and full.
  const int most = std::max(npc.m_CurrentLifeMax, 1);
  m_life->setScale(std::clamp(static_cast<float>(npc.m_CurrentLife) / static_cast<float>(most), 0.f, 1.f), 1);
  m_lifeText->setText(textf("%d/%d", npc.m_CurrentLife, npc.m_CurrentLifeMax));
  const bool isPlayer = npc.m_Kind == NpcKind::kPlayer;
  const std::string picture = isPlayer ? textf("KuiPlayerSelFun/%d-%d.png", npc.m_Series, npc.m_Sex)
                                       : textf("KuiPlayerSelFun/series-%d.png", npc.m_Series);
  if (picture == m_picture) return;
  // Remembered before the picture is looked for, so a missing one is not searched for again in
  // each update.
  m_picture = picture;
  if (!app().pictures.picture(picture)) return;  // the former one stays
  m_portrait->setPicture(picture);
  m_portrait->setScale(isPlayer ? 0.5f : 1.9f);
}

void KuiPlayerSelFunVN::PlayerItemTurn(bool shows) {
  if (m_menu) m_menu->removeFromParent();
  if (!shows) return;
  m_menu = make<Node>();
  std::vector<Node*> column;
  const auto addKey = [&](const char* name, std::function<void()> pressed) {
    const std::string sprite = textf("\\ui\\btn\\%s.spr", name);
    // An action whose sprite has no picture gets no key.
    if (sprFrame(sprite, 0).empty()) return;
    Button* const key = OlderButton::create(sprFrame(sprite, 0), sprFrame(sprite, 1));
    key->setName(name);
    key->whenClicked(std::move(pressed));
    m_menu->addChild(key);
    column.push_back(key);
  };
  // Only players have actions. For any other character the column holds at most the key that
  // closes the panel.
  const KNpc& npc = Npc[m_npc];
  const bool isNearby = isNear(npc);
  if (npc.m_Kind == NpcKind::kPlayer)
    for (const Action& action : kActions)
      if ((!action.onlyNear || isNearby) && (!action.isOffered || action.isOffered(npc)))
        addKey(action.sprite, [this, &action] {
          // Read again when the key is pressed, not when the menu was built. PlayerItemTurn(false)
          // comes last because it removes the menu, and this key with it.
          const KNpc& target = Npc[m_npc];
          action.act(target, target.m_Index);
          PlayerItemTurn(false);
        });
  addKey("dong", [this] { removeFromParent(); });
  engine::lineUp(column, true, kBetweenKeys);
  const Size key = column.empty() ? Size{} : column.back()->size();
  // Each key counts with one gap. Four keys 30 high give 4 * 35 = 140, so the middle is put at 5 -
  // 70 = -65: the menu begins 5 above the panel's lower edge and hangs down from there.
  const float height = static_cast<float>(column.size()) * (key.height + kBetweenKeys);
  m_panel->add(m_menu.get(), {key.width / 2 - 5, 5 - height / 2}, 1);
  // A touch between two keys would reach the world.
  const Rect whole{-key.width / 2, -height / 2, key.width, height};
  // The rectangle is measured from the menu's middle, so the touch is first converted to the
  // menu's own coordinates.
  m_menu->listen(
      {.began = [this, whole](const Touch& touch) { return whole.contains(m_menu->toOwn(touch.at)); }});
}

void KuiPlayerSelFunVN::playerItemSellCallback() {
  ask(request::ViewStall{Npc[m_npc].m_Index});
  PlayerItemTurn(false);
}

// Opened as tapped, so a player chosen this way stays while automatic play changes its target.
void KgameWorldVN::OpenSelNpcDialog(int npc, int) {
  open(slot::kChosenCharacter, KuiPlayerSelFunVN::create(npc, true));
}
