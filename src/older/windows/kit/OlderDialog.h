#pragma once
// The frame of the older client's windows: a panel with a picture, which closes itself.
//
//   class KuiEscInfo : public OlderDialog {
//    public:
//     static KuiEscInfo* create() { return make<KuiEscInfo>(); }
//     bool init() {
//       if (!OlderDialog::init({.panel = kPanel, .movable = true})) return false;
//       addButton(kQuit, {W / 2, 40}, [this] { close(); })->setName("quit");   // see PanelPlace.h
//       return true;
//     }
//   };
//   world.open(slot::kOptions, KuiEscInfo::create());
#include <functional>
#include <string>

#include "engine/engine.h"
#include "gui/kit/PanelDrag.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/PanelPlace.h"

class OlderDialog : public Layer {
 public:
  virtual void addDialogData() {}  // fills the panel with what the world knows now
  void setcoloseButton(std::function<void(Node* sender)> closed);  // called once, before the dialog goes
  void buttonCallBackFunc(Node* sender = nullptr);                 // tells who opened it, and closes
  Rect getRect(const Node* onPanel) const;                         // on the screen, wherever the panel is
  Node& panel() const { return *m_panel; }
  virtual void touchedBeside(const Touch&) {}     // a touch that no button took
  bool hasKeyAt(Vec2) const;                      // or a text field, at that place of the screen
  void setCanMove(bool can) { m_canMove = can; }  // a movable window stays where it is while this is off

  // Nothing calls this.
  void closePopLayer() { removeFromParent(); }  // closes without telling

 protected:
  struct Look {
    // A sprite or a picture; a plain panel if it is missing. "": `size` and `color` make one.
    std::string panel = "";
    Size size = {};  // (0, 0): that of the picture
    Color4B color = {0, 0, 0, 160};
    Color4B shade = {0, 0, 0, 0};                          // over what lies behind the dialog
    PanelPlace at = {panelSize::W / 2, panelSize::H / 2};  // on the screen
    Vec2 anchor = {0.5f, 0.5f};                            // which point of the panel is there
    bool modal = true;  // takes all touches; otherwise only those on its panel
    bool movable = false;
    bool returns = true;  // dropped with its middle outside the screen, it goes back to its place
  };
  bool init(const Look&);

  // `sprite` is also the key's name. Null if it is empty: some editions of a window lack a key.
  OlderButton* addButton(const std::string& sprite, PanelPlace at, std::function<void()> clicked,
                         OlderButton::Frames = {});
  Label* addText(const std::string& text, PanelPlace at, float size = 14, engine::Color3B color = kWhite);
  void setAnswers(Node* yes,
                  Node* no);  // of a question without a field: Return and Esc press them, if not null
  virtual bool isOnPanel(Vec2 at) const { return m_panel->covers(at); }
  void gained() override;  // a description or a box of this window

 private:
  bool began(const Touch&);
  void ended();

  WeakPtr<Node> m_panel;
  std::function<void(Node*)> m_closed;
  Look m_look;
  Vec2 m_home;
  PanelDrag m_drag;
  bool m_canMove = true;
};
