// The rules of the realm's world, without sockets: a bot sends the requests.
#include <gtest/gtest.h>

#include "engine/system/Folder.h"
#include "model/skills/SkillTrees.h"
#include "protocol/CharacterSheet.h"
#include "protocol/Chat.h"
#include "protocol/Countries.h"
#include "protocol/CountryWars.h"
#include "protocol/Crafting.h"
#include "protocol/Flowers.h"
#include "protocol/Guilds.h"
#include "protocol/Mail.h"
#include "protocol/Movement.h"
#include "protocol/NpcDialog.h"
#include "protocol/NpcServices.h"
#include "protocol/Quests.h"
#include "protocol/Rankings.h"
#include "protocol/Relations.h"
#include "protocol/Relive.h"
#include "protocol/Skills.h"
#include "protocol/Team.h"
#include "protocol/Trade.h"
#include "protocol/Travel.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/services/quests/QuestTable.h"
#include "sandbox/realm/world/Chat.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/GroundItems.h"
#include "sandbox/realm/world/Groups.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Sight.h"
#include "sandbox/realm/world/Skills.h"
#include "sandbox/realm/world/States.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"
#include "sandbox/realm/world/Teams.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

// Holds just the newest script, since the observer overwrites it. A test must read what it needs
// before the next talk begins.
constexpr Unsaved<std::string> kLastScript;
const Service kScriptObserver{
    observe<NpcScript>([](Player& bot, const NpcScript& script, const Message& message) {
      // The text follows the fixed part of the message, so it begins at the size of that part.
      kLastScript.of(bot) = message.text(sizeof script);
    })};

constexpr Unsaved<std::string> kHeard;  // the records of all lines and notices
const Service kChatObserver{observe<ChatLine>([](Player& bot, const ChatLine&, const Message& message) {
  // The raw bytes are appended and nothing removes them, so a search also finds older lines. A
  // test that expects a line to be absent must clear the record or use a text that hasn't been
  // sent before.
  kHeard.of(bot).append(message.bytes().begin(), message.bytes().end());
})};

constexpr Unsaved<uint32_t> kOfferedSilver;  // as the partner in a trade has seen it last
const Service kOfferObserver{observe<TradeOffer>([](Player& bot, const TradeOffer& offer) {
  // Offers of other goods leave the amount alone, and a later offer of silver replaces it. If the
  // realm passes on no offer, the old amount stays, which is how a refusal is noticed.
  if (offer.item.baseId == item::Silver) kOfferedSilver.of(bot) = offer.item.count;
})};

constexpr Unsaved<std::map<uint32_t, uint32_t>> kStallGoods;  // the ids of what was shown, by base id
const Service kStallObserver{observe<stAddObjectSellListUserCmd>(
    [](Player& bot, const stAddObjectSellListUserCmd& list, const Message& message) {
      // Two goods with the same base id leave the id of the later one. Entries of earlier showings
      // remain until the test clears the map.
      for (const StallItem& goods : message.list<StallItem>(sizeof list, list.count))
        kStallGoods.of(bot)[+goods.item.baseId] = goods.item.thisId;
    })};

constexpr Unsaved<stRelationStatusCmd> kLastRelation;
const Service kRelationObserver{observe<stRelationStatusCmd>(
    [](Player& bot, const stRelationStatusCmd& status) { kLastRelation.of(bot) = status; })};

constexpr Unsaved<std::map<uint32_t, uint32_t>> kRoses;  // as the ranking shows them, by character
const Service kRoseObserver{
    observe<FlowerRanking>([](Player& bot, const FlowerRanking& list, const Message& message) {
      // The rows follow the fixed head of the message. A character who is listed again gets the
      // newer number instead of a sum.
      for (const FlowerAltarInfo& row : message.list<FlowerAltarInfo>(sizeof list, list.count))
        kRoses.of(bot)[+row.charId] = row.roses;
    })};

constexpr Unsaved<int> kQuestUpdates;
const Service kQuestObserver{
    observe<stQuestVarsUserCmd>([](Player& bot, const stQuestVarsUserCmd&) { ++kQuestUpdates.of(bot); })};

// Gives each test a fresh world in its own folder with one entered player. Requests take effect
// through player->request, and the tests run the world's timers before they read what an observer
// has recorded. Pointers and references into the world end with restart(), so they have to be
// fetched again after it.
class RealmWorld : public testing::Test {
 protected:
  RealmWorld() { restart(); }

  void restart() {
    // The new world is built before reset() destroys the old one, so the old one has to be saved
    // explicitly first. Otherwise the new one would read the state of an earlier save.
    if (world) world->save();
    world.reset(new World{Accounts(folder.path() + "accounts.xml"), "../build/data"});
    events::started(*world);
    // Tests start from a frozen world. The one in which a monster has to attack by itself lifts
    // this first.
    world->isFrozen = true;
    player = &world->enter(*world->accounts.findCharacter("TiểuLong"), nullptr);
    world->runTimers();
  }

  void walkTo(Cell cell) {
    // The coordinates are narrowed to 16 bits, so the cell must not be negative.
    player->request(MoveRequest{
        .kind = MoveKind::Run, .x = static_cast<uint16_t>(cell.x), .y = static_cast<uint16_t>(cell.y)});
  }
  void move(const _Object& item, stObjectLocation to) {
    // Only the id and the target are sent. Whether the item may lie there, and what happens to a
    // thing already there, is left to the realm.
    player->request(stSwapObjectPropertyUserCmd{.thisId = item.thisId, .to = to});
  }

  // Goes to the NPC and returns the request for that action on the page with that speech, if the talk has it.
  std::optional<QuestCommand> actionOf(uint32_t npcId, const char* speech, const std::string& label) {
    const Npc& npc = *findNpcOfKind(*world, npcId);
    // He is put beside the NPC before he talks, and the timers run twice: once to finish the
    // arrival and once to deliver the script that is read below.
    teleport(*player, mapOf(npc), npc.cell);
    world->runTimers();
    player->request(NpcTalkRequest{.npcId = npc.id});
    world->runTimers();
    const std::string &script = kLastScript.of(*player), call = '"' + label + "\", \"action\", ";
    // The label is searched from the speech on, because the same label may stand on several pages.
    // If the speech is missing, the inner find gives npos, the outer one then finds nothing
    // either, and the result is nullopt.
    const size_t at = script.find(call, script.find(speech));
    // A page ends at the next "\nend" after its speech. A label found beyond that belongs to
    // another page and counts as missing.
    if (at == std::string::npos || at > script.find("\nend", script.find(speech))) return std::nullopt;
    // stoul reads the digits behind the label and stops at the first other character, so a call
    // that ends in "action", 7) gives the id 7. Without a number there it would throw.
    return QuestCommand{.id = static_cast<uint32_t>(std::stoul(script.substr(at + call.size()))),
                        .word = fixedText<16>("action")};
  }

  engine::Folder folder;
  std::unique_ptr<World> world;
  // Belongs to the world, and restart() sets it anew. Tests also point it at another player so
  // that actionOf() talks in that one's name.
  Player* player = nullptr;
};

TEST(RealmServices, TwoHandlersForOneRequestAreAnError) {
  // The same request may have one handler for each stage: "a" while playing and "b" while choosing
  // pass together. "c" then claims the playing stage a second time and is refused.
  std::vector<Route> routes = {{{Command::Move, 2}, Stage::Playing, "a"},
                               {{Command::Move, 2}, Stage::Choosing, "b"}};
  EXPECT_NO_THROW(checkRoutes(routes));
  routes.push_back({{Command::Move, 2}, Stage::Playing, "c"});
  EXPECT_THROW(checkRoutes(routes), std::runtime_error);
}

TEST_F(RealmWorld, StateLastsOverARestartUnlessItsTypeHasChanged) {
  struct Diary {
    std::map<int, std::vector<std::string>> days;
    std::array<char, 600> blank{};
    uint32_t last = 0;
    // Names the members that are saved. A member left out here would come back with its default
    // after a restart.
    auto fields() { return std::tie(days, blank, last); }
  };
  constexpr Saved<Diary> kDiary{"diary"};
  // The values are chosen to expose careless storing: 256 has a zero low byte, and the second
  // string begins with zero bytes, which is why its length is given. Without the length it would
  // be built as an empty string.
  kDiary.of(*player) = {.days = {{3, {"một", std::string("\0\0x", 3)}}}, .last = 256};
  // Written as 32 bits here and read as 64 bits below, to stand for a state whose type has changed
  // between two versions.
  Saved<uint32_t>{"changed"}.of(*world) = 7;
  giveItem(*player, item::IronOre, 3);
  setSkillLevel(*player, skill::Thunder, 2);
  restart();
  restart();  // state that nobody has read is kept too
  EXPECT_EQ(kDiary.of(*player).days[3], (std::vector<std::string>{"một", std::string("\0\0x", 3)}));
  EXPECT_EQ(kDiary.of(*player).last, 256u);
  // A value stored with another type reads as the default. Reading it must not replace the stored
  // 7 either, as the next restart saves the world once more and the old type has to find it again.
  EXPECT_EQ(Saved<uint64_t>{"changed"}.of(*world), 0u);
  restart();
  EXPECT_EQ(Saved<uint32_t>{"changed"}.of(*world), 7u) << "the version that wrote it is back";
  EXPECT_EQ(countItem(*player, item::IronOre), 3u);
  EXPECT_EQ(skillLevel(*player, skill::Thunder), 2);
}

