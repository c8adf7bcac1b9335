// Two real clients of the older game: a team, a request to trade, and a declared enmity up to a death.
#include "engine/widget/Finder.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerMenuState.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Plays what needs more than one side: two clients that meet, team up, trade and fight, then a
// death by monsters with a revival, and a change of game server. leads and follows are halves of
// one dialogue, and a step in one waits for what the other does, so neither can be reordered
// alone. Commands through tell set the scene on the server; the client's globals, such as the
// team, the figures and the state of the enmity, show when the effect has arrived.
constexpr char kLeader[] = "PhongVân", kFriend[] = "ThiênVũ", kBeginner[] = "TiểuLong";

KPlayer& own() { return ::Player[1]; }

// SearchName gives 0 for a figure that isn't known, so this waits until the client knows both
// characters on the field's map.
void meetInField(Player& player) {
  player.waitFor("older-entered", 2);
  player.waitUntil("both are in the field", [] {
    return SubWorld->m_SubWorldID == realm::kOlderField && NpcSet->SearchName(kLeader, -1) &&
           NpcSet->SearchName(kFriend, -1);
  });
}

// The menu of the other player, whom the tap on his figure has chosen.
// It offers most things only beside him; who hasn't been heard of for some seconds counts as far away.
void chooseOffer(Player& player, const char* offer) {
  // This condition acts while it is polled. It looks for the offer before it taps, because another
  // tap on the key would close a menu that is already open.
  player.waitUntil("the menu for players nearby is open", [&] {
    if (player.sees("haohuu")) return true;
    if (!player.sees("chosen player")) older::tapFigure(player, kFriend);  // a slow realm has removed him
    player.tap("chosen player");                                           // opens or closes it
    return player.sees("haohuu");
  });
  // The search starts at the menu's own node, so that a key of the same name elsewhere isn't hit.
  // The wait above has made sure that the menu is open.
  engine::Node* const menu = engine::findOnScreen("chosen player");
  player.tapAt(engine::centerOf(*menu->find<engine::Node>(offer)));  // keys of the HUD have the same names
}

void answer(Player& player, const char* checkpoint, const char* question, const char* key) {
  player.tap("mess");  // it blinks while questions wait
  // Several questions may come in turn, so the asking name must be visible before the key is
  // tapped.
  player.see(question);
  player.checkpoint(checkpoint, key);
  player.tap(key);
}

// ---- Who asks

void leads(Player& player) {
  player.tell("freeze on");
  player.waitFor("older-entered", 2);
  // Puts both into row 62 of the field, at columns 29 and 32. Three cells apart, they are near
  // enough for the menu's offers.
  for (const auto& [name, column] : {std::pair{kLeader, 29}, std::pair{kFriend, 32}}) {
    const realm::OlderPlace place = realm::olderPlaceOf(realm::kOlderField, {column, 62});
    player.tell(textf("older-place %s %d %d %d", name, place.map, place.x, place.y));
  }
  meetInField(player);

  older::tapFigure(player, kFriend);
  chooseOffer(player, "todoi");  // founds the team and invites
  // The team is empty before the answer as well, so without this wait the next check would prove
  // nothing.
  player.waitFor("older-team-answer", 1);
  player.check("a refusal leaves the leader alone", g_Team[0].m_nMemNum == 0);
  chooseOffer(player, "todoi");
  player.checkSoon("the other joins the team", [] { return g_Team[0].m_nMemNum == 1; });
  player.picture("team of two");

  // The offer is made in follows by its tap on the trade key, and it shows here as the menu state
  // of the other's figure.
  player.waitUntil("the other offers to trade", [] {
    return Npc[NpcSet->SearchName(kFriend, -1)].GetMenuState() == MenuState::kTradeOpen;
  });
  chooseOffer(player, "giaodich");
  player.checkSoon("the trade begins", [] { return own().CheckTrading(); });
  player.waitUntil("the other has ended it", [] { return !own().CheckTrading(); });
  // While trading, the figure's menu state is another one; the team's state has to return by
  // itself afterwards.
  player.checkSoon("the team's sign is back",
                   [] { return own().npc().GetMenuState() == MenuState::kTeamOpen; });

  chooseOffer(player, "cuusat");
  player.checkpoint("a question before an enmity", "agree");
  player.tap("agree");
  // The state goes from 0 to a countdown, then to kFighting, and back to 0 when the enemy is dead.
  // The waits follow these steps in order.
  player.waitUntil("the countdown runs", [] { return own().m_cPK.m_nEnmityState != 0; });
  player.picture("enmity declared");
  player.waitUntil("the fight begins", [] { return own().m_cPK.m_nEnmityState == KPlayerPK::kFighting; });
  // SearchName yields an index into the client's own table, while the command takes the m_ID
  // stored there.
  player.tell(textf("older-wound %s %u 3000", kLeader, Npc[NpcSet->SearchName(kFriend, -1)].m_ID));
  older::tapFigure(player, kFriend);
  player.waitUntil("the enemy dies", [] { return own().m_cPK.m_nEnmityState == 0; });
  player.picture("the enemy dies");
}

