// The prepared accounts of the older game. Its client sends only the MD5 of a password.
#include <cctype>

#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderPlaces.h"

namespace realm {
namespace {

// Makes sure that the prepared accounts exist whenever the world starts, and gives experienced
// characters their values when they are created. An existing account or character name is left
// alone, so progress survives a restart. Passwords are stored in the form in which the client
// sends them.
constexpr char kPassword[] = "demo";

struct Prepared {
  const char *account, *name;
  Preset preset;
  uint32_t level;
  uint8_t series;
};
constexpr Prepared kPrepared[] = {
    {"beginner", "TiểuLong", Preset::Beginner, 1, 0},
    {"veteran", "PhongVân", Preset::Veteran, 80, 1},
    {"king", "ThiênVũ", Preset::King, 100, 3},
};

std::string sentForm(const std::string& password) {
  std::string digits = md5(password);
  // The MD5 digits become capitals. Taking each one as unsigned char matters, since toupper is
  // undefined for negative values.
  std::ranges::transform(digits, digits.begin(), [](unsigned char c) { return std::toupper(c); });
  return digits;
}

// What an experienced character has beyond a beginner. Services add skills and goods at
// events::older::created.
void strengthen(OlderPlayer& player, Preset preset) {
  if (!isExperienced(preset)) return;
  const int level = static_cast<int>(player.character.level);
  OlderSheet& sheet = player.sheet;
  player.level = level;
  // Everything follows from the level. At 80 the three attributes are 180, energy is 100, life
  // 2,500 and money 20,000,000.
  sheet.strength = sheet.dexterity = sheet.vitality = 20 + level * 2;
  sheet.energy = 20 + level;
  // Current and highest values are set together, so the character starts with full life, and
  // likewise mana and stamina.
  player.life = player.maxLife = 100 + level * 30;
  sheet.mana = sheet.maxMana = 50 + level * 15;
  sheet.stamina = sheet.maxStamina = 100 + level;
  sheet.reputation = level * 10;
  sheet.leadership = level;
  sheet.money = 250'000 * level;
  sheet.storedMoney = 1'000'000 * level;
  sheet.xu = 50 * level;
  player.character.freePoints = 20;
  player.character.skillPoints = 20;
}

void prepare(OlderWorld& world) {
  for (const Prepared& one : kPrepared) {
    // Either match skips the whole row, so neither a password nor a character is replaced.
    if (world.accounts.find(one.account) || world.accounts.findCharacter(one.name)) continue;
    Account& account = world.accounts.named(one.account);
    account.setPassword(sentForm(kPassword));
    createCharacter(world, account, one.name, {.series = one.series, .place = kOlderStart}, one.preset,
                    one.level);
  }
  // One save after the loop covers all the new accounts.
  world.save();
}

const Service kPresets{
    when(events::older::started, prepare, start::Characters),
    when(events::older::created, strengthen, -100),
};

}  // namespace
}  // namespace realm
