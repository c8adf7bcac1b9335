/*
 * Turns what the player does into request records and hands each of them to sendOlder. Most
 * functions only fill a record from their arguments, with small helpers that turn a character's
 * slot into the server's id, a null text into an empty one, and UTF-8 into GB2312. Walking,
 * running and jumping share Player[1].m_hasSatDown with the request to sit, so that this state
 * changes along with what is sent. Functions that take a pointer to a record send nothing when it
 * is null. No function here waits for an answer.
 */
#include "older/world/messages/Senders.h"

#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/AskedSwitch.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"
#include "protocol/older/Figures.h"
#include "protocol/older/Guilds.h"
#include "protocol/older/Objects.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/SendOlder.h"
#include "protocol/older/Windows.h"

namespace {

// A slot that isn't valid gives id 0 instead of an access outside the characters.
uint32_t npcId(int slot) { return Npc->isSlot(slot) ? Npc[slot].m_ID : 0; }

// A string_view must not be built from a null pointer, so null becomes an empty view here.
std::string_view textOr(const char* text) { return text ? text : std::string_view(); }

// Texts go to scripts whose files are in GB2312.
FixedText<32> scriptText(const std::string& text) {
  // The text is converted before it is fitted, so the limit of 32 applies to the GB2312 form. A
  // common Chinese character takes 3 bytes in UTF-8 but 2 in GB2312, so ten of them need 20
  // instead of 30.
  return fixedText<32>(convertText(text, "utf-8", "gb2312"));
}

// Whoever sets off stands up, also for the server.
template <class Way>
void sendWay(const Way& way) {
  // Changed at once, without waiting for the server's answer.
  Player[1].m_hasSatDown = false;
  sendOlder(way);
}

}  // namespace

void SendClientCmdRequestNpc(uint32_t id) { sendOlder(AskFigure{.npc = id}); }
void SendClientCmdWalk(int x, int y) { sendWay(Walk{.x = x, .y = y}); }
void SendClientCmdRun(int x, int y, int flag) { sendWay(Run{.x = x, .y = y, .flag = flag}); }
void SendClientCmdJump(int x, int y) { sendWay(Jump{.x = x, .y = y}); }
// Goes out through sendOlder and not sendWay, so using a skill leaves m_hasSatDown as it was.
void SendClientCmdSkill(int skill, int x, int y) { sendOlder(UseSkill{.skill = skill, .x = x, .y = y}); }
void SendClientCmdSit(int sit) {
  Player[1].m_hasSatDown = sit != 0;
  // Only sitting down starts m_lateWays, with longestAnswer() as its argument; standing up doesn't
  // touch it.
  if (sit) Player[1].m_lateWays.start(longestAnswer());
  // Every nonzero value goes out as 1. A plain cast to uint8_t would turn 256 into 0, which means
  // standing up.
  sendOlder(Sit{.sits = sit ? uint8_t{1} : uint8_t{0}});
}
void SendClientCmdRide() { sendOlder(Ride{}); }
void SendClientCmdRevive(int kind) { sendOlder(Revive{.kind = static_cast<uint8_t>(kind)}); }
void SendObjMouseClick(int objectId, uint32_t regionId) {
  sendOlder(ClickObject{.regionId = regionId, .object = static_cast<uint32_t>(objectId)});
}
void SendClientCmdSunyi(int mapId, int x, int y, int npc, int extra) {
  // Designated initializers must follow the order of the record's fields, so extra comes first
  // although it is the last parameter.
  sendOlder(Teleport{.extra = extra, .x = x, .y = y, .mapId = mapId, .npc = npc});
}
void SendClientSetPos(int x, int y) { sendOlder(SendPositionValue{.first = x, .second = y}); }
void SendClientPKValue(int value) { sendOlder(SendPkValue{.value = value}); }
void SendClientCmdJinMai(int meridian, int point) {
  sendOlder(RaiseMeridian{.first = meridian, .second = point});
}

void SendClientCPUnlockCmd(int code) { sendOlder(UnlockStorage{.value = code}); }
void SendClientCPLockCmd() { sendOlder(LockStorage{.value = 1}); }
void SendClientCPChangeCmd(int oldCode, int newCode) {
  sendOlder(ChangeStorageCode{.first = oldCode, .second = newCode});
}
void SendClientCPResetCmd(int code) { sendOlder(ResetStorageCode{.value = code}); }

