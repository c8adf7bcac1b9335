/*
 * Gives the common team window this edition's pictures and sizes, and a tick box that stands for
 * leading a team. The box does not change the team itself: a tick sends a request or asks about
 * leaving, and the window is then drawn from the team as it is.
 */
#include "core/UiSound.h"
#include "older/windows/people/KuiTeam.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/CoreShell.h"

namespace {

class KuiTeamVN : public KuiTeam {
 public:
  bool init() {
    const std::string folder = "\\ui\\team\\";
    return KuiTeam::init(
        {.panel = folder + "teambox.spr",
         .open = folder + "btn_team.spr",
         .keys = {folder + "btn_invite.spr", folder + "btn_kick.spr", folder + "btn_appoint.spr",
                  folder + "btn_refesh.spr", folder + "btn_leave.spr", folder + "btn_close.spr"},
         .scale = 1.5f,
         .row = {126, 18},
         .list = {126, 110},
         .level = {72, 36},
         .box = {105, 13},
         .members = {5, panelSize::H / 2 - 50},
         .pressed = 1});
  }

 protected:
  bool isBoxChecked(const KUiPlayerTeam& team) const override { return team.captain; }
  void selectedBoxStateEvent(bool checked) override {  // founds a team, or leaves it
    if (checked)
      ask(request::CreateTeam{});
    else
      askToLeave();
    // Called without new data right after the request, so the box does not keep a tick that the
    // team does not yet bear out.
    UpdateData(nullptr);  // the tick comes and goes with the team; for a member there is none
  }
};

}  // namespace

void KgameWorldVN::mTeamCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  // A second press brings the open window to the front and keeps its state; no other one is made.
  if (Node* const window = dialog(slot::kTeam)) return window->bringToFront();
  open(slot::kTeam, make<KuiTeamVN>());
}
