// ZELGuiMount: the tabs "Thú cưng" and "Bảo tiêu", which share one page.
#include "core/text/Trim.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Prompts.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "model/mounts/CompanionTexts.h"
#include "protocol/Send.h"

namespace {

constexpr float kStatColumns[] = {93.7f, 240}, kStatRows[] = {146, 131.4f, 116.8f, 102.2f, 87.6f, 73};
constexpr float kLineWidth = 150.9f;

}  // namespace

void ZELGuiMount::buildPetPage() {
  Node& page = *(m_pet.node = addPage());
  for (size_t i = 0; i < m_pet.stats.size(); ++i)
    m_pet.stats[i] = addLine(
        page, {kStatColumns[i / std::size(kStatRows)], kStatRows[i % std::size(kStatRows)]}, kLineWidth);
  // Both tabs use this button, so the kind is taken from the tab that is active when it is
  // pressed.
  m_pet.rename = addPageButton(page, "Đổi tên", {97, 185}, [this] {
    showRenamePrompt(m_tab == PetTab::Pet ? CompanionKind::Pet : CompanionKind::Bodyguard);
  });
}

void ZELGuiMount::refreshPetTab(int kind) {
  const t_PetData* pet = GetPetData(kind);
  refreshPetTypeImage(pet ? pet->npcId : 0);
  if (pet)
    showHeading(pet->name.text(), pet->level);
  else if (kind == CompanionKind::Pet)
    showHeading("Thú cưng", "Chưa có Thú cưng");
  else
    showHeading("Bảo tiêu", "Chưa có Bảo tiêu");

  // Without a record, the empty array blanks all lines and sets them back to white.
  const auto lines = pet ? petStatLines(kind, *pet) : std::array<PetStatLine, kPetStatCount>{};
  for (size_t i = 0; i < lines.size(); ++i) {
    m_pet.stats[i]->setText(lines[i].text);
    m_pet.stats[i]->setColor(lines[i].hasBonus ? kGreen : kWhite);
  }
  enableButton(m_pet.rename, pet != nullptr);
}

// The kind is fixed when the prompt opens, so changing the tab meanwhile does not send the name to
// the other companion.
void ZELGuiMount::showRenamePrompt(int kind) {
  const bool isPet = kind == CompanionKind::Pet;
  kit::showTextPrompt({.title = isPet ? "Đặt tên Thú cưng" : "Đặt tên Bảo tiêu",
                       .placeholder = "Nhập tên",
                       .maxLength = kLongestName,
                       .style = kit::smallPopupStyle("renamePrompt", kPromptZ)},
                      [kind, isPet](const std::string& typed) {
                        // Only a view into the typed text, valid during this call; fixedText makes
                        // the copy that is sent.
                        const std::string_view name = trimBlanks(typed);
                        if (!ZELGameGuiManager::checkTextLength(name, kLongestName)) return false;
                        // The window is not redrawn here: the new name shows once the server has
                        // sent a changed record. An empty name is refused for both kinds, but only
                        // the pet's prompt explains it with a message.
                        if (!name.empty())
                          send(RenameCompanionRequest{.kind = kind, .name = fixedText<32>(name)});
                        else if (isPet)
                          ZELGameGuiManager::getInstance()->AddMessageBox("Tên pet không được để trống");
                        return !name.empty();
                      });
}
