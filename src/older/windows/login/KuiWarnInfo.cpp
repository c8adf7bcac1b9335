/*
 * Builds a message box whose m_mode decides its buttons, its touches and what closes it. open sets
 * the mode and values, lets addDialogData fill the panel and then calls setcoloseButton, which
 * switches on touches, keys or the timer; both read m_mode, so this order matters. A touch either
 * closes the box or drags its panel, and a button passes its name to pressed. Closing runs through
 * close, which calls the callback and then removes the box.
 */
#include "older/windows/login/KuiWarnInfo.h"

#include "core/packs/Kgetinidata.h"
#include "core/text/Translate.h"
#include "engine/scene/Touches.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/login/ClientChoices.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kPanelSprite[] = "\\update10\\spr\\ui3\\uitalkdialog\\main_talk.spr";
constexpr char kButton[] = "ui/textbg.png";
constexpr float kMargin = 30;  // between text and panel
constexpr float kKeysY = 40;
constexpr float kRaised = 20;  // lifts the text above the buttons of a relink box

Sprite* makePanel() {
  int width = 0, height = 0, frames = 0;
  Texture* const board = _getinidata.findinidata_one(kPanelSprite, 0, width, height, frames);
  return board ? Sprite::create(board) : Sprite::create("show.png");
}

}  // namespace

// ---- Opening and closing

template <class Box>
Box* KuiWarnInfo::open(const std::string& text, int mode, int value, int value2, Callback callback) {
  // The mode is set only after this, so init must not depend on it.
  Box* const box = make<Box>();
  if (!box) return nullptr;
  if (!text.empty()) logLine(LogLevel::Info, "message", text);
  box->m_mode = mode;
  box->m_value = value;
  box->m_value2 = value2;
  // addDialogData is protected in KuiWarnInfoVN, so the call goes through the base, where it is
  // accessible; being virtual, it still reaches the derived version.
  static_cast<KuiWarnInfo*>(box)->addDialogData(text);
  box->setcoloseButton(std::move(callback));
  return box;
}

KuiWarnInfo* KuiWarnInfo::ccMessageBox_new(const std::string& text, const std::string&, int mode, int value,
                                           int value2) {
  return open<KuiWarnInfo>(text, mode, value, value2, {});
}

KuiWarnInfo* KuiWarnInfo::create(const std::string& text, Callback callback, int mode) {
  return open<KuiWarnInfo>(text, mode, 0, 0, std::move(callback));
}

KuiWarnInfoVN* KuiWarnInfoVN::ccMessageBox_new(const std::string& text, const std::string&, int mode,
                                               int value, int value2) {
  return open<KuiWarnInfoVN>(text, mode, value, value2, {});
}

bool KuiWarnInfo::init() {
  if (!Layer::init()) return false;
  app().touches.addMessage(*this);
  m_start = {size().width / 2, size().height / 2};
  m_panel = add(makePanel(), m_start);
  // Disabled at first, because the mode that decides about touches isn't known yet;
  // setcoloseButton enables it.
  m_touch = listen({.began = [this](const Touch& touch) { return touched(touch); },
                    .moved =
                        [this](const Touch& touch) {
                          // Adding the step since the last event, not jumping to the touch, keeps
                          // the grabbed point under the finger: from 100 to 130 the panel moves by
                          // 30.
                          m_panel->setPosition(m_panel->position() + touch.at - touch.before);
                        },
                    .ended = [this](const Touch& touch) { released(touch); },
                    .cancelled = [this](const Touch&) { m_panel->setPosition(m_start); },
                    .enabled = false});
  startUpdates();
  return true;
}

void KuiWarnInfo::setcoloseButton(Callback callback) {
  m_callback = std::move(callback);
  m_touch->enabled = m_mode != WaitsForWorld;
  if (m_mode == ClosesOnTouch || m_mode == Meridian) setKeys({engine::Key::Return, engine::Key::Escape});
  // A relink box reacts on its panel only, the others on the whole layer. The cast gives both
  // branches a common pointer type.
  m_touch->area = m_mode == Relinks ? static_cast<const Node*>(m_panel) : this;
  if (m_mode == Relinks)
    app().touches.markUnexpected(*this);  // its key leaves the game
  else
    app().touches.markNew(*this);
  // Looks every 2 seconds whether the game layer exists and closes the box once it does.
  if (m_mode == WaitsForWorld)
    tasks().every(2, "world", [this](float) {
      if (g_GameWorld) leaveWorld();
    });
}

void KuiWarnInfo::close(Node* sender) {
  // The callback runs while the box is still in its scene. Removal may destroy the box, so it
  // comes last, and callers of close touch no member afterwards.
  if (m_callback) m_callback(sender);
  removeFromParent();
}

void KuiWarnInfo::leaveWorld() {
  nisgetinfo = false;
  close();
}

void KuiWarnInfo::say(const std::string& text) {
  // Repeating the same text neither sets the label nor fills the log.
  if (m_message->text() == text) return;
  m_message->setText(text);
  logLine(LogLevel::Info, "message", text);
}

// ---- Touches

