/*
 * Shows the selected entity in a frame with portrait, name, HP, MP and buttons. `setTargetEntity`
 * is the main path: it moves the detail labels and the target ring to the new entity, then fills
 * the frame, or hides it for null. Calling it again with the same entity is a full refresh, which
 * `updateTargetHP` relies on, while `refreshTargetHP` redraws the vitals alone. The frame's hold
 * on the entity turns null when the entity is gone, so methods fetch it anew and check it. Who is
 * being followed is kept by the scene and only read here.
 */
#include "gui/hud/ZELGuiTarget.h"

#include "gui/hud/HudParts.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/kit/DoubleClick.h"
#include "gui/windows/team/ZELGuiPlayerMenu.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/ZELTargetRing.h"
#include "scene/entities/FigurePose.h"
#include "scene/entities/ZELNpc.h"

namespace {

constexpr Vec2 kAvatarCenter{-70, 43}, kStateRowAnchor{-109.5f, 5};
constexpr Size kAvatarRoom{47, 47}, kNameRoom{122, 20}, kVitalsRoom{140, 18};
constexpr Color3B kButtonColor{255, 246, 201}, kFollowingColor{120, 255, 120};
constexpr Color3B kGatherableColor{100, 220, 100}, kNameColor{255, 80, 80};
constexpr int kFacingSouth = 4;
// For a frame with holes for the portrait and the gauges; not every set of pictures has it.
constexpr char kGround[] = "UI/operation/target_ground.png";

// Converting before multiplying avoids overflow: 30,000,000 HP times 100 would not fit in 32 bits.
// The caller must rule out a maximum of 0.
float percentOf(int32_t value, int32_t maximum) {
  return static_cast<float>(value) * 100 / static_cast<float>(maximum);
}

void fitLabel(Label& label, Size room, Align across) {
  label.setArea(room, across, Align::Center);
  label.setShrink(true);
}

Gauge* addGauge(Node& frame, const char* picture, float x) {
  Gauge* gauge = frame.add(Gauge::create(Sprite::create(picture)), {x, 43}, 1);
  gauge->setBar({0, 0}, {0, 1});
  gauge->setScale(0.7f);
  return gauge;
}

// Its icon, or else its standing figure.
Sprite* createNpcPortrait(int32_t picture) {
  ZELPakManager* sprites = ZELPakManager::getInstance();
  // Icon group 4 is tried before group 5, and the first hit wins.
  for (const int group : {4, 5})
    if (Sprite* icon = sprites->createSprite({"icons", group, picture})) return icon;
  int animation = 0, directions = 0;
  // Fills `animation` and `directions`, which the call below needs to choose the picture that
  // faces south.
  ZELEntity::resolveAniGroup(picture, static_cast<int>(ZELEntityAction::Stand), animation, directions);
  return sprites->createCharAnimationSprite({"npc", picture, animation}, 0.18f,
                                            pictureDirection(kFacingSouth, directions), directions, true);
}

bool isFollowed(const ZELEntity* entity) {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  // An id of 0 means that nobody is followed, so an entity whose own id is 0 never counts as
  // followed.
  return scene && entity && scene->m_followTargetId != 0 && scene->m_followTargetId == entity->m_tempId;
}

}  // namespace

ZELGuiTarget* ZELGuiTarget::create() { return make<ZELGuiTarget>(); }

bool ZELGuiTarget::init() {
  if (!Layer::init()) return false;
  m_frame = add(make<Node>(), {size().width / 2, size().height - 80}, 5);
  m_frame->setName("TargetFrame");
  // The frame picture has z-order 5, above the gauges at 1 and the portrait at 4, which show
  // through its holes.
  kit::swallowTouches(*m_frame->add(Sprite::create("UI/operation/operation_frame_06.png"), {-14, 43}, 5));
  if (app().pictures.frame(kGround)) m_frame->add(Sprite::create(kGround), {-84, 43});
  m_hp = addGauge(*m_frame, "UI/operation/operation_icon_04.png", -90);
  m_mp = addGauge(*m_frame, "UI/operation/operation_icon_05.png", -55);
  m_avatarHolder = m_frame->add(make<Node>(), kAvatarCenter, 4);
  m_name = addLabel(*m_frame, "Target", hudText(15), {-24, 50}, {0, 0.5f}, 5);
  fitLabel(*m_name, kNameRoom, Align::Start);
  m_vitals = addLabel(*m_frame, "100%", hudText(14, kWhite, 1, 200), {30, 70}, kCentered, 5);
  fitLabel(*m_vitals, kVitalsRoom, Align::Center);
  m_menuButton = addButton("Thông tin", -14, &ZELGuiTarget::openPlayerMenu);
  // Placed by the first button's width, so that button must be created first.
  m_followButton = addButton("Theo sau", m_menuButton->size().width - 10, &ZELGuiTarget::toggleFollow);
  addCloseBox();
  m_frame->setVisible(false);
  showButtons(false);
  return true;
}

