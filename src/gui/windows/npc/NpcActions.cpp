// What choosing an option of the NPC dialogue does. An action without a row does nothing.
#include <algorithm>

#include "gui/MissingWindows.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/NpcChoice.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/social/ZELGuiApplyConn.h"
#include "model/countries/CCountry.h"
#include "protocol/Gifts.h"
#include "protocol/Guilds.h"
#include "protocol/NpcServices.h"
#include "protocol/Quests.h"
#include "protocol/Send.h"
#include "protocol/Shops.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using namespace npcActions;
using A = NpcAction;
using Player = ZELMainPlayer;
using Effect = std::function<void(NpcChoice&)>;

// ---- Who may choose an option

enum class WithoutPlayer { Refused, Allowed, Ignored };

// Decides whether a row's effect may run. A row that names no guard gets a default one, whose
// empty condition lets everybody through.
struct Guard {
  std::function<bool(const Player&)> holds;  // empty: everybody may
  const char* refusal = nullptr;             // null: the choice is ignored in silence
  WithoutPlayer withoutPlayer = WithoutPlayer::Refused;

  // With a player, `holds` decides. Without one, Allowed lets the choice through, Refused stops it
  // and shows the refusal, and Ignored stops it in silence. This method shows the refusal itself,
  // so the caller only has to skip the effect.
  bool lets(const NpcChoice& choice) const {
    // The empty condition is tested first, because calling an empty std::function throws.
    if (!holds || (choice.player ? holds(*choice.player) : withoutPlayer == WithoutPlayer::Allowed))
      return true;
    if (refusal && (choice.player || withoutPlayer == WithoutPlayer::Refused)) choice.refuse(refusal);
    return false;
  }
};

constexpr char kNotKing[] = "Xin lỗi, bạn không phải Quốc vương!";
constexpr char kGiveUpQuestion[] = "Xác nhận từ bỏ chiếm đóng hiện tại không?";
// Inclusive: at level 15 a player may still enter a referrer, at level 16 no longer.
constexpr uint32_t kHighestReferredLevel = 15;

// Lets the choice through when there is no player, unlike a Guard written with just a condition
// and a refusal. Effects behind it therefore can't count on choice.player.
Guard kingOnly(const char* refusal) { return {&Player::IsKing, refusal, WithoutPlayer::Allowed}; }
// Has no refusal text, so the wrong sex gets no answer, and the dialogue stays open because
// closing it is part of the effect.
Guard sexOnly(int sex) {
  return {[sex](const Player& player) { return player.getSex() == sex; }};
}

// ---- Effects that many rows share

template <class Request>
Effect sends(Request request = {}) {
  // The request is made once, with the table, and copied into the effect, so each choice of the
  // option sends the same values. Whatever depends on the moment of choosing needs one of the
  // other helpers.
  return [request](NpcChoice&) { send(request); };
}

// Taking the type from the field converts a plain number in the table to what the request holds:
// sendsValue<GuildRankingRequest>(1) sends a value of 1 in the field's own type.
template <class Request>
Effect sendsValue(decltype(Request::value) value) {
  return sends(Request{.value = value});
}

// Reads the option's parameter when it is chosen, not when the table is built. The index counts
// from 0, so FreeItem with index 1 sends the second parameter. The cast narrows to the field's
// type, so a number too large for it doesn't arrive unchanged.
template <class Request>
Effect sendsParameter(size_t index = 0) {
  return [index](NpcChoice& choice) {
    send(Request{.value = static_cast<decltype(Request::value)>(choice.number(index))});
  };
}

// Nothing is sent until the name has been entered. The empty braces fill the request's first
// element, so that the name lands in the one after it, as a text of fixed size 32.
template <class Request>
Effect sendsName(const char* prompt) {
  return [prompt](NpcChoice& choice) {
    choice.askForName(prompt, [](const std::string& name) { send(Request{{}, fixedText<32>(name)}); });
  };
}

