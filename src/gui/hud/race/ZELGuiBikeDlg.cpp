/*
 * Runs two card slots and a waypoint arrow during the race. Each update() first follows the main
 * player's m_state333On to start or end the race, then, only while the panel is visible, matches
 * the slots with the player's items and moves the arrow. A slot can know its kind of card before
 * the item is found; the id is then searched again on later updates and when the card is used.
 * Playing a card only sends a request: the slot is emptied when its item is no longer among the
 * player's items.
 */
#include "gui/hud/race/ZELGuiBikeDlg.h"

#include <array>
#include <cmath>
#include <numbers>

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "protocol/Race.h"
#include "protocol/Send.h"
#include "render/map/MapGeometry.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Base ids count up in the order of kCardNames, so 944 is the first name and 949 the last.
constexpr int kFirstCard = 944;
constexpr std::array kCardNames = {"Mất phương hướng", "Ngã",      "Mù lòa",
                                   "Hoang mang",       "Tăng tốc", "Đứng hình"};
constexpr size_t kMaxTargets = 9;
constexpr float kSlotSide = 64;
constexpr float kLowestCards = 180;  // their captions must not cover the mini chat's tabs
constexpr int kIconTag = 1;
constexpr float kIdleSecondsToEnd = 5;
constexpr float kArrowDistance = 96, kArrowLift = 30;
constexpr float kDegreesPerRadian = 180 / std::numbers::pi_v<float>;

// The lower bound is tested first, which also keeps the subtraction from overflowing for very
// negative ids.
bool isCard(int baseId) { return baseId >= kFirstCard && baseId - kFirstCard < std::ssize(kCardNames); }

// Frames 0 to 7 are the arrows; a card's frame is its base id.
Sprite* createRaceSprite(int frame) {
  return ZELPakManager::getInstance()->createSprite({"data\\interfaces.gl", 148, frame});
}

bool owns(uint32_t thisId) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player && player->items().contains(thisId);
}

// Candidates are all other characters with a nonzero m_tempId. Distance only affects their order;
// there is no maximum range.
std::vector<const ZELEntity*> cardTargets(const ZELGameScene& scene, const ZELMainPlayer& player) {
  std::vector<const ZELEntity*> targets;
  for (const auto& [key, entity] : scene.m_entities)
    if (entity->m_isCharacter && entity != &player && entity->m_tempId) targets.push_back(entity);
  const ZELEntity* const selected = scene.getSelectedTarget();
  // False sorts before true, hence the negated conditions. A selected walker 20 cells away comes
  // before a rider at 2 cells, who comes before another walker at 1 cell.
  std::ranges::sort(targets, {}, [&](const ZELEntity* other) {
    return std::tuple(other != selected, !other->m_state333On,
                      (other->getMapGrid() - player.getMapGrid()).length());
  });
  // Cut after sorting, so the least important drop out. The minimum matters: resizing a shorter
  // list to kMaxTargets would pad it with null pointers, which the caller dereferences.
  targets.resize(std::min(targets.size(), kMaxTargets));
  return targets;
}

}  // namespace

ZELGuiBikeDlg* ZELGameGuiManager::AddBike() {
  ZELGuiBikeDlg* panel = window<ZELGuiBikeDlg>();
  if (!panel) panel = watchWindow(ZELGuiBikeDlg::create());
  attach(panel, {.parent = gameScene() ? WindowParent::GameScene : WindowParent::RunningScene});
  return panel;
}

const char* ZELGuiBikeDlg::itemName(int baseId) {
  return isCard(baseId) ? kCardNames.at(baseId - kFirstCard) : "";
}

bool ZELGuiBikeDlg::SendBikeSkill(uint64_t thisId, int baseId) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!thisId || !isCard(baseId) || !player) return false;
  // Card kinds in the request count from 1: base id 946 becomes 3.
  RaceCardRequest request{.cardKind = static_cast<uint32_t>(baseId - kFirstCard + 1),
                          .thisId = static_cast<uint32_t>(thisId)};
  size_t count = 0;
  for (const ZELEntity* target : cardTargets(*ZELGameScene::getInstance(), *player))
    request.targets[count++] = target->m_tempId;
  return send(request);
}

bool ZELGuiBikeDlg::init() {
  if (!Layer::init()) return false;
  app().pictures.loadAtlas("UI/operation_2.plist");
  const Size screen = kit::screenSize();
  // On a 1024 by 768 screen the right slot is centred at (452, 180), since a fifth of the height,
  // 153.6, is below the minimum. The left one is 68 further left, which leaves a gap of 4.
  const Vec2 right{screen.width * (0.5f - 48.f / 2048) - 36, std::max(screen.height * 0.2f, kLowestCards)};
  buildSlot(0, right - Vec2{68, 0});
  buildSlot(1, right);
  setVisible(false);
  // Updates must run while the panel is hidden, because they are what shows it when a ride begins.
  startUpdates();
  return true;
}

