/*
 * Carries out the option a player picked in an NPC dialogue. The functions in npcActions take an
 * NpcChoice, read its parameters through number(), check on the client what they can, such as
 * money, rank or guild, and then send a request, open a window or show a box. An early way out
 * goes through refuse(), while confirm() holds a request back until the player agrees. They keep
 * no state here between calls: listOccupiers leaves a note in the dialogue's awaitedView, which
 * the page that prints the reply compares before it shows anything.
 */
#include "gui/windows/npc/NpcChoice.h"

#include <cstdlib>

#include "gui/MissingWindows.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/rankings/ZELGuiProgressBarDlg.h"
#include "gui/windows/rankings/ZELGuiTopDialog.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "model/countries/CCountry.h"
#include "protocol/Guilds.h"
#include "protocol/Items.h"
#include "protocol/NpcServices.h"
#include "protocol/Quests.h"
#include "protocol/Send.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

constexpr int kFirstButton = 1, kLongestName = 31;

// Null when there is no scene, otherwise whatever the search returns. Both callers test the
// pointer before they read a type id from it.
const ZELNpc* talkingNpc(const NpcChoice& choice) {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  return scene ? scene->FindNpcByID(choice.dialog.talkingNpcId) : nullptr;
}

void log(const char* line) { logLine(LogLevel::Info, "npc", line); }

}  // namespace

// Reads decimal digits up to the first other character, so "12abc" gives 12. The result is then
// cut to 32 bits, so "-1" comes out as 4294967295, not as 0.
uint32_t NpcChoice::number(size_t index) const {
  return index < params.size() ? static_cast<uint32_t>(std::strtoll(params[index].c_str(), nullptr, 10)) : 0;
}

void NpcChoice::refuse(const char* reason) const { ZELGameGuiManager::tellPlayer(reason); }

void NpcChoice::ask(const std::string& text, const char* buttons) const {
  gui.AddMessageBox(text.c_str(), code(), nullptr, buttons, true);
}

// The callback is moved into the lambda because the answer may come after this function has
// returned. Whatever it captures must therefore still be valid then, so callers capture by value.
// Any button other than 1 drops the request without a word.
void NpcChoice::confirm(const std::string& question, const char* buttons,
                        std::function<void()> agreed) const {
  const auto answered = [agreed = std::move(agreed)](int button) {
    if (button == kFirstButton) agreed();
  };
  gui.AddMessageBox(question.c_str(), answered, buttons, true);
}

void NpcChoice::askForName(const char* prompt, std::function<void(const std::string&)> entered) const {
  gui.AddInputBox(prompt, std::move(entered), kLongestName);
}

// Adds up stack counts from the bag and its sub-bags; items in other places are left out. With 700
// in the bag and 500 in a sub-bag the result is 1200.
uint32_t CountBagObjectsOfKind24(const ZELMainPlayer* player) {
  if (!player) return 0;
  uint32_t copper = 0;
  for (const auto& [id, item] : player->items()) {
    if (item.location.type != LocationType::Bag && item.location.type != LocationType::SubBag) continue;
    const _ObjectBase* base = ZELTableManager::getInstance()->getObjectBase(item.baseId);
    // An item whose base is not in the table has no known kind, so it adds nothing.
    if (base && base->kind == ItemKind::Silver) copper += item.count;
  }
  return copper;
}