// The request is created and sent in the callback of the confirmation, not when the option is
// chosen. The effect stores the question and the button text as bare pointers, so they must
// outlive the table; string literals and constants do.
template <class Request>
Effect sendsIfConfirmed(const char* question, const char* buttons = kConfirmButtons) {
  return
      [question, buttons](NpcChoice& choice) { choice.confirm(question, buttons, [] { send(Request{}); }); };
}

// Puts the question and does no more: unlike sendsIfConfirmed, it attaches no request to the
// answer.
Effect asks(const char* text, const char* buttons = nullptr) {
  return [text, buttons](NpcChoice& choice) { choice.ask(text, buttons); };
}

Effect says(const char* line) {
  return [line](NpcChoice& choice) { choice.gui.AddClientSystemMessage(line); };
}

Effect logs(const char* line) {
  return [line](NpcChoice&) { logLine(LogLevel::Info, "npc", line); };
}

// Notes which view the coming answer belongs to. OnNpcAction clears the note before each choice
// and closing forgets it, so in a row this goes after `closes`. The ranking rows put it before the
// request, so that it is already set when an answer arrives.
Effect awaits(AwaitedView view) {
  return [view](NpcChoice& choice) { choice.dialog.awaitedView = view; };
}

// `opener` is a pointer to a member of the manager: opens(&Gui::AddBallot, 1) calls
// gui.AddBallot(1). Default arguments don't apply to calls through such a pointer, so a row has to
// spell out each one. The arguments are copied into the effect.
template <class Opener, class... Arguments>
Effect opens(Opener opener, Arguments... arguments) {
  return [=](NpcChoice& choice) { (choice.gui.*opener)(arguments...); };
}

// The arguments are what the window would show.
template <class... Arguments>
Effect opens(MissingWindow window, Arguments...) {
  // This overload is more specialized, so a MissingWindow lands here and not in the one for member
  // pointers. open has an empty body; in a row that begins with `closes`, closing the dialogue is
  // all the player sees.
  return [window](NpcChoice&) { open(window); };
}

// The fold over the comma runs the effects strictly from left to right. None can stop those after
// it, so a condition covers just the effect it wraps: inOrder(closes, withExactly(2, buyItem))
// closes the dialogue even if a parameter is absent, while withExactly(1, inOrder(closes, ...))
// then leaves it open.
template <class... Effects>
Effect inOrder(Effects... effects) {
  return [=](NpcChoice& choice) { (effects(choice), ...); };
}

// A different number of parameters skips the effect in silence; the player gets no message.
Effect withExactly(size_t parameters, Effect effect) {
  return [parameters, effect = std::move(effect)](NpcChoice& choice) {
    if (choice.params.size() == parameters) effect(choice);
  };
}

// Allows surplus parameters. It must ask for one more than the highest index its effect reads: an
// effect that uses params[1] needs 2.
Effect withAtLeast(size_t parameters, Effect effect) {
  return [parameters, effect = std::move(effect)](NpcChoice& choice) {
    if (choice.params.size() >= parameters) effect(choice);
  };
}

// It comes first in a row, because closing forgets the awaited list.
void closes(NpcChoice& choice) { choice.dialog.close(); }

// For a row whose guard does the whole work: TechResearcher tells those who aren't king so, and
// gives the king no reaction.
void doesNothing(NpcChoice&) {}

// ---- The table

struct Row {
  // Actions that share an effect and a guard share a row. rowOf takes the first row that lists an
  // action, so a second row for the same action would have no effect.
  std::vector<NpcAction> actions;
  Effect effect;
  Guard guard = {};
};

using Gui = ZELGameGuiManager;

