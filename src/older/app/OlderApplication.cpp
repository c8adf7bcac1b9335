#include "older/app/OlderApplication.h"

#include "app/KUpdateLayer.h"
#include "core/UiSound.h"
#include "core/packs/KPakList.h"
#include "older/windows/game/FillSkillKeys.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/vn/login/Klogin_f_VN.h"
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
