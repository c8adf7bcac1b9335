/*
 * Shows the emotions in a scrolling grid and sends the one that is dragged or tapped. A touch on a
 * cell shows a copy of its icon under the finger, and its release hides the copy and the panel,
 * looks for a character at that point and sends a chat request. The panel is only hidden, so it
 * can be shown again. It needs a parent before the first touch, because the copy is added there.
 */
#include "gui/hud/minichat/EmotionPanel.h"

#include "gui/kit/Widgets.h"
#include "protocol/Chat.h"
#include "protocol/Send.h"
#include "render/catalogs/ZELEmotionInfo.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr int kColumns = 5, kBoardGroup = 46, kIconGroup = 7, kDraggedZ = 100000;
constexpr Size kView{300, 280}, kCell{32, 32};
constexpr Vec2 kStep{55, 45};

const ZELEntity* entityAt(Vec2 screenPoint) {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene || !scene->m_entityLayer) return nullptr;
  // The entities' boxes are in the layer's coordinates, so the screen point is converted first.
  const Vec2 point = scene->m_entityLayer->toOwn(screenPoint);
  // Where boxes overlap, the first in the order of the map wins, whichever is drawn in front.
  for (const auto& [key, entity] : scene->m_entities)
    if (entity && entity->getTouchBoundingBox().contains(point)) return entity;
  return nullptr;
}

// To the player by default.
void sendEmotion(int id, const ZELEntity* target) {
  const ZELEntity* const player = ZELGameScene::getMainPlayer();
  // Without a player either, the request goes out with sender 0 and an empty name.
  if (!target) target = player;
  ChatRequest request{};
  request.type = ChatType::Emotion;
  request.code = static_cast<uint32_t>(id);
  request.titleForm = 0;
  request.senderId = player ? player->m_tempId : 0;
  if (target) request.text.set(target->m_name);
  send(request);
}

}  // namespace

bool EmotionPanel::init() {
  if (!Layer::init()) return false;
  setName("emotionPanel");
  if (Sprite* board =
          add(ZELPakManager::getInstance()->createSprite({"data/interfaces.gl", kBoardGroup, 1}), {})) {
    board->setAnchor({0, 0});
    kit::swallowTouches(*board);
  }
  const auto& emotions = ZELEmotionInfo::getInstance()->emotions();
  // Rounded up, so 12 emotions give (12 + 4) / 5 = 3 rows.
  const size_t rows = (emotions.size() + kColumns - 1) / kColumns;
  // At least as high as the view. Seven rows need 7 * 45 + 20 = 335, while three need only 155 and
  // get 280.
  const float height = std::max(kView.height, static_cast<float>(rows) * kStep.y + 20);
  ScrollView* const view = add(ScrollView::create(kView), {37, 90});
  view->setInnerSize({kView.width, height});
  for (int k = 0; const auto& [id, description] : emotions) {
    const int column = k % kColumns, row = k / kColumns;
    // Rows are counted from the top but y grows upwards. At height 280, the eighth emotion (k = 7)
    // is in column 2, row 1, at 140, 195.
    addEmotion(*view, id, {30 + kStep.x * column, height - 40 - kStep.y * row});
    ++k;
  }
  Button* const close = add(Button::create("UI/CommonUI/btn9_1_btn.png"), {345, 408}, 1);
  close->setName("closeEmotions");
  close->setScale(0.5f);
  close->whenClicked([this] { setVisible(false); });
  return true;
}

void EmotionPanel::addEmotion(ScrollView& view, int id, Vec2 at) {
  Panel* const cell = view.inner().add(Panel::create(kCell), at);
  cell->setAnchor({0.5f, 0.5f});
  cell->setName(textf("emotion%d", id));
  const stResourceLocation picture{"data/icons.gl", kIconGroup, id - ZELEmotionInfo::kKeyBase};
  const Sprite* const icon =
      cell->add(ZELPakManager::getInstance()->createSprite(picture), kit::centerOf(*cell));
  // A plain listener: a widget would lose the touch to the scroll view as soon as it moves.
  cell->listen({.began =
                    [this, cell, icon, &view](const Touch& touch) {
                      // A cell that is scrolled out of the view still has its place behind the
                      // board's edge, so the view must be hit as well.
                      if (!cell->covers(touch.at) || !view.covers(touch.at)) return false;
                      showDragged(icon ? icon->frame() : nullptr, touch.at);
                      return true;
                    },
                .moved =
                    [this](const Touch& touch) {
                      if (m_dragged) m_dragged->setPosition(touch.at);
                    },
                .ended =
                    [this, id, &view](const Touch& touch) {
                      // A release over the grid, as after a plain tap, is not aimed at a figure
                      // behind it and goes to the player.
                      const bool hidesFigures = view.covers(touch.at);
                      hideDragged();
                      setVisible(false);
                      sendEmotion(id, hidesFigures ? nullptr : entityAt(touch.at));
                    },
                .cancelled = [this](const Touch&) { hideDragged(); }});
}

void EmotionPanel::showDragged(Frame* picture, Vec2 at) {
  // Kept for later drags. If the parent has dropped it, the weak pointer is null and a new one is
  // made.
  if (!m_dragged) m_dragged = parent()->add(Sprite::create(), at, kDraggedZ);
  m_dragged->setFrame(picture);
  m_dragged->setPosition(at);
  // Without a picture nothing is seen under the finger, but the release still sends the emotion.
  m_dragged->setVisible(picture != nullptr);
}

void EmotionPanel::hideDragged() {
  if (m_dragged) m_dragged->setVisible(false);
}
