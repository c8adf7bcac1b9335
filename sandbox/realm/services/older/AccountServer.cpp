// The older game's account server: login, an account's characters, and the way to the game server.
#include <openssl/evp.h>

#include "model/text/SearchKey.h"
#include "protocol/older/Login.h"
#include "protocol/older/Session.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderGuilds.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderText.h"

namespace realm {
namespace {

// Brings a client of the older game from login to playing. logIn ties the session to an account
// and lists its characters; choosing or creating one ends the account's other sessions and sends a
// random ticket with the game server's address. The client comes back with that ticket, and enter
// trades it for the character. Tickets in the shared world hold pointers to accounts and
// characters, so they must be dropped before a character is deleted. Handlers are bound to a
// stage, and those of OlderChoosing rely on the account that logIn has set.
constexpr std::chrono::minutes kTicketLife{1};
constexpr uint32_t kLoginKind = 5 << 16;
constexpr int kSecondsLeft = 30 * 24 * 3600;
constexpr char kDataVersion[] = "0.1";  // that of "\settings\ver\xfsvervq.ini"

OlderWorld& olderWorld(World& world) { return *world.older; }

void sendReply(Session& session, const AccountLogin& login, uint32_t result) {
  AccountReply reply{};
  // The kind fills the upper 16 bits and the result goes into the lower ones, so the two can be
  // joined without disturbing each other.
  reply.result = kLoginKind | result;
  std::memcpy(reply.account, login.account, sizeof reply.account);
  std::memcpy(reply.password, login.password, sizeof reply.password);
  reply.leftTime = kSecondsLeft;
  setRawText(reply.dataVersion, kDataVersion);
  reply.version = 1;
  session.sendBytes(olderBytes(reply));
}

void sendCharacters(Session& session) {
  std::string entries;
  for (Character& character : session.account->characters) {
    const OlderSheet& sheet = sheetOf(character);
    // The level has one byte in the record. Without the limit, level 300 would be shown as 44.
    RoleEntry entry{{}, sheet.isWoman, sheet.series, static_cast<uint8_t>(std::min(character.level, 255u))};
    setRawText(entry.name, character.name);
    entries += bytesOf(entry);
  }
  // The entries follow the fixed part without gaps, and the count tells how many there are.
  session.send(RoleList{.count = static_cast<int8_t>(session.account->characters.size())}, entries);
}

// Only the password's MD5 arrives. A new name makes an account, as in the newer game.
void logIn(World& world, Session& session, const AccountLogin& login) {
  // A refusal set for this session answers with its own number, before any account is looked up or
  // made.
  if (session.fault.kind == Fault::Refuse)
    return sendReply(session, login, static_cast<uint32_t>(session.fault.number));
  Account* const account = olderWorld(world).accounts.logIn(std::string(rawText(login.account)),
                                                            std::string(rawText(login.password)));
  if (!account) return sendReply(session, login, AccountReply::WrongPassword);
  world.saveSoon();  // it may be new
  // Account and stage come before the list of characters, which is read from the session's
  // account.
  session.account = account;
  session.stage = Stage::OlderChoosing;
  sendReply(session, login, AccountReply::LoggedIn);
  sendCharacters(session);
}

// The result points into the account's list, or is null if no character has exactly this name. It
// must not be used once that character has been erased.
Character* findRole(Account& account, std::string_view name) {
  const auto found = std::ranges::find(account.characters, name, &Character::name);
  return found == account.characters.end() ? nullptr : &*found;
}

void refuseEntry(Session& session, int reason) {
  // The same message as for a successful choice, but assigned isn't set and the port field carries
  // the reason.
  session.send(GameServerNotice{.port = static_cast<uint16_t>(reason)});
}

// Fills in where the client is to go on with that character.
template <class Record>
void addTicket(Record& record, OlderWorld& world, Account& account, Character& character) {
  // Expired tickets are swept out whenever a new one is made, so they need no timer. enter still
  // has to look at the time itself.
  std::erase_if(world.tickets, [](const auto& entry) { return entry.second.ends < Clock::now(); });
  const std::string ticket = randomBytes(record.ticket.size());
  // Only the addresses are kept, so account and character must stay in place for as long as the
  // ticket does.
  world.tickets[ticket] = {&account, &character, Clock::now() + kTicketLife};
  std::memcpy(record.ticket.data(), ticket.data(), ticket.size());
  std::ranges::copy(world.address, record.address);
  record.port = world.gamePort;
}

// A client that has lost its network leaves its session open, and two may enter at the same time.
void endOtherSessions(OlderWorld& world, const Account& account) {
  const auto isOne = [&](const OlderPlayer& player) { return player.session && &player.account == &account; };
  // Searches from the start after each one, because leaving may change the list of players and
  // with it the iterator.
  for (auto found = std::ranges::find_if(world.players, isOne); found != world.players.end();
       found = std::ranges::find_if(world.players, isOne)) {
    // The notice has to go out while the connection is still open.
    found->send(KickedOut{.leaves = 1});
    found->session->connection.close();
    world.leave(*found);
  }
}

// The client compares the name with the one that it has sent, whose code page may be another.
void handOver(OlderWorld& world, Session& session, Character& character, std::string_view sentName) {
  endOtherSessions(world, *session.account);
  GameServerNotice notice{.assigned = 1};
  addTicket(notice, world, *session.account, character);
  setRawText(notice.role, sentName);
  setRawText(notice.account, session.account->name);
  session.send(notice);
}

void choose(World& base, Session& session, const RoleChoice& choice) {
  // Here the number of the refusal goes out as the reason for not entering.
  if (session.fault.kind == Fault::Refuse) return refuseEntry(session, session.fault.number);
  const std::string_view name = rawText(choice.name);
  Character* const character = findRole(*session.account, name);
  if (!character) return refuseEntry(session, GameServerNotice::ServerOff);
  handOver(olderWorld(base), session, *character, name);
}

// The sample's guild has members that are no characters.
bool isTaken(OlderWorld& world, const std::string& name) {
  // Compared with the folded name, so a new entry must be written in the form that foldSearchKey
  // returns.
  constexpr const char* kHeads[] = {"hethong", "thongbao", "todoi", "haohuu"};  // of the game's own lines
  return world.accounts.findCharacter(world.accounts.nameMeantBy(name)) ||
         std::ranges::count(kHeads, foldSearchKey(name)) > 0 ||
         std::ranges::any_of(guildsOf(world), [&](OlderGuild& guild) { return guild.find(name); });
}

void create(World& base, Session& session, const NewRole& request, const Message& message) {
  OlderWorld& world = olderWorld(base);
  // It may be in another code page, so it isn't cut like a text.
  const auto bytes = message.list<char>(sizeof request, sizeof(RoleEntry::name) - 1);
  // Ends at the first zero byte, or takes all bytes if there is none. These raw bytes go back to
  // the client, while the UTF-8 form is what gets checked and stored.
  const std::string sentName(bytes.begin(), std::ranges::find(bytes, '\0'));
  const std::string name = toUtf8(sentName);
  RoleCreated reply{};
  setRawText(reply.name, sentName);
  // The series runs from 0 to 4. The search through characters and guilds comes last, so it is
  // skipped when a simpler rule has already failed.
  reply.succeeded = session.fault.kind != Fault::Refuse && isUsableName(name) && request.series < 5 &&
                    session.account->characters.size() < OlderWorld::kMostCharacters && !isTaken(world, name);
  session.send(reply);
  // The stage hasn't changed, so the client may try again with another name.
  if (!reply.succeeded) return;
  Character& character = createCharacter(world, *session.account, name,
                                         {.isWoman = request.isWoman,
                                          .series = request.series,
                                          .homeCity = static_cast<uint8_t>(request.homeCity),
                                          .place = kOlderStart},
                                         Preset::Beginner);
  world.saveSoon();
  // A new character goes straight on to the game server, without a choice in between.
  handOver(world, session, character, sentName);
}

// Any second password will do.
void erase(World& base, Session& session, const DeleteRole& request) {
  OlderWorld& world = olderWorld(base);
  const Character* const character = findRole(*session.account, rawText(request.name));
  // An unknown name gets no answer.
  if (!character) return;
  endOtherSessions(world, *session.account);  // one may be playing that character
  // These tickets point to the character, and one used after the removal would lead to freed
  // memory.
  std::erase_if(world.tickets, [&](const auto& entry) { return entry.second.character == character; });
  // A copy, as the character is gone by the time the event tells the others its name.
  const std::string name = character->name;
  session.account->characters.remove_if([&](const Character& other) { return &other == character; });
  events::older::deleted(world, name);
  world.saveSoon();
}

void enter(World& base, Session& session, const GameServerLogin& login) {
  OlderWorld& world = olderWorld(base);
  // Takes the ticket out of the world, so it works once, whether or not it has expired.
  auto found =
      world.tickets.extract({reinterpret_cast<const char*>(login.ticket.data()), login.ticket.size()});
  if (!found || found.mapped().ends < Clock::now()) return session.connection.close();
  session.account = found.mapped().account;
  session.stage = Stage::OlderPlaying;
  world.enter(*session.account, *found.mapped().character, &session);
}

// older-switch NAME MAP X Y: the client is to connect again, as to the server of another map.
void switchServer(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  const int map = words.number(), x = words.number(), y = words.number();
  // Has to come before the place is changed, so that a wrong map leaves the player where he was.
  olderMap(player.world.base, map);  // refuses an unknown one
  // The goal moves along with the place, or the player would still be heading for a point on the
  // old map.
  player.place = player.goal = {map, x, y};
  GameServerSwitch order{};
  addTicket(order, player.world, player.account, player.character);
  player.send(order);
}

// older-character ACCOUNT NAME [PRESET]
void addCharacter(Arguments& words) {
  OlderWorld& world = olderWorld(words.world);
  Account& account = world.accounts.named(words.word());
  const std::string name = words.word();
  // Without a preset the character is a beginner. An experienced one starts at level 80, any other
  // at level 1.
  const Preset preset = words.atEnd() ? Preset::Beginner : words.preset();
  // The same limits as for a character made by the client, but a failure is thrown to the one who
  // gave the command.
  if (account.characters.size() >= OlderWorld::kMostCharacters || isTaken(world, name))
    throw std::runtime_error("The account is full or the name is taken.");
  createCharacter(world, account, name, {.place = kOlderStart}, preset, isExperienced(preset) ? 80 : 1);
  words.world.saveSoon();
}

const Service kAccountServer{
    on<AccountLogin>(Stage::OlderLogin, "older-login", logIn),
    on<RoleChoice>(Stage::OlderChoosing, "older-choose", choose),
    on<NewRole>(Stage::OlderChoosing, "older-create", create),
    on<DeleteRole>(Stage::OlderChoosing, "older-delete", erase),
    on<GameServerLogin>(Stage::OlderTicket, "older-enter", enter),
    command("older-character", addCharacter),
    command("older-switch", switchServer),
    command("older-expel",
            [](Arguments& words) {
              OlderPlayer& player = words.olderPlayer();
              // Ends every session of the account, that of the named player included.
              endOtherSessions(player.world, player.account);
            }),
    command("older-forget-password",
            [](Arguments& words) {
              olderWorld(words.world).accounts.forgetPassword(words.word());
              words.world.saveSoon();
            }),
};

}  // namespace
}  // namespace realm
