#include "sandbox/older/OlderApplication.h"

#include <algorithm>

#include "app/KUpdateLayer.h"
#include "core/UiSound.h"
#include "core/packs/KPakList.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/vn/login/Klogin_f_VN.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillList.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillRequests.h"
#include "res/ResFile.h"

namespace {

// The packs of the older game are read only after the update, which brings them.
void openOlderPacks() {
  static KPakList packs;
  packs.Open("\\data\\older.ini");
}

// No window of the plain edition puts skills on keys.
class SkillKeys : public Node {
 public:
  bool init() {
    startUpdates();
    return true;
  }
  void update(float seconds) override {
    m_waited += seconds;
    if (m_waited < 1) return;
    m_waited = 0;
    fillSkillKeys();
  }

 private:
  float m_waited = 0;
};

class OlderUpdateLayer : public KUpdateLayerVN {
 public:
  bool init(OlderApplication::Edition edition) {
    m_edition = edition;
    return KUpdateLayerVN::init();
  }

 protected:
  ~OlderUpdateLayer() override { stopWorker(); }
  void loadSuccess() override {
    ForgetAllPacks();
    openOlderPacks();
    UiSoundLoadSetting();
    const bool isPlain = m_edition == OlderApplication::Edition::Plain;
    // Replaces the version number that the update screen shows above all scenes.
    setNotificationNode(isPlain ? make<SkillKeys>() : make<Node>(), {});
    app().scenes.replace(isPlain ? Klogin_f::scene() : Klogin_f_VN::scene());
  }

 private:
  OlderApplication::Edition m_edition{};
};

}  // namespace

Node* OlderApplication::firstLayer() { return make<OlderUpdateLayer>(m_edition); }

void fillSkillKeys() {
  KgameWorld* const world = g_GameWorld;
  const bool areSavedKeysRestored = world && Player[1].hasNpc() && world->m_nTongNameCountdown == 0;
  if (!areSavedKeysRestored) return;
  AttackKeys& keys = *world->m_attackKeys;
  const auto attacks = ask(query::Skills{query::Skills::ForLeftKey});
  const auto isAttack = [&](int skill) { return std::ranges::count(attacks, skill, &KUiSkillData::id) > 0; };
  const auto isOnKey = [&](int skill) { return keys.getIndexBySkillID(skill) >= 0; };
  const auto put = [&](const KUiSkillData& skill) {
    const std::string icon = g_SkillManager->GetSkill(skill.id, 1)->getIconPath();
    return keys.put(skill.id, 0, static_cast<int>(skill.kind), icon,
                    !isOnKey(skill.id));  // an aura is in force from then on
  };
  for (const KUiSkillData& skill : ask(query::Skills{query::Skills::ForRightKey})) {
    if (KSkillList::isBasic(skill.id) || put(skill) || isAttack(skill.id)) continue;
    // An attack gives its key away: it can still be the main one.
    const auto given = std::ranges::find_if(keys.keys(), isAttack, &AttackKeys::Key::skill);
    if (given == keys.keys().end()) return;
    keys.put(given->skill, given->mode, 0, "", true);
    put(skill);
  }
}
