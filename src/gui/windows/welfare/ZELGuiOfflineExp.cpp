/*
 * Asks the server how long the player was away, shows its report as a window with options to
 * claim, and sends the option chosen. startAsking runs a task on the scene that calls sendRequest
 * until onPacket gets a message or the attempts run out. A report goes on to onInfo, which
 * replaces the window, and initWithInfo lays out one row for each option. Both ways to close the
 * window set a flag outside it, and startAsking does nothing while that flag is set.
 */
#include "gui/windows/welfare/ZELGuiOfflineExp.h"

#include "core/Singleton.h"
#include "engine/scene/Touches.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Usable.h"
#include "gui/kit/Widgets.h"
#include "model/welfare/WelfareRules.h"
#include "protocol/Handlers.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"

namespace {

constexpr char kAskTask[] = "offexp_ask";
constexpr int kMaxAsks = 3;
constexpr float kFirstAskSeconds = 2, kNextAskSeconds = 8;
constexpr float kClaimLockSeconds = 1.5f;
constexpr uint32_t kMaxMinutes = 525600;  // a year
constexpr float kWidth = 440, kRowStep = 46;
constexpr Vec2 kLeftAnchor{0, 0.5f}, kTopAnchor{0.5f, 1};

}  // namespace

void ZELGuiOfflineExp::postpone() {
  singleton<KeptForNextEntry>().hasPostponedExperience = true;
  close();
}

void ZELGuiOfflineExp::startAsking() {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene || singleton<KeptForNextEntry>().hasPostponedExperience) return;
  struct Progress {
    int asks = 0;
    float elapsed = 0;
  };
  // Ticks twice a second. The counts sit behind a shared pointer because a lambda that isn't
  // mutable can't change its own captures. Only time with the map shown counts: requests go out
  // after about 2, 10 and 18 seconds of it, and the tick after the third cancels the task.
  scene->tasks().every(0.5f, kAskTask, [scene, progress = std::make_shared<Progress>()](float dt) {
    if (progress->asks >= kMaxAsks) return scene->tasks().cancel(kAskTask);
    if (!scene->isMapShown()) return;
    progress->elapsed += dt;
    if (progress->elapsed < (progress->asks == 0 ? kFirstAskSeconds : kNextAskSeconds)) return;
    *progress = {.asks = progress->asks + 1};
    sendRequest();
  });
}

void ZELGuiOfflineExp::sendRequest() { send(OfflineExpRequest{}); }

void ZELGuiOfflineExp::onPacket(const Message& message) {
  // Whatever message arrives here ends the asking, before it is known whether a handler takes it.
  if (ZELGameScene* const scene = ZELGameScene::getInstance()) scene->tasks().cancel(kAskTask);
  static const Handler kHandlers[] = {on<stOfflineExpInfoCmd>([](const stOfflineExpInfoCmd& report) {
    if (report.minutes <= kMaxMinutes || report.maxMinutes) onInfo(report);
  })};
  dispatch(kHandlers, message);
}

void ZELGuiOfflineExp::onInfo(const stOfflineExpInfoCmd& report) {
  ZELGameGuiManager& windows = *ZELGameGuiManager::getInstance();
  // The old window goes first, so a report of zero minutes just closes it.
  windows.removeWindow<ZELGuiOfflineExp>();
  if (report.minutes != 0 && ZELGameScene::getInstance()) windows.replaceWindow<ZELGuiOfflineExp>({}, report);
}

