// Friends, enemies and blocked players, and the pets that wait for adoption.
#include "protocol/Relations.h"

#include "protocol/Adoption.h"
#include "protocol/Chat.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Chat.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/Groups.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"

namespace realm {
namespace {

// Keeps a saved list of other characters, by name, for each character and tells the clients when
// an entry or somebody's presence changes. Requests enter through changeRelation, which settles
// the name and passes on to the code for asking, answering, blocking or removing; addRelation and
// removeRelation then change one side's list and send the result. A friendship agreed on is
// written to both lists, while enemies and blocked players stand on one side alone. Killers,
// deletions, arrivals and departures come in as events. The adoption part is separate: a fixed
// table of pets, and for each character the ids he has adopted.
struct Relation {
  RelationType type;
  uint16_t intimacy = 0;
};
constexpr Saved<std::map<std::string, Relation>> kRelations{"relations"};  // by the other's name

RelationType relationTo(Character& character, const std::string& name) {
  const auto known = kRelations.of(character).find(name);
  return known == kRelations.of(character).end() ? RelationType::None : known->second.type;
}

// Fills the fields that both messages share; the caller adds `online` or `status`. A name may have
// no character, as giveRelations lists some of that kind: it gets a score of 0 and country 3. A
// character of level 64 gets 64 * 40 = 2560.
template <class Record>
Record describe(World& world, const std::string& name, Relation relation) {
  constexpr uint32_t kScorePerLevel = 40;
  const Character* const other = world.accounts.findCharacter(name);
  Record record{};
  record.name.set(name);
  record.type = relation.type;
  record.intimacy = relation.intimacy;
  record.knightScore = other ? other->level * kScorePerLevel : 0;
  record.countryId = other ? other->country : 3;
  record.unionName.set(guildNameOf(world, name));
  return record;
}

// Takes the relation by value, so that removeRelation can still describe an entry it has just
// erased.
void sendStatus(Player& player, const std::string& name, Relation relation, RelationStatus status) {
  auto record = describe<stRelationStatusCmd>(player.world, name, relation);
  record.status = status;
  player.send(record);
}

// Searches the lists of those online for this player, not his own list. Whoever has him as an
// enemy or has blocked him is told too, with the type from that list.
void announcePresence(Player& player, RelationStatus status) {
  for (Player& other : player.world.players)
    if (const auto known = kRelations.of(other).find(player.name()); known != kRelations.of(other).end())
      sendStatus(other, player.name(), known->second, status);
}

void sendRelations(Player& player) {
  const auto& relations = kRelations.of(player);
  MessageBuilder list(stSendRelationListCmd{.count = static_cast<uint16_t>(relations.size())});
  for (const auto& [name, relation] : relations) {
    auto record = describe<stRelation>(player.world, name, relation);
    record.online = player.world.findPlayer(name) != nullptr;
    list.add(record);
  }
  player.send(list);
  announcePresence(player, RelationStatus::Online);
}

void addRelation(Player& player, const std::string& name, RelationType type, RelationStatus status) {
  // Overwrites whatever stood under this name: an enemy of before becomes a friend, and intimacy
  // starts again at 0.
  const Relation relation = kRelations.of(player)[name] = {type};
  sendStatus(player, name, relation, status);
  if (player.world.findPlayer(name)) sendStatus(player, name, relation, RelationStatus::Online);
}

bool removeRelation(Player& player, const std::string& name, RelationType type) {
  auto& relations = kRelations.of(player);
  const auto known = relations.find(name);
  // An entry of another type stays, and nothing is sent; endTie relies on this for the other side.
  if (known == relations.end() || known->second.type != type) return false;
  relations.erase(known);
  sendStatus(player, name, {type}, RelationStatus::Remove);
  return true;
}

// A friendship or marriage, on both sides.
void endTie(Player& player, const std::string& name, RelationType type) {
  if (!removeRelation(player, name, type)) return;
  if (Player* const online = player.world.findPlayer(name)) {
    removeRelation(*online, player.name(), type);
  } else if (Character* const other = player.world.accounts.findCharacter(name)) {
    // The other is offline, so his saved list is changed without a message. The type must match
    // here too: if he has blocked the player, the end of a friendship must not unblock him.
    auto& relations = kRelations.of(*other);
    const auto known = relations.find(player.name());
    if (known != relations.end() && known->second.type == type) relations.erase(known);
  }
}

void becomeFriends(Player& asker, Player& player) {
  addRelation(player, asker.name(), RelationType::Friend, RelationStatus::Accept);
  addRelation(asker, player.name(), RelationType::Friend, RelationStatus::Accept);
  for (const auto& [self, other] : {std::pair(&player, &asker.name()), std::pair(&asker, &player.name())})
    notice(*self, *other + " đã trở thành hảo hữu của bạn.");
}

void askToBeFriends(Player& player, const std::string& name) {
  Player* const other = player.world.findPlayer(name);
  if (other == &player) return void(refuse(player, "Không thể kết bạn với chính mình."));
  if (!other) return void(refuse(player, "Người này không trực tuyến."));
  const auto known = kRelations.of(player).find(name);
  // An enemy may still be asked; a friend, a spouse or a blocked player may not.
  if (known != kRelations.of(player).end() && known->second.type != RelationType::Enemy)
    return void(refuse(player, "Người này đã có trong danh sách của bạn."));
  if (hasBlocked(*other, player)) return void(refuse(player, refusalOfBlocked(name)));
  // If the other has asked first, this question counts as the answer and no new one is sent.
  // takeWish and rememberWish both get the one who asked before the one who was asked, hence
  // *other comes first here.
  if (takeWish(Wish::Friend, *other, player)) return becomeFriends(*other, player);
  rememberWish(Wish::Friend, player, *other);
  sendStatus(*other, player.name(), {RelationType::Friend}, RelationStatus::Ask);
}

void answerInvitation(Player& player, const std::string& name, RelationStatus answer) {
  Player* const asker = player.world.findPlayer(name);
  // An answer counts only for a question that was put, by an asker who is still online and hasn't
  // blocked the player since. A late refusal is passed over in silence; a late acceptance is
  // refused, unless the two are friends by now.
  if (!asker || !takeWish(Wish::Friend, *asker, player) || hasBlocked(*asker, player)) {
    // After a question of his own, they are friends already.
    if (answer == RelationStatus::Accept && relationTo(player.character, name) != RelationType::Friend)
      refuse(player, "Lời mời kết bạn đã hết hạn.");
    return;
  }
  if (answer == RelationStatus::Refuse)
    return sendStatus(*asker, player.name(), {RelationType::Friend}, answer);
  becomeFriends(*asker, player);
}

void changeRelation(Player& player, const stRelationStatusCmd& request) {
  const std::string name = player.world.accounts.nameMeantBy(request.name.text());
  Character* const other = player.world.accounts.findCharacter(name);
  switch (request.status) {
    case RelationStatus::Ask: return askToBeFriends(player, name);
    case RelationStatus::Accept:
    case RelationStatus::Refuse: return answerInvitation(player, name, request.status);
    case RelationStatus::Add:
      if (!other || other == &player.character) return void(refuse(player, "Không tìm thấy nhân vật này."));
      // addRelation would overwrite the marriage on this side and leave it standing on the other.
      if (relationTo(player.character, name) == RelationType::Spouse)
        return void(refuse(player, "Hãy xóa phu thê trước."));
      // Must come before addRelation. Once the entry says Blacklist, endTie would find no Friend
      // here and the other would keep the player in his list.
      endTie(player, name, RelationType::Friend);
      return addRelation(player, name, RelationType::Blacklist, RelationStatus::Add);
    case RelationStatus::Remove:
      // The friends' list also shows the spouse, but the button below it only removes friends.
      if (request.type == RelationType::Friend && relationTo(player.character, name) == RelationType::Spouse)
        return void(refuse(player, "Muốn xóa phu thê, hãy bấm vào tên trong danh sách rồi chọn \"Xóa\"."));
      // The request must name the type that is stored, so a stale window can't remove an entry
      // that has since become something else.
      if (const auto known = kRelations.of(player).find(name);
          known == kRelations.of(player).end() || known->second.type != request.type)
        return void(refuse(player, "Người này không có trong danh sách."));
      if (request.type == RelationType::Friend || request.type == RelationType::Spouse)
        return endTie(player, name, request.type);
      removeRelation(player, name, request.type);
      return;
    default: return;
  }
}

// Bots accept the invitations of their own country.
void answerAsBot(Player& bot, stRelationStatusCmd question) {
  if (question.status != RelationStatus::Ask) return;
  // The question already names the asker and holds his country, so a new status alone turns it
  // into the answer to him.
  question.status =
      question.countryId == bot.character.country ? RelationStatus::Accept : RelationStatus::Refuse;
  // Goes in as the bot's own request, through changeRelation and answerInvitation like a player's.
  // The lambda keeps its own copy for the delay.
  bot.after(500ms, [question](Player& self) { self.request(question); });
}

// The speaker's list decides, not the listener's, and a spouse hears him as a friend does.
bool hearsAsFriend(Player& speaker, Player& listener, uint32_t channel) {
  const RelationType relation = relationTo(speaker.character, listener.name());
  return channel == ChatType::Friends &&
         (relation == RelationType::Friend || relation == RelationType::Spouse);
}

void rememberKiller(Player& player, Player& killer) {
  // An entry of any type is kept, so a friend who defeats him stays a friend.
  if (kRelations.of(player).contains(killer.name())) return;
  addRelation(player, killer.name(), RelationType::Enemy, RelationStatus::Add);
  systemLine(player, killer.name() + " đã vào danh sách cừu nhân.");
}

void forgetDeleted(World& world, const std::string& name) {
  // Players online come first, since removeRelation tells their clients. The loop below erases in
  // silence and also reaches those offline; run first, it would leave removeRelation nothing to
  // find.
  for (Player& player : world.players)
    if (const auto known = kRelations.of(player).find(name); known != kRelations.of(player).end())
      removeRelation(player, name, known->second.type);
  for (Character* const character : world.accounts.characters()) kRelations.of(*character).erase(name);
}

void giveRelations(Player& player, Preset preset) {
  if (!isExperienced(preset)) return;
  kRelations.of(player) = {{"NguyệtNga", {RelationType::Spouse, 1620}},
                           {kPartnerName, {RelationType::Friend, 200}},
                           {"ThạchSanh", {RelationType::Friend, 3400}},
                           {"HắcPhong", {RelationType::Enemy}},
                           {"LýThông", {RelationType::Blacklist}}};
}

// Some of those above are no characters.
bool isKnownToSomebody(World& world, const std::string& name) {
  return std::ranges::any_of(world.accounts.characters(),
                             [&](Character* character) { return kRelations.of(*character).contains(name); });
}

// Also that there is none, since the client may know of one.
void stateRelations(Player& player, Facts& facts) {
  const auto& relations = kRelations.of(player);
  const auto state = [&](const std::string& name, RelationType type) {
    facts["relation to " + name] = std::to_string(static_cast<int>(type));
  };
  // None is written for each character first, then the real entries go over it under the same
  // keys. The other way round, None would wipe them out.
  for (const Character* other : player.world.accounts.characters()) state(other->name, RelationType::None);
  for (const auto& [name, relation] : relations) state(name, relation.type);
}

// ---- Adoption

struct WaitingPet {
  uint32_t id, npcId;
  const char* owner;
  // Sent as it stands here, not counted down; 3725 is 1 hour, 2 minutes and 5 seconds.
  uint32_t termSeconds;
};
constexpr WaitingPet kWaitingPets[] = {{9001, npc::CartoonTiger, "ThạchSanh", 3725},
                                       {9002, npc::CartoonDog, "NguyệtNga", 28800},
                                       {9003, npc::CartoonDog, "BạchLiên", 86400}};
constexpr Saved<std::set<uint32_t>> kAdopted{"adopted-pets"};

void sendPet(Player& player, const WaitingPet& pet) {
  const bool adopted = kAdopted.of(player).contains(pet.id);
  player.send(stAddWaitingCartoonCmd{.id = pet.id,
                                     .npcId = pet.npcId,
                                     .owner = fixedText<32>(pet.owner),
                                     .state = adopted ? stAddWaitingCartoonCmd::kAdopted : uint8_t{0},
                                     .termSeconds = pet.termSeconds});
}

void sendPets(Player& player, const WaitingCartoonsRequest&) {
  for (const WaitingPet& pet : kWaitingPets) sendPet(player, pet);
}

void adopt(Player& player, const AdoptCartoonRequest& request) {
  const auto pet = std::ranges::find(kWaitingPets, +request.value, &WaitingPet::id);
  if (pet == std::end(kWaitingPets)) return;
  // insert tells whether the id was new, so testing and saving are one step.
  if (!kAdopted.of(player).insert(pet->id).second)
    return void(refuse(player, "Bạn đã nhận nuôi Bảo bối này."));
  sendPet(player, *pet);
}

void giveBack(Player& player, const ReturnCartoonRequest& request) {
  // erase returns how many ids it took out, so 0 means the pet wasn't adopted. The table keeps the
  // pet, and sendPets will send it with state 0 again.
  if (!kAdopted.of(player).erase(+request.value))
    return void(refuse(player, "Bạn chưa nhận nuôi Bảo bối này."));
  player.send(stRemoveWaitingCartoonCmd{.id = request.value});
}

// befriend NAME OTHER
void commandBefriend(Arguments& words) {
  Player& player = words.player();
  askToBeFriends(player, words.word());
}

const Service kRelationService{
    on<stRelationStatusCmd>("relation", changeRelation),
    observe<stRelationStatusCmd>(answerAsBot),
    when(events::created, giveRelations),
    when(events::entered, sendRelations),
    when(events::leaving, [](Player& player) { announcePresence(player, RelationStatus::Offline); }),
    when(events::hearsChat, hearsAsFriend),
    when(events::defeated, rememberKiller),
    when(events::deleted, forgetDeleted),
    when(events::listsName, isKnownToSomebody),
    when(events::statingFacts, stateRelations),
    command("befriend", commandBefriend),

    on<WaitingCartoonsRequest>("waiting-pets", sendPets),
    on<AdoptCartoonRequest>("adopt-pet", adopt),
    on<ReturnCartoonRequest>("return-pet", giveBack),
};

}  // namespace

// Sends a record built afresh by describe, so a new level, country or guild name reaches whoever
// lists the player.
void updateInRelations(Player& player) { announcePresence(player, RelationStatus::Update); }

// The direction matters: it tells whether `character` has blocked `other`, not the reverse.
bool hasBlocked(Character& character, const Player& other) {
  return relationTo(character, other.name()) == RelationType::Blacklist;
}

}  // namespace realm
