#pragma once
// The screen between login and game. Select mode shows the account's characters, create mode the panel for a
// new one. CharacterFlow talks to the gateway; NewCharacter holds the choices.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "gui/kit/ZELGuiParser.h"
#include "login/CharacterFlow.h"

class ZELCreateRoleScene : public Scene, private CharacterView {
 public:
  using Characters = CharacterFlow::Characters;

  static ZELCreateRoleScene* create(LoginConnection& = gameConnection());  // without characters
  static ZELCreateRoleScene* createScene(const Characters&, LoginConnection& = gameConnection());
  bool init(LoginConnection&);
  void update(float dt) override;

  void setCharList(const Characters&);

  void onCreateChar();
  void onDeleteChar();
  void onEnterGame();
  void onReturnToLogin();  // in create mode: returns to select mode
  void onConfirmCreate();
  void askProtectCode();  // the last step of a deletion, where accounts are protected

 private:
  using Here = ZELCreateRoleScene;
  static constexpr char kPlainFont[] = "fonts/Roboto.ttf";
  static constexpr Color3B kHintColor{169, 159, 136};
  static constexpr float kFigureStep = 0.12f;  // seconds
  static constexpr float kFigureY = 300;       // the middle of the large figures

  // The buttons of the layouts, by their ids there.
  enum ButtonId { kCreate = 7, kDelete = 9, kEnter = 11, kBack = 12, kConfirm = 13 };
  struct LayoutButton {
    ButtonId id;
    const char* label;
    void (Here::*act)();
  };
  static const LayoutButton kButtons[];

  void addBackButton(LoginConnection&);
  void addLayouts();
  void restyleSelectButtons();
  void layoutRightButtonColumn(const std::vector<int>& ids);
  void showCreateMode();

  bool onTouchBegan(const Touch&);
  void onTouchEnded(const Touch&);
  void onTouchCancelled(const Touch&);
  int buttonAt(Vec2) const;  // -1: none
  void showPressed(int id);  // -1: none

  // ---- The characters
  void displayCharacters();
  void addCharacter(int index);
  void markSelection();
  Rect slotArea(int index) const;
  int slotCount() const;
  static void addDais(Node& parent, Vec2 figure);

  // ---- The creation panel
  void buildCreateModeCustomUI();
  void buildFaceFrameList();
  void loadCreatePanelJson();
  void assignRole(Sprite&);                 // assigns the sprite's function by its name
  static Label* addBarLabels(Sprite& bar);  // returns the value label
  void addNameField(Sprite& frame);
  void setGender(NewCharacter::Gender);
  void cycleFace(int step);
  void turnPreview(int step);
  void chooseHairStyle(Vec2 point);
  void chooseHairColor(Vec2 point);
  void chooseCountry(Vec2 point);
  void onRandomizeName();
  void refreshLooks();
  void refreshAvatarPortrait();
  void refreshGenderButtons();
  void refreshBarLabels();
  void updateCreatePreview();
  void buildPreview();
  NewCharacter& choices() { return m_flow->choices; }

  // ---- What lies above, one at a time
  Panel* openPopup(uint8_t darkness);
  void closePopup();
  void resumeTyping();  // of the new character's name
  void showDropdownPopup(Vec2 point, const std::vector<std::string>& texts, int markedIndex,
                         const std::function<void(int row)>& chosen);
  void askProtectCodeThenDelete();

  // ---- What the flow shows and asks
  void setStatus(const std::string&) override;
  void showBox(const std::string& text, const std::string& title) override;
  void showSelectMode() override;
  void refreshCountryChoices() override;
  void enterGame(const std::string& characterName) override;
  void keepForGame(const Message&) override;

  std::unique_ptr<CharacterFlow> m_flow;
  bool m_creating = false;
  int m_pressedButton = -1, m_pressingFinger = -1;

  Node* m_root = nullptr;
  Label* m_statusText = nullptr;
  Sprite* m_statusStrip = nullptr;
  std::unique_ptr<ZELGuiParser> m_selectLayout, m_createLayout;  // empty ones for missing files
  Node* m_characters = nullptr;
  WeakPtr<Node> m_popup;

  Node* m_panel = nullptr;
  Node* m_preview = nullptr;
  // Each is null if the layouts lack it.
  TextField* m_nameField = nullptr;
  Node *m_portraitHolder = nullptr, *m_bodyHolder = nullptr, *m_hairHolder = nullptr;
  Sprite *m_maleButton = nullptr, *m_femaleButton = nullptr;
  Label *m_hairStyleLabel = nullptr, *m_hairColorLabel = nullptr, *m_countryLabel = nullptr;
};

// Nothing calls these but app/unused. They open the scene at once, without a fade: with no
// character or with the two given slots.
void CreateRole();
void CreateRole(const MobileLogin::SelectUserInfo* slots);
