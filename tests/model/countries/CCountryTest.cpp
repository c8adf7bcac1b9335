/*
 * Feeds CCountry with server messages made of plain bytes and reads back what it kept: names,
 * figures, armies, rankings, war and ally. Each test starts with a new CCountry, but within a test
 * later messages build on earlier ones, so their order matters. Some messages have a wrong count,
 * a text without terminator or too few bytes on purpose. The hooks of modelHooks() are shared by
 * the program, so the tests that set them clear them at the end.
 */
#include "model/countries/CCountry.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/test/TestApp.h"
#include "model/ModelHooks.h"
#include "net/GameServer.h"

namespace {

// Messages are built byte by byte, so that a wrong record layout is detected.
std::string number(uint64_t value, size_t bytes = 4) {
  // Takes the low bytes as they lie in memory, so the machine must be little-endian and bytes at
  // most 8.
  return {reinterpret_cast<const char*>(&value), bytes};
}
std::string field(std::string text, size_t bytes = 32) {
  // Cuts the text or fills it up with zeros; a text as long as the field has no terminator.
  text.resize(bytes);
  return text;
}
std::string country(uint32_t id, const std::string& name, bool open = true) {
  return number(id) + '\1' + static_cast<char>(open) + field(name, 128);
}

struct CountryTest : testing::Test {
  Message message(const std::string& behindHead) {
    // Six zero bytes take the place of the head. The member keeps the text alive after the return,
    // until the next message is built over it.
    bytes = std::string(6, '\0') + behindHead;
    return {bytes.data(), bytes.size()};
  }
  template <class Record>
  const Record* record(const std::string& behindHead) {
    return message(behindHead).as<Record>();
  }
  void war(uint32_t id, char state, char won = 0) {
    countries.UpdateCountryWarFlag(record<stSetCountryDareUserCmd>(number(id) + state + won));
  }
  std::string nameOf(uint32_t id) const {
    // The marker tells whether GetCountryName wrote a name, which it must do just when it returns
    // true.
    char name[CCountry::kNameSize] = "untouched";
    const bool known = countries.GetCountryName(id, name);
    EXPECT_EQ(known, std::string(name) != "untouched");
    return name;
  }

