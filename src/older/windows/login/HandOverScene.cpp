/*
 * Carries the player from the account server to the game server and then opens the world. On each
 * update the account server's messages are read first; a notice among them starts the hand-over,
 * which is then driven until it gives a result. Success, refusal, a lost connection and a timeout
 * all set the state to Entered before the scene is left, so later updates do nothing. Derived
 * scenes start the waiting with waitFor.
 */
#include "older/windows/login/HandOverScene.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/login/ClientChoices.h"
#include "older/world/shell/LanguageText.h"

namespace {

constexpr float kPatience = 60;  // seconds

// The index is the number of the series, so the order must stay: 2 is water, as in spaceBelow.
constexpr struct {
  const char *file, *text;
} kSeries[] = {{"jin", "CLIENT_UI_SK_METAL"},
               {"mu", "CLIENT_UI_SK_MOOD"},
               {"shui", "CLIENT_UI_SK_WATER"},
               {"huo", "CLIENT_UI_SK_FIRE"},
               {"tu", "CLIENT_UI_SK_EARTH"}};

bool isSeries(int series) { return series >= 0 && series < static_cast<int>(std::size(kSeries)); }

}  // namespace

float spaceBelow(bool isWoman, int series) {
  constexpr int kWater = 2;
  return !isWoman && series == kWater ? 60 : 0;
}

std::string GetRoleImageName(bool isWoman, int series, int picture) {
  if (!isSeries(series)) return "";
  return textf("\\spr\\Ui3\\loginui\\saverole\\role_%s_%s_%d.spr", kSeries[series].file,
               isWoman ? "girl" : "man", picture);
}
std::string seriesText(int series) { return isSeries(series) ? languageText(kSeries[series].text) : ""; }
std::string sexText(bool isWoman) {
  return languageText(isWoman ? "CLIENT_UI_DE_SEX_2" : "CLIENT_UI_DE_SEX_1");
}

int HandOverScene::GetRoleCount(int& last) {
  const std::string_view name = rawText(m_ClientChoices.szRoleName);
  last = 0;
  for (int i = 0; i < m_nNumRole; ++i)
    if (!name.empty() && rawText(m_RoleList[i].szName) == name) last = i;
  return m_nNumRole;
}

void HandOverScene::waitFor(State state) {
  m_state = state;
  m_waited = 0;
}

void HandOverScene::update(float seconds) {
  if (m_state == Entered) return;
  const bool isLost = olderLogin::isAccountServerLost();  // before its last messages are read
  olderLogin::eachAccountMessage([this](const Message& message) { AcceptNetMsg(message); });
  // Runs even if no message came, as the hand-over goes on over many updates.
  take(m_handOver.update());
  if (m_state == Entered) return;
  // Once the game server is being connected, the loss of the account server no longer matters.
  if (isLost && !m_handOver.isConnecting()) {
    m_state = Entered;  // the scene is leaving
    return onBack("G_TEXT_CANNOT_CONNECT");
  }
  // While the player is choosing, no time is counted; in other states 60 seconds in all are
  // allowed since waitFor.
  if (m_state == Choosing || (m_waited += seconds) < kPatience) return;
  m_state = Entered;
  onBack("G_LOGIN_TIMEOUT");
}

void HandOverScene::AcceptNetMsg(const Message& message) {
  if (m_state == Entering) ProcessToLoginGameServResponse(message);
}

void HandOverScene::ProcessToLoginGameServResponse(const Message& message) {
  const auto* const notice = message.as<GameServerNotice>();
  // Beginning may already give a result. The notice goes along because a refusal's reason stands
  // in it.
  if (notice && ToClient{message.command()} == GameServerNotice::kId)
    take(m_handOver.begin(*notice, m_isNewRole), notice);
}

const char* HandOverScene::refusalOf(const GameServerNotice& notice) const {
  // The port is a reason just when all parts of the address are 0; otherwise it belongs to a real
  // address.
  if (std::ranges::any_of(notice.address, [](uint8_t part) { return part != 0; })) return "G_LOGIN_TIMEOUT";
  switch (notice.port) {
    case GameServerNotice::LoggedIn: return "G_LOGIN_ACCOUNT_LOGGED";
    case GameServerNotice::ServerOff: return "G_LOGIN_SERVER_OFF";
    case GameServerNotice::ServerBusy: return "G_NEW_PLAYER_INVALID_BUSY";
    default: return "G_LOGIN_TIMEOUT";
  }
}

void HandOverScene::take(std::optional<olderLogin::HandOver::Result> result, const GameServerNotice* notice) {
  using olderLogin::HandOver;
  // No result yet: the hand-over is still under way.
  if (!result) return;
  m_state = Entered;
  if (*result == HandOver::Entered) return onSuccess();
  onBack(*result == HandOver::Refused && notice ? refusalOf(*notice) : "G_TEXT_CANNOT_CONNECT");
}

void HandOverScene::onSuccess() {
  stopMusic();
  open(KgameWorld::scene());
}
