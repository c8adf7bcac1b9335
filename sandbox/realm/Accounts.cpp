/*
 * Keeps accounts, their characters and the world's saved state in memory and moves them to and
 * from one XML file. The constructor reads the whole file and save() writes it all anew. No other
 * method here writes it, so a login that sets a password, a new character or a cleared password
 * lasts only if save() follows. One counter, m_lastId, numbers accounts and characters alike and
 * is saved with them, so numbering goes on where it stopped after a restart.
 */
#include "sandbox/realm/Accounts.h"

#include <openssl/evp.h>
#include <tinyxml2.h>

#include <stdexcept>

#include "model/text/SearchKey.h"

namespace realm {
namespace {

using tinyxml2::XMLElement;

// The numbers of a character in the file. A missing attribute keeps its default.
constexpr std::pair<const char*, uint32_t Character::*> kNumbers[] = {
    {"id", &Character::id},
    {"level", &Character::level},
    {"country", &Character::country},
    {"face", &Character::face},
    {"hairStyle", &Character::hairStyle},
    {"hairColour", &Character::hairColour},
    {"x", &Character::x},
    {"y", &Character::y},
    {"hp", &Character::hp},
    {"mp", &Character::mp},
    {"experience", &Character::experience},
    {"school", &Character::school},
    {"freePoints", &Character::freePoints},
    {"skillPoints", &Character::skillPoints},
    {"pkMode", &Character::pkMode},
    {"mount", &Character::mount},
};

// Stretches the password with PBKDF2 into 32 bytes, returned as 64 hex digits. The salt goes in as
// its hex text, not decoded. The file stores neither the round count nor the kind of hash, so
// after a change of either here the stored digests no longer match.
std::string digestOf(const std::string& password, const std::string& salt) {
  constexpr int kRounds = 10000;  // all other clients wait meanwhile
  std::string digest(32, '\0');
  PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                    reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                    kRounds, EVP_sha256(), static_cast<int>(digest.size()),
                    reinterpret_cast<unsigned char*>(digest.data()));
  return hex(digest);
}

std::string textOf(const XMLElement& element, const char* attribute) {
  const char* const text = element.Attribute(attribute);
  return text ? text : "";
}

void readState(const XMLElement& owner, StateStore& store) {
  store.owner = textOf(owner, "name");
  for (auto* state = owner.FirstChildElement("state"); state; state = state->NextSiblingElement("state"))
    store.restore(textOf(*state, "name"), textOf(*state, "value"));
}

// XMLPrinter adds attributes only while the start tag of an element is still open, so callers must
// push the owner's own attributes before this.
void writeState(tinyxml2::XMLPrinter& out, const StateStore& store) {
  for (const auto& [name, value] : store.encoded()) {
    out.OpenElement("state");
    out.PushAttribute("name", name.c_str());
    out.PushAttribute("value", value.c_str());
    out.CloseElement();
  }
}

}  // namespace

// The fresh salt, 16 random bytes as 32 hex digits, must come first because the digest depends on
// it. It gives two accounts with the same password different digests.
void Account::setPassword(const std::string& password) {
  salt = hex(randomBytes(16));
  digest = digestOf(password, salt);
}

bool Account::hasPassword(const std::string& password) const { return digest == digestOf(password, salt); }

