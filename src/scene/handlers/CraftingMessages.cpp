/*
 * Routes the server's crafting results and treasure prizes to the windows that show them. The
 * prizes open their own window, whereas results go to a window that is already open, or to
 * `ZELGuiMakeTo` for composing, starring and soul work. No state is kept here.
 */
#include "scene/handlers/CraftingMessages.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/crafting/ZELGuiCowrybox.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "protocol/Handlers.h"
#include "scene/handlers/Handlers.h"

namespace {

void openTreasureWheel(const stGetCowBoxInitCmd& prizes) {
  // A wheel that is already open keeps its prizes; a second message is ignored.
  if (windows().window<ZELGuiCowrybox>()) return;
  if (ZELGuiCowrybox* const wheel = windows().AddCowrybox()) wheel->AddItem(prizes);
}

const Handler kTreasureBoxHandlers[] = {on<stGetCowBoxInitCmd>(openTreasureWheel)};

}  // namespace

void onGuessingWheel(const stFoundItemPropertyUserCmd& record) {
  if (auto* const window = windows().window<ZELGuiNpcMake>()) window->DisMake(record);
}

void onMakeResult(const stResponsePropertyUserCmd& response) {
  switch (response.kind) {
    case MakeKind::Craft:
    case MakeKind::Socket:
    case MakeKind::Modify:
      // With the window closed, the player still learns the result as a plain message, provided
      // that the response has a text.
      if (auto* const window = windows().window<ZELGuiNpcMake>()) {
        window->Response(response);
      } else if (!response.text.view().empty()) {  // closed before the answer
        ZELGameGuiManager::tellPlayer(response.text.text());
      }
      break;
    case MakeKind::Compose:
    case MakeKind::StarUp:
    case MakeKind::Soul: ZELGuiMakeTo::onMakeResult(response); break;
  }
}

bool SafetyCowboxMessage(const Message& message) { return dispatch(kTreasureBoxHandlers, message); }
