// The main part of the scene: its two modes, its buttons and the character slots.
#include "login/ZELCreateRoleScene.h"

#include <algorithm>

#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"
#include "login/Backdrop.h"
#include "login/ZELLoginScene.h"
#include "render/sound/ZELSoundManager.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

constexpr float kFade = 0.5f;
constexpr int kBackButtonTag = 999;

// The buttons form a column at the right; the characters and the preview stay clear of it.
constexpr float kButtonWidth = 154, kColumnMargin = 100, kColumnStep = 80;
constexpr Size kSlot{300, 400};
constexpr float kSlotY = 12, kSlotsToColumn = 20;
constexpr float kPreviewFromMiddle = -110;

// Under each figure are a dais and a plate with three lines of text.
constexpr float kDaisBelow = 156, kPlateY = 58, kLineWidth = 228, kLineStep = 24;
struct Marked {
  const char* name;
  const char *plain, *chosen;
};
constexpr Marked kDais{"dais", "UI/denglu/denglu_be_dung_01.png", "UI/denglu/denglu_be_dung_02.png"};
constexpr Marked kPlate{"plate", "UI/denglu/denglu_bang_ten_01.png", "UI/denglu/denglu_bang_ten_02.png"};

// A missing or unreadable layout becomes an empty dialog, so the scene can use both layout
// pointers without null checks and only has to test the single elements it looks up.
std::unique_ptr<ZELGuiParser> layoutOrEmpty(const std::string& file) {
  auto layout = ZELGuiParser::create(file);
  return layout ? std::move(layout) : ZELGuiParser::createFromText("<gui><dialog><controls/></dialog></gui>");
}

// 32 frames or more means 8 directions; use the front one.
Sprite* standingFigure(int face, float step) {
  constexpr int kDirections = 8, kFront = 4, kMinFramesWithDirections = 32;
  ZELPakManager& pictures = *ZELPakManager::getInstance();
  const stResourceLocation location("Login", NewCharacter::genderOf(face), 1);
  int frames = 0;
  // The first sprite is made without directions just to learn the frame count. 40 frames are 8
  // directions of 5, so the figure is made again facing front; 24 frames are too few and 36 don't
  // divide by 8, so those keep the first sprite.
  Sprite* const figure = pictures.createAnimationSprite(location, step, &frames);
  if (frames < kMinFramesWithDirections || frames % kDirections != 0) return figure;
  return pictures.createAnimationSprite(location, step, nullptr, kDirections, kFront);
}

}  // namespace

// This table serves twice: restyleSelectButtons takes the labels from it, and onTouchEnded looks
// up the action for the released id. A button without a row here can look pressed but does
// nothing.
const ZELCreateRoleScene::LayoutButton ZELCreateRoleScene::kButtons[] = {
    {kCreate, "Tạo mới", &Here::onCreateChar},     {kDelete, "Xóa", &Here::onDeleteChar},
    {kEnter, "Vào game", &Here::onEnterGame},      {kBack, "Quay lại", &Here::onReturnToLogin},
    {kConfirm, "Tạo mới", &Here::onConfirmCreate},
};

void CreateRole() { app().scenes.replace(ZELCreateRoleScene::create()); }

// The pointer must lead to kMostCharacters consecutive entries, since that many are copied
// whatever they hold.
void CreateRole(const MobileLogin::SelectUserInfo* slots) {
  app().scenes.replace(ZELCreateRoleScene::createScene({slots, slots + CharacterFlow::kMostCharacters}));
}

ZELCreateRoleScene* ZELCreateRoleScene::create(LoginConnection& connection) {
  return make<ZELCreateRoleScene>(connection);
}

ZELCreateRoleScene* ZELCreateRoleScene::createScene(const Characters& characters,
                                                    LoginConnection& connection) {
  ZELCreateRoleScene* const scene = create(connection);
  // The characters can only go in now, because setCharList passes them to m_flow, which init
  // creates.
  if (scene) scene->setCharList(characters);
  return scene;
}

