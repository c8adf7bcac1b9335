/*
 * Applies the screen lock option, fetches loading tips, plays background music and shows a number
 * pad. The tips and the music manager are single objects that set themselves up once. Music goes
 * from a name to a real file, then through a preload whose callback starts it if the name is still
 * wanted. The pad collects digits through its keys and hands them over on confirmation.
 */
#include "standin/Gui.h"

#include "core/files/Paths.h"
#include "core/settings/Settings.h"

void ZELGuiSettings::applyScreenLockSetting() {
  // The option allows the screen to go dark, hence the negation. Without a stored value the screen
  // stays on.
  app().device.keepScreenOn(!app().store.flag("opt_auto_lock", false));
}

ZELLoadingTips* ZELLoadingTips::getInstance() {
  static ZELLoadingTips tips;
  return &tips;
}

void ZELLoadingTips::init(const std::string& address) {
  if (m_started) return;
  // Set before the address check, so a call that finds neither address nor web host uses up the
  // one attempt as well.
  m_started = true;
  const std::string& host = settings().webAddress;
  if (address.empty() && host.empty()) return;
  app().http.send(
      {.url = address.empty() ? host + "/slides/mobile/loading.xml" : address, .tag = "fetch_loading_tips"},
      [](const HttpReply& reply) {
        // A failed or empty reply leaves the file of an earlier run in place.
        if (reply.ok && !reply.body.empty()) app().files.write("loading_tips.xml", reply.body);
      });
}

ZELSoundManager* ZELSoundManager::getInstance() {
  static ZELSoundManager manager;
  return &manager;
}

void ZELSoundManager::init() {
  if (m_initialised) return;
  m_initialised = true;
  app().files.makeFolder(app().files.writableFolder() + "sndcache");
}

// The audio engine plays real files, so music out of a pack is copied once.
std::string ZELSoundManager::fileOf(const std::string& name) const {
  const engine::Files& files = app().files;
  const std::string& storage = m_SDcardDirPath;
  // The first folder with a real file wins, so the order decides between files of the same name.
  const std::string folders[] = {"data/music/", storage + "data/music/", storage + "music/", storage,
                                 "music/"};
  for (const std::string& folder : folders)
    if (std::string path = files.fullPath(folder + name); !path.empty()) return path;

  // A copy from an earlier call saves reading the pack again. It is looked for last, so a real
  // file in the folders above goes first.
  std::string copy = files.writableFolder() + "sndcache/music_" + name;
  if (files.exists(copy)) return copy;
  const auto packed = files.read("music/" + name);
  // The path is returned only after a successful write; a missing or empty entry gives "", which
  // the caller takes as no music.
  return packed && !packed->empty() && app().files.write(copy, *packed) ? copy : "";
}

void ZELSoundManager::playBackMusic(const std::string& name) {
  // Makes the folder that fileOf() may copy into.
  init();
  if (name.empty()) return stopBackMusic();
  const std::string full = name.find('.') == std::string::npos ? name + ".mp3" : name;
  // Compared with the ending added, so "town" and "town.mp3" are the same music. A repeated
  // request doesn't restart it, even while it still loads.
  if (full == m_name) return;
  stopBackMusic();
  const std::string path = fileOf(full);
  if (path.empty()) return;
  m_name = full;
  app().audio.preload(path, [this, full, path](bool ok) {
    // Another request or a stop came during the load. If A loads and B is asked for, A's callback
    // finds B in m_name and leaves it alone.
    if (full != m_name) return;
    if (ok) m_id = app().audio.play(path, true, 0.5f);
    // Neither a failed load nor a failed play leaves a valid id. Without the name, the next
    // request for this music tries again instead of returning early.
    if (m_id < 0) m_name.clear();
  });
}

void ZELSoundManager::stopBackMusic() {
  app().audio.stop(m_id);
  m_id = -1;
  // This also calls off music that is still loading, since its callback compares the name.
  m_name.clear();
}

ZELGuiNumPad* ZELGuiNumPad::show(const std::string& title, const std::string& hint, Done done, int minDigits,
                                 const std::string& extraLabel, std::function<void()> onExtra) {
  Scene* const scene = app().scenes.running();
  if (!scene) return nullptr;
  auto* pad = make<ZELGuiNumPad>(title, hint, std::move(done), minDigits, extraLabel, std::move(onExtra));
  if (pad) scene->addChild(pad, 25000);
  return pad;
}

