// The row of a text line in the chat window.
#include "core/text/OneLine.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/OwnName.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/chat/ZELVoiceMessage.h"
#include "gui/kit/NewestLast.h"

namespace {

// Cuts a trailing " quốc" from a country's name to keep the mark short, and leaves other names as
// they are. Both sizes count bytes, so the accented letter is removed whole.
std::string shortCountryName(std::string name) {
  constexpr std::string_view kEnding = " quốc";
  if (name.ends_with(kEnding)) name.resize(name.size() - kEnding.size());
  return name;
}

}  // namespace

void ZELGuiChat::appendMsgWidget(const ChatMessage& line) {
  std::string clipId;
  // The order matters: parseToken fills clipId and seconds before appendVoiceWidget reads them. If
  // one of the three fails, as when voice is disabled, the line goes on as a text row and shows
  // its token as written.
  if (int seconds = 0; ZELVoiceMessage::parseToken(line.text, clipId, seconds) &&
                       ZELVoiceMessage::getInstance()->isEnabled() &&
                       appendVoiceWidget(line, clipId, seconds))
    return;

  const auto styleOf = [](Color3B color) {
    return TextStyle{.size = kRowFontSize, .color = color, .outline = 1};
  };
  const TextStyle style = styleOf(line.color.rgb());
  RichText* const text = RichText::create(rowWidth() - 12);
  text->addText(getChannelPrefix(line.type), style);
  const ChatDisplayInfo marks = ZELGameGuiManager::getChatDisplayInfo(line.code, line.titleForm);
  if (!marks.countryName.empty())
    text->addText("[" + shortCountryName(marks.countryName) + "] ", styleOf(marks.countryColor));
  if (!marks.officeTitle.empty()) text->addText("[" + marks.officeTitle + "] ", styleOf(marks.officeColor));

  const std::string shownName = oneLine(line.senderName) + ": ";
  Label* name = nullptr;
  // Another player's name gets a label of its own, since a tap needs a node to land on. The
  // player's own name and the names in lines of other types are plain text.
  if (!line.senderName.empty() && isPlayerChatType(line.type) && line.senderName != ownName()) {
    name = Label::create(shownName, style);
    name->setName("sender " + line.senderName);
    text->addNode(name);
  } else if (!line.senderName.empty()) {
    text->addText(shownName, style);
  }
  LinkNodes links;
  appendContentElements(text, line.text, style.color, kRowFontSize, line.links, links);

  // The height is read once all content is in the text. The text starts 2 below the top and 6 from
  // the left, which leaves the same margins at the bottom and right.
  Panel* const row = Panel::create({rowWidth(), text->size().height + 4});
  row->add(text, {6, row->size().height - 2})->setAnchor({0, 1});
  if (name)
    kit::whenTapped(*name, [sender = line.senderName, senderId = line.senderId](const Touch& touch) {
      showPlayerNameMenu(sender, touch.at, senderId);
    });
  for (const auto& [label, objectId] : links)
    kit::whenTapped(
        *label, [objectId, owner = line.displayName](const Touch&) { requestItemDetail(objectId, owner); });
  m_list->append(row);
}
