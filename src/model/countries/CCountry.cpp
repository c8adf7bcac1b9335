/*
 * Keeps what the server tells about the countries and answers questions by id or name. The setters
 * check a message and then replace or merge their part of the one CCountry object; the queries
 * read it and have a separate answer for what hasn't been told yet. The list of countries should
 * arrive first, because names become ids through it. War records also call the model hooks, and
 * the requests for tax and treasury ask a hook on whose map the player stands.
 */
#include "model/countries/CCountry.h"

#include <string.h>

#include <algorithm>

#include "engine/base.h"
#include "model/ModelHooks.h"
#include "protocol/Send.h"

namespace {

constexpr size_t kLongestNote = 254;

CCountry theCountries;

// The last byte of a field is reserved for the NUL.
template <size_t N>
void endText(FixedText<N>& text) {
  text.bytes[N - 1] = 0;
}

// At most 31 bytes, so that the name and its NUL fit the 32 bytes that GetCountryName fills.
template <size_t N>
std::string nameIn(const FixedText<N>& field) {
  return std::string(cutText(field.view(), CCountry::kNameSize - 1));
}

}  // namespace

CCountry* const CCountry::Singleton = &theCountries;

// Builds a fresh object and carries over the list and the default id. A new member is thus
// forgotten by itself, unless it is handed over like these two.
void CCountry::Reset() {
  CCountry next;
  next.m_countries = std::move(m_countries);
  next.m_defaultId = m_defaultId;
  *this = std::move(next);
}

// ---- The list

void CCountry::SetCountryList(const Message& message) {
  const auto* head = message.as<stCountryInfoUserCmd>();
  if (!head) return;
  const auto list = message.list<Country>(sizeof *head, head->count);
  m_countries.assign(list.begin(), list.end());
  for (Country& country : m_countries) endText(country.name);
  // An empty list clears m_countries but leaves the former default id.
  if (!list.empty()) m_defaultId = list.front().id;
}

// The result points into m_countries, so don't keep it beyond the next SetCountryList.
const CCountry::Country* CCountry::withId(uint32_t id) const {
  for (const Country& country : m_countries)
    if (country.id == id) return &country;
  return nullptr;
}

const CCountry::Country* CCountry::named(const char* name) const {
  for (const Country& country : m_countries)
    if (name && country.name.view() == name) return &country;
  return nullptr;
}

bool CCountry::GetDefaultCountryID(uint32_t& id) const {
  if (m_defaultId == kNone) return false;
  id = m_defaultId;
  return true;
}

std::string CCountry::nameOf(uint32_t id) const {
  const Country* const country = withId(id);
  return country ? nameIn(country->name) : "";
}

bool CCountry::GetCountryName(uint32_t id, char* out) const {
  const Country* const country = withId(id);
  if (!country) return false;
  // Zeroes the whole buffer first, because copy writes no NUL of its own.
  std::fill_n(out, kNameSize, '\0');
  nameIn(country->name).copy(out, kNameSize);
  return true;
}

uint32_t CCountry::GetCountryID(const char* name) const {
  const Country* const country = named(name);
  return country ? country->id : kUnknownCountry;
}

// strcasestr needs a NUL, hence the copy. It ignores case in ASCII letters: "Trung lập" matches,
// but "TRUNG LẬP" doesn't, as the bytes of Ậ and ậ differ.
bool CCountry::isNeutralRegion(std::string_view name) {
  return strcasestr(std::string(name).c_str(), "trung lập") != nullptr;
}

bool CCountry::CheckCountry(uint32_t id, const char* name) const {
  const Country* const country = withId(id);
  return country && name && country->name.view() == name;
}

bool CCountry::IsCountryCanLogin(const char* name) const {
  const Country* const country = named(name);
  return country && country->open;
}

// ---- Honour

void CCountry::UpdateCountryStarList(const Message& message) {
  const auto* head = message.as<stUpdateCountryStarCmd>();
  if (!head) return;
  // Merges: a country that the message leaves out keeps its former stars.
  for (const auto& entry : message.list<stUpdateCountryStarCmd::Stars>(sizeof *head, head->count))
    m_stars[uint32_t{entry.countryId}] = entry.stars;
}

bool CCountry::GetCountryStar(uint32_t id, uint32_t& stars) const {
  const auto found = m_stars.find(id);
  if (found == m_stars.end()) return false;
  stars = found->second;
  return true;
}

// ---- Treasury and tax

void CCountry::SetObject(const stFiskCountryUserCmd* record) {
  if (!record) return;
  m_treasury = {.countryId = record->countryId,
                .silver = record->silver,
                .materials = record->materials,
                .supplies = record->supplies};
}

// Gives kUnknownCountry both when the hook has no name and when the name isn't listed. The two
// requests below are sent with that id all the same.
uint32_t CCountry::countryOfMap() const {
  const std::string name = modelHooks().countryOfMap();
  return name.empty() ? kUnknownCountry : GetCountryID(name.c_str());
}

