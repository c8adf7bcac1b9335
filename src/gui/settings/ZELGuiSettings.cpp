// The frame of the settings window, the options page and the hot-key page.
#include "gui/settings/ZELGuiSettings.h"

#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/items/ItemPopup.h"
#include "gui/kit/Widgets.h"
#include "gui/settings/SettingsWidgets.h"
#include "model/safety/ZELSafetyUser.h"
#include "render/effects/ZELMagicEffect.h"
#include "render/map/ZELMapLayer.h"
#include "render/sound/ZELSoundManager.h"
#include "scene/ZELGameScene.h"

using namespace settings;

namespace {

constexpr Size kPanelSize{720, 450};
constexpr int kPopupZ = 9999;
constexpr char kPickerName[] = "__settings_picker__";
constexpr char kEmptySlot[] = "(trống)";

struct TabTexts {
  const char* label;
  const char* title;
};
// Indexed by ZELGuiSettings::Tab, so the order must follow that enum. The labels are broken into
// two lines to fit the narrow tabs; the titles go to the top of the window.
constexpr TabTexts kTabs[] = {{"Thiết\nlập", "Thiết lập"},
                              {"Tự\nđộng", "Hệ thống Auto"},
                              {"Nhặt\nđồ", "Tự động nhặt đồ"},
                              {"Khác", "Phím tắt vật phẩm"}};

struct OptionPlace {
  const option::Flag& option;
  const char* label;
  Vec2 at;
};
constexpr float kColumns[] = {90, 285, 470}, kColumnWidth = 180;
// A row here is enough to have an option shown, loaded and saved, because buildPageOptions makes a
// box of each row and the load and save loops run over those boxes. The rows refer to the flags
// and don't copy them.
const OptionPlace kOptionBoxes[] = {
    {option::kSmooth, "Chế độ mượt", {kColumns[0], 370}},
    {option::kNoSkillEffects, "Tắt hiệu ứng kỹ năng", {kColumns[1], 370}},
    {option::kRejectFriends, "Từ chối lời mời kết bạn", {kColumns[0], 142}},
    {option::kRejectMessages, "Từ chối tin nhắn lạ", {kColumns[1], 142}},
    {option::kShowMonsterName, "Hiện tên Quái", {kColumns[2], 142}},
    {option::kAutoLock, "Tự động khóa màn hình", {kColumns[0], 116}},
    {option::kOpenSound, "Bật âm thanh", {kColumns[1], 116}},
};

// Turns a slider's percentage into a factor: 45 becomes 0.45.
float volumeOf(int percent) { return static_cast<float>(percent) / 100; }

Button* addConfirmButton(Node& parent, const std::string& title, Vec2 at, std::function<void()> onClick) {
  return addScaledButton(parent, title, at, "UI/UIcommon/Button_B2_1.png", "UI/UIcommon/Button_B2_2.png",
                         0.75f, 14, std::move(onClick));
}

Button* addCancelButton(Node& parent, const std::string& title, Vec2 at, std::function<void()> onClick) {
  return addScaledButton(parent, title, at, "UI/UIcommon/Button_B2_3.png", "UI/UIcommon/Button_B1_3.png",
                         0.75f, 14, std::move(onClick));
}

}  // namespace

ZELGuiSettings* ZELGameGuiManager::AddSettingsDlg() {
  return replaceWindow<ZELGuiSettings>({.parent = WindowParent::RunningScene});
}

// With `open` false no window is made. The result is the automatic play object in both cases, not
// the settings window.
ZELGuiAutoAttack* ZELGameGuiManager::AddAutoAttackDlg(bool open) {
  if (open) AddSettingsDlg()->selectTab(ZELGuiSettings::AutoPlayTab);
  return ZELGuiAutoAttack::getInstance();
}

void ZELGuiSettings::applyScreenLockSetting() { app().device.keepScreenOn(!option::kAutoLock.get()); }

