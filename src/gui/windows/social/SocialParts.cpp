/*
 * Supplies the common look of the social windows and the dialogs they open. Each prompt runs
 * through showPrompt, which trims and measures the text before a handler sees it, and the
 * handler's result decides whether the prompt closes. Name and text prompts close after their
 * handler, the notice board only once its text is sent. A notice still being written can be stored
 * by keepBegunNotice and is taken up by the next promptBoard for the same group. Prompts and menus
 * need a game scene and don't appear without one.
 */
#include "gui/windows/social/SocialParts.h"

#include "core/Singleton.h"
#include "core/text/Trim.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/popups/Question.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/SocketHook.h"
#include "scene/entities/ZELMainPlayer.h"

namespace social {
namespace {

// The layers are found again by these names. The board has its own, so isPromptOpen doesn't count
// it and closeMenuAndPrompt leaves it open.
constexpr char kPromptName[] = "socialPrompt", kBoardName[] = "socialBoard", kMenuName[] = "socialMenu";
constexpr int kMenuZ = 9650, kPromptZ = 9700;
// These limit the letters a field takes in, whereas kMaxNameBytes limits the bytes of the result.
// A letter can need several bytes, so a short text may still be too long for its message. The byte
// limits are one below the field sizes of 32 and 255.
constexpr int kMaxPromptLetters = 64, kMaxBoardLetters = 254;
constexpr size_t kMaxNameBytes = 31;

kit::PopupStyle withDarkButtons(kit::PopupStyle style) {
  for (kit::ButtonSpec* const button : {&style.confirmButton, &style.cancelButton}) {
    button->picture = "UI/UIcommon/Button_B2_2.png";
    button->pressed = "UI/UIcommon/Button_B2_1.png";
    button->disabled = "";
  }
  return style;
}

kit::PopupStyle promptStyle(const char* name) {
  return withDarkButtons({.name = name, .z = kPromptZ, .dimmer = 150});
}

// Remembers whose notice is being written. The weak pointer doesn't keep the board alive and tells
// keepBegunNotice whether it still exists.
struct OpenBoard {
  std::string group;
  WeakPtr<Layer> layer;
};

// `maxBytes`: of the message that takes the text. `onConfirm` returns whether the prompt closes.
Layer* showPrompt(kit::TextPrompt prompt, const char* name, size_t maxBytes, bool required,
                  std::function<bool(const std::string&)> onConfirm) {
  if (!ZELGameGuiManager::gameScene()) return nullptr;
  prompt.style = promptStyle(name);
  return kit::showTextPrompt(prompt, [=, onConfirm = std::move(onConfirm)](const std::string& typed) {
    // Blanks alone count as empty: they keep a required prompt open and reach the handler of an
    // optional one as "".
    const std::string text(trimBlanks(typed));
    if (required && text.empty()) return false;
    // The length is checked first, so the handler never gets a text that is too long, and the
    // prompt stays open for the player to shorten it.
    return ZELGameGuiManager::checkTextLength(text, maxBytes) && onConfirm(text);
  });
}

// Adapts a handler without a result to showPrompt. An empty handler is allowed and merely closes
// the prompt.
std::function<bool(const std::string&)> closingAfter(TextHandler handler) {
  return [handler = std::move(handler)](const std::string& text) {
    if (handler) handler(text);
    return true;
  };
}

}  // namespace

// `at` is the upper left corner, so the bar is placed one height lower. An empty text gives a bare
// bar, which the pages lay behind a table's column titles.
void makeHeaderBar(Node& parent, const std::string& text, Vec2 at, float width, float fontSize) {
  const Vec2 center = at + Vec2{width / 2, -kHeaderBarHeight / 2};
  Panel* const bar = parent.add(Panel::create({width, kHeaderBarHeight}), at - Vec2{0, kHeaderBarHeight});
  kit::addBackground(*bar, "UI/UIcommon/Header_C04_03.png");
  if (!text.empty())
    kit::addFittedLabel(parent, text, {.size = fontSize, .color = kHeadingColor, .outline = 1}, center,
                        width);
}

Button* makeButton(Node& parent, const std::string& title, Vec2 center, Size size, float fontSize,
                   std::function<void()> onClick) {
  return kit::addButton(parent,
                        {.picture = "UI/UIcommon/Button_B2_2.png",
                         .pressed = "UI/UIcommon/Button_B2_1.png",
                         .size = size,
                         .title = title,
                         .style = {.size = fontSize}},
                        center, std::move(onClick));
}

// The text keeps 8 from each edge of the dark fill, so a block 200 wide leaves 184 for it.
Label* addTextBlock(Node& parent, Rect area, const TextStyle& style) {
  constexpr float kInset = 8;
  const LayerColor* const background = kit::addFill(parent, {0, 0, 0, 70}, area);
  const Size size = background->size();
  return kit::addTextArea(parent, "", style, background->position() + kit::centerOf(*background),
                          {size.width - 2 * kInset, size.height - 2 * kInset}, Align::Start, Align::Start);
}

// Both states use one picture; the open tab stands out by its text colour and the closed one by
// its darker tint.
kit::TabStyle tabStyle(Size size) {
  constexpr char kPicture[] = "UI/UIcommon/Tab_A4_1.png";
  return {.open = kPicture,
          .closed = kPicture,
          .size = size,
          .text = {.size = 15, .color = kClosedTabColor, .outline = 1},
          .openColor = kOpenTabColor,
          .closedTint = {140, 140, 140}};
}

// The header is half a point larger than the rows but at most 15.5: rows of 14.5 get 15, rows of
// 15.5 get 15.5.
kit::TableStyle tableStyle(float headerHeight, float rowHeight, float fontSize) {
  constexpr Color4B kClear{0, 0, 0, 0};
  return {.headerHeight = headerHeight,
          .rowHeight = rowHeight,
          .cellInset = 2,
          .header = {.size = std::min(fontSize + 0.5f, 15.5f), .color = kit::kTitleColor, .outline = 1},
          .text = {.size = fontSize, .color = kOnlineColor, .outline = 1, .outlineColor = {0, 0, 0, 200}},
          .background = kClear,
          .even = {0, 0, 0, 70},
          .odd = {0, 0, 0, 30},
          .divider = "UI/UIcommon/Divider_C03_01.png"};
}

void whenRowClicked(kit::Table& table, std::function<void(size_t)> onRow) {
  table.whenSelected([&table, onRow = std::move(onRow)](int row) {
    // The selection is dropped before the handler runs, so a row acts like a button and doesn't
    // stay marked.
    table.select(-1);
    onRow(static_cast<size_t>(row));
  });
}

// Unlike promptName, this also passes on an empty text, so the handler has to deal with it.
void promptText(const std::string& title, TextHandler onConfirm) {
  showPrompt({.title = title, .maxLength = kMaxPromptLetters}, kPromptName, kMaxNameBytes, false,
             closingAfter(std::move(onConfirm)));
}

bool isPromptOpen() {
  const Node* const scene = ZELGameGuiManager::gameScene();
  return scene && scene->child(kPromptName);
}

// Starts with the stored notice if it isn't empty and belongs to this group, otherwise with the
// board's own text. Taking it up also clears the store, so it is offered once; one for another
// group stays there.
void promptBoard(const NoticeBoard& board, std::function<bool(const std::string&)> sends) {
  auto& begun = singleton<KeptForNextEntry>().notice;
  const bool goesOn = !begun.text.empty() && begun.group == board.group;
  Layer* const layer = showPrompt(
      {.title = board.title,
       .placeholder = board.placeholder,
       .text = goesOn ? std::exchange(begun, {}).text : board.text,
       .maxLength = kMaxBoardLetters,
       .multiline = true},
      kBoardName, kMaxBoardLetters, false, [sends = std::move(sends)](const std::string& text) {
        // `sends` isn't even tried while the server is silent. Either failure keeps the board
        // open, so the text isn't lost.
        if (!isServerSilent() && sends(text)) return true;
        ZELGameGuiManager::showToast("Máy chủ chưa trả lời, công cáo chưa được gửi. Hãy thử lại sau.");
        return false;
      });
  singleton<OpenBoard>() = {board.group, WeakPtr<Layer>(layer)};
}

// Stores the text as it stands in the field, untrimmed. With no board open, a notice stored
// earlier is left alone.
void keepBegunNotice() {
  const auto& [group, layer] = singleton<OpenBoard>();
  if (const TextField* const field = layer ? layer->find<TextField>("input") : nullptr)
    singleton<KeptForNextEntry>().notice = {group, field->text()};
}

void promptName(const std::string& title, const std::string& proposal, TextHandler onConfirm) {
  showPrompt({.title = title, .text = proposal, .maxLength = kMaxPromptLetters}, kPromptName, kMaxNameBytes,
             true, closingAfter(std::move(onConfirm)));
}

void WorldConnPopupMenu::show(const std::string& title, const std::vector<Entry>& entries) {
  if (ZELGameGuiManager::gameScene())
    kit::showMenu(title, entries, 1, withDarkButtons(kit::menuStyle(kMenuName, kMenuZ)));
}

// Empty without a scene or a target, and also if the target is no character or is the player.
// Callers use it as a proposal, so their prompt then starts blank.
std::string selectedPlayerName() {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  const ZELEntity* const selected = scene ? scene->getSelectedTarget() : nullptr;
  return selected && selected->m_isCharacter && selected != scene->m_mainPlayer ? selected->m_name : "";
}

void closeMenuAndPrompt() {
  Node* const scene = ZELGameGuiManager::gameScene();
  if (!scene) return;
  scene->removeChild(kMenuName);
  scene->removeChild(kPromptName);
}

// `terms` can carry a condition such as the `stillOpen` of a group invitation.
void askToAgree(const std::string& text, std::function<void(bool)> onAnswer, QuestionTerms terms) {
  askQuestion(text, std::move(onAnswer), "Đồng ý|1|Enter|Hủy|2|Esc", std::move(terms));
}

}  // namespace social
