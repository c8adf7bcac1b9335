#pragma once
// What the scenes of the older login have in common: the backdrop with falling leaves, keys made of sprites,
// and message boxes. The Vietnamese edition's scenes derive from the plain ones.
#include <functional>
#include <string>

#include "engine/engine.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/login/LoginSkin.h"

class LoginScene : public Layer {
 public:
  static void stopMusic();          // it plays on from scene to scene
  static void updateMusicVolume();  // to the chosen one

 protected:
  struct Backdrop {
    const char* section;               // of the file that may name another picture
    const char* LoginSkin::* picture;  // without that file
    bool wide;                         // the leaves fall over the whole scene
  };
  static constexpr Backdrop kFirst{"Login", &LoginSkin::firstGround, false};  // up to the account's name
  static constexpr Backdrop kBirthplace{"Login2", &LoginSkin::placeGround, true};
  static constexpr Backdrop kLater{"Login2", &LoginSkin::laterGround, true};

  template <class T>
  static Scene* sceneOf() {  // a scene with that layer; it stays empty if the layer can't be made
    Scene* const scene = make<Scene>();
    if (T* const layer = make<T>()) scene->addChild(layer);
    return scene;
  }
  bool init(const Backdrop&);
  void addLogo();

  // From the frames normal, disabled and pressed of a sprite. Null without it.
  static Button* makeKey(const std::string& sprite, const std::string& name, std::function<void()> clicked,
                         int pressed = 2);
  // A row or column around that point, of the keys that exist.
  static void addMenu(Node& to, const std::vector<Button*>&, Vec2 at, bool down, float gap);

  // In a box that a tap closes; the newest replaces the others. The cursor then goes to `m_cursorField`.
  void say(const std::string& text);
  void sayKey(const char* key);  // a text of the core
  void sayAgain();               // the newest, which a tap has closed: it still waits for the answer
  void stopSaying();

  virtual void touchedBeside(const Touch&) {}  // a touch that no key took

  virtual Scene* startScene();  // of this edition, as the next one
  virtual Scene* characters();  // of the account that is logged in
  virtual const LoginSkin& skin() const { return kPlainSkin; }
  virtual const char* leaves() const;  // the sprite of falling leaves
  void toStart(const char* key = "");  // closes both connections; the text's box outlives the scene
  static void open(Scene*);            // instead of the running scene
  WeakPtr<EditBox> m_cursorField;
  Vec2 middle() const { return {size().width / 2, size().height / 2}; }

 private:
  std::string m_said;
};