bool ZELGuiSettings::init() {
  if (!ZELGuiDialog::init()) return false;
  for (const char* sheet : {"UI/UIcommon.plist", "UI/comm01.plist", "UI/operation_2.plist",
                            "UI/UIcommon/UIcommon.plist", "UI/comm01/comm01.plist"})
    app().pictures.loadAtlas(sheet);

  Panel* const panel = add(Panel::create(kPanelSize), kit::screenCenter(), 10);
  panel->setAnchor({0.5f, 0.5f});
  setLayout(panel);
  kit::addBackground(*panel, "UI/UIcommon/Background_E2.png");
  m_title = kit::addLabel(*panel, "", {.size = 20, .color = kHeaderColor}, {360, 430}, {0.5f, 0.5f}, 2);
  m_title->setName("dlg_title");
  Button* const closeButton = kit::addButton(
      *panel, {.picture = "UI/UIcommon/Close_1 .png", .name = "close"}, {712, 442}, [this] { close(); }, 3);
  closeButton->setAnchor({1, 1});
  closeButton->setScale(0.7f);

  // `page` is a reference, so this fills m_pages. It has to come before the builders below, which
  // add their controls to these nodes.
  for (Node*& page : m_pages) page = panel->add(make<Node>(), {}, 1);
  buildTabBar(*panel);
  buildPageOptions();
  buildPageAuto();
  buildPagePickup();
  buildPageShortcuts();
  addConfirmButton(*panel, "Lưu thiết lập", {290, 50}, [this] { onSaveButton(); });
  addCancelButton(*panel, "Thoát game", {430, 50}, [this] { askToQuit(); });

  // Needs the finished pages: it writes into boxes and sliders that the builders have created.
  // selectTab likewise touches each tab button and page, not just the chosen one.
  onLoadSettings();
  selectTab(OptionsTab);
  whenEvent(ZELGuiAutoAttack::kEventStateChanged, [this] { refreshPlayBoxes(); });
  whenEvent(events::kAccelKeyUpdated, [this] { refreshShortcutSlots(); });
  return true;
}

// Leaving the scene saves, whichever way the window was closed; there is no path here that
// discards the changes.
void ZELGuiSettings::onExit() {
  onSaveSettings();
  // The quit question hangs on the window's parent, so it wouldn't go away with the window. The
  // members are weak pointers: one that was already closed reads as null and is skipped.
  for (const auto& box : {m_listPicker, m_quitQuestion})
    if (box) box->removeFromParent();
  // The picker's callback holds `this`, so it must not stay open longer than the window.
  ZELItemShortcut::closeItemPicker();
  ZELGuiDialog::onExit();
}

// ---- Tabs

void ZELGuiSettings::buildTabBar(Node& panel) {
  for (int tab = 0; tab < TabCount; ++tab) {
    // The tabs run downwards in steps of 89.3: y is 340, 250.7, 161.4 and 72.1.
    Button* const button = kit::addButton(
        panel, {.picture = "UI/UIcommon/Tab_A1_2.png"}, {660, 340 - 89.3f * static_cast<float>(tab)},
        [this, tab] { selectTab(tab); }, 2);
    button->setAnchor(kLeftMiddle);
    button->setScale(0.85f);
    button->setPressZoom(0);
    // selectTab finds the label by this name to recolor it, so the two must stay the same.
    kit::addTextArea(*button, kTabs[tab].label, {.size = 15}, {29.5f, 49}, {52, 80})->setName("tab_label");
    m_tabs[tab] = button;
  }
}

// Pages are only shown or hidden, never rebuilt, so what was typed or ticked on one survives a
// visit to another. An index outside the tabs is ignored and leaves the current page.
void ZELGuiSettings::selectTab(int tab) {
  if (tab < 0 || tab >= TabCount) return;
  m_tab = tab;
  for (int each = 0; each < TabCount; ++each) {
    const bool current = each == tab;
    m_tabs[each]->setPictures(current ? "UI/UIcommon/Tab_A1_1.png" : "UI/UIcommon/Tab_A1_2.png");
    m_tabs[each]->child("tab_label")->setColor(current ? Color3B{255, 245, 200} : Color3B{190, 180, 150});
    m_pages[each]->setVisible(current);
  }
  m_title->setText(kTabs[tab].title);
  // These two pages show data that may have changed while they were hidden, so they are refreshed
  // each time they are opened.
  if (tab == AutoPlayTab) {
    ZELGuiAutoAttack::getInstance()->SetConfig_Skill();
    refreshAutoSkillList();
  } else if (tab == ShortcutTab) {
    refreshShortcutSlots();
  }
}