TEST_F(RealmWorld, FamilyExperienceIsHadOnceADay) {
  addGroup(*world, {.kind = GroupKind::Family, .name = "Lưu Gia", .members = {{player->name()}}});
  const auto gained = [this] {
    const uint32_t before = player->character.experience;
    player->request(FamilyExperienceRequest{});
    return player->character.experience != before;
  };
  EXPECT_TRUE(gained());
  restart();
  EXPECT_FALSE(gained());
  // Moves the day of the last grant to yesterday instead of waiting for midnight. Name and type
  // must be those the service uses, because a value of another type would be read as zero.
  --Saved<int64_t>{"family-experience-day"}.of(*player);
  EXPECT_TRUE(gained());
}

TEST_F(RealmWorld, ACaptainWhoIsAwayLearnsLaterThatHisArmyHasEnded) {
  Player& general = *world->findPlayer(kPartnerName);
  player->character.title = "Quốc vương";
  // The player founds the army and names his partner its general. The general then invites him and
  // he accepts, which makes him the captain who will be away when the army ends.
  player->request(CreateArmyRequest{.name = fixedText<9>("Hổ"), .general = fixedText<32>(kPartnerName)});
  general.request(ArmyInvitation{.name = fixedText<32>(player->name())});
  player->request(ArmyInvitation{.army = fixedText<40>("Hổ"), .answer = ArmyInvitation::kYes});
  // The character outlasts the player's stay in the world. The reference is taken before he leaves
  // and serves to enter again, while the player pointer is replaced.
  Character& captain = player->character;
  world->leave(*player);
  general.request(LeaveArmyRequest{});
  player = &world->enter(captain, nullptr);
  world->runTimers();
  EXPECT_NE(kHeard.of(*player).find("Quân đội Hổ đã giải tán."), std::string::npos);
  // The notice alone wouldn't prove that his membership has ended too. Leaving once more must
  // therefore be answered with being in no army.
  player->request(LeaveArmyRequest{});
  world->runTimers();
  EXPECT_NE(kHeard.of(*player).find("Bạn không ở trong quân đội nào."), std::string::npos);
}

TEST_F(RealmWorld, AGiftOfMoneyIsAnnounced) {
  player->request(FreeGiftRequest{});
  world->runTimers();
  EXPECT_NE(kHeard.of(*player).find("Bạn nhận được 1 lượng vàng."), std::string::npos);
}

TEST_F(RealmWorld, NobodyIsAskedIntoTheArmyOfWhomHeHasBlocked) {
  Player& general = *world->findPlayer(kPartnerName);
  player->character.title = "Quốc vương";
  player->request(CreateArmyRequest{.name = fixedText<9>("Hổ"), .general = fixedText<32>(kPartnerName)});
  player->request(stRelationStatusCmd{
      .name = fixedText<32>(kPartnerName), .type = RelationType::Blacklist, .status = RelationStatus::Add});
  general.request(ArmyInvitation{.name = fixedText<32>(player->name())});
  // He says yes although the invitation should never have reached him. The realm must not take an
  // answer for proof that somebody was invited.
  player->request(ArmyInvitation{.army = fixedText<40>("Hổ"), .answer = ArmyInvitation::kYes});
  player->request(LeaveArmyRequest{});
  world->runTimers();
  EXPECT_NE(kHeard.of(*player).find("Bạn không ở trong quân đội nào."), std::string::npos);
}

TEST_F(RealmWorld, AGuildOutlivesARestartWhoeverItsLeaderIs) {
  const std::string name = "TrầnPhong";  // leads a guild of the sample
  // The sample's guild has to go first, since groupOf() finds one guild for a name and would
  // otherwise be ambiguous for this leader.
  disband(*world, *groupOf(*world, GroupKind::Guild, name));
  addGroup(*world, {.name = "Lưu Vân", .members = {{name}, {player->name()}}});
  restart();
  // Looked up again, as the restart has replaced the world and with it the groups that were added
  // before.
  const Group* const guild = groupOf(*world, GroupKind::Guild, name);
  ASSERT_TRUE(guild);
  EXPECT_EQ(guild->name, "Lưu Vân");
  EXPECT_EQ(guild->members.size(), 2u);
}

TEST_F(RealmWorld, ADeletedCharactersNameLeavesGroupsAndLists) {
  Player& partner = *world->findPlayer(kPartnerName);
  partner.isBot = false;  // bots lead no group
  // The order of the members matters: the player leads, a bot comes second and the partner third.
  // When the leader is deleted, the lead must pass over the bot to the partner.
  const Group& guild =
      addGroup(*world, {.name = "Lưu Vân", .members = {{player->name()}, {"LãngTử"}, {partner.name()}}});
  const auto ask = [](Player& by, const Player& other) {
    by.request(stRelationStatusCmd{
        .name = fixedText<32>(other.name()), .type = RelationType::Friend, .status = RelationStatus::Ask});
  };
  ask(*player, partner);
  ask(partner, *player);
  ASSERT_TRUE(events::hearsChat(partner, *player, ChatType::Friends));
  // The name has to vanish from the guild, from the search by name and from the partner's list of
  // friends. Otherwise a new character of that name would inherit them.
  events::deleted(*world, player->name());
  EXPECT_EQ(guild.leader(), partner.name());
  EXPECT_FALSE(groupOf(*world, GroupKind::Guild, player->name()));
  EXPECT_FALSE(events::hearsChat(partner, *player, ChatType::Friends));
}

// Neither may be hurried into a trade that he hasn't seen.
TEST_F(RealmWorld, WhatChangesBesideAConfirmationEndsTheTrade) {
  Player& partner = *world->findPlayer(kPartnerName);
  giveItem(*player, item::SteelBlade);
  giveItem(partner, item::IronOre, 3);
  // The ids are kept because they tell whether the very same things are still with their owners
  // after each attempt.
  const uint32_t blade = findInBag(*player, item::SteelBlade)->thisId;
  const uint32_t ore = findInBag(partner, item::IronOre)->thisId;
  const auto offer = [](Player& giver, uint32_t id) {
    giver.request(TradeOffer{.ownerId = giver.id, .item = *findItem(giver, id)});
  };
  // Three disturbances after both offers have been made: a confirmation right after the other's
  // goods came, goods used up while they are offered, and goods withdrawn. Each is followed by
  // confirmations from both sides, which must not complete the exchange.
  const std::function<void()> changes[] = {
      [&] { player->request(TradeConfirmed{.value = player->id}); },  // the ore came just before
      [&] { consumeItem(partner, *findItem(partner, ore)); },
      [&] { partner.request(TradeWithdrawal{.ownerId = partner.id, .itemId = ore}); }};
  for (const auto& change : changes) {
    // Each round opens a new trade with the same goods, which works only if the round before has
    // left them where they were.
    player->request(TradeRequest{.askerId = player->id, .askedId = partner.id});
    partner.request(TradeAnswer{.accept = 1, .askerId = player->id, .askedId = partner.id});
    offer(*player, blade);
    offer(partner, ore);
    change();
    for (Player* side : {player, &partner}) side->request(TradeConfirmed{.value = side->id});
    // The reference points into the array, so the difference is the index, 0 to 2, and names the
    // change that failed.
    EXPECT_TRUE(findItem(*player, blade) && findItem(partner, ore)) << &change - changes;
  }
}

// The client refuses a second request by itself, and the player would never hear of it.
TEST_F(RealmWorld, WhoIsAskedForATradeIsAskedByNobodyElseMeanwhile) {
  Player &asked = *world->findPlayer(kPartnerName), &first = *world->findPlayer("HàngRong");
  // All three stand on one cell, so that a refusal can't come from their distance.
  for (Player* const one : {&asked, &first}) teleport(*one, *findMap(*world, player->map), player->cell);
  const auto ask = [&](Player& asker) {
    asker.request(TradeRequest{.askerId = asker.id, .askedId = asked.id});
    world->runTimers();
    // True as long as the asker has never been told that the other is busy. The record only grows,
    // so it must be cleared before the same asker can succeed after a refusal.
    return kHeard.of(asker).find("đang trả lời một lời mời khác.") == std::string::npos;
  };
  // Asking twice is fine for the one whose request is already open. It blocks others, not himself.
  EXPECT_TRUE(ask(first) && ask(first));
  EXPECT_FALSE(ask(*player));
  asked.request(TradeAnswer{.accept = 0, .askerId = first.id, .askedId = asked.id});
  kHeard.of(*player).clear();
  EXPECT_TRUE(ask(*player));
}

TEST_F(RealmWorld, ATradeIsNotAgreedToFromAnotherMap) {
  Player& partner = *world->findPlayer(kPartnerName);
  player->request(TradeRequest{.askerId = player->id, .askedId = partner.id});
  // The request was made while both were on one map. The place has to be checked again at the
  // answer, as either may have left in between.
  teleport(*player, *findMap(*world, kEastField), {});
  partner.request(TradeAnswer{.accept = 1, .askerId = player->id, .askedId = partner.id});
  world->runTimers();
  EXPECT_NE(kHeard.of(*player).find("Không thể giao dịch lúc này."), std::string::npos);
}

