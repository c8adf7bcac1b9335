#pragma once
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/login/HandOverScene.h"

// The account's characters. A tap chooses one; two quick taps or a key enter the game.
class KuiSelPlayer_new : public HandOverScene {
 public:
  static Scene* scene();
  bool init();

  void mainEnterCallback();
  virtual void mainNewCallback();
  virtual void mainDelCallback();  // asks for the second password
  void mExit() { toStart(); }
  virtual bool EnterGame();

 protected:
  struct Look {
    const char *box, *enter, *create, *erase, *cancel;
    Vec2 keys;  // their middle in the box
    float gap;
    Size area;                   // that a character's picture takes
    float areaY;                 // of its lower edge, from the middle of the screen
    std::array<float, 3> areas;  // their left edges, from the middle
    Vec2 picture;                // in the area
    std::array<Vec2, 3> names;   // in the box
    bool showsAccount;           // the time that is left
  };
  virtual const Look& look() const;

 private:
  void addRole(int role);
  void choose(int role);
  void showAccount();
  void erase(const std::string& secondPassword);

  std::array<WeakPtr<Node>, 3> m_areas;
  std::array<WeakPtr<KuiShowSprite>, 3> m_pictures;
  WeakPtr<Node> m_box;
  int m_role = 0;
};
