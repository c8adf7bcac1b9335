/*
 * Keeps the registry behind the header's window templates: entries are stored by class and slot,
 * found only while their window lives, and given a parent by `attach`. The single manager is
 * created by the first `getInstance`, and again by one after `destroyInstance`; `existingInstance`
 * never creates it.
 */
#include "gui/ZELGameGuiManager.h"

#include <memory>

#include "core/Singleton.h"
#include "scene/ZELGameScene.h"

namespace {

constexpr int64_t kPortableShopTimeoutMs = 5000;

std::unique_ptr<ZELGameGuiManager>& instance() { return singleton<std::unique_ptr<ZELGameGuiManager>>(); }

}  // namespace

ZELGameGuiManager* ZELGameGuiManager::getInstance() {
  if (!instance()) instance() = std::make_unique<ZELGameGuiManager>();
  return instance().get();
}

ZELGameGuiManager* ZELGameGuiManager::existingInstance() { return instance().get(); }

void ZELGameGuiManager::destroyInstance() { instance().reset(); }

Node* ZELGameGuiManager::gameScene() { return ZELGameScene::getInstance(); }

void* ZELGameGuiManager::findWindow(const WindowKey& key) const {
  const auto found = m_windows.find(key);
  // A watched window may have died with its parent; its entry stays, but the raw pointer must not
  // be used.
  return found != m_windows.end() && found->second.alive ? found->second.window : nullptr;
}

void ZELGameGuiManager::storeWindow(const WindowKey& key, WindowEntry entry) {
  m_windows[key] = std::move(entry);
}

void ZELGameGuiManager::attach(Node* node, const WindowPlace& place) {
  if (!node || node->parent() || place.parent == WindowParent::None) return;
  Node* const parent = place.parent == WindowParent::GameScene ? gameScene() : app().scenes.running();
  if (!parent) return;
  // Only a `z` below the limit takes part in the counting; a higher one is a fixed layer.
  const int z = place.z < zorder::kCounterLimit ? zorder::atLeast(place.z) : place.z;
  parent->addChild(node, z, place.tag != -1 ? place.tag : node->tag());
}

bool ZELGameGuiManager::IsPortableShopPending() const {
  // A request that nobody clears stops counting as pending after 5 seconds.
  return m_portableShopPending && app().clock.steadyMs() - m_portableShopAskedMs < kPortableShopTimeoutMs;
}

void ZELGameGuiManager::setPortableShopPending(bool pending) {
  m_portableShopPending = pending;
  m_portableShopAskedMs = app().clock.steadyMs();
}
