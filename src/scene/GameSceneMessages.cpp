// Takes the received messages and hands each to the handler of its topic.
#include <utility>

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/welfare/ZELGuiOfflineExp.h"
#include "model/CGameTime.h"
#include "model/safety/ZELSafetyUser.h"
#include "net/Awaited.h"
#include "net/CGameClient.h"
#include "protocol/Chat.h"
#include "protocol/Combat.h"
#include "protocol/Handlers.h"
#include "protocol/Login.h"
#include "protocol/Send.h"
#include "protocol/Time.h"
#include "scene/MessageBudget.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ConnectionWatch.h"
#include "scene/connection/SocketHook.h"
#include "scene/connection/ZELNetPing.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/Handlers.h"

namespace {

// Empties the queue of received messages and passes each one on by its command. pumpMessages first
// replays what pushUnhandledPacket has parked, then reads from the client until the queue is
// empty, the budget is spent or the scene is being left. Both sources go through processPacket.
// Time messages are handled here too: they set the clock values that serverTimeNowSec uses and
// that pumpMessages publishes to the socket hook.
constexpr uint32_t kSystemChannel = 6, kExperienceLine = 12;

// Held as a singleton and not by the scene, so parked messages don't end with the scene object
// that was there when they came.
struct ParkedMessages {
  std::vector<std::string> messages;
};

void tellExperience(ZELGameScene& scene) {
  // The reset to 0 also marks that no timer is running, so the next gain starts a new one.
  const uint64_t gain = std::exchange(scene.m_untoldExperience, 0);
  if (scene.m_mainPlayer) scene.m_mainPlayer->showHpMpPop(static_cast<int64_t>(gain), PopKind::Experience);
  ZELGameGuiManager::getInstance()->addMiniChatMessageOnly(
      kSystemChannel, kExperienceLine,
      textf("Nhận được kinh nghiệm %llu", static_cast<unsigned long long>(gain)));
}

// Who fells several monsters with one blow reads the sum.
void takeExperience(ZELGameScene& scene, const ExperienceGained& experience) {
  constexpr float kSameMomentSeconds = 0.1f;
  if (scene.m_mainPlayer) scene.m_mainPlayer->m_exp = static_cast<int64_t>(experience.total);
  if (experience.gain == 0) return;
  // Only the first gain starts the timer; gains of 40, 40 and 25 within 0.1 seconds are told as
  // one line of 105. A gain of 0 has to return before this, as it would start a timer and leave
  // the sum at 0, and the next gain would start another.
  if (scene.m_untoldExperience == 0)
    scene.tasks().after(kSameMomentSeconds, "experience", [&scene] { tellExperience(scene); });
  scene.m_untoldExperience += experience.gain;
}

}  // namespace

// Copies the bytes by length, so the caller's buffer may go and zero bytes inside the message are
// kept. Null or empty input is ignored.
void ZELGameScene::pushUnhandledPacket(const void* message, size_t length) {
  if (message && length > 0)
    singleton<ParkedMessages>().messages.emplace_back(static_cast<const char*>(message), length);
}

void ZELGameScene::forgetUnhandledPackets() { singleton<ParkedMessages>().messages.clear(); }

void ZELGameScene::pumpMessages() {
  // The list is taken out before the loop, so a handler that parks another message doesn't change
  // what is being iterated; the new one waits for the next call.
  for (const std::string& parked : std::exchange(singleton<ParkedMessages>().messages, {}))
    processPacket(Message(parked.data(), parked.size()));
  if (m_leaving) return;

  installSocketHook();
  publishToSocketHook({.playerId = m_mainPlayer ? m_mainPlayer->m_tempId : 0,
                       .serverTimeSec = m_serverTimeSec,
                       .serverTimeSyncMs = m_serverTimeSyncMs,
                       .tickBaseMs = m_tickBaseMs});
  const int64_t reachedMs = ZELNetPing::getInstance()->reachedMs();  // answers to earlier requests are queued
  bool isQueueEmpty = false;
  // The lambda returns whether to go on. A null pointer means that the queue is empty, while a
  // message of length 0 is skipped and the reading continues.
  handleWithinBudget(app().clock, [&] {
    size_t length = 0;
    const char* const bytes = GetGameClient()->GetPackFromServer(length);
    if (bytes && length > 0) {
      m_connectionWatch->noteMessage(app().clock.steadyMs());
      processPacket(Message(bytes, length));
    }
    isQueueEmpty = !bytes;
    return bytes && !m_leaving;
  });
  // Only an emptied queue shows that the answers queued by reachedMs have been handled. If the
  // budget ran out or the scene is being left, some may still be waiting.
  if (isQueueEmpty) Awaited::reached(reachedMs);
}