bool ZELGuiNumPad::init(const std::string& title, const std::string& hint, Done done, int minDigits,
                        const std::string& extraLabel, std::function<void()> onExtra) {
  if (!Layer::init()) return false;
  // A negative minimum becomes 0 before the cast, which would otherwise make it a huge unsigned
  // number.
  m_minDigits = static_cast<size_t>(std::max(minDigits, 0));
  m_done = std::move(done);
  listen({.began = [](const Touch&) { return true; }});
  addChild(LayerColor::create({0, 0, 0, 170}));

  constexpr Size kSize{300, 440};
  // 360 by 528 is kSize times the scale of 1.2. These numbers must change together or the panel
  // leaves the middle.
  Node* const panel = add(make<Node>(), {(size().width - 360) / 2, (size().height - 528) / 2}, 1);
  panel->setScale(1.2f);
  panel->addChild(LayerColor::create({24, 20, 16, 245}, kSize));
  Shapes* const border = make<Shapes>();
  border->frame({1, 1, kSize.width - 2, kSize.height - 2}, 2, {204, 153, 51});
  panel->addChild(border, 10);

  panel->add(Label::create(title, {.size = 19, .color = {255, 230, 160}}), {150, 415}, 1);
  Label* const line = panel->add(Label::create(hint, {.size = 14, .color = {190, 185, 170}}), {150, 380}, 1);
  line->setArea({270, 40}, Align::Centre, Align::Centre);
  line->setShrink(true);
  panel->add(LayerColor::create({255, 255, 255, 30}, {240, 34}), {30, 320});
  m_display = panel->add(Label::create("", {.size = 22}), {150, 337}, 2);
  m_message = panel->add(Label::create("", {.size = 13, .color = {235, 110, 90}}), {150, 308}, 2);

  constexpr Size kKey{74, 46};
  for (int digit = 0; digit < 10; ++digit) {
    // Places count from left to right in rows of three: 5 has place 4, column 1, row 1, so it sits
    // at (150, 215). 0 takes place 10, the middle of the fourth row, between the delete and
    // confirm keys.
    const int place = digit == 0 ? 10 : digit - 1, column = place % 3, row = place / 3;
    const Vec2 at{62 + 88.f * column, 269 - 54.f * row};
    const std::string text = std::to_string(digit);
    key(panel, text, at, kKey, 22, {240, 235, 220}, [this, text] {
      // Eight digits at most, so a minDigits above 8 could never be met.
      if (m_digits.size() < 8) change(m_digits + text);
    });
  }
  key(panel, "Xóa", {62, 107}, kKey, 17, {235, 200, 150}, [this] {
    if (!m_digits.empty()) change(m_digits.substr(0, m_digits.size() - 1));
  });
  key(panel, "Xác nhận", {238, 107}, kKey, 15, {180, 240, 180}, [this] { confirm(); });

  constexpr Color3B kPlain{235, 225, 195};
  const bool extra = !extraLabel.empty();
  if (extra)
    key(panel, extraLabel, {76, 42}, {132, 40}, 14, kPlain, [this, onExtra = std::move(onExtra)] {
      removeFromParent();
      if (onExtra) onExtra();
    });
  // Without the extra button this one moves to the middle, x 150, and grows a little wider.
  key(panel, "Hủy", {extra ? 224.f : 150.f, 42}, {extra ? 132.f : 140.f, 40}, 16, kPlain,
      [this] { removeFromParent(); });
  return true;
}

void ZELGuiNumPad::key(Node* panel, const std::string& text, Vec2 at, Size size, float textSize,
                       Color3B color, std::function<void()> pressed) {
  Button* const button = panel->add(Button::create("UI/UIcommon/Frame_C07_04.png"), at, 1);
  button->setSlices(true);
  button->setSize(size);
  button->setTitle(text, {.size = textSize, .color = color});
  button->whenClicked(std::move(pressed));
}

// All edits pass through here, so the stars match the digits and an old complaint vanishes with
// the next key.
void ZELGuiNumPad::change(const std::string& digits) {
  m_digits = digits;
  m_display->setText(std::string(digits.size(), '*'));
  m_message->setText("");
}

void ZELGuiNumPad::confirm() {
  // Too few digits leave the pad open with what was typed, and m_done isn't called.
  if (m_digits.size() < m_minDigits)
    return m_message->setText(textf("Mã phải có ít nhất %d chữ số", static_cast<int>(m_minDigits)));
  removeFromParent();
  if (m_done) m_done(m_digits);
}
