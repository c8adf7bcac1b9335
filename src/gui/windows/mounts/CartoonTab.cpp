// ZELGuiMount: the tab "Thế thân", which shows one cartoon pet at a time.
#include "gui/kit/Widgets.h"
#include "gui/windows/mounts/ZELGuiMount.h"
#include "model/mounts/CCartoonPet.h"
#include "model/mounts/CompanionTexts.h"
#include "res/sprites/ZELPakManager.h"

namespace {

// Its middle lies at 40 + 326 / 2 = 203 and 141 + 10 / 2 = 146, where buildCartoonPage centres the
// label with the numbers. Whoever moves the bar must move that label and the sprite's height of
// 146 too.
constexpr Rect kExpBar{40, 141, 326, 10};
constexpr float kButtonHeight = 32, kButtonPauseSeconds = 1;

}  // namespace

void ZELGuiMount::buildCartoonPage() {
  Node& page = *(m_cartoon.node = addPage());
  const TextStyle line{.size = 15, .outline = 1};
  m_cartoon.spirit = addLine(page, {40, 402}, 240);
  m_cartoon.trainingTime = addLine(page, {40, 376}, 330, 15, kGreen);
  m_cartoon.state = kit::addFittedLabel(page, "", line, {203, 172}, 166);
  m_cartoon.drawableExp = kit::addFittedLabel(page, "", line, {203, 60}, 326);
  m_cartoon.expTrack = kit::addFill(page, {0, 0, 0, 140}, kExpBar, 4);
  m_cartoon.expBar = page.add(ZELPakManager::getInstance()->createSprite({"data/interfaces.gl", 60, 34}),
                              {kExpBar.x, 146}, 5);
  // The sprite may be missing. Anchored at its left edge, it grows to the right when
  // refreshCartoonExpBar scales it.
  if (m_cartoon.expBar) m_cartoon.expBar->setAnchor({0, 0.5f});
  m_cartoon.exp = kit::addLabel(page, "", {.size = 11, .outline = 2}, {203, 146}, {0.5f, 0.5f}, 6);

  // Each entry refers to the member that the loop below fills with the new button. Two entries at
  // the same position are alternatives, of which showAndEnableGrouped shows one at a time.
  const struct {
    Button*& button;
    const char* title;
    Vec2 at;
    float width;
    void (ZELGuiMount::*pressed)();
  } buttons[] = {
      {m_cartoon.previous, "Trước", {78, 172}, 76, &ZELGuiMount::onCartoonPre},
      {m_cartoon.next, "Sau", {328, 172}, 76, &ZELGuiMount::onCartoonNext},
      {m_cartoon.putOut, "Thả ra", {92, 120}, 104, &ZELGuiMount::onCartoonPutout},
      {m_cartoon.putIn, "Thu về", {92, 120}, 104, &ZELGuiMount::onCartoonPutin},
      {m_cartoon.stopTraining, "Kết thúc tu luyện", {203, 120}, 104, &ZELGuiMount::onCartoonStopTraining},
      {m_cartoon.startTraining, "Bắt đầu tu luyện", {203, 120}, 104, &ZELGuiMount::onCartoonStartTraining},
      {m_cartoon.startRepair, "Mở sửa tự động", {314, 120}, 104, &ZELGuiMount::onStartAutoRepair},
      {m_cartoon.endRepair, "Đóng sửa tự động", {314, 120}, 104, &ZELGuiMount::onEndAutoRepair},
      {m_cartoon.addCent, "Nạp điểm", {92, 86}, 104, &ZELGuiMount::onCartoonAddCent},
      {m_cartoon.feed, "Cho ăn", {203, 86}, 104, &ZELGuiMount::onCartoonFeed},
      {m_cartoon.getExp, "Lấy ra", {314, 86}, 104, &ZELGuiMount::onCartoonGetExp},
      {m_cartoon.rename, "Đặt tên", {320, 452}, 84, &ZELGuiMount::onCartoonRename},
  };
  for (const auto& spec : buttons) {
    // The pet is checked at the time of the press, not when the button is built, which lets the
    // handlers use m_shownPet without a check of their own.
    const auto press = [this, pressed = spec.pressed] {
      if (m_shownPet) (this->*pressed)();
    };
    spec.button = addPageButton(page, spec.title, spec.at, press, {spec.width, kButtonHeight}, 14);
    spec.button->title()->shrinkToWidth(spec.width - 10);
  }

  const WeakPtr<ZELGuiMount> window = this;
  // The list is not owned by the window and may call these after the window is gone, hence the
  // weak pointer. Building another window replaces all three.
  GetCartoonPetList()->callbacks = {.updated =
                                        [window](uint32_t id) {
                                          if (window) window->OnUpdateCartoonPet(id);
                                        },
                                    .removing =
                                        [window](uint32_t id) {
                                          if (window) window->OnRemoveCartoonPet(id);
                                        },
                                    .releasing =
                                        [window] {
                                          if (window) window->OnCartoonListReleased();
                                        }};
}

// ---- Drawing