Accounts::Accounts(fs::path file, size_t mostCharacters) : m_file(std::move(file)) {
  if (!fs::exists(m_file)) return;
  const fs::path copy = m_file.string() + ".old";
  tinyxml2::XMLDocument document;
  if (document.LoadFile(m_file.c_str()) != tinyxml2::XML_SUCCESS || !document.RootElement())
    throw std::runtime_error(m_file.string() + " is damaged: repair it, or replace it by " + copy.string() +
                             ", which is as old as the last start.");
  // Comes after the parsing, so a damaged file never overwrites the last good copy.
  writeFile(copy, readFile(m_file));
  const XMLElement& root = *document.RootElement();
  m_lastId = root.UnsignedAttribute("lastId");
  readState(root, worldState);
  for (auto* entry = root.FirstChildElement("account"); entry; entry = entry->NextSiblingElement("account")) {
    Account& account = m_accounts[textOf(*entry, "name")];
    // This replaces the whole Account and leaves its name empty, so the name has to be set
    // afterwards.
    account = {entry->UnsignedAttribute("id"), textOf(*entry, "salt"), textOf(*entry, "digest")};
    account.name = textOf(*entry, "name");
    for (auto* child = entry->FirstChildElement(); child; child = child->NextSiblingElement()) {
      Character character{
          .name = textOf(*child, "name"), .title = textOf(*child, "title"), .map = textOf(*child, "map")};
      readState(*child, character.state);
      for (const auto& [key, number] : kNumbers) child->QueryUnsignedAttribute(key, &(character.*number));
      // Entries past the limit are read but not kept: with a limit of 2, a third character is
      // absent from memory and from the next save().
      if (account.characters.size() < mostCharacters) account.characters.push_back(std::move(character));
    }
  }
}

void Accounts::save() const {
  tinyxml2::XMLPrinter out;
  out.OpenElement("accounts");
  out.PushAttribute("lastId", m_lastId);
  writeState(out, worldState);
  for (const auto& [name, account] : m_accounts) {
    out.OpenElement("account");
    out.PushAttribute("name", name.c_str());
    out.PushAttribute("id", account.id);
    out.PushAttribute("salt", account.salt.c_str());
    out.PushAttribute("digest", account.digest.c_str());
    for (const Character& character : account.characters) {
      out.OpenElement("character");
      out.PushAttribute("name", character.name.c_str());
      for (const auto& [key, number] : kNumbers) out.PushAttribute(key, character.*number);
      out.PushAttribute("title", character.title.c_str());
      out.PushAttribute("map", character.map.c_str());
      writeState(out, character.state);
      out.CloseElement();
    }
    out.CloseElement();
  }
  out.CloseElement();
  writeFile(m_file, out.CStr());
}

Account* Accounts::find(const std::string& name) {
  const auto found = m_accounts.find(name);
  return found == m_accounts.end() ? nullptr : &found->second;
}

// An id of 0 marks an account without a number, such as one the map has just created. With
// m_lastId at 7, a new account gets 8 and a character added next gets 9.
Account& Accounts::named(const std::string& name) {
  Account& account = m_accounts[name];
  if (account.id == 0) account.id = ++m_lastId;
  account.name = name;
  return account;
}

// An unknown name creates its account here. An empty digest, in a new account or after
// forgetPassword(), makes this login set the password. Empty names and passwords are turned away
// first, so they create nothing.
Account* Accounts::logIn(const std::string& name, const std::string& password) {
  if (name.empty() || password.empty()) return nullptr;
  Account& account = named(name);
  if (!account.digest.empty()) return account.hasPassword(password) ? &account : nullptr;
  account.setPassword(password);
  return &account;
}

void Accounts::forgetPassword(const std::string& name) {
  Account* const account = find(name);
  if (!account) throw std::runtime_error("There is no account " + name);
  account->digest.clear();
}

std::vector<Character*> Accounts::characters() {
  std::vector<Character*> all;
  for (auto& [name, account] : m_accounts)
    for (Character& character : account.characters) all.push_back(&character);
  return all;
}

Character* Accounts::findCharacter(const std::string& name) {
  for (Character* character : characters())
    if (character->name == name) return character;
  return nullptr;
}

Character* Accounts::findCharacter(uint32_t id) {
  for (Character* character : characters())
    if (character->id == id) return character;
  return nullptr;
}

// An exact name wins at once. Otherwise the character with the same nameKey() is taken, but the
// search goes on after the first match: a second one makes the name ambiguous.
std::string Accounts::nameMeantBy(const std::string& typed) {
  if (findCharacter(typed)) return typed;
  const std::string key = nameKey(typed);
  const Character* meant = nullptr;
  for (const Character* const character : characters()) {
    if (nameKey(character->name) != key) continue;
    if (meant) return typed;
    meant = character;
  }
  return meant ? meant->name : typed;
}

Character& Accounts::add(Account& account, Character character) {
  character.id = ++m_lastId;
  return account.characters.emplace_back(std::move(character));
}

}  // namespace realm