bool ZELCreateRoleScene::init(LoginConnection& connection) {
  if (!Scene::init()) return false;
  // The flow comes first: the panel reads its choices while it is being built, and showSelectMode
  // reads its character list.
  m_flow = std::make_unique<CharacterFlow>(app().clock, connection, static_cast<CharacterView&>(*this));
  ZELSoundManager::getInstance()->init();
  ZELSoundManager::getInstance()->playBackMusic("login.mp3");
  tasks().every(0, "musicFade", [](float dt) { ZELSoundManager::getInstance()->update(dt); });
  for (const char* sheet : {"UI/commzel-1.plist", "UI/denglu.plist", "UI/UIcommon.plist"})
    app().pictures.loadAtlas(sheet);

  m_root = make<Layer>();
  addChild(m_root);
  cover(*m_root->add(Sprite::create("UI/commzel-1/login_bg_1.png"), {573, 304}, 1));
  addBackButton(connection);
  addLayouts();
  const Vec2 top{size().width / 2, size().height - 50};
  m_statusStrip = m_root->add(Sprite::create("UI/denglu/denglu_dai_tin.png"), top, 19);
  m_statusText = m_root->add(Label::create("", {.size = 24, .color = kYellow, .font = kPlainFont}), top, 20);
  m_characters = make<Node>();
  m_root->addChild(m_characters, 3, "dynamic_char");
  m_preview = m_root->add(make<Node>(), {size().width / 2 + kPreviewFromMiddle, kFigureY}, 3);
  m_root->listen({.began = [this](const Touch& touch) { return onTouchBegan(touch); },
                  .ended = [this](const Touch& touch) { onTouchEnded(touch); },
                  .cancelled = [this](const Touch& touch) { onTouchCancelled(touch); },
                  .swallow = false});
  // This needs m_root and the name field from addLayouts, and must come before showSelectMode,
  // which hides the panel without a null check.
  buildCreateModeCustomUI();
  showSelectMode();
  startUpdates();
  return true;
}

void ZELCreateRoleScene::update(float) { m_flow->update(); }

void ZELCreateRoleScene::addBackButton(LoginConnection& connection) {
  Button* const back =
      m_root->add(Button::create("UI/denglu/denglu_btn_back.png"), {80, size().height - 60}, 100);
  back->setTag(kBackButtonTag);
  // In create mode this only closes the form. In select mode it stops the connection before the
  // login scene takes over. The connection is held by reference, so it must outlive this scene.
  back->whenClicked(kit::oncePerDoubleClick([this, &connection] {
    if (m_creating) return onReturnToLogin();
    connection.stop();
    app().scenes.replace(ZELLoginScene::createScene(), kFade);
  }));
}

// ---- The layouts and their buttons

void ZELCreateRoleScene::addLayouts() {
  m_selectLayout = layoutOrEmpty("gui/roleseldialog.xml");
  m_root->addChild(m_selectLayout->getRootNode(), 5);
  for (const int id : {14, 15, 16, 18, 19, 20, 22})
    if (const auto* unused = m_selectLayout->getElement(id); unused && unused->node)
      unused->node->removeFromParent();
  restyleSelectButtons();

  m_createLayout = layoutOrEmpty("gui/rolecreatedialog.xml");
  m_root->addChild(m_createLayout->getRootNode(), 5);
  m_nameField = m_createLayout->getTextField(41);
  // Confirming the text field does the same as pressing the confirm button.
  if (m_nameField) m_nameField->whenConfirmed([this] { onConfirmCreate(); });
}

void ZELCreateRoleScene::restyleSelectButtons() {
  Frame* const picture = app().pictures.frame("UI/denglu/denglu_button_denglu_di.png");
  // Without the picture the buttons keep their own sprites, the case that layoutRightButtonColumn
  // handles separately.
  if (!picture) return;
  for (const LayoutButton& button : kButtons) {
    ZELGuiParser::Element* const element = m_selectLayout->getElement(button.id);
    if (!element) continue;
    Sprite* const old = element->normalSprite;
    // Position and anchor are read before the old sprite is removed. A button that had no normal
    // sprite starts at the origin with a centred anchor.
    const Vec2 at = old ? old->position() : Vec2{}, anchor = old ? old->anchor() : Vec2{0.5f, 0.5f};
    if (old) old->removeFromParent();
    if (element->pressedSprite) element->pressedSprite->removeFromParent();

    // Both looks hang below one node, so moving or hiding that node takes them along; the pressed
    // look lies above the normal one and stays hidden until needed.
    Node* const node = m_selectLayout->getRootNode()->add(make<Node>(), at, 5);
    const auto addLook = [&](Color3B color, int z) {
      Sprite* const look = node->add(Sprite::create(picture), {}, z);
      look->setAnchor(anchor);
      look->add(Label::create(button.label, {.size = 20, .color = color, .font = kit::kFont}),
                {look->size().width / 2, look->size().height / 2});
      return look;
    };
    element->node = node;
    element->normalSprite = addLook({255, 230, 150}, 1);
    element->pressedSprite = addLook(kWhite, 2);
    element->pressedSprite->setVisible(false);
    // The box is relative to the node, while hits are tested in the layout's coordinates. With the
    // node at {400, 200}, a centred 150 x 60 picture has its box at {-75, -30}, so the hit area
    // starts at {325, 170}.
    const Rect box = element->normalSprite->box();
    element->hitRect = {at.x + box.x, at.y + box.y, box.width, box.height};
  }
}

