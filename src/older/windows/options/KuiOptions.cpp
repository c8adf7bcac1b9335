/*
 * Lays out sliders, switches and keys from tables whose rows point to fields of DisplayOptions, so
 * the same code reads, shows and changes each of them. The shared options object holds the values,
 * and KuiOptions::apply passes on those that need a push. The window serves both the login and a
 * running game: only the login reads the settings anew, and only the game adds the keys for
 * resetting, staying online and logging out.
 */
#include "older/windows/options/KuiOptions.h"

#include "older/windows/chat/AskPlayer.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/login/LoginScene.h"
#include "older/windows/login/StartOptions.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/sound/KMapMusic.h"

struct KuiOptions::Level {
  const char *name, *text;  // the text has the number
  // A pointer to the field, not to a value: it is joined with the shared options at each use and
  // also serves to tell the rows apart.
  float DisplayOptions::* value;
  // The slider works in percent between least and most; shownTimes only scales the number in the
  // text, so a volume of 0.5 is shown as 50 and a frame rate as it is.
  float least, most, shownTimes;
  PanelPlace at;  // of its upper edge's middle
  bool hidden = false;

  // For the frame rate, 40 percent gives 30 + 0.4 * 60 = 54.
  float valueAt(int percent) const { return least + static_cast<float>(percent) / 100 * (most - least); }
};

namespace {

using namespace panelSize;
constexpr PanelLength kLevelsX = W / 2 - 206, kSwitchesX = W / 2 + 14, kMoreSwitchesX = W / 2 + 214;
constexpr PanelPlace kKeys{W / 2, 70}, kOnlyKey{W / 2 + 350, 70};
constexpr Color4B kSheet{255, 255, 255, 120};
constexpr engine::Color3B kGray{140, 140, 140};  // of what has no effect
constexpr float kSliderScale = 0.7f;
constexpr Vec2 kSliderText{-20, 15}, kSwitchText{40, 7};  // of the text's lower corner beside it

struct Switch {
  const char* text;
  bool DisplayOptions::* value;
  PanelPlace at;
};
constexpr Switch kSwitches[] = {
    {"ẩn npc", &DisplayOptions::nIsHideNpc, {kSwitchesX, 380}},
    {"ẩn người chơi", &DisplayOptions::nIsHidePlayer, {kSwitchesX, 340}},
    {"ẩn tên nhân vật", &DisplayOptions::nIsHideName, {kSwitchesX, 300}},
    {"ẩn kỹ năng", &DisplayOptions::nIsHideMis, {kSwitchesX, 260}},
    {"ẩn nhà và cây", &DisplayOptions::nIsHideTreeAndBuilding, {kSwitchesX, 220}},
    {"Người chơi giống nhau", &DisplayOptions::nIsShowSamePlayer, {kMoreSwitchesX, 380}},
    {"Kỹ năng giống nhau", &DisplayOptions::nIsShowSameMissle, {kMoreSwitchesX, 340}},
    {"Tự khởi động Auto Play", &DisplayOptions::nIsOpenAutoPlay, {kMoreSwitchesX, 300}}};

// The common look has replaced what they wear, so the server is asked again.
void showOwnLooks() {
  // Slot 0 is left out; of the others, only those in use by players are asked for.
  for (int i = 1; Npc->isSlot(i); ++i) {
    if (!Npc->isUsed(i) || Npc[i].m_Kind != NpcKind::kPlayer) continue;
    Npc[i].m_BianShen = 0;
    ask(request::SeeAgain{i});
  }
}

}  // namespace

// What the world doesn't read by itself.
void KuiOptions::apply(float DisplayOptions::* value) {
  // Sound volume and zoom are taken from the options, not from the caller, so the new value must
  // be stored there before this call. At the login there is no world to scale. Fields not named
  // here need no push.
  if (value == &DisplayOptions::_musicVolume) LoginScene::updateMusicVolume();
  if (value == &DisplayOptions::_soundVolume) g_MapMusic->SetGameVolume(options->_soundVolume);
  if (value == &DisplayOptions::_ScaleZoom && g_GameWorld) g_GameWorld->scaleKgameWorld(options->_ScaleZoom);
}