void ZELGuiMount::delayEnableBtn(Button* button, bool enable) {
  // Disabling comes first in both cases, and enableButton also cancels a pending enable. A second
  // call within the pause therefore starts the full second again.
  enableButton(button, false);
  if (enable)
    button->run(act::sequence(
        {act::delay(kButtonPauseSeconds), act::call([button] { enableButton(button, true); })}));
}

// Acts only on a change: a key that is no longer allowed goes off at once, and one that becomes
// allowed comes on after the pause. A key that is on, or waiting to come on, is left alone;
// otherwise news arriving every half second would restart the one-second pause each time and the
// key would never come on.
void ZELGuiMount::refreshKey(Button* button, bool allowed) {
  // A running action on a button is taken for the pending enable of delayEnableBtn, so other
  // animations must not be run on these buttons.
  const bool isEnabledSoon = button->runningActions() > 0;
  if (!allowed || !(button->isEnabled() || isEnabledSoon)) delayEnableBtn(button, allowed);
}

// The second button takes the place only if it alone is allowed. If neither is, the first stays
// visible but disabled; if both are, the first wins and the hidden second is disabled.
void ZELGuiMount::showAndEnableGrouped(Button* first, Button* second, bool firstAllowed, bool secondAllowed) {
  const bool showSecond = !firstAllowed && secondAllowed;
  first->setVisible(!showSecond);
  second->setVisible(showSecond);
  refreshKey(first, firstAllowed);
  refreshKey(second, showSecond);
}

void ZELGuiMount::UpdateCartoonTab() {
  // Keeps the pet the player was looking at, and starts with the first of the list if there is
  // none.
  SetCurCartoonPet(m_shownPet ? m_shownPet : GetCartoonPetList()->GetAt(0));
}

// News of the shown pet may come with each of its blows, so they leave the keys alone that stay allowed.
void ZELGuiMount::SetCurCartoonPet(CCartoonPet* pet) {
  // A different pet starts with all action keys off, which also drops enables still pending for
  // the previous one. refreshKey below then brings back the allowed ones after the pause. The keys
  // for paging are not in this list, so the player can go on to the next pet at once.
  if (std::exchange(m_shownPet, pet) != pet)
    for (const CartoonPage& page = m_cartoon;
         Button * button : {page.addCent, page.rename, page.feed, page.getExp, page.putOut, page.putIn,
                            page.stopTraining, page.startTraining, page.startRepair, page.endRepair})
      enableButton(button, false);
  refreshPetTypeImage(pet ? pet->record.npcId : 0);
  refreshCartoonExpBar(pet);
  m_cartoon.rename->setVisible(pet);  // without a pet, the heading needs its place
  if (!pet) return showNoCartoonPet();

  const CartoonPage& page = m_cartoon;
  enableButton(page.previous, pet->IsHavePre());
  enableButton(page.next, pet->IsHaveNext());
  refreshKey(page.addCent, pet->IsCanAddCent());
  refreshKey(page.rename, true);
  refreshKey(page.feed, pet->IsCanFeed());
  refreshKey(page.getExp, pet->IsCanFetchExp());
  // The order within a pair matters: the button named first is the one that stays visible when
  // neither is allowed.
  showAndEnableGrouped(page.putOut, page.putIn, pet->IsCanFollow(), pet->IsCanPickup());
  showAndEnableGrouped(page.stopTraining, page.startTraining, pet->IsCanEndTraining(),
                       pet->IsCanStartTraining());
  showAndEnableGrouped(page.startRepair, page.endRepair, pet->IsCanStartAutoRepair(),
                       pet->IsCanEndAutoRepari());

  const CartoonRecord& record = pet->record;
  showHeading(record.name.text(), record.level);
  page.spirit->setText(textf("Linh khí: %u-%u", record.spirit, record.maxSpirit));
  page.state->setText(textf("Trạng thái: %s", CCartoonPet::CartoonState2String(pet).c_str()));
  page.trainingTime->setText(
      textf("Thời gian tu luyện còn lại:%s", Second2String(record.trainingSeconds).c_str()));
  page.drawableExp->setText(textf("Kinh nghiệm có thể nhận:%u", record.drawableExp));
}

void ZELGuiMount::showNoCartoonPet() {
  const CartoonPage& page = m_cartoon;
  showHeading("Bảo bối thế thân", "Chưa có Bảo bối thế thân");
  for (Label* label : {page.spirit, page.state, page.trainingTime, page.drawableExp}) label->setText("");
  for (Button* button : {page.previous, page.next, page.addCent, page.rename, page.feed, page.getExp})
    enableButton(button, false);
  showAndEnableGrouped(page.putOut, page.putIn, false, false);
  // The start button is named first here, so without a pet it is the one that stays visible,
  // disabled.
  showAndEnableGrouped(page.startTraining, page.stopTraining, false, false);
  showAndEnableGrouped(page.startRepair, page.endRepair, false, false);
}

