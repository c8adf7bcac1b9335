// Toasts, the scrolling system line and the countdown lines.
#include <memory>
#include <mutex>

#include "core/text/OneLine.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/kit/Widgets.h"
#include "model/text/ServerText.h"

namespace {

constexpr char kToastName[] = "__global_toast__";
constexpr char kToastPlate[] = "UI/comm01/common01_icon_190.png";
constexpr int kToastLabelTag = 1;
constexpr float kToastRise = 150;  // above the screen's center
constexpr Size kToastPadding{40, 20};
constexpr float kToastFadeSeconds = 0.5f;

constexpr char kMarqueeName[] = "__sys_msg_run__";
constexpr int kMarqueeZ = zorder::kHud - 1;
constexpr float kMarqueePointsPerSecond = 80;

struct Toast {
  std::string text;
  unsigned color = 0;
};

// Guards `pendingToast` and also the text and color of the `Toast` it points to, which a later
// call from another thread may overwrite until the posted function takes it.
std::mutex pendingMutex;
std::weak_ptr<Toast> pendingToast;  // owned by the posted function that will show it

// Each cast keeps the low 8 bits, which drops the top byte: 0x12FF8000 gives 255, 128, 0.
Color3B rgbOf(unsigned color) {
  return {static_cast<uint8_t>(color >> 16), static_cast<uint8_t>(color >> 8), static_cast<uint8_t>(color)};
}

// Uses the color's bitmap font, or the fallback if that is missing.
Label* createNoticeLabel(const std::string& text, unsigned color, const TextStyle& fallback) {
  TextStyle style;
  style.font = ZELGameGuiManager::getNotificationBMFont(color, style.size);
  Label* const label = Label::create(text);
  if (!label->setStyle(style)) label->setStyle(fallback);
  return label;
}

// Keeps a line readable while it passes over the map.
void shadeBehind(Label& label) {
  constexpr float kPoint = 14;  // the length of the pointed ends
  const auto [width, height] = label.size();
  label.add(make<Shapes>(), {}, -1)
      ->polygon({{0, 0},
                 {width, 0},
                 {width + kPoint, height / 2},
                 {width, height},
                 {0, height},
                 {-kPoint, height / 2}},
                {0, 0, 0, 170});
}

// While any window or menu is open, at the upper edge, where it covers only titles.
void placeToast(Sprite& toast) {
  constexpr float kEmptyRim = 8;  // of the plate's picture; it may lie off the screen
  // A result above the start value is taken as the sign that something is open in the toast's
  // scene.
  const bool isWindowOpen =
      zorder::aboveWindows(*toast.parent(), zorder::kCounterStart) > zorder::kCounterStart;
  // A 50 point high toast on a 640 point high screen gets y = 640 - 25 + 8 = 623, so its upper
  // edge lies 8 points off the screen.
  const float y = isWindowOpen ? kit::screenSize().height - toast.size().height / 2 + kEmptyRim
                               : kit::screenCenter().y + kToastRise;
  toast.setPosition({kit::screenCenter().x, y});
}

// Reuses the plate if a toast is still showing, so a scene has one at a time: the new text takes
// its place and the time starts again. Without a running scene the toast is dropped.
void displayToast(const Toast& toast) {
  Scene* const scene = app().scenes.running();
  if (!scene) return;
  Sprite* plate = scene->child<Sprite>(kToastName);
  if (!plate) {
    plate = Sprite::create(kToastPlate);
    plate->setSlices(true);
    scene->addChild(plate, zorder::kToast, kToastName);
  }
  Label* const label =
      createNoticeLabel(toast.text, toast.color, {.size = 18, .color = kYellow, .outline = 1});
  const float maxWidth = kit::screenSize().width - 2 * kToastPadding.width;
  if (label->size().width > maxWidth) label->setArea({maxWidth, 0});
  const Size text = label->size();
  // The plate follows the text, measured after wrapping: a width of 200 gives 240. A text that
  // measures almost nothing still gets a plate of 140 by 50.
  plate->setSize({text.width < 10 ? 140 : text.width + kToastPadding.width,
                  text.height < 10 ? 50 : text.height + kToastPadding.height});
  placeToast(*plate);
  // Repeated while the toast shows, because a window may open or close in that time.
  plate->tasks().every(0, "place", [plate](float) { placeToast(*plate); });
  plate->removeChild(kToastLabelTag);
  plate->addChild(label, 0, kToastLabelTag);
  label->setPosition(kit::centerOf(*plate));

  // A reused plate may be half faded and about to remove itself; both must be undone before the
  // new sequence starts.
  plate->stopActions();
  plate->setOpacity(255);
  // The label fades from 2.5 to 3 seconds and the plate from 3 to 3.5, so the text is gone before
  // its plate fades. Removing the plate takes the label with it.
  plate->run(act::sequence({act::delay(3), act::fadeTo(kToastFadeSeconds, 0), act::removeSelf()}));
  label->run(act::sequence({act::delay(2.5f), act::fadeTo(kToastFadeSeconds, 0)}));
}

}  // namespace

