/*
 * Puts the chat line at the foot of the screen and carries lines both ways. Typed text goes
 * through onsendCallback_, which sorts out commands, private lines and channel lines; channel
 * lines wait in the window's queue until update sends them, while private lines go at once.
 * Arriving lines come in through KgameWorld's operations, are converted and then shown in the list
 * and the chat window, and some also pass by over the game. addParts has to run first, since it
 * makes the field, the list and the window that the rest works with.
 */
#include "older/windows/chat/ChatBar.h"

#include "core/UiSound.h"
#include "core/text/EncodedText.h"
#include "core/text/OneLine.h"
#include "core/text/Translate.h"
#include "core/text/Trim.h"
#include "older/windows/chat/ChatCost.h"
#include "older/windows/game/GameLoop.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/game/PlainBar.h"
#include "older/windows/game/TypedLine.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/ChatRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/ChatLines.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kMostPartners = 10, kMostTyped = 1000;  // letters, far more than can be sent
constexpr char kOwnText[] = "[U]";  // ends a line that this client has sent as UTF-8, behind a full stop
constexpr int kInfoBox = 1;
constexpr char kNotConnected[] = "Mất kết nối với máy chủ, tin nhắn chưa được gửi.";
constexpr char kFromPlayer[] = "from a player";  // a passing line
constexpr char kTooLong[] = "Nội dung đã quá dài!";

std::string ownName() { return Player[1].npc().m_Name; }

// As it would be typed: the field takes no other code page. It is converted back when the line is sent.
std::string beginningTo(const std::string& person) { return "/" + readable(person) + ": "; }

std::string withoutControls(std::string text) {
  std::ranges::replace(text, '\n', ' ');  // the filter would join the words
  // The filter works in place and returns the new length, so the text is cut to it.
  text.resize(FilterTextColor(text.data(), static_cast<int>(text.size())));
  return text;
}

}  // namespace

// ---- The parts

void ChatBar::build() {
  constexpr char kUsualSend[] = "\\ui\\chatlist\\btn_send.spr";
  // Where the usual picture has no first frame, the other one serves; its width also decides how
  // much room the field gets.
  const char* const kSend = sprFrame(kUsualSend, 0).empty() ? "\\ui\\chatlist\\chatbox.spr" : kUsualSend;
  const PlainBar bar(m_world.size());
  const float right = bar.left + bar.width, send = sprSize(kSend).width;
  // The field fills what the two keys leave. With the bar from 100 to 700, a channel picture 40
  // wide and a send picture 60 wide, it runs from 152 to 636, so it is 484 wide around 394.
  const float inputLeft = bar.left + sprSize(channelPicture("CH_NEARBY")).width + 12,
              inputRight = right - send - 4;

  Node& layer = *m_world.m_pChatBarLayer;
  layer.add(LayerColor::create({0, 0, 0, 150}, {bar.width, PlainBar::kHeight}), {bar.left, PlainBar::kFoot});
  Sprite* const line = layer.add(Sprite::create(PlainBar::kPicture), {bar.left, PlainBar::kFoot}, 1);
  line->setAnchor({0, 0});
  line->setSize({bar.width, line->size().height * 1.5f});
  // Without a list picture addParts makes no key for the menu, so listAt and listScale don't
  // matter here.
  addParts({.box = "\\spr\\ui3\\主界面\\聊天输入条.spr",
            .send = kSend,
            .list = nullptr,
            .boxAt = {bar.left + bar.width / 2, 16},
            .channelAt = {bar.left + 15, 16},
            .sendAt = {right - send / 2, 16},
            .listAt = {},
            .inputAt = {(inputLeft + inputRight) / 2, 18},
            .input = {inputRight - inputLeft, 24},
            .listScale = 1,
            .boxWidth = bar.width},
           bar.lines());
}