void ZELGuiBikeDlg::close() {
  SetNavArrow(0, 0, 1);
  removeFromParent();
}

// ---- Cards

void ZELGuiBikeDlg::buildSlot(int index, Vec2 center) {
  Slot& slot = m_slots[index];
  Sprite* const background = add(Sprite::create("UI/operation_2/operation2_shequn_di.png"), center);
  background->setSize({kSlotSide, kSlotSide});
  background->setName(textf("race card %d", index + 1));
  // A press counts only during the race and on a filled slot, and the card is played on release if
  // the finger is still over it. Holding a reference to the slot is fine because m_slots is a
  // fixed array inside the panel.
  background->listen({
      .began = [this,
                &slot](const Touch& touch) { return m_active && slot.baseId && slot.node->covers(touch.at); },
      .ended =
          [this, index](const Touch& touch) {
            if (m_slots[index].node->covers(touch.at)) useItem(index);
          },
  });
  slot.node = background;
  slot.label =
      kit::addFittedLabel(*this, "", {.size = 12, .outline = 1}, center - Vec2{0, 34}, 66, {0.5f, 1});
}

// Only the base id decides. A slot still waiting for its item id is taken.
ZELGuiBikeDlg::Slot* ZELGuiBikeDlg::freeSlot() {
  const auto slot = std::ranges::find(m_slots, 0, &Slot::baseId);
  return slot == m_slots.end() ? nullptr : &*slot;
}

// Two zeros empty the slot. The old icon is removed in every case, so icons never pile up.
void ZELGuiBikeDlg::setCard(Slot& slot, int baseId, uint32_t thisId) {
  slot.baseId = baseId;
  slot.thisId = thisId;
  slot.label->setText(itemName(baseId));
  slot.node->removeChild(kIconTag);
  if (Sprite* const icon = baseId ? createRaceSprite(baseId) : nullptr) {
    icon->setTag(kIconTag);
    // The divisor is at least kSlotSide, so icons shrink but never grow: 128 wide gives 0.5, 40
    // wide gives 1.
    icon->setScale(kSlotSide / std::max({icon->size().width, icon->size().height, kSlotSide}));
    slot.node->add(icon, kit::centerOf(*slot.node));
  }
}

void ZELGuiBikeDlg::Clear() {
  for (Slot& slot : m_slots) setCard(slot, 0, 0);
}

bool ZELGuiBikeDlg::AssignItem(const _Object& item) {
  Slot* const slot = freeSlot();
  if (!slot || !isCard(static_cast<int>(item.baseId))) return false;
  setCard(*slot, static_cast<int>(item.baseId), item.thisId);
  return true;
}

void ZELGuiBikeDlg::Additem(int baseId) {
  // The search comes before the slot is filled. It may yield 0 if the item has not arrived yet;
  // followBag() then keeps looking.
  if (Slot* const slot = freeSlot()) setCard(*slot, baseId, findCard(baseId));
}

// The item id of such a card, preferably from the bag; 0: none. Of two equal ones, each cell has its own.
uint32_t ZELGuiBikeDlg::findCard(int baseId) const {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return 0;
  uint32_t elsewhere = 0;
  for (const auto& [thisId, item] : player->items()) {
    if (item.baseId != static_cast<uint32_t>(baseId) || std::ranges::count(m_slots, thisId, &Slot::thisId))
      continue;
    if (item.location.type == LocationType::Bag) return thisId;
    // Only the first find outside the bag is remembered, and the loop goes on in case a card in
    // the bag follows.
    if (!elsewhere && !item.location.isWorn()) elsewhere = thisId;
  }
  return elsewhere;
}

void ZELGuiBikeDlg::useItem(int index) {
  if (index < 0 || index >= std::ssize(m_slots) || !m_slots[index].baseId) return;
  Slot& slot = m_slots[index];
  // The remembered item may have gone since, so another card of the same kind is looked for before
  // giving up.
  if (!owns(slot.thisId)) slot.thisId = findCard(slot.baseId);
  if (slot.thisId)
    SendBikeSkill(slot.thisId, slot.baseId);
  else
    ZELGameGuiManager::showToast("Chưa thấy thẻ này trong hành trang!");
}

