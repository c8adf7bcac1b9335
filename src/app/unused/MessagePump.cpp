/*
 * Takes messages from the connection and leads each to the code for its command. HandleCommand
 * drains the queue, dispatchPumpMessage chooses by command, and the parsers then choose by
 * parameter, often through a handler table. Some handlers use the scene or the main player without
 * a test and rely on their parser to have checked for a main player first. The parsers here return
 * true for messages they recognise, including those listed as having no effect;
 * dispatchPumpMessage ignores that result.
 */
#include "app/unused/MessagePump.h"

#include "core/text/Translate.h"
#include "engine/widget/MessageBox.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/quests/ZELGuiTaskDialog.h"
#include "gui/windows/trade/ZELGuiOthersShopDialog.h"
#include "model/CGameTime.h"
#include "model/EventNames.h"
#include "model/mail/ZELMailManager.h"
#include "model/safety/ZELSafetyUser.h"
#include "net/CGameClient.h"
#include "protocol/Gifts.h"
#include "protocol/Handlers.h"
#include "protocol/Mail.h"
#include "protocol/MainData.h"
#include "protocol/Movement.h"
#include "protocol/Names.h"
#include "protocol/PumpMessages.h"
#include "protocol/Relive.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"
#include "scene/handlers/Handlers.h"

namespace {

// Compares the parameter alone, so the answer means something only once the command has been
// settled.
template <class... Records>
bool isAnyOf(const Message& message) {
  return ((message.parameter() == Records::kId.parameter) || ...);
}

// Passes the message to the entity whose temp id it starts with.
void passToEntity(const Message& message, bool npcOnly = false) {
  const ZELGameScene* const scene = ZELGameScene::getInstance();
  const auto* const id = message.as<EntityMessage>();
  if (!scene || !id) return;
  // An id that the scene doesn't know is ignored, so a late message about an entity that has left
  // has no effect.
  if (ZELEntity* const entity =
          npcOnly ? scene->FindNpcByID(id->tempId) : scene->FindCharacterByID(id->tempId))
    entity->PushCommand(message);
}

// Serves unions and septs alike: the template argument gives the layout of the name answer, and
// the member pointer says which kind of name is set.
template <class NameAnswer>
void takeGroupMessage(const Message& message, void (ZELGameScene::*setName)(uint32_t, const std::string&)) {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  if (!scene) return;
  // Without a main player the event isn't raised, but a name answer is still taken below.
  if (message.parameter() == kGroupChangedParameter && scene->m_mainPlayer)
    app().events.emit(events::kRefreshUnionSept);
  // The parameter is compared too, because being readable as this record doesn't prove that a
  // message is of this kind.
  if (const auto* const answer = message.as<NameAnswer>();
      answer && message.parameter() == NameAnswer::kId.parameter)
    (scene->*setName)(answer->id, translate(answer->name.text().c_str()));
}

void enterMap(const MapEntry&, const Message& message) {
  // Windows tied to the previous map go before InitMap replaces it. The stall is closed for good,
  // the journal merely hidden.
  if (auto* const stall = windows().window<ZELGuiOthersShopDialog>()) stall->close();
  if (auto* const journal = windows().window<ZELGuiTaskDialog>()) journal->hide();
  ZELGameScene::getInstance()->InitMap(message);
}

// Runs only with a main player, which ParseDataMessage checks. The handlers use the scene and the
// player without testing for null.
const Handler kDataHandlers[] = {
    on<MainUserDataMessage>([](const MainUserDataMessage& record) {
      ZELGameScene::getInstance()->AddMainCharacter(record.data);
    }),
    on<MainHpMp>(
        [](const MainHpMp&, const Message& message) { ZELGameScene::getMainPlayer()->PushCommand(message); }),
    on<MapEntry>(enterMap),
    on<VersionMergeNotice>([](const VersionMergeNotice& notice) {
      logLine(LogLevel::Debug, "game",
              notice.value ? "version merge: different versions" : "version merge: same version");
    }),
};

void showExchangeResult(const GoldExchangeResult& exchange) {
  constexpr const char* kResults[] = {"Đổi thành công", "Máy chủ bận", "Hệ thống đổi thưởng tạm ngừng",
                                      "Đổi thất bại"};
  // The result is the index of its text. A result of 4 or more shows nothing.
  if (exchange.result < std::size(kResults)) windows().AddMessageBox(kResults[exchange.result]);
}

const Handler kGoldHandlers[] = {
    on<GoldSuspended>([](const auto&) { windows().AddMessageBox("Hệ thống vàng tạm ngừng"); }),
    on<GoldExchangeResult>(showExchangeResult),
};

// The dialog gets the whole message, not just the record, and so can read the entries after the
// fixed part.
const Handler kGiftHandlers[] = {
    on<stListGift>([](const stListGift&, const Message& message) {
      if (ZELGuiNpcDialog* const dialog = windows().AddNpcDialog()) dialog->AddGiftListByCmd(message);
    }),
    on<stDetailGift>([](const stDetailGift&, const Message& message) {
      if (ZELGuiNpcDialog* const dialog = windows().AddNpcDialog()) dialog->AddGiftDetailByCmd(message);
    }),
};

}  // namespace