void ChatBar::addParts(const Look& look, Rect lines) {
  Node& layer = *m_world.m_pChatBarLayer;
  const auto addKey = [&](const std::string& normal, const std::string& pressed, Vec2 at, const char* name,
                          std::function<void()> tapped) {
    Button* const key = OlderButton::create(normal, pressed);
    key->setName(name);
    key->whenClicked(std::move(tapped));
    return layer.add(key, at, 7);
  };
  // Without the picture only the ground is left out; the keys and the field still come.
  if (const std::string box = sprFrame(look.box, 0); !box.empty()) {
    Sprite* const field = layer.add(Sprite::create(box), look.boxAt);
    if (look.boxWidth > 0) field->setSize({look.boxWidth, field->size().height});
  }
  const std::string nearby = channelPicture("CH_NEARBY");
  m_channelKey = addKey(sprFrame(nearby, 0), sprFrame(nearby, 1), look.channelAt, "channel",
                        [this] { channelTapped(); });
  addKey(sprFrame(look.send, 0), sprFrame(look.send, 1), look.sendAt, "send",
         [this] { m_world.onsendCallback(nullptr); });
  if (look.list)
    addKey(textf("%s1.png", look.list), textf("%s2.png", look.list), look.listAt, "chat menu", [this] {
      m_world.hideListBoxMenu(nullptr);
    })->setScale(look.listScale);

  EditBox* const input = EditBox::create(look.input);
  input->setName("chat line");
  const TextStyle letters{.size = 16, .font = _language_FontPath};
  input->setStyle(letters);
  input->setPlaceholder(coreText("G_TEXT_INPUT_MSG"), letters);
  input->setMaxLength(kMostTyped);
  input->setReturn(EditBox::Send);
  input->whenConfirmed([this] { m_world.onsendCallback(nullptr); });
  input->whenEdited([input](engine::FieldEvent) {  // a link that was deleted isn't sent
    // Finds the link by "<" and the first letter of its name: for "Sword" it looks for "<S".
    // nextLetter steps over a whole letter, so one that takes several bytes isn't cut in the
    // middle.
    std::string_view behindFirst = nlinkItemData.name;
    engine::nextLetter(behindFirst);
    const std::string begin =
        "<" + nlinkItemData.name.substr(0, nlinkItemData.name.size() - behindFirst.size());
    if (input->text().find(begin) == std::string::npos) nlinkItemData = {};
  });
  m_input = layer.add(input, look.inputAt, 8);

  KuiChatList* const list = KuiChatList::create(lines);
  layer.addChild(list, 5, 7);
  m_list = list;
  // The argument goes with visibility: showList and toggleWindow pass true when they show
  // something.
  list->_removeDelegate(true);
  list->missed = [this](const ShownLine& line) {
    // Of the lines that the list reports as missed, private and team lines from others pass by,
    // unless the open chat window already shows their kind.
    const bool isForPlayer = line.kind == ChatKind::kPrivate || line.kind == ChatKind::kTeam;
    // No other window may cover it.
    const bool isChatRead = nOpenUiState == OpenUi::kChat && m_window && m_window->showsLinesOf(line.kind);
    if (isForPlayer && !line.own && line.owner != ownName() && !isChatRead) passBy(line, true);
  };

  m_window = Kuiplayerfun::create([this] { toggleWindow(); });
  if (m_window) {
    m_window->_removeDelegate(false);
    m_world.open(slot::kChat, m_window.get());  // hidden, but it counts once it is shown
    list->channelManager = m_window.get();
  }
  // Needs m_channelKey, whose pictures it changes.
  setChannel("CH_NEARBY");
  layer.tasks().every(0, "chat", [this](float seconds) { update(seconds); });
}

// ---- Speaking

void ChatBar::update(float) {
  // Both the queue and the list's state depend on the window, so nothing is done without it.
  if (!m_window) return;
  if (m_list) m_list->setCovered(windowCoversList() && m_window->isVisible());
  if (m_passing && m_list && m_list->showsLines()) m_passing->removeFromParent();  // they stand there, too
  if (m_passing) placePassing();  // news may have come or gone
  if (opensQuestions() && !m_questions.empty()) openNext();
  // canSpeak is asked before each line, so when the connection goes, the rest stays in the queue.
  for (ChatChannels::Line line; canSpeak() && m_window->GetChannelData(line);) {
    // Checked when the line was typed and again now, as the player may have spent his means while
    // it waited.
    const ChatCost cost = ownChatCost(line.cost);
    tellCost(cost);
    if (cost.allowed) OnDirectSendChannelMessage(line);
    // A refused line is taken out as well, so it doesn't come round again.
    m_window->PopChannelData(line.channel);
  }
}