// m_leaving is tested for each message because the loop over the parked ones doesn't stop by
// itself when a handler leaves the scene. Anything too short to hold a MessageId is dropped before
// its command is read.
void ZELGameScene::processPacket(const Message& message) {
  if (m_leaving || message.size() < sizeof(MessageId)) return;
  // clang-format off
  switch (commandOf(message)) {
    // A refusal that was received before the hook was installed.
    case Command::Logon: socketMessageHook(reinterpret_cast<const char*>(message.bytes().data()), message.size()); break;
    case Command::Time: parseTimeMessage(message); break;
    case Command::Data: parseDataMessage(message); break;
    // Two functions whose names differ only in the case of the first letter: the second gets just
    // what the first returns false for.
    case Command::Property:
      if (!parsePropertyMessage(message)) ParsePropertyMessage(message);
      break;
    case Command::MapScreen: parseMapScreenMessage(message); break;
    case Command::Move: parseMoveMessage(message); break;
    case Command::Relive: parseReliveMessage(message); break;
    case Command::Chat: ParseChatMessage(message); break;
    case Command::Trade: ParseTradeMessage(message); break;
    // An experience message is counted here and still goes on to ParseMagicMessage like the others
    // of its command.
    case Command::Magic:
      if (const auto* experience = message.as<ExperienceGained>(); experience && idOf(message) == ExperienceGained::kId)
        takeExperience(*this, *experience);
      ParseMagicMessage(message);
      break;
    case Command::Union: ParseUnionMessage(message); break;
    case Command::Country: ParseCountryMessage(message); break;
    case Command::Task: parseTaskMessage(message); break;
    case Command::Relation: ParseRelationMessage(message); break;
    case Command::Sept: ParseSeptMessage(message); break;
    case Command::Dare: ParseDareMessage(message); break;
    case Command::Pet: ParsePetMessage(message); break;
    case Command::Mail: parseMailMessage(message); break;
    case Command::Cartoon: ParseCartoonMessage(message); break;
    case Command::Army: ParseArmyMessage(message); break;
    case Command::Ally: ParseALLYMessage(message); break;
    case Command::Safety:
      if (const auto* head = message.as<stNullUserCmd>())
        ZELSafetyUser::getInstance()->ParseSafetyMessage(head, message.size());
      break;
    case Command::Ranking: ParseLoongMessage(message); break;
    case Command::TreasureBox: SafetyCowboxMessage(message); break;
    case Command::ScriptInput: LuaMessage(message); break;
    case Command::Race: ParseBikeMessage(message); break;
    case Command::HotSpring: ParseMiniFuncMessage(message); break;
    case Command::OfflineExp: ZELGuiOfflineExp::onPacket(message); break;
    default: break;
  }
  // clang-format on
}

void ZELGameScene::parseTimeMessage(const Message& message) {
  const auto nowMs = static_cast<uint64_t>(app().clock.wallMs());
  const MessageId id = idOf(message);
  if (const auto* const time = message.as<stGameTimeTimerUserCmd>(); time && id == time->kId) {
    // The server's time and the local time of its arrival belong together; serverTimeNowSec is
    // wrong if only one of them is changed.
    m_serverTimeSec = time->gameTime;
    m_serverTimeSyncMs = nowMs;
    g_GameTime.SetGameTime(message);
  } else if (id == TimeRequest::kId) {
    // Set by the first request and then kept, so that the message clock doesn't jump back at later
    // ones. The base must be set before messageClock() is read for the answer.
    if (m_tickBaseMs == 0) m_tickBaseMs = nowMs;
    setMessageClockBase(m_tickBaseMs);
    send(stGameTimeConfirmUserCmd{.head = {.timeStamp = messageClock()},
                                  .tempId = m_mainPlayer ? m_mainPlayer->m_tempId : 0,
                                  .gameTime = serverTimeNowSec()});
  } else if (id == Ping::kId) {
    ZELNetPing::getInstance()->onEchoReceived();
  }
}

uint64_t ZELGameScene::serverTimeNowSec() const {
  // With 1000 received at 50000 ms, a call at 52700 ms gives 2700 / 1000 = 2 and so 1002. If the
  // clock is set back 3 seconds, -3 wraps in the cast and the unsigned sum wraps back to 997.
  const int64_t passedMs = app().clock.wallMs() - static_cast<int64_t>(m_serverTimeSyncMs);
  return m_serverTimeSec + static_cast<uint64_t>(passedMs / 1000);  // negative once the clock is set back
}
