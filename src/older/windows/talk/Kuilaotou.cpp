#include "older/windows/talk/Kuilaotou.h"

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"

void KgameWorld::openlaotou(const KUiReward* reward) {
  if (reward) open(slot::kReward, Kuilaotou::create(*reward));
}

bool Kuilaotou::init(const KUiReward& reward) {
  constexpr float kChoicesX[] = {-125, -4, 125}, kChoicesY = 69;
  if (!OlderDialog::init({.panel = "\\spr\\quest\\main.spr"})) return false;
  const Size size = panel().size();
  Label* const title = addText(translate(reward.title.c_str()), {205, size.height - 100}, 14, {255, 255, 0});
  title->setArea({350, 140}, Align::Centre);
  for (size_t i = 0; i < reward.values.size(); ++i) {
    const int value = reward.values[i];
    const std::string picture = sprFrame(textf("\\spr\\quest\\%d.spr", value), 0);
    if (picture.empty()) return true;  // only a touch closes it
    Button* const choice =
        panel().add(OlderButton::create(picture, picture), {size.width / 2 + kChoicesX[i], kChoicesY}, 1);
    choice->setName(textf("reward_%zu", i + 1));
    choice->whenClicked([this, value] {
      ask(request::ChooseReward{value});
      buttonCallBackFunc();
    });
  }
  return true;
}