void ChatBar::tellCost(const ChatCost& cost) {
  constexpr char kHead[] = "G_MESSAGE_SYSTEM_TONGZHI_HEAD";
  // Adding 2 to the pointer skips the "G_", so the same constant serves for both keys.
  const char* const head = kHead + (coreText(kHead).empty() ? 2 : 0);  // some data has it without the "G_"
  // An allowed cost can bring a notice too, and without one nothing is written.
  if (cost.notice) gameLine(head, coreText(cost.notice, cost.amount));
}

void ChatBar::OnDirectSendChannelMessage(const ChatChannels::Line& line) {
  // Private lines go through OnSendSomeoneMessage, which needs a name and not a channel.
  if (line.text.empty() || line.channel == kPrivateChannel) return;
  ask(request::Say{line.channel, line.text, static_cast<uint32_t>(line.link), line.cost});
}

std::string ChatBar::channelPicture(const std::string& name) const {
  constexpr std::pair<const char*, const char*> kPictures[] = {
      {"CH_NEARBY", "主界面按钮-附近频道选择"}, {"CH_TEAM", "主界面按钮-队伍频道选择"},
      {"CH_WORLD", "主界面按钮-世界频道选择"},  {"CH_CITY", "主界面按钮-城市频道选择"},
      {"CH_TONG", "帮会聊天频道选择"},          {"CH_FACTION", "主界面按钮-门派频道选择"},
      {"CH_JABBER", "聊天频道选择按键"}};
  // A part of the name is enough, and the first match in the table wins. An unknown name gives "",
  // which callers have to expect.
  for (const auto& [part, picture] : kPictures)
    if (name.find(part) != std::string::npos) return textf("\\Spr\\Ui3\\主界面\\%s.spr", picture);
  return "";
}

void ChatBar::setChannel(const std::string& name) {
  const std::string picture = channelPicture(name);
  if (!picture.empty() && !sprFrame(picture, 0).empty())
    m_channelKey->setPictures(sprFrame(picture, 0), sprFrame(picture, 1));
  // The name is taken over even if its picture is missing; the key then keeps the former one.
  m_channelName = name;
}

// Partners are numbered behind the opened channels: with 6 channels, the second partner has the
// index 7. A name found in neither gives -1.
int ChatBar::GetChannelIndex(const std::string& name) const {
  const int opened = m_window ? m_window->GetChannelIndex(name) : -1;
  if (opened >= 0) return opened;
  const auto partner = std::ranges::find(m_partners, name);
  if (partner == m_partners.end()) return -1;
  return (m_window ? m_window->GetChannelCount() : 0) + static_cast<int>(partner - m_partners.begin());
}

int ChatBar::AddRecentPlayer(const std::string& name) {
  if (name.empty() || name == ownName()) return -1;
  if (const int known = GetChannelIndex(name); known >= 0) return known;
  // The oldest of ten partners makes room. The others move up by one, so an index from before this
  // call may no longer fit.
  if (m_partners.size() >= kMostPartners) m_partners.erase(m_partners.begin());
  m_partners.push_back(name);
  return GetChannelIndex(name);
}

bool ChatBar::canSpeak() const { return canSendOlder() && !m_world.m_loop->isServerSilent(); }

void ChatBar::beginLine(const std::string& text) {
  m_input->suggest(text);
  // The link belonged to the text that has just been replaced.
  nlinkItemData = {};
  // There is no check for the window here, because onsendCallback_ returns early without one.
  m_window->showNewest();
}

