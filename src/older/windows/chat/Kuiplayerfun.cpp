/*
 * The chat window: a panel with a list of lines per tab, keys to clear and close it, and a mode
 * for choosing a person. Channel messages come in through NewChannelMessageArrival, private ones
 * through ShowMSNMessage; both hand a ShownLine to addchatmsg, once for the list of all lines and
 * mostly once more for a list of its own. A tab shows its list and also sets the channel in which
 * the player speaks. Taps on names either begin a private line or open a menu, depending on
 * m_choosesPerson.
 */
#include "older/windows/chat/Kuiplayerfun.h"

#include "core/text/Translate.h"
#include "gui/kit/NewestLast.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/chat/KuiChatList.h"
#include "older/windows/game/EditionScenes.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/game/TypedLine.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kPanel[] = "\\spr\\Ui3\\UiPlayerFun\\playerfun.spr";
constexpr int kMostLines = 25, kMenuTag = 1001;

using namespace panelSize;
constexpr PanelPlace kOnScreen{10, H / 2};  // the middle of its left edge
constexpr PanelPlace kLines{5, 24}, kTabsAt{W + 35, H / 2 - 80}, kClear{W / 2 - 100, 13},
    kClose{W / 2 + 100, 13};
constexpr float kPersonRight = 18, kBetweenTabs = 2;  // the key for choosing a person is wider than the tabs
constexpr Size kList{340, 340}, kNameMenu{90, 80};

// Senders of the game's own notices.
constexpr const char* kMarks[] = {"CHAT_CHANNEL_NOTIFY", "Chat_Channel_SongJin", "Chat_Channel_Declare_War"};

std::string ownName() { return Player[1].npc().m_Name; }

}  // namespace

struct Kuiplayerfun::Tab {
  const char* picture;
  const char* channel;  // to which the player now speaks
  List list;
};
// m_tabs holds the keys in this same order, and checkboxValueChanged relies on the shared index.
const Kuiplayerfun::Tab Kuiplayerfun::kTabs[] = {
    {"tatca", "CH_NEARBY", All}, {"thegioi", "CH_WORLD", World}, {"mat", "CH_JABBER", Private},
    {"todoi", "CH_TEAM", Team},  {"banghoi", "CH_CITY", City},   {"hethong", "CH_TONG", Guild}};

// ---- The window

bool Kuiplayerfun::init(std::function<void()> closed) {
  if (!Layer::init()) return false;
  const std::string frame = sprFrame(kPanel, 0);
  // Without the panel's picture the window isn't made, as everything else is placed by its size.
  if (frame.empty()) return false;
  load();
  app().pictures.loadAtlas("ui_vn/UiKgameWorld.plist");
  m_panel = Sprite::create(frame);
  const Size panel = m_panel->size();
  // kOnScreen is the middle of the left edge, but the sprite is placed by its center, hence half a
  // width more.
  m_home = kOnScreen.on(size()) + Vec2{panel.width / 2, 0};
  add(m_panel.get(), m_home);

  Sprite* const ground = m_panel->add(Sprite::create("ui/btn_sel.png"), kLines.on(panel));
  ground->setAnchor({0, 0});
  ground->setSlices(true);
  ground->setSize(kList);
  ground->setOpacity(120);
  // The loops over the lists run from All to Notices, so these must stay the first and the last of
  // them. One list is visible at a time, at first All.
  for (int i = All; i <= Notices; ++i) {
    ListView* const list = ListView::create(kList);
    list->setPosition(kLines.on(panel));
    list->setVisible(i == All);
    m_panel->addChild(list, 1);
    m_lists[i] = list;
  }
  addTabs();
  const auto addKey = [&](const char* sprite, PanelPlace at, std::function<void()> pressed) {
    OlderButton* const key = OlderButton::ofSprite(sprite, {});
    // A missing sprite costs only this key; the window still opens.
    if (!key) return;
    key->setScale(0.7f);
    key->whenClicked(std::move(pressed));
    m_panel->add(key, at.on(panel), 2);
  };
  addKey("\\ui\\common\\btn_close_3.spr", kClose, std::move(closed));
  addKey("\\ui\\playerfun\\btn_new.spr", kClear, [this] { Clear(); });
  listen({.began = [this](const Touch& touch) { return m_drag.begin(m_panel, touch); },
          .moved =
              [this](const Touch& touch) {
                // While the panel may not move, a drag still begins and ends, but its moves are
                // ignored.
                if (m_canMove) m_drag.move(touch);
              },
          .ended = [this](const Touch&) { m_drag.end(m_home); },
          .cancelled = [this](const Touch&) { m_drag.end(m_home); }});
  return true;
}

