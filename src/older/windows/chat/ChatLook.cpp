/*
 * Builds one row of chat from a ShownLine. makeChatLine picks a Look by the line's kind, then adds
 * icon, name and marked text in that order. Names that can be tapped and linked items become
 * labels from makeLink; a tap on an item ends in GoiChatItem, which sends the request for it.
 * isSentBy helps the callers to recognize the game's own senders before they choose a kind.
 */
#include "older/windows/chat/ChatLook.h"

#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "gui/kit/NewestLast.h"
#include "older/windows/kit/Markup.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using engine::Color3B;

constexpr Size kIcon{23, 13};
constexpr Color3B kYellowText{255, 255, 0}, kTouched{255, 127, 0};
constexpr size_t kLongestOwner = 31;
// The key of the text that names the game as the speaker. Some servers send the key itself as the name.
constexpr char kAnnouncer[] = "K_MESSAGE_SYSTEM_ANNOUCE_HEAD";

struct Look {
  int kind;
  const char* icon;
  Color3B name, text;
};
// Searched by kind, so the order is free. A kind without an entry, such as kAnnouncement (9), gets
// kOther below.
constexpr Look kLooks[] = {{ChatKind::kWorld, "ui/chat/global.png", kWhite, {173, 255, 231}},
                           {ChatKind::kCity, "ui/chat/bang.png", kWhite, kYellowText},
                           {ChatKind::kGuild, "ui/chat/system.png", kRed, kYellowText},
                           {ChatKind::kTeam, "ui/chat/team.png", kWhite, {66, 190, 255}},
                           {ChatKind::kTeamAlone, "ui/chat/team.png", kWhite, {100, 100, 255}},
                           {ChatKind::kFaction, "ui/chat/faction.png", kWhite, kYellowText},
                           {ChatKind::kNearby, "ui/chat/nearby.png", kWhite, kWhite},
                           {ChatKind::kPrivate, "ui/chat/private.png", kWhite, {255, 150, 255}}};
constexpr Look kOther{ChatKind::kGame, "ui/chat/system.png", kRed, kYellowText};
constexpr Look kOwnPrivate{ChatKind::kPrivate, "ui/chat/private1.png", kWhite, {255, 227, 173}};

const Look& lookOf(const ShownLine& line) {
  // Has to come before the search, which would find the entry for received private lines.
  if (line.kind == ChatKind::kPrivate && line.own) return kOwnPrivate;
  for (const Look& look : kLooks)
    if (look.kind == line.kind) return look;
  return kOther;
}

// A text that can be pressed; it changes its color meanwhile.
Label* makeLink(const std::string& text, Color3B color, std::function<void(const Touch&)> tapped) {
  Label* const label = Label::create(text, olderText(color));
  label->whenTouched([label, color, tapped = std::move(tapped)](TouchPhase phase, const Touch& touch) {
    // Any phase but these two, a cancelled touch included, brings the first color back.
    const bool pressed = phase == TouchPhase::Began || phase == TouchPhase::Moved;
    label->setStyle(olderText(pressed ? kTouched : color));
    if (kit::isTapped(*label, phase, touch)) tapped(touch);
  });
  return label;
}

}  // namespace

bool isSentBy(const std::string& sender, const char* key) {
  // Every string contains the empty one, so without the check for an empty name a key without a
  // text would match each sender.
  const std::string name = readable(coreText(key));
  return !name.empty() && readable(sender).find(name) != std::string::npos;
}

RichText* makeChatLine(const ShownLine& line, float width) {
  // Such a line gets the game's look and the key's text, whatever its kind says.
  const bool isNamedByKey = line.name == std::string(kAnnouncer) + " :";
  const Look& look = isNamedByKey ? kOther : lookOf(line);
  RichText* const rich = RichText::create(width);
  rich->setRowGap(2);
  // Without the picture the row merely lacks its icon.
  if (app().pictures.picture(look.icon)) {
    Sprite* const icon = Sprite::create(look.icon);
    icon->setSize(kIcon);
    rich->addNode(icon);
  }
  const std::string name = isNamedByKey || line.kind == ChatKind::kGuild ? coreText(kAnnouncer) : line.name;
  if (line.nameTapped && !name.empty()) {
    rich->addNode(makeLink(name, look.name, line.nameTapped));
  } else {
    rich->addText(name, olderText(look.name));
  }
  rich->addText(" ", olderText(look.name));
  MarkupStyle style{.color = look.text, .moving = true};
  // The functions copy link and owner, because the row is tapped long after `line` is gone.
  if (line.link != 0)
    style.link = [link = line.link, owner = line.owner](const MarkupPiece& piece) {
      return makeLink(piece.text, piece.color, [link, owner](const Touch&) { GoiChatItem(link, owner); });
    };
  AddMarkedText(*rich, line.text, style);
  return rich;
}

void GoiChatItem(uint32_t link, const std::string& owner) {
  if (link == 0) return;
  const KItemLink wanted{.id = static_cast<int>(link), .name = std::string(cutText(owner, kLongestOwner))};
  UiSoundPlay_Ui(kClickSound);
  // Set only while the request is made; 0 again afterwards, so no link is left behind for later
  // code.
  Player[1].m_nChatLinkItem = static_cast<int>(link);
  ask(request::LinkItem{wanted});
  Player[1].m_nChatLinkItem = 0;
}