bool ZELGuiOfflineExp::initWithInfo(const stOfflineExpInfoCmd& report) {
  // addOption reads this to decide whether its button is usable, so it has to be set before the
  // rows are built.
  m_sealed = report.sealed != 0;
  // Option 0 is listed even at zero percent, the others only with a percentage. The list holds
  // option numbers, not rows: with 0 and 2 listed, the second row claims option 2.
  std::vector<int> options{0};
  for (int option = 1; option < kOfflineExpOptions; ++option)
    if (report.percent[option] != 0) options.push_back(option);

  // One step more for each row keeps the last row at 86 whatever the count. Three rows would give
  // 270, with centers at 178, 132 and 86; the last strip ends at 66, above the sealed note at 58
  // and the button at 26.
  const float height = 132 + kRowStep * static_cast<float>(options.size());
  Panel& panel = *Panel::create({kWidth, height});
  panel.setAnchor({0.5f, 0.5f});
  panel.setFill({24, 24, 32, 235});
  setLayout(add(&panel, kit::screenCenter(), 110));
  kit::addBorder(panel, {230, 191, 51});
  kit::addLabel(panel, "Ủy thác offline", {.size = 18, .color = {255, 220, 120}}, {kWidth / 2, height - 10},
                kTopAnchor);
  Button* const closeButton = kit::addButton(
      panel,
      {.picture = "UI/UIcommon/Button_close_1.png",
       .pressed = "UI/UIcommon/Button_close_2.png",
       .name = "close"},
      {418, height - 22}, [this] { postpone(); }, 20);
  closeButton->setScale(28 /
                        std::max(closeButton->size().width, 1.f));  // slicing would squeeze out the cross

  std::string time = "Thời gian ủy thác: " + offlineDurationText(report.minutes);
  if (report.maxMinutes != 0) time += " (tối đa " + offlineDurationText(report.maxMinutes) + ")";
  kit::addFittedLabel(panel, time, {.size = 15, .color = {230, 230, 230}}, {kWidth / 2, height - 42},
                      kWidth - 24, kTopAnchor);
  for (size_t i = 0; i < options.size(); ++i) {
    const float y = height - 92 - kRowStep * static_cast<float>(i);
    kit::addFill(panel, i % 2 == 0 ? Color4B{34, 34, 44, 220} : Color4B{26, 26, 34, 220},
                 {12, y - 20, 416, 40});
    addOption(panel, report, options[i], y);
  }
  if (m_sealed)
    kit::addLabel(panel, "Đã đạt cấp phong ấn, tạm thời không nhận được",
                  {.size = 14, .color = {255, 110, 110}}, {kWidth / 2, 58});
  panel.add(kit::createCommonButton("Để sau"), {kWidth / 2, 26}, 1)->whenClicked([this] { postpone(); });
  app().touches.markUnexpected(*this);
  return true;
}

void ZELGuiOfflineExp::addOption(Node& panel, const stOfflineExpInfoCmd& report, int option, float y) {
  const uint32_t percent = report.percent[option];
  const bool free = option == 0;
  const std::string offer = free ? textf("Miễn phí (%u%%)", percent)
                                 : textf("%u%% - ", percent) + offlinePriceText(report.price[option]);
  kit::addFittedLabel(panel, offer,
                      {.size = 16, .color = free ? Color3B{200, 230, 200} : Color3B{255, 210, 90}}, {22, y},
                      172, kLeftAnchor);
  kit::addFittedLabel(panel, groupedDigits(report.experience[option]) + " Exp",
                      {.size = 16, .color = {150, 220, 255}}, {200, y}, 124, kLeftAnchor);
  Button* const button = panel.add(kit::createCommonButton("Nhận"), {378, y}, 1);
  button->setName(textf("claim%d", option));
  button->whenClicked([this, option] { claim(option); });
  kit::setUsable(*button, !m_sealed);
  m_claimButtons.push_back(button);
}

void ZELGuiOfflineExp::claim(int option) {
  if (option < 0 || option >= kOfflineExpOptions || m_sealed) return;
  send(OfflineExpClaim{.value = static_cast<uint8_t>(option)});
  for (Button* button : m_claimButtons) kit::setUsable(*button, false);
  // A sealed window returned above, so the unlock can't enable buttons that addOption left
  // disabled. The lock ends by time alone, not by an answer.
  tasks().after(kClaimLockSeconds, "offline_exp_unlock", [this] {
    for (Button* button : m_claimButtons) kit::setUsable(*button, true);
  });
}