Button* ZELGuiTarget::addButton(const char* title, float x, void (ZELGuiTarget::*clicked)()) {
  Button* button = m_frame->add(Button::create("UI/operation_2/operation2_arrow_di_2.png"), {x, 18}, 6);
  button->setTitle(title, hudText(13, kWhite, 0));
  button->title()->setColor(kButtonColor);
  // The method is passed as a member pointer and called on this frame, which lets both buttons
  // share this setup.
  button->whenClicked(kit::oncePerDoubleClick([this, clicked] { (this->*clicked)(); }));
  return button;
}

void ZELGuiTarget::addCloseBox() {
  constexpr float kSide = 14;
  Shapes* box = m_frame->add(make<Shapes>(), {100, 43}, 5);
  box->polygon({{0, 0}, {kSide, 0}, {kSide, kSide}, {0, kSide}}, Color4B::floats(0.4f, 0.1f, 0.1f, 0.9f));
  box->frame({0, 0, kSide, kSide}, 2, Color4B::floats(0.9f, 0.4f, 0.2f));
  addLabel(*m_frame, "X", {.size = 10, .font = kit::kPlainFont}, {107, 50}, kCentered, 6)
      ->setName("CloseTarget");
  Button* const close = m_frame->add(Button::create(), {110, 50}, 6);
  close->setSize({40, 40});  // larger than the box, for fingers
  close->whenClicked([this] {
    if (ZELGameScene* scene = ZELGameScene::getInstance()) {
      // Asked before the selection is dropped, while the frame still knows its target. Closing the
      // frame thus also ends a following of this target, but not of another one.
      if (isFollowed(getTargetEntity())) scene->stopFollow("Đã dừng theo sau.");
      scene->unselectTarget();
    } else {
      // Without a scene to do the unselecting, the frame empties itself.
      clearTarget();
    }
  });
}

ZELEntity* ZELGuiTarget::getTargetEntity() const { return static_cast<ZELEntity*>(m_target.get()); }
bool ZELGuiTarget::isFrameVisible() const { return m_frame->isVisible(); }
Vec2 ZELGuiTarget::getStateRowAnchorWorld() const { return m_frame->toWorld(kStateRowAnchor); }

void ZELGuiTarget::showButtons(bool shown) {
  m_menuButton->setVisible(shown);
  m_followButton->setVisible(shown);
}

void ZELGuiTarget::setTargetEntity(ZELEntity* entity) {
  // The comparison matters for a refresh with the same entity, whose labels must stay on.
  if (ZELEntity* former = getTargetEntity(); former && former != entity)
    former->setDetailLabelsVisible(false);
  m_target = entity;
  m_frame->setVisible(entity != nullptr);
  // The menu and follow buttons are for other players only, not for NPCs or the player himself.
  showButtons(entity && entity->m_isCharacter && !entity->IsMainRole());
  // The cast gives null for a null entity as well as for one that isn't an NPC, so the lines below
  // need only test `npc`.
  auto* npc = dynamic_cast<ZELNpc*>(entity);
  // Only characters and attackable NPCs get the ring; in all other cases null is passed.
  ZELTargetRing::attachTo(entity && (entity->m_isCharacter || (npc && npc->isAttackable())) ? entity
                                                                                            : nullptr);
  if (!entity) return;

  entity->setDetailLabelsVisible(true);
  refreshFollowButton();
  const bool gatherable = npc && npc->isGatherable();
  m_name->setText(entity->m_name);
  m_name->setColor(gatherable ? kGatherableColor : kNameColor);
  // A resource shows a full HP gauge and a fixed text in place of its numbers.
  if (gatherable) {
    m_hp->setPercent(100);
    m_mp->setPercent(0);
    m_vitals->setText("Thu thap");
  } else {
    showVitals(*entity);
  }
  updateAvatar(entity);
}

void ZELGuiTarget::updateTargetHP() {
  if (isFrameVisible()) setTargetEntity(getTargetEntity());  // null if the entity is gone
}

