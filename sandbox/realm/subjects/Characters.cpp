// The countries, and an account's characters: list, create, delete, enter the game.
#include <algorithm>

#include "protocol/Characters.h"
#include "protocol/Login.h"
#include "sandbox/realm/Subject.h"

namespace realm {
namespace {

struct Country {
  const char* name;
  uint32_t id;
  bool forNewCharacters;
};
// The last country is listed to clients and can be shown for a character, but create() refuses it
// for new ones.
constexpr Country kCountries[] = {
    {"Thanh Vân", 1, true},
    {"Xích Hà", 2, true},
    {"Bạch Sơn", 3, true},
    {"Trung Lập", 4, false},
};

// checkName sends these values to the client as they are, so their order is part of the protocol.
enum NameCheck : uint8_t { kFree, kTaken, kNotAllowed };

// Null for an unknown id, which may come from a request or from a stored character; both callers
// test for it.
const Country* countryOf(uint32_t id) {
  const auto* found = std::ranges::find(kCountries, id, &Country::id);
  return found == std::end(kCountries) ? nullptr : found;
}

// Letters of any alphabet and digits, two at least.
NameCheck check(const World& world, const std::string& name) {
  // Bytes from 0x80 on are parts of multi-byte UTF-8 characters and pass unexamined. Spaces and
  // ASCII punctuation are refused.
  const auto isAllowed = [](unsigned char byte) { return byte >= 0x80 || std::isalnum(byte); };
  // UTF-8 continuation bytes have the form 10xxxxxx and aren't counted, so letters are counted
  // rather than bytes: "Hà" with a precomposed à has three bytes but two letters.
  const auto beginsLetter = [](unsigned char byte) { return (byte & 0xC0) != 0x80; };
  // An empty name passes all_of but fails the count, so it is not allowed either.
  if (!std::ranges::all_of(name, isAllowed) || std::ranges::count_if(name, beginsLetter) < 2)
    return kNotAllowed;
  return world.accounts.isTaken(name) ? kTaken : kFree;
}

void sendCountries(Session& session) {
  // The header carries the number of entries, which then follow directly in the same message.
  std::string message = bytesOf(stCountryInfoUserCmd{{1, 12}, std::size(kCountries)});
  for (const Country& country : kCountries) {
    stCountryInfoUserCmd::Country entry{country.id, country.forNewCharacters, 1};
    entry.name.set(country.name);
    message += bytesOf(entry);
  }
  session.sendBytes(message);
}

// Slots are filled from the first, so a character's slot is also its place among those that are there.
void sendCharacters(Session& session) {
  // An empty account gets this code in place of a list, also after its last character was deleted.
  if (session.account->characters.empty()) return session.refuse(kNoCharacters);
  stCharListUserCmd list{{24, 1}};
  // The pointer moves on without a bounds check, relying on the limit that create() keeps through
  // kMostCharacters.
  auto* slot = list.slots;
  for (const Character& character : session.account->characters) {
    slot->charId = character.id;
    slot->name.set(character.name);
    slot->face = static_cast<uint16_t>(character.face);
    slot->level = static_cast<uint16_t>(character.level);
    if (const Country* country = countryOf(character.country)) slot->countryName.set(country->name);
    ++slot;
  }
  session.send(list);
}

void welcome(World&, Session& session) {
  sendCountries(session);
  sendCharacters(session);
}

void checkName(World& world, Session& session, const stCheckCharNameUserCmd& request) {
  session.send(stCheckCharNameUserCmd{{24, 5}, request.name, check(world, request.name.text())});
}

// Checks the name again, as it may have been taken since checkName answered. A taken name has its
// own code; every other obstacle gives kFailed.
void create(World& world, Session& session, const stCreateCharUserCmd& request) {
  const NameCheck name = check(world, request.name.text());
  const Country* const country = countryOf(request.countryId);
  if (name == kTaken) return session.refuse(kNameTaken);
  if (name != kFree || !country || !country->forNewCharacters ||
      session.account->characters.size() >= Account::kMostCharacters)
    return session.refuse(kFailed);
  world.accounts.add(*session.account, {.name = request.name.text(),
                                        .country = country->id,
                                        .face = request.face,
                                        .hairStyle = request.hairStyle,
                                        .hairColour = request.hairColour});
  sendCharacters(session);
}

void erase(World& world, Session& session, const stDeleteCharUserCmd& request) {
  auto& characters = session.account->characters;
  if (request.index >= characters.size()) return session.refuse(kFailed);
  // Later characters move up by one: after slot 0 is deleted, the former slot 1 is slot 0. The
  // client needs the new list below before it sends another index.
  characters.erase(characters.begin() + request.index);
  // The erase changed only the account in memory, so it has to be saved explicitly.
  world.accounts.save();
  sendCharacters(session);
}

void enter(World& world, Session& session, const stSelectCharUserCmd& request) {
  if (request.index >= session.account->characters.size()) return session.turnAway(kFailed);
  // Slot and stage are set before the announcement, so that the subjects it reaches find the
  // session already playing with its character chosen.
  session.slot = request.index;
  session.stage = Stage::Playing;
  announce(&Subject::Parts::entered, world, session);
}

// These requests are registered for the Choosing stage, which enter() ends by setting Playing.
const Subject kCharacters{{
    .handlers =
        {
            on(24, 2, Stage::Choosing, "create", create),
            on(24, 3, Stage::Choosing, "enter", enter),
            on(24, 4, Stage::Choosing, "delete", erase),
            on(24, 5, Stage::Choosing, "name", checkName),
        },
    .admitted = welcome,
}};

}  // namespace
}  // namespace realm