void CCountry::RuquestTax() const { send(stTaxCountryUserCmd{.countryId = countryOfMap()}); }

void CCountry::RequestCountrySaveBox() const { send(stFiskCountryUserCmd{.countryId = countryOfMap()}); }

// ---- Court and army

void CCountry::SetKing(const stUpdateCountryKingUserCmd* record) {
  if (!record) return;
  m_king = nameIn(record->name);
  m_isEmperor = record->emperor == 1;
}

// A null record of a derived type is still null as a CountryOfficer, so the former holder stays.
void CCountry::appoint(std::string& holder, const CountryOfficer* record) {
  if (record) holder = nameIn(record->name);
}

void CCountry::SetNote(const Message& message) {
  if (message.as<stCountryNoteCmd>()) m_note = message.text(sizeof(stCountryNoteCmd), kLongestNote);
}

void CCountry::SetCountryArmyList(const Message& message) {
  const auto* head = message.as<stRtnArmyListUserCmd>();
  if (!head) return;
  const auto list = message.list<stRtnArmyListUserCmd::Army>(sizeof *head, head->count);
  m_armies.assign(list.begin(), list.end());
  for (auto& army : m_armies)
    for (auto* name : {&army.name, &army.city, &army.general}) endText(*name);
}

// ---- War

void CCountry::stDareCountryInfo::UpdateCountryWarFlag(const stSetCountryDareUserCmd& record) {
  wars[uint32_t{record.countryId}] = {record.state, record.won};
}

void CCountry::UpdateCountryWarFlag(const stSetCountryDareUserCmd* record) {
  if (!record) return;
  // Must be read before the update below, which overwrites the former state.
  const auto former = m_dare.wars.find(+record->countryId);
  const bool hadWar = former != m_dare.wars.end() && former->second.state != 0;
  m_dare.UpdateCountryWarFlag(*record);
  const ModelHooks& hooks = modelHooks();
  // Comes after the update, so that whoever asks IsCountryWarState from here gets the new answer.
  hooks.countryWarChanged();
  // With countries 1 and 2 at war, the end for 1 plays nothing, because 2 is still at war; the end
  // for 2 then plays the piece that `won` selects.
  if (record->state == 0) {
    // Some servers tell at each entry that there is no war, and another war may still go on.
    if (hadWar && !IsCountryWarState()) hooks.playMusic(record->won ? "CWarOk.MP3" : "CWarNo.MP3");
    return;
  }
  hooks.playMusic("CWarStart.mp3");
  hooks.playMusic("CWarBj.mp3");
}

bool CCountry::IsCountryWarState() const {
  return std::any_of(m_dare.wars.begin(), m_dare.wars.end(),
                     [](const auto& war) { return war.second.goesOn(); });
}

bool CCountry::IsDareCountryInWar(uint32_t id) const {
  const auto war = m_dare.wars.find(id);
  return war != m_dare.wars.end() && war->second.goesOn();
}

// ---- The ally

void CCountry::SetAllyCountry(const stUpdateCountryAlly* record) {
  if (!record) return;
  // The server's 0 means no ally and becomes kNone. m_isAllyKnown is set even then, which tells
  // "none" from "not told yet".
  m_allyId = record->countryId != 0 ? +record->countryId : kNone;
  m_isAllyKnown = true;
}

void CCountry::SetAllyCountryInfo(const stRtnCountryAllyInfo* record) {
  if (!record) return;
  m_allyId = record->countryId != 0 ? +record->countryId : kNone;
  m_isAllyKnown = true;
  m_allyFriendliness = record->friendliness;
}

bool CCountry::GetAllyCountry(uint32_t& id) const {
  if (m_allyId == kNone) return false;
  id = m_allyId;
  return true;
}

bool CCountry::IsAllyCountryAndInWar(uint32_t id) const {
  // Without the test for kNone, an id of UINT32_MAX would match a missing ally.
  return m_allyId != kNone && id == m_allyId && IsCountryWarState();
}

bool CCountry::IsAllyCountryAsName(const char* text) const {
  if (m_allyId == kNone || !text) return false;
  // The first hit decides: if the text names countries 3 and 5, listed in this order, and 5 is the
  // ally, the answer is false.
  for (const Country& country : m_countries)
    if (std::string_view(text).find(country.name.view()) != std::string_view::npos)
      return country.id == m_allyId;
  return false;
}

void CCountry::QuestAllyCountryInfo() { send(AllyInfoRequest{}); }

// ---- Rankings

void CCountry::rank(Rankings& rankings, const Message& message) {
  const auto* head = message.as<CountryRanking>();
  // The kind is the index of one of two rankings, so anything above 1 is dropped before it is
  // used.
  if (!head || head->kind >= rankings.size()) return;
  const auto list = message.list<CountryRanking::Entry>(sizeof *head, head->count);
  auto& ranking = rankings[head->kind];
  ranking.assign(list.begin(), list.end());
  for (auto& entry : ranking) endText(entry.name);
}
