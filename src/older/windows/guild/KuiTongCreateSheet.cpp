#include "older/windows/guild/KuiTongCreateSheet.h"

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr engine::Color3B kHint{255, 255, 0};

}  // namespace

bool KuiTongCreateSheet::init(const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .movable = style.movable, .returns = false})) return false;
  m_style = style;
  panel().setScale(style.scale);
  m_description = addText(coreText("TONG_CAMP_DESC"), style.description, 10, kHint);
  constexpr const char* kCamps[] = {"Guild_Justice", "Guild_Evil", "Guild_Balance"};
  if (style.nameCaption.y > 0) {
    addText(coreText("TONG_NAME"), style.nameCaption, 12, kHint);
    addText(coreText("TONG_CAMP"), style.campCaption, 12, kHint);
  }
  m_name = panel().add(EditBox::create(style.fieldSize, "ui/editbg.png"), style.field, 1);
  m_name->setStyle({.size = 11, .font = _language_FontPath});
  m_name->setPlaceholder(coreText("TONG_PLACE_HOLDER"),
                         {.size = 10, .color = {170, 160, 140}, .font = _language_FontPath});
  m_name->setMaxLength(style.mostLetters);
  m_name->setName("name");
  for (int camp = 1; camp <= 3; ++camp) {
    const auto i = static_cast<size_t>(camp - 1);
    Button* const button = addButton(style.camps[i], style.campsAt[i], [this, camp] { choose(camp); });
    if (!button) continue;
    button->setName(textf("camp %d", camp));
    if (style.nameCaption.y > 0) {
      button->setTitle(coreText(kCamps[i]), {.size = 10, .font = _language_FontPath});
      button->title()->shrinkToWidth(button->size().width - 8);
    }
  }
  if (Button* const ok = addButton(style.confirm, style.confirmAt, [this] { confirm(); }))
    ok->setName("confirm");
  if (Button* const no = addButton(style.cancel, style.cancelAt, [this] { buttonCallBackFunc(); }))
    no->setName("cancel");
  return true;
}

void KuiTongCreateSheet::choose(int camp) {
  constexpr const char* kKeys[] = {"TONG_CAMP_JUSTICE", "TONG_CAMP_EVIL", "TONG_CAMP_NEUTRAL"};
  m_camp = camp;
  m_description->setText(coreText(kKeys[camp - 1]));
}

void KuiTongCreateSheet::confirm() {
  const std::string typed = m_name->text(), name = convertText(typed, "utf-8", m_style.codePage);
  if (name.empty()) return m_description->setText(coreText("TONG_ERROR_EMPTY_NAME"));
  if (!m_style.isName(typed, name)) return showBox(coreText("TONG_INVALID_NAME"), m_style.refusal);
  if (m_camp == 0) return m_description->setText(coreText("TONG_INVALID_CAMP"));
  ask(request::FoundGuild{m_camp, name});
  buttonCallBackFunc();
}

void KgameWorld::OpenCreatTongSheet() {
  // The names of these files lost their letters long ago.
  constexpr const char* kGood = "\\spr\\ui3\\����\\���ɴ���-����.spr";
  open(slot::kFoundGuild, KuiTongCreateSheet::create(
                              {.panel = "\\spr\\ui3\\������\\�����Ϣ�޸ĵ�ͼ.spr",
                               .description = {115, 50},
                               .field = {150, 111},
                               .fieldSize = {110, 24},
                               .camps = {kGood, "\\spr\\ui3\\����\\���ɴ���-а��.spr", kGood},
                               .campsAt = {{{88, 81}, {143, 81}, {198, 81}}},
                               .confirm = "\\spr\\ui3\\����\\���ɴ���-ȷ��.spr",
                               .cancel = "\\spr\\ui3\\����\\���ɴ���-ȡ��.spr",
                               .confirmAt = {70, 20},
                               .cancelAt = {160, 20},
                               .nameCaption = {48, 111},
                               .campCaption = {32, 81},
                               .codePage = "utf-8",
                               .isName =
                                   [](const std::string&, const std::string& sent) {
                                     constexpr size_t kLeast = 8, kMost = 31;  // bytes
                                     return sent.size() >= kLeast && sent.size() <= kMost;
                                   },
                               .mostLetters = 24,
                               .movable = true}));
}