// ---- Who is asked

void follows(Player& player) {
  meetInField(player);
  answer(player, "invited to a team", kLeader, "refuse");
  answer(player, "invited again", kLeader, "agree");
  player.checkSoon("is a member", [] { return own().m_cTeam.m_nFlag && !own().m_cTeam.isCaptain(); });

  player.tap("giaodich");
  answer(player, "asked to trade", kLeader, "agree");
  player.waitUntil("the trade begins", [] { return own().CheckTrading(); });
  player.picture("the trade's window");
  player.tap("cancel");
  player.waitUntil("the trade ends", [] { return !own().CheckTrading(); });

  player.waitUntil("is an enemy", [] { return own().m_cPK.m_nEnmityState != 0; });
  player.picture("an enmity is declared");
  player.checkpoint("killed by a player", "Về thành");
  player.tap("Về thành");
  // Being in town isn't enough: life must be above 0 and the figure must have left its death, as
  // these values may arrive one after the other.
  player.checkSoon("alive again in town", [] {
    return SubWorld->m_SubWorldID == realm::kOlderTown && own().npc().m_CurrentLife > 0 &&
           own().npc().m_Doing != Doing::kDeath;
  });
  player.picture("back in town");
}

const Scenario kTogether{
    612, "older-together", {older::inTown(leads), older::inTown(follows, "king", 2, true)}};

// ---- Death by a monster, and being revived by somebody else

void dies(Player& player) {
  player.tell("freeze on");
  const realm::OlderPlace place = realm::olderPlaceOf(realm::kOlderField, {29, 62});
  player.tell(textf("older-place %s %d %d %d", kBeginner, place.map, place.x, place.y));
  player.waitUntil("the field is shown", [] { return SubWorld->m_SubWorldID == realm::kOlderField; });
  for (const int away : {40, 60, 80})
    player.tell(textf("older-spawn %s %d %d 10", kBeginner, realm::olderTemplate::kTiger, away));
  player.tell(textf("older-wound %s %u 90", kBeginner, own().npc().m_ID));
  player.tell("freeze off");
  player.checkpoint("killed by a monster", "Về thành");
  player.tell("freeze on");
  player.tell(textf("older-revive %s", kBeginner));
  player.waitUntilGone("Về thành");
  // The map is compared too, because the other way back to life, the key Về thành, would have led
  // to town.
  player.check("revived where he lay",
               SubWorld->m_SubWorldID == realm::kOlderField && own().npc().m_CurrentLife > 0);
  player.picture("revived");
}

const Scenario kDeath{613, "older-death", {older::inTown(dies, "beginner")}};

// ---- Another map on another game server

void changesServer(Player& player) {
  player.tell("freeze on");
  const realm::OlderPlace place = realm::olderPlaceOf(realm::kOlderField, {29, 62});
  player.tell(textf("older-switch %s %d %d %d", kLeader, place.map, place.x, place.y));
  player.waitFor("older-entered", 2);
  player.checkSoon("stands on the other server's map",
                   [] { return SubWorld->m_SubWorldID == realm::kOlderField && g_ScenePlace->isPaint(); });
  player.checkpoint("another server", "Đông Giao");
  player.tell(textf("older-switch %s %d %d %d", kLeader, place.map, place.x, place.y));
  player.waitFor("older-entered", 3);
  player.checkSoon("comes back to the same map", [] {
    return m_bIsPlayerInGame && SubWorld->m_SubWorldID == realm::kOlderField && g_ScenePlace->isPaint();
  });
  player.input.wait(1);
  player.picture("the same map on another server");
  older::say(player, "Qua máy chủ khác rồi");
  // The name in front shows that the line has come back as chat and isn't merely the text that was
  // typed.
  player.see("PhongVân: Qua máy chủ khác rồi");
  player.check("the chat works there", true);
}

const Scenario kOtherServer{614, "older-other-server", {older::inTown(changesServer)}};

}  // namespace
}  // namespace tour
