#include "engine/backend/sdl/Input.h"

#include <algorithm>
#include <utility>

#include "engine/base/App.h"
#include "engine/scene/Touches.h"
#include "engine/system/Pointer.h"

namespace engine::sdl {
namespace {

constexpr SDL_TouchID kMouse = -1;
constexpr size_t kLongestLetter = 4;  // bytes

std::optional<Key> keyOf(SDL_Keycode code, bool control) {
  if (control) {
    switch (code) {
      case SDLK_a: return Key::SelectAll;
      case SDLK_c: return Key::Copy;
      case SDLK_x: return Key::Cut;
      default: break;
    }
  }
  switch (code) {
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Return;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_ESCAPE: return Key::Escape;
    case SDLK_TAB: return Key::Tab;
    default: return std::nullopt;
  }
}

// Of a letter, digit or blank that SDL has delivered without its text.
std::string textOf(const SDL_Keysym& key) {
  const SDL_Keycode code = key.sym;
  if (key.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI)) return {};
  if (code >= SDLK_KP_1 && code <= SDLK_KP_0)
    return key.mod & KMOD_NUM ? std::to_string((code - SDLK_KP_1 + 1) % 10) : "";
  const bool shift = key.mod & KMOD_SHIFT, capitals = key.mod & KMOD_CAPS;
  if (code >= SDLK_a && code <= SDLK_z)
    return std::string(1, static_cast<char>(shift == capitals ? code : code - SDLK_a + 'A'));
  const bool isDigit = code >= SDLK_0 && code <= SDLK_9 && !shift;
  return isDigit || code == SDLK_SPACE ? std::string(1, static_cast<char>(code)) : "";
}

std::string clipboard() {
  char* const text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

}  // namespace

// ---- Keyboard

void SdlKeyboard::copy(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void SdlKeyboard::show(Rect field) {
  m_field = field;
  placeCandidates();
  // In a slow frame, the next keys have already been read together with the click that opens the field.
  if (!SDL_IsTextInputActive())
    m_keysWithoutText = SDL_PeepEvents(nullptr, 0, SDL_PEEKEVENT, SDL_KEYDOWN, SDL_KEYDOWN);
  SDL_StartTextInput();
  m_closed = false;
}

// Input methods put their window beside the field, which moves with the size of the client's window.
void SdlKeyboard::placeCandidates() {
  const Vec2 from = m_window.toWindow({m_field.x, m_field.y + m_field.height});
  const Vec2 to = m_window.toWindow({m_field.x + m_field.width, m_field.y});
  const SDL_Rect place{static_cast<int>(from.x), static_cast<int>(from.y), static_cast<int>(to.x - from.x),
                       static_cast<int>(to.y - from.y)};
  if (SDL_RectEquals(&place, &m_place)) return;
  m_place = place;
  SDL_SetTextInputRect(&place);
}

// The field keeps its unfinished word itself, so the input method has to forget it. Otherwise the next field
// may open at once, and stopping would lose what has been typed for it.
void SdlKeyboard::hide() {
  m_closed = true;
  m_waiting.clear();
  if (m_composed.empty()) return;
  m_abandoned = std::exchange(m_composed, "");
  SDL_StopTextInput();
}

void SdlKeyboard::settle() {
  m_keysWithoutText = 0;
  if (!m_waiting.empty()) enterComposed();  // the input method hasn't ended the word
  pressWaitingKeys();
  if (std::exchange(m_closed, false)) SDL_StopTextInput();
  if (typing()) placeCandidates();
}

void SdlKeyboard::take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_TEXTINPUT: commit(event.text.text); break;
    case SDL_TEXTEDITING: compose(event.edit.text, event.edit.start); break;
    case SDL_TEXTEDITING_EXT:
      compose(event.editExt.text, event.editExt.start);
      SDL_free(event.editExt.text);
      break;
    case SDL_KEYDOWN: {
      const bool lacksText = m_keysWithoutText > 0 && m_keysWithoutText--;  // this key may open a field, too
      pressKey(event.key);
      if (const std::string text = lacksText ? textOf(event.key.keysym) : ""; !text.empty()) commit(text);
      break;
    }
    default: break;
  }
}

void SdlKeyboard::enterComposed() {
  if (m_composed.empty()) return;
  m_abandoned = std::exchange(m_composed, "");
  if (typing()) typing()->typed(m_abandoned);
}

// ibus commits an abandoned word, too. SDL only fetches that text once the next field is open, and splits
// long ones.
void SdlKeyboard::commit(const std::string& text) {
  // The number pad's keys end a word, too, but SDL delivers their digit before it.
  if (!m_composed.empty() && text.size() == 1 && text != m_composed) {
    m_waiting.emplace_back([this, text] { typing()->typed(text); });
    return;
  }
  m_composed.clear();
  if (!m_abandoned.empty() && m_abandoned.starts_with(text)) {
    m_abandoned.erase(0, text.size());
    return;
  }
  m_abandoned.clear();
  if (typing()) typing()->typed(text);
  const bool goesOn = text.size() >= SDL_TEXTINPUTEVENT_TEXT_SIZE - kLongestLetter;
  const bool endedByBlank = text.ends_with(' ');  // the keys wait for a later word
  if (!goesOn && !endedByBlank) pressWaitingKeys();
}

