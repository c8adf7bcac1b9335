#pragma once
// The servers' data about the countries of the game world. It is kept across logins until new data arrives.
// Main thread.
//
// Fixed-size records are passed as `Message::as` returns them; null changes nothing. Records followed by a
// list or a text are passed as the whole message.
#include <array>
#include <map>
#include <string>
#include <vector>

#include "protocol/Countries.h"
#include "protocol/Login.h"

class CCountry {
 public:
  using Country = stCountryInfoUserCmd::Country;
  static constexpr uint32_t kUnknownCountry = 6;  // the id of a name that isn't listed
  static constexpr size_t kNameSize = 32;
  static CCountry* const Singleton;

  // ---- The list. Of two countries with one id or name the first counts.
  void SetCountryList(const Message&);  // a stCountryInfoUserCmd; if it is truncated, what has arrived counts
  std::string nameOf(uint32_t id) const;  // as GetCountryName; empty if it isn't listed
  uint32_t GetCountryID(const char* name) const;
  static bool isNeutralRegion(std::string_view name);  // the country of those who have none
  bool ContainsCountry(const char* name) const { return named(name) != nullptr; }
  bool CheckCountry(uint32_t id, const char* name) const;  // whether id and name match

  // ---- Honour
  void UpdateCountryStarList(const Message&);  // a stUpdateCountryStarCmd
  bool GetCountryStar(uint32_t id, uint32_t& stars) const;

  // ---- Treasury and tax, of the country on whose map the player stands
  uint32_t countryOfMap() const;
  void SetObject(const stFiskCountryUserCmd*);
  void RuquestTax() const;
  void RequestCountrySaveBox() const;

  // ---- Court and army
  void SetKing(const stUpdateCountryKingUserCmd*);
  void SetCatcher(const stUpdateCountryCatcherUserCmd* record) { appoint(m_catcher, record); }
  void SetCatchex(const stUpdateCountryCatchexUserCmd* record) { appoint(m_catchex, record); }
  void SetCensor(const stUpdateCountryCensorUserCmd* record) { appoint(m_censor, record); }
  void SetCensos(const stUpdateCountryCensosUserCmd* record) { appoint(m_censos, record); }
  void SetYuanshuai(const stUpdateCountryYuanshuaiUserCmd* record) { appoint(m_yuanshuai, record); }
  void SetZaixiang(const stUpdateCountryZaixiangUserCmd* record) { appoint(m_zaixiang, record); }
  void SetNote(const Message&);             // a stCountryNoteCmd
  void SetCountryArmyList(const Message&);  // a stRtnArmyListUserCmd

  // ---- War
  struct stDareCountryInfo {
    struct War {
      uint8_t state, won;
      bool goesOn() const { return state == 1; }
    };
    void UpdateCountryWarFlag(const stSetCountryDareUserCmd&);
    std::map<uint32_t, War> wars;  // by country; only those that a message has named
  };
  void UpdateCountryWarFlag(const stSetCountryDareUserCmd*);  // also changes the scene's marks and the music
  bool IsCountryWarState() const;                             // any country
  bool IsDareCountryInWar(uint32_t id) const;

  // ---- The ally
  void SetAllyCountry(const stUpdateCountryAlly*);
  void SetAllyCountryInfo(const stRtnCountryAllyInfo*);
  bool GetAllyCountry(uint32_t& id) const;        // false: there is none
  bool IsAllyCountryAndInWar(uint32_t id) const;  // regardless of which country is at war
  static void QuestAllyCountryInfo();
  bool isAllyKnown() const { return m_isAllyKnown; }  // also that there is none

  // ---- Rankings
  using Rankings = std::array<std::vector<CountryRanking::Entry>, 2>;  // within the country, in the world

  void Reset();  // forgets all but the list of countries

  struct Treasury {
    uint32_t countryId = 0;
    uint64_t silver = 0, materials = 0, supplies = 0;
  };
  std::vector<Country> m_countries;  // in the server's order
  Treasury m_treasury;
  // Percent; set by the handler of the server's reply.
  uint32_t m_taxRate = 0;      // of the country on whose map the player stands
  uint32_t m_rewardShare = 0;  // of the player's own country
  stDareCountryInfo m_dare;
  // Who holds the offices: the ruler, two heads of the police, two censors, the marshal and the chancellor.
  std::string m_king, m_catcher, m_catchex, m_censor, m_censos, m_yuanshuai, m_zaixiang;
  bool m_isEmperor = false;
  std::string m_note;
  std::vector<stRtnArmyListUserCmd::Army> m_armies;
  uint32_t m_allyFriendliness = 0;
  Rankings m_families, m_guilds;

  // Nothing calls these.
  bool GetDefaultCountryID(uint32_t& id) const;       // false: no list has named a country yet
  bool GetCountryName(uint32_t id, char* out) const;  // fills kNameSize bytes; false: `out` is unchanged
  bool IsCountryCanLogin(const char* name) const;
  bool IsAllyCountryAsName(const char* text) const;  // for the first listed country whose name is in the text
  void SetSeptSort(const Message& message) { rank(m_families, message); }  // a stRtnSeptSort
  void SetUnionSort(const Message& message) { rank(m_guilds, message); }   // a stRtnUnionSort

 private:
  static constexpr uint32_t kNone = UINT32_MAX;

  const Country* withId(uint32_t id) const;
  const Country* named(const char* name) const;
  static void appoint(std::string& holder, const CountryOfficer*);
  static void rank(Rankings&, const Message&);

  uint32_t m_defaultId = kNone, m_allyId = kNone;
  bool m_isAllyKnown = false;
  std::map<uint32_t, uint32_t> m_stars;  // by country
};
