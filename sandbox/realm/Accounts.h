#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "sandbox/realm/Bytes.h"

namespace realm {

struct Character {
  std::string name;
  uint32_t id = 0, level = 1, country = 1, face = 1, hairStyle = 1, hairColour = 0x1E1C1A;
};

struct Account {
  static constexpr size_t kMostCharacters = 2;
  uint32_t id = 0;
  std::string salt, digest;  // of the password; empty until the first login
  std::vector<Character> characters;

  bool hasPassword(const std::string&) const;
};

// All who have ever logged in, kept in one file. Whoever changes one calls save().
class Accounts {
 public:
  explicit Accounts(fs::path file);
  void save() const;

  Account* find(const std::string& name);   // null: none
  Account& named(const std::string& name);  // comes to be when there is none; stays where it is
  Account* logIn(const std::string& name,
                 const std::string& password);  // the first password holds; null: wrong
  bool isTaken(const std::string& characterName) const;
  void add(Account&, Character);  // gives it its id

 private:
  fs::path m_file;
  std::map<std::string, Account> m_accounts;
  uint32_t m_lastId = 0;  // of accounts and characters
};

}  // namespace realm