void showNotification(const std::string& text) { engine::showMessageBox(text, "Notification"); }

void HandleCommand() {
  size_t length = 0;
  // The client is tested before every packet, so a handler that clears g_pClient ends the loop.
  while (const char* const bytes = g_pClient ? g_pClient->GetPackFromServer(length) : nullptr) {
    const std::string copy(bytes, length);  // a handler may read from the connection itself
    dispatchPumpMessage(Message(copy.data(), copy.size()));
  }
}

void dispatchPumpMessage(const Message& message) {
  // Must come first, as the command is read from the MessageId at the start of the message.
  if (message.size() < sizeof(MessageId)) return;
  const Command command = commandOf(message);
  // clang-format off
  switch (command) {
    case Command::Logon: ParseLoginMessage(message); break;
    case Command::Time: ParseTimerMessage(message); break;
    case Command::Data: ParseDataMessage(message); break;
    case Command::Property: ParsePropertyMessage(message); break;
    case Command::MapScreen: ParseMapScreenMessage(message); break;
    case Command::Move:
      // Other parameters of this command are dropped. NpcMoves is looked up among the NPCs, the
      // other two through FindCharacterByID.
      if (isAnyOf<CharacterMoves, CharacterPlaced, NpcMoves>(message)) passToEntity(message, isAnyOf<NpcMoves>(message));
      break;
    case Command::Relive: ParseReliveMessage(message); break;
    case Command::Chat: ParseChatMessage(message); break;
    case Command::Trade: ParseTradeMessage(message); break;
    case Command::Magic: ParseMagicMessage(message); break;
    case Command::Union: takeGroupMessage<UnionNameAnswer>(message, &ZELGameScene::setUnionNameByID); break;
    case Command::Country: ParseCountryMessage(message); break;
    case Command::Select: ParseSelectMessage(message); break;
    // Three commands share one handler, so a name answer under any of them sets a sept name.
    case Command::Relation:
    case Command::School:
    case Command::Sept: takeGroupMessage<SeptNameAnswer>(message, &ZELGameScene::setSeptNameByID); break;
    case Command::Dare: ParseDareMessage(message); break;
    case Command::Pet: ParsePetMessage(message); break;
    case Command::Gold: ParseGoldMessage(message); break;
    case Command::Mail: ParseMailMessage(message); break;
    case Command::Cartoon: ParseCartoonMessage(message); break;
    case Command::Army: ParseArmyMessage(message); break;
    case Command::Gift: ParseGiftMessage(message); break;
    case Command::Ally: ParseALLYMessage(message); break;
    case Command::Referral: ParseRecoSysMessage(message); break;
    case Command::Safety:
      // The size goes along because the head pointer alone doesn't tell where the message ends.
      if (const auto* head = message.as<stNullUserCmd>()) ZELSafetyUser::getInstance()->ParseSafetyMessage(head, message.size());
      break;
    case Command::Ranking: ParseLoongMessage(message); break;
    case Command::HotSpring: ParseMiniFuncMessage(message); break;
    case Command::TreasureBox: SafetyCowboxMessage(message); break;
    case Command::ScriptInput: LuaMessage(message); break;
    case Command::Race: ParseBikeMessage(message); break;
    default:
      // Commands without a case are dropped, apart from this one, which is compared here instead
      // of in a case label.
      if (command == kStockCommand) ParseStockBillMessage(message);
  }
  // clang-format on
}