void Kuiplayerfun::addTabs() {
  const auto picture = [](const std::string& name, bool on) {
    return "KuiChatList/" + name + (on ? "2" : "") + ".png";
  };
  Button* const person = OlderButton::create(picture("chonmotnguoi", false));
  person->setName("chonmotnguoi");
  // The mode is read when a name or row is tapped, so it also applies to lines that are already
  // there.
  person->whenClicked([this, person, picture] {
    m_choosesPerson = !m_choosesPerson;
    person->setPictures(picture("chonmotnguoi", m_choosesPerson));
  });
  std::vector<Node*> column{person};
  for (const Tab& tab : kTabs) {
    Button* const key = OlderButton::create(picture(tab.picture, tab.list == All));
    key->setName(tab.picture);
    // The reference stays valid because kTabs is static. It must not become a copy: the chosen tab
    // is recognized by its address.
    key->whenClicked([this, &tab] { checkboxValueChanged(tab); });
    column.push_back(key);
    m_tabs.push_back(key);
  }
  engine::lineUp(column, true, kBetweenTabs);
  // Done after lining up, which would otherwise undo the shift.
  person->setPosition(person->position() + Vec2{kPersonRight, 0});
  for (Node* const key : column) m_panel->add(key, key->position() + kTabsAt.on(m_panel->size()), 1);
}

void Kuiplayerfun::checkboxValueChanged(const Tab& chosen) {
  for (size_t i = 0; i < m_tabs.size(); ++i)
    m_tabs[i]->setPictures(textf("KuiChatList/%s%s.png", kTabs[i].picture, &kTabs[i] == &chosen ? "2" : ""));
  // Hides the other lists only; they go on receiving lines.
  for (int list = All; list <= Notices; ++list) m_lists[list]->setVisible(list == chosen.list);
  showNewest();
  if (!g_GameWorld) return;
  // A name without words is what the last private line has left.
  const TypedLine typed = readTypedLine(g_GameWorld->getchatInputText());
  // An address without words would still direct the next line to that player, although another
  // channel has been chosen. Once words follow the name, the text is kept, and the private tab
  // keeps it in any case.
  if (chosen.list != Private && typed.to == TypedLine::Player && typed.isAddressed && typed.text.empty())
    g_GameWorld->setchatInputText("");
  g_GameWorld->setchatCurChannel(chosen.channel);
  g_GameWorld->m_chatBar->input()->beginEditing();  // the press has ended it
}

void Kuiplayerfun::_removeDelegate(bool shows) {
  setVisible(shows);
  // A panel that was dragged is back at m_home whenever the window is shown or hidden.
  m_panel->setPosition(m_home);
  showNewest();
}

void Kuiplayerfun::showNewest() {
  for (int list = All; list <= Notices; ++list) m_lists[list]->toBottom();
}

// Private lines are looked for in All and Private, lines of any other kind in All and Team.
bool Kuiplayerfun::showsLinesOf(int kind) const {
  return m_lists[All]->isVisible() || m_lists[kind == ChatKind::kPrivate ? Private : Team]->isVisible();
}

void Kuiplayerfun::touchBtnEventBtn(Button& key, TouchPhase phase) {
  if (phase == TouchPhase::Began) replaceBox(coreText("SystemMessage_Check_Btn"));
  if (phase == TouchPhase::Ended && key.title()) key.title()->setColor(kWhite);
}

void Kuiplayerfun::selectedBoxStateEvent(engine::CheckBox& box, bool checked) {
  // If the request to open the team isn't accepted, the mark is taken back. A box that was just
  // cleared stays clear either way.
  if (!ask(request::OpenTeam{checked}) && checked) box.setChecked(false);
}

void Kuiplayerfun::Clear() {
  // Private lines survive in their own list, while their copies in All go with the rest.
  for (int list = All; list <= Notices; ++list)
    if (list != Private) m_lists[list]->clear();
}

// ---- Lines

