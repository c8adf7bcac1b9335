/*
 * Shows an animated ring under an entity's body. The first use reads a file that holds color and
 * opacity as two pictures, joins them into one texture and cuts the frames from it. After that the
 * same sprite moves from parent to parent, and the scene holds it while it has none. A task on the
 * sprite keeps it at the feet of whichever entity carries it. A failed load is remembered outside
 * the scene, so later scenes do not try again.
 */
#include "scene/ZELTargetRing.h"

#include "core/Singleton.h"
#include "net/Message.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELEntity.h"

namespace {

constexpr char kFile[] = "magic/target.ab";
constexpr char kName[] = "target_ring";
constexpr Rect kFrames[] = {{12, 8, 180, 108}, {216, 8, 176, 108}, {216, 132, 168, 100}};
constexpr float kFrameSeconds = 0.16f, kScale = 0.55f;
constexpr int kUnderBodyZ = -20;

#pragma pack(push, 1)
struct RingFileHeader {  // the two ETC1 pictures follow
  uint8_t unused[8];
  uint32_t colorLength, alphaLength;
};
#pragma pack(pop)

struct RingState {
  bool failed = false;  // the file is not read again
};

void followFeet(Node& ring) {
  if (const auto* const entity = dynamic_cast<const ZELEntity*>(ring.parent()))
    ring.setPosition(entity->getGroundAnchorLocal());
}

Sprite* createRing() {
  const auto file = app().files.read(kFile);
  std::optional<engine::Pixels> pixels = file ? decodeTargetRingFile(*file) : std::nullopt;
  Texture* const texture = pixels ? Texture::create(std::move(*pixels)) : nullptr;
  if (!texture) {
    logLine(LogLevel::Error, "scene", std::string("missing or damaged: ") + kFile);
    return nullptr;
  }
  std::vector<RefPtr<Frame>> frames;
  for (const Rect& rect : kFrames) frames.emplace_back(Frame::create(texture, rect));
  Sprite* const ring = Sprite::create(frames.front().get());
  ring->setName(kName);
  ring->setScale(kScale);
  ring->setBlend(kAdd);
  ring->play(Animation::create(std::move(frames), kFrameSeconds));
  ring->tasks().every(0, "TargetRingFollowFoot", [ring](float) { followFeet(*ring); });
  return ring;
}

}  // namespace

std::optional<engine::Pixels> decodeTargetRingFile(Bytes file) {
  const auto* const header = Message(file.data(), file.size()).as<RingFileHeader>();
  if (!header) return std::nullopt;
  const Bytes pictures = file.subspan(sizeof *header);
  // Added in 64 bits, because 32 would wrap: lengths of 4294967295 and 2 would give 1 and pass.
  if (uint64_t{header->colorLength} + header->alphaLength > pictures.size()) return std::nullopt;
  auto color = engine::decodePicture(pictures.first(header->colorLength));
  const auto alpha = engine::decodePicture(pictures.subspan(header->colorLength, header->alphaLength));
  if (!color || !alpha || color->width != alpha->width || color->height != alpha->height) return std::nullopt;
  // Opacity is the red byte of the second picture. For the second pixel i is 4, so byte 7 receives
  // that picture's byte 4.
  for (size_t i = 0; i < color->rgba.size(); i += 4) color->rgba[i + 3] = alpha->rgba[i];
  color->alpha = true;
  color->bitsPerPixel = 32;
  return color;
}

void ZELTargetRing::attachTo(Node* parent) {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene) return;
  Sprite* ring = scene->attached<Sprite>(kName);  // the scene keeps it between targets
  if (bool& failed = singleton<RingState>().failed; !ring && parent && !failed) {
    ring = createRing();
    failed = !ring;
    scene->attach(kName, ring);
  }
  if (!ring || ring->parent() == parent) return;
  ring->removeFromParent();
  // A null parent only takes the ring off; it stays with the scene.
  if (!parent) return;
  parent->addChild(ring, kUnderBodyZ);
  // Places the ring now, not only when the task next runs, so it does not appear at its former
  // offset.
  followFeet(*ring);
}
