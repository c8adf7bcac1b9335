#include "sandbox/realm/Accounts.h"

#include <openssl/evp.h>
#include <tinyxml2.h>

#include <stdexcept>

namespace realm {
namespace {

using tinyxml2::XMLElement;

// What the file keeps of a character beside its name. A number that it lacks keeps its first value.
constexpr std::pair<const char*, uint32_t Character::*> kNumbers[] = {
    {"id", &Character::id},     {"level", &Character::level},         {"country", &Character::country},
    {"face", &Character::face}, {"hairStyle", &Character::hairStyle}, {"hairColour", &Character::hairColour},
};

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

}  // namespace

bool Account::hasPassword(const std::string& password) const { return digest == digestOf(password, salt); }

Accounts::Accounts(fs::path file) : m_file(std::move(file)) {
  if (!fs::exists(m_file)) return;
  tinyxml2::XMLDocument document;
  if (document.LoadFile(m_file.c_str()) != tinyxml2::XML_SUCCESS || !document.RootElement())
    throw std::runtime_error(m_file.string() + " is damaged: mend or delete it.");
  const XMLElement& root = *document.RootElement();
  m_lastId = root.UnsignedAttribute("lastId");
  for (auto* entry = root.FirstChildElement(); entry; entry = entry->NextSiblingElement()) {
    Account& account = m_accounts[textOf(*entry, "name")];
    account = {entry->UnsignedAttribute("id"), textOf(*entry, "salt"), textOf(*entry, "digest")};
    for (auto* line = entry->FirstChildElement(); line; line = line->NextSiblingElement()) {
      Character character{textOf(*line, "name")};
      for (const auto& [key, number] : kNumbers) line->QueryUnsignedAttribute(key, &(character.*number));
      if (account.characters.size() < Account::kMostCharacters) account.characters.push_back(character);
    }
  }
}

void Accounts::save() const {
  tinyxml2::XMLPrinter out;
  out.OpenElement("accounts");
  out.PushAttribute("lastId", m_lastId);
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

Account& Accounts::named(const std::string& name) {
  Account& account = m_accounts[name];
  if (account.id == 0) account.id = ++m_lastId;
  return account;
}

Account* Accounts::logIn(const std::string& name, const std::string& password) {
  if (name.empty() || password.empty()) return nullptr;
  Account& account = named(name);
  if (!account.digest.empty()) return account.hasPassword(password) ? &account : nullptr;
  account.salt = hex(randomBytes(16));
  account.digest = digestOf(password, account.salt);
  save();
  return &account;
}

bool Accounts::isTaken(const std::string& characterName) const {
  for (const auto& [name, account] : m_accounts)
    for (const Character& character : account.characters)
      if (character.name == characterName) return true;
  return false;
}

void Accounts::add(Account& account, Character character) {
  character.id = ++m_lastId;
  account.characters.push_back(std::move(character));
  save();
}

}  // namespace realm
