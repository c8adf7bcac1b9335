// The plain edition's menu about another player: his portrait, and below it what can be done with him.
#include "core/text/Translate.h"
#include "engine/scene/Touches.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/people/EnmityQuestion.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kOnScreen{W - 300, H - 150}, kPortrait{W / 2, H / 2}, kName{W / 2, H - 10},
    kFirstKey{W / 2, 0};
constexpr float kBetweenKeys = 31;

// Each faction takes characters of one series only, so that tells the faction's portrait.
std::string portraitOf(const KNpc& npc) {
  // Series 0 and 2 share the men's picture 0-0, and series 0 and 1 the women's 1-1. A woman of
  // series 2 gets ui/selnpc/2-1.png.
  constexpr const char *kMen[] = {"0-0", "1-0", "0-0", "3-0", "4-0"},
                       *kWomen[] = {"1-1", "1-1", "2-1", "3-1", "4-1"};
  const auto series = static_cast<size_t>(npc.m_Series);
  // A negative series becomes a huge number in the cast, so this one comparison catches both ends
  // and falls back to the first row.
  const size_t row = series < std::size(kMen) ? series : 0;
  return textf("ui/selnpc/%s.png", npc.m_Sex ? kWomen[row] : kMen[row]);
}

// Unlike the whisper, this passes the name as the figure holds it, untranslated.
void joinGuildOf(int index) {
  ask(request::ChangeGuildMember{{.kind = KTongMemberRequest::kJoin}, Npc[index].m_Name});
}

void whisper(int index) {
  const std::string name = translate(Npc[index].m_Name.c_str());
  if (name.empty()) return showBox(coreText("SelFun_Chat_Error_Name"));
  writeTo(name);
}

// One row for each key, from top to bottom. The text's key also serves as the button's name, and a
// captureless lambda fits the plain function pointer.
constexpr struct {
  const char* key;
  void (*act)(int npc);
} kActions[] = {{"SelFun_Invite_Trade", [](int npc) { ask(request::AskToTrade{npc}); }},
                {"SelFun_View_Info", [](int npc) { ask(request::ViewGear{npc}); }},
                {"SelFun_Hunt_People", askToHunt},
                {"SelFun_Request_Team", [](int npc) { ask(request::JoinTeamOf{npc}); }},
                {"SelFun_View_Store", [](int npc) { ask(request::ViewStall{npc}); }},
                {"SelFun_Request_Guild", joinGuildOf},
                {"SelFun_Chat_With", whisper}};

class KuiPlayerSelFun : public Layer {
 public:
  bool init(int npc) {
    // The slot is checked before anything reads the figure in it.
    if (!Layer::init() || !Npc->isSlot(npc)) return false;
    Sprite* const portrait = Sprite::create(portraitOf(Npc[npc]));
    // A portrait without width would leave a panel that no touch can hit, so 100 by 100 stands in.
    const Size size =
        portrait->size().width > 0 ? Size{portrait->size().width, portrait->size().height} : Size{100, 100};
    portrait->setScale(0.5f);
    m_panel = make<Node>();
    m_panel->setSize(size);
    m_panel->setName("chosen player");
    add(m_panel.get(), kOnScreen.on(this->size()));
    m_panel->add(portrait, kPortrait.on(size));
    m_panel->add(Label::create(translate(Npc[npc].m_Name.c_str()), olderText(kYellow, 12)), kName.on(size),
                 1);
    m_keys = make<Node>();
    // The keys stay hidden until the panel itself is touched.
    setButtonEnble(false);
    m_panel->addChild(m_keys.get(), 1);
    Vec2 next = kFirstKey.on(size);
    for (const auto& action : kActions) {
      Button* const key = OlderButton::create("ui/textbg_4.png");
      key->setName(action.key);
      key->setTitle(coreText(action.key), olderText(kWhite, 14));
      // The slot may be captured as it is, because update() removes the menu once another figure
      // holds it. The shell is checked at the click, not when the key is made.
      key->whenClicked([npc, act = action.act] {
        if (g_pCoreShell) act(npc);
      });
      m_keys->add(key, next);
      // Each key is 31 below the one before, so the seventh is 186 below the first.
      next.y -= kBetweenKeys;
    }
    m_npc = npc;
    m_id = Npc[npc].m_ID;
    startUpdates();
    // A touch on the panel shows the keys and is taken. One beside it is not taken, and closes the
    // menu unless it quickly follows another touch while the menu was opened by a first click.
    listen({.began =
                [this](const Touch& touch) {
                  if (!m_panel->covers(touch.at)) {
                    // The first half of a double click on the player may have opened it.
                    if (m_openedByLaterClick || !app().touches.followsQuickly()) removeFromParent();
                    return false;
                  }
                  setButtonEnble(true);
                  return true;
                },
            .area = m_panel});
    return true;
  }
  void update(float) override {
    // Slots are used again, so a different id in the same slot means that the menu would now act
    // on someone else.
    if (Npc[m_npc].m_ID != m_id) removeFromParent();  // he has left
  }

 private:
  void setButtonEnble(bool on) { m_keys->setVisible(on); }

  // The later clicks of a quick series lead the character on; no double click on the player is meant.
  const bool m_openedByLaterClick = app().touches.followsQuickly();
  int m_npc = 0;
  uint32_t m_id = 0;
  WeakPtr<Node> m_panel, m_keys;
};

}  // namespace

void KgameWorld::OpenSelNpcDialog(int npc, int) { open(slot::kPlayerMenu, make<KuiPlayerSelFun>(npc)); }
