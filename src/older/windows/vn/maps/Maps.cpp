/*
 * Opens the large world map and makes the small one for this edition. maxmapCallBackFunc decides
 * whether the map may be shown, closes four other dialogs and then makes the panel, which fills
 * itself through addDialogData. From then on taps drive it: tapped marks the place, and a second
 * tap soon enough after the first hands the place to choose.
 */
#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "older/windows/maps/KuiMaxMap.h"
#include "older/windows/maps/KuiMinMap.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;
// W and H stand for the panel's own width and height. on() turns a place into coordinates once
// that size is known.
constexpr PanelPlace kMap{W / 2, H / 2}, kName{W / 2 - 250, H / 2 + 200}, kField{W / 2 + 10, H / 2 + 210},
    kGo{W / 2 + 115, H / 2 + 210}, kClose{W / 2 + 240, H / 2 + 210};
constexpr Size kWindow{618, 400};
constexpr float kShare = 0.98F;  // of the window that the panel's frame leaves

// Every tap but the first one ends the way that he goes.
class KuiMaxMapVN : public KuiMaxMap {
  void addDialogData() override {
    addMap(kWindow * kShare, kMap);
    addField({84, 30}, "ui/btn/btn_bg_auto.png", kField, 14);
    addKey("go", "\\ui\\maxmap\\btn_location.spr", kGo, [this] { oktouchEvent(); });
    addKey("close", "\\ui\\maxmap\\btn_close.spr", kClose, [this] { buttonCallBackFunc(); });
    Label* const name = Label::create(translate(g_ScenePlace->GetSceneNameAndFocus().name.c_str()),
                                      {.size = static_cast<float>(__FontSize),
                                       .color = {0, 255, 0},
                                       .outline = 1,
                                       .font = _language_FontPath});
    panel().add(name, kName.on(panel().size()), 1)->setAnchor({});
  }
  void addKey(const char* name, const char* sprite, PanelPlace at, std::function<void()> pressed) {
    Button* const key = addButton(sprite, at, std::move(pressed));
    if (!key) return;
    key->setName(name);
    key->setScale(1.3F);
  }

  // m_runs outlives a single tap: one gap of at most kQuick sets it, and it stays set until choose
  // returns true. After a refusal even a slower tap, if it comes within 1500 ticks, still carries
  // it. A later tap only moves the mark and leaves m_runs as it was.
  void tapped(const OlderMap::Tap& tap) override {
    constexpr uint32_t kForgotten = 1500;  // ticks
    constexpr MapRefusals kRefusals{"G_TEXT_LOADING", "G_TEXT_WAITING", "MINMAP_INVALID_POS"};
    m_map->showGoal(tap.place);
    if (tap.sinceLast >= kForgotten) return;
    m_runs |= tap.sinceLast <= OlderMap::Tap::kQuick;
    g_fp->setFaceBookState(0, false);
    if (choose(tap.place, m_runs, kRefusals)) m_runs = false;
  }

  bool m_runs = false;  // two quick taps were refused: the next one sends him
};

}  // namespace

KuiMinMap* KgameWorldVN::makeMiniMap() const { return KuiMinMap::create(OlderMap::Hidden::Everyone); }

void KgameWorldVN::maxmapCallBackFunc(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (Player[1].hasNpc() && Player[1].npc().m_IsStall)
    return showBox("Ban dang buon ban khong the mo ban do!");
  for (const DialogSlot* const other : {&slot::kQuestion, &slot::kTalk, &slot::kStorage, &slot::kGuide})
    close(*other);
  // Tested after the loop above, so those dialogs are gone even when a trade keeps the map shut. A
  // stall refuses before anything is closed.
  if (Player[1].CheckTrading()) return;
  if (closeOrRaise(slot::kWorldMap)) return;
  open(slot::kWorldMap, make<KuiMaxMapVN>());
}