// Rows whose option ends the talk begin with `closes`. Page and PageWithArgument don't, because
// they add their text to this very dialogue.
std::vector<Row> pageAndWindowRows() {
  return {
      {{A::Close, A::Close16, A::Close17, A::Close18, A::GiveGift, A::ManageSalary, A::ManageTickets,
        A::ManageTopUp},
       closes},
      {{A::Page}, withAtLeast(1, [](NpcChoice& c) { c.dialog.AddDialog(c.params[0]); })},
      {{A::PageWithArgument},
       withAtLeast(2, [](NpcChoice& c) { c.dialog.AddDialogEx(c.params[0], c.params[1]); })},
      {{A::CallScript}, withAtLeast(1, [](NpcChoice& c) { c.dialog.ExecuteScriptAction(c.params[0]); })},
      {{A::Trade, A::TradeRepair, A::TradeRepairByGold}, inOrder(closes, openShop)},
      {{A::MakeItem, A::MakeFood, A::MakeSocket, A::MakeDrug, A::ModifyAttributes, A::Rebind, A::ChangeMaker,
        A::AddMaker, A::ModifySoul, A::LevelSoulChain, A::ModifyGreatSoul, A::ModifySkill, A::EquipRound,
        A::ModifyHorseGear, A::Make162, A::Make163, A::LevelGear},
       openCrafting},
      {{A::ChangeItem, A::UpgradeItem, A::ChangeCard, A::MakeCard, A::DismantleItem}, closeUnlessCrafting},
      {{A::OpenStorage}, inOrder(closes, opens(&Gui::AddSavingBoxDlg))},
      {{A::Hair}, opens(&Gui::AddHairDlg)},
      {{A::Head}, opens(&Gui::AddHeadListDlg)},
      {{A::ClothColor}, inOrder(closes, says("Xin lỗi, bạn chưa mặc y phục"))},
      {{A::Salary}, inOrder(closes, opens(MissingWindow::AddSalary))},
      {{A::SendMail}, opens(&Gui::AddSendMailDlg, true)},
      {{A::ReceiveMail}, opens(&Gui::AddRecvMailDlg, true)},
      {{A::Auction}, opens(MissingWindow::AddAuctionDlg)},
      {{A::GoldExchange}, inOrder(closes, openGoldExchange)},
      {{A::GiftCard}, inOrder(closes, opens(MissingWindow::AddInputBoxFiveDialog))},
      {{A::DismantleTemple}, dismantleTemple},
      {{A::ReplaceTempleBricks}, replaceTempleBricks},
      {{A::TempleRanking}, showTempleRanking},
  };
}