bool KuiWarnInfo::touched(const Touch& touch) {
  if (m_mode == ClosesOnTouch || m_mode == Meridian) {
    // A touch on the panel closes at once; one beside it hands the closing to closePopup.
    if (m_panel->covers(touch.at))
      close();
    else
      app().touches.closePopup([this] { close(); });
    return true;
  }
  // For a relink box this starts a drag. In the remaining modes the touch is not taken.
  return m_mode == Relinks && m_panel->covers(touch.at);
}

void KuiWarnInfo::released(const Touch& touch) {
  const Rect screen{0, 0, size().width, size().height};
  // A panel let go outside the screen, for example at x = -5, returns to its start so that it
  // can't get lost.
  if (!screen.contains(touch.at)) m_panel->setPosition(m_start);
}

void KuiWarnInfo::pressed(const std::string& tag) {
  if (tag == "outgame") {
    if (g_GameWorld) leaveWorld();
  } else if (tag == "relink") {
    // No new login is sent while a client connection is marked, but the key is disabled either
    // way.
    if (!m_bIsClientConnecting) sendAccInfoToRelink();
    m_panel->child<Button>(tag)->setEnabled(false);
  } else if (tag == "jinmai") {
    // Asked before close, as the values are members of the box.
    ask(request::RaiseMeridian{m_value, m_value2});
    close();
  } else if (tag == "LimitGame") {
    app().quit();
  }
}

// ---- What is on the panel

Rect KuiWarnInfo::getRect(const Node* onPanel) const {
  // The inner box is relative to the panel: a panel at (100, 50) and a button at (20, 40) give
  // (120, 90).
  const Rect panel = m_panel->box(), own = onPanel->box();
  return {panel.x + own.x, panel.y + own.y, own.width, own.height};
}

void KuiWarnInfo::addMessage(const std::string& text, float letters) {
  const Size panel = m_panel->size();
  m_message = m_panel->add(
      Label::create(text, {.size = letters, .color = kYellow, .outline = 1, .font = _language_FontPath}),
      {panel.width / 2, panel.height / 2}, 1);
  // A panel without a width falls back to that of the screen. A panel of 500 leaves 440 for the
  // text.
  const float width = panel.width > 0 ? panel.width : size().width;
  m_message->setArea({width - 2 * kMargin, 0}, Align::Center);
}

Button* KuiWarnInfo::addButton(const char* tag, const std::string& title, Vec2 at) {
  Button* const button = m_panel->add(OlderButton::create(kButton, kButton), at, 1);
  // The tag becomes the node's name, by which pressed tells the buttons apart and finds the retry
  // key again, so it must match the strings there.
  button->setName(tag);
  button->setTitle(title, {.size = 16, .font = _language_FontPath});
  button->whenClicked([this, button] { pressed(button->name()); });
  return button;
}

void KuiWarnInfo::addDialogData(const std::string& text) {
  addMessage(text, 16);
  const Size panel = m_panel->size();
  const Vec2 middle{panel.width / 2, panel.height / 2};
  if (m_mode == Relinks) {
    m_counterLabel = m_panel->add(Label::create("0", {.size = 16, .font = _language_FontPath}), middle, 1);
    addButton("outgame", coreText("G_TEXT_EXIT"), {middle.x - 70, kKeysY});
    Button* const again = addButton("relink", coreText("G_TEXT_RETRY"), {middle.x + 70, kKeysY});
    // The first attempt starts right below, so there is nothing to retry yet.
    again->setEnabled(false);
    m_message->setPosition(middle + Vec2{0, kRaised});
    // Started last, when the message and the counter label exist.
    sendAccInfoToRelink();
  } else if (m_mode == Meridian) {
    Button* const ask = addButton("jinmai", coreText("G_TEXT_MERIDIAN"), {});
    ask->setSlices(true);
    ask->setSize({80, 60});
    // Half the button's width of 80 plus a margin of 30: on a panel of 500 its middle is at 430
    // and its right edge at 470.
    ask->setPosition({panel.width - 40 - 30, middle.y});
  }
}

// Unlike the base, this has no retry key, puts the counter near the top edge and gives an EndsApp
// box its quit button.
void KuiWarnInfoVN::addDialogData(const std::string& text) {
  addMessage(text, 14);
  const Size panel = m_panel->size();
  const Vec2 middle{panel.width / 2, panel.height / 2};
  if (m_mode == Relinks) {
    m_counterLabel = m_panel->add(Label::create("", {.size = 14, .font = _language_FontPath}),
                                  {middle.x, panel.height - 50}, 1);
    addButton("outgame", coreText("G_TEXT_EXIT"), {middle.x, kKeysY});
    m_message->setPosition(middle + Vec2{0, kRaised});
    sendAccInfoToRelink();
  } else if (m_mode == Meridian) {
    Button* const ask = addButton("jinmai", coreText("G_TEXT_RETRY"), {panel.width - 40 - 30, middle.y});
    ask->setSlices(true);
    ask->setSize({80, 60});
  } else if (m_mode == EndsApp) {
    addButton("LimitGame", "Thoat Game", {middle.x, kKeysY});
  }
}