// A null pet hides track, bar and numbers.
void ZELGuiMount::refreshCartoonExpBar(const CCartoonPet* pet) {
  const uint32_t exp = pet ? pet->record.exp : 0, needed = pet ? pet->record.nextLevelExp : 0;
  m_cartoon.expTrack->setVisible(pet != nullptr);
  m_cartoon.exp->setText(pet ? textf("%u/%u", exp, needed) : "");
  Sprite* const bar = m_cartoon.expBar;
  if (!bar) return;
  // Hiding the bar for a needed value of 0 keeps the division below from running with it, and exp
  // above needed would draw the bar beyond its track.
  bar->setVisible(needed != 0 && exp <= needed);
  const Size size = bar->size();
  // The filled part is measured in panel units and then divided by the sprite's own size. With 50
  // of 200, it is 0.25 * 326 = 81.5 wide, so a sprite 163 wide gets the scale 0.5.
  if (bar->isVisible() && size.width > 0 && size.height > 0)
    bar->setScale(static_cast<float>(exp) / static_cast<float>(needed) * kExpBar.width / size.width,
                  kExpBar.height / size.height);
}

// ---- Changes of the list

void ZELGuiMount::OnUpdateCartoonPet(unsigned id) {
  // Heading and picture are shared by the tabs, so nothing is drawn for another tab; opening this
  // one draws the current state.
  if (m_tab != PetTab::Cartoon) return;
  // News of another pet does not switch the page: with pet 7 shown, an update of 9 redraws 7,
  // whose neighbours may have changed. If no pet is shown, the updated one appears.
  SetCurCartoonPet(m_shownPet && m_shownPet->id != id ? m_shownPet : GetCartoonPetList()->GetCartoon(id));
}

// The leaving pet is still asked for its neighbours here, so the list must call this before it
// destroys the pet.
void ZELGuiMount::OnRemoveCartoonPet(unsigned id) {
  const bool isShown = m_shownPet && m_shownPet->id == id;
  if (m_tab != PetTab::Cartoon) {
    // Only the pointer has to go; UpdateCartoonTab picks the first pet when the tab is opened
    // again.
    if (isShown) m_shownPet = nullptr;
  } else if (isShown) {
    // The previous pet is preferred: of A, B and C, removing B shows A, and removing A shows B.
    SetCurCartoonPet(m_shownPet->IsHavePre() ? m_shownPet->GetPreCartoon() : m_shownPet->GetNextCartoon());
  } else {
    SetCurCartoonPet(m_shownPet);
  }
}

void ZELGuiMount::OnCartoonListReleased() {
  // Cleared on every tab, as the pointer must not outlive the list's pets. SetCurCartoonPet then
  // sees no change of pet, so it is showNoCartoonPet that turns the keys off.
  m_shownPet = nullptr;
  if (m_tab == PetTab::Cartoon) SetCurCartoonPet(nullptr);
}

// ---- The buttons. They run only while a pet is shown.

void ZELGuiMount::onCartoonPre() {
  if (m_shownPet->IsHavePre()) SetCurCartoonPet(m_shownPet->GetPreCartoon());
}

void ZELGuiMount::onCartoonNext() {
  if (m_shownPet->IsHaveNext()) SetCurCartoonPet(m_shownPet->GetNextCartoon());
}

void ZELGuiMount::onCartoonPutout() {
  CCartoonPet::CartoonFollow(m_shownPet->id);
  // No enable is scheduled here: the key stays off until a later refresh finds the action allowed.
  enableButton(m_cartoon.putOut, false);
}

void ZELGuiMount::onCartoonPutin() {
  // Id 0 asks for no pet to follow, so the shown pet's id is not needed.
  CCartoonPet::CartoonFollow(0);
  enableButton(m_cartoon.putIn, false);
}

void ZELGuiMount::onCartoonStopTraining() { CCartoonPet::GetBackCartoon(); }

void ZELGuiMount::onCartoonStartTraining() { CCartoonPet::CartoonLetOut(m_shownPet->id); }

void ZELGuiMount::onStartAutoRepair() {
  CCartoonPet::AutoRepair(m_shownPet->id, true);
  // The pause spaces repeated presses. The key comes back by itself after a second, unless a
  // refresh finds the action no longer allowed and cancels that.
  delayEnableBtn(m_cartoon.startRepair, true);
}

void ZELGuiMount::onEndAutoRepair() {
  CCartoonPet::AutoRepair(m_shownPet->id, false);
  delayEnableBtn(m_cartoon.endRepair, true);
}

void ZELGuiMount::onCartoonAddCent() {
  showAddCentPrompt(m_shownPet->id);
  // Keeps a quick second press from opening the prompt twice.
  delayEnableBtn(m_cartoon.addCent, true);
}

void ZELGuiMount::onCartoonFeed() { delayEnableBtn(m_cartoon.feed, true); }

void ZELGuiMount::onCartoonGetExp() {
  CCartoonPet::DrawExpCartoon(m_shownPet->id);
  delayEnableBtn(m_cartoon.getExp, true);
}

void ZELGuiMount::onCartoonRename() { showCartoonRenamePrompt(); }
