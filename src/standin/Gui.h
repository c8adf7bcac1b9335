#pragma once
// Options, loading tips, music and the number pad of the newer client. Main thread.
#include <functional>
#include <string>

#include "engine/engine.h"

class ZELGuiSettings {
 public:
  static void applyScreenLockSetting();  // "opt_auto_lock": the screen may go dark by itself
};

// Short texts for the time in which a map loads. So far they are only fetched, for the loading screen to
// come.
class ZELLoadingTips {
 public:
  static ZELLoadingTips* getInstance();
  void init(const std::string& address);  // once; "": the feed of the web host

 private:
  bool m_started = false;
};

class ZELSoundManager {
 public:
  static ZELSoundManager* getInstance();
  void init();                                  // once; others call it when they need it
  void playBackMusic(const std::string& name);  // ".mp3" when the name has no dot; "": silence
  void stopBackMusic();

 private:
  std::string fileOf(const std::string& name) const;

  bool m_initialised = false;
  std::string m_name;  // of the music that plays or is being loaded
  int m_id = -1;
};

// Digits for a code, shown as "*". It lies over whatever scene is running.
class ZELGuiNumPad : public Layer {
 public:
  using Done = std::function<void(const std::string& digits)>;

  // Closes before it calls back; "Hủy" calls nobody. The extra button is left out without a label. Null:
  // there is no scene.
  static ZELGuiNumPad* show(const std::string& title, const std::string& hint, Done, int minDigits = 1,
                            const std::string& extraLabel = "", std::function<void()> onExtra = {});

  bool init(const std::string& title, const std::string& hint, Done, int minDigits,
            const std::string& extraLabel, std::function<void()> onExtra);

 private:
  void key(Node* panel, const std::string& text, Vec2 at, Size, float textSize, Color3B,
           std::function<void()>);
  void change(const std::string& digits);
  void confirm();

  std::string m_digits;
  size_t m_minDigits = 1;
  Done m_done;
  Label* m_display = nullptr;
  Label* m_message = nullptr;
};
