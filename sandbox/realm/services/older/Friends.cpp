// Friends, enemies and blocked players of the older game.
#include "protocol/older/Friends.h"
#include "protocol/older/Login.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderFriends.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderText.h"

namespace realm {
namespace {

// Keeps three sets of names for each character (friends, enemies and blocked) and tells the
// clients when they change. Requests come in through take. A friendship needs both sides: the
// first request is remembered as a wish, and befriend writes both sets once the other one accepts
// or asks in turn. Enemies and blocks belong to one side only. Deaths, arrivals, departures and
// deleted characters change or announce the same sets, and sendChanged brings a client up to date
// after a name has moved or gone.
struct Relations {
  std::set<std::string> friends, enemies, blocked;
  auto fields() { return std::tie(friends, enemies, blocked); }
};
constexpr Saved<Relations> kRelations{"relations"};

bool canMeet(const OlderPlayer& player, const OlderPlayer* other) {
  // The test for null must come first, as hasBlocked takes references. A block by either side is
  // enough to keep them apart.
  return other && other != &player && !hasBlocked(*other, player) && !hasBlocked(player, *other);
}

// Each list begins with its name, and each of its people with a 2, whether he is there, and his name.
std::string listText(const OlderPlayer& player, const char* list, const std::set<std::string>& names) {
  // The zero is added as a char, since a zero within a literal would end the text there. A friend
  // Lan who is in the game becomes 2, 1, "Lan", 0.
  std::string text = std::string("\n") + list + '\0';
  for (const std::string& name : names) {
    const bool isHere = player.world.findPlayer(name) != nullptr;
    text += '\2';
    text += static_cast<char>(isHere);
    text += name + '\0';
  }
  return text;
}

// The player sees each name in one list only: a blocked friend comes back when he is unblocked.
std::set<std::string> shownFriends(const Relations& all) {
  std::set<std::string> friends;
  std::ranges::set_difference(all.friends, all.blocked, std::inserter(friends, friends.end()));
  return friends;
}

void sendList(OlderPlayer& player) {
  const Relations& all = kRelations.of(player);
  player.send(FriendMessage{.action = FriendAction::kList},
              std::string(1, '\0') + '\1' + listText(player, "friend", shownFriends(all)) + '\1' +
                  listText(player, "killer", all.enemies) + '\1' +
                  listText(player, "blacklist", all.blocked));
}

void sendNamed(OlderPlayer& to, uint8_t action, const std::string& name, const std::string& more = "") {
  FriendNamed named{.group = 255};
  named.name.set(name);
  to.send(FriendMessage{.action = action}, bytesOf(named) + more);
}

// The client only adds the names of a list, so it first takes this one out of all its lists.
void sendChanged(OlderPlayer& player, const std::string& name) {
  player.send(FriendMessage{.action = FriendAction::kErase}, name + '\0');
  sendList(player);
}

void befriend(OlderPlayer& asker, OlderPlayer& player) {
  // The zero after the name is a yes; a refusal in take sends 1 instead.
  sendNamed(asker, FriendAction::kAnswer, player.name, std::string(1, '\0'));
  tellOlder(player, asker.name + " đã thành hảo hữu.");
  for (const auto& [self, other] : {std::pair(&asker, &player), std::pair(&player, &asker)}) {
    Relations& all = kRelations.of(*self);
    all.friends.insert(other->name);
    // Blocks need no such removal: callers check canMeet first, so neither of the two has blocked
    // the other.
    all.enemies.erase(other->name);
    sendChanged(*self, other->name);
  }
}

// The request doesn't say from which list: a killer, then a blocked player, then a friend, who loses him too.
void endRelation(OlderPlayer& player, const std::string& name) {
  Relations& all = kRelations.of(player);
  // The chain stops at the first set that held the name. If he is both blocked and a friend, only
  // the block goes and the friendship stays. The body runs only when a friendship was ended.
  if (!all.enemies.erase(name) && !all.blocked.erase(name) && all.friends.erase(name)) {
    // The other one may be offline, so his set is reached through his character; only a player in
    // the game is also sent the change.
    if (Character* const other = player.world.accounts.findCharacter(name))
      kRelations.of(*other).friends.erase(player.name);
    if (OlderPlayer* const other = player.world.findPlayer(name)) sendChanged(*other, player.name);
  }
  // This is sent even if no set held the name, so the client's lists agree with these again.
  sendChanged(player, name);
}

void forgetDeleted(OlderWorld& world, const std::string& name) {
  for (Character* const character : world.accounts.characters()) {
    Relations& all = kRelations.of(*character);
    // The sum makes all three erasures run; with || the first success would skip the others.
    if (all.friends.erase(name) + all.enemies.erase(name) + all.blocked.erase(name) == 0) continue;
    if (OlderPlayer* const player = world.findPlayer(character->name)) sendChanged(*player, name);
  }
}

// The flag is a template argument so that the events for entering and leaving can each register
// this function with a fixed state. It becomes the first byte of the message, before the name.
template <char isHere>
void announcePresence(OlderPlayer& player) {
  for (OlderPlayer& other : player.world.players)
    if (const Relations& all = kRelations.of(other); all.friends.contains(player.name) ||
                                                     all.enemies.contains(player.name) ||
                                                     all.blocked.contains(player.name))
      other.send(FriendMessage{.action = FriendAction::kStates}, isHere + player.name + '\0');
}

void take(OlderPlayer& player, const FriendOrder& request, const Message& message) {
  constexpr size_t kAnswerAt = sizeof(FriendRequest);
  const auto named = readRecord<FriendRequest>(message);
  const std::string name = named ? player.world.accounts.nameMeantBy(toUtf8(named->name.text())) : "";
  OlderPlayer* const other = player.world.findPlayer(name);
  switch (request.action) {
    case FriendOrder::kAskList: return sendList(player);
    case FriendAction::kApply:
      // His own block is named, with the way to lift it. A block by the other one ends in the
      // general refusal below, as does asking himself.
      if (other && hasBlocked(player, *other))
        return tellOlder(player, "Hãy xóa " + name + " khỏi sổ đen trước.");
      if (!other) return tellOlder(player, name + " không có trong trò chơi.");
      if (!canMeet(player, other)) return tellOlder(player, "Không mời được " + name + " kết hảo hữu.");
      if (kRelations.of(player).friends.contains(name))
        return tellOlder(player, name + " đã là hảo hữu của bạn.");
      // If the other one has asked before, this request counts as the yes. The check must come
      // before rememberWish, or two people who ask each other would both go on waiting.
      if (takeWish(Wish::Friend, *other, player)) return befriend(*other, player);
      rememberWish(Wish::Friend, player, *other);
      sendNamed(*other, FriendAction::kApply, player.name);
      return tellOlder(player, "Đã mời " + name + " kết hảo hữu.");
    case FriendAction::kAnswer: {
      const auto answer = message.list<std::array<uint8_t, 1>>(kAnswerAt, 1);
      // The answer is one byte behind the request: 0 accepts, and another value or no byte at all
      // refuses.
      const bool accepts = !answer.empty() && answer[0][0] == 0;
      if (!canMeet(player, other) || !takeWish(Wish::Friend, *other, player)) {
        // A yes without a matching request is told that it came too late, unless they are friends
        // already, as when both had asked.
        if (accepts && !kRelations.of(player).friends.contains(name))
          tellOlder(player, "Lời mời kết hảo hữu đã hết hạn.");
        return;
      }
      if (accepts) return befriend(*other, player);
      return sendNamed(*other, FriendAction::kAnswer, player.name, "\1");
    }
    case FriendAction::kErase: {
      const auto wish = readRecord<EraseFriendRequest>(message);
      if (!wish) return;
      // The name is used as it was sent, without nameMeantBy, and he needn't be in the game.
      return endRelation(player, toUtf8(std::string(rawText(wish->name.bytes))));
    }
    case FriendAction::kBlock:
      if (name.empty() || name == player.name) return;
      // If he stayed an enemy too, endRelation would take that entry first, and it would need a
      // second request to lift the block.
      kRelations.of(player).enemies.erase(name);
      kRelations.of(player).blocked.insert(name);
      tellOlder(player, "Đã cho " + name + " vào sổ đen.");
      return sendChanged(player, name);
    default: return;
  }
}

void rememberKiller(OlderPlayer& player, OlderFigure* by) {
  // The cast gives null both for an npc and for a death without a killer.
  const auto* const killer = dynamic_cast<OlderPlayer*>(by);
  if (!killer) return;
  Relations& all = kRelations.of(player);
  // Friends and blocked players don't become enemies. The insertion is tested last and fails for a
  // known enemy, so a second death by him sends nothing.
  if (all.friends.contains(killer->name) || all.blocked.contains(killer->name) ||
      !all.enemies.insert(killer->name).second)
    return;
  tellOlder(player, killer->name + " đã vào danh sách cừu nhân.");
  sendList(player);
}

void stateRelations(OlderPlayer& player, Facts& facts) {
  const Relations& all = kRelations.of(player);
  for (const std::string& name : shownFriends(all)) facts["friend " + name] = "is one";
  for (const std::string& name : all.enemies) facts["killer " + name] = "is one";
  for (const std::string& name : all.blocked) facts["blocked " + name] = "is one";
}

// A bot becomes the friend of whoever asks.
void agree(OlderPlayer& bot, const FriendMessage& asked, const Message& message) {
  if (asked.action != FriendAction::kApply) return;
  const auto* const named = message.at<FriendNamed>(sizeof asked);
  if (!named) return;
  FriendRequest answer{.action = FriendAction::kAnswer, .group = 255, .name = named->name};
  // The zero byte is the yes that take looks for behind the request.
  bot.request(answer, std::string(1, '\0'));
}

const Service kFriends{
    on<FriendOrder>(Stage::OlderPlaying, "older-friends", take),
    when(events::older::died, rememberKiller),
    when(events::older::entered, announcePresence<1>),
    when(events::older::leaving, announcePresence<0>),
    when(events::older::deleted, forgetDeleted),
    when(events::older::statingFacts, stateRelations),
    observe<FriendMessage>(agree),
};

}  // namespace

// This asks in one direction only: whether player has blocked other. canMeet calls it both ways.
bool hasBlocked(const OlderPlayer& player, const OlderPlayer& other) {
  return kRelations.of(player).blocked.contains(other.name);
}
}  // namespace realm