// ---- Options

void ZELGuiSettings::buildPageOptions() {
  Node& page = *m_pages[OptionsTab];
  addHeader(page, "Cài đặt đồ họa", {70, 400});
  addHeader(page, "Cài đặt âm lượng", {90, 282});
  addHeader(page, "Các thiết lập khác", {90, 170});
  for (const OptionPlace& place : kOptionBoxes)
    m_optionBoxes.push_back({&place.option, createCheckbox(place.label, place.at, page, kColumnWidth)});
  // The disabled boxes are not put into m_optionBoxes, so loading and saving pass them by, and the
  // tick set here is purely for show.
  addDisabledCheckbox("Hình ảnh tinh tế", {kColumns[2], 370}, page);
  addDisabledCheckbox("Hình ảnh cổ điển", {kColumns[0], 342}, page)->setChecked(true);
  // This one works at once through its callback and is not part of onSaveSettings either.
  createAutoCheckbox("Nhận tin thoại", {kColumns[2], 116}, page, ZELVoiceMessage::getInstance()->isEnabled(),
                     [](bool on) { ZELVoiceMessage::getInstance()->setEnabled(on); });
  addSlider(m_zoom, "Phóng to:", 314);
  addSlider(m_music, "Nhạc nền:", 254);
  addSlider(m_effects, "Hiệu ứng:", 228);
  addSlider(m_voice, "Giọng nói:", 202);
}

// `row` must be one of the window's members. The callback keeps a reference to it, and
// onVolumeSliderChanged tells the sliders apart by address, so a local or a copy would not do.
void ZELGuiSettings::addSlider(PercentSlider& row, const std::string& title, float y) {
  Node& page = *m_pages[OptionsTab];
  addText(page, title, {90, y}, 70, {.size = 15, .color = kFieldColor});
  row.slider = createSlider({170, y}, 330, page);
  row.slider->setName("slider " + title);
  row.slider->whenChanged([this, &row](int) { onVolumeSliderChanged(row); });
  row.label = addText(page, "100%", {520, y}, kAnyWidth, {.size = 14, .color = kValueColor});
}

void ZELGuiSettings::PercentSlider::show(int value) const {
  slider->setPercent(value);
  label->setText(textf("%d%%", value));
}

// Gives a preview while the slider moves: the new value is applied to the running game, but
// nothing is put into the options until onSaveSettings. The voice slider has no branch, so moving
// it changes just its label until then.
void ZELGuiSettings::onVolumeSliderChanged(const PercentSlider& row) {
  row.show(row.percent());
  if (&row == &m_zoom) {
    // The window can also be open without a game scene; then the zoom only takes effect through
    // saving.
    if (ZELGameScene* const scene = ZELGameScene::getInstance())
      scene->setCameraScale(option::zoomForPercent(row.percent()));
  } else if (&row == &m_music) {
    playerOptions()._musicVolume = volumeOf(row.percent());
    ZELSoundManager::getInstance()->refreshVolume();
  } else if (&row == &m_effects) {
    playerOptions()._soundVolume = volumeOf(row.percent());
  }
}

void ZELGuiSettings::onLoadSettings() {
  for (const auto& [flag, box] : m_optionBoxes) box->setChecked(flag->get());
  // The game keeps the zoom as a camera scale, so it is converted to a percentage here, the
  // reverse of zoomForPercent above.
  m_zoom.show(option::percentForZoom(option::cameraScale()));
  m_music.show(option::kMusicVolume.get());
  m_effects.show(option::kEffectVolume.get());
  m_voice.show(option::kVoiceVolume.get());
}

