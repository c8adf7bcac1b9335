/*
 * Runs the scene after login and decides how to get back after a lost connection. Messages meet
 * socketMessageHook() first, on the reading thread; what it doesn't finish is handled in update(),
 * after the packets stored before the scene existed. Both threads share the atomic time values and
 * m_kickedElsewhere. When the connection stays down, the scene either starts ZELAutoReconnect and
 * goes to the login, or tells the player why it doesn't. ZELAutoReconnect outlives the scenes and
 * limits how often this may happen.
 */
#include "standin/Scene.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "app/Globals.h"
#include "login/Backdrop.h"
#include "login/ZELLoginScene.h"
#include "model/CGameTime.h"
#include "model/countries/CCountry.h"
#include "model/safety/ZELSafetyUser.h"
#include "net/CGameClient.h"
#include "protocol/Login.h"

namespace {

constexpr int64_t kSocketDownMs = 2000;
constexpr float kFade = 0.5f;
constexpr uint8_t kLoggedInElsewhere = 6;

// Outside the scene, because packets can arrive before there is one. It has no lock, so it belongs
// to the main thread.
std::vector<std::vector<char>> unhandledPackets;
ZELGameScene* current = nullptr;

// What the reading thread answers with, too.
std::atomic<int64_t> tickBaseMs{0};  // the server's first request for the time; 0: none yet
std::atomic<int64_t> serverTimeSec{0}, serverTimeSyncMs{0};

void answerTimeRequest(uint32_t timeStamp) {
  // Whole seconds since the last sync: a server time of 1000 that came 2500 ms ago is answered
  // with 1002. Before the first sync nothing is added.
  const int64_t passed = serverTimeSyncMs ? (app().clock.wallMs() - serverTimeSyncMs) / 1000 : 0;
  GetGameClient()->Send(
      stGameTimeConfirmUserCmd{{2, 3, timeStamp}, 0, static_cast<uint64_t>(serverTimeSec + passed)});
}

// True: the message is done with. On the reading thread, where no scene may be touched.
bool socketMessageHook(const char* body, size_t length) {
  const Message message(body, length);
  if (message.command() == 1 && message.parameter() == 3) {
    const auto* refusal = message.as<stLoginFailUserCmd>();
    // Noted here already, so that canStart() refuses when the connection goes down; otherwise the
    // two devices could keep throwing each other out.
    if (refusal && refusal->code == kLoggedInElsewhere)
      ZELAutoReconnect::getInstance()->m_kickedElsewhere = true;
    return refusal != nullptr;
  }
  if (message.command() != 2) return false;
  // In the background the answer goes out from here, without waiting for update(). In the
  // foreground the request falls through to processPacket(), which also sets the time base.
  // Without a base the stamp is 0.
  if (message.parameter() == 2 && bInBackground) {
    const int64_t base = tickBaseMs;
    answerTimeRequest(base ? static_cast<uint32_t>(app().clock.wallMs() - base) : 0);
    return true;
  }
  return message.parameter() == 4;
}

}  // namespace

// ---- The scene

ZELGameScene* ZELGameScene::createScene(const std::string& characterName) {
  return make<ZELGameScene>(characterName);
}

ZELGameScene* ZELGameScene::getInstance() { return current; }

bool ZELGameScene::init(const std::string& characterName) {
  if (!Scene::init()) return false;
  current = this;
  // The times of a former game must be gone before the hook is set, since the hook answers with
  // them.
  tickBaseMs = serverTimeSec = serverTimeSyncMs = 0;
  showWelcome(characterName);
  GetGameClient()->m_pfnPacketHook = socketMessageHook;
  startUpdates(1);
  return true;
}

void ZELGameScene::showWelcome(const std::string& characterName) {
  constexpr Color3B kGold{255, 230, 120};
  const Vec2 middle{size().width / 2, size().height / 2};
  cover(*add(Sprite::create("UI/commzel-0/login11.png"), middle));
  addChild(LayerColor::create({12, 20, 24, 170}));
  add(Sprite::create("UI/zel_icons/logo.png"), middle + Vec2{0, 150});
  add(Label::create(characterName, {.size = 34, .color = kGold, .outline = 2}), middle + Vec2{0, 36});
  add(Label::create("Đã vào game.", {.size = 20, .outline = 1}), middle + Vec2{0, -6});
  Button* const back =
      add(Button::create("UI/CommonUI/btn7_1_btn.png", "UI/CommonUI/btn7_2_btn.png"), middle + Vec2{0, -80});
  // A picture without a width would leave a button that can't be hit.
  if (back->size().width == 0) back->setSize({150, 50});
  back->setTitle("Về đăng nhập", {.size = 18, .color = kGold});
  back->whenClicked([this] { returnToLoginScene(false); });
}

ZELGameScene::~ZELGameScene() {
  // A newer scene may have taken over already. Its hook and safety state must survive the end of
  // the old one.
  if (current != this) return;
  current = nullptr;
  GetGameClient()->m_pfnPacketHook = nullptr;
  ZELSafetyUser::getInstance()->Reset();
}

void ZELGameScene::pushUnhandledPacket(const void* message, size_t length) {
  const auto* const bytes = static_cast<const char*>(message);
  if (bytes && length > 0) unhandledPackets.emplace_back(bytes, bytes + length);
}

void ZELGameScene::forgetUnhandledPackets() { unhandledPackets.clear(); }

void ZELGameScene::update(float) {
  if (m_returning) return;
  // The list is emptied before the handling begins, so each packet is handled once, and one pushed
  // meanwhile waits for the next update.
  for (const auto& packet : std::exchange(unhandledPackets, {})) processPacket(packet.data(), packet.size());
  size_t length = 0;
  while (const char* message = GetGameClient()->GetPackFromServer(length)) processPacket(message, length);
  // Comes after the messages, so a refusal still in the queue can set m_kickedElsewhere before the
  // loss is judged.
  updateNetworkStatus();
}

