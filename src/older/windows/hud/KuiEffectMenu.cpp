/*
 * Asks in each update whether automatic play runs, and on a change switches the effect and the
 * key's picture together. The effect's visibility is the only memory of the last state. Until
 * setEffect has made the sprite, update does nothing.
 */
#include "older/windows/hud/KuiEffectMenu.h"

#include "core/packs/Kgetinidata.h"
#include "core/text/Strings.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"

namespace {

constexpr float kFrameSeconds = 0.05f;

// The name is taken by value because it is put in lower case in place before the packs are
// searched.
Frame* frameOf(std::string name, int kind) {
  if (kind != 0 && kind != 1) return app().pictures.picture(name);
  g_StrLower(name.data());
  Texture* const texture = _getinidata.getpicPath(name.c_str());
  return texture ? Frame::create(texture) : nullptr;
}

}  // namespace

bool KuiEffectMenu::init(Button* key) {
  if (!Node::init()) return false;
  m_key = key;
  addChild(key);
  startUpdates();
  return true;
}

void KuiEffectMenu::setEffect(const std::string& name, int count, int kind) {
  std::vector<RefPtr<Frame>> frames;
  if (kind == 2) {
    // The count isn't used here: frames are read until the sprite file has no further one.
    for (std::string key; !(key = sprFrame(name, static_cast<int>(frames.size()))).empty();)
      frames.push_back(app().pictures.picture(key));
  } else {
    // A picture that isn't found is skipped, so the animation gets shorter instead of showing a
    // hole.
    for (int i = 0; i < count; ++i)
      if (Frame* const frame = frameOf(textf("%s_%d.%s", name.c_str(), i, kind == 0 ? "jpg" : "png"), kind))
        frames.push_back(frame);
  }
  m_effect = add(Sprite::create(), {}, 1);
  m_effect->setVisible(false);
  if (Animation* const animation = Animation::create(std::move(frames), kFrameSeconds))
    m_effect->play(animation);
}

void KuiEffectMenu::update(float) {
  if (!m_effect || !g_pCoreShell || !m_bIsPlayerInGame) return;
  const bool runs = ask(query::IsAutomatic{});
  if (runs == m_effect->isVisible()) return;
  m_effect->setVisible(runs);
  m_key->setPictures(packPicture(runs ? "\\ui\\btn01\\zidong2.png" : "\\ui\\btn01\\zidong1.png"));
}