// The order matters: first the controls are written to the options, then playerOptions reloads,
// and only then are the map, the effects, the sound and the monster names told to refresh. Moved
// further up, those calls would run before the new values are in place. It runs for the save
// button and again from onExit, so it must stay harmless when repeated.
void ZELGuiSettings::onSaveSettings() {
  for (const auto& [flag, box] : m_optionBoxes) flag->set(box->isChecked());
  option::setCameraPercent(m_zoom.percent());
  option::kMusicVolume.set(m_music.percent());
  option::kEffectVolume.set(m_effects.percent());
  option::kVoiceVolume.set(m_voice.percent());
  app().store.flush();

  playerOptions().load();
  ZELMapLayer::refreshSmoothMode();
  ZELMagicEffect::refreshCastFxSetting();
  ZELSoundManager::getInstance()->refreshVolume();
  app().events.emit(events::kRefreshUnionSept);  // shows or hides the monsters' names
  applyScreenLockSetting();
  onSaveAutoSettings(false);
}

void ZELGuiSettings::onSaveButton() {
  onSaveSettings();
  // onSaveSettings ignores the result of its own flush, so the store is flushed once more to learn
  // whether the settings reached it. A failure is reported on whichever tab is open; on success
  // the automatic play tab leaves the message to its own object.
  if (!app().store.flush())
    ZELGameGuiManager::tellPlayer("Không lưu được thiết lập, có thể ổ đĩa đã đầy.");
  else if (m_tab == AutoPlayTab)
    ZELGuiAutoAttack::getInstance()->OnSaveButtenCleck();
  else
    ZELGameGuiManager::tellPlayer("Đã lưu thiết lập!");
}

void ZELGuiSettings::askToQuit() {
  // One question at a time: m_quitQuestion becomes null again once the dimmer is removed, and the
  // question can then be asked anew. It is added to the parent, so a window that isn't in a scene
  // can't ask.
  if (!parent() || m_quitQuestion) return;
  // Else one could type behind the question, and Return would answer it.
  Node* const dimmer = kit::addDimmer(*parent(), 120, {}, kPopupZ);
  dimmer->setName("quit question");
  m_quitQuestion = dimmer;
  Panel* const box = kit::addBox(*dimmer, {300, 150}, kit::screenCenter(), {20, 20, 40, 230}, 0);
  kit::addBorder(*box, kit::kGoldBorder);
  kit::addLabel(*box, "Bạn có muốn thoát game?", {.size = 16, .color = kHeaderColor}, {150, 100});
  app().touches.addMessage(*box);
  addConfirmButton(*box, "Đồng ý", {90, 35}, [] { app().quit(); })->setKeys({engine::Key::Return});
  // The plain pointer is fine here, since the button that holds this callback is itself inside the
  // dimmer.
  addCancelButton(*box, "Hủy", {210, 35}, [dimmer] {
    dimmer->removeFromParent();
  })->setKeys({engine::Key::Escape});
}

// ---- Item hot keys

void ZELGuiSettings::buildPageShortcuts() {
  Node& page = *m_pages[ShortcutTab];
  const TextStyle hint{.size = 15, .color = kHintColor};
  addHeader(page, "Phím tắt sử dụng vật phẩm", {70, 390});
  addText(page, "Chạm vào một ô để chọn vật phẩm trong hành trang (thứ tự ô 1 → 5).", {90, 360}, 560, hint);
  for (int slot = 0; slot < ZELItemShortcut::kSlotCount; ++slot) {
    // Slots count from 0 in the code and from 1 on the screen: slot 2 stands at x = 310 and is
    // labeled 3.
    const float x = 110 + 100 * static_cast<float>(slot);
    Sprite* const picture = page.add(Sprite::create("UI/operation_2/operation2_shequn_di.png"), {x, 290}, 1);
    picture->setName(textf("shortcut %d", slot + 1));
    picture->whenClicked([this, slot] { pickShortcutItem(slot); });
    kit::addLabel(page, std::to_string(slot + 1), {.size = 15, .color = kHeaderColor}, {x, 324});
    m_slots[slot] = {picture, kit::addTextArea(page, kEmptySlot, {.size = 14}, {x, 256}, {92, 34})};
  }
  // Decided once, while the page is built. If the feature is switched later, the section appears
  // or goes when the window is next opened.
  if (ZELSafetyUser::IsFeatureEnabled()) {
    addHeader(page, "Mã khóa số bảo vệ", {70, 196});
    addText(page, "Khóa rương và bắt nhập mã khi xóa nhân vật.", {90, 166}, kAnyWidth, hint);
    page.add(ZELGameGuiManager::createCommonButton("Mở bảng Bảo vệ tài sản"), {200, 130}, 1)->whenClicked([] {
      ZELGameGuiManager::getInstance()->AddSafeGame();
    });
  }
  // Has to follow the loop above, which fills m_slots; the refresh uses their pictures and labels
  // without checking them.
  refreshShortcutSlots();
}

