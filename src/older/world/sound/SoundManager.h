#pragma once
// Plays the world's sounds by file name at half volume, and by the numbers of a sound list. The world uses it
// when `__sound_model` isn't 0; see PathSounds.h. Main thread.
#include <map>
#include <string>

#include "core/Global.h"

class SoundManager {
 public:
  static SoundManager& GetInstance();

  void MyPlaySound(std::string name);  // below the storage folder

  // Nothing calls these.
  void MyStopSound(std::string name);             // the voice that was started last for it
  static bool AddSound(const std::string& name);  // decodes it ahead; false: no such file
  // A list has lines with a number and a file name, with ":" or a tab between them. Built-in names follow the
  // largest number. A missing file changes nothing.
  void LoadSoundList(const std::string& path);
  void PlaySound(int index);  // of the list; below "ogg/"
  int count() const { return m_count; }
  std::string nameOf(int index) const;  // "": none

 private:
  std::map<std::string, int> m_voices;
  std::map<int, std::string> m_names;
  int m_count = 0;
};
