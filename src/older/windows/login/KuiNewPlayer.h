#pragma once
#include "older/windows/kit/KuiShowSprite.h"
#include "older/windows/login/HandOverScene.h"

// Creates a character: series, sex and name. It enters the game at once.
class KuiNewPlayer : public HandOverScene {
 public:
  static Scene* scene();
  bool init();

  virtual void mainEnterCallback();
  void mExit();
  virtual void mSellistCallBack(int series);
  bool CreateRole();
  void AcceptNetMsg(const Message&) override;
  void ProcessCreateRoleResponse(const Message&);

  // Nothing calls these.
  // A figure of the chosen series and sex as an animation, which the picture cache keeps. `picture` is that
  // of GetRoleImageName. Null: it is missing.
  Animation* creatSpranimation(int picture) const;
  static int _GetBig5Count(std::string_view text);  // bytes that may begin a Chinese letter in Big5

 protected:
  virtual std::string checkedName();  // "": it has been refused
  virtual std::string typedName() const;
  void onBack(const char* key) override;
  void chooseSex(bool isWoman);
  void showSexes(bool man, bool woman);
  void limitName(int letters) { m_field->setMaxLength(letters); }

  int m_series = 0;
  bool m_isWoman = false;
  std::string m_name;  // as it is sent

 private:
  struct Person {
    WeakPtr<Node> area;
    WeakPtr<KuiShowSprite> picture;
  };
  void addPerson(bool isWoman, float x);
  void addSeries(Node& box);
  Button* makeSeriesKey(int series);
  void markSeries();  // the chosen one's key

  std::array<Person, 2> m_people;  // man, woman
  std::vector<Button*> m_seriesKeys;
  WeakPtr<EditBox> m_field;
  WeakPtr<Button> m_confirm;
};
