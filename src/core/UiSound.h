#pragma once
// Short sounds of the older client, by number. Main thread.

namespace engine {
class Audio;
}

extern engine::Audio* __pSound;  // null: no sound
extern float uiSoundVolume;      // 0 to 1

using UI_SOUND_INDEX_UI = int;    // 0 to 7
using UI_SOUND_INDEX_GAME = int;  // 0 to 15
inline constexpr UI_SOUND_INDEX_UI kClickSound = 2;
inline constexpr UI_SOUND_INDEX_UI kPlacedSound = 3;  // a skill or item gets a key for quick use

int UiSoundLoadSetting();  // loads both lists from "\Settings\SoundList.txt"; 0 if it is missing
void UiSoundPlay_Ui(UI_SOUND_INDEX_UI);
void UiSoundPlay_Game(UI_SOUND_INDEX_GAME);
void UiSoundPlay(const char* path);  // a full path