void ZELGuiSettings::pickShortcutItem(int slot) {
  ZELItemShortcut::showItemPicker(textf("Chọn vật phẩm cho ô %d", slot + 1), [this, slot](uint32_t baseId) {
    // When setSlot returns false, the page is left as it was.
    if (ZELItemShortcut::setSlot(slot, baseId)) refreshShortcutSlots();
  });
}

// Redraws each slot from ZELItemShortcut, which holds the choices; the window keeps no copy. The
// old icon is removed first, or icons would pile up with each refresh.
void ZELGuiSettings::refreshShortcutSlots() {
  for (int slot = 0; slot < ZELItemShortcut::kSlotCount; ++slot) {
    const auto [picture, label] = m_slots[slot];
    picture->removeChildren();
    const uint32_t baseId = ZELItemShortcut::getSlot(slot);
    if (Sprite* const icon = picture->add(ZELItemShortcut::createIcon(baseId), kit::centerOf(*picture), 1)) {
      const float side = std::max(icon->size().width, icon->size().height);
      // Fits the longer side into the slot with 3 to spare at each end: in a slot 56 wide, an icon
      // of 25 by 50 gets the scale 50 / 50 = 1. A picture without a size counts as 32, which
      // avoids dividing by 0.
      icon->setScale((picture->size().width - 6) / (side > 0 ? side : 32));
    }
    const std::string name = ZELItemShortcut::getItemName(baseId);
    // The id 0 means an empty slot. An item whose name isn't found gets a general word, so that
    // the slot doesn't look empty.
    label->setText(!baseId ? kEmptySlot : name.empty() ? "Vật phẩm" : name);
    label->setColor(baseId ? kValueColor : Color3B{150, 150, 150});
  }
}

// ---- The list picker

void ZELGuiSettings::showListPicker(const std::vector<std::string>& items, int selected,
                                    const std::function<void(int)>& onPick) {
  constexpr Size kRow{192, 28};
  // Nothing opens for an empty list, and onPick is not called.
  if (items.empty()) return;
  // The list grows with its rows up to 260: five rows make 5 * 28 + 8 = 148, nine make exactly
  // 260, and from ten on it has to be scrolled. The 8 is a margin of 4 on each side of the list.
  const Size size{200, std::min(kRow.height * static_cast<float>(items.size()) + 8, 260.f)};
  LayerColor* const picker = LayerColor::create({0, 0, 0, 235}, size);
  picker->setPosition(kit::screenCenter() - Vec2{size.width / 2, size.height / 2});
  kit::addBorder(*picker, {255, 255, 0}, 2);
  m_listPicker = picker;

  ListView* const list = picker->add(ListView::create({kRow.width, size.height - 8}), {4, 4});
  for (int index = 0; index < std::ssize(items); ++index) {
    Panel* const row = Panel::create(kRow);
    // The chosen row gets its own color and the others alternate. An index outside the list, such
    // as -1, simply marks no row.
    row->setFill(index == selected ? Color4B{90, 80, 40}
                 : index % 2       ? Color4B{45, 45, 55}
                                   : Color4B{60, 60, 70});
    kit::addFittedLabel(*row, items[index], {.size = 15, .color = kHeaderColor}, kit::centerOf(*row), 184);
    // onPick is copied, since the reference may be gone by the time of the tap. It is called
    // before the picker is removed, because removal may free the row along with this callback.
    row->whenClicked([picker, onPick, index] {
      onPick(index);
      picker->removeFromParent();
    });
    list->append(row);
  }
  openAsPopup(picker, kPickerName, kPopupZ, false);
}
