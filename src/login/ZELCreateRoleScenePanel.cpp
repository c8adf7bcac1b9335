// Create mode: the panel with all choices, and the preview figures.
#include <random>

#include "login/PanelLayout.h"
#include "login/ZELCreateRoleScene.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr int kPortraits = 33, kLastFace = 60;  // the portraits' group in "interfaces"; the last face
constexpr Vec2 kFigureAt{200, 0};               // in the preview node
constexpr float kPreviewDelay = 0.05f, kSmallFigure = 0.8f;

// Returns null for a face without a picture, which buildFaceFrameList uses as its test.
Sprite* portrait(int face) {
  return ZELPakManager::getInstance()->createSprite({"interfaces", kPortraits, face});
}

Vec2 middleOf(const Rect& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }

// Runs the action when the touch ends on the picture, unless the panel has closed meanwhile.
void attachTapHandler(Node& picture, std::function<void()> action) {
  // The touch must both begin and end on the picture, so sliding off before letting go cancels the
  // tap.
  picture.listen({.began = [&picture](const Touch& touch) { return picture.covers(touch.at); },
                  .ended =
                      [&picture, action = std::move(action)](const Touch& touch) {
                        if (picture.isShown() && picture.covers(touch.at)) action();
                      }});
}

// Keeps the order, so a row picked in a dropdown is also the index into the list the names came
// from.
std::vector<std::string> namesOf(const auto& choices) {
  std::vector<std::string> names;
  names.reserve(choices.size());
  for (const auto& choice : choices) names.emplace_back(choice.name);
  return names;
}

}  // namespace

// ---- Building

void ZELCreateRoleScene::buildCreateModeCustomUI() {
  // Depth 6 puts the panel above both layouts, which are at 5.
  m_panel = m_root->add(make<Node>(), {}, 6);
  buildFaceFrameList();
  loadCreatePanelJson();
}

void ZELCreateRoleScene::buildFaceFrameList() {
  std::vector<int> faces;
  // Tries each number and keeps those that have a picture, so gaps in the numbering never reach
  // the choices. Without a picture for face 7 the list goes from 6 straight to 8.
  for (int face = 1; face <= kLastFace; ++face)
    if (portrait(face)) faces.push_back(face);
  choices().setFaces(faces);
}

void ZELCreateRoleScene::loadCreatePanelJson() {
  for (const PanelElement& element : readPanelLayout(app().files.readText("gui/create.json"), size())) {
    Frame* const frame = app().pictures.frame(element.image);
    // An element without its picture is skipped whole, so it gets no role and the member that
    // would refer to it stays null. This is why the refresh methods check theirs.
    if (!frame) continue;
    Sprite* const picture = m_panel->add(Sprite::create(frame), element.position, element.z);
    // Name, anchor, scale and rotation are set before assignRole, which picks the role by name and
    // places labels, holders and popups by the picture's box.
    picture->setName(element.id);
    picture->setAnchor(element.anchor);
    picture->setScale(element.scale);
    picture->setRotation(element.rotation);
    assignRole(*picture);
  }
}

