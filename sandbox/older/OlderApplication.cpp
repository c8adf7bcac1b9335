#include "sandbox/older/OlderApplication.h"

#include "app/KUpdateLayer.h"
#include "core/UiSound.h"
#include "core/packs/KPakList.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/vn/login/Klogin_f_VN.h"
#include "res/ResFile.h"

namespace {

// The packs of the older game are read only after the update, which brings them.
void openOlderPacks() {
  static KPakList packs;
  packs.Open("\\data\\older.ini");
}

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
    setNotificationNode(make<Node>(), {});  // the start screen names its own version
    const bool isPlain = m_edition == OlderApplication::Edition::Plain;
    app().scenes.replace(isPlain ? Klogin_f::scene() : Klogin_f_VN::scene());
  }

 private:
  OlderApplication::Edition m_edition{};
};

}  // namespace

Node* OlderApplication::firstLayer() { return make<OlderUpdateLayer>(m_edition); }