// Only queues the toast, so that the scene is touched by the posted function alone. While one is
// waiting, a different text overwrites it and no second function is posted: of several calls in a
// row the last text shows. The same text again changes nothing, not even the color.
void ZELGameGuiManager::showToast(const std::string& text, unsigned color) {
  const Toast toast{noticeText(text), color};
  if (toast.text.empty()) return;
  // Held while posting too, so `later` must not run the function at once: that function takes the
  // same mutex.
  const std::lock_guard lock(pendingMutex);
  if (const auto pending = pendingToast.lock()) {
    if (pending->text != toast.text) *pending = toast;
    return;
  }
  const auto pending = std::make_shared<Toast>(toast);
  pendingToast = pending;
  app().later([pending] {
    {
      const std::lock_guard taking(pendingMutex);
      // From here on no other thread can reach this `Toast`, so it is displayed without the lock,
      // and the next call posts a new one.
      pendingToast.reset();
    }
    displayToast(*pending);
  });
}

// Counts UTF-8 bytes, not letters: four letters of 3 bytes make 12 and fail a limit of 10. A text
// of exactly `maxBytes` passes.
bool ZELGameGuiManager::checkTextLength(std::string_view text, size_t maxBytes) {
  if (text.size() > maxBytes) showToast("Nội dung đã quá dài! Mỗi chữ có dấu tính là 2 hoặc 3 ký tự.");
  return text.size() <= maxBytes;
}

void ZELGameGuiManager::AddServerSystemMessage(const std::string& text, unsigned color) {
  Scene* const scene = app().scenes.running();
  if (text.empty() || !scene) return;
  // A new line replaces the one that is still running; lines don't queue.
  scene->removeChild(kMarqueeName);
  Label* const label = createNoticeLabel(oneLine(noticeText(text)), color,
                                         {.size = 22, .color = color ? rgbOf(color) : kYellow, .outline = 1});
  const Size screen = kit::screenSize();
  const float halfWidth = label->size().width / 2;
  // The label's position is its center, so it starts just beyond the right edge and ends 100
  // points past the left one, which also hides the pointed end of the shade. Dividing the distance
  // by the speed keeps the pace equal for all lengths: 400 points of text on a 960 point screen
  // run from 1160 to -300, in 18.25 seconds.
  const Vec2 from{screen.width + halfWidth, screen.height - 80}, to{-halfWidth - 100, from.y};
  label->setPosition(from);
  shadeBehind(*label);
  scene->addChild(label, kMarqueeZ, kMarqueeName);
  label->run(act::sequence({act::moveTo((from.x - to.x) / kMarqueePointsPerSecond, to), act::removeSelf()}));
}

void ZELGameGuiManager::AddTaskTimeMessage(uint32_t id, const std::string& text, uint32_t seconds) {
  if (ZELGuiMain* hud = window<ZELGuiMain>()) hud->addTaskTimeMessage(id, text.c_str(), seconds);
}

void ZELGameGuiManager::RemoveTaskTimeMessage(uint32_t id) {
  if (ZELGuiMain* hud = window<ZELGuiMain>()) hud->removeTaskTimeMessage(id);
}

std::string ZELGameGuiManager::sanitizeServerMessage(const std::string& text) {
  return sanitizeServerText(text);
}

const char* ZELGameGuiManager::getNotificationBMFont(unsigned color, float& size) {
  static constexpr char kYellowFont[] = "fonts/font_vang.fnt";
  const auto [red, green, blue] = rgbOf(color);
  size = 22;
  // Must come before the test for dark colors, which 0 would pass as well.
  if (color == 0) return kYellowFont;
  if (red >= 181 && green <= 119 && blue <= 119) return "fonts/font_do.fnt";
  if (red <= 79 && green <= 79 && blue <= 79) return "fonts/font_den.fnt";
  // Changes only the size: 0xFF00FF fails the first test because of its blue and gets the default
  // font at 24.
  if (red >= 121 && blue >= 121 && green <= 119) size = 24;
  return kYellowFont;
}