// The small lambdas up front serve one row each and keep the table readable. They run when an
// option is chosen, so they see that choice's parameters and player.
std::vector<Row> playerRows() {
  // The first parameter is the object and the second the count: 501 and 3 ask for three pieces of
  // object 501. The row wraps this in withExactly(2, ...), so both are there.
  const auto buyItem = [](NpcChoice& c) {
    send(BuyObjectRequest{.objectId = c.number(0), .count = c.number(1)});
  };
  // The row has no guard, so the player may be null here; the dialogue then closes and nothing is
  // sold.
  const auto sellHorse = [](NpcChoice& c) {
    if (c.player) c.player->SellHorse();
  };
  // Sends nothing itself. The box gets the code of this choice along with the prompt.
  const auto askForReferrer = [](NpcChoice& c) {
    c.gui.AddInputBox("Vui lòng nhập tên người giới thiệu:", c.code(), nullptr);
  };
  // The rate is just part of the prompt: nothing here checks or converts the amount entered.
  const auto askForBribe = [](NpcChoice& c) {
    c.gui.AddMoneyInputBox("Nhập số Bạc hối lộ: (1 Đĩnh tẩy 50 điểm PK)", c.code(), nullptr);
  };
  // Already an effect, not a lambda. It takes the MissingWindow overload of `opens`, which drops
  // both texts.
  const auto askForBail = opens(MissingWindow::AddNameMoneyInputDlg, "Nhập tên người bảo lãnh chữa bệnh",
                                "Nhập số Bạc (hai lượng một phút)");
  const auto refuseWithoutMerit = [](NpcChoice& c) {
    c.refuse(
        "Đừng cản trở công vụ! Một chút công huân cũng không có! Còn muốn đổi kinh nghiệm! Vệ binh mau bắt "
        "hắn lại!!");
  };
  // Mind how the wrappers nest: the gift rows close the dialogue even if the number of parameters
  // is wrong, SellPet closes it only if the number is right. The guard of the horse training rows
  // keeps the default for an absent player, so its refusal is shown then too.
  return {
      {{A::QuestCommand}, inOrder(closes, sendQuestCommand)},
      {{A::CheckValidQuests}, inOrder(closes, sends<ValidQuestsRequest>())},
      {{A::BuyItem}, inOrder(closes, withExactly(2, buyItem))},
      {{A::BuyStorageChest},
       inOrder(closes, sends(BuyObjectRequest{.objectId = BuyObjectRequest::kStorageChest, .count = 1}))},
      {{A::BuyMonthCard}, inOrder(closes, offerMonthCard)},
      {{A::FreeGold}, sendsValue<FreeGiftRequest>(0)},
      {{A::FreeItem}, withAtLeast(2, sendsParameter<FreeGiftRequest>(1))},
      {{A::QueryFreeGold}, sends<FreeGoldQuery>()},
      {{A::GiftDetail}, inOrder(closes, withExactly(1, sendsParameter<GiftDetailRequest>()))},
      {{A::GiftPrize}, inOrder(closes, withExactly(1, sendsParameter<GiftPrizeRequest>()))},
      {{A::GiftWinners}, inOrder(closes, withExactly(1, sendsParameter<GiftWinnersRequest>()))},
      {{A::Lottery}, inOrder(closes, sends<LotteryRequest>())},
      {{A::Marry}, inOrder(closes, sendsValue<MarriageRequest>(0))},
      {{A::Competition}, sends<CompetitionRequest>()},
      {{A::Rebirth}, sends<RebirthRequest>()},
      {{A::MoreExperience}, sends<MoreExperienceRequest>()},
      {{A::GraceToExperience}, asks("Đổi điểm văn tài lấy kinh nghiệm thành công")},
      {{A::MeritToExperience}, refuseWithoutMerit},
      {{A::EnterBattle}, asks("Truyền tống đến chiến trường")},
      {{A::DragonSpirit}, sends<DragonSpiritRequest>()},
      {{A::TigerSpirit}, sends<TigerSpiritRequest>()},
      {{A::ReturnTempleBricks}, inOrder(closes, sends<ReturnTempleBricksRequest>())},

      {{A::SellHorse}, inOrder(closes, sellHorse)},
      {{A::HorseTraining1, A::HorseTraining2, A::HorseTraining3, A::FreeHorseTraining},
       trainHorse,
       {[](const Player& player) { return player.mountId() != 0; },
        "Bạn không có ngựa! Làm sao huấn luyện?"}},
      {{A::BuyPet}, inOrder(closes, withExactly(1, sendsParameter<BuyCartoonPetRequest>()))},
      {{A::SellPet}, withExactly(1, inOrder(closes, sendsParameter<SellCartoonPetRequest>()))},

      {{A::FoundSchool}, inOrder(closes, sends<FoundSchoolRequest>())},
      {{A::MasterTribute}, inOrder(closes, collectMasterTribute)},
      {{A::ApprenticeTribute}, inOrder(closes, payApprenticeTribute)},
      {{A::Recommend}, askForReferrer},
      {{A::EnterReferrer}, closes, {[](const Player& player) {
         // The guard has no refusal text, so for a higher level the option does nothing visible
         // and the dialogue stays open.
         return player.level() <= kHighestReferredLevel;
       }}},
      {{A::ReferredReward},
       inOrder(closes, logs("Yêu cầu [Nhận] phần thưởng người giới thiệu [Tra cứu]"),
               sendsValue<ReferredRewardRequest>(0))},
      {{A::ReferrerReward},
       inOrder(closes, logs("Yêu cầu phần thưởng người giới thiệu [Tra cứu]"),
               sendsValue<ReferrerRewardRequest>(0))},

      {{A::PrisonRelease}, inOrder(closes, sends<PrisonReleaseRequest>())},
      {{A::LeavePrison}, inOrder(closes, sends<LeavePrisonRequest>())},
      {{A::Bribe}, inOrder(closes, askForBribe)},
      {{A::Bail}, inOrder(closes, askForBail)},

      {{A::MaleHotSpring}, inOrder(closes, sends<EnterMaleHotSpringRequest>()), sexOnly(0)},
      {{A::FemaleHotSpring}, inOrder(closes, sends<EnterFemaleHotSpringRequest>()), sexOnly(1)},
      {{A::LeaveHotSpring}, inOrder(closes, sends<LeaveHotSpringRequest>())},
      {{A::AskOpenInstance},
       inOrder(closes, asks("Bạn có chắc chắn muốn mở phụ bản không?", kConfirmButtons))},
      {{A::OpenInstance}, inOrder(closes, sendsParameter<OpenInstanceRequest>())},
      {{A::EnterInstance}, inOrder(closes, sendsParameter<EnterInstanceRequest>())},
      {{A::LeaveInstance}, inOrder(closes, sends<LeaveInstanceRequest>())},
      {{A::JoinRace}, inOrder(closes, sends<JoinRaceRequest>())},
      {{A::WithdrawFromRace},
       inOrder(closes, sendsIfConfirmed<WithdrawFromRaceRequest>("Xác nhận muốn hủy đăng ký cuộc đua xe đạp?",
                                                                 kAgreeButtons))},
      {{A::NextRace}, inOrder(closes, sendsParameter<NextRaceRequest>())},
  };
}

