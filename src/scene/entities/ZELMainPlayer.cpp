// ZELMainPlayer: creation, character data, look, offices and the mount request.
#include "scene/entities/ZELMainPlayer.h"

#include "gui/hud/ZELGuiMain.h"
#include "model/EventNames.h"
#include "model/mail/ZELMailManager.h"
#include "model/mounts/Companions.h"
#include "model/quests/ZELTask.h"
#include "model/social/OwnTeam.h"
#include "model/social/SocialTies.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/FigurePose.h"
#include "scene/entities/ItemMirror.h"
#include "scene/entities/MovePacer.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/Titles.h"

namespace {

constexpr int kFacingViewer = 4;
constexpr int64_t kMountAnswerMs = 1500;

}  // namespace

ZELMainPlayer::ZELMainPlayer()
    : m_items(std::make_unique<ItemMirror>()),
      m_quests(std::make_unique<ZELTask>()),
      m_mail(std::make_shared<ZELMailManager>()),
      m_social(std::make_unique<SocialTies>()),
      m_team(std::make_unique<OwnTeam>()),
      m_companions(std::make_unique<Companions>()),
      m_pacer(std::make_unique<MovePacer>()) {}

// Defined here because the header only declares the types behind the unique_ptr members, and
// deleting them needs the full types.
ZELMainPlayer::~ZELMainPlayer() = default;

ZELMainPlayer* ZELMainPlayer::create() { return make<ZELMainPlayer>(); }

bool ZELMainPlayer::init() {
  if (!ZELEntity::init()) return false;
  m_nameLabel->setColor({80, 220, 80});
  setBodyInfo(0);
  return true;
}

// ---- Character data

void ZELMainPlayer::setMainUserData(const t_MainUserData& data) {
  // Compared before the old data is overwritten. The id must match too, so the first data, which
  // meets id 0 and level 0, isn't taken for a rise in level.
  const bool roseInLevel = characterId() == data.playerId && data.level > m_mainUserData.level;
  m_mainUserData = data;
  if (roseInLevel) noticeLevelUp(data.level);
  // The count of the first silver item replaces the amount in the record; without such an item the
  // record's amount stays.
  for (const auto& [id, item] : items()) {
    if (!isItemOfKind(item.baseId, ItemKind::Silver)) continue;
    m_mainUserData.silver = item.count;
    break;
  }
  app().events.emit(events::kMainUserDataUpdated);
}

uint32_t ZELMainPlayer::characterId() const { return m_mainUserData.playerId; }

int ZELMainPlayer::pkMode() const { return m_mainUserData.pkMode; }

bool ZELMainPlayer::isTeammate(const ZELEntity& other) const {
  return other.m_isCharacter && m_team->FindMember(other.m_tempId);  // a monster may have the same number
}

void ZELMainPlayer::SetPKMode(int mode) {
  // Stored before the HUD and the event, so that listeners who ask for pkMode get the new one.
  m_mainUserData.pkMode = static_cast<uint16_t>(mode);
  if (ZELGuiMain* hud = currentHud()) hud->updatePKMode(getPkAttackModeName(mode));
  app().events.emit(events::kMainUserDataUpdated);
  const ZELGameScene* scene = ZELGameScene::getInstance();
  const ZELEntity* target = findNpcOrCharacter(m_attackTargetId);
  // Ends an attack whose target may no longer be struck under the new mode.
  if (scene && target && scene->isSpared(*target)) breakOffAttack();
}

const char* ZELMainPlayer::getPkAttackModeName(int mode) {
  constexpr const char* kNames[] = {"Hòa bình", "Toàn thể", "Tổ đội", "Bang hội",
                                    "Gia tộc",  "Quốc gia", "Thiện",  "Minh"};
  // A mode outside the table, such as -1 or 8, gets the first name.
  return kNames[mode >= 0 && mode < std::ssize(kNames) ? mode : 0];
}

const char* ZELMainPlayer::getPkModeName(uint32_t state) {
  constexpr const char* kNames[] = {"Hòa bình",   "Bảo vệ",   "Bang hội", "Quốc gia",
                                    "Trận doanh", "Toàn thể", "Sát nhân"};
  // Only the low 16 bits count, and what lies beyond the table gets the last name: 0x10002 gives
  // entry 2, while 9 gives entry 6.
  return kNames[std::min<size_t>(state & 0xFFFF, std::size(kNames) - 1)];
}

// ---- The look

void ZELMainPlayer::setEquipment(const t_MapUserSculpt& sculpt) {
  ZELEntity::setEquipment(sculpt);
  refreshAnimation();
}

