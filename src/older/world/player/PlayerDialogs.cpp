// What scripts, the server's and our own, show to the player, and his answers.
#include "core/text/EncodedText.h"
#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/SendOlder.h"

// Raised when an action wants an answer. OnSelectFromUI reads them together with m_isQuestionLocal
// and m_isTalkLocal to choose between the server and our own script.
int g_bUISelIntelActiveWithServer = 0;
int g_bUISpeakActiveWithServer = 0;
// Counts the answers really shown, which may be fewer than the action announced.
int g_bUISelLastSelCount = 0;

namespace {

int32_t numberAt(std::string_view bytes) {
  int32_t number = 0;
  // Copying works at any address, even where an int could not be read directly. Fewer than four
  // bytes give 0.
  if (bytes.size() >= sizeof number) std::memcpy(&number, bytes.data(), sizeof number);
  return number;
}

// Cuts the first part off the front and swallows the separator: "a|b" returns "a" and leaves "b".
// Without a separator the whole text is taken and nothing is left, which is what ends the loops in
// askPlayer and talk.
std::string_view takeUntil(std::string_view& text, char separator) {
  const size_t end = std::min(text.find(separator), text.size());
  const std::string_view part = text.substr(0, end);
  text.remove_prefix(std::min(end + 1, text.size()));
  return part;
}

// A server may end its texts with a zero byte.
std::string textUntilZero(std::string_view bytes) { return std::string(bytes.substr(0, bytes.find('\0'))); }

// What comes with an action: a text, or the number of one, and what follows it.
struct Content {
  std::string text;
  // Points into the message, so it is valid only as long as the message is; the text is a copy.
  std::string_view rest;
};

// `trailing`: how many bytes behind the text belong to something else.
Content contentOf(const PLAYER_SCRIPTACTION_SYNC& action, std::string_view data, size_t trailing = 0) {
  // The trailing bytes are split off before the text is read: 10 bytes with 4 trailing leave 6 for
  // the text. If there are fewer than `trailing`, all of them land here and the text is empty, so
  // the size of the rest tells whether it is complete.
  const std::string_view rest = data.substr(data.size() - std::min(trailing, data.size()));
  data.remove_suffix(rest.size());
  if (action.isResource) return {g_GetStringRes(numberAt(data)), rest};
  return {textUntilZero(data), rest};
}

KUiNpcSpr pictureOf(const PLAYER_SCRIPTACTION_SYNC& action, int npc) {
  constexpr int kSingle = 1, kBody = 7;
  const std::string file = action.picture.text();
  // A sent name counts as a picture only if it contains ".spr". Any other name that is not empty
  // leads to no picture at all, not to that of the character.
  if (file.find(".spr") != std::string::npos) return {file, kSingle};
  // A question that an item asks comes while something else is chosen.
  const bool isTalking = Npc->isSlot(npc) && Npc[npc].m_Kind == NpcKind::kDialog;
  if (file.empty() && isTalking) return {npcActionSprite(Npc[npc].m_NpcSettingIdx, 2), kBody};
  return {"", kSingle};
}

void askPlayer(const PLAYER_SCRIPTACTION_SYNC& action, std::string_view data, bool isLocal) {
  KUiQuestionAndAnswer question;
  if (action.isResource) {
    question.question = encodedText(g_GetStringRes(numberAt(data)));
    // The number takes four bytes and the separator one, so the answers begin at the sixth byte.
    // Shorter data leaves a question without answers.
    data.remove_prefix(std::min(sizeof(int32_t) + 1, data.size()));
  } else {
    question.question = encodedText(textUntilZero(takeUntil(data, '|')));
  }
  // Ends at the announced count even if text remains, and at the end of the text even if answers
  // are missing.
  while (!data.empty() && question.answers.size() < action.count)
    question.answers.push_back({textUntilZero(takeUntil(data, '|'))});
  if (action.answered) g_bUISelIntelActiveWithServer = 1;
  // What OnSelectFromUI needs for the answer is stored before the window is told to open.
  Player[1].m_isQuestionLocal = isLocal;
  g_bUISelLastSelCount = static_cast<int>(question.answers.size());
  notice::Question asked{.question = std::move(question)};
  if (action.hasPicture) {
    asked.picture = pictureOf(action, Player[1].m_nLastSelectNpc);
    asked.answered = action.answered;
  }
  notify(asked);
}

void talk(const PLAYER_SCRIPTACTION_SYNC& action, std::string_view data, bool isLocal) {
  std::vector<KUiInformationParam> pages;
  while (!data.empty() && pages.size() < action.count) {
    // Has to be looked up before takeUntil removes the separator. It tells apart a last page with
    // something behind it and one where the text simply ends.
    const bool separated = data.find('|') != std::string_view::npos;
    const std::string part = textUntilZero(takeUntil(data, '|'));
    // Here the number of a text is written in digits, unlike the four raw bytes that askPlayer
    // reads.
    const std::string text = action.isResource ? g_GetStringRes(std::atoi(part.c_str())) : part;
    // With a count of 2, "a|b|c" ends at "b", which gets the second label because a separator
    // follows it. "a|b" ends at "b" with the third label.
    const bool last = data.empty() || pages.size() + 1 == action.count;
    pages.push_back({.text = encodedText(text),
                     .confirm = !last       ? "Kplayer so 1"
                                : separated ? "Kplayer so 2"
                                            : "Kplayer so 3",
                     .answers = last && action.lastPage == 1});
  }
  // A count of 0 gives no pages; then no window opens and no answer is expected.
  if (pages.empty()) return;
  if (action.answered) g_bUISpeakActiveWithServer = 1;
  Player[1].m_isTalkLocal = isLocal;
  notify(notice::Talk{pages});
}

void showNews(const PLAYER_SCRIPTACTION_SYNC& action, std::string_view data) {
  enum Kind { Plain, Counted, Timed, System };
  constexpr size_t kCount = sizeof(int32_t), kLongestSystem = 511;
  constexpr int kSystemType = 3;
  static_assert(sizeof(SYSTEMTIME) == 16);
  // The kind travels in the count field and decides how many bytes behind the text are not part of
  // it. They must be known before the text is read.
  const size_t trailing = action.count == Counted ? kCount : action.count == Timed ? sizeof(SYSTEMTIME) : 0;
  const Content content = contentOf(action, data, trailing);
  KNewsMessage news{.text = encodedText(content.text)};
  std::ranges::replace(news.text, '\n', ' ');  // they fly by in one row
  if (action.count == Plain || action.count == System)
    news.text.resize(FilterTextColor(news.text.data(), static_cast<int>(news.text.size())));
  SYSTEMTIME until;
  std::memcpy(&until, content.rest.data(), std::min(content.rest.size(), sizeof until));
  switch (action.count) {
    case Plain: return notify(notice::News{news});
    case Counted:
    case Timed: return notify(notice::News{news, until});
    case System:
      news.type = kSystemType;
      // The length is cut last, after line breaks and colors have been dealt with.
      news.text = engine::cutText(news.text, kLongestSystem);
      return notify(notice::SecondNews{news});
    default: return;
  }
}

}  // namespace

