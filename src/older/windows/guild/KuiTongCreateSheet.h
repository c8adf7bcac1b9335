#pragma once
// The sheet on which a player founds a guild: its name and one of three camps.
#include <array>

#include "older/windows/kit/OlderDialog.h"

class KuiTongCreateSheet : public OlderDialog {
 public:
  struct Style {  // of an edition; places are from the panel's lower left corner
    const char* panel;
    float scale = 1;
    Vec2 description, field;
    Size fieldSize;
    std::array<const char*, 3> camps;  // buttons: justice, evil, balance
    std::array<Vec2, 3> campsAt;
    const char *confirm, *cancel;
    Vec2 confirmAt, cancelAt;
    Vec2 nameCaption = {}, campCaption = {};  // (0, 0): the pictures have all words
    const char* codePage;                     // of the name that the server gets
    bool (*isName)(const std::string& typed, const std::string& sent);
    int mostLetters = 64;      // that can be typed
    const char* refusal = "";  // the title of the box that refuses a name
    bool movable = false;
  };
  static KuiTongCreateSheet* create(const Style& style) { return make<KuiTongCreateSheet>(style); }
  bool init(const Style&);

 private:
  void choose(int camp);
  void confirm();

  Style m_style;
  WeakPtr<Label> m_description;
  WeakPtr<EditBox> m_name;
  int m_camp = 0;  // 0: none chosen
};