// What can't be sent stays in the field.
void ChatBar::sendPrivately(const TypedLine& line) {
  const std::string name(trimBlanks(line.name));
  if (name == readable(ownName())) return tellPlayer("Không thể nhắn riêng cho chính mình.");
  if (!line.isAddressed || name.empty()) return tellPlayer("Muốn nhắn riêng, hãy gõ: /Tên: nội dung");
  // A name without text sends nothing, but still makes him a recent partner and leaves the field
  // addressed to him.
  if (!line.text.empty()) {
    const std::string text = textToSend(privateStart() + line.text, nlinkItemData);
    if (text.empty()) return tellPlayer(kTooLong);
    // The link's number goes along only if the text still holds its mark; otherwise an ordinary
    // line would carry an item.
    Player[1].m_nChatLinkItem = text.find("<c=") == std::string::npos ? 0 : nlinkItemData.id;
    if (!OnSendSomeoneMessage(name, text)) return tellPlayer(kNotConnected);
  }
  AddRecentPlayer(name);
  beginLine("/" + name + ": ");
}

void ChatBar::onsendCallback_(const std::string& typed) {
  if (typed.empty() || !m_window) return;
  // The field may be gone by the time this runs, so the copied pointer is checked first.
  app().later([input = m_input] {  // Return ends the editing
    if (input) input->beginEditing();
  });
  if (!canSpeak()) return tellPlayer(kNotConnected);
  const TypedLine line = readTypedLine(typed);
  // If the field still held "/A: " and "/B: hi" was typed behind it, the line's text is "/B: hi"
  // and it goes to B. Without a proper address the second part stays text for A.
  if (line.to == TypedLine::Player) {
    // Another "/Name: " typed behind the one that the last line has left replaces it.
    const TypedLine next = readTypedLine(line.text);
    return sendPrivately(next.to == TypedLine::Player && next.isAddressed ? next : line);
  }
  // In this mode a line has no channel to go to, so without an address only a command can be
  // carried out.
  if (line.to == TypedLine::Current && m_channelName == "CH_JABBER") {
    if (sendCommand(typed)) return beginLine("");
    return tellPlayer("Chưa chọn người nhận, hãy gõ: /Tên: nội dung");
  }
  int channel = m_window->GetChannelIndex(m_channelName);  // it may have been opened since it was chosen
  // A channel typed in the line outranks the chosen one, for this line alone.
  if (line.to == TypedLine::Channel)
    channel = m_window->GetChannelIndex(m_window->ReplaceChannelName(line.name));
  // Only a line without an address falls back to this channel; a typed channel that isn't open
  // ends at the message below.
  if (line.to == TypedLine::Current && channel < 0) channel = m_window->FindActivateChannelIndexByKey("\\S");
  // Stands before the commands, so what is typed in that channel isn't tried as one either.
  if (m_window->IsChannelType(channel, SelfChannel::GameMaster)) return;
  // Tried before the channel is checked, so commands work even while no channel is open.
  if (sendCommand(typed)) return beginLine("");
  if (line.text.empty()) return;
  if (channel < 0) {
    m_window->QueryAllChannel();  // the server may not have answered before
    return tellPlayer(coreText("CHAT_ERROR_MULTI_TIME"));
  }
  const auto id = static_cast<uint32_t>(m_window->GetChannelID(channel));
  // Refused before it enters the queue, so the text stays in the field.
  if (const ChatCost cost = ownChatCost(m_window->FindActivateChannelCost(id)); !cost.allowed)
    return tellCost(cost);
  const std::string text = textToSend(line.text, nlinkItemData, ending());
  if (text.empty()) return tellPlayer(kTooLong);
  // Nothing is left but the ending that was added, so there is nothing to say.
  if (text == ending()) return;
  m_window->CheckChannel(channel, true);
  Player[1].m_nChatLinkItem = text.find("<c=") == std::string::npos ? 0 : nlinkItemData.id;
  // The field is emptied only once the queue has taken the line.
  if (OnSendChannelMessage(channel, text)) beginLine("");
}

bool ChatBar::OnSendChannelMessage(int channel, const std::string& text) {
  // The wait is in milliseconds: below 0 the line was refused, 0 brings no message, and more is
  // told in seconds, rounded up, so 1200 becomes 2. A line that has to wait counts as accepted.
  const int wait = m_window->PushChannelData(static_cast<uint32_t>(m_window->GetChannelID(channel)), text);
  if (wait < 0)
    m_world.ccMessageBox_new(coreText("CHAT_ERROR_MULTI_TIME").c_str(), "info", false, kInfoBox, 0, 0);
  else if (wait > 0)
    tellPlayer(coreText("CHAT_SENDING", (wait + 999) / 1000));
  return wait >= 0;
}

