// ZELGuiMount: the tabs "Thú cưng" and "Bảo tiêu", which share one page.
#include "core/text/Trim.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Prompts.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "model/mounts/CompanionTexts.h"
#include "protocol/Send.h"

namespace {

// Each column has a wider first line and five more below it.
constexpr struct {
  float firstX, x;
} kStatColumns[] = {{109.3f, 93.7f}, {281.1f, 265.5f}};
constexpr float kStatRows[] = {146, 131.4f, 116.8f, 102.2f, 87.6f, 73};
constexpr float kFirstLineWidth = 168, kLineWidth = 150.9f;

}  // namespace

void ZELGuiMount::buildPetPage() {
  Node& page = *(m_pet.node = addPage());
  for (size_t i = 0; i < m_pet.stats.size(); ++i) {
    const auto column = kStatColumns[i / std::size(kStatRows)];
    const size_t row = i % std::size(kStatRows);
    m_pet.stats[i] = addLine(page, {row == 0 ? column.firstX : column.x, kStatRows[row]},
                             row == 0 ? kFirstLineWidth : kLineWidth);
  }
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

  const auto lines = pet ? petStatLines(kind, *pet) : std::array<PetStatLine, kPetStatCount>{};
  for (size_t i = 0; i < lines.size(); ++i) {
    m_pet.stats[i]->setText(lines[i].text);
    m_pet.stats[i]->setColor(lines[i].hasBonus ? kGreen : kWhite);
  }
  enableButton(m_pet.rename, pet != nullptr);
}

void ZELGuiMount::showRenamePrompt(int kind) {
  const bool isPet = kind == CompanionKind::Pet;
  kit::showTextPrompt({.title = isPet ? "Đặt tên Thú cưng" : "Đặt tên Bảo tiêu",
                       .placeholder = "Nhập tên",
                       .maxLength = kLongestName,
                       .style = kit::smallPopupStyle("renamePrompt", kPromptZ)},
                      [kind, isPet](const std::string& typed) {
                        const std::string_view name = trimBlanks(typed);
                        if (!ZELGameGuiManager::checkTextLength(name, kLongestName)) return false;
                        if (!name.empty())
                          send(RenameCompanionRequest{.kind = kind, .name = fixedText<32>(name)});
                        else if (isPet)
                          ZELGameGuiManager::getInstance()->AddMessageBox("Tên pet không được để trống");
                        return !name.empty();
                      });
}