// A ping needs no action but counts as recognised.
bool ParseTimerMessage(const Message& message) {
  if (message.parameter() == stGameTimeTimerUserCmd::kId.parameter) g_GameTime.SetGameTime(message);
  if (message.parameter() == TimeRequest::kId.parameter) g_GameTime.Confirm();
  return isAnyOf<stGameTimeTimerUserCmd, TimeRequest, Ping>(message);
}

bool ParseDataMessage(const Message& message) {
  // The player is tested first, so before there is one even messages without effect yield false.
  return ZELGameScene::getMainPlayer() &&
         (dispatch(kDataHandlers, message) || hasParameterIn(message, NoEffect::kData));
}

bool ParseReliveMessage(const Message& message) {
  if (!isAnyOf<CharacterDied, CharacterRelived>(message)) return false;
  // The result stays true if no entity has this id, since it only says that the kind of message is
  // known.
  passToEntity(message);
  return true;
}

bool ParseMailMessage(const Message& message) {
  ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (!player) return false;
  // Mail messages other than the notice go to the scene. The notice itself only marks the list as
  // changed and fetches nothing here.
  if (message.parameter() != NewMailNotice::kId.parameter)
    return ZELGameScene::getInstance()->parseMailMessage(message);
  player->mail().listChanged = true;
  return true;
}

bool ParseGoldMessage(const Message& message) {
  // The gold table is guarded like the data table: without a main player no result is shown.
  return ZELGameScene::getMainPlayer() &&
         (dispatch(kGoldHandlers, message) || hasParameterIn(message, NoEffect::kGold));
}

// The client has no stock window, and no texts for the error codes.
bool ParseStockBillMessage(const Message& message) {
  // The parameter decides first, so that another stock message isn't read as an error.
  const auto* const error =
      message.parameter() == StockError::kId.parameter ? message.as<StockError>() : nullptr;
  // An error value of 7 shows "Lỗi 7". A value of 0 shows nothing, yet the message counts as
  // recognised.
  if (error && error->value != 0) showNotification(textf("Lỗi %u", error->value));
  return error || hasParameterIn(message, NoEffect::kStock);
}

// Needs no main player, unlike the data and gold messages. The handlers test the dialog instead.
bool ParseGiftMessage(const Message& message) { return dispatch(kGiftHandlers, message); }

// Rewards are only logged; no state of the client changes here.
bool ParseRecoSysMessage(const Message& message) {
  if (!isAnyOf<ReferrerRewarded, ReferredRewarded>(message)) return false;
  logLine(LogLevel::Debug, "referral",
          isAnyOf<ReferrerRewarded>(message) ? "reward paid to the referrer"
                                             : "reward paid to the referred player");
  return true;
}

// Has no handlers, so true just means that the parameter is listed as having no effect.
bool ParseQuizMessage(const Message& message) { return hasParameterIn(message, NoEffect::kQuiz); }

// The same kind of lookup, but it yields false as long as there is no main player.
bool ParseTaskMessage(const Message& message) {
  return ZELGameScene::getMainPlayer() && hasParameterIn(message, NoEffect::kTask);
}

bool ParseAuctionMessage(const Message& message) { return hasParameterIn(message, NoEffect::kAuction); }

// Changes nothing, so it can be called at any time, even before there is a scene.
bool ParseVoteMessage(const Message& message) { return hasParameterIn(message, NoEffect::kVote); }
