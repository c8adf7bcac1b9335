#pragma once
// The player's options: their keys in `app().store` with the defaults, and the four that are mirrored in
// memory.

namespace option {

struct Flag {
  const char* key;
  bool defaultValue;
  bool get() const;
  void set(bool) const;
};

struct Percent {
  const char* key;
  int defaultValue;
  int get() const;
  void set(int) const;
};

inline constexpr Flag kSmooth{"opt_smooth", false};
inline constexpr Flag kNoSkillEffects{"opt_no_skill_fx", false};
inline constexpr Flag kOpenSound{"opt_open_sound", true};
inline constexpr Flag kRejectFriends{"opt_reject_friend", false};
inline constexpr Flag kRejectMessages{"opt_reject_msg", false};
inline constexpr Flag kShowMonsterName{"opt_show_monster_name", true};
inline constexpr Flag kAutoLock{"opt_auto_lock", false};
inline constexpr Flag kAutoJoinTeam{"opt_auto_in_team", false};
inline constexpr Percent kMusicVolume{"opt_bgm_vol", 100};
inline constexpr Percent kEffectVolume{"opt_sfx_vol", 100};
inline constexpr Percent kVoiceVolume{"opt_voice_vol", 100};

// The camera's zoom, 0.5 to 1, and the percentage that its slider shows.
float cameraScale();  // as stored, not clamped
void setCameraPercent(int percent);
float zoomForPercent(int percent);
int percentForZoom(float zoom);

}  // namespace option

// These keep their start values until `load`, which the program first calls when it starts.
struct PlayerOptions {
  bool _openSound = true;
  float _musicVolume = 0.5f;
  float _soundVolume = 0.5f;
  bool _showMonsterName = true;

  void load();
};

PlayerOptions& playerOptions();