void SdlKeyboard::compose(const std::string& text, int cursor) {
  if (text.empty() && m_unfocused) enterComposed();  // ibus drops the word, fcitx commits it
  m_composed = text;
  if (!text.empty()) {
    m_abandoned.clear();
    m_composes = true;
    m_unfocused = false;
  }
  if (typing()) typing()->composing(text, cursor);
}

// Such a key ends an unfinished word. SDL delivers the word only after the key, and the input method may
// change it at the end: Telex makes "vêtran" of "veteran" until then. In a slow frame, the whole word comes
// after the key that leaves the field.
void SdlKeyboard::pressKey(const SDL_KeyboardEvent& event) {
  const SDL_Keycode code = event.keysym.sym;
  const bool control = event.keysym.mod & KMOD_CTRL, shift = event.keysym.mod & KMOD_SHIFT;
  if (code == SDLK_RETURN && event.keysym.mod & KMOD_ALT) return;  // full screen, in many games
  const auto key = keyOf(code, control);
  const auto press = [key, shift, isHeld = event.repeat != 0] {
    if (key) app().touches.pressKey(*key, shift, isHeld);
  };
  if (!typing()) return press();
  m_abandoned.clear();  // the input method passes on the key, so the next text is the key's
  if ((control && code == SDLK_v) || (shift && code == SDLK_INSERT)) {
    m_waiting.emplace_back([this] { typing()->typed(clipboard()); });
  } else if (key) {
    m_waiting.emplace_back(press);
  } else if (!control && !(code & SDLK_SCANCODE_MASK)) {
    m_composes = false;  // an input method would have kept this letter's key
  }
  const bool leaves = key == Key::Return || key == Key::Tab || key == Key::Escape;
  if (m_composed.empty() && !(leaves && m_composes)) pressWaitingKeys();
}

void SdlKeyboard::pressWaitingKeys() {
  for (const auto& press : std::exchange(m_waiting, {}))
    if (typing()) press();
}

// ---- Input

void Input::take(const SDL_Event& event) {
  const auto place = [](const auto& at) { return Vec2{static_cast<float>(at.x), static_cast<float>(at.y)}; };
  const auto finger = [&](const SDL_TouchFingerEvent& touch) {
    int width = 0, height = 0;
    SDL_GetWindowSize(m_window.handle(), &width, &height);
    return Vec2{touch.x * static_cast<float>(width), touch.y * static_cast<float>(height)};
  };
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
        press({kMouse, 0}, place(event.button));
      if (event.button.button == SDL_BUTTON_RIGHT && isInPicture(place(event.button)))
        app().touches.rightClick(m_window.toPoints(place(event.button)));
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID) drag({kMouse, 0}, place(event.motion));
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
        lift({kMouse, 0});
      break;
    case SDL_FINGERDOWN: press({event.tfinger.touchId, event.tfinger.fingerId}, finger(event.tfinger)); break;
    case SDL_FINGERMOTION:
      drag({event.tfinger.touchId, event.tfinger.fingerId}, finger(event.tfinger));
      break;
    case SDL_FINGERUP: lift({event.tfinger.touchId, event.tfinger.fingerId}); break;
    case SDL_MOUSEWHEEL: {
      const float away = event.wheel.preciseY != 0 ? event.wheel.preciseY : static_cast<float>(event.wheel.y);
      const Vec2 at{static_cast<float>(event.wheel.mouseX), static_cast<float>(event.wheel.mouseY)};
      if (away != 0) app().touches.wheel(m_window.toPoints(at), -away);
      break;
    }
    case SDL_KEYDOWN:
      if (event.key.keysym.sym != SDLK_F11)
        m_keyboard.take(event);
      else if (!event.key.repeat)
        m_window.setFullScreen(!m_window.isFullScreen());
      break;
    default: m_keyboard.take(event);
  }
}

bool Input::isInPicture(Vec2 at) const {
  const Size visible = m_window.visibleSize();
  constexpr float kRounding = 1;
  return Rect{-kRounding, -kRounding, visible.width + 2 * kRounding, visible.height + 2 * kRounding}.contains(
      m_window.toPoints(at));
}

// The mouse has touch id 0; each finger gets the lowest free id.
void Input::press(Finger finger, Vec2 at) {
  if (!isInPicture(at)) return;
  if (std::find(m_fingers.begin(), m_fingers.end(), finger) != m_fingers.end()) return;
  auto free = std::find(m_fingers.begin(), m_fingers.end(), std::nullopt);
  if (finger.device == kMouse && free != m_fingers.begin()) return;  // while a finger is down
  if (free == m_fingers.end()) free = m_fingers.insert(free, std::nullopt);
  *free = finger;
  isMouseInUse = finger.device == kMouse;
  app().touches.press(static_cast<int>(free - m_fingers.begin()), m_window.toPoints(at));
}

void Input::drag(Finger finger, Vec2 at) {
  const auto known = std::find(m_fingers.begin(), m_fingers.end(), finger);
  if (known == m_fingers.end()) return;
  app().touches.drag(static_cast<int>(known - m_fingers.begin()), m_window.toPoints(at));
}

void Input::lift(Finger finger) {
  const auto known = std::find(m_fingers.begin(), m_fingers.end(), finger);
  if (known == m_fingers.end()) return;
  const int number = static_cast<int>(known - m_fingers.begin());
  known->reset();
  app().touches.lift(number);
}

void Input::loseFocus() {
  m_keyboard.loseFocus();
  cancelFingers();
}

void Input::cancelFingers() {
  m_fingers.clear();
  app().touches.cancelAll();
}

}  // namespace engine::sdl