void ZELGuiTarget::refreshTargetHP() {
  if (const ZELEntity* target = getTargetEntity()) showVitals(*target);
}

void ZELGuiTarget::showVitals(const ZELEntity& entity) {
  if (entity.m_maxHp < 2) {  // the server hasn't answered the selection yet
    m_hp->setPercent(0);
    m_mp->setPercent(0);
    const auto* const npc = dynamic_cast<const ZELNpc*>(&entity);
    // An NPC that can't be attacked gets an empty text, since a loading notice would stand there
    // for no purpose.
    m_vitals->setText(npc && !npc->isAttackable() ? "" : "Đang tải...");
    return;
  }
  m_hp->setPercent(percentOf(entity.m_hp, entity.m_maxHp));
  // An entity without MP has a maximum of 0, which must not reach the division.
  m_mp->setPercent(entity.m_maxMp >= 1 ? percentOf(entity.m_mp, entity.m_maxMp) : 0);
  m_vitals->setText(textf("HP:%d MP:%d", entity.m_hp, entity.m_mp));
}

void ZELGuiTarget::updateAvatar(ZELEntity* entity) {
  if (!entity) {
    m_avatarHolder->removeChildren();
    m_avatarKey = kNoAvatar;
    return;
  }
  const auto* npc = dynamic_cast<const ZELNpc*>(entity);
  const uint32_t picture = entity->m_isCharacter ? entity->m_faceId : npc ? npc->npcPicture() : 0;
  // The id fills the upper 32 bits and the picture the lower: id 5 with picture 9 gives
  // 21,474,836,489. The id is widened first, because shifting a 32-bit value by 32 is undefined.
  const auto key = static_cast<int64_t>(uint64_t{entity->m_tempId} << 32 | picture);
  // An unchanged portrait is kept, so frequent refreshes neither rebuild it nor restart its
  // animation. If none could be made last time, the child is missing and it is tried again.
  if (key == m_avatarKey && m_avatarHolder->child("Portrait")) return;
  m_avatarKey = key;
  m_avatarHolder->removeChildren();

  const auto number = static_cast<int32_t>(picture);
  if (number < 0 || (!entity->m_isCharacter && !npc)) return;
  Sprite* portrait = entity->m_isCharacter ? createFacePortrait(number) : createNpcPortrait(number);
  if (!portrait) return;
  // A figure fills only a small part of its canvas, so the visible part is what is fitted and centered.
  const Frame* frame = portrait->frame();
  const Size visible = frame ? Size{frame->pixels().width, frame->pixels().height} : portrait->size();
  // Capped at 1, so a small picture is never enlarged.
  const float scale = std::min(scaleToFit(visible, kAvatarRoom), 1.f);
  portrait->setAnchor(kCentered);
  portrait->setScale(scale);
  portrait->setName("Portrait");
  // Moves the picture against its scaled offset to center the visible part: an offset of (0, -20)
  // at scale 0.5 places it at (0, 10).
  m_avatarHolder->add(portrait, frame ? -frame->offset() * scale : Vec2{});
}

void ZELGuiTarget::clearTarget() {
  setTargetEntity(nullptr);
  // Needed as well, because `setTargetEntity` returns before the avatar when it gets null. This
  // also resets the key.
  updateAvatar(nullptr);
}

void ZELGuiTarget::refreshFollowButton() {
  const bool following = isFollowed(getTargetEntity());
  m_followButton->title()->setText(following ? "Dừng theo" : "Theo sau");
  m_followButton->title()->setColor(following ? kFollowingColor : kButtonColor);
}

void ZELGuiTarget::openPlayerMenu() {
  if (!getTargetEntity() || !ZELGameScene::getInstance()) return;
  ZELGuiPlayerMenu::show(ZELGameScene::getInstance(), getTargetEntity());
}

void ZELGuiTarget::toggleFollow() {
  ZELGameScene* scene = ZELGameScene::getInstance();
  ZELEntity* target = getTargetEntity();
  if (!scene || !target) return;
  if (isFollowed(target)) {
    scene->stopFollow("Đã dừng theo sau.");
  } else {
    ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
    // Done only if nobody is being followed. When the player switches straight from one followed
    // target to another, the paused skill is kept.
    if (scene->m_followTargetId == 0) autoPlay.m_pausedSkill.reset();  // by an earlier following
    scene->startFollowEntity(target);
    // Asks again, because fighting is paused only if the scene has really taken up the following.
    if (isFollowed(target)) autoPlay.pauseFighting();
  }
  refreshFollowButton();
}
