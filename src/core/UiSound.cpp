/*
 * Plays short sounds by their number in one of two fixed tables. UiSoundLoadSetting fills the
 * tables from the list file and has to run first; the play functions then ignore a number outside
 * the table, build a path on disk and pass it to the audio object.
 */
#include "core/UiSound.h"

#include <cstring>
#include <string>

#include "core/files/Paths.h"
#include "core/settings/KIniFile.h"
#include "engine/engine.h"

engine::Audio* __pSound = nullptr;
float uiSoundVolume = 1;

namespace {

using Name = char[80];
Name s_interface[8], s_game[16];

template <size_t N>
void load(const KIniFile& list, const char* section, Name (&names)[N]) {
  for (size_t i = 0; i < N; ++i) {
    Name name;
    list.GetString(section, std::to_string(i).c_str(), "", name, sizeof name);
    // Searched before backslashes are converted, so only a forward slash ends the dropped folder:
    // "a/b\c.wav" is kept as "b/c.wav".
    const char* const slash = std::strchr(name, '/');  // the first folder isn't part of the path
    TextBuffer(names[i]).set(slash ? slash + 1 : name);
    __replaceNmae(names[i]);
  }
}

template <size_t N>
void play(const Name (&names)[N], int index) {
  if (index >= 0 && index < static_cast<int>(N))
    UiSoundPlay(placeOnDisk(m_SDcardDirPath + names[index]).c_str());
}

}  // namespace

int UiSoundLoadSetting() {
  KIniFile list;
  if (!list.Load("\\Settings\\SoundList.txt")) return 0;
  load(list, "Ui", s_interface);
  load(list, "Game", s_game);
  return 1;
}

void UiSoundPlay_Ui(UI_SOUND_INDEX_UI index) { play(s_interface, index); }
void UiSoundPlay_Game(UI_SOUND_INDEX_GAME index) { play(s_game, index); }

void UiSoundPlay(const char* path) {
  if (__pSound && path && *path && uiSoundVolume > 0) __pSound->play(path, false, uiSoundVolume);
}