TEST_F(RealmWorld, AStallShowsAgainWhatAFullBagRefusesAndThePeddlerNeverRunsOut) {
  Player& peddler = *world->findPlayer("HàngRong");
  const auto shown = [&](uint32_t baseId) {
    kStallGoods.of(*player).clear();
    player->request(ViewStallRequest{.value = peddler.id});
    world->runTimers();
    // The subscript gives 0 for goods that weren't shown, so a result other than 0 means that the
    // stall has them.
    return kStallGoods.of(*player)[baseId];
  };
  // Keeps the id from the first showing. The same request is sent again below, after each obstacle
  // has been removed.
  const StallBuyRequest purchase{.ownerId = peddler.id, .itemId = shown(item::SteelBlade)};
  earn(*player, 1000);
  while (giveItem(*player, item::IronSword)) continue;
  kStallGoods.of(*player).clear();
  player->request(purchase);
  world->runTimers();
  // The refused purchase must show the stall again with the same goods under the same id, although
  // the player didn't ask for it.
  EXPECT_EQ(kStallGoods.of(*player)[item::SteelBlade], +purchase.itemId);
  takeItem(*player, item::IronSword);
  // Fills the seller's purse to its limit, so the next purchase fails on his side, although the
  // buyer has room and money. Taking 1000 away afterwards lets the same request succeed.
  earn(peddler, UINT32_MAX);
  player->request(purchase);
  EXPECT_EQ(countItem(*player, item::SteelBlade), 0u) << "his purse holds no more silver";
  takeItem(peddler, item::Silver, 1000);
  player->request(purchase);
  world->runTimers();
  EXPECT_EQ(countItem(*player, item::SteelBlade), 1u);
  EXPECT_NE(shown(item::SteelBlade), 0u);

  player->request(TradeRequest{.askerId = player->id, .askedId = peddler.id});
  // Runs the timers due within a second without waiting for them, earliest first. Each is
  // extracted from the map before its function is called, so the function may add timers and none
  // runs twice.
  for (const auto end = Clock::now() + 1s; !world->timers.empty() && world->timers.begin()->first <= end;)
    world->timers.extract(world->timers.begin()).mapped().function();
  EXPECT_NE(kHeard.of(*player).find("HàngRong đã từ chối giao dịch."), std::string::npos)
      << "he would give away what he sells";
}

TEST_F(RealmWorld, NobodyOffersMoreSilverThanHeHas) {
  Player& partner = *world->findPlayer(kPartnerName);
  earn(*player, 100);
  _Object silver = *findInBag(*player, item::Silver);
  const uint32_t all = silver.count;
  player->request(TradeRequest{.askerId = player->id, .askedId = partner.id});
  partner.request(TradeAnswer{.accept = 1, .askerId = player->id, .askedId = partner.id});
  // The first offer is everything he has and must arrive. The second is one more and must not, so
  // the partner still sees the first amount in both rounds.
  for (const uint32_t offered : {all, all + 1}) {
    silver.count = offered;
    player->request(TradeOffer{.ownerId = player->id, .item = silver});
    world->runTimers();
    EXPECT_EQ(kOfferedSilver.of(partner), all);
  }
}

TEST_F(RealmWorld, TheCityGoesToTheStrongerGuildAfterADeclaredWar) {
  Group& guild = addGroup(*world, {.name = "Lưu Vân", .members = {{player->name()}}});
  const auto attack = [&] { player->request(GuildWarChoiceRequest{.value = 0}); };
  player->request(GuildWarRequest{});
  // This attack fails for weakness and uses up the declaration. The next one fails although the
  // guild is strong by then, and only a second declaration leads to the city.
  attack();
  EXPECT_EQ(player->character.title, "") << "too weak";
  // A member's contribution is what makes the guild stronger. It is set directly, where a player
  // would have to earn it.
  guild.members.front().contribution = 1'000'000;
  attack();
  EXPECT_EQ(player->character.title, "") << "the declaration is used up";
  player->request(GuildWarRequest{});
  attack();
  EXPECT_EQ(player->character.title, "Thành chủ");

  for (int i = 0; i < 2; ++i) player->request(TownTaxRequest{});
  EXPECT_EQ(guild.funds, 5000u);
  player->request(DismissCityLordRequest{});
  EXPECT_EQ(player->character.title, "Thành chủ") << "only a king dismisses the lord";
  restart();
  // Giving up the city after a restart shows that the realm still knows who holds it. If that were
  // lost, there would be nothing to give up and the title would stay.
  player->request(GuildGiveUpCityRequest{});
  EXPECT_EQ(player->character.title, "");
}

TEST_F(RealmWorld, AKingWhoHoldsTheCityAppointsAndDismissesHisOfficer) {
  player->character.title = "Quốc vương";
  addGroup(*world, {.name = "Lưu Vân", .members = {{player->name()}}});
  // The lord in office has to be dismissed before the town is attacked. Here the request works
  // because the player is king, whereas a city lord who sends it changes nothing.
  player->request(DismissCityLordRequest{});
  player->request(AttackTownRequest{});
  // A reference into the partner's character, so the checks below see the current title without
  // another lookup.
  const std::string& title = world->findPlayer(kPartnerName)->character.title;
  const auto appoint =
      actionOf(npc::GuildSteward, "Ai sẽ làm Thành úy?", std::string("Chọn ") + kPartnerName);
  ASSERT_TRUE(appoint);
  player->request(*appoint);
  EXPECT_EQ(title, "Thành úy");
  const auto dismiss = actionOf(npc::GuildSteward, "Thật sự muốn bãi miễn", "Đúng, bãi miễn");
  ASSERT_TRUE(dismiss);
  player->request(*dismiss);
  EXPECT_EQ(title, "");
}

TEST_F(RealmWorld, AnOfficerMayResign) {
  player->character.title = "Quốc vương";
  addGroup(*world, {.name = "Lưu Vân", .members = {{player->name()}}});
  player->request(DismissCityLordRequest{});
  player->request(AttackTownRequest{});
  player->request(*actionOf(npc::GuildSteward, "Ai sẽ làm Thành úy?", std::string("Chọn ") + kPartnerName));
  // From here on the partner is the one who talks, since actionOf() acts for the current player
  // and the page for resigning is meant for the officer.
  player = world->findPlayer(kPartnerName);
  ASSERT_EQ(player->character.title, "Thành úy");
  const auto resign = actionOf(npc::Official, "Ngài thật muốn từ chức Thành úy?", "Đúng, từ chức");
  ASSERT_TRUE(resign);
  player->request(*resign);
  EXPECT_EQ(player->character.title, "");
}

TEST_F(RealmWorld, NobodyIsBotheredByWhomHeHasBlocked) {
  Player& partner = *world->findPlayer(kPartnerName);
  const auto say = [&](const char* text) {
    player->request(ChatRequest{.type = ChatType::World, .text = fixedText<256>(text)});
    world->runTimers();
    // Each call needs a text of its own. The record keeps earlier lines, so a repeated text would
    // be found although the second line never arrived.
    return kHeard.of(partner).find(text) != std::string::npos;
  };
  EXPECT_TRUE(say("bán kiếm"));
  partner.request(stRelationStatusCmd{
      .name = fixedText<32>(player->name()), .type = RelationType::Blacklist, .status = RelationStatus::Add});
  EXPECT_FALSE(say("bán đao"));
  giveItem(*player, item::Rose);
  player->request(GiveFlowers{.receiverId = partner.id});
  // The rose is still with the giver: a refused gift must not cost him anything.
  EXPECT_EQ(countItem(*player, item::Rose), 1u);
}

TEST_F(RealmWorld, APlayersGuildAdmitsNobodyWhileItsLeaderIsAway) {
  const std::string leader = "PhongVân";
  // The leader's character exists but hasn't entered the world yet. He is away until the line
  // below that lets him enter.
  Group& guild = addGroup(*world, {.name = "Lưu Vân", .members = {{leader}, {kPartnerName}}});
  const auto invite = [&](Player& member) {
    member.request(
        MessageBuilder(GroupInvitation{.name = fixedText<32>(player->name())}, kGuildMessages.invitation));
  };
  player->request(
      MessageBuilder(GroupApplication{.name = fixedText<32>(guild.name)}, kGuildMessages.application));
  EXPECT_FALSE(guild.member(player->name()));
  invite(*world->findPlayer(kPartnerName));
  EXPECT_FALSE(guild.member(player->name())) << "only the leader decides";
  // The same invitation that had no effect from an ordinary member now admits the player, because
  // the leader sends it and is present.
  invite(world->enter(*world->accounts.findCharacter(leader), nullptr));
  EXPECT_TRUE(guild.member(player->name()));
}

TEST_F(RealmWorld, MoreThanHalfOfTheVotesMakeALeaderWhoTakesTheCityAlong) {
  player->character.title = "Quốc vương";
  Player& partner = *world->findPlayer(kPartnerName);
  Group& guild = addGroup(  // two bots, who never sign
      *world,
      {.name = "Lưu Vân", .members = {{player->name()}, {partner.name()}, {"LãngTử"}, {"TrầnPhong"}}});
  player->request(DismissCityLordRequest{});
  player->request(AttackTownRequest{});
  player->request(*actionOf(npc::GuildSteward, "Ai sẽ làm Thành úy?", std::string("Chọn ") + kPartnerName));
  EXPECT_EQ(partner.character.title, "Thành úy");
  // From now on just these two count as voters. If the two bots counted as well, 2 votes of 4
  // would be exactly half and not enough.
  player->isBot = partner.isBot = false;
  // The lead is checked before each vote, so one vote of two must not suffice. After the second
  // the partner leads.
  for (Player* const voter : {&partner, player}) {
    EXPECT_EQ(guild.leader(), player->name());
    voter->request(
        MessageBuilder(GroupVote{.candidate = fixedText<32>(partner.name()), .value = GroupVote::kSign},
                       kGuildMessages.vote));
  }
  EXPECT_EQ(guild.leader(), partner.name());
  // His office of captain gives way to that of lord, because the city belongs to the guild and
  // follows its leader. When the guild ends, the title goes too.
  EXPECT_EQ(partner.character.title, "Thành chủ");
  disband(*world, guild);
  EXPECT_EQ(partner.character.title, "");
}