bool ChatBar::OnSendSomeoneMessage(const std::string& name, const std::string& text) {
  // Takes the link's number and clears it in one step, so the next line can't carry it by mistake.
  const auto link = static_cast<uint32_t>(std::exchange(Player[1].m_nChatLinkItem, 0));
  if (!ask(request::SayTo{convertText(name, "utf-8", "TCVN"), text, link})) return false;
  // The own line is shown from here, marked as own, once the request has been accepted.
  m_world.MSNMessageArrival(name.c_str(), ownName().c_str(), text.c_str(), static_cast<uint16_t>(text.size()),
                            true, 0, true);
  return true;
}

// ---- Listening

void ChatBar::channelLine(uint32_t channel, const std::string& sender, std::string text, uint32_t link) {
  if (!m_window) return;
  int index = m_window->FindActivateChannelIndex(channel);
  if (channel == kPrivateChannel) {  // for game masters only
    // Moves the line to the channel with this key. If none is open the index is negative and the
    // line is dropped below.
    index = m_window->FindActivateChannelIndexByKey("GM");
    channel = static_cast<uint32_t>(m_window->GetChannelID(index));
  }
  if (index < 0) return;
  text = encodedText(withoutControls(std::move(text)));
  if (text.ends_with(kOwnText)) {
    // std::size counts the final zero, so the + 1 makes it three letters: "Hi.[U]" becomes "Hi.".
    text.resize(text.size() - std::size(kOwnText) + 1);
    // Removes the one full stop that belongs to the mark; a second one was typed and stays.
    if (text.ends_with('.')) text.pop_back();
  } else {
    // Lines with the mark are UTF-8 already, so only the others are translated.
    text = translate(text.c_str());
  }
  text = oneLine(text);
  // A line without a sender is the game's own. It still needed an open channel to come this far.
  if (sender.empty()) return gameLine(gameHead(), text);
  if (m_list) m_list->NewChannelMessageArrival(channel, sender, text, link);
  m_window->NewChannelMessageArrival(channel, sender, text, link);
  KUiPlayerItem speaker;
  int kind = 0;
  constexpr int kPlayer = 1;
  // FindSpecialNPC fills in speaker and kind, so both are read only after it has succeeded.
  if (m_window->GetChannelResourceIndex(index) == 0 && g_pCoreShell &&
      g_pCoreShell->FindSpecialNPC(sender.c_str(), &speaker, kind) && kind == kPlayer)
    g_pCoreShell->ChatSpecialPlayer(&speaker, text.c_str(), static_cast<uint16_t>(text.size()));
}

void ChatBar::privateLine(const std::string& partner, const std::string& text, uint32_t link, bool own) {
  if (!own && partner == ownName()) return;  // a server's copy of a line that is shown since it was sent
  const std::string said = oneLine(withoutControls(text));
  if (m_window) m_window->ShowMSNMessage(partner, said, link, own);
  // The name gets its colon here, so a leading ": " is taken off the text: ": hi" is shown as
  // "hi". The owner stays untranslated.
  if (m_list)
    m_list->addmsg({.name = translate(partner.c_str()) + ":",
                    .text = said.starts_with(": ") ? said.substr(2) : said,
                    .kind = ChatKind::kPrivate,
                    .own = own,
                    .link = link,
                    .owner = partner});
}

void ChatBar::gameLine(const char* headKey, const std::string& text, bool isFromPlayer) {
  const ShownLine line{.name = coreText(headKey), .text = translate(withoutControls(text).c_str())};
  if (m_list) m_list->addmsg(line);
  if (m_window) m_window->addGameLine(line);
  // While the list shows its lines the text can be read there, so it passes by only when they are
  // hidden.
  if (!m_list || !m_list->showsLines()) passBy(line, isFromPlayer);
}

