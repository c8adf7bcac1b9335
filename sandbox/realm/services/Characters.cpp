// The countries, and an account's characters: list, create, delete, enter the game.
#include <algorithm>

#include "protocol/Characters.h"
#include "protocol/Login.h"
#include "res/Names.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Countries.h"

namespace realm {
namespace {

// The value goes to the client in the answer of checkName(), so the order of these names is part
// of the protocol.
enum NameCheck : uint8_t { kFree, kTaken, kNotAllowed };

// Letters of any alphabet and digits.
NameCheck check(World& world, const std::string& name) {
  // Bytes from 0x80 up belong to letters outside ASCII and pass unexamined. The byte is taken as
  // unsigned, because isalnum() is undefined for negative values.
  const auto isAllowed = [&](unsigned char byte) {
    return byte >= 0x80 || std::isalnum(byte) || (byte == ' ' && world.habits.blankNames);
  };
  // An empty name passes all_of(), so it is left to isUsableName(). The form is checked before the
  // lookups, so a malformed name is never reported as taken.
  if (!std::ranges::all_of(name, isAllowed) || !isUsableName(name)) return kNotAllowed;
  return events::listsName(world, name) || world.accounts.findCharacter(world.accounts.nameMeantBy(name))
             ? kTaken
             : kFree;
}

void sendCountries(Session& session) {
  // The head carries the count, and one entry for each country follows in the same message. The
  // client needs the count to know where the list ends, so both come from kCountries.
  std::string message = messageBytes(stCountryInfoUserCmd{.count = std::size(kCountries)});
  for (const Country& country : kCountries) {
    stCountryInfoUserCmd::Country entry{country.id, country.forNewCharacters, 1};
    entry.name.set(country.name);
    message += bytesOf(entry);
  }
  session.sendBytes(message);
}

// Slots are filled in order, so a character's slot is also its index in the list.
void sendCharacters(Session& session) {
  // An account without characters gets this refusal in place of an empty list, also after its last
  // one was deleted.
  if (session.account->characters.empty()) return session.refuse(kNoCharacters);
  stCharListUserCmd list{};
  auto* slot = list.slots;
  for (const Character& character : session.account->characters) {
    slot->charId = character.id;
    slot->name.set(character.name);
    slot->face = static_cast<uint16_t>(character.face);
    slot->level = static_cast<uint16_t>(character.level);
    // A country that is no longer known leaves the name in the slot empty; the character is still
    // listed and can be entered.
    if (const Country* country = findCountry(character.country)) slot->countryName.set(country->name);
    ++slot;
  }
  session.send(list);
}

void welcome(World&, Session& session) {
  sendCountries(session);
  sendCharacters(session);
}

void checkName(World& world, Session& session, const stCheckCharNameUserCmd& request) {
  std::string name = request.name.text();
  // The first byte stays as typed and the rest is lowered: "LiNH" becomes "Linh". The tidied name
  // is the one checked and sent back.
  if (world.habits.tidyNames) name = name.substr(0, 1) + lowered(name.substr(1));
  stCheckCharNameUserCmd answer{{}, {}, check(world, name)};
  answer.name.set(name);
  session.send(answer);
}

void create(World& world, Session& session, const stCreateCharUserCmd& request) {
  // Checked again although the client may have asked before, since someone else can take the name
  // in between. Only a taken name has its own answer; all other reasons share kFailed.
  const NameCheck name = check(world, request.name.text());
  const Country* const country = findCountry(request.countryId);
  if (name == kTaken) return session.refuse(kNameTaken);
  if (name != kFree || !country || !country->forNewCharacters ||
      session.account->characters.size() >= Account::kMaxCharacters)
    return session.refuse(kFailed);
  createCharacter(world, *session.account,
                  {.name = request.name.text(),
                   .country = country->id,
                   .face = request.face,
                   .hairStyle = request.hairStyle,
                   .hairColour = request.hairColour},
                  Preset::Beginner);
  world.saveSoon();
  sendCharacters(session);
}

void erase(World& world, Session& session, const stDeleteCharUserCmd& request) {
  auto& characters = session.account->characters;
  if (request.index >= characters.size()) return session.refuse(kFailed);
  const auto character = std::next(characters.begin(), request.index);
  // If the character is in the game, his player leaves first, while the record he was entered with
  // still exists.
  if (Player* const player = world.findPlayer(character->id)) world.leave(*player);
  // Copied before the erasure, which ends the life of the record. The event comes afterwards, so
  // its listeners find the account without the character.
  const std::string name = character->name;
  characters.erase(character);
  events::deleted(world, name);
  world.saveSoon();
  sendCharacters(session);
}

void enter(World& world, Session& session, const stSelectCharUserCmd& request) {
  auto& characters = session.account->characters;
  if (request.index >= characters.size()) return session.reject(kFailed);
  // Set before the world takes him in, so that whatever entering sets off already finds the
  // session playing. A bad index leaves the stage unchanged.
  session.stage = Stage::Playing;
  world.enter(*std::next(characters.begin(), request.index), &session);
}

// character ACCOUNT NAME [PRESET]
void addCharacter(Arguments& words) {
  Account& account = words.world.accounts.named(words.word());
  const std::string name = words.word();
  const Preset preset = words.atEnd() ? Preset::Beginner : words.preset();
  if (account.characters.size() >= Account::kMaxCharacters || words.world.accounts.findCharacter(name))
    throw std::runtime_error("The account is full or the name is taken.");
  // Gives the characters of an account different looks: the first gets face and hair style 1, the
  // third gets 3.
  const auto face = static_cast<uint32_t>(1 + account.characters.size());
  createCharacter(words.world, account, {.name = name, .face = face, .hairStyle = face}, preset);
  words.world.saveSoon();
}

const Service kCharacters{
    on<stCreateCharUserCmd>(Stage::Choosing, "create", create),
    on<stSelectCharUserCmd>(Stage::Choosing, "enter", enter),
    on<stDeleteCharUserCmd>(Stage::Choosing, "delete", erase),
    on<stCheckCharNameUserCmd>(Stage::Choosing, "name", checkName),
    when(events::admitted, welcome),
    command("character", addCharacter),
};

}  // namespace
}  // namespace realm
