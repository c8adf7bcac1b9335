/*
 * Runs news through a clipped bar, one text at a time. AddMessage queues them, update moves the
 * current text and calls PickAMessage when there is none, and an empty queue removes the banner.
 * The game layer's two operations at the end each use a slot of their own, so both kinds of news
 * can run at once.
 */
#include "older/windows/chat/KuiFlyDialog.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/world/shell/FrameClock.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kNews{W / 2 - 200, H - 64}, kSecondNews{W / 2 - 200, H - 85};  // on the screen
constexpr Size kBar{400, 16}, kText{400, 20};
constexpr float kSpeed = 120;  // points a second
constexpr float kLeft = 10;    // a text that ends here has passed
constexpr engine::Color3B kSecondColor{0, 255, 0};
constexpr int kRepeated = 1;

bool isOnce(int type) { return type == 0 || type == 3; }

}  // namespace

bool KuiFlyDialog::init(const KNewsMessage& first, Kind kind) {
  if (!Layer::init()) return false;
  m_kind = kind;
  Node* const bar = engine::LayerColor::create({0, 0, 0, 100}, kBar);
  add(bar, (kind == SecondNews ? kSecondNews : kNews).on(size()), -5);
  engine::Clip* const window = engine::Clip::create(kText);
  // The window is 4 higher than the bar, so it starts 2 below it and ends 2 above.
  bar->add(window, {0, (kBar.height - kText.height) / 2});
  m_window = window;
  AddMessage(first);
  startUpdates();
  return true;
}

void KuiFlyDialog::AddMessage(const KNewsMessage& message, uint32_t milliseconds) {
  // The latest news come first, but those of one moment are parts of one announcement.
  const uint32_t now = IR_GetCurrentTime();
  // Goes behind the leading entries of the same moment: with A1 and A2 from now and an older B, a
  // new A3 gives A1, A2, A3, B.
  m_entries.insert(std::ranges::find_if(m_entries, [now](const Entry& entry) { return entry.start != now; }),
                   {message, milliseconds, now});
  constexpr int kMostOnce = 10;  // older ones would run hours late on a busy server
  int count = 0;
  // Counts from the front, so the entries nearest to their turn stay. Repeated ones are neither
  // counted nor removed here.
  m_entries.remove_if([&](const Entry& entry) { return isOnce(entry.message.type) && ++count > kMostOnce; });
}

// News that are shown once go when they have passed, others when their time is up.
bool KuiFlyDialog::PickAMessage() {
  // Types other than 0, 1 and 3 are dropped without being shown.
  m_entries.remove_if([](const Entry& entry) {
    const int type = entry.message.type;
    return type == kRepeated ? IR_GetCurrentTime() - entry.start >= entry.duration : !isOnce(type);
  });
  if (m_entries.empty()) return false;
  // A copy, because pop_front destroys the entry. A repeated one goes to the end with its old
  // start, so its time keeps running.
  const Entry next = m_entries.front();
  m_entries.pop_front();
  if (next.message.type == kRepeated) m_entries.push_back(next);
  m_text = RichText::create();
  m_text->setAnchor({0, 0.5f});
  AddMarkedText(
      *m_text, next.message.text,
      {.color = m_kind == SecondNews ? kSecondColor : kYellow, .rules = {.hidesOpenPicture = true}});
  // Starts at 410, just right of the window. A text 200 wide passes at -190, after 600 points or 5
  // seconds.
  m_window->add(m_text.get(), {kText.width + 10, kText.height / 2});
  return true;
}

void KuiFlyDialog::update(float seconds) {
  if (!m_text && !PickAMessage()) return removeFromParent();
  m_text->setPosition(m_text->position() - Vec2{kSpeed * seconds, 0});
  // The window owned the text, so m_text becomes null and the next update picks another.
  if (m_text->position().x + m_text->size().width <= kLeft) m_text->removeFromParent();
}

// ---- The game layer's operations

namespace {

void showNews(KgameWorld& world, const DialogSlot& slot, KNewsMessage* message, KuiFlyDialog::Kind kind) {
  if (!message) return;
  // An open banner takes the message into its queue; a second one is never made for the slot.
  if (auto* const banner = world.dialog<KuiFlyDialog>(slot)) return banner->AddMessage(*message);
  KuiFlyDialog* const banner = KuiFlyDialog::create(*message, kind);
  if (banner) banner->setPosition({0, world.newsShift()});
  world.open(slot, banner);
}

}  // namespace

void KgameWorld::OpenFlyNewsDialog_a(KNewsMessage* message, void*) {
  showNews(*this, slot::kNews, message, KuiFlyDialog::News);
}
void KgameWorld::OpenFlyNewsDialog_b(KNewsMessage* message, void*) {
  showNews(*this, slot::kSecondNews, message, KuiFlyDialog::SecondNews);
}
