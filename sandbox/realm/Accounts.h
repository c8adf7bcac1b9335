#pragma once
#include <cstdint>
#include <list>
#include <map>
#include <string>
#include <vector>

#include "sandbox/realm/Bytes.h"
#include "sandbox/realm/StateStore.h"

namespace realm {

// What is saved of a character. Services keep their own data in `state`: see State.h.
struct Character {
  std::string name;
  uint32_t id = 0, level = 1, country = 1, face = 1, hairStyle = 1, hairColour = 0x1E1C1A;
  std::string title;  // its ending names an office, such as "Quốc vương"
  uint32_t experience = 0, school = 0, freePoints = 0, skillPoints = 0, pkMode = 0;
  uint32_t mount = 0;  // the NPC table id of the horse; 0: none

  // As of the last save. While the character is in the game, its Player has the current values.
  std::string map;
  uint32_t x = 0, y = 0, hp = 0, mp = 0;

  StateStore state;

  bool isMale() const { return face % 2 == 1; }
};

struct Account {
  static constexpr size_t kMaxCharacters = 2;
  uint32_t id = 0;
  std::string salt, digest;  // of the password; empty until the first login
  std::list<Character> characters;
  std::string name;

  void setPassword(const std::string&);
  bool hasPassword(const std::string&) const;
};

// All accounts, and the saved state of the world, kept in one file; FILE.old is what the last start has read.
// Accounts and characters keep their addresses.
class Accounts {
 public:
  explicit Accounts(fs::path file, size_t mostCharacters = Account::kMaxCharacters);
  void save() const;

  Account* find(const std::string& name);   // null if there is none
  Account& named(const std::string& name);  // creates the account if needed
  // The first login sets the password. Returns null for a wrong one.
  Account* logIn(const std::string& name, const std::string& password);
  void forgetPassword(const std::string& name);  // the next login sets it; throws if there is no such account

  std::vector<Character*> characters();
  Character* findCharacter(const std::string& name);
  Character* findCharacter(uint32_t id);
  // Whom a player means who types "thúykiều" for "ThuýKiều". Returns what was typed if that isn't clear.
  std::string nameMeantBy(const std::string& typed);
  Character& add(Account&, Character);  // assigns the id

  StateStore worldState;

 private:
  fs::path m_file;
  std::map<std::string, Account> m_accounts;
  uint32_t m_lastId = 0;  // of accounts and characters
};

}  // namespace realm
