/*
 * Builds a full-screen cover whose bar trails the reported progress. `setProgress` only stores a
 * target; a task in each frame moves the shown value towards it and updates bar and percentage,
 * until `close` stops the task and fades the layer out.
 */
#include "gui/loading/ZELLoadingLayer.h"

#include "gui/kit/Widgets.h"
#include "gui/kit/ZOrder.h"
#include "gui/loading/ZELLoadingTips.h"

namespace {

constexpr char kTickTask[] = "tick";
constexpr float kFadeSeconds = 0.25f;
// At 60 frames per second, each frame covers 6 / 60, a tenth, of the remaining gap.
constexpr float kCatchUpPerSecond = 6;

}  // namespace

ZELLoadingLayer* ZELLoadingLayer::show(Node* parent, const std::string& mapName) {
  if (!parent) return nullptr;
  auto* const layer = make<ZELLoadingLayer>();
  layer->setMapName(mapName);
  parent->addChild(layer, zorder::kLoading, "loadingLayer");
  return layer;
}

bool ZELLoadingLayer::init() {
  LayerColor::init({8, 8, 12, 255}, {});
  // `close` fades only this layer, so its opacity has to carry over to its children.
  passOpacity(true);
  kit::swallowTouches(*this);

  const Size screen = kit::screenSize();
  m_picture = add(Sprite::create(), kit::screenCenter());
  // The height of 1 is provisional. The strip gets its real one below, once the tip's text has
  // settled how tall its label is.
  LayerColor* const strip = kit::addFill(*this, {0, 0, 0, 150}, {0, 0, screen.width, 1});
  m_bar = ZELBottomProgressBar::build(this, 0);
  const Vec2 aboveBar{screen.width / 2, m_bar.top + ZELBottomProgressBar::kTextGap};
  m_percentLabel = kit::addLabel(*this, "0%", {.size = 18, .color = {200, 200, 200}}, aboveBar, {0.5f, 0});
  m_mapNameLabel = kit::addFittedLabel(*this, "", {.size = 18, .color = kit::kTitleColor}, {24, aboveBar.y},
                                       screen.width * 0.4f, {0, 0});
  m_tipLabel = kit::addLabel(*this, "", {.size = 22, .color = {235, 235, 235}, .outline = 2},
                             aboveBar + Vec2{0, 26}, {0.5f, 0});
  m_tipLabel->setArea({screen.width * 0.82f, 0}, Align::Center);
  buildTipContent();
  constexpr float kAboveTip = 10;
  strip->setSize({screen.width, m_tipLabel->position().y + m_tipLabel->size().height + kAboveTip});
  tasks().every(0, kTickTask, [this](float dt) { onTick(dt); });
  return true;
}

void ZELLoadingLayer::buildTipContent() {
  ZELLoadingTips& tips = *ZELLoadingTips::getInstance();
  const ZELLoadingTips::Tip* const tip = tips.pickRandomTip();
  m_tipLabel->setText(tip ? tip->text : "Đang vào bản đồ...");
  const std::string path = tip ? tips.getLocalImagePath(*tip) : "";
  Texture* const texture = path.empty() ? nullptr : app().pictures.load(path);
  if (!texture) return;
  m_picture->setFrame(Frame::create(texture));
  // The larger ratio fills the layer and lets the rest overhang: 1024 x 768 on 1600 x 900 is
  // scaled by 1.5625 to 1600 x 1200.
  m_picture->setScale(std::max(size().width / texture->size().width, size().height / texture->size().height));
}

void ZELLoadingLayer::setMapName(const std::string& mapName) {
  m_mapNameLabel->setText(mapName.empty() ? "" : "Đang vào: " + mapName);
}

// NaN fails the comparison and counts as 0.
void ZELLoadingLayer::setProgress(float share) { m_targetProgress = share > 0 ? std::min(share, 1.f) : 0; }

void ZELLoadingLayer::onTick(float dt) {
  m_shownSeconds += dt;
  // The cap at 1 keeps a frame longer than a sixth of a second from overshooting the target.
  m_shownProgress += (m_targetProgress - m_shownProgress) * std::min(dt * kCatchUpPerSecond, 1.f);
  if (m_bar.progress) m_bar.progress->setPercent(m_shownProgress * 100);
  m_percentLabel->setText(textf("%ld%%", std::lround(m_shownProgress * 100)));
}

void ZELLoadingLayer::close() {
  // Further calls do nothing, so the fade and the removal run once.
  if (std::exchange(m_closing, true)) return;
  tasks().cancel(kTickTask);
  const auto dropPicture = [] { app().pictures.dropUnused(); };  // takes effect once this layer is gone
  run(act::sequence({act::fadeTo(kFadeSeconds, 0), act::call(dropPicture), act::removeSelf()}));
}
