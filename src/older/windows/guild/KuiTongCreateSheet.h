#pragma once
// The sheet on which a player founds a guild: its name and one of three camps.
#include <array>

#include "older/windows/kit/OlderDialog.h"

class KuiTongCreateSheet : public OlderDialog {
 public:
  struct Style {  // of an edition. Places are lower left corners, but the middle for the field
    const char* panel;
    float scale = 1;
    bool modal = true, movable = false;
    PanelPlace description;
    // Whether it writes the captions of name and camps. The field and the first camp then stand behind them.
    bool hasCaptions = false;
    PanelPlace nameCaption = {}, campCaption = {};
    PanelPlace field;
    Size fieldSize;
    float letters = 16;
    std::array<const char*, 3> camps;       // buttons: justice, evil, balance
    std::array<int, 3> campOrder{1, 2, 3};  // from the left
    PanelPlace firstCamp;
    float campGap = 0;
    const char *confirm, *cancel;
    PanelPlace confirmAt;
    float cancelBehind = 0;  // from the confirming key's left edge; 0: right beside it
    OlderButton::Frames keyFrames = {};
    const char* codePage;  // of the name that the server gets
    bool (*isName)(const std::string& typed, const std::string& sent);
    int mostLetters = 64;      // that can be typed
    const char* refusal = "";  // the title of the box that refuses a name
  };
  static KuiTongCreateSheet* create(const Style& style) { return make<KuiTongCreateSheet>(style); }
  bool init(const Style&);

 private:
  void addCamps(PanelPlace first);
  void choose(int camp);
  void confirm();

  Style m_style;
  WeakPtr<Label> m_description;
  WeakPtr<EditBox> m_name;
  std::array<WeakPtr<Button>, 3> m_camps;
  int m_camp = 0;  // 0: none chosen
};
