// Mailboxes. Mail doesn't expire here; the days that are shown as left stay the same.
#include "protocol/Mail.h"

#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Ledger.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Also decides the kind of a letter: sendList marks mail as system mail when its sender equals
// this name, since the letter stores no kind of its own.
constexpr char kSystemName[] = "Hệ thống";
constexpr uint32_t kSecondsPerDay = 86400;

// The order of the members matters: returnLetter, sendLetter and mailByCommand fill them by
// position, and the designated initializers in addLetters must follow it too. A new member has to
// be added to fields() to be part of that tuple.
struct Letter {
  std::string sender, text;
  uint32_t silver = 0, gold = 0;
  _Object item{};
  uint32_t days = 7;
  bool isRead = false;

  auto fields() { return std::tie(sender, text, silver, gold, item, days, isRead); }
  // An item without a baseId counts as no item, so an empty _Object means that nothing is
  // attached.
  bool hasGoods() const { return silver || gold || item.baseId; }
};

// By mail id. The map is ordered, so the list goes out with the lowest id first.
constexpr Saved<std::map<uint32_t, Letter>> kMailbox{"mailbox"};
// One counter for the whole world, so ids don't repeat from one mailbox to the next.
constexpr Saved<uint32_t> kLastMailId{"last-mail-id"};

// Stores a copy under a new id and tells the recipient if he is online. It takes nothing from
// anyone: the caller must already have removed the goods from wherever they were, or they exist
// twice.
void deliver(World& world, Character& recipient, const Letter& letter) {
  kMailbox.of(recipient)[++kLastMailId.of(world)] = letter;
  if (Player* const online = world.findPlayer(recipient.name)) online->send(NewMailNotice{});
}

// The pointer leads into the mailbox itself, so changes through it are kept. Adding or erasing
// other letters leaves it valid; erasing this one doesn't.
Letter* findLetter(const Player& player, uint32_t id) {
  auto& letters = kMailbox.of(player);
  const auto found = letters.find(id);
  return found == letters.end() ? nullptr : &found->second;
}

void removeLetter(Player& player, uint32_t id) {
  kMailbox.of(player).erase(id);
  player.send(MailRemoved{.value = id});
}

// Sends one message for each letter, and none for an empty mailbox. 7 days are sent as 604800
// seconds.
void sendList(Player& player, const MailListRequest&) {
  for (const auto& [id, letter] : kMailbox.of(player))
    player.send(stAddListMail{.mailId = id,
                              .state = letter.isRead ? kMailRead : uint8_t{1},
                              .sender = fixedText<32>(letter.sender),
                              .hasAttachment = letter.hasGoods(),
                              .remainingSeconds = letter.days * kSecondsPerDay,
                              .kind = letter.sender == kSystemName ? kSystemMail : uint8_t{2}});
}

void openLetter(Player& player, const OpenMailRequest& request) {
  Letter* const letter = findLetter(player, request.value);
  if (!letter) return;
  letter->isRead = true;
  player.send(stContentMail{.mailId = request.value,
                            .hasGoods = letter->hasGoods(),
                            .text = fixedText<256>(letter->text),
                            .silver = letter->silver,
                            .gold = letter->gold,
                            .item = letter->item});
}

// Each part is cleared only once the player has received it, so a repeated request can't give it
// twice. If the silver fits but the item doesn't, the silver becomes 0, the item stays, and the
// letter is shown again with the item alone. The emptied letter remains until it is deleted.
void takeGoods(Player& player, const TakeMailGoodsRequest& request) {
  Letter* const letter = findLetter(player, request.value);
  if (!letter) return;
  if (letter->silver && giveItem(player, item::Silver, letter->silver)) letter->silver = 0;
  if (letter->gold && giveItem(player, item::Gold, letter->gold)) letter->gold = 0;
  if (letter->item.baseId && giveItem(player, letter->item)) letter->item = {};
  if (letter->hasGoods()) return openLetter(player, {.value = request.value});  // shows what is left in it
  player.send(MailGoodsTaken{.value = request.value});
}

// Ignores a letter that still holds goods, because they would vanish with it.
void deleteLetter(Player& player, const DeleteMailRequest& request) {
  if (const Letter* letter = findLetter(player, request.value); letter && !letter->hasGoods())
    removeLetter(player, request.value);
}