// An id of 0 means the item is still awaited, so the slot stays. Once an id was known and the
// player no longer owns it, the card counts as spent and the slot becomes free.
void ZELGuiBikeDlg::followBag() {
  for (Slot& slot : m_slots) {
    if (!slot.baseId) continue;
    if (!slot.thisId)
      slot.thisId = findCard(slot.baseId);
    else if (!owns(slot.thisId))
      setCard(slot, 0, 0);
  }
}

// ---- The race

void ZELGuiBikeDlg::SetRaceActive(bool active) {
  m_active = active;
  setVisible(active);
  if (!active) SetNavArrow(0, 0, 1);
}

void ZELGuiBikeDlg::update(float dt) {
  // Comes before the visibility test, or a hidden panel would never notice that the player has
  // started to ride.
  if (const ZELMainPlayer* const player = ZELGameScene::getMainPlayer())
    followRiding(player->m_state333On, dt);
  if (!isVisible()) return;
  followBag();
  updateArrow();
}

// Starts the race on mounting and ends it on dismounting. If it was switched on by SetRaceActive()
// while the player is on foot, it ends after kIdleSecondsToEnd without riding. Mounting in a race
// that is already active skips Clear(), so cards handed out before stay. Switching it off during a
// ride does not restart it, as that takes a new mounting.
void ZELGuiBikeDlg::followRiding(bool riding, float dt) {
  if (riding && !m_wasRiding && !m_active) {
    Clear();
    SetRaceActive(true);
  }
  m_idleSeconds = !riding && m_active ? m_idleSeconds + dt : 0;
  if (m_active && !riding && (m_wasRiding || m_idleSeconds >= kIdleSecondsToEnd)) SetRaceActive(false);
  // Must stay last: the tests above compare this update with the previous one.
  m_wasRiding = riding;
}

// ---- The arrow

void ZELGuiBikeDlg::SetNavArrow(int cellX, int cellY, int hidden) {
  m_waypointX = cellX;
  m_waypointY = cellY;
  m_arrowHidden = hidden != 0;
  if (m_arrow) m_arrow->setVisible(!m_arrowHidden);
}

// A picture is replaced only when the sector changes. Once the triangle had to be drawn, it serves
// for all sectors and no picture is tried again.
Node* ZELGuiBikeDlg::arrowFor(int sector) {
  if (m_arrowIsDrawn || (m_arrow && sector == m_arrowSector)) return m_arrow;
  if (m_arrow) m_arrow->removeFromParent();
  m_arrowSector = sector;
  m_arrow = createRaceSprite(sector);
  if (!m_arrow) {
    Shapes* const triangle = make<Shapes>();
    triangle->polygon({{26, 0}, {-16, 14}, {-16, -14}}, {255, 217, 51, 230}, 2, {51, 26, 0, 230});
    m_arrow = triangle;
    m_arrowIsDrawn = true;
  }
  addChild(m_arrow, 0, "race arrow");
  return m_arrow;
}

void ZELGuiBikeDlg::updateArrow() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Coordinates below 1 mean that there is no waypoint.
  if (m_arrowHidden || m_waypointX < 1 || m_waypointY < 1) {
    if (m_arrow) m_arrow->setVisible(false);
    return;
  }
  if (!player) return;

  const Vec2 waypoint{static_cast<float>(m_waypointX), static_cast<float>(m_waypointY)};
  const Vec2 cells = waypoint - player->getMapGrid();
  const float degrees = std::atan2(cells.y, cells.x) * kDegreesPerRadian;
  // Rounds to the nearest of eight directions of 45 degrees: -90 becomes 270 and gives 6. The
  // remainder is needed near the full circle, where 350 rounds to 8 and must become 0.
  Node* const arrow =
      arrowFor(static_cast<int>(std::lround((degrees < 0 ? degrees + 360 : degrees) / 45)) % 8);

  // The angle on screen is worked out separately from the sector, because positions scale cells by
  // their width and height and y runs the other way.
  const Vec2 way = Vec2{waypoint.x * kMapCellWidth, waypoint.y * -kMapCellHeight} - player->position();
  const float angle = way.length() > 0.01f ? std::atan2(way.y, way.x) : 0;
  const Vec2 feet =
      player->parent() ? toOwn(player->parent()->toWorld(player->position())) : kit::screenCenter();
  // The arrow circles a point kArrowLift above the feet: a waypoint straight to the right puts it
  // at (96, 30) from them, one straight up at (0, 126).
  arrow->setPosition(feet +
                     Vec2{kArrowDistance * std::cos(angle), kArrowLift + kArrowDistance * std::sin(angle)});
  // Only the triangle is turned, from its drawn direction to the right; the pictures differ by
  // sector instead.
  if (m_arrowIsDrawn) arrow->setRotation(-angle * kDegreesPerRadian);
  arrow->setVisible(true);
}
