/*
 * Lists the servers of one region as keys in a grid and passes the pressed one, with its map id,
 * to selServerCallBack. The box and its cancel key are built before the list is loaded, so a
 * failed load still leaves the player a way back. Choosing a server leads on to the edition's
 * account login.
 */
#include "older/windows/vn/login/KuiSelserverVN.h"

#include "core/packs/Kgetinidata.h"
#include "core/settings/ListCount.h"
#include "older/windows/vn/login/KloginVN.h"
#include "older/world/shell/ClientValues.h"

namespace {

constexpr int kRegion = 1, kColumns = 3;
constexpr Size kKey{240, 33};
constexpr Vec2 kPitch{250, 43};
constexpr engine::Color3B kClosed{150, 150, 150};

Button* cancelKey() {
  Texture* const normal = _getinidata.getpicPath("\\ui\\btn_select\\textbg_1.png");
  Texture* const pressed = _getinidata.getpicPath("\\ui\\btn_select\\textbg_2.png");
  Button* const key = Button::create();
  if (normal) key->setFrames(Frame::create(normal), pressed ? Frame::create(pressed) : nullptr);
  // Without a picture the key would have no size of its own, so it gets one to carry the title.
  if (!normal) key->setSize({120, 36});
  key->setTitle("Hủy Bỏ", {.size = 15, .outline = 1, .font = _language_FontPath});
  return key;
}

}  // namespace

Scene* KuiSelserverVN::scene() { return sceneOf<KuiSelserverVN>(); }
Scene* KuiSelserverVN::accountScene() { return KloginVN::scene(); }

bool KuiSelserverVN::init() {
  if (!LoginScene::init(kFirst)) return false;
  Texture* const picture = _getinidata.getpicPath("\\spr\\ui3\\uiselserver\\selserverbox.png");
  // An empty sprite takes the place of a missing picture, so the keys still have a parent.
  Sprite* const box = picture ? Sprite::create(picture) : Sprite::create();
  add(box, middle(), 1);
  const Size size = box->size();
  Button* const cancel = cancelKey();
  cancel->whenClicked([this] { mianCancelCallback(); });
  box->add(cancel, {size.width / 2, cancel->size().height / 2 + 20}, 2);
  // A missing list does not fail the scene: it stays up with the cancel key alone.
  if (!loadServers()) return true;

  const int count = listCount(m_servers, "Region_0", "Count");
  // The grid is 2 * 250 + 240 = 740 wide, so in a box 800 wide it starts 30 from the left.
  constexpr float kGridWidth = (kColumns - 1) * kPitch.x + kKey.width, kTop = 44;
  const Vec2 corner{(size.width - kGridWidth) / 2, size.height - kTop};
  for (int server = 0; server < count; ++server) {
    Button* const key = Button::create("ui/selectsv.png", "ui/selectsv1.png");
    key->setSlices(true);
    key->setSize(kKey);
    const bool isOpen = numberOf(kRegion, "_IsOpen", server) != 0;
    key->setTitle(textOf(kRegion, "_Title", server, "Unknown"),
                  {.size = 16, .color = isOpen ? kGreen : kClosed, .outline = 1, .font = _language_FontPath});
    // A closed server stays in the list with a grey title but cannot be pressed.
    key->setEnabled(isOpen);
    key->whenClicked([this, server] { onServerButtonClicked(server); });
    // Servers fill the rows from the left: server 4 comes to column 1 of row 1, which is 250 to
    // the right of the corner and 43 below it.
    const int column = server % kColumns, row = server / kColumns;
    const Vec2 place{kPitch.x * static_cast<float>(column), -kPitch.y * static_cast<float>(row)};
    // The corner is the grid's upper left, while a key is placed by its middle, hence the half key
    // added.
    box->add(key, corner + place + Vec2{kKey.width / 2, -kKey.height / 2}, 2);
  }
  return true;
}

void KuiSelserverVN::onServerButtonClicked(int server) {
  selServerCallBack(kRegion, server, numberOf(kRegion, "_mapid", server));
}
