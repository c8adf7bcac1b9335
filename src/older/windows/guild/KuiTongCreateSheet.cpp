/*
 * Builds the founding sheet from a Style and sends the guild's name and camp to the server. init
 * lays out the field, camp buttons and keys; choose records the camp in m_camp, and confirm reads
 * it together with the typed text. Hints about a missing name or camp go into the same label that
 * describes the chosen camp, while a refused name gets a box. OpenCreatTongSheet at the end
 * supplies one such Style, with its own rule for names.
 */
#include "older/windows/guild/KuiTongCreateSheet.h"

#include "core/text/Translate.h"
#include "core/text/Trim.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

bool KuiTongCreateSheet::init(const Style& style) {
  if (!OlderDialog::init(
          {.panel = style.panel, .modal = style.modal, .movable = style.movable, .returns = false}))
    return false;
  m_style = style;
  panel().setScale(style.scale);
  const auto addLine = [this](const char* key, PanelPlace at) {
    Label* const label = addText(coreText(key), at, 12, kYellow);
    label->setAnchor({0, 0});
    return label;
  };
  m_description = addLine("TONG_CAMP_DESC", style.description);
  PanelPlace field = style.field, firstCamp = style.firstCamp;
  if (style.hasCaptions) {
    // Gives the right edge of a caption just written. It is added to the style's own x, so a
    // caption box from 20 to 50 and a field x of 50 put the field at 100.
    const auto endOf = [&](const char* key, PanelPlace at) {
      const Rect box = addLine(key, at)->box();
      return box.x + box.width;
    };
    field.x = field.x + endOf("TONG_NAME", style.nameCaption);
    firstCamp.x = firstCamp.x + endOf("TONG_CAMP", style.campCaption);
  }
  m_name = panel().add(EditBox::create(style.fieldSize, "ui/editbg.png"), field.on(panel().size()), 1);
  m_name->setStyle({.size = style.letters, .font = _language_FontPath});
  m_name->setPlaceholder(coreText("TONG_PLACE_HOLDER"),
                         {.size = 12, .color = {170, 160, 140}, .font = _language_FontPath});
  // This limits what can be typed, while isName judges the name after its conversion, so a text
  // that fits here can still be refused.
  m_name->setMaxLength(style.mostLetters);
  m_name->setName("name");
  m_name->whenConfirmed([this] { confirm(); });
  m_name->whenCancelled([this] { buttonCallBackFunc(); });
  m_name->beginEditing();
  addCamps(firstCamp);

  Button* const ok = addButton(style.confirm, style.confirmAt, [this] { confirm(); }, style.keyFrames);
  Button* const no =
      addButton(style.cancel, style.confirmAt, [this] { buttonCallBackFunc(); }, style.keyFrames);
  // A missing key doesn't keep the sheet from opening: the field's own confirming and cancelling
  // still work.
  if (!ok || !no) return true;
  ok->setName("confirm");
  ok->setAnchor({0, 0});
  no->setName("cancel");
  no->setAnchor({0, 0});
  // Both keys were made at confirmAt, so the cancelling one is moved to the right by this distance
  // from the shared left edge.
  const float behind = style.cancelBehind > 0 ? style.cancelBehind : ok->size().width;
  no->setPosition(no->position() + Vec2{behind, 0});
  return true;
}

void KuiTongCreateSheet::addCamps(PanelPlace at) {
  constexpr const char* kNames[] = {"Guild_Justice", "Guild_Evil", "Guild_Balance"};
  // Camps count from 1 and the arrays from 0. The place moves on only after a button was made, so
  // a missing one leaves no gap in the row.
  for (const int camp : m_style.campOrder) {
    const auto i = static_cast<size_t>(camp - 1);
    Button* const button = addButton(m_style.camps[i], at, [this, camp] { choose(camp); });
    if (!button) continue;
    m_camps[i] = button;
    button->setName(textf("camp %d", camp));
    button->setAnchor({0, 0});
    at.x = at.x + button->size().width + m_style.campGap;
    if (!m_style.hasCaptions) continue;  // its picture has the word
    button->setTitle(coreText(kNames[i]), {.size = 10, .font = _language_FontPath});
    button->title()->shrinkToWidth(button->size().width - 8);
  }
}