// Many lines of the game tell why nothing happened, so they are also seen while the last lines are hidden.
void ChatBar::passBy(const ShownLine& line, bool isFromPlayer) {
  constexpr int kOverWindows = 8;
  constexpr size_t kMostPassing = 4;
  constexpr float kWidth = 340, kMargin = 4, kSeconds = 4;
  // Made at the first line, and again after update has removed it because the list was shown.
  if (!m_passing) m_passing = m_world.add(make<Node>(), {}, kOverWindows);
  RichText* const row = makeChatLine(line, kWidth);
  const Size size{kWidth + 2 * kMargin, row->size().height + 2 * kMargin};
  LayerColor* const ground = LayerColor::create({0, 0, 0, 235}, size);
  if (isFromPlayer) ground->setName(kFromPlayer);
  row->setAnchor({0, 0});
  ground->add(row, {kMargin, kMargin});
  // The game writes many lines, so its oldest one makes room before those of players.
  if (const auto shown = m_passing->children(); shown.size() >= kMostPassing) {
    // New rows are added at the end, so the first match is the oldest. If all four are from
    // players, the oldest of those goes.
    const auto ofGame =
        std::ranges::find_if(shown, [](const Node* one) { return one->name() != kFromPlayer; });
    (ofGame == shown.end() ? shown.front() : *ofGame)->removeFromParent();
  }
  m_passing->addChild(ground);
  // Each row removes itself after its time; update then closes the gap.
  ground->run(act::sequence({act::delay(kSeconds), act::removeSelf()}));
  placePassing();
}

void ChatBar::hidePassing() {
  ChatBar* const bar = g_GameWorld ? g_GameWorld->m_chatBar.get() : nullptr;
  if (!bar || !bar->m_passing) return;
  // Rows from players stay until their own time is over.
  for (Node* const shown : bar->m_passing->children())
    if (shown->name() != kFromPlayer) shown->removeFromParent();
  bar->placePassing();
}

void ChatBar::placePassing() {
  // The whole height is needed first, because passingTop may have to count upwards from a fixed
  // foot.
  float height = 0;
  for (const Node* const shown : m_passing->children()) height += shown->size().height;
  // Each row takes its own height off y: from a top of 567, rows 30 and 40 high stand at 537 and
  // 497.
  float y = passingTop(height);
  for (Node* const shown : m_passing->children())
    shown->setPosition({(m_world.size().width - shown->size().width) / 2, y -= shown->size().height});
}

// Below the values at the upper edge of the screen and the news that fly there. The windows have their titles
// there, and their keys further down.
float ChatBar::passingTop(float height) const {
  constexpr float kValues = 33, kNews = 65, kPages = 60;
  // With this top the foot of the rows stays at 60, however many there are.
  if (m_world.isOpen(slot::kAutoPlay)) return kPages + height;  // its options fill the screen above
  return m_world.size().height - (m_world.isOpen(slot::kNews) ? kNews : kValues);
}

// ---- Showing

void ChatBar::showList(bool shows) {
  if (!m_list) return;
  m_list->_removeDelegate(shows);
  m_list->setVisible(shows);
}

void ChatBar::moveList(bool ontoScreen) {
  // Noted even while the list is hidden, when there is nothing to switch.
  m_isBehindWindow = !ontoScreen;
  if (isListShown()) m_list->_removeDelegate(ontoScreen);
}

bool ChatBar::isListShown() const { return m_list && m_list->isVisible(); }
void ChatBar::channelTapped() { m_world.hidechatCallback(nullptr); }

// In the plain edition the keys of the windows take the place of the lines.
void ChatBar::toggleList() {
  if (!m_list) return;
  showList(!m_list->isVisible());
  // Read after the change, so the functions are visible exactly when the list isn't.
  m_world.m_hud->showFunctions(!m_list->isVisible());
  // As the menu is open, this call closes it; the next one builds it anew for the present state.
  if (m_menu) toggleMenu();  // it names the other state
}

void ChatBar::toggleMenu() {
  if (m_menu) return m_menu->removeFromParent();
  m_menu = KuiChatList::Chat_ListBoxMenu(isListShown(), [this] { toggleList(); }, [this] { toggleMenu(); });
  m_world.addChild(m_menu.get(), 5);  // above the windows that are open, under the next one
}