std::vector<Row> guildAndFamilyRows() {
  // A first parameter of 1 opens the page for families; any other number opens the one for guilds.
  const auto applyToJoin = [](NpcChoice& c) {
    c.gui.AddApplyConn()->setActiveTab(c.number(0) == 1 ? GroupKind::Family : GroupKind::Guild);
  };
  // The country and world rankings use the same request, with 0 for the country and 1 for the
  // world; the awaited view set just before keeps the two apart. The give-up rows differ: the
  // guild's sends its request once confirmed, the family's just puts the question. For an absent
  // player, FamilyGiveUp goes ahead while FamilyTownExperience stays silent.
  return {
      {{A::FoundGuild, A::FoundFamily}, inOrder(closes, foundGuildOrFamily)},
      {{A::ApplyToJoin}, applyToJoin},
      {{A::GuildElection}, inOrder(closes, opens(&Gui::AddBallot, 0))},
      {{A::FamilyElection}, inOrder(closes, opens(&Gui::AddBallot, 1))},
      {{A::DonateToGuild}, donateToGuild},
      {{A::QueryGuildFunds}, queryGuildFunds},
      {{A::AttackTown}, sendsParameter<AttackTownRequest>()},
      {{A::TownTax}, sends<TownTaxRequest>()},
      {{A::NpcProtectionFee}, collectProtectionFee},
      {{A::WarOperation}, runWarOperation},
      {{A::GuildGiveUp}, sendsIfConfirmed<GuildGiveUpCityRequest>(kGiveUpQuestion)},
      {{A::FamilyGiveUp},
       asks(kGiveUpQuestion, kConfirmButtons),
       {&Player::IsSeptLeader, "Bạn không phải tộc trưởng, không có quyền từ bỏ!", WithoutPlayer::Allowed}},
      {{A::FamilyBuff}, asks("Nhận BUFF gia tộc")},
      {{A::FamilyExperience}, inOrder(closes, collectFamilyExperience)},
      {{A::FamilyTownExperience},
       asks("Nhờ quý bang đã bảo vệ thành công sự an định của địa phương, bạn và thành viên gia tộc có thể "
            "nhận một lần phần thưởng kinh nghiệm. Bạn có chắc chắn muốn nhận bây giờ không?",
            kSummonButtons),
       {&Player::IsSeptLeader, "Xin lỗi, bạn không phải tộc trưởng, không có quyền nhận!",
        WithoutPlayer::Ignored}},
      {{A::CountryFamilyRanking},
       inOrder(awaits(AwaitedView::CountryFamilyRanking), sendsValue<FamilyRankingRequest>(0))},
      {{A::WorldFamilyRanking},
       inOrder(awaits(AwaitedView::WorldFamilyRanking), sendsValue<FamilyRankingRequest>(1))},
      {{A::CountryGuildRanking},
       inOrder(awaits(AwaitedView::CountryGuildRanking), sendsValue<GuildRankingRequest>(0))},
      {{A::WorldGuildRanking},
       inOrder(awaits(AwaitedView::WorldGuildRanking), sendsValue<GuildRankingRequest>(1))},
      {{A::ListOccupiers}, listOccupiers},
  };
}