// The chosen one looks pressed.
void KuiTongCreateSheet::choose(int camp) {
  constexpr const char* kKeys[] = {"TONG_CAMP_JUSTICE", "TONG_CAMP_EVIL", "TONG_CAMP_NEUTRAL"};
  m_camp = camp;
  m_description->setText(coreText(kKeys[camp - 1]));
  // Every button is set anew, which also releases the one chosen before. The comparison serves as
  // the frame number: for camp 2 the second button rests on frame 1 and the others on frame 0,
  // while all show frame 1 under a finger.
  for (int other = 1; other <= 3; ++other) {
    const auto i = static_cast<size_t>(other - 1);
    const char* const picture = m_style.camps[i];
    if (m_camps[i]) m_camps[i]->setPictures(sprFrame(picture, other == camp), sprFrame(picture, 1));
  }
}

void KuiTongCreateSheet::confirm() {
  m_name->beginEditing();  // unless the sheet closes, the player can go on
  // Blanks at the ends are gone before the conversion, so a name of blanks alone counts as empty.
  // Both forms are kept because isName may judge the typed one or the one that is sent.
  const std::string typed(trimBlanks(m_name->text())), name = convertText(typed, "utf-8", m_style.codePage);
  if (name.empty()) return m_description->setText(coreText("TONG_ERROR_EMPTY_NAME"));
  if (!m_style.isName(typed, name)) return showBox(coreText("TONG_INVALID_NAME"), m_style.refusal);
  // The camp comes last, so a player with a bad name and no camp hears of the name first.
  if (m_camp == 0) return m_description->setText(coreText("TONG_INVALID_CAMP"));
  // The sheet closes right after the request and doesn't wait for the server's answer.
  ask(request::FoundGuild{m_camp, name});
  buttonCallBackFunc();
}

void KgameWorld::OpenCreatTongSheet() {
  using namespace panelSize;
  // The names of these files lost their letters long ago.
  constexpr const char* kGood = "\\spr\\ui3\\����\\���ɴ���-����.spr";
  // The first and third camp share a picture here, so only the titles that hasCaptions brings tell
  // these buttons apart.
  open(slot::kFoundGuild, KuiTongCreateSheet::create(
                              {.panel = "\\spr\\ui3\\������\\�����Ϣ�޸ĵ�ͼ.spr",
                               .movable = true,
                               .description = {20, H - 105},
                               .hasCaptions = true,
                               .nameCaption = {20, H - 48},
                               .campCaption = {20, H - 73},
                               .field = {50, H - 40},
                               .fieldSize = {90, 24},
                               .camps = {kGood, "\\spr\\ui3\\����\\���ɴ���-а��.spr", kGood},
                               .firstCamp = {15, H - 65},
                               .campGap = 5,
                               .confirm = "\\spr\\ui3\\����\\���ɴ���-ȷ��.spr",
                               .cancel = "\\spr\\ui3\\����\\���ɴ���-ȡ��.spr",
                               .confirmAt = {48, H - 130},
                               .cancelBehind = 86,
                               .keyFrames = {.pressed = 2},
                               .codePage = "utf-8",
                               .isName =
                                   [](const std::string&, const std::string& sent) {
                                     // The name is UTF-8, where an accented letter can take two or
                                     // three bytes. Eight plain letters just pass, but eleven
                                     // letters of three bytes make 33 and are refused, although 24
                                     // letters can be typed.
                                     constexpr size_t kLeast = 8, kMost = 31;  // bytes
                                     return sent.size() >= kLeast && sent.size() <= kMost;
                                   },
                               .mostLetters = 24}));
}
