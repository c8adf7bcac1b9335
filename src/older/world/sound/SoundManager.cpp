/*
 * Plays sound files from the storage folder, either by name or by a number from a list. Both ways
 * look for the file first and stay silent if it is missing or the sound is off. Voices that were
 * started by name are remembered under that name for a later stop. The numbers come from a loaded
 * list, with the built-in names appended behind it, so they mean nothing before LoadSoundList()
 * has run.
 */
#include "older/world/sound/SoundManager.h"

#include <cstdlib>

#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "engine/base/App.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/SafeFiles.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/DisplayOptions.h"

namespace {

constexpr float kVolume = 0.5f;
// The order matters: a name's number is its position here added to the first free number of the
// list.
constexpr const char* kBuiltIn[] = {
    "newysound1.ogg",     "newysound2.ogg",     "newysound-mix.ogg",  "HeroLogin.ogg",
    "HeroLogout.ogg",     "S1-1.ogg",           "S1-2.ogg",           "S1-3.ogg",
    "Openbox.ogg",        "SelectBoxFlash.ogg", "Flashbox.ogg",       "hero-shield.ogg",
    "powerup.ogg",        "M56-0.ogg",          "M56-3.ogg",          "cboZs1_start_m.ogg",
    "cboZs1_start_w.ogg", "cboZs2_start.ogg",   "cboZs3_start_m.ogg", "cboZs3_start_w.ogg",
    "cboZs4_start.ogg",   "cboFs1_start.ogg",   "cboFs1_target.ogg",  "cboFs2_start.ogg",
    "cboFs2_target.ogg",  "cboFs3_start.ogg",   "cboFs3_target.ogg",  "cboFs4_start.ogg",
    "cboFs4_target.ogg",  "cboDs1_start.ogg",   "cboDs1_target.ogg",  "cboDs2_start.ogg",
    "cboDs2_target.ogg",  "cboDs3_start.ogg",   "cboDs3_target.ogg",  "cboDs4_start.ogg",
    "cboDs4_target.ogg"};

Global<SoundManager> manager;

bool isOn() { return __pSound && options->_soundVolume > 0; }

std::string fileOf(const std::string& name) {  // "": none
  const std::string path = engine::pathBelow(m_SDcardDirPathNoLine, name);
  return engine::app().files.exists(path) ? path : "";
}

// The next part of a text that is cut at any of the separators; empty parts are skipped.
std::string takePart(std::string_view& text, const char* separators) {
  // With nothing but separators left, the search gives npos; the limit to the size then removes
  // the whole rest instead of reaching beyond the end.
  text.remove_prefix(std::min(text.find_first_not_of(separators), text.size()));
  std::string part(text.substr(0, text.find_first_of(separators)));
  text.remove_prefix(part.size());
  return part;
}

}  // namespace

SoundManager& SoundManager::GetInstance() { return *manager; }

void SoundManager::MyPlaySound(std::string name) {
  if (!isOn() || name.empty()) return;
  // Changes the characters of the copy in place. The changed name is also the key in m_voices, so
  // MyStopSound() has to do the same before it searches.
  __replaceNmae(name.data());
  const std::string path = fileOf(name);
  if (path.empty()) return;
  // Half of the player's setting: 80 plays at 40. PlaySound() uses the full setting.
  const int voice = __pSound->play(path, false, kVolume * options->_soundVolume);
  if (voice >= 0) m_voices[name] = voice;
}

bool SoundManager::AddSound(const std::string& name) {
  const std::string path = fileOf(name);
  if (!__pSound || path.empty()) return false;
  __pSound->preload(path, [](bool) {});
  // Tells that the file exists, not that the decoding worked, since the callback ignores its
  // result.
  return true;
}

void SoundManager::MyStopSound(std::string name) {
  __replaceNmae(name.data());
  const auto voice = m_voices.find(name);
  if (voice != m_voices.end() && __pSound) __pSound->stop(voice->second);
}

void SoundManager::LoadSoundList(const std::string& path) {
  const auto bytes = engine::app().files.read(path);
  if (!bytes) return;
  // `rest` only points into `bytes`, as `fields` does into `line`; both owners must outlive their
  // views.
  std::string_view rest(reinterpret_cast<const char*>(bytes->data()), bytes->size());
  while (!rest.empty()) {
    const std::string line = takePart(rest, "\r\n");
    std::string_view fields = line;
    const std::string index = takePart(fields, ":\t"), name = takePart(fields, ":\t");
    // A line "12:hit.ogg" gives 12 and "hit.ogg". If a number occurs twice, emplace() keeps the
    // first name.
    if (!index.empty()) m_names.emplace(std::atoi(index.c_str()), name);
  }
  // The map is sorted, so its last key is the largest: after 41 the built-in names start at 42. An
  // empty list or negative numbers give 0.
  const int first = m_names.empty() ? 0 : std::max(0, m_names.rbegin()->first + 1);
  m_count = first;
  for (const char* const name : kBuiltIn) m_names.emplace(m_count++, name);
}

std::string SoundManager::nameOf(int index) const {
  const auto name = m_names.find(index);
  // Numbers may have gaps, so an index below m_count can still have no name.
  return index < 0 || index >= m_count || name == m_names.end() ? "" : name->second;
}

void SoundManager::PlaySound(int index) {
  const std::string name = nameOf(index);
  if (!isOn() || name.empty()) return;
  const std::string path = fileOf("/ogg/" + name);
  // The voice's number isn't kept, so MyStopSound() can't end this one.
  if (!path.empty()) __pSound->play(path, false, options->_soundVolume);
}