void Kuiplayerfun::addchatmsg(List list, ShownLine line) {
  const bool isFromGame = line.kind == ChatKind::kAnnouncement || line.kind == ChatKind::kOther;
  // Nobody can be addressed on the game's lines, on those without an owner and on the player's
  // own. The owner is compared as received, before it is translated.
  const bool hasSpeaker = !isFromGame && !line.owner.empty() && line.owner != ownName();
  const std::string speaker = translate(line.owner.c_str());
  // Has to be set before makeChatLine, which builds the name as a link only if there is a
  // function.
  if (hasSpeaker)
    line.nameTapped = [this, speaker](const Touch& touch) { menuNameCallback(speaker, touch.at); };
  RichText* const row = makeChatLine(line, kList.width);
  // The whole row reacts only in the choosing mode; otherwise just the name does.
  if (hasSpeaker)
    kit::whenTapped(*row, [this, speaker](const Touch& touch) {
      if (m_choosesPerson) selectedPlayersListItemEvent(speaker, touch.at);
    });
  ListView& lines = *m_lists[list];
  // Asked before the row is added, since afterwards the newest line is a different one. Who has
  // scrolled up to read isn't pulled down by new lines.
  const bool follows = kit::showsNewest(lines);
  // Makes room first, so that a list never holds more than 25 rows: the 26th line pushes out row
  // 0.
  if (lines.rows() >= kMostLines) kit::removeOldLine(lines, 0);
  lines.append(row);
  if (follows) lines.toBottom();
}

// Begins a private line to that player.
void Kuiplayerfun::menuNameCallback(const std::string& player, Vec2 touch) {
  if (m_choosesPerson) return selectedPlayersListItemEvent(player, touch);
  writeTo(player);
}

void Kuiplayerfun::selectedPlayersListItemEvent(const std::string& player, Vec2 touch) {
  // The old menu goes first, so there is at most one, even if one tap arrives by both the name and
  // the row.
  m_panel->removeChild(kMenuTag);
  const Size panel = m_panel->size();
  const Vec2 at = m_panel->toOwn(touch);
  // Keeps the menu within the panel: on one 400 wide, a tap at 390 puts it at 310. The panel must
  // be at least as large as kNameMenu, or the bounds of the clamp would cross.
  const Vec2 inside{std::clamp(at.x, 0.f, panel.width - kNameMenu.width),
                    std::clamp(at.y, 0.f, panel.height - kNameMenu.height)};
  if (Node* const menu = makeChatNameMenu(player, inside)) m_panel->addChild(menu, 3, kMenuTag);
}

int Kuiplayerfun::NewChannelMessageArrival(uint32_t channel, const std::string& sender,
                                           const std::string& text, uint32_t link) {
  constexpr struct {
    List list;
    // Indexed by the channel's row, in the order that chatKindOfRow uses. The kind here is for the
    // list of its own: a team line, row 1, is kTeam in All but kTeamAlone in Team.
    int kind;
  } kRows[] = {{Nearby, ChatKind::kNearby},   {Team, ChatKind::kTeamAlone}, {World, ChatKind::kWorld},
               {Faction, ChatKind::kFaction}, {Guild, ChatKind::kGuild},    {Notices, ChatKind::kGame},
               {City, ChatKind::kCity}};
  constexpr int kGazette = 7;  // the row of a channel whose speakers are shown as they stand
  // 0 means that there are no channels at all; a line of an inactive channel is dropped with 1.
  if (GetChannelCount() == 0) return 0;
  const int index = FindActivateChannelIndex(channel);
  if (index < 0) return 1;
  for (const char* const mark : kMarks) {
    if (!isSentBy(sender, mark)) continue;
    addchatmsg(
        All, {.name = sender, .text = text, .kind = ChatKind::kAnnouncement, .link = link, .owner = sender});
    // The same notice without its name, as a plain message of the game.
    addchatmsg(Notices, {.text = text, .link = link, .owner = sender});
    return 1;
  }
  const int row = GetChannelResourceIndex(index);
  ShownLine line{.name = translate(sender.c_str()) + (row == kGazette ? "" : ":"),
                 .text = text,
                 .kind = chatKindOfRow(row),
                 .link = link,
                 .owner = sender};
  addchatmsg(All, line);
  // Rows without an entry, such as 7, appear in All only, and so does row 5, whose list is
  // Notices.
  if (row < 0 || row >= static_cast<int>(std::size(kRows)) || kRows[row].list == Notices) return 1;
  line.kind = kRows[row].kind;
  addchatmsg(kRows[row].list, line);
  return 1;
}

void Kuiplayerfun::ShowMSNMessage(const std::string& sender, std::string text, uint32_t link, bool own) {
  // The name gets its own colon below, so ": hello" becomes "hello". Only one such start is
  // removed.
  if (text.starts_with(": ")) text.erase(0, 2);
  const ShownLine line{.name = translate(sender.c_str()) + ":",
                       .text = std::move(text),
                       .kind = ChatKind::kPrivate,
                       .own = own,
                       .link = link,
                       .owner = sender};
  // addchatmsg takes the line by value, so each list gets a row of its own from the same unchanged
  // line.
  for (const List list : {All, Private}) addchatmsg(list, line);
}