void ZELMainPlayer::setBodyInfo(int body) {
  // Bodies 1 to 6 are kept and any other number becomes 0.
  reloadBodySprite(body >= 1 && body <= 6 ? body : 0, kFacingViewer);
}

void ZELMainPlayer::reloadBodySprite(int body, int direction) {
  m_sculpt.body = static_cast<uint32_t>(body);
  m_direction = direction;
  refreshAnimation();
}

void ZELMainPlayer::refreshAnimation() {
  // While there is no body sprite the budget isn't asked, so the first picture is built at once.
  // Later ones may be put off; the old parts then stay in place and the flag marks that a rebuild
  // is due.
  m_awaitingFirstRefresh = m_bodySprite && isBuildBudgetSpent();
  if (m_awaitingFirstRefresh) return;

  const Stance stance = isMounted() ? riderStance(m_sculpt.rightHand) : Stance::OnFoot;
  const FigurePose pose = figurePose(m_action, m_actionParam, stance,
                                     *ZELPropertyManager::getInstance()->getCharacterProperty(0));
  // The phases are taken from the old parts as these are removed, and handed on to whatever
  // replaces them. A special body stands alone: once it is built, neither mount nor layers follow.
  const Phases phases = removeParts();
  if (buildSpecialBody(phases.body)) return;
  if (isMounted()) buildMount(pose);
  buildCharacterLayers(pose, Owner::MainPlayer);
  finishParts(phases);
}

// ---- Offices

std::string ZELMainPlayer::trimmedCaption() const { return officeTitle(m_userData); }
bool ZELMainPlayer::IsEmperor() const { return hasImperialTitle(m_userData); }
bool ZELMainPlayer::IsKing() const { return hasRoyalTitle(m_userData); }
bool ZELMainPlayer::IsSeptLeader() const { return m_social->family.isLedBy(m_name); }
// Only the end of the caption is compared, so words in front of the office do no harm. The same
// goes for the four offices below.
bool ZELMainPlayer::IsYuanshuai() const { return trimmedCaption().ends_with("Nguyên soái"); }
bool ZELMainPlayer::IsZaixiang() const { return trimmedCaption().ends_with("Tể tướng"); }
bool ZELMainPlayer::IsDiplomat() const { return trimmedCaption().ends_with("Ngự sử đại phu"); }
bool ZELMainPlayer::IsCityLeader() const { return trimmedCaption().ends_with("Thành chủ"); }
bool ZELMainPlayer::IsCatcher() const { return trimmedCaption().ends_with("Bộ đầu"); }
bool ZELMainPlayer::IsArmyer() const { return m_userData.armyRank != 0; }

bool ZELMainPlayer::IsGen() const {
  constexpr uint32_t kGeneral = 2;
  return m_userData.armyRank == kGeneral;
}

// ---- Riding

void ZELMainPlayer::requestMount(bool ride) {
  // Starts a fresh request, which also clears confirmed. The former state is kept for a revert,
  // but only mounting may be reverted; a wish to dismount stands even without an answer.
  m_mountRequest = {
      .pending = true, .wanted = ride, .before = m_riding, .mayRevert = ride, .sentMs = entityClockMs()};
  m_mountRequest.answer.start();
  m_riding = ride;
}

void ZELMainPlayer::setRiding(bool riding) {
  // A contrary report right after the request was on its way before it.
  MountRequest& request = m_mountRequest;
  // After asking to ride at 0 ms, a report of not riding is dropped at 300 ms but believed at 1501
  // ms. A report that agrees is taken at once.
  if (request.pending && riding != request.wanted && entityClockMs() - request.sentMs <= kMountAnswerMs)
    return;
  request.pending = false;
  request.confirmed = true;
  m_riding = riding;
}

bool ZELMainPlayer::serverAcceptsRideSpeed() const {
  // False from each request until a report is accepted, even if the wait has run out meanwhile, so
  // the figure may look mounted before it may move at riding speed.
  return m_mountRequest.confirmed && !m_mountRequest.pending;
}

// Handles two separate waits: after kMountAnswerMs contrary reports count again, and once the
// awaited answer is no longer open an unconfirmed mounting is taken back.
void ZELMainPlayer::watchMountRequest() {
  MountRequest& request = m_mountRequest;
  const int64_t age = entityClockMs() - request.sentMs;
  if (age > kMountAnswerMs) request.pending = false;
  // Must come before the check below, or a confirmed ride could be undone when the answer closes.
  if (request.confirmed) request.mayRevert = false;
  if (!request.mayRevert || request.answer.isOpen()) return;
  request.mayRevert = false;
  // Rebuilds the picture only if the revert really changes the riding state.
  if (std::exchange(m_riding, request.before) != request.before) refreshAnimation();
}