const std::array<KuiOptions::Level, 4> KuiOptions::kLevels{
    {{"music", "Nhạc nền(%.0f%%)", &DisplayOptions::_musicVolume, 0, 1, 100, {kLevelsX, 400}},
     {"sound", "Âm thanh(%.0f%%)", &DisplayOptions::_soundVolume, 0, 1, 100, {kLevelsX, 350}},
     {"zoom", "Thu phóng(%.0f%%)", &DisplayOptions::_ScaleZoom, 0.75f, 1.5f, 100, {kLevelsX, 300}, true},
     {"frames", "FPS GAME(%.0f)", &DisplayOptions::_LimitFPS, 30, 90, 1, {kLevelsX, 250}}}};

Node* makeStartOptions(std::function<void(Node*)> closed) {
  KuiOptions* const shown = KuiOptions::create(false);
  // The handler runs when the window closes, so the login can react to it.
  shown->setcoloseButton(std::move(closed));
  return shown;
}

bool KuiOptions::init(bool full) {
  if (!OlderDialog::init({.size = app().screen.visibleSize(), .color = kSheet})) return false;
  // The last game may have reset them. During a game the file may hold another client's.
  if (!full) options->read();
  addLevels(full);
  addSwitches();
  addMemoryBox();
  addKeys(full);
  return true;
}

void KuiOptions::addLevels(bool inGame) {
  for (const Level& level : kLevels) {
    const bool hasEffect =
        !inGame || level.value != &DisplayOptions::_musicVolume;  // only the login has music
    Slider* const slider =
        Slider::create("slider/slider_bg.png", "slider/slider_bar.png", "slider/slider_ball.png");
    slider->setName(level.name);
    slider->setVisible(!level.hidden);
    slider->setEnabled(hasEffect);
    if (!hasEffect) slider->setColor(kGray);
    slider->setScale(kSliderScale);
    // The place in the table is the middle of the upper edge, so the slider hangs down from it.
    slider->setAnchor({0.5f, 1});
    const Vec2 at = level.at.on(size());
    panel().add(slider, at, 1);
    // The lower left corner as drawn. The size is taken without the scale, so it is multiplied
    // here: a slider of 200 by 20 reaches 70 to the left and 14 down.
    const Vec2 corner = at - Vec2{slider->size().width / 2, slider->size().height} * kSliderScale;
    Label* const text = panel().add(Label::create("", olderText(hasEffect ? kWhite : kGray, 14)),
                                    corner + kSliderText * kSliderScale, 1);
    // The text ends at its point and grows to the left, away from the slider, however long the
    // number gets.
    text->setAnchor({1, 0});
    text->setVisible(!level.hidden);
    // The handlers outlive this loop. They may refer to the row because the table is static, while
    // the text's pointer is copied.
    const auto show = [text, &level] {
      text->setText(textf(level.text, static_cast<double>((*options).*level.value * level.shownTimes)));
    };
    // The reverse of valueAt: 54 frames give (54 - 30) / 60 * 100 = 40. Set before a handler is
    // attached, so opening the window doesn't put a rounded value into the options.
    slider->setPercent(static_cast<int>(
        std::lround(((*options).*level.value - level.least) / (level.most - level.least) * 100)));
    slider->whenChanged([&level, show](int percent) {
      options->apply(level.value, level.valueAt(percent));
      // After options->apply, since this reads the value back from there.
      apply(level.value);
      show();
    });
    slider->whenTouched([slider, &level](engine::TouchPhase phase, const Touch&) {
      const bool letGo = phase == engine::TouchPhase::Ended || phase == engine::TouchPhase::Cancelled;
      // While the slider moves, the value only goes through options->apply; set is called once,
      // when the finger lifts or the touch is cancelled.
      if (letGo) options->set(level.value, level.valueAt(slider->percent()));
    });
    show();
  }
}