namespace npcActions {

// ---- Windows

void openShop(NpcChoice& choice) {
  if (ZELGuiNpcTrade* shop = choice.gui.AddNpcTrade(static_cast<unsigned>(choice.code())))
    shop->SetParam(choice.params);
}

// The dialogue is closed before the crafting window is added. The action code is narrowed to 8
// bits, so an action routed here needs a code of at most 255 to arrive unchanged.
void openCrafting(NpcChoice& choice) {
  choice.dialog.close();
  if (ZELGuiNpcMake* window = choice.gui.AddNpcMake(static_cast<uint8_t>(choice.code())))
    window->LoadData(choice.params, false);
}

// The dialogue stays open as long as a crafting window exists.
void closeUnlessCrafting(NpcChoice& choice) {
  if (!choice.gui.window<ZELGuiNpcMake>()) choice.dialog.close();
}

void foundGuildOrFamily(NpcChoice& choice) {
  choice.gui.AddWorldConn(nullptr);
  // Any action other than FoundGuild is treated as founding a family, so a new action routed here
  // needs its own branch.
  if (choice.action == NpcAction::FoundGuild)
    ZELGuiWorldConn::RequestCreateUnion();
  else
    ZELGuiWorldConn::RequestCreateSept();
}

void openGoldExchange(NpcChoice& choice) {
  // Clears the local point count before asking. offerMonthCard reads the same count, so until it
  // is set again the player is told there are no points.
  if (choice.player) choice.player->SetPointNum(0);
  send(GoldExchangeQuery{});
  open(MissingWindow::AddGoldExchangeDlg);
}

// ---- The player's own affairs

void sendQuestCommand(NpcChoice& choice) {
  // Needs exactly three parameters, in the order word, id, step, which differs from the order in
  // the message: {"go", "12", "3"} sends id 12, word "go", step 3.
  if (choice.params.size() != 3) return;
  send(QuestCommand{.id = choice.number(1),
                    .word = fixedText<16>(choice.params[0]),
                    .step = static_cast<uint8_t>(choice.number(2))});
}

void trainHorse(NpcChoice& choice) {
  constexpr uint32_t kPrices[] = {1000, 2000, 5000}, kFreeGrade = 4;
  // The free training skips the price table; its grade, 4, would lie outside it.
  if (choice.action == NpcAction::FreeHorseTraining) {
    send(HorseTrainingRequest{.value = kFreeGrade});
    return;
  }
  // The paid actions must have consecutive codes from HorseTraining1, since their distance from it
  // is both the index into kPrices and the grade sent. The code one above HorseTraining1 gives
  // grade 1 and the price 2000. An action added beyond the third needs a price too, or the index
  // runs past the table.
  const auto grade = static_cast<uint32_t>(choice.code() - static_cast<int>(NpcAction::HorseTraining1));
  if (CountBagObjectsOfKind24(choice.player) > kPrices[grade]) {
    send(HorseTrainingRequest{.value = grade});
  } else {
    choice.refuse("Bạc trên người không đủ rồi! Hãy kiếm thêm chút tiền rồi quay lại nhé");
  }
}

void offerMonthCard(NpcChoice& choice) {
  constexpr int kPrice = 18;
  if (!choice.player) return;
  // Three cases: 18 points or more ask for confirmation, 1 to 17 name the shortfall, and 0 or less
  // say there are no points. No request is sent from here.
  const int points = choice.player->GetPointNum();
  if (points >= kPrice) {
    choice.ask(textf("Bạn mua dịch vụ Gói tháng game cho %s sẽ khấu trừ %d điểm từ tài khoản, hiệu quả kéo "
                     "dài 30 ngày, bạn có chắc chắn muốn làm vậy không?",
                     choice.player->m_name.c_str(), kPrice),
               kConfirmButtons);
  } else if (points > 0) {
    choice.ask(textf("Gói tháng cần %d điểm, bạn chỉ có %d điểm, không đủ chi trả", kPrice, points));
  } else {
    choice.ask("Bạn không có điểm, không thể mua gói tháng");
  }
}

// For both tributes the parameter is 0 for a query and 1 to collect or pay.
void collectMasterTribute(NpcChoice& choice) {
  if (!choice.player) return;
  // A missing or unreadable parameter reads as 0 and so counts as a query. Numbers other than 0
  // and 1 do nothing.
  if (choice.number(0) == 1) {
    log("Với tư cách Sư phụ -- [Nhận] -- Tiến cống");
    send(MasterTributeRequest{.value = 1});
  } else if (choice.number(0) == 0) {
    log("Với tư cách Sư phụ -- [Tra cứu] -- Tiến cống");
    send(MasterTributeRequest{.value = 0});
    open(MissingWindow::AddMasterBountyDlg);
  }
}

void payApprenticeTribute(NpcChoice& choice) {
  if (!choice.player) return;
  if (choice.number(0) == 1) {
    log("Với tư cách Đệ tử -- [Thực hiện] -- Tiến cống");
    // Paying is sent as 2, although the parameter that asks for it is 1.
    send(ApprenticeTributeRequest{.value = 2});
  } else if (choice.number(0) == 0) {
    log("Với tư cách Đệ tử -- [Tra cứu] -- Tiến cống");
    send(ApprenticeTributeRequest{.value = 0});
    open(MissingWindow::AddPrenticeBountyDlg);
  }
}

// ---- Guild and family

void donateToGuild(NpcChoice& choice) {
  if (g_myUnionName.empty()) return choice.refuse("Bạn chưa gia nhập bang hội, không thể quyên góp!");
  // The box knows this code and sends the donation itself.
  choice.gui.AddMoneyInputBox(
      "Quyên góp cho bang hội hai mươi lượng có thể nhận một điểm công huân, bạn muốn quyên góp bao nhiêu "
      "Bạc cho bang hội?",
      choice.code(), nullptr);
}

void queryGuildFunds(NpcChoice& choice) {
  if (g_myUnionName.empty()) return choice.refuse("Bạn chưa gia nhập bang hội!");
  send(GuildFundsQuery{});
}

void collectFamilyExperience(NpcChoice& choice) {
  if (!choice.player) return;
  log("Yêu cầu nhận kinh nghiệm gia tộc phổ thông");
  send(FamilyExperienceRequest{});
}

void collectProtectionFee(NpcChoice& choice) {
  if (const ZELNpc* npc = talkingNpc(choice)) send(NpcProtectionFeeRequest{.value = npc->GetTypeID()});
}

void runWarOperation(NpcChoice& choice) {
  enum Operation : uint32_t { kGuildWar = 1, kWarChoice0, kWarChoice1, kNpcClaim0, kNpcClaim1, kBetray };
  const uint32_t operation = choice.number(0);
  // The paired operations are sent as 0 or 1 by subtracting the first of each pair: 3 gives war
  // choice 1, and 4 gives claim kind 0. Each pair must stay adjacent in the enum. A missing
  // parameter reads as 0 and falls to the default.
  switch (operation) {
    case kGuildWar: send(GuildWarRequest{}); break;
    case kWarChoice0:
    case kWarChoice1:
      send(GuildWarChoiceRequest{.value = static_cast<uint8_t>(operation - kWarChoice0)});
      break;
    case kNpcClaim0:
    case kNpcClaim1:
      if (const ZELNpc* npc = talkingNpc(choice))
        send(NpcClaimRequest{.kind = static_cast<uint8_t>(operation - kNpcClaim0),
                             .npcTypeId = npc->GetTypeID()});
      break;
    case kBetray:
      choice.confirm("Bạn có chắc chắn muốn phản quốc và chấp nhận trừng phạt không?", kConfirmButtons,
                     [] { send(BetrayCountryRequest{}); });
      break;
    default: break;
  }
}

void listOccupiers(NpcChoice& choice) {
  enum Kind : uint32_t { kCities = 1, kTerritories, kCountries };
  const uint32_t kind = choice.number(1);
  if (kind == kCities) {
    // Set before the request goes out, because the page for the reply ignores a list that isn't
    // the awaited one.
    choice.dialog.awaitedView = AwaitedView::HeldCities;
    send(HeldCitiesRequest{});
  } else if (kind == kTerritories) {
    choice.dialog.awaitedView = AwaitedView::HeldTerritories;
    send(HeldTerritoriesRequest{});
  } else if (kind == kCountries) {
    send(CountryOccupiersRequest{});
  }
}

// ---- The country

void endAlliance(NpcChoice& choice) {
  uint32_t ally = 0;
  // The name is looked up only if an ally was found, so an empty name covers both having no ally
  // and having one without a name.
  const std::string name = CCountry::Singleton->GetAllyCountry(ally) ? CCountry::Singleton->nameOf(ally) : "";
  if (name.empty()) return choice.refuse("Xin lỗi, nước ta vẫn chưa có đồng minh!");
  // The id is captured by value, so the request ends the alliance with the country named in the
  // question, even if the ally has changed by the time of the answer.
  choice.confirm(textf("Xác nhận chấm dứt quan hệ đồng minh với %s không?", name.c_str()), kConfirmButtons,
                 [ally] { send(EndAllianceRequest{.value = ally}); });
}

// The second parameter names an office: 3 and 4 in a city, 5 to 18 in the country. Odd numbers ask for a
// name; even ones vacate the office.
void appoint(NpcChoice& choice) {
  constexpr uint32_t kAppointCityOfficer = 3, kDismissCityOfficer = 4, kDismissCityLord = 6;
  constexpr uint32_t kFirstOfKing = 5, kFirstDismissal = 8, kLastOfKing = 18;
  if (choice.params.size() < 2) return;
  const uint32_t office = choice.number(1);
  // These rank checks are skipped when there is no player. Offices 5 to 18 need the king, 3 and 4
  // the city's leader.
  if (const ZELMainPlayer* player = choice.player) {
    if (office >= kFirstOfKing && office <= kLastOfKing && !player->IsKing())
      return choice.refuse("Xin lỗi, ngài không phải Quốc vương!");
    if ((office == kAppointCityOfficer || office == kDismissCityOfficer) && !player->IsCityLeader())
      return choice.refuse("Xin lỗi, ngài không phải Thành chủ!");
  }

  if (office == kDismissCityOfficer) {
    send(DismissCityOfficerRequest{});
  } else if (office == kDismissCityLord) {
    send(DismissCityLordRequest{});
  } else if (office >= kFirstDismissal && office <= kLastOfKing && office % 2 == 0) {
    // Turns the even numbers from 8 to 18 into indexes 0 to 5: office 12 gives (12 - 8) / 2 = 2.
    // Office 6 is even too, but has its own request and must be caught before this.
    send(OfficeAppointment{}, OfficeAppointment::idFor(static_cast<uint8_t>((office - kFirstDismissal) / 2)));
  } else {
    choice.gui.AddInputBox(choice.params[0].c_str(), 0, nullptr);
  }
}

// ---- The Imperial Temple

constexpr float kTempleWorkSeconds = 3;

void dismantleTemple(NpcChoice& choice) {
  if (auto* bar = choice.gui.AddDlgProgressBar(PROGRESSBAR_DISMANTLE))
    bar->StartCountDown(kTempleWorkSeconds);
}

void replaceTempleBricks(NpcChoice& choice) {
  constexpr uint32_t kFirstBrickState = 481, kLastBrickState = 485;
  bool carriesBricks = false;
  // Any one of the five states 481 to 485 is enough. Without a player the loop never runs, which
  // ends in the same refusal as carrying no bricks.
  for (uint32_t state = kFirstBrickState; choice.player && state <= kLastBrickState; ++state)
    carriesBricks |= choice.player->hasState(state);
  if (!carriesBricks)
    return ZELGameGuiManager::tellPlayer(
        "Trên người bạn không mang theo tài nguyên Gạch Thái Miếu! Vui lòng tháo dỡ tài nguyên Thái Miếu "
        "trước");
  if (auto* bar = choice.gui.AddDlg2ProgressBar(PROGRESSBAR_REPLACE)) bar->StartCountDown(kTempleWorkSeconds);
}

void showTempleRanking(NpcChoice& choice) {
  // Works as a toggle: a visible board is hidden, while an absent or hidden one leads to the call
  // below.
  if (auto* board = choice.gui.window<ZELGuiTopDialog>(); board && board->isVisible()) return board->hide();
  choice.gui.AddTaiMiaoTopDialog();
}

}  // namespace npcActions