// The salary rows keep the default guard for an absent player and show their refusal, whereas rows
// with kingOnly go ahead. CountryStorage sets its awaited view last, since the `closes` at its
// start would wipe an earlier one. The calls through CCountry::Singleton sit in lambdas, so the
// pointer is read at each choice and not when the table is built.
std::vector<Row> countryRows() {
  return {
      {{A::EmperorSalary},
       asks("Bệ hạ, ngài có chắc chắn muốn nhận bây giờ không?", kReceiveButtons),
       {&Player::IsEmperor, "Xin lỗi, bạn không phải Hoàng đế, không có quyền nhận!"}},
      {{A::KingSalary},
       asks("Quốc vương bệ hạ, ngài có chắc chắn muốn nhận bây giờ không?", kReceiveButtons),
       {&Player::IsKing, "Xin lỗi, bạn không phải Quốc vương, không có quyền nhận!"}},
      {{A::MarshalSalary},
       asks("Đại nhân Nguyên soái, ngài có chắc chắn muốn nhận bây giờ không?", kReceiveButtons),
       {&Player::IsYuanshuai, "Xin lỗi, bạn không phải Nguyên soái, không có quyền nhận!"}},
      {{A::ChancellorSalary},
       asks("Đại nhân Tể tướng, ngài có chắc chắn muốn nhận bây giờ không?", kReceiveButtons),
       {&Player::IsZaixiang, "Xin lỗi, bạn không phải Tể tướng, không có quyền nhận!"}},
      {{A::FirstConstableSalary, A::SecondConstableSalary},
       asks("Đại nhân Bộ đầu, ngài có chắc chắn muốn nhận bây giờ không?", kReceiveButtons),
       {&Player::IsCatcher, "Xin lỗi, bạn không phải Bộ đầu, không có quyền nhận!"}},
      {{A::FirstCensorSalary, A::SecondCensorSalary},
       asks("Đại nhân Ngự sử, ngài có chắc chắn muốn nhận bây giờ không?", kReceiveButtons),
       {&Player::IsDiplomat, "Xin lỗi, bạn không phải Ngự sử đại phu, không có quyền nhận!"}},

      {{A::ChangeCountry}, opens(&Gui::AddChangeCountryDialog)},
      {{A::ChangeCountryBySalary}, opens(MissingWindow::AddChangeCountrySalaryDialog)},
      {{A::ChangeWarField},
       inOrder(opens(&Gui::AddChangeWarFieldDialog), sendsValue<WarFieldListRequest>(0))},
      {{A::ChooseWarField},
       inOrder(opens(&Gui::AddChoiceWarFieldDialog), sendsValue<WarFieldListRequest>(1)),
       {&Player::IsKing, "Xin lỗi, không phải Quốc vương không thể phát lệnh này!"}},
      {{A::WarQuery},
       inOrder(opens(&Gui::AddCountryWarQueryDialog), sendsValue<WarQueryRequest>(0),
               sendsValue<WarQueryRequest>(1), sendsValue<WarQueryRequest>(2))},
      {{A::CounterAttack},
       opens(&Gui::AddAntiDareCountryDlg, COUNTRYLIST_USAGE(0)),
       kingOnly("Xin lỗi, chỉ có Quốc vương mới có thể xin phản công!")},
      {{A::RequestAlliance}, opens(&Gui::AddAntiDareCountryDlg, COUNTRYLIST_USAGE(1)), kingOnly(kNotKing)},
      {{A::EndAlliance}, endAlliance, kingOnly(kNotKing)},
      {{A::QueryAlly},
       inOrder(awaits(AwaitedView::Ally), [](NpcChoice&) { CCountry::QuestAllyCountryInfo(); })},
      {{A::WeakCountries}, inOrder(closes, sends<WeakCountriesRequest>())},

      {{A::QueryTax},
       inOrder(awaits(AwaitedView::Tax), [](NpcChoice&) { CCountry::Singleton->RuquestTax(); })},
      {{A::QueryTreasury},
       inOrder(awaits(AwaitedView::Treasury),
               [](NpcChoice&) { CCountry::Singleton->RequestCountrySaveBox(); })},
      {{A::CountryStorage},
       inOrder(
           closes, opens(MissingWindow::AddCountrySaveingBoxDlg), [](NpcChoice& c) { c.gui.AddItem(); },
           awaits(AwaitedView::CountryStorage))},
      {{A::TechResearcher}, doesNothing, {&Player::IsKing, kNotKing, WithoutPlayer::Ignored}},
      {{A::Appoint}, appoint},
      {{A::SilencePlayer},
       sendsName<SilencePlayerRequest>("Vui lòng nhập tên người chơi muốn cấm ngôn:"),
       kingOnly("Chỉ có Quốc vương mới có thể sử dụng cấm ngôn!")},
      {{A::ImprisonPlayer},
       sendsName<ImprisonPlayerRequest>("Vui lòng nhập tên người chơi bạn muốn khóa:"),
       kingOnly("Chỉ có Quốc vương mới có thể khóa người chơi!")},

      {{A::FoundArmy},
       inOrder(sends<GeneralCandidatesRequest>(), opens(&Gui::AddCreateArmy)),
       {[](const Player& player) { return player.IsCityLeader() || player.IsKing(); },
        "Xin lỗi, bạn không phải Thành chủ!"}},
      {{A::LeaveArmy},
       sendsIfConfirmed<LeaveArmyRequest>("Xác nhận rời khỏi quân đội không?"),
       {&Player::IsArmyer, "Bạn chưa gia nhập quân đội nào!", WithoutPlayer::Allowed}},
      {{A::ListArmies}, inOrder(awaits(AwaitedView::CityArmies), sendsValue<ArmyListRequest>(1))},
      {{A::ArmyDetail},
       withAtLeast(1, inOrder(awaits(AwaitedView::ArmyDetail), sendsParameter<ArmyDetailRequest>()))},
      {{A::RecruitCaptain},
       sendsName<RecruitCaptainRequest>("Chiêu mộ đội trưởng:"),
       {&Player::IsGen, "Xin lỗi, bạn không phải Tướng quân!", WithoutPlayer::Allowed}},
      {{A::ArmyLevel}, sendsParameter<ArmyLevelRequest>(), kingOnly(kNotKing)},
      {{A::QueryGeneralRank}, inOrder(closes, awaits(AwaitedView::GeneralRank), sends<GeneralRankRequest>())},
  };
}