void KuiOptions::addSwitches() {
  for (const Switch& row : kSwitches) {
    const bool hasEffect = row.value != &DisplayOptions::nIsShowSameMissle;  // nothing reads it
    Button* const box = OlderButton::create();
    box->setEnabled(hasEffect);
    const auto show = [box, &row] {
      // The same picture serves for both states of the button, so the box shows the option and not
      // the press.
      const std::string picture = (*options).*row.value ? "ui/checkbox/002.png" : "ui/checkbox/001.png";
      box->setPictures(picture, picture);
    };
    show();
    box->setName(row.text);
    box->whenClicked([&row, show] {
      options->set(row.value, !((*options).*row.value));
      // Tested after the change: only switching the common look off has to bring back the players'
      // own.
      if (row.value == &DisplayOptions::nIsShowSamePlayer && !options->nIsShowSamePlayer) showOwnLooks();
      show();
    });
    panel().add(box, row.at.on(size()), 1);
    box->add(Label::create(row.text, olderText(hasEffect ? kWhite : kGray, 14)), kSwitchText, 1)
        ->setAnchor({});
  }
}

// Nobody sees it; it frees what no picture on the screen needs.
void KuiOptions::addMemoryBox() {
  CheckBox* const box = panel().add(CheckBox::create("ui/checkbox/001.png", "ui/checkbox/002.png"),
                                    PanelPlace{kSwitchesX, 180}.on(size()), 1);
  box->setName("Test GM");
  box->setVisible(false);
  box->whenChanged([](bool checked) {
    // Only ticking the box does the work; clearing it does nothing.
    if (!checked) return;
    app().pictures.dropUnused();
    showBox("Fix giai phong bo nho");
  });
}

// The key that closes the window is there in both cases; the other three act on a running game.
// The keys are collected first because their row depends on how many there are.
void KuiOptions::addKeys(bool full) {
  std::vector<Node*> keys;
  const auto add = [&](const char* text, std::function<void()> clicked) {
    Button* const key = OlderButton::create("ui/textbg_1.png", "ui/textbg_2.png");
    key->setTitle(text, olderText(kWhite, 14));
    key->whenClicked(std::move(clicked));
    panel().addChild(key, 1);
    keys.push_back(key);
  };
  if (full) {
    add("Xóa các thiết đặt", [this] {
      askPlayer("Xóa thiết đặt và các phím võ công, rồi đăng xuất?", "Xóa",
                [this, keep = RefPtr<Node>(this)] { delConfigCallBackFunc(); });
    });
    add("Rời mạng ủy thác", [this] { btnUyThacBackFunc(); });
    add("Đăng xuất", [this] { btnLogoutBackFunc(); });
  }
  add("Đóng lại", [this] { buttonCallBackFunc(); });
  // Arranges the keys relative to each other; the loop below then shifts the whole row to its
  // place.
  engine::lineUp(keys, false, 11);
  const Vec2 middle = (full ? kKeys : kOnlyKey).on(size());
  for (Node* key : keys) key->setPosition(key->position() + middle);
}

// All settings of this character and of the program. The volumes change at once, the others hold from the
// next login on.
void KuiOptions::delConfigCallBackFunc() {
  // Without a running game nothing is deleted, so settings can't be lost without the logout that
  // follows.
  if (!g_pCoreShell || !g_GameWorld) return;
  DisplayOptions::forget();
  for (float DisplayOptions::* const volume :
       {&DisplayOptions::_musicVolume, &DisplayOptions::_soundVolume}) {
    // The default comes from a fresh DisplayOptions. It is stored first, then apply passes it on
    // to the sound.
    options->apply(volume, DisplayOptions{}.*volume);
    apply(volume);
  }
  AttackKeys::forget();
  btnLogoutBackFunc();
  // Comes last and through the device, since the game's own windows are being left.
  app().device.messageBox("Đã xóa các thiết đặt. Vui lòng vào lại.", coreText("G_TITLE_HELP"));
}

void KuiOptions::btnUyThacBackFunc() {
  if (!g_pCoreShell || !g_GameWorld) return;
  // Only the request is sent and the window closed; unlike the logout, this doesn't quit the game
  // from here.
  ask(request::PlayOffline{});
  buttonCallBackFunc();
}

void KuiOptions::btnLogoutBackFunc() {
  if (!g_pCoreShell || !g_GameWorld) return;
  // Closing may release this window while its function still runs; the reference holds it until
  // the end.
  const RefPtr<Node> keep = this;
  buttonCallBackFunc();
  g_GameWorld->_quitGame(false);
}