TEST_F(RealmWorld, GivingTakingAndPayingAreAllOrNothing) {
  const uint32_t stack = findItemRow(*world, item::IronOre)->maxCount;
  // What the empty cells can hold: with 20 free cells and stacks of 50, that is 1000. One more
  // must be refused as a whole, without leaving a part in the bag.
  const auto room = static_cast<uint32_t>(freeBagCells(*player).size()) * stack;
  EXPECT_FALSE(giveItem(*player, item::IronOre, room + 1));
  EXPECT_TRUE(giveItem(*player, item::IronOre, room - 1));
  // The last piece finds no free cell and must join the stack that is one short.
  EXPECT_TRUE(giveItem(*player, item::IronOre, 1));
  EXPECT_FALSE(takeItem(*player, item::IronOre, room + 1));
  // A full stack and 20 more are taken, so one cell becomes free and another stack stays partly
  // filled.
  EXPECT_TRUE(takeItem(*player, item::IronOre, stack + 20));
  EXPECT_EQ(countItem(*player, item::IronOre), room - stack - 20);
  EXPECT_EQ(freeBagCells(*player).size(), 1u);

  // He starts with 300 silver, so 301 is refused without taking anything and 300 empties the
  // purse. The 5 earned afterwards are then the whole amount.
  EXPECT_FALSE(pay(*player, 301));
  EXPECT_TRUE(pay(*player, 300));
  earn(*player, 5);
  EXPECT_EQ(+mainDataOf(*player).silver, 5u);
}

TEST_F(RealmWorld, AFullBagLosesNothing) {
  giveItem(*player, item::Mushroom);
  while (giveItem(*player, item::IronSword)) {
  }
  const uint32_t potions = countItem(*player, item::SmallHpPotion),
                 mushrooms = countItem(*player, item::Mushroom);
  world->isFrozen = true;  // so the potion is of a better quality
  // The potion can't join the plain ones and no cell is free, so the crafting has to fail before
  // it uses up the mushroom.
  player->request(MessageBuilder(stMakeObjectPropertyUserCmd{.productId = item::SmallHpPotion, .count = 1})
                      .add(MaterialEntry{.baseId = item::Mushroom, .count = 1}));
  EXPECT_EQ(countItem(*player, item::SmallHpPotion), potions) << "a better one joins no plain stack";
  EXPECT_EQ(countItem(*player, item::Mushroom), mushrooms);
  world->isFrozen = false;

  while (giveItem(*player, item::IronSword)) {
  }
  Npc& plant = spawnNpc(*world, npc::GinsengPlant, kTown, player->cell);
  // There is no one to refuse a yield to, so what doesn't fit in the bag must lie on the ground
  // instead of vanishing.
  events::gathered(*player, plant);
  EXPECT_FALSE(groundItemsOf(*world).empty());

  Player& partner = *world->findPlayer(kPartnerName);
  giveItem(partner, item::SteelBlade);
  giveItem(partner, item::Silver, 50);
  giveItem(partner, item::Gold, 3);
  partner.request(SendMailRequest{.recipient = fixedText<32>(player->name()),
                                  .silver = 50,
                                  .itemId = findInBag(partner, item::SteelBlade)->thisId});
  const uint32_t gold = countItem(*player, item::Gold), sentGold = countItem(partner, item::Gold);
  partner.request(SendMailRequest{.recipient = fixedText<32>(player->name()),
                                  .itemId = findInBag(partner, item::Gold)->thisId});
  EXPECT_EQ(countItem(partner, item::Gold), 0u);
  const uint32_t silver = countItem(*player, item::Silver);
  const auto takeAll = [&] {
    // The test doesn't know the numbers of the letters, so it tries 1 to 19. Numbers without a
    // letter must do no harm.
    for (uint32_t letter = 1; letter < 20; ++letter) player->request(TakeMailGoodsRequest{.value = letter});
  };
  earn(*player, UINT32_MAX);
  takeAll();  // neither bag nor purse has room
  // Brings the purse back to the amount noted before it was filled. The difference is worked out
  // from what he holds now, so it doesn't matter how much the full purse accepted.
  takeItem(*player, item::Silver, countItem(*player, item::Silver) - silver);
  takeItem(*player, item::IronSword);
  // The same letters are tried again. The goods must still be there after the failed attempt, and
  // they arrive once: exactly 50 silver more and one blade.
  takeAll();
  EXPECT_EQ(countItem(*player, item::Silver), silver + 50);
  EXPECT_EQ(countItem(*player, item::Gold), gold + sentGold);
  EXPECT_EQ(countItem(*player, item::SteelBlade), 1u);
}

TEST_F(RealmWorld, AHorseAndASetRaiseTheValuesByTheirPercentages) {
  const Stats before = statsOf(*player);
  player->character.mount = npc::Horse;
  const Stats mounted = statsOf(*player);
  EXPECT_GT(mounted.attributes[Strength], before.attributes[Strength]);
  const int raised = mounted.attributes[Strength] - before.attributes[Strength];
  // The strength from the horse adds one attack per point, and the 6 percent are taken from that
  // sum. With 100 before and 10 raised it is 110 * 106 / 100 = 116, rounded down.
  EXPECT_EQ(mounted.attackMax, (before.attackMax + raised) * 106 / 100);
  // The horse goes first, so the rise measured below comes from the set alone.
  player->character.mount = 0;
  // The whole worn gear is made purple, locked and signed with the wearer's name. Together that
  // brings 8 percent more life, so 250 becomes 270.
  for (auto& [id, item] : itemsOf(*player)) {
    if (!item.location.isWorn()) continue;
    item.kindFlags = ItemQuality::Purple;
    item.locked = 1;
    item.maker.set(player->name());
  }
  EXPECT_EQ(statsOf(*player).maxHp, before.maxHp * 108 / 100);
}

TEST_F(RealmWorld, ACostumeAndAHorseCardRaiseLifeByTheirPercentage) {
  const int before = statsOf(*player).maxHp;
  for (const auto& [baseId, cell] :
       {std::pair{item::Costume, EquipCell::Fashion}, {item::HorseCard, EquipCell::HorseCard}}) {
    const _Object item = putItem(*player, makeItem(*world, baseId), {LocationType::Worn, 0, 0, cell});
    // The item's own life value is read as a percentage here: with 5 on the item, 200 becomes 210.
    EXPECT_EQ(statsOf(*player).maxHp, before * static_cast<int>(100 + item.hp) / 100);
    // Taken off again, so that the second piece is measured against the same starting value.
    removeItem(*player, *findItem(*player, item.thisId));
  }
}

// The client names a second place for it, as for a second ring.
TEST_F(RealmWorld, ASecondCostumeChangesPlacesWithTheWornOne) {
  const _Object worn =
      putItem(*player, makeItem(*world, item::Costume), {LocationType::Worn, 0, 0, EquipCell::Fashion});
  giveItem(*player, item::Costume);
  const uint32_t other = findInBag(*player, item::Costume)->thisId;
  // The worn costume lies at position 0, while the request names position 1. Both must be treated
  // as the one place there is, so the old costume goes back to the bag.
  player->request(
      stSwapObjectPropertyUserCmd{.thisId = other, .to = {LocationType::Worn, 0, 1, EquipCell::Fashion}});
  EXPECT_TRUE(findItem(*player, other)->location.isWorn());
  EXPECT_TRUE(findItem(*player, worn.thisId)->location.isInBag());
}