void ZELCreateRoleScene::assignRole(Sprite& picture) {
  static constexpr struct {
    const char* id;
    void (*act)(Here&);
  } kKeys[] = {
      {"Chon_avatar_left", [](Here& scene) { scene.cycleFace(-1); }},
      {"Chon_avatar_right", [](Here& scene) { scene.cycleFace(1); }},
      {"goitinh_nam", [](Here& scene) { scene.setGender(NewCharacter::kMale); }},
      {"goitinh_nu", [](Here& scene) { scene.setGender(NewCharacter::kFemale); }},
      {"doihuong_nv_left", [](Here& scene) { scene.turnPreview(1); }},
      {"doihuong_nv_left_copy", [](Here& scene) { scene.turnPreview(-1); }},
  };
  // Each bar pairs the member that receives its value label with the method that opens its list,
  // so a new bar needs only a row here and a label to fill in refreshBarLabels.
  static constexpr struct {
    const char* id;
    Label* Here::* value;
    void (Here::*open)(Vec2);
  } kBars[] = {
      {"bg_select_kieutoc", &Here::m_hairStyleLabel, &Here::chooseHairStyle},
      {"bg_select_mautoc", &Here::m_hairColorLabel, &Here::chooseHairColor},
      {"bg_select_quocgia", &Here::m_countryLabel, &Here::chooseCountry},
  };

  const std::string& id = picture.name();
  const Rect box = picture.box();
  for (const auto& key : kKeys)
    if (id == key.id)
      attachTapHandler(picture, [this, act = key.act] {
        act(*this);
        // The tap has ended the editing of the name, so it is resumed after the action.
        resumeTyping();
      });
  for (const auto& bar : kBars) {
    if (id != bar.id) continue;
    this->*bar.value = addBarLabels(picture);
    // The list opens from the middle of the bar's upper edge: a box at {100, 50} that is 200 x 40
    // gives {200, 90}.
    const Vec2 top{middleOf(box).x, box.y + box.height};
    attachTapHandler(picture, [this, open = bar.open, top] { (this->*open)(top); });
  }

  const auto addHolder = [&](int above) {
    // Holders are siblings of the picture, not children, so what they hold doesn't take on its
    // scale or rotation. They are placed by its middle and drawn above it.
    return m_panel->add(make<Node>(), middleOf(box), picture.z() + above);
  };
  if (id == "goitinh_nam") m_maleButton = &picture;
  if (id == "goitinh_nu") m_femaleButton = &picture;
  if (id == "Khungvien_avatar") m_portraitHolder = addHolder(1);
  if (id == "khung_nen_nhanvat") {
    m_bodyHolder = addHolder(1);
    // The hair has to lie above the body. Both holders are made together, which lets buildPreview
    // check only one of them.
    m_hairHolder = addHolder(2);
  }
  if (id == "input_tennhanvat") addNameField(picture);
}

Label* ZELCreateRoleScene::addBarLabels(Sprite& bar) {
  const auto [width, height] = bar.size();
  Label* const marker = Label::create("▲", {.size = 18, .color = {220, 190, 120}, .font = kPlainFont});
  bar.add(marker, {0.94f * width, height / 2}, 1)->setAnchor({1, 0.5f});
  Label* const value =
      bar.add(Label::create("", {.size = 20, .font = kPlainFont}), {0.08f * width, height / 2}, 1);
  value->setAnchor({0, 0.5f});
  // The value may reach as far as the marker's left edge, so the marker has to be placed first. On
  // a bar 200 wide the marker ends at 188 and the value starts at 16; a marker 18 wide leaves 188
  // - 18 - 16 = 154 for the text.
  value->setArea({marker->box().x - value->position().x, value->size().height}, Align::Start, Align::Center);
  value->setShrink(true);
  return value;
}

void ZELCreateRoleScene::addNameField(Sprite& frame) {
  if (!m_nameField) return;
  const Rect box = frame.box();
  // The field joins the panel, so it is shown and hidden with it. The handlers set up below use it
  // without a check, relying on the early return above.
  m_panel->add(m_nameField, middleOf(box) - Vec2{50, 0}, frame.z() + 1);
  m_nameField->setStyle({.size = 14, .font = kPlainFont});
  // Passes the same text back in; only the style of the placeholder changes.
  m_nameField->setPlaceholder(m_nameField->placeholder(),
                              {.size = 14, .color = kHintColor, .font = kPlainFont});
  attachTapHandler(frame, [this] { m_nameField->beginEditing(); });

  Sprite* const dice = Sprite::create("UI/denglu/Bg_denglu_name02.png");
  // Leaves a gap of 6 beside the frame. If the frame ends at 500 and the dice is 40 wide, its
  // middle is at 526.
  m_panel->add(dice, {box.x + box.width + dice->size().width / 2 + 6, middleOf(box).y}, frame.z() + 1);
  attachTapHandler(*dice, [this] { onRandomizeName(); });
}

// ---- Choosing

void ZELCreateRoleScene::setGender(NewCharacter::Gender gender) {
  if (choices().setGender(gender)) refreshLooks();
}

void ZELCreateRoleScene::cycleFace(int step) {
  choices().cycleFace(step);
  // Only the portrait depends on the face. The figures are built from gender, hair and direction,
  // so they needn't be loaded again.
  refreshAvatarPortrait();
}

void ZELCreateRoleScene::turnPreview(int step) {
  choices().turn(step);
  updateCreatePreview();
}

void ZELCreateRoleScene::chooseHairStyle(Vec2 point) {
  choices().refreshHairChoices();
  // The list is refreshed and then copied, so a row still means the hair style that was offered
  // even if the choices are rebuilt while the popup is open.
  const std::vector<NewCharacter::Choice> offered = choices().hairChoices;
  showDropdownPopup(point, namesOf(offered), choices().hairIndex(), [this, offered](int row) {
    choices().hairStyleId = offered[row].id;
    refreshLooks();
  });
}

