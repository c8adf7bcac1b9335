// Chat on all channels, emotions, the detail of linked items, and what the bots say.
#include "sandbox/realm/world/Chat.h"

#include "protocol/Chat.h"
#include "protocol/ChatReplies.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"

namespace realm {
namespace {

// The eleven codes run from 36 to 46, with the king's among them. A bot with id 25 gets 36 + 25 %
// 11 = 39.
constexpr uint32_t kFirstOfficeCode = 36, kKingCode = 43, kOfficeCodes = 11;
constexpr uint32_t kPublicChannels[] = {
    ChatType::Nearby, ChatType::Emotion, ChatType::Area,   ChatType::Country, ChatType::World,
    ChatType::Team,   ChatType::Guild,   ChatType::Family, ChatType::Friends, ChatType::StallAdvert};

struct Remark {
  uint32_t channel;
  const char* text;
};
constexpr Remark kSmallTalk[] = {
    {ChatType::World, "Trời hôm nay đẹp quá #01"},       {ChatType::World, "Lợn rừng dạo này dữ ghê #15"},
    {ChatType::World, "Ai rảnh ghé quán trà nhé!"},      {ChatType::Area, "Phố xá vui thật đấy #02"},
    {ChatType::Area, "Đi bộ cả ngày, mỏi chân rồi #12"},
};
constexpr Remark kOutsiderRefusals[] = {{ChatType::Team, "Bạn chưa có tổ đội."},
                                        {ChatType::Guild, "Bạn chưa có bang hội."},
                                        {ChatType::Family, "Bạn chưa có gia tộc."}};
constexpr const char* kAnswers[] = {"Chào bạn, mình nghe đây #01", "Hay quá, kể tiếp đi!",
                                    "Hẹn gặp ở quảng trường nhé #08"};
// Counted for each bot separately, so each goes through the answers in order from the first.
constexpr Unsaved<size_t> kAnswersGiven;

// What stands before the speaker's name.
uint32_t codeOf(const Player& speaker) {
  if (speaker.character.title.ends_with("Quốc vương")) return kKingCode;
  return speaker.isBot && speaker.world.habits.fullPeople ? kFirstOfficeCode + speaker.id % kOfficeCodes : 0;
}

// The order matters: speakers hear themselves even where the rules below would say no, and a block
// silences every channel but the team's. Sight is taken from the listener's side. Channels not
// named here are left to the event.
bool hears(Player& listener, Player& speaker, uint32_t channel) {
  if (&listener == &speaker) return true;
  if (channel != ChatType::Team && hasBlocked(listener, speaker)) return false;
  if (channel == ChatType::World) return true;
  if (channel == ChatType::Country) return listener.character.country == speaker.character.country;
  if (channel == ChatType::Area) return listener.map == speaker.map;
  if (channel == ChatType::Nearby || channel == ChatType::Emotion || channel == ChatType::StallAdvert)
    return listener.inSight.contains(speaker.id);
  return events::hearsChat(speaker, listener, channel);
}

// Null unless the channel belongs to a team, guild or family and the speaker has none.
const char* refusalOfOutsider(Player& speaker, uint32_t channel) {
  // Asks whether the speaker would hear himself on the channel, which holds only for a member.
  // hears() can't serve for this, as it answers yes to every speaker about himself.
  for (const Remark& refusal : kOutsiderRefusals)
    if (refusal.channel == channel && !events::hearsChat(speaker, speaker, channel)) return refusal.text;
  return nullptr;
}

// The links as the realm knows the items, so that nobody shows off what they don't own.
std::vector<ChatLinkRecord> checkedLinks(const Player& owner, std::span<const ChatLinkRecord> claimed) {
  // An item he doesn't have becomes an empty record instead of being left out, so number and order
  // stay those of the claimed links.
  std::vector<ChatLinkRecord> links;
  for (const ChatLinkRecord& link : claimed) {
    const _Object* const item = findItem(owner, link.objectId);
    links.push_back(
        item ? ChatLinkRecord{item->baseId, item->thisId, item->name, item->upgradeLevel, item->kindFlags}
             : ChatLinkRecord{});
  }
  return links;
}

void chat(Player& speaker, const ChatRequest& request, const Message& message) {
  const uint32_t channel = request.type;
  ChatLine head{.type = channel,
                .code = codeOf(speaker),
                .titleForm = speaker.character.isMale() ? 1u : 2u,
                .senderId = speaker.id};
  std::string text = request.text.text();
  // For an emotion the text holds the name of its target, and the speaker's own name means that
  // there is none. The code sent by the client replaces the office code here.
  if (channel == ChatType::Emotion) {
    head.code = request.code;
    text = text == speaker.name() ? "*bày tỏ cảm xúc*" : "*bày tỏ cảm xúc với " + text + "*";
  }
  // The links follow the fixed part of the message. Their count comes from the client, so it is
  // capped before anything is read.
  const auto claimed =
      message.list<ChatLinkRecord>(sizeof request, std::min<size_t>(request.linkCount, kMaxChatLinks));
  // Built once and sent unchanged to everyone who hears it, including the recipient of a private
  // line.
  const MessageBuilder line = buildChatLine(head, speaker.name(), text, checkedLinks(speaker, claimed));

  if (channel == ChatType::Private) {
    Player* const recipient =
        speaker.world.findPlayer(speaker.world.accounts.nameMeantBy(request.name.text()));
    // Nothing is sent back to the speaker when a private line is delivered; he hears from the
    // realm only if it fails.
    if (!recipient) return void(refuse(speaker, request.name.text() + " không trực tuyến."));
    if (hasBlocked(*recipient, speaker)) return void(refuse(speaker, refusalOfBlocked(recipient->name())));
    recipient->send(line);
  } else if (const char* const refusal = refusalOfOutsider(speaker, channel)) {
    refuse(speaker, refusal);
  } else if (std::ranges::count(kPublicChannels, channel) > 0) {
    // Goes through everyone online, and hears() picks the listeners. Membership was settled above,
    // so a speaker without a team gets a refusal and doesn't talk to himself.
    for (Player& listener : speaker.world.players)
      if (hears(listener, speaker, channel)) listener.send(line);
  } else {
    refuse(speaker, "Không thể nói trên kênh này.");
  }
}

void sendLinkedItem(Player& player, const ChatItemDetailRequest& request) {
  // The item is looked up at the moment of the click. If the owner has left or parted with it
  // since, the answer is the notice below.
  const Player* const owner = player.world.findPlayer(request.owner.view());
  if (const _Object* item = owner ? findItem(*owner, request.objectId) : nullptr)
    return player.send(ChatItemDetail{.owner = request.owner, .item = *item});
  refuse(player, "Vật phẩm này không còn nữa.");
}

// The realm holds no events; their invitations come only by the command `notice`.
constexpr auto refuseEvent = [](Player& player, const auto&) { refuse(player, "Hoạt động đã kết thúc."); };

// ---- Bots

void say(Player& speaker, uint32_t channel, std::string_view text, std::string_view recipient = "") {
  // Bots and commands speak through the same request as a client, so blocks, memberships and
  // unknown channels are handled by chat() alone.
  speaker.request(
      ChatRequest{.type = channel, .name = fixedText<32>(recipient), .text = fixedText<256>(text)});
}

void answerPrivateLine(Player& bot, const ChatLine& line) {
  const Player* const sender = bot.world.findPlayer(line.senderId);
  // Lines from other bots are left unanswered, or two bots would go on replying to each other
  // without end.
  if (line.type != ChatType::Private || !sender || sender->isBot) return;
  // The name is copied, because the sender may be gone when the second is over. If so, chat()
  // finds no recipient and refuses.
  bot.after(1s, [name = sender->name()](Player& self) {
    say(self, ChatType::Private, kAnswers[kAnswersGiven.of(self)++ % std::size(kAnswers)], name);
  });
}

void makeSmallTalk(World& world) {
  std::vector<Player*> bots;
  for (Player& player : world.players)
    if (player.isBot) bots.push_back(&player);
  // The last index is the size less 1, so the list must not be empty. That is why the bots are
  // counted before one is picked.
  const auto pick = [&world](const auto& all) {
    return all[world.random(0, static_cast<int>(std::size(all)) - 1)];
  };
  const Remark remark = pick(kSmallTalk);
  if (!bots.empty()) say(*pick(bots), remark.channel, remark.text);
}

// Each call plans one remark, 50 to 80 seconds ahead, and then the next call. A frozen world skips
// the remark but keeps the chain going, so the talk resumes after a thaw.
void scheduleSmallTalk(World& world) {
  world.after(std::chrono::seconds(world.random(50, 80)), [&world] {
    if (!world.isFrozen) makeSmallTalk(world);
    scheduleSmallTalk(world);
  });
}

// say NAME CHANNEL TEXT
void sayByCommand(Arguments& words) {
  Player& speaker = words.player();
  const int channel = words.number();
  say(speaker, channel, words.rest());
}

// whisper NAME OTHER TEXT
void whisperByCommand(Arguments& words) {
  // Speaker and recipient are read in separate statements, since each call takes the next word and
  // the order of evaluation among arguments isn't fixed.
  Player& speaker = words.player();
  const std::string recipient = words.player().name();
  say(speaker, ChatType::Private, words.rest(), recipient);
}

const Service kChat{
    on<ChatRequest>("chat", chat),
    on<ChatItemDetailRequest>("linked-item", sendLinkedItem),
    on<JoinImperialCityEvent>("join-city-event", refuseEvent),
    on<JoinTreasurePalaceEvent>("join-palace-event", refuseEvent),
    on<JoinBikeRaceEvent>("join-race-event", refuseEvent),
    observe<ChatLine>(answerPrivateLine),
    when(events::started, scheduleSmallTalk),
    command("say", sayByCommand),
    command("whisper", whisperByCommand),
    command("small-talk", [](Arguments& words) { makeSmallTalk(words.world); }),
};

}  // namespace
}  // namespace realm