TEST_F(RealmWorld, WhatIsComposedLiesInStacksOfTheAllowedSize) {
  earn(*player, 100'000);
  const _Object box =
      putItem(*player, makeItem(*world, ItemId::MakeToBox), {LocationType::Worn, 0, 0, EquipCell::MakeToBox});
  // Rounded down to a multiple of 4, so no rest remains: a stack of 50 gives 48. Five slots hold
  // 240, which makes 60 pieces and therefore needs more than one stack.
  const uint32_t stack = findItemRow(*world, item::Hide)->maxCount, each = stack / 4 * 4;
  for (uint16_t slot = 0; slot < 5; ++slot)
    putItem(*player, makeItem(*world, item::Hide, each), {LocationType::MakeToBox, box.thisId, 0, slot});
  player->request(ComposeRequest{.factor = 4});
  uint32_t made = 0;
  // Counts whatever lies in the box, so raw material that was left over would spoil the sum as
  // well.
  for (const auto& [id, item] : itemsOf(*player)) {
    if (item.location.type != LocationType::MakeToBox) continue;
    EXPECT_LE(+item.count, stack);
    made += item.count;
  }
  EXPECT_EQ(made, 5 * each / 4);
}

TEST_F(RealmWorld, OneCharmMayBeAddedInCrafting) {
  constexpr uint32_t kWeaponCharm = 731;
  earn(*player, 10'000);
  // Ore for two attempts of 3 each, so the second can't fail for lack of it and the number of
  // charms is the reason.
  giveItem(*player, item::IronOre, 6);
  giveItem(*player, kWeaponCharm, 3);
  const auto charmsLeftWith = [&](uint8_t charms) {
    // The count is the number of material entries that follow: one for the ore and one for the
    // charm.
    player->request(MessageBuilder(stMakeObjectPropertyUserCmd{.productId = item::SteelBlade, .count = 2})
                        .add(MaterialEntry{.baseId = item::IronOre, .count = 3})
                        .add(MaterialEntry{.baseId = kWeaponCharm, .count = charms}));
    return countItem(*player, kWeaponCharm);
  };
  EXPECT_EQ(charmsLeftWith(1), 2u);
  EXPECT_EQ(countItem(*player, item::SteelBlade), 1u);
  EXPECT_EQ(charmsLeftWith(2), 2u) << "refused";
}

TEST_F(RealmWorld, ABookCostsAPointHoweverItIsReadAndAResetReturnsBoth) {
  player->character.school = school::Magic;
  setLevel(*player, 40);
  // These two skills are raised as a condition for the one in the book, so the reading isn't
  // refused for a reason the test isn't about.
  for (const uint32_t needed : {skill::FirePalm, skill::IceArrow}) setSkillLevel(*player, needed, 3);
  const uint32_t points = player->character.skillPoints = 5;
  const uint32_t book = findSkillRow(*world, skill::Thunder)->bookItem;
  giveItem(*player, book);
  // Reading the book uses it up and costs a point as well, so 5 points become 4.
  player->request(UseItemRequest{.thisId = findInBag(*player, book)->thisId});
  EXPECT_EQ(skillLevel(*player, skill::Thunder), 1);
  EXPECT_EQ(player->character.skillPoints, points - 1);
  EXPECT_EQ(countItem(*player, book), 0u);
  giveItem(*player, item::SkillReset);
  // The id chooses which kind of points the item resets. Here the skill falls to 0 and the book
  // that was used comes back.
  player->request(
      MessageBuilder(ResetPointsRequest{.baseId = item::SkillReset}, ResetPointsRequest::kSkillsId));
  EXPECT_EQ(skillLevel(*player, skill::Thunder), 0);
  EXPECT_EQ(countItem(*player, book), 1u);
  EXPECT_EQ(skillLevel(*player, skill::WindCut), 1) << "of another school, so he couldn't learn it again";
}

TEST_F(RealmWorld, EachStarAddsTheSame) {
  _Object amulet = makeItem(*world, item::Amulet);
  const uint32_t plain = amulet.hp;
  addStars(amulet, 1);
  // The first star sets the measure. If a later star were worked out from the already raised
  // value, the sum would grow faster than 200 times this step.
  const uint32_t perStar = amulet.hp - plain;
  for (int star = 1; star < 200; ++star) addStars(amulet, 1);
  EXPECT_EQ(+amulet.hp, plain + 200 * perStar);
}

TEST_F(RealmWorld, StarsOfOlderSavedCharactersAreAddedToTheValuesOnce) {
  giveItem(*player, item::Amulet);
  giveItem(*player, item::LeatherArmor);
  // Only the level is set, not the values, as in a character saved before stars were added to
  // them. The flag below marks him as such.
  findInBag(*player, item::Amulet)->upgradeLevel = 7;
  const uint32_t life = findInBag(*player, item::Amulet)->hp;
  const uint32_t defense = findInBag(*player, item::LeatherArmor)->pDef;
  Saved<bool>{"stars-are-in-values"}.of(*player) = false;
  // The first restart adds the stars and the second must not do so again. Seven stars bring 35
  // percent, 5 each, while the armor without stars stays as it was.
  for (int i = 0; i < 2; ++i) {
    restart();
    EXPECT_EQ(+findInBag(*player, item::Amulet)->hp, life * 135 / 100);
    EXPECT_EQ(+findInBag(*player, item::LeatherArmor)->pDef, defense);
  }
}

TEST_F(RealmWorld, AStarAddsWhatTheDescriptionShows) {
  constexpr uint32_t kPlainStarStone = 681;
  earn(*player, 100'000);
  const uint32_t box =
      putItem(*player, makeItem(*world, ItemId::MakeToBox), {LocationType::Worn, 0, 0, EquipCell::MakeToBox})
          .thisId;
  for (const uint32_t baseId : {item::IronSword, item::Amulet}) {
    const auto cell = static_cast<uint16_t>(findItemRow(*world, baseId)->equipSlot);
    // Whatever is worn in that place is removed first, so the values without it are a proper base
    // for the comparison.
    if (_Object* const worn = wornItem(*player, cell)) removeItem(*player, *worn);
    const Stats without = statsOf(*player);
    const stObjectLocation slot{LocationType::MakeToBox, box, 0, 0};
    // A copy from before the star is added, and it keeps the plain values although the item in the
    // box changes.
    const _Object plain = putItem(*player, makeItem(*world, baseId), slot);
    putItem(*player, makeItem(*world, kPlainStarStone), {LocationType::MakeToBox, box, 0, 1});
    player->request(StarUpRequest{});
    // The item moves from the box straight to its place on the body, so the copy that comes back
    // shows the values it is worn with.
    const _Object item =
        putItem(*player, removeItem(*player, *itemAt(*player, slot)), {LocationType::Worn, 0, 0, cell});
    EXPECT_EQ(item.upgradeLevel, 1);
    // The sword gains attack and the amulet life. The sum of both lets one check serve for either.
    EXPECT_GT(item.hp + item.pAtkMax, plain.hp + plain.pAtkMax);
    // The wearer gains exactly what the item states. A further bonus for the star, added while
    // counting, would make the description wrong.
    EXPECT_EQ(statsOf(*player).maxHp - without.maxHp, static_cast<int>(item.hp));
    EXPECT_EQ(statsOf(*player).attackMax - without.attackMax, static_cast<int>(item.pAtkMax));
  }
}

TEST_F(RealmWorld, AWornTitleIsShownToOthersUnlessTheWearerHoldsAnOffice) {
  // Built anew at each call, so it shows what others would see at that moment.
  const auto shown = [this] { return mapDataOf(*player).title.text(); };
  player->request(WearTitleRequest{.title = 2});
  EXPECT_EQ(shown(), "") << "not his";
  player->request(WearTitleRequest{.title = 25});
  EXPECT_EQ(shown(), "Sơ Nhập Giang Hồ");
  player->character.title = "Thành chủ";
  EXPECT_EQ(shown(), "Thành chủ");
}

TEST_F(RealmWorld, SplittingAndMergingKeepTheTotal) {
  const stObjectLocation cell{LocationType::Bag, 0, 6, 5};
  const uint32_t stack = findInBag(*player, item::SmallHpPotion)->thisId;
  player->request(stSplitObjectPropertyUserCmd{.thisId = stack, .count = 4, .to = cell});
  ASSERT_TRUE(itemAt(*player, cell));
  EXPECT_EQ(+itemAt(*player, cell)->count, 4u);
  // Another kind of potion is aimed at the occupied cell. That must change nothing, as the final
  // count of 10 below confirms.
  player->request(stSplitObjectPropertyUserCmd{
      .thisId = findInBag(*player, item::SmallMpPotion)->thisId, .count = 1, .to = cell});
  // 1000 is more than the stack holds, so just the remaining 6 are moved. They join the 4 in the
  // cell, and the emptied stack disappears with its id.
  player->request(stSplitObjectPropertyUserCmd{.thisId = stack, .count = 1000, .to = cell});
  EXPECT_FALSE(findItem(*player, stack));
  EXPECT_EQ(+itemAt(*player, cell)->count, 10u);
}

TEST_F(RealmWorld, OnlyFittingGearIsWornAndItChangesTheLook) {
  const stObjectLocation hand{LocationType::Worn, 0, 0, EquipCell::RightHand};
  giveItem(*player, item::BambooSword);
  giveItem(*player, item::Bow);
  move(*findInBag(*player, item::BambooSword), hand);  // needs level 10
  // A hat doesn't belong in the hand, so this is refused as well and the sword stays.
  move(*findInBag(*player, item::LeafHat), hand);
  move(*itemAt(*player, hand), findInBag(*player, item::SmallHpPotion)->location);  // would swap a potion in
  EXPECT_EQ(+mapDataOf(*player).sculpt.rightHand, item::IronSword);
  // Using a weapon from the bag puts it on. The sword it replaces must turn up in the bag and not
  // be lost.
  player->request(UseItemRequest{.thisId = findInBag(*player, item::Bow)->thisId});
  EXPECT_EQ(+mapDataOf(*player).sculpt.rightHand, item::Bow);
  EXPECT_EQ(countItem(*player, item::IronSword), 1u);
}

TEST_F(RealmWorld, AGemFitsOnlyItsPlaceAndStrengthensTheGear) {
  giveItem(*player, item::Silver, 10'000);
  putItem(*player, makeItem(*world, ItemId::MakeToBox), {LocationType::Worn, 0, 0, EquipCell::MakeToBox});
  const uint32_t box = wornItem(*player, EquipCell::MakeToBox)->thisId;
  const stObjectLocation hand{LocationType::Worn, 0, 0, EquipCell::RightHand};
  const auto inlay = [&](uint32_t gem) {
    // The sword is taken from the hand, given an open socket and laid in the box. The gem and the
    // stone follow in the next two places.
    _Object sword = removeItem(*player, *itemAt(*player, hand));
    sword.gems[0] = _Object::kOpenSocket;
    const stObjectLocation slot{LocationType::MakeToBox, box, 0, 0};
    putItem(*player, sword, slot);
    for (uint16_t y = 1; const uint32_t id : {gem, +ItemId::FixingStone})
      putItem(*player, makeItem(*world, id), {LocationType::MakeToBox, box, 0, y++});
    player->request(SoulInlayRequest{});
    const uint32_t filled = itemAt(*player, slot)->gems[0];
    // Back in the hand, so that the wearer's values include the gem when they are compared
    // afterwards.
    putItem(*player, removeItem(*player, *itemAt(*player, slot)), hand);
    // A refused attempt leaves gem and stone in the box. They are cleared away, so the next call
    // finds both places empty.
    for (uint16_t y = 1; y < 3; ++y)
      if (_Object* left = itemAt(*player, {LocationType::MakeToBox, box, 0, y})) removeItem(*player, *left);
    return filled;
  };
  const int before = statsOf(*player).attackMax;
  EXPECT_EQ(inlay(ItemId::JewelryGem), _Object::kOpenSocket);
  EXPECT_EQ(inlay(ItemId::SoulGem), ItemId::SoulGem);
  EXPECT_EQ(statsOf(*player).attackMax, before + 12);
}

TEST_F(RealmWorld, AKillGivesExperienceAndLootThatIsTakenOnArrival) {
  const Cell start = player->cell;
  // One point short of the second level, so the first kill has to raise him.
  player->character.experience = experienceForNextLevel(1) - 1;
  Npc& boar = spawnNpc(*world, npc::Boar, kTown, {start.x - 4, start.y});
  // Ten blows are more than the boar survives. Those that hit it when it is already dead must
  // bring no second loot.
  for (int blow = 0; blow < 10; ++blow)
    player->request(SkillCast{.targetId = boar.id, .skillId = kSkillPlainAttack});
  EXPECT_FALSE(boar.isAlive());
  EXPECT_EQ(player->character.level, 2u);
  ASSERT_EQ(groundItemsOf(*world).size(), 2u);  // once only: a tusk and silver

  const Cell tusk = groundItemsOf(*world).begin()->second.cell;
  // He stands too far away, so nothing is taken yet. The realm remembers the wish, and the tick
  // after his arrival fulfils it.
  player->request(PickUpRequest{{}, static_cast<uint32_t>(tusk.x), static_cast<uint32_t>(tusk.y)});
  EXPECT_EQ(countItem(*player, item::BoarTusk), 0u);
  walkTo(tusk);
  events::tick(*world);
  EXPECT_EQ(countItem(*player, item::BoarTusk), 1u);
}

TEST_F(RealmWorld, WhatAPlayerCannotTakeHidesNothingElseOnItsCell) {
  while (giveItem(*player, item::IronSword)) continue;
  const Cell cell = player->cell;
  // Three things on one cell: a tusk for which the bag has no room, silver that belongs to
  // somebody else, and silver that is free. The first two must not keep him from the third.
  for (const auto& [baseId, owner] :
       {std::pair{item::BoarTusk, 0u}, {item::Silver, player->id + 1}, {item::Silver, 0u}})
    groundItemsOf(*world)[kFirstGroundItemId + groundItemsOf(*world).size()] = {
        makeItem(*world, baseId, 7), player->map, cell, owner, Clock::now()};
  const uint32_t silver = countItem(*player, item::Silver);
  const PickUpRequest request{{}, static_cast<uint32_t>(cell.x), static_cast<uint32_t>(cell.y)};
  // The second request finds nothing more that he may take, so exactly 7 silver are gained and two
  // things stay.
  for (int i = 0; i < 2; ++i) player->request(request);
  EXPECT_EQ(countItem(*player, item::Silver), silver + 7);
  EXPECT_EQ(groundItemsOf(*world).size(), 2u);
}

TEST_F(RealmWorld, WhatAPlayerHasTappedIsPickedUpThoughHeTakesAnotherThingOnTheWay) {
  const Cell tapped{player->cell.x + 4, player->cell.y};
  const auto ask = [&](Cell cell) {
    player->request(PickUpRequest{{}, static_cast<uint32_t>(cell.x), static_cast<uint32_t>(cell.y)});
  };
  for (const auto& [baseId, cell] : {std::pair{item::BoarTusk, tapped}, {item::Silver, player->cell}})
    groundItemsOf(*world)[kFirstGroundItemId + groundItemsOf(*world).size()] = {
        makeItem(*world, baseId, 1), player->map, cell, 0, Clock::now()};
  ask(tapped);
  // Taking the silver at his feet must not replace the earlier wish for the tusk, which is still
  // open and is fulfilled on arrival.
  ask(player->cell);
  EXPECT_EQ(groundItemsOf(*world).size(), 1u);
  walkTo(tapped);
  events::tick(*world);
  EXPECT_EQ(countItem(*player, item::BoarTusk), 1u);
}

TEST_F(RealmWorld, EverybodyWhoHelpedToGatherAndIsStillThereGetsAYield) {
  Player &helper = *world->findPlayer(kPartnerName), &gone = *world->findPlayer("HắcPhong");
  for (Player* each : {&helper, &gone}) teleport(*each, mapOf(*player), player->cell);
  Npc& vein = spawnNpc(*world, npc::IronVein, player->map, player->cell);
  world->runTimers();
  updateSight(*world);
  // The helper strikes twice and still gets one yield. The other strikes once but leaves before
  // the end, so he gets nothing.
  for (Player* each : {&helper, &gone, &helper}) hurt(vein, *each, 1);
  teleport(gone, *findMap(*world, kEastField), {});
  // The damage equals the life that is left, so this blow ends the vein and settles who receives
  // something.
  hurt(vein, *player, vein.hp);
  EXPECT_EQ(countItem(*player, item::IronOre), 1u);
  EXPECT_EQ(countItem(helper, item::IronOre), 1u);
  EXPECT_EQ(countItem(gone, item::IronOre), 0u);
}

TEST_F(RealmWorld, SpellsAreWeakenedByMagicDefenseAndBlowsByPhysicalDefense) {
  Player& target = *world->findPlayer(kPartnerName);
  const Map& field = *findMap(*world, kEastField);
  for (Player* each : {player, &target}) teleport(*each, field, field.spot("start"));
  setPkMode(*player, PkAttackMode::All);
  setSkillLevel(*player, skill::FirePalm, 1);
  // Equal points for blows and spells, so the attacker has the means for both kinds and the
  // difference comes from the target.
  kSpentPoints.of(*player)[Strength] = kSpentPoints.of(*player)[Intelligence] = 500;
  const auto wound = [&](uint16_t skill, Attribute trained) {
    // The target's points are set anew for each blow. The 1000 points give life enough to survive,
    // and the 800 go to the attribute under test.
    kSpentPoints.of(target) = {};
    kSpentPoints.of(target)[Constitution] = 1000;
    kSpentPoints.of(target)[trained] += 800;
    // Filled up after the points are spent, because they decide the maximum from which the wound
    // is counted.
    target.hp = statsOf(target).maxHp;
    player->mp = 100;
    player->request(SkillCast{.targetId = target.id, .skillId = skill});
    return statsOf(target).maxHp - target.hp;
  };
  // The same spell on the same total of points: the spirit must save more than 100 life compared
  // with agility. For the plain blow it is the other way round.
  EXPECT_LT(wound(skill::FirePalm, Spirit) + 100, wound(skill::FirePalm, Agility));
  EXPECT_LT(wound(kSkillPlainAttack, Agility) + 100, wound(kSkillPlainAttack, Spirit));
}

TEST_F(RealmWorld, EverySkillOfTheSchoolsStrikesOrHelps) {
  constexpr uint32_t kAttack = 0, kPassive = 3;
  constexpr int kMagicalWound = 150;
  kSpentPoints.of(*player)[Intelligence] = 200;
  world->isFrozen = true;
  Npc& bull = spawnNpc(*world, npc::BullKing, player->map, {player->cell.x - 4, player->cell.y});
  for (const auto& [key, row] : tablesOf(*world).skills) {
    // Higher levels, the schools that aren't shown and the passive skills are skipped. The last
    // have nothing to cast.
    if (row.level != 1 || row.school > kShownSchools || row.type == kPassive) continue;
    setSkillLevel(*player, row.id, 1);
    // Life, mana and states are reset before each cast, so what is seen afterwards comes from this
    // skill alone.
    bull.hp = bull.maxHp;
    player->mp = 1000;
    player->states.clear();
    player->request(SkillCast{.targetId = row.type == kAttack ? bull.id : player->id,
                              .skillId = static_cast<uint16_t>(row.id)});
    EXPECT_TRUE(row.type == kAttack ? bull.hp < bull.maxHp : !player->states.empty()) << row.name.text();
    if (row.type == kAttack)
      EXPECT_EQ(bull.maxHp - bull.hp > kMagicalWound, row.school >= school::Magic) << row.name.text();
  }
}

TEST_F(RealmWorld, AHealThatCostsMoreLastsLonger) {
  const auto lasts = [this](const char* name) {
    const auto& skills = tablesOf(*world).skills;
    const auto found =
        std::ranges::find_if(skills, [&](const auto& entry) { return entry.second.name.view() == name; });
    const uint32_t id = found->second.id;
    setSkillLevel(*player, id, 1);
    player->mp = 1000;
    player->states.clear();
    player->request(SkillCast{.targetId = player->id, .skillId = static_cast<uint16_t>(id)});
    // What remains of the state right after the cast. If the skill didn't heal at all, at() would
    // throw and the test would fail.
    return player->states.at(buff::Healing) - Clock::now();
  };
  // The margin of 5 seconds keeps the time that passes between the two casts from deciding the
  // result.
  EXPECT_GT(lasts("Phổ độ"), lasts("Cam lộ") + 5s);
}

TEST_F(RealmWorld, EachLevelOfAPassiveSkillAddsWhatItsDescriptionPromises) {
  constexpr uint32_t kPassive = 3;
  const std::string promise = "Mỗi cấp thêm ";
  const auto sum = [this] {
    const Stats stats = statsOf(*player);
    // The description names one value in words, so the four that a passive skill may raise are
    // added up. A wrong extra gain in another of them shows too.
    return stats.maxHp + stats.maxMp + stats.defense + stats.attackMin;
  };
  for (const auto& [key, row] : tablesOf(*world).skills) {
    if (row.level != 1 || row.school > kShownSchools || row.type != kPassive) continue;
    const std::string text = row.extraLine.text();
    const size_t at = text.find(promise);
    ASSERT_NE(at, std::string::npos) << text;
    const int before = sum();
    setSkillLevel(*player, row.id, 1);
    // The number stands right behind the promise: "Mỗi cấp thêm 20" demands a rise of 20. The sum
    // before is taken anew for each skill, because the earlier ones stay learned.
    EXPECT_EQ(sum() - before, std::stoi(text.substr(at + promise.size()))) << text;
  }
}

TEST_F(RealmWorld, ATownScrollThatIsPressedAgainOnTheWayIsUsedOnce) {
  const Map& field = *findMap(*world, kEastField);
  teleport(*player, field, field.spot("start"));
  world->runTimers();
  giveItem(*player, item::TownScroll, 3);
  const uint32_t owned = countItem(*player, item::TownScroll);
  const UseItemRequest press{.thisId = findInBag(*player, item::TownScroll)->thisId};
  player->request(press);
  // By now the first press is under way or done. The second must not use another scroll, although
  // the stack still has some and the id is still valid.
  player->request(press);
  EXPECT_EQ(player->map, kTown);
  EXPECT_EQ(countItem(*player, item::TownScroll), owned - 1);
}

TEST_F(RealmWorld, AFlightToAnEnemyEndsWhereHeIsNow) {
  Player& enemy = *world->findPlayer(kPartnerName);
  giveItem(*player, ItemId::FlyingCharm2);
  // The request holds the place where the enemy was when the list was shown, together with his
  // name. He then moves to another map, so the realm has to go by the name.
  FlyToRequest listed{
      .itemId = findInBag(*player, ItemId::FlyingCharm2)->thisId, .x = enemy.cell.x, .y = enemy.cell.y};
  listed.sceneName.set(enemy.name());
  const Map& field = *findMap(*world, kEastField);
  teleport(enemy, field, field.spot("start"));
  player->request(listed);
  EXPECT_EQ(player->map, enemy.map);
  EXPECT_LE(distance(player->cell, enemy.cell), 2);
}

TEST_F(RealmWorld, NobodyArrivesOnATownsperson) {
  for (const auto& [id, npc] : npcsOf(*world)) {
    // Monsters and resources may be stood upon. Just the remaining NPCs would hide the player, or
    // be hidden by him.
    if (npc.isMonster() || npc.isResource()) continue;
    teleport(*player, mapOf(npc), npc.cell);
    EXPECT_NE(player->cell, npc.cell) << npc.npcId;
    EXPECT_LE(distance(player->cell, npc.cell), 6) << npc.npcId;
  }
}

TEST_F(RealmWorld, TeammatesOnOneMapShareExperienceAndLoot) {
  Player& partner = *world->findPlayer("TiểuMai");
  const auto killBoar = [&] {
    // Level and experience form one rising number. Experience starts again at a new level, so by
    // itself it could fall although something was gained.
    const uint64_t before = partner.character.experience + partner.character.level * 1'000'000;
    Npc& boar = spawnNpc(*world, npc::Boar, player->map, {player->cell.x - 4, player->cell.y});
    for (int blow = 0; blow < 10; ++blow)
      player->request(SkillCast{.targetId = boar.id, .skillId = kSkillPlainAttack});
    EXPECT_FALSE(boar.isAlive());
    return partner.character.experience + partner.character.level * 1'000'000 > before;
  };
  // The first kill happens before they are a team and must bring the partner nothing. After the
  // invitation is accepted, the same kill does.
  EXPECT_FALSE(killBoar());
  EXPECT_FALSE(mayTakeLootOf(partner, player->id));
  player->request(TeamInvitation{.name = fixedText<32>("TiểuMai")});
  partner.request(TeamAnswer{.inviter = fixedText<32>("TiểuLong"), .accept = 1});
  EXPECT_TRUE(killBoar());
  EXPECT_TRUE(mayTakeLootOf(partner, player->id));

  player->request(stObjModeTeamMemberUserCmd{.value = 1});
  // Each call moves the turn on, so two calls in a row name different members.
  EXPECT_NE(lootOwnerId(*player), lootOwnerId(*player)) << "in turn";
  EXPECT_FALSE(mayTakeLootOf(partner, player->id));

  while (giveItem(*player, item::IronSword)) continue;
  groundItemsOf(*world).clear();
  // Two plants, because with loot in turn one of the two yields would belong to the partner.
  for (int i = 0; i < 2; ++i)
    events::gathered(*player, spawnNpc(*world, npc::GinsengPlant, player->map, player->cell));
  ASSERT_FALSE(groundItemsOf(*world).empty());
  for (const auto& [id, lying] : groundItemsOf(*world))
    EXPECT_EQ(lying.ownerId, player->id) << "gathering isn't taken in turn";
}

TEST_F(RealmWorld, AnInvitationToATeamIsAnsweredOnceAndNeverByWhoHasBlockedIt) {
  Player &partner = *world->findPlayer("TiểuMai"), &other = *world->findPlayer("LãngTử");
  player->isBot = false;  // a team of bots ends
  const auto block = [&](RelationStatus status) {
    partner.request(stRelationStatusCmd{
        .name = fixedText<32>(player->name()), .type = RelationType::Blacklist, .status = status});
  };
  const auto invite = [&](const Player& guest) {
    player->request(TeamInvitation{.name = fixedText<32>(guest.name())});
  };
  const auto membersAfterAnswer = [&](Player& guest) {
    guest.request(TeamAnswer{.inviter = fixedText<32>(player->name()), .accept = 1});
    // The player himself is counted, so 1 means that he is still alone.
    return companionsOnMap(*player).size();
  };
  EXPECT_EQ(membersAfterAnswer(partner), 1u) << "nobody has asked";
  block(RelationStatus::Add);
  invite(partner);
  EXPECT_EQ(membersAfterAnswer(partner), 1u) << "blocked";
  block(RelationStatus::Remove);
  invite(partner);
  invite(other);
  // Two invitations are open at once, and an answer to one must leave the other valid. The third
  // member can therefore still join afterwards.
  EXPECT_EQ(membersAfterAnswer(partner), 2u);
  EXPECT_EQ(membersAfterAnswer(partner), 2u) << "the same again";
  EXPECT_EQ(membersAfterAnswer(other), 3u);
  // After he is put out, the old invitation must not bring him back. The team stays at 2.
  player->request(RemoveTeamMemberMessage{.teamId = 1, .tempId = other.id});
  EXPECT_EQ(membersAfterAnswer(other), 2u) << "the invitation is used up";
}

TEST_F(RealmWorld, ABotWhoseFriendsAreAwayJoinsTheNextTeam) {
  Player &bot = *world->findPlayer(kPartnerName),
         &next = world->enter(*world->accounts.findCharacter("PhongVân"), nullptr);
  const auto joins = [&](Player& leader) {
    leader.isBot = false;
    leader.request(TeamInvitation{.name = fixedText<32>(bot.name())});
    bot.request(TeamAnswer{.inviter = fixedText<32>(leader.name()), .accept = 1});
    // Hearing the leader's team chat shows that both are in the same team, without a look into how
    // teams are stored.
    return events::hearsChat(leader, bot, ChatType::Team);
  };
  EXPECT_TRUE(joins(*player));
  EXPECT_FALSE(joins(next));
  // The bot is then in a team without a present person. It may give that up, whereas it refused
  // the second leader while the first was there.
  world->leave(*player);
  EXPECT_TRUE(joins(next));
}

TEST_F(RealmWorld, ALeaderIsReplacedAfterMinutesOfAbsence) {
  Player& member = *world->findPlayer(kPartnerName);
  player->isBot = member.isBot = false;
  player->request(TeamInvitation{.name = fixedText<32>(member.name())});
  member.request(TeamAnswer{.inviter = fixedText<32>(player->name()), .accept = 1});
  Character& character = player->character;
  const auto leaderAfter = [&](std::chrono::seconds time) {
    // Time is simulated: one round of the players' seconds for each second, so two minutes need
    // 120 rounds and no waiting.
    for (int second = 0; second < time.count(); ++second)
      for (Player& each : world->players) events::everySecond(each);
    Facts facts;
    // Asks what the realm would tell the member, so it works while the leader himself is away.
    events::statingFacts(member, facts);
    return facts["team's leader"];
  };
  for (int i = 0; i < 2; ++i) {  // two short breaks don't add up
    world->leave(*player);
    EXPECT_EQ(leaderAfter(2min), std::to_string(character.id));
    player = &world->enter(character, nullptr);
    // One second of presence must set the count back. Otherwise the two breaks of 2 minutes would
    // add up to 4, the time after which he is replaced below.
    leaderAfter(1s);
  }
  world->leave(*player);
  EXPECT_EQ(leaderAfter(4min), std::to_string(member.id));
  player = &world->enter(character, nullptr);
  // Coming back doesn't return the lead to him.
  EXPECT_EQ(leaderAfter(1s), std::to_string(member.id));
}

TEST_F(RealmWorld, RosesThatAreGivenCountInTheRanking) {
  Player& receiver = *world->findPlayer(kPartnerName);
  giveItem(*player, item::Rose, 2);
  giveItem(*player, item::Bouquet);
  // Two roses and a bouquet make three gifts, so the fourth has nothing left to give and must
  // count nothing. The 11 are 2 for the roses and 9 for the bouquet.
  for (int i = 0; i < 4; ++i) player->request(GiveFlowers{.receiverId = receiver.id});
  player->request(FlowerRankingRequest{});
  world->runTimers();
  EXPECT_EQ(kRoses.of(*player)[permanentId(receiver.id)], 11u);
}

TEST_F(RealmWorld, FriendshipsBeginAndEndForBoth) {
  Player& partner = *world->findPlayer("TiểuMai");
  const auto tell = [](Player& by, const Player& about, RelationType type, RelationStatus status) {
    by.request(stRelationStatusCmd{.name = fixedText<32>(about.name()), .type = type, .status = status});
  };
  const auto areFriends = [&] {
    const bool one = events::hearsChat(*player, partner, ChatType::Friends);
    // Checks both directions, since a friendship that just one side still knows would be an error
    // in itself.
    EXPECT_EQ(one, events::hearsChat(partner, *player, ChatType::Friends));
    return one;
  };
  tell(*player, partner, RelationType::Friend, RelationStatus::Ask);
  tell(partner, *player, RelationType::Friend, RelationStatus::Ask);
  EXPECT_TRUE(areFriends()) << "both have asked";
  tell(*player, partner, RelationType::Blacklist, RelationStatus::Add);
  EXPECT_FALSE(areFriends());
  tell(partner, *player, RelationType::Friend, RelationStatus::Ask);
  // The partner's request was stopped by the block. An acceptance without an open request must not
  // create a friendship.
  tell(*player, partner, RelationType::Friend, RelationStatus::Accept);
  EXPECT_FALSE(areFriends()) << "that request never arrived";
}

TEST_F(RealmWorld, AKillerBecomesAnEnemy) {
  Player& killer = *world->findPlayer("HắcPhong");
  // The damage is exactly the life he has, so this blow kills him and names the killer.
  hurt(*player, killer, player->hp);
  world->runTimers();
  EXPECT_EQ(kLastRelation.of(*player).type, RelationType::Enemy);
  EXPECT_EQ(kLastRelation.of(*player).name.view(), killer.name());
}

TEST_F(RealmWorld, AMonsterKillsAndThePlayerReturnsToTown) {
  const Map& field = *findMap(*world, kEastField);
  teleport(*player, field, field.spot("start"));
  world->runTimers();
  // Frozen monsters wouldn't attack, and this test needs one that strikes by itself.
  world->isFrozen = false;
  for (int tries = 0; tries < 20 && player->isAlive(); ++tries) {  // the first blow may be dodged
    spawnNpc(*world, npc::BullKing, kEastField, neighbor(player->cell, 2));
    // Sight has to be renewed before the tick, as the new monster must know of the player to
    // attack him. Each try adds another monster, and 20 tries bound the loop.
    updateSight(*world);
    events::tick(*world);
  }
  ASSERT_TRUE(player->hasState(State::Dead));
  // A dead player must not move, so he still lies at the start when he chooses to return.
  walkTo(neighbor(player->cell, 4));
  EXPECT_EQ(player->cell, field.spot("start"));
  player->request(ReliveRequest{.option = ReliveOption::InTown});
  EXPECT_FALSE(player->hasState(State::Dead));
  EXPECT_EQ(player->map, kTown);
  EXPECT_EQ(player->hp, statsOf(*player).maxHp);
}

TEST_F(RealmWorld, EveryQuestCanBeDoneOnceAndPaysOnce) {
  Player& companion = *world->findPlayer("TiểuMai");
  player->request(TeamInvitation{.name = fixedText<32>(companion.name())});
  companion.request(TeamAnswer{.inviter = fixedText<32>(player->name()), .accept = 1});
  for (const Quest& quest : allQuests()) {
    SCOPED_TRACE(quest.name);
    const Objective& objective = quest.objective;
    // Things left from an earlier quest would fulfil this one at once, so they are removed first.
    takeItem(*player, objective.id, countItem(*player, objective.id));
    const auto accept = actionOf(quest.giver, quest.offer, "Nhận nhiệm vụ");
    ASSERT_TRUE(accept);
    player->request(*accept);
    for (uint32_t i = 0; objective.kind != Objective::Meet && i < objective.count; ++i) {
      // Before each step the reward must not be offered yet. This talk also moves the player to
      // the receiver, so the companion is brought to him below before each kill.
      EXPECT_FALSE(actionOf(quest.receiver, quest.thanks, "Nhận thưởng"));
      if (objective.kind == Objective::Kill) {
        teleport(companion, mapOf(*player), player->cell);
        // The kills alternate, the companion first, to show that a teammate's kill counts for the
        // quest.
        hurt(spawnNpc(*world, objective.id, player->map, player->cell), i % 2 ? *player : companion, 100000);
      } else {
        giveItem(*player, objective.id);
      }
    }
    const auto handIn = actionOf(quest.receiver, quest.thanks, "Nhận thưởng");
    ASSERT_TRUE(handIn);
    const uint32_t silver = countItem(*player, item::Silver);
    player->request(*handIn);
    // The same request again. The page was offered once, and a repeated press must not pay twice.
    player->request(*handIn);
    EXPECT_EQ(countItem(*player, item::Silver), silver + quest.reward.silver);
    // Things that just have to be owned stay with the player. For the other kinds none may be
    // left.
    EXPECT_EQ(countItem(*player, objective.id), objective.kind == Objective::Own ? objective.count : 0);
    EXPECT_FALSE(actionOf(quest.giver, quest.offer, "Nhận nhiệm vụ"));
  }
}

TEST_F(RealmWorld, ADeliveryMakesRoomForItsReward) {
  const Quest& quest = *findQuest(10001);
  const auto [npcId, goods, count] = std::tuple(quest.receiver, quest.objective.id, quest.objective.count);
  player->request(*actionOf(npcId, quest.offer, "Nhận nhiệm vụ"));
  // One more than needed, so a piece stays in its cell after the delivery. With the rest of the
  // bag full, the reward then has no place.
  giveItem(*player, goods, count + 1);
  while (giveItem(*player, item::SteelBlade)) continue;

  const Map& field = *findMap(*world, kEastField);
  teleport(*player, field, field.spot("start"));
  Facts facts;
  events::statingFacts(*player, facts);
  EXPECT_EQ(facts["quest 10001"], "ready") << "the player is told before he goes back";

  const auto handIn = actionOf(npcId, quest.thanks, "Nhận thưởng");
  const int updates = kQuestUpdates.of(*player);
  player->request(*handIn);
  world->runTimers();
  // The delivery is refused as a whole, so the goods he offered are still complete.
  EXPECT_EQ(countItem(*player, goods), count + 1) << "one is left in the cell, so the reward has no room";
  EXPECT_EQ(kQuestUpdates.of(*player), updates) << "nothing has changed";
  // Without the spare piece, the delivery empties the cell, and the reward can take exactly that
  // place.
  takeItem(*player, goods);
  player->request(*actionOf(npcId, quest.thanks, "Nhận thưởng"));
  EXPECT_EQ(countItem(*player, goods), 0u);
  EXPECT_EQ(countItem(*player, quest.reward.item), quest.reward.count);
}

// Otherwise the tracker's link would end in an error, or lead back to somebody far from the goal.
TEST_F(RealmWorld, SomebodyToTalkToStandsAtEveryQuestGoal) {
  constexpr uint32_t kTownsperson = 6;
  for (const Quest& quest : allQuests()) {
    // A source of 0 means that the goal has no place of its own, so there is nobody to look for.
    if (quest.objective.source == 0) continue;
    // A pair of map and cell. Somebody to talk to must stand on that map, at most 3 cells away.
    const auto goal = homeOf(*world, quest.objective.source);
    EXPECT_TRUE(std::ranges::any_of(npcsOf(*world), [&](const auto& entry) {
      const Npc& npc = entry.second;
      return npc.row.type == kTownsperson && npc.map == goal.first && distance(npc.cell, goal.second) <= 3;
    })) << quest.name;
  }
}

TEST_F(RealmWorld, ATextCannotBreakOutOfItsScript) {
  Dialog dialog(*player, npc::Elder);
  // The text tries to close the string and begin a call of its own. The quotes, the backslash and
  // the line break must each get a backslash before them, so that it all stays one string.
  dialog.say("a\") x(\"\\\n");
  EXPECT_NE(dialog.script().find("AddTalk(\"a\\\") x(\\\"\\\\\\\n\")"), std::string::npos) << dialog.script();
}

TEST_F(RealmWorld, EveryExitAndNpcCanBeReachedOnFoot) {
  for (const auto& [id, npc] : npcsOf(*world))
    EXPECT_FALSE(mapOf(npc).findPath(mapOf(npc).spot("start"), npc.cell).empty()) << npc.row.name.text();
  for (const auto& [name, map] : mapsOf(*world)) {
    for (const SampleMap::Exit& exit : map.exits) {
      // Each exit is tried from the start, because the walk to the one before has led to another
      // map.
      teleport(*player, map, map.spot("start"));
      world->runTimers();
      // The path is worked out once, before the first step, and ends at the walkable cell nearest
      // to the middle of the exit. Stepping into the exit's area must change the map.
      for (const Cell cell :
           map.findPath(player->cell, map.nearestWalkable({exit.area.center().x, exit.area.center().y})))
        walkTo(cell);
      EXPECT_EQ(player->map, exit.toMap) << name;
    }
  }
}

}  // namespace
}  // namespace realm