void ZELCreateRoleScene::layoutRightButtonColumn(const std::vector<int>& ids) {
  // Centres the column vertically. On a screen 640 high, three buttons start from 320 + 160 = 480
  // and land at 400, 320 and 240; two land at 360 and 280. A missing or hidden button still takes
  // up its step, so the others don't move.
  float y = size().height / 2 + static_cast<float>(ids.size() + 1) * kColumnStep / 2;
  for (const int id : ids) {
    y -= kColumnStep;
    ZELGuiParser::Element* const element = m_selectLayout->getElement(id);
    if (!element || !element->node) continue;
    const Sprite* const look = element->normalSprite;
    // The distance from the node to the picture's right edge, so that buttons of different widths
    // or anchors line up on the right. A picture 154 wide with a centred anchor gives 77.
    const float toRightEdge = look ? look->box().width * (1 - look->anchor().x) : kButtonWidth / 2;
    const Vec2 at{size().width - kColumnMargin - toRightEdge, y};
    // The hit area moves by the same distance as the node, so this has to read the old position
    // before setPosition. Repeated calls therefore don't let the two drift apart.
    element->hitRect.x += at.x - element->node->position().x;
    element->hitRect.y += at.y - element->node->position().y;
    element->node->setPosition(at);
    // A button that kept its own pictures has the pressed sprite as a sibling of its node, not as a child.
    if (element->pressedSprite && element->node.get() == look) element->pressedSprite->setPosition(at);
  }
}

// ---- The two modes

// Cancels any press or question: it refers to the old list, so a deletion could hit the wrong character.
void ZELCreateRoleScene::showSelectMode() {
  m_creating = false;
  closePopup();
  showPressed(-1);
  const bool any = !m_flow->charList.empty();
  setStatus(any ? "Chọn nhân vật để tiếp tục" : CharacterFlow::kNoCharacterYet);
  m_createLayout->setVisible(false);
  m_selectLayout->setVisible(true);
  for (const int id : {2, 3}) m_selectLayout->setElementVisible(id, true);
  for (const int id : {kBack, kConfirm}) m_selectLayout->setElementVisible(id, false);
  // Entering and deleting need a character, so an empty list hides both.
  for (const int id : {kEnter, kDelete}) m_selectLayout->setElementVisible(id, any);
  m_selectLayout->setElementVisible(kCreate, m_flow->hasFreeSlot());
  layoutRightButtonColumn({kCreate, kEnter, kDelete});
  m_preview->setVisible(false);
  m_panel->setVisible(false);
  m_characters->setVisible(true);
  displayCharacters();
}

void ZELCreateRoleScene::showCreateMode() {
  m_creating = true;
  setStatus("");
  m_createLayout->setVisible(true);
  for (const int id : {2, 3, 30, 31, 32, 33, 34, 35, 40, 42, 43, 44, 45})
    m_createLayout->setElementVisible(id, false);
  // The select layout stays visible in create mode, because the confirm and back buttons belong to
  // it as well; only its other buttons are hidden.
  for (const int id : {kCreate, kDelete, kEnter}) m_selectLayout->setElementVisible(id, false);
  for (const int id : {kBack, kConfirm}) m_selectLayout->setElementVisible(id, true);
  layoutRightButtonColumn({kConfirm, kBack});
  m_preview->setVisible(true);
  m_panel->setVisible(true);
  m_characters->setVisible(false);
  if (m_nameField) {
    m_nameField->setText("");
    m_nameField->beginEditing();
  }
  choices().setFace(1);
  // The countries are brought up to date before refreshLooks, whose labels index into that list.
  refreshCountryChoices();
  refreshLooks();
}

