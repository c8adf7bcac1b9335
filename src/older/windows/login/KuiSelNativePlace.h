#pragma once
#include "older/windows/login/LoginScene.h"

// Where a new character is born: a list of cities, each with its picture.
class KuiSelNativePlace : public LoginScene {
 public:
  static Scene* scene();
  bool init();

  void LoadList();
  virtual void mainEnterCallback();
  void mExit();

 protected:
  virtual const char* noneChosen() const { return "G_SEL_NATIVEPLACE_NON"; }
  virtual Scene* nextScene();
  void touchedBeside(const Touch&) override { choose(-1); }

 private:
  struct City {
    int id = 0;
    std::string name, picture;
    WeakPtr<Sprite> row = {};
    WeakPtr<Label> title = {};
  };
  void addRows();
  void choose(int city);  // -1: none

  std::vector<City> m_cities;
  WeakPtr<Node> m_box;
  WeakPtr<Sprite> m_picture;
  int m_city = 0;
};