void SendClientCmdSetPrice(uint32_t itemId, int price, uint8_t currency) {
  sendOlder(SetStallPrice{.item = itemId, .price = price, .currency = currency});
}
void SendClientCmdStartTrade(int open, const char* name) {
  sendOlder(OpenStall{.name = fixedText<64>(textOr(name)), .open = static_cast<uint8_t>(open)});
}
void SendClientCmdGetCount(uint32_t value) { sendOlder(AskItemCount{.value = value}); }
void SendClientCmdShopName(uint32_t id) { sendOlder(AskStallName{.value = id}); }
// The record wants the page first and the shop second, the reverse of the parameters.
void SendClientOpenMarket(int shop, int page) { sendOlder(AskMarketPage{.first = page, .second = shop}); }
void SendClientCmdSysShop(int service, int value1, int value2, int value3, int value4) {
  sendOlder(SystemShop{.values = {service, value1, value2, value3, value4}});
}
void SendClientCmdLiXian() { sendOlder(PlayOffline{}); }
void SendClientLianJie(const char* text, int value) {
  sendOlder(LinkItem{.text = fixedText<64>(textOr(text)), .item = value});
}
void SendClientCmdSetLianFlg(int a, uint8_t flag) { sendOlder(SetLinkFlag{.value = a, .flag = flag}); }

void SendClientString(const char* entered, const char* text1, const char* text2, int value) {
  // The three texts have different limits, 125, 64 and 16, and go out without conversion. Null is
  // sent as an empty text.
  sendOlder(AnswerTextInput{.text = fixedText<125>(textOr(entered)),
                            .text2 = fixedText<64>(textOr(text1)),
                            .text3 = fixedText<16>(textOr(text2)),
                            .value = value});
}
void SendClientDaTau(int reward, int value) { sendOlder(AnswerReward{.first = reward, .second = value}); }

void SendClientJdCallBack(const nJinDuClient* progress) {
  if (!progress) return;
  // The first text has a field of its own with a limit of 16; the other three follow in the array
  // below.
  AnswerProgress answer{.request = static_cast<uint8_t>(progress->id),
                        .text = fixedText<16>(convertText(progress->texts[0], "utf-8", "gb2312"))};
  // Shifted by one because texts[0] is already placed: progress->texts[1] to [3] fill
  // answer.texts[0] to [2].
  for (size_t i = 0; i < 3; ++i) answer.texts[i] = scriptText(progress->texts[i + 1]);
  sendOlder(answer);
}

void SendClientDoScipt(const KUiPlyerDoscript* script) {
  if (!script) return;
  DoServerScript request{};
  std::memcpy(request.values, script->values, sizeof request.values);  // they are unaligned
  sendOlder(request);
}
void SendClientVipDoScipt(const KUiPlyerVipDoscript* script) {
  if (!script) return;
  DoVipScript request{.text1 = fixedText<32>(script->text1), .text2 = fixedText<32>(script->text2)};
  // The size is that of the request's field, so script->values must hold at least as many bytes.
  std::memcpy(request.values, script->values.data(), sizeof request.values);
  sendOlder(request);
}
void SendClientRunScript(int request, int value1, int value2, int value3) {
  sendOlder(RunServerScript{.values = {request, value1, value2, value3}});
}
void SendClientCmdQueryLadder(uint32_t ranking) {
  // Any other number, such as 0 or 38, is dropped without telling the caller.
  if (ranking >= 1 && ranking <= 37) sendOlder(AskRanking{.value = ranking});
}
void SendClientSetTaskVal(int task) {
  // The request names the player's own character by the server's id, not by its local slot; it is
  // 0 while that slot isn't valid.
  sendOlder(AskTaskValue{.task = task, .npc = npcId(Player[1].m_nNpcIndex)});
}
void SendClientUpData() { sendOlder(AskUpdate{}); }
void SendClientCmdTpye(int value) { sendOlder(SendType{.value = value}); }
void SendClientCmdGMCommand(const char* text) { sendOlder(GmCommand{.text = fixedText<128>(textOr(text))}); }

void SendClientGetTongInfo(int npc, int kind, int value) {
  // Only kind 5 carries the value. For kind 3 and value 9, the request goes out with 0.
  sendOlder(GuildQuestion{.kind = static_cast<uint32_t>(kind),
                          .target = npcId(npc),
                          .value = kind == 5 ? static_cast<uint32_t>(value) : 0});
}
void SendClientGetTonggg(int npc) { sendOlder(GuildQuestion{.kind = 3, .target = npcId(npc)}); }
void SendClientSetTonggg(const KTongAnswer* guild) {
  if (guild) sendOlder(GuildQuestion{.kind = 2, .longText = fixedText<128>(guild->longText)});
}
void SendClientSetTongInfo(const KTongAnswer* guild) {
  if (!guild) return;
  GuildQuestion request{.kind = 0, .name = fixedText<32>(guild->name)};
  // The count is that of the source, so request.texts must have room for at least as many texts.
  for (size_t i = 0; i < guild->texts.size(); ++i) request.texts[i] = fixedText<32>(guild->texts[i]);
  // The leading bytes of values are split over two fields: the first fill target, those right
  // behind them fill value. Copying bytes keeps the bit patterns whatever the element type is.
  std::memcpy(&request.target, guild->values.data(), sizeof request.target);
  std::memcpy(&request.value, guild->values.data() + sizeof request.target, sizeof request.value);
  sendOlder(request);
}