// The settings row gives a type name, which is then looked up in two tables, one for the folder
// and one for the file. Both buffers start empty, so a table that fails to load, or an empty cell,
// gives an empty string instead of half a path.
std::string npcActionSprite(int kind, int action) {
  char type[32], folder[80] = "", file[80] = "";
  g_NpcSetting->GetString(kind + kFirstNpcRow, "NpcResType", "enemy003", type, sizeof type);
  KTabFile kinds, files;
  if (kinds.Load("\\settings\\npcres\\人物类型.txt"))
    kinds.GetString(kinds.FindRow(type), 3, "", folder, sizeof folder);
  if (files.Load("\\settings\\npcres\\普通npc资源.txt"))
    files.GetString(files.FindRow(type), action + 1, "", file, sizeof file);
  return *folder && *file ? textf("\\%s\\%s", folder, file) : std::string();
}

void KPlayer::DoScriptAction(const PLAYER_SCRIPTACTION_SYNC& action, const Message& message) {
  // An action from our own scripts takes the same way as one from the server, but it is dropped if
  // it wants an answer from there.
  if (!action.answered) OnScriptAction(action, message, true);
}

void KPlayer::OnScriptAction(const PLAYER_SCRIPTACTION_SYNC& action, const Message& message, bool isLocal) {
  const std::string_view all(reinterpret_cast<const char*>(message.bytes().data()), message.size());
  const size_t length = action.dataLength > 0 ? static_cast<size_t>(action.dataLength) : 0;
  // The start is capped because substr throws beyond the end; the length needs no cap, as substr
  // stops at the end itself. A length of zero or less gives empty data.
  std::string_view data = all.substr(std::min(sizeof action, all.size()), length);
  if (action.callsScript) {
    // The order counts: taking the file moves `data` past the slash, and the argument is whatever
    // remains.
    const std::string file(takeUntil(data, '/')), argument(data);
    constexpr int kMark = 1;
    if (!file.empty()) ExecuteScriptC(file.c_str(), "OnCall", argument.c_str(), "", 0, 0, 0, 0, 0, kMark);
    return;
  }
  switch (action.kind) {
    case ScriptActionKind::kQuestion:
      if (!data.empty()) askPlayer(action, data, isLocal);
      return;
    case ScriptActionKind::kTalk:
      if (!data.empty()) talk(action, data, isLocal);
      return;
    case ScriptActionKind::kAction: {
      constexpr size_t kNumber = 5;  // behind a separator
      const Content content = contentOf(action, data, kNumber);
      // One separator and a number of four bytes must be there in full, or the action is dropped.
      // The number is read from the second byte on.
      if (content.rest.size() == kNumber)
        notify(notice::ScriptAction{content.text, numberAt(content.rest.substr(1))});
      return;
    }
    case ScriptActionKind::kLine: return tellPlayer(contentOf(action, data).text);
    case ScriptActionKind::kNews: return showNews(action, data);
    case ScriptActionKind::kFoundGuild: return m_cTong.OpenCreateInterface();
    default: return;
  }
}

void KPlayer::OnSelectFromUI(PLAYER_SELECTUI_COMMAND command, UIInfo window) {
  if (window != UIInfo::Options && window != UIInfo::Talk) return;
  // The server gets the answer only if it asked for one and the window was not opened by our own
  // script. In the other cases the option runs a function of the local script.
  const bool forServer = window == UIInfo::Options ? g_bUISelIntelActiveWithServer && !m_isQuestionLocal
                                                   : g_bUISpeakActiveWithServer && !m_isTalkLocal;
  if (forServer) {
    sendOlder(command);
  } else {
    ProcessPlayerSelectFromUI(command.option);
  }
}

void KPlayer::ProcessPlayerSelectFromUI(int option) {
  if (option < 0) {
    // With a count of 0 each later option is out of range, until new options are set.
    m_nSelectCount = 0;
    return;
  }
  if (option >= m_nSelectCount || m_Select[static_cast<size_t>(option)].function.empty()) return;
  const std::string* const script = npc().GetstrInfo(kDialogScript);
  const DialogOption chosen = m_Select[static_cast<size_t>(option)];  // the script may ask again
  if (script)
    ClientExeItemScript(script->c_str(), chosen.function.c_str(), option, 0, chosen.parameter.c_str());
}