void returnLetter(Player& player, const ReturnMailRequest& request) {
  const Letter* const letter = findLetter(player, request.value);
  if (!letter) return;
  Character* const sender = player.world.accounts.findCharacter(letter->sender);
  if (!sender) {
    refuse(player, "Không thể trả lại thư này.");
    return;
  }
  // The player becomes the sender, and the letter starts afresh as unread with 7 days. It is
  // delivered before the old one is removed, because letter points to the old one.
  deliver(player.world, *sender, {player.name(), letter->text, letter->silver, letter->gold, letter->item});
  removeLetter(player, request.value);
}

// Every refusal about the recipient or the item comes before the first payment, so a refused
// letter costs nothing.
bool sendLetter(Player& player, const SendMailRequest& request) {
  Accounts& accounts = player.world.accounts;
  Character* const recipient = accounts.findCharacter(accounts.nameMeantBy(request.recipient.text()));
  if (!recipient) return refuse(player, "Không có nhân vật này.");
  if (hasBlocked(*recipient, player)) return refuse(player, refusalOfBlocked(recipient->name));
  _Object* item = findItem(player, request.itemId);
  uint32_t silver = request.silver, gold = 0;
  if (item && item->baseId == item::Silver) {  // sent as an item
    // Coins are charged through pay and not removed as an item, hence the cleared pointer. The
    // larger amount counts, not the sum: a request for 300 silver with a stack of 500 sends 500.
    silver = std::max<uint32_t>(silver, item->count);
    item = nullptr;
  } else if (item && item->baseId == item::Gold) {
    gold = item->count;
    item = nullptr;
  } else if (request.itemId &&
             (!item || !item->location.isInBag() || item->locked || isMoney(item->baseId))) {
    // Reached when an id was given but names no item, or one that is worn, locked or some other
    // kind of money. An id of 0 passes, as a letter needs no attachment.
    return refuse(player, "Không thể gửi vật phẩm này.");
  }
  // Paid before the letter exists. If this fails, nothing is delivered and the item is still with
  // the player.
  if (silver && !pay(player, silver)) return false;
  if (gold && !pay(player, gold, item::Gold)) return false;
  deliver(player.world, *recipient,
          {player.name(), request.text.text(), silver, gold, item ? removeItem(player, *item) : _Object{}});
  return true;
}

// Gives an experienced character one letter that is read and without goods, one with an item, and
// one from the system with money and an item. What an entry doesn't name keeps its default, so the
// last has 7 days.
void addLetters(Player& player, Preset preset) {
  if (!isExperienced(preset)) return;
  const Letter letters[] = {
      {.sender = "LãngTử", .text = "Tối nay ra Nam Giao săn hổ không?", .days = 2, .isRead = true},
      {.sender = kPartnerName,
       .text = "Muội hái được ít nhân sâm, gửi huynh dùng lúc đi xa.",
       .item = makeItem(player.world, item::Ginseng, 5),
       .days = 5},
      {.sender = kSystemName,
       .text = "Chào mừng đại hiệp trở lại giang hồ. Xin nhận chút lộ phí.",
       .silver = 12'500,
       .gold = 20,
       .item = makeItem(player.world, item::TownScroll, 3)},
  };
  for (const Letter& letter : letters) deliver(player.world, player.character, letter);
}

void countGoods(World& world, Goods& goods) {
  // Goes through all characters of the accounts, not just the players online, since goods wait in
  // mailboxes while their owner is away.
  for (Character* const character : world.accounts.characters())
    for (const auto& [id, letter] : kMailbox.of(*character)) {
      goods["Bạc"] += letter.silver;
      goods["Vàng"] += letter.gold;
      if (letter.item.baseId)
        addGoods(goods, letter.item.name.text(), +letter.item.upgradeLevel, +letter.item.count);
    }
}

// mail NAME TEXT
void mailByCommand(Arguments& words) {
  Player& player = words.player();
  // Carries no goods, and the sender's name makes the client's list show it as system mail.
  deliver(words.world, player.character, {kSystemName, words.rest()});
}

const Service kMail{
    on<MailListRequest>("mail-list", sendList),
    on<OpenMailRequest>("open-mail", openLetter),
    on<TakeMailGoodsRequest>("take-mail-goods", takeGoods),
    on<DeleteMailRequest>("delete-mail", deleteLetter),
    on<ReturnMailRequest>("return-mail", returnLetter),
    on<SendMailRequest>("send-mail", sendLetter),
    when(events::created, addLetters),
    when(events::countingGoods, countGoods),
    offer(npc::Postman, "AddRecvMailDialog", "Nhận thư"),
    offer(npc::Postman, "AddSendMailDialog", "Gửi thư"),
    command("mail", mailByCommand),
};

}  // namespace
}  // namespace realm
