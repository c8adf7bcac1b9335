/*
 * Shows one picture button for each offered reward, sends the value of the tapped one to the
 * server and closes. The record is only read during init; the buttons keep their own copies of the
 * values.
 */
#include "older/windows/talk/Kuilaotou.h"

#include "engine/scene/Touches.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"

void KgameWorld::openlaotou(const KUiReward* reward) {
  if (reward) open(slot::kReward, Kuilaotou::create(*reward));
}

namespace {

using namespace panelSize;
constexpr PanelPlace kTitle{205, H - 100},
    kChoices[] = {{W / 2 - 125, 69}, {W / 2 - 4, 69}, {W / 2 + 125, 69}};
constexpr Size kTitleArea{350, 140};

}  // namespace

bool Kuilaotou::init(const KUiReward& reward) {
  if (!OlderDialog::init({.panel = "\\spr\\quest\\main.spr"})) return false;
  app().touches.markUnexpected(*this);  // a choice can't be taken back
  addText(withoutMarks(reward.title), kTitle, 14, {255, 255, 0})->setArea(kTitleArea, Align::Center);
  // The value is also the file's name: 7 gives \spr\quest\7.spr, of which frame 0 is taken. An
  // empty result means that there is no picture.
  const auto pictureOf = [](int value) { return sprFrame(textf("\\spr\\quest\\%d.spr", value), 0); };
  // One that can't be seen can't be chosen, so then a touch only closes the window.
  if (std::ranges::any_of(reward.values, [&](int value) { return pictureOf(value).empty(); })) return true;
  // Values and places share the index, so there must not be more values than the three entries of
  // kChoices.
  for (size_t i = 0; i < reward.values.size(); ++i) {
    const int value = reward.values[i];
    const std::string picture = pictureOf(value);
    Button* const choice =
        panel().add(OlderButton::create(picture, picture), kChoices[i].on(panel().size()), 1);
    choice->setName(textf("reward_%zu", i + 1));
    // The value is captured by copy, since the loop's variable is gone when the player taps.
    choice->whenClicked([this, value] {
      ask(request::ChooseReward{value});
      buttonCallBackFunc();
    });
  }
  return true;
}