void ZELCreateRoleScene::chooseHairColor(Vec2 point) {
  showDropdownPopup(point, namesOf(NewCharacter::HAIR_COLOR_PRESETS), choices().hairColorIndex,
                    [this](int row) {
                      // The names come straight from the presets in their order, so the row itself
                      // is the index.
                      choices().hairColorIndex = row;
                      refreshLooks();
                    });
}

// The gateway may send a new country list while this one is open, so rows refer to ids.
void ZELCreateRoleScene::chooseCountry(Vec2 point) {
  const std::vector<NewCharacter::Choice> offered = choices().countryChoices;
  showDropdownPopup(point, namesOf(offered), choices().countryIndex, [this, offered](int row) {
    choices().setCountry(offered[row].id);
    refreshBarLabels();
    setStatus("");  // it may ask for a country
  });
}

void ZELCreateRoleScene::onRandomizeName() {
  std::random_device draw;
  m_nameField->setText(randomName(draw(), draw()));
  resumeTyping();
}

// ---- Showing what is chosen

void ZELCreateRoleScene::refreshLooks() {
  // Comes first because the labels and the preview below both read the hair choice.
  choices().refreshHairChoices();
  refreshAvatarPortrait();
  refreshGenderButtons();
  refreshBarLabels();
  updateCreatePreview();
}

void ZELCreateRoleScene::refreshAvatarPortrait() {
  if (!m_portraitHolder) return;
  m_portraitHolder->removeChildren();
  m_portraitHolder->addChild(portrait(choices().faceId));
}

void ZELCreateRoleScene::refreshGenderButtons() {
  const bool male = choices().gender == NewCharacter::kMale;
  // Picture 2 marks the chosen gender and picture 1 the other: for a male character the buttons
  // show nan_02 and nv_01.
  if (m_maleButton) m_maleButton->setPicture(textf("UI/denglu/denglu_btn_nan_0%d.png", male ? 2 : 1));
  if (m_femaleButton) m_femaleButton->setPicture(textf("UI/denglu/denglu_btn_nv_0%d.png", male ? 1 : 2));
}

void ZELCreateRoleScene::refreshCountryChoices() {
  choices().refreshCountryChoices();
  refreshBarLabels();
}

void ZELCreateRoleScene::refreshBarLabels() {
  const NewCharacter& chosen = choices();
  if (m_hairStyleLabel) m_hairStyleLabel->setText(chosen.hairStyleName());
  if (m_hairColorLabel)
    m_hairColorLabel->setText(NewCharacter::HAIR_COLOR_PRESETS[chosen.hairColorIndex].name);
  // countryIndex must lie within countryChoices, so the list has to hold at least one entry
  // whenever this runs.
  if (m_countryLabel) m_countryLabel->setText(chosen.countryChoices[chosen.countryIndex].name);
}

// Delayed slightly, so that the pressed button reacts before anything is decoded. The old figures stay until
// then.
void ZELCreateRoleScene::updateCreatePreview() {
  // Restarts the delay, so quick taps load the figures once. Taps at 0 and 30 ms lead to a single
  // build at about 80 ms.
  m_preview->stopActions();
  m_preview->run(act::sequence({act::delay(kPreviewDelay), act::call([this] { buildPreview(); })}));
}

void ZELCreateRoleScene::buildPreview() {
  const NewCharacter& chosen = choices();
  const auto figure = [&](const stResourceLocation& location) {
    return ZELPakManager::getInstance()->createCharAnimationSprite(location, kFigureStep,
                                                                   chosen.previewDirection, 0, false);
  };
  m_preview->removeChildren();
  addDais(*m_preview, kFigureAt);
  m_preview->add(figure({"login", chosen.gender, 1}), kFigureAt);
  if (!m_bodyHolder) return;

  const auto show = [&](Node& holder, const stResourceLocation& location, Color3B tint) {
    holder.removeChildren();
    Sprite* const part = holder.add(figure(location), {});
    // A figure that can't be made leaves its holder empty, as the old one has already been
    // removed.
    if (!part) return;
    part->setScale(kSmallFigure);
    part->setColor(tint);
  };
  show(*m_bodyHolder, {"body", chosen.gender, 2}, kWhite);
  show(*m_hairHolder, {"hair", chosen.currentHairActionPicID(), 2}, chosen.hairColor());
}