void ZELGameScene::processPacket(const void* bytes, size_t length) {
  // What came before the scene, or was cut on this thread, hasn't passed the hook.
  if (socketMessageHook(static_cast<const char*>(bytes), length)) return;
  const Message message(bytes, length);
  if (message.command() == 1 && message.parameter() == 12) {
    CCountry::Singleton->SetCountryList(message);
  } else if (message.command() == 48) {
    if (const auto* head = message.as<stNullUserCmd>())
      ZELSafetyUser::getInstance()->ParseSafetyMessage(head, length);
  } else if (message.command() == 2 && message.parameter() == 1) {
    const auto* time = message.as<stGameTimeTimerUserCmd>();
    if (!time) return;
    serverTimeSec = static_cast<int64_t>(time->gameTime);
    // answerTimeRequest() adds the time since this moment, so it has to be stored together with
    // the server time.
    serverTimeSyncMs = app().clock.wallMs();
    g_GameTime.SetGameTime(message);
  } else if (message.command() == 2 && message.parameter() == 2) {
    // Only the first request sets the base, so stamps count from there: a request 5 seconds later
    // is answered with about 5000.
    if (tickBaseMs == 0) tickBaseMs = app().clock.wallMs();
    answerTimeRequest(messageClock());
  }
}

uint32_t ZELGameScene::messageClock() {
  return current ? static_cast<uint32_t>(app().clock.wallMs() - tickBaseMs) : 0;
}

void ZELGameScene::updateNetworkStatus() {
  // The steady clock, so that a change of the device's time can't fake or hide an outage.
  const int64_t now = app().clock.steadyMs();
  if (GetGameClient()->m_bConnected) {
    m_socketDownSinceMs.reset();
    m_lossHandled = false;
    return;
  }
  if (!m_socketDownSinceMs) m_socketDownSinceMs = now;
  // A drop shorter than kSocketDownMs passes unnoticed, and a longer one is dealt with once, until
  // a connection resets m_lossHandled. Without that flag the message box would come up with every
  // update.
  if (m_lossHandled || now - *m_socketDownSinceMs < kSocketDownMs) return;
  m_lossHandled = true;
  const ZELAutoReconnect& reconnect = *ZELAutoReconnect::getInstance();
  if (reconnect.canStart()) {
    returnToLoginScene(true);
    return;
  }
  const std::string why = reconnect.m_kickedElsewhere ? "Tài khoản của bạn vừa được đăng nhập ở nơi khác."
                                                      : "Mất kết nối tới máy chủ.";
  app().device.messageBox(why + "\nBạn có thể quay lại màn hình đăng nhập để vào lại.", "Thông báo");
}

void ZELGameScene::returnToLoginScene(bool automatic) {
  // The button and a lost connection can both ask for this; the second call does nothing. update()
  // stops working from here on too.
  if (std::exchange(m_returning, true)) return;
  CGameClient& client = *GetGameClient();
  // Has to go out before the connections are stopped below.
  if (client.m_bConnected) client.Send(stNullUserCmd{1, 10, 0});  // logs out
  client.m_pfnPacketHook = nullptr;
  client.StopConnections();
  client.setBufferEmpty();
  // Put off because the call can come from this scene's own update or button. The lambda captures
  // no scene, so it doesn't matter whether this one still exists by then.
  app().later([automatic] {
    // Before the login scene is made, so that m_active is already set when it begins.
    if (automatic) ZELAutoReconnect::getInstance()->start();
    app().scenes.replace(ZELLoginScene::createScene(), kFade);
  });
}

// ---- The automatic reconnect

namespace {

constexpr int64_t kRecentMs = 600000;
constexpr int kMostRecentStarts = 5;
// Indexed by m_attempt, in seconds.
constexpr float kRetryDelays[] = {0.5f, 2, 3, 5, 5, 8, 10, 10};

}  // namespace

ZELAutoReconnect* ZELAutoReconnect::getInstance() {
  static ZELAutoReconnect state;
  return &state;
}

void ZELAutoReconnect::rememberCharacter(const std::string& name) {
  m_character = name;
  // A new entry makes an earlier kick irrelevant, and canStart() would refuse for as long as the
  // flag stayed.
  m_kickedElsewhere = false;
}

bool ZELAutoReconnect::canStart() const {
  if (m_character.empty() || m_kickedElsewhere) return false;
  const int64_t now = app().clock.wallMs();
  // Old starts are skipped here and removed in start(). With five starts in the last ten minutes a
  // sixth is refused, which ends a loop of entering and dropping out.
  const auto recent = std::count_if(m_startTimes.begin(), m_startTimes.end(),
                                    [&](int64_t start) { return now - start < kRecentMs; });
  return recent < kMostRecentStarts;
}

void ZELAutoReconnect::start() {
  const int64_t now = app().clock.wallMs();
  while (!m_startTimes.empty() && now - m_startTimes.front() >= kRecentMs) m_startTimes.pop_front();
  // The new time goes to the back, which keeps the oldest in front, where the loop above looks for
  // expired ones.
  m_startTimes.push_back(now);
  m_attempt = 0;
  m_active = true;
}

// m_startTimes stays, so a connection that drops again soon after a successful return still counts
// toward the limit.
void ZELAutoReconnect::finish() {
  m_active = false;
  m_attempt = 0;
}

float ZELAutoReconnect::getRetryDelaySec() const {
  // Attempts count from 0: attempt 2 waits 3 seconds, attempt 7 waits 10, and attempt 8 is past
  // the table and gives -1.
  return m_attempt < std::size(kRetryDelays) ? kRetryDelays[m_attempt] : -1;
}
