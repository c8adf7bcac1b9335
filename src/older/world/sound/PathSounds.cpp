/*
 * Starts and stops sounds that are named by their path in the packs. Each one is copied to the
 * storage folder and played from there, and the number of its voice is kept by file id, so that a
 * stop needs just the path.
 */
#include "older/world/sound/PathSounds.h"

#include <unordered_map>

#include "core/Global.h"
#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "core/packs/KPakList.h"
#include "core/text/Translate.h"
#include "engine/system/Audio.h"
#include "engine/system/SafeFiles.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/sound/SoundManager.h"

namespace {

Global<std::unordered_map<uint32_t, int>> voices;  // the engine's numbers, by file id

// The engine plays files, so a packed sound is first written to the storage folder.
std::string fileOf(const SharedText& path) {
  g_StrCopy(m_SDcardDirPathNoLine.c_str(), path.c_str());
  return engine::pathBelow(m_SDcardDirPathNoLine, convertText(path.text(), "gb2312", "utf-8"));
}

}  // namespace

void playSoundFile(const SharedText& path, bool loop) {
  // Loops stay with this file in either mode, so stopSoundFile() can find them.
  if (__sound_model != 0 && !loop) return SoundManager::GetInstance().MyPlaySound(path.text());
  if (path.empty() || !__pSound || m_SDcardDirPath.empty() || options->_soundVolume <= 0) return;
  const int voice = __pSound->play(fileOf(path), loop, options->_soundVolume);
  // A second start of the same path replaces the number, so a later stop ends the newer voice.
  if (voice >= 0) (*voices)[path.fileId()] = voice;
}

void stopSoundFile(const SharedText& path) {
  const auto voice = voices->find(path.fileId());
  if (voice == voices->end()) return;
  if (__pSound) __pSound->stop(voice->second);
  voices->erase(voice);
}