// ---- The characters

void ZELCreateRoleScene::setCharList(const Characters& characters) {
  m_flow->setCharList(characters);
  // While the form is open the new list is only stored, so typing isn't interrupted; it shows when
  // select mode returns.
  if (!m_creating) showSelectMode();
}

// Side by side in the middle of the screen, or as near to it as the buttons allow.
Rect ZELCreateRoleScene::slotArea(int index) const {
  const float column = size().width - kColumnMargin - kButtonWidth;
  // On a screen 1280 wide the column starts at 1026, so the middle stays at 640 and two slots span
  // 340 to 940. At 1136 the column starts at 882 and the middle moves from 568 to 562, which ends
  // the second slot at 862, 20 short of the buttons. A single character is centred on the same
  // middle.
  const float middle = std::min(size().width / 2, column - kSlotsToColumn - kSlot.width);
  const float left = m_flow->charList.size() == 1 ? middle - kSlot.width / 2 : middle - kSlot.width;
  return {std::round(left) + static_cast<float>(index) * kSlot.width, kSlotY, kSlot.width, kSlot.height};
}

// Drawing and touch handling share this limit, so entries beyond kMostCharacters are neither shown
// nor selectable.
int ZELCreateRoleScene::slotCount() const {
  return static_cast<int>(std::min(m_flow->charList.size(), CharacterFlow::kMostCharacters));
}

void ZELCreateRoleScene::displayCharacters() {
  m_characters->removeChildren();
  for (int index = 0; index < slotCount(); ++index) addCharacter(index);
  markSelection();
}

void ZELCreateRoleScene::addCharacter(int index) {
  const MobileLogin::SelectUserInfo& character = m_flow->charList[index];
  Node* const slot = m_characters->add(make<Node>(), {slotArea(index).x + kSlot.width / 2, 0});
  // markSelection compares this tag with the flow's selectedIndex, so it must be the index in
  // charList.
  slot->setTag(index);
  addDais(*slot, {0, kFigureY});
  // The plate starts without a picture; markSelection supplies it. That method finds dais and
  // plate by name without a null check, so each slot must have both before it runs.
  slot->add(Sprite::create(), {0, kPlateY}, 2)->setName(kPlate.name);

  // The three lines lie around the plate's middle, at 82, 58 and 34.
  float y = kPlateY + kLineStep;
  for (const std::string& line :
       {"Tên: " + character.name.text(), "Quốc gia: " + character.countryName.text(),
        textf("Cấp độ: %u", character.level)}) {
    Label* const label =
        slot->add(Label::create(line, {.size = 20, .outline = 1, .font = kit::kFont}), {0, y}, 10);
    label->setArea({kLineWidth, label->size().height}, Align::Start, Align::Center);
    label->setShrink(true);
    y -= kLineStep;
  }

  // Loads the figures one after the other, so that no frame has to decode both.
  const auto appear = [slot, face = character.face] {
    slot->add(standingFigure(face, kFigureStep), {0, kFigureY}, 1);
  };
  // The first figure appears after 0.1 s and the second after 0.2 s.
  slot->run(act::sequence({act::delay(0.1f * static_cast<float>(index + 1)), act::call(appear)}));
}

void ZELCreateRoleScene::addDais(Node& parent, Vec2 figure) {
  // Starts with the chosen look. In a slot markSelection may change it, but the preview's dais
  // keeps it, since only slots are visited there.
  parent.add(Sprite::create(kDais.chosen), {figure.x, figure.y - kDaisBelow})->setName(kDais.name);
}

void ZELCreateRoleScene::markSelection() {
  for (const Node* slot : m_characters->children()) {
    // An index that matches no slot leaves them all plain.
    const bool isChosen = slot->tag() == m_flow->selectedIndex;
    for (const Marked& part : {kDais, kPlate})
      slot->child<Sprite>(part.name)->setPicture(isChosen ? part.chosen : part.plain);
    for (Node* const part : slot->children())  // those pictures may be missing
      if (auto* const line = dynamic_cast<Label*>(part)) line->setColor(isChosen ? kYellow : kWhite);
  }
}