// Finds the row by a linear search through the tables in the order listed; null means that the
// action has no row.
const Row* rowOf(NpcAction action) {
  // Static, so the tables are built once, on the first choice. They aren't changed afterwards,
  // which keeps the returned pointers valid for later use.
  static const std::vector<Row> kTables[] = {pageAndWindowRows(), playerRows(), guildAndFamilyRows(),
                                             countryRows()};
  for (const std::vector<Row>& table : kTables)
    for (const Row& row : table)
      if (std::ranges::count(row.actions, action) > 0) return &row;
  return nullptr;
}

}  // namespace

void ZELGuiNpcDialog::OnNpcAction(int tag) {
  // Cleared even if the tag turns out to be invalid, so an answer to an earlier option is no
  // longer awaited once another one is chosen.
  awaitedView = AwaitedView::None;
  // The tag is an index into the options: with three of them 0 to 2 pass, while -1 and 3 are
  // ignored.
  if (tag < 0 || static_cast<size_t>(tag) >= actions.size()) return;
  const stAction& option = actions[static_cast<size_t>(tag)];
  // The player may be null here; that case is left to the guard of the row and to effects that
  // check for it.
  NpcChoice choice{*this, *ZELGameGuiManager::getInstance(), ZELGameScene::getMainPlayer(), option.action,
                   option.params};
  // The order matters: the guard is asked only if there is a row, and the effect runs only if the
  // guard agrees. A refusal has been shown by then, so nothing is left to do in the other case.
  if (const Row* row = rowOf(choice.action); row && row->guard.lets(choice)) row->effect(choice);
}
