// ZELGuiSkillTree: the right half, and its page "Kỹ năng".
#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Usable.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/skills/ZELGuiSkillTree.h"
#include "model/EventNames.h"
#include "model/skills/SkillDescription.h"
#include "protocol/Send.h"
#include "protocol/SkillLearning.h"
#include "res/tables/ZELTableManager.h"

namespace {

// The two pictures swap roles: each tab button shows one of them and uses the other while pressed.
constexpr char kOpenTab[] = "UI/comm/common_button_39.png", kClosedTab[] = "UI/comm/common_button_38.png";
constexpr struct {
  const char* title;
  Vec2 at;
} kPageButtons[] = {{"Kỹ năng", {60, 425}}, {"Phím tắt", {165, 425}}};
constexpr Size kDescriptionSize{370, 310};
constexpr float kBarWidth = 8;  // with its gap

// Outlives the window: reopening it while the connection stalls must not let the player learn twice.
struct LearnedSkill : Awaited {};

// Met and unmet requirements get contrasting colours. A plain line, or a tone not listed, falls
// through to white.
Color3B colorOf(SkillLine::Tone tone) {
  switch (tone) {
    case SkillLine::Tone::Met: return {0, 255, 0};
    case SkillLine::Tone::Unmet: return {255, 90, 0};
    case SkillLine::Tone::Description: return {202, 166, 10};
    case SkillLine::Tone::Plain: break;
  }
  return kWhite;
}

}  // namespace

// Builds both pages once and switches them by visibility, so a page keeps its state while the
// other is shown. The page number indexes the titles, the buttons and the page nodes alike, so
// their order must agree.
void ZELGuiSkillTree::createSkillDetailPanel() {
  Node& panel = *layout()->add(Panel::create({400, 450}), {450, 20}, 45);
  for (int page = 0; page < kPageCount; ++page) {
    m_pageButtons[page] = kit::addButton(
        panel,
        {.picture = kOpenTab, .size = {100, 30}, .title = kPageButtons[page].title, .style = {.size = 17}},
        kPageButtons[page].at, [this, page] { onDetailTabSelected(page); }, 40);
    m_pages[page] = panel.add(make<Node>(), {}, 45);
  }
  buildSkillPage(*m_pages[kSkillPage]);
  buildShortcutPage(*m_pages[kShortcutPage]);
  onDetailTabSelected(kSkillPage);
}

void ZELGuiSkillTree::buildSkillPage(Node& page) {
  m_skillName = kit::addFittedLabel(page, "Tên kỹ năng", {.size = 20, .color = {255, 220, 80}}, {200, 400},
                                    360, {0.5f, 1});
  m_descriptionView = page.add(ScrollView::create(kDescriptionSize), {15, 370});
  m_descriptionView->setAnchor({0, 1});
  m_descriptionView->setBar(true, kit::kGoldBorder);
  // The text is 370 - 8 = 362 wide, which keeps its lines clear of the scroll bar. Its top left
  // anchor makes it grow downward.
  m_description = m_descriptionView->inner().add(RichText::create(kDescriptionSize.width - kBarWidth), {});
  m_description->setAnchor({0, 1});
  m_description->setName("description");
  m_learnButton =
      kit::addButton(page,
                     {.picture = "UI/comm01/common01_icon_207.png",
                      .pressed = "UI/comm01/common01_icon_206.png",
                      .size = {140, 42},
                      .title = "Học / Nâng cấp",
                      .style = {.size = 16}},
                     {200, 36}, kit::oncePerTwoPresses([this] { onLearnSkill(m_detailSkillId); }));
  // The wait is shared by successive windows. A window opened while an answer is still due finds
  // it running, and its button rests from the start; the update event ends the wait for whichever
  // window is open.
  Awaited& answer = singleton<LearnedSkill>();
  whenEvent(events::kSkillUpdated, [&answer] { answer.stop(); });
  kit::restUntilAnswered(*m_learnButton, answer);
}

void ZELGuiSkillTree::onDetailTabSelected(int chosen) {
  for (int page = 0; page < kPageCount; ++page) {
    const bool open = page == chosen;
    m_pageButtons[page]->setPictures(open ? kOpenTab : kClosedTab, open ? kClosedTab : kOpenTab);
    m_pages[page]->setVisible(open);
  }
}

// An id of 0 or one without a table row leaves the previous skill on display. The method doesn't
// change m_detailSkillId, which is what the learn button reads when pressed.
void ZELGuiSkillTree::showSkillDetail(uint32_t skillId) {
  const _SkillBase* row = skillId ? ZELTableManager::getInstance()->getSkillBase(skillId) : nullptr;
  if (!row) return;
  const SkillLearner player = learner();
  const uint32_t level = player.skill(skillId).level;
  const std::string name = row->name.text();
  // The level is added only for a skill the player has; any other shows its bare name.
  m_skillName->setText(
      player.skills.contains(skillId) ? textf("%s (%d cấp)", name.c_str(), static_cast<int>(level)) : name);
  // Level 0 means not learned yet, so the same button offers learning first and raising
  // afterwards.
  m_learnButton->title()->setText(level < 1 ? "Học kỹ năng" : "Tăng cấp");

  m_description->clear();
  for (const SkillLine& line : describeSkill(*row, player)) {
    m_description->addText(line.text, {.size = 16, .color = colorOf(line.tone)});
    m_description->addBreak();
  }
  // The inner area is never lower than the view, and the text hangs from its top. Text 200 high
  // still starts at 310, the top of the view; text 500 high makes the area 500 and can be
  // scrolled.
  const float height = std::max(kDescriptionSize.height, m_description->size().height);
  m_descriptionView->setInnerSize({kDescriptionSize.width, height});
  m_description->setPosition({0, height});
}

void ZELGuiSkillTree::onLearnSkill(uint32_t skillId) {
  if (skillId == 0) return ZELGameGuiManager::tellPlayer(kNothingChosen);
  const _SkillBase* row = skillId ? ZELTableManager::getInstance()->getSkillBase(skillId) : nullptr;
  if (!row || !isConnected()) return;
  // There are three outcomes: no refusal sends the request, a refusal with text is shown in a
  // message box, and an empty one ends silently.
  const std::optional<std::string> refusal = learner().refusalToLearn(*row);
  if (!refusal) {
    // The wait starts only after a successful send; otherwise the button would rest for an answer
    // to a request that never left.
    if (!send(LearnSkillRequest{.value = skillId})) return;
    singleton<LearnedSkill>().start();
    kit::restUntilAnswered(*m_learnButton, singleton<LearnedSkill>());
  } else if (!refusal->empty()) {
    ZELGameGuiManager::getInstance()->AddMessageBox(*refusal);
  }
}