// ---- Touches that no picture has taken

bool ZELCreateRoleScene::onTouchBegan(const Touch& touch) {
  // Another touch holds a button, or has opened a popup that can't take touches until it is drawn.
  if (m_pressedButton != -1 || m_popup) return false;
  if (app().touches.followsQuickly()) return false;  // the first half may have put another button there
  const Vec2 point = m_root->toOwn(touch.at);
  // Buttons win over the slots. Only a touch on a button is claimed, and its finger id is kept so
  // that other fingers can't release or cancel the press.
  if (const int button = buttonAt(point); button != -1) {
    m_pressingFinger = touch.id;
    showPressed(button);
    return true;
  }
  // A slot is selected as soon as it is touched, so there is no release to wait for and the touch
  // isn't claimed.
  for (int index = 0; !m_creating && index < slotCount(); ++index)
    if (slotArea(index).contains(point)) m_flow->selectedIndex = index;
  markSelection();
  return false;
}

int ZELCreateRoleScene::buttonAt(Vec2 point) const {
  // The select layout is asked first in both modes, because it holds the confirm and back buttons;
  // the create layout counts only while its form is open.
  const int button = m_selectLayout->checkButtonHit(point);
  return button == -1 && m_creating ? m_createLayout->checkButtonHit(point) : button;
}

// A finger that slides off takes the press back.
void ZELCreateRoleScene::onTouchEnded(const Touch& touch) {
  if (touch.id != m_pressingFinger) return;
  // Kept in a local because showPressed(-1) clears the member before the comparison below.
  const int pressed = m_pressedButton;
  showPressed(-1);
  if (buttonAt(m_root->toOwn(touch.at)) != pressed) return;
  for (const LayoutButton& button : kButtons)
    if (button.id == pressed) (this->*button.act)();
}

void ZELCreateRoleScene::onTouchCancelled(const Touch& touch) {
  if (touch.id == m_pressingFinger) showPressed(-1);
}

void ZELCreateRoleScene::showPressed(int id) {
  for (ZELGuiParser* layout : {m_selectLayout.get(), m_createLayout.get()}) {
    // Releases the old button before pressing the new one, so passing the same id again leaves it
    // pressed. Both layouts are told because the id alone doesn't say which one holds the button.
    layout->setButtonState(m_pressedButton, false);
    layout->setButtonState(id, true);
  }
  m_pressedButton = id;
}

void ZELCreateRoleScene::onCreateChar() {
  if (m_flow->stillWaits()) return;  // the answer to a deletion would close the form
  if (m_flow->hasFreeSlot()) {
    showCreateMode();
  } else {
    setStatus("Đã đạt giới hạn 2 nhân vật, không thể tạo thêm!");
  }
}

void ZELCreateRoleScene::onEnterGame() { m_flow->enterGame(); }

void ZELCreateRoleScene::onReturnToLogin() {
  m_flow->stopWaiting();
  if (m_creating) {
    showSelectMode();
  } else {
    app().scenes.replace(ZELLoginScene::createScene(), kFade);
  }
}

// Without a name field an empty name goes through the same check as a typed one.
void ZELCreateRoleScene::onConfirmCreate() { m_flow->checkName(m_nameField ? m_nameField->text() : ""); }

// ---- What the flow shows and asks

void ZELCreateRoleScene::setStatus(const std::string& text) {
  m_statusText->setText(text);
  // The strip is only a background for the text, so an empty status hides it too.
  m_statusStrip->setVisible(!text.empty());
}

void ZELCreateRoleScene::showBox(const std::string& text, const std::string& title) {
  app().device.messageBox(text, title);
  resumeTyping();
}

// Each press beside the name has ended it.
void ZELCreateRoleScene::resumeTyping() {
  if (m_creating && m_nameField) m_nameField->beginEditing();
}

void ZELCreateRoleScene::enterGame(const std::string& characterName) {
  ZELAutoReconnect::getInstance()->rememberCharacter(characterName);
  // If the game scene can't be created, this one stays on screen.
  if (Scene* const game = ZELGameScene::createScene(characterName)) app().scenes.replace(game, kFade);
}

void ZELCreateRoleScene::keepForGame(const Message& message) {
  ZELGameScene::pushUnhandledPacket(message.bytes().data(), message.size());
}