  TestApp player;
  CCountry countries;
  std::string bytes;
};

TEST_F(CountryTest, KnowsCountriesByIdAndName) {
  uint32_t id = 0;
  EXPECT_FALSE(countries.GetDefaultCountryID(id));
  const std::string endless(128, 'x'), cutInALetter = std::string(30, 'y') + "ố";
  // Id 7 comes twice, and its first entry counts. Names are given out with at most 31 bytes; as ố
  // takes three bytes, the cut would fall inside it, so it goes entirely and 30 bytes are left.
  countries.SetCountryList(message(number(5, 2) + country(7, "Tề") + country(8, "Sở", false) +
                                   country(7, "Yên") + country(9, endless) + country(10, cutInALetter)));
  EXPECT_TRUE(countries.GetDefaultCountryID(id) && id == 7);
  EXPECT_EQ(nameOf(7), "Tề");
  EXPECT_EQ(nameOf(9), endless.substr(0, 31));
  EXPECT_EQ(nameOf(10), std::string(30, 'y'));
  EXPECT_EQ(nameOf(11), "untouched");
  EXPECT_EQ(countries.GetCountryID("Sở"), 8u);
  // The list itself keeps 127 bytes of a name, more than GetCountryName gives out. An unknown name
  // has the id 6.
  EXPECT_EQ(countries.GetCountryID(endless.substr(0, 127).c_str()), 9u);
  EXPECT_EQ(countries.GetCountryID("S"), 6u);
  EXPECT_EQ(countries.GetCountryID(nullptr), 6u);
  EXPECT_TRUE(countries.CheckCountry(7, "Tề") && !countries.CheckCountry(7, "Yên"));
  EXPECT_TRUE(countries.IsCountryCanLogin("Tề") && !countries.IsCountryCanLogin("Sở"));

  countries.SetCountryList(message(number(2, 2) + country(1, "Tần")));
  ASSERT_EQ(countries.m_countries.size(), 1u) << "the list is cut to the entries that arrived";
  EXPECT_TRUE(countries.ContainsCountry("Tần"));
  countries.SetCountryList(message(number(0, 2)));
  EXPECT_TRUE(countries.m_countries.empty());
  // An empty list leaves the default that the list before it had set.
  EXPECT_TRUE(countries.GetDefaultCountryID(id) && id == 1);
}

TEST_F(CountryTest, KeepsFiguresUntilReset) {
  // The count is far beyond the two pairs that came; they are read all the same, and the later one
  // for country 7 wins. The next message has just country 8 and leaves the stars of 7 as they
  // were.
  countries.UpdateCountryStarList(
      message(number(UINT32_MAX) + number(7) + number(1) + number(7) + number(2)));
  countries.UpdateCountryStarList(message(number(1) + number(8) + number(3)));
  uint32_t stars = 0;
  EXPECT_TRUE(countries.GetCountryStar(7, stars) && stars == 2);
  EXPECT_FALSE(countries.GetCountryStar(9, stars));
  countries.SetObject(
      record<stFiskCountryUserCmd>(number(7) + number(0x100000005, 8) + number(20, 8) + number(30, 8)));
  // Too short for the record, so the figures stay.
  countries.SetObject(record<stFiskCountryUserCmd>("short"));
  const CCountry::Treasury& has = countries.m_treasury;
  EXPECT_EQ((std::array<uint64_t, 4>{has.countryId, has.silver, has.supplies, has.materials}),
            (std::array<uint64_t, 4>{7, 0x100000005, 20, 30}));
  war(7, 1);
  countries.SetNote(message("Giữ thành"));
  countries.m_taxRate = 5;
  countries.SetAllyCountry(record<stUpdateCountryAlly>(number(8)));
  countries.SetKing(record<stUpdateCountryKingUserCmd>(field("Lan") + '\1'));
  countries.SetCountryList(message(number(1, 2) + country(7, "Tề")));

  countries.Reset();
  uint32_t ally = 0;
  EXPECT_FALSE(countries.GetAllyCountry(ally)) << "the next character may be of another country";
  EXPECT_FALSE(countries.GetCountryStar(7, stars) || has.silver || countries.IsCountryWarState() ||
               countries.m_taxRate);
  EXPECT_EQ(countries.m_king + countries.m_note, "");
  EXPECT_EQ(nameOf(7), "Tề") << "the list has come before the game";
}

TEST_F(CountryTest, KnowsCourtArmiesAndRankings) {
  const std::string endless(32, 'x'), kept(31, 'x');
  countries.SetKing(record<stUpdateCountryKingUserCmd>(endless + '\1'));
  EXPECT_TRUE(countries.m_king == kept && countries.m_isEmperor);
  countries.SetKing(record<stUpdateCountryKingUserCmd>(field("Lan") + '\2'));
  EXPECT_TRUE(countries.m_king == "Lan" && !countries.m_isEmperor);
  countries.SetCensor(record<CountryOfficer>(field("Hoa")));
  countries.SetCensor(nullptr);
  EXPECT_EQ(countries.m_censor, "Hoa");
  countries.SetNote(message(std::string(300, 'n')));
  EXPECT_EQ(countries.m_note.size(), 254u);

  // Announces two armies of 104 bytes each, but one follows.
  countries.SetCountryArmyList(
      message(number(2) + '\0' + number(4) + field("Hổ") + endless + field("Minh") + number(3)));
  ASSERT_EQ(countries.m_armies.size(), 1u) << "as many as came";
  const auto& army = countries.m_armies[0];
  EXPECT_EQ(army.name.text() + army.city.text() + army.general.text(), "Hổ" + kept + "Minh");
  EXPECT_TRUE(army.id == 4 && army.captains == 3);

  const std::string ranked = number(1) + endless + number(900) + number(1) + number(2);
  // Sent twice, the list is replaced and not appended to. The first byte picks the list: 1 is the
  // second one, and 2 has none and changes nothing.
  for (int i = 0; i < 2; ++i) countries.SetSeptSort(message('\1' + ranked));
  countries.SetUnionSort(message('\2' + ranked));
  ASSERT_EQ(countries.m_families[1].size(), 1u);
  EXPECT_TRUE(countries.m_families[1][0].name.text() == kept && countries.m_families[1][0].prestige == 900);
  EXPECT_TRUE(countries.m_families[0].empty() && countries.m_guilds[0].empty() &&
              countries.m_guilds[1].empty());
}

TEST_F(CountryTest, PlaysTheMusicOfAWar) {
  std::string music;
  modelHooks().playMusic = [&](const std::string& name) { music = name; };
  size_t changes = 0;
  modelHooks().countryWarChanged = [&] { ++changes; };
  // States 1 and 2 both start the war music, but just 1 counts as war. State 0 ends it with the
  // music for won or lost, unless there was peace before: the last case keeps the old music, yet
  // countryWarChanged is still called.
  const struct Case {
    char state, won;
    bool atWar;
    std::string music;
  } cases[] = {{1, 0, true, "CWarBj.mp3"},
               {0, 1, false, "CWarOk.MP3"},
               {2, 0, false, "CWarBj.mp3"},
               {0, 0, false, "CWarNo.MP3"},
               {0, 1, false, "CWarNo.MP3"}};  // peace goes on
  for (const Case& c : cases) {
    war(7, c.state, c.won);
    EXPECT_EQ(countries.IsCountryWarState(), c.atWar);
    EXPECT_EQ(countries.IsDareCountryInWar(7), c.atWar);
    EXPECT_FALSE(countries.IsDareCountryInWar(8));
    EXPECT_EQ(music, c.music);
  }
  EXPECT_EQ(changes, std::size(cases));
  // The hooks hold references to this test's variables, so they must go before it ends.
  modelHooks() = {};
}

TEST_F(CountryTest, KnowsTheAlly) {
  countries.SetCountryList(message(number(2, 2) + country(7, "Tề") + country(8, "Sở")));
  uint32_t id = 0;
  EXPECT_FALSE(countries.GetAllyCountry(id) || countries.IsAllyCountryAsName("Sở"));
  countries.SetAllyCountry(record<stUpdateCountryAlly>(number(8)));
  EXPECT_TRUE(countries.GetAllyCountry(id) && id == 8);
  // Sở is found inside the longer name. In the next line Tề, which comes first in the list, is
  // found before it.
  EXPECT_TRUE(countries.IsAllyCountryAsName("Thành Sở"));
  EXPECT_FALSE(countries.IsAllyCountryAsName("Sở và Tề")) << "the list's order decides";
  EXPECT_FALSE(countries.IsAllyCountryAndInWar(8));
  war(7, 1);
  EXPECT_TRUE(countries.IsAllyCountryAndInWar(8) && !countries.IsAllyCountryAndInWar(7));

  countries.SetAllyCountry(record<stUpdateCountryAlly>(number(0)));
  EXPECT_FALSE(countries.GetAllyCountry(id));
  // Id 0 means no ally; the friendliness is stored all the same.
  countries.SetAllyCountryInfo(record<stRtnCountryAllyInfo>(number(0) + number(50)));
  EXPECT_TRUE(!countries.GetAllyCountry(id) && countries.m_allyFriendliness == 50);
}

TEST_F(CountryTest, AsksTheServer) {
  GameServer server;
  // No list has come yet, so the request names country 6, the id for an unknown one.
  countries.RuquestTax();
  countries.SetCountryList(message(number(1, 2) + country(7, "Tề")));
  modelHooks().countryOfMap = [] { return std::string("Tề"); };
  countries.RequestCountrySaveBox();
  CCountry::QuestAllyCountryInfo();
  EXPECT_EQ(server.heard(11), field("\x16\x0C", 6) + number(6, 5));
  EXPECT_EQ(server.heard(34), field("\x16\x0D", 6) + field("\7", 28));
  EXPECT_EQ(server.heard(6), field("\x2D\4", 6));
  modelHooks() = {};
}

}  // namespace
