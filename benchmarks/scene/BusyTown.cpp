/*
 * Fills a town with walking figures and effects, and times its frames. The constructor enters the
 * map, feeds the scene one appearance message for each figure and runs warm-up frames. From then
 * on frame() sends the moves that are due, replaces effects that have ended and runs the game's
 * frame. Figures appear and move through processPacket(), as they would by messages from a server.
 */
#include "scene/BusyTown.h"

#include "Bench.h"
#include "protocol/Movement.h"
#include "render/effects/ZELMagicEffect.h"
#include "sandbox/realm/world/Ids.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELEntity.h"

namespace bench {
namespace {

namespace item = realm::item;

constexpr uint32_t kFirstId = 1000;
constexpr int kCenterX = 45, kCenterY = 54, kSide = 10;  // larger crowds share the same cells
constexpr uint8_t kEast = 2, kWest = 6;
constexpr uint16_t kStepMs = 640;
// 640 ms at 60 frames a second are 38.4 frames, cut to 38, so the next step is sent slightly
// before the last one is over.
constexpr int kFramesPerStep = kStepMs * 60 / 1000;
// In these 152 frames each figure is sent four steps.
constexpr int kWarmUpFrames = 4 * kFramesPerStep;

constexpr uint32_t kArmors[] = {item::LeatherArmor, item::ClothCoat, item::DragonArmor};
constexpr uint32_t kWeapons[] = {item::IronSword, item::SteelBlade, item::Staff, item::Fan,
                                 item::DragonSword};
// renewEffects() takes the entry with the same index as in m_effects, so there must be at least as
// many ids as effects.
constexpr int kEffectIds[] = {1, 2, 4, 6, 7, 8, 9, 13, 14, 17};  // of sandbox/data/tables/effects.txt

// Figures fill a square of 10 by 10 cells round the center, row by row, and start over after 100.
// Figure 137 gets x = 45 - 5 + 7 = 47 and y = 54 - 5 + 3 = 52, the same cell as figure 37.
uint16_t homeX(int figure) { return kCenterX - kSide / 2 + figure % kSide; }
uint16_t homeY(int figure) { return kCenterY - kSide / 2 + figure / kSide % kSide; }

}  // namespace

BusyTown::BusyTown(int figures, Gl gl) : game(gl), m_atHome(figures, true) {
  game.enterMap(realm::kTown, kCenterX, kCenterY);
  for (int figure = 0; figure < figures; ++figure) addFigure(figure);
  for (int i = 0; i < kWarmUpFrames; ++i) frame();
}

// The type, hair, armor and weapon repeat after 2, 6, 3 and 5 figures, so 30 figures in a row all
// look different.
void BusyTown::addFigure(int figure) {
  const auto number = static_cast<uint32_t>(figure);
  const MessageBuilder appears(
      CharacterAppearsCompact{.info = {.tempId = kFirstId + number,
                                       .name = fixedText<33>(textf("HiệpKhách%03d", figure)),
                                       .charType = static_cast<uint16_t>(1 + number % 2),
                                       .face = 1,
                                       .sculpt = {.hairStyle = 1 + number % 6,
                                                  .body = kArmors[number % std::size(kArmors)],
                                                  .rightHand = kWeapons[number % std::size(kWeapons)]},
                                       .moveSpeed = kStepMs,
                                       .countryId = 1,
                                       .level = 80},
                              .place = {.x = homeX(figure), .y = homeY(figure)}});
  game.scene().processPacket(appears.message());
}

// The message carries the cell where the step ends: one east of home on the way out, home itself
// on the way back. Since m_atHome flips with each call, successive steps of a figure always join
// up.
void BusyTown::sendMove(int figure) {
  const bool outward = m_atHome[figure];
  m_atHome[figure] = !outward;
  const auto move = withId(CharacterMoves{.tempId = kFirstId + figure,
                                          .direction = outward ? kEast : kWest,
                                          .kind = MoveKind::Walk,
                                          .x = static_cast<uint16_t>(homeX(figure) + outward),
                                          .y = homeY(figure)});
  game.scene().processPacket(Message(&move, sizeof move));
}

void BusyTown::renewEffects() {
  for (int i = 0; i < std::ssize(m_effects); ++i) {
    // The pointers are weak: the layer keeps an effect alive, and once it is gone the entry is
    // null and gets a new one.
    if (m_effects[i]) continue;
    // Effect i stays in row i and goes to the figure half a row away: effect 7 goes from figure 77
    // to figure 72. The positions are computed from the numbers, so they exist even in a smaller
    // crowd.
    const int caster = i * kSide + i, target = i * kSide + (i + kSide / 2) % kSide;
    auto* const effect = ZELMagicEffect::create(
        kEffectIds[i], pointOfCell(homeX(caster), homeY(caster)), pointOfCell(homeX(target), homeY(target)),
        static_cast<int>(kFirstId) + target, static_cast<int>(kFirstId) + caster);
    game.scene().m_entityLayer->addChild(effect);
    m_effects[i] = effect;
  }
}

void BusyTown::frame() {
  // Spreads the moves over the 38 frames of a step, so that no frame gets them all. With 100
  // figures, the first frame moves figures 0, 38 and 76, the next one 1, 39 and 77.
  for (int figure = m_frames++ % kFramesPerStep; figure < std::ssize(m_atHome); figure += kFramesPerStep)
    sendMove(figure);
  renewEffects();
  game.frame();
}

bool BusyTown::isEverybodyWalkingInView() {
  // Whoever stands still isn't counted, so the count reaches the crowd's size only if nobody is
  // idle, hidden or without a body.
  return std::ranges::count_if(game.scene().m_entities, [](const auto& entry) {
           const ZELEntity& figure = *entry.second;
           return figure.m_action == ZELEntityAction::Walk && figure.bodySprite() && !figure.m_culled &&
                  !figure.m_crowdHidden;
         }) == std::ssize(m_atHome);
}

double BusyTown::medianFrameSeconds(int frames) {
  std::vector<double> times(frames);
  for (double& time : times) time = seconds([&] { frame(); });
  // Checked once after the last frame, so that the check doesn't add to the times.
  return game.isAsAsked() && isEverybodyWalkingInView() ? median(times) : -1;
}

}  // namespace bench