void ChatBar::toggleWindow() {
  if (!m_window) return;
  // Read once at the start, since the calls below change the visibility.
  const bool shows = !m_window->isVisible();
  if (shows) m_world.open(slot::kChat, m_window.get());  // above the windows that are open
  m_window->_removeDelegate(shows);
  m_world.updateOpenState();
  // An empty window asks for the channels again, in case they haven't come yet.
  if (shows && m_window->GetChannelCount() == 0) m_window->QueryAllChannel();
}

// ---- The game layer's operations

void KgameWorld::onsendCallback(Node*) {
  if (m_chatBar && m_chatBar->input()) m_chatBar->onsendCallback_(m_chatBar->input()->text());
}

void KgameWorld::setchatCurChannel(const char* name) {
  if (m_chatBar && name) m_chatBar->setChannel(name);
}
void KgameWorld::setchatDelegate(bool on) {
  if (m_chatBar) m_chatBar->moveList(on);
}
void KgameWorld::hidechatCallback(Node*) {
  if (m_chatBar) m_chatBar->toggleList();
}
void KgameWorld::hideListBoxMenu(Node*) {
  if (m_chatBar) m_chatBar->toggleMenu();
}
void KgameWorld::playerfunCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (m_chatBar) m_chatBar->toggleWindow();
}
void KgameWorld::QueryAllChannel() {
  if (!m_chatBar || !m_chatBar->window()) return;
  m_chatBar->window()->QueryAllChannel();
}

void writeTo(const std::string& person) {
  if (!g_GameWorld || !g_GameWorld->m_chatBar || !g_GameWorld->m_chatBar->input()) return;
  EditBox& field = *g_GameWorld->m_chatBar->input();
  const TypedLine typed = readTypedLine(field.text());
  // An address that is already there is replaced and the words behind it are kept: for B, both
  // "/A: hello" and "hello" become "/B: hello".
  const std::string begun = typed.isAddressed ? typed.text : field.text();
  field.suggest(beginningTo(person));
  field.setText(field.text() + begun);
  field.beginEditing();
}

void stopWritingTo(const std::string& person) {
  // Clears the field only if it holds nothing but the address, so words already typed aren't lost.
  if (g_GameWorld && g_GameWorld->getchatInputText() == beginningTo(person))
    g_GameWorld->setchatInputText("");
}

void KgameWorld::setchatInputText(const std::string& text) {
  if (m_chatBar && m_chatBar->input()) m_chatBar->input()->setText(text);
}
std::string KgameWorld::getchatInputText() const {
  return m_chatBar && m_chatBar->input() ? m_chatBar->input()->text() : "";
}
void KgameWorld::setInputMsg(const std::string& text) {
  const std::string typed = getchatInputText();
  // A line holds one link: while one is set and its "<" is still in the field, the new text isn't
  // added and the field only gets the focus.
  if (!nlinkItemData.id || typed.find('<') == std::string::npos)
    setchatInputText(typed + translate(text.c_str()));
  if (m_chatBar && m_chatBar->input()) m_chatBar->input()->beginEditing();
}

void KgameWorld::ChannelMessageArrival(unsigned channel, const char* sender, const char* text,
                                       uint16_t length, bool shows, unsigned link, int) {
  // length is an upper bound, as the text may end earlier with a zero. A missing sender becomes
  // "", which marks a line of the game.
  if (m_chatBar && text && shows)
    m_chatBar->channelLine(channel, sender ? sender : "", {text, strnlen(text, length)}, link);
}
void KgameWorld::MSNMessageArrival(const char* partner, const char*, const char* text, uint16_t length, bool,
                                   unsigned link, bool own) {
  if (m_chatBar && partner && text) m_chatBar->privateLine(partner, {text, strnlen(text, length)}, link, own);
}
void KgameWorld::NotifyChannelID(const char* name, unsigned channel, uint8_t cost) {
  if (m_chatBar && m_chatBar->window()) m_chatBar->window()->OpenChannel(name, channel, cost);
}
void KgameWorld::AMessageArrival(KSystemMessage* message, void* asker) {
  // A message that needs a parameter is dropped without one. The pointer is cast unchecked below,
  // so callers have to pass a KUiPlayerItem or null.
  if (!m_chatBar || !message || (message->hasParameter && !asker)) return;
  m_chatBar->takeMessage(*message, static_cast<const KUiPlayerItem*>(asker));
}
