/*
 * Turns a table of option kinds into entries of an NPC's dialogue page. A row pairs the name of a
 * script function with the action that its option carries and a recipe for the parameters stored
 * beside it. The script layer makes a Lua function from each row that isn't kept out of scripts,
 * and hands that row to addOption when the script calls it. addOption builds the parameters from
 * the label and the arguments behind it, settles action and colour, and lets the dialogue create
 * the visible row and its record.
 */
#include "gui/windows/npc/NpcOptions.h"

#include <algorithm>

#include "core/text/FixedText.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"

namespace {

using Param = OptionBuilder::Param;
using Params = std::array<Param, 4>;

// Counts bytes, not letters. Accented Vietnamese letters take two or three bytes in UTF-8, so
// fewer than 31 of them fit.
constexpr size_t kShortTextBytes = 31;

// Places left out of a recipe become Param::None, the enumeration's zero value, which ends the
// list in addOption. So kLabel stores exactly one parameter.
constexpr Params kLabel{Param::Label}, kText{Param::Text}, kUnsigned{Param::Unsigned}, kSigned{Param::Signed};
constexpr Params kThreeTexts{Param::Text, Param::Text, Param::Text};
constexpr Params kFourTexts{Param::Text, Param::Text, Param::Text, Param::Text};
// The label is stored last but uses up no argument: a call with (label, a, b) stores a, b, label.
constexpr Params kTwoTextsAndLabel{Param::Text, Param::Text, Param::Label};
// With the arguments ("X", 123) this stores "X" and "12".
constexpr Params kLabelAndTwoDigits{Param::Label, Param::TwoDigits};
constexpr Params kQuestCommand{Param::ShortText, Param::Unsigned, Param::Unsigned};  // word, quest id, step

using enum OptionBuilder::Flags;
using enum NpcAction;

// For a number that they don't know, these two leave the action at its initial value.
NpcAction attackAction(int32_t index) {
  constexpr NpcAction kByIndex[] = {LaunchAttack0, LaunchAttack1, LaunchAttack2};
  // The bounds are tested before the array is read, so a negative or large number from the script
  // can't index past it. 2 gives LaunchAttack2, 3 gives Trade.
  return index >= 0 && index < 3 ? kByIndex[index] : Trade;
}

// Unlike the attack index, this number counts from 1, hence the shift by one: 1 gives
// CountryFamilyRanking, 4 gives WorldGuildRanking, 0 and 5 give Trade.
NpcAction rankingAction(int32_t kind) {
  constexpr NpcAction kByKind[] = {CountryFamilyRanking, WorldFamilyRanking, CountryGuildRanking,
                                   WorldGuildRanking};
  return kind >= 1 && kind <= 4 ? kByKind[kind - 1] : Trade;
}

// Page, close and pet options need more than a row: see NpcScriptFunctions.cpp.
constexpr OptionBuilder kBuilders[] = {
    {"AddTradeItem", Trade, kThreeTexts},
    {"AddTradeRepairItem", TradeRepair, kFourTexts},
    {"AddTradeRepairItemByGold", TradeRepairByGold, kFourTexts},
    {"AddMakeItem", MakeItem, kTwoTextsAndLabel},
    {"AddMakeFood", MakeFood, kTwoTextsAndLabel},
    {"AddChangeItem", ChangeItem, kTwoTextsAndLabel},
    {"AddUpItem", UpgradeItem, kTwoTextsAndLabel},
    {"AddKaChangeItem", ChangeCard, kTwoTextsAndLabel},
    {"AddKaMakeItem", MakeCard, kTwoTextsAndLabel},
    {"AddHoleMakeItem", MakeSocket, kTwoTextsAndLabel},
    {"AddTong", FoundGuild},
    {"AddSept", FoundFamily},
    {"AddSchool", FoundSchool},
    {"AddTaskCmdItem", QuestCommand, kQuestCommand, kNeedsAllArguments | kQuestColor},
    {"AddCountryStrategy", QuestCommand, kQuestCommand, kQuestColor},
    {"AddMarry", Marry},
    {"AddLeaveMarry", Divorce},
    {"AddGiveGift", GiveGift},
    {"AddGoodsStore", OpenStorage},
    {"AddTongBallot", GuildElection},
    {"AddSeptBallot", FamilyElection},
    {"AddHairDialog", Hair},
    {"AddClothColorDialog", ClothColor},
    {"AddHeadListDialog", Head},
    {"AddBackoutItem", DismantleItem, kTwoTextsAndLabel},
    {"AddLaunchAttack", Trade, {}, 0, attackAction},
    {"AddScriptButton", CallScript, kText, kNeedsAllArguments},
    {"AddBuySavingBoxCmd", BuyStorageChest},
    {"AddMakeDrug", MakeDrug, kTwoTextsAndLabel},
    {"AddCompetitionNpc", Competition},
    {"AddSeptAttackNpc", FamilyAttackNpc},
    {"AddSeptNpcCustom", NpcProtectionFee},
    {"AddTongAttackTown", AttackTown, kText},
    {"AddTongTownCustom", TownTax},
    {"AddEmperorRequestDailyMoney", EmperorSalary},
    {"AddKingRequestDailyMoney", KingSalary},
    {"AddYsRequestDailyMoney", MarshalSalary},
    {"AddZxRequestDailyMoney", ChancellorSalary},
    {"AddCrRequestDailyMoney", FirstConstableSalary},
    {"AddDtRequestDailyMoney", FirstCensorSalary},
    {"AddCxRequestDailyMoney", SecondConstableSalary},
    {"AddDxRequestDailyMoney", SecondCensorSalary},
    {"AddRenascenceDlg", Rebirth},
    {"AddGraceChangeToExp", GraceToExperience},
    {"AddSeptMPBuff", FamilyBuff},
    {"AddEnterBattle", EnterBattle},
    {"AddHorseTraining_one", HorseTraining1, {}, kNotInScripts},
    {"AddHorseTraining_two", HorseTraining2, {}, kNotInScripts},
    {"AddHorseTraining_three", HorseTraining3, {}, kNotInScripts},
    {"AddChangeCountryBySalary", ChangeCountryBySalary},
    {"AddSalaryDialog", Salary},
    {"AddChouJiang", Lottery},
    {"AddSeptTownExp", FamilyTownExperience},
    {"AddBuyItemCmd", BuyItem, {Param::Unsigned, Param::Unsigned}},
    {"AddeHonorToPk", HonorToPk},
    {"AddChangeCountry", ChangeCountry},
    {"AddChangeWarField", ChangeWarField},
    {"AddChoiceWarField", ChooseWarField},
    {"AddCountryWarQuery", WarQuery},
    {"AddWarOperator", WarOperation, kText},
    {"AddSendMailDialog", SendMail},
    {"AddRecvMailDialog", ReceiveMail},
    {"AddAuctionDialog", Auction},
    {"AddGoldExchangeDialog", GoldExchange},
    {"AddBuyMonthCardCmd", BuyMonthCard},
    {"AddModifyRevenue", ChangeTax},
    {"AddQueryRevenue", QueryTax},
    {"AddCountryBoxGuard", QueryTreasury},
    {"AddCountryRevenue", CountryStorage},
    {"AddCheckValidQuestCmd", CheckValidQuests},
    {"AddRecommend", Recommend},
    {"AddTechResearcher", TechResearcher},
    {"AddTechUpdate", TechUpdate},
    {"AddTechBallot", TechElection},
    {"CreateArmy", FoundArmy},
    {"LeaveArmy", LeaveArmy},
    {"QueryArmy", ListArmies},
    {"RecruitArmyer", RecruitCaptain},
    {"ArmymenLevel", ArmyLevel, kUnsigned},
    {"KingStopOneTalk", SilencePlayer},
    {"AddBuyCartoonPetCmd", BuyPet, kUnsigned},
    {"AddStock", Stock},
    {"AddGoldGiveCmd", FreeGold},
    {"TranslateToMoreExp", MoreExperience, kLabel},
    {"AddGiveUnionMoney", DonateToGuild},
    {"AddQueryUnionMoney", QueryGuildFunds},
    {"AddApplyConn", ApplyToJoin, kUnsigned},
    {"QuerySeptAndUnionSort", Trade, kUnsigned, 0, rankingAction},
    {"AddQuestGoldGiveNum", QueryFreeGold},
    {"AddQuestDragonSprite", DragonSpirit},
    {"AddQuestTigerSprite", TigerSpirit},
    {"SeptGiveupOccupy", FamilyGiveUp},
    {"UnionGiveupOccupy", GuildGiveUp},
    {"AddSelectMarriageTypeCmd", MarriageType, kUnsigned},
    {"AddSendOutPrisonCmd", PrisonRelease, kLabel},
    {"AddOpenBribeInputBox", Bribe, kLabel},
    {"AddOpenBailPersonInputBox", Bail, kLabel},
    {"AntiDareCountry", CounterAttack, kLabel},
    {"AddRequestItemCardForGift", GiftCard},
    {"AddRequestAllyCountry", RequestAlliance},
    {"AddCancelAllyCountry", EndAlliance},
    {"AddRequestAllyInfo", QueryAlly},
    {"AddLeavePrisonCmd", LeavePrison, kLabel},
    {"AddDaojuGetBtn", FreeItem, {Param::Label, Param::Signed}, kQuestColor},
    {"AddImmureDlg", ImprisonPlayer},
    {"AddQueryGenInfo", QueryGeneralRank, kLabel},
    {"AdFubenjhGenInfo", AskOpenInstance, kLabel},
    {"AddAppointMember", Appoint, kLabelAndTwoDigits},
    {"AddShowCountryWeak3", WeakCountries, kLabel},
    {"AddRecoSys_A_Input", EnterReferrer},
    {"AddRecoSys_B_Query_Take", ReferredReward},
    {"AddRecoSys_A_Query_Take", ReferrerReward},
    {"AddRequestSeptNormalExp", FamilyExperience},
    {"AddReqMasterBounty", MasterTribute, kText},
    {"AddReqPrenticeBounty", ApprenticeTribute, kText},
    {"RecvTMTask", DismantleTemple},
    {"ReTTMTask", ReturnTempleBricks},
    {"AddViewTMListBoard", TempleRanking},
    {"ExcRecvTMTask", ReplaceTempleBricks},
    {"AddGoToMaleHotspringItem", MaleHotSpring},
    {"AddGoToFemaleHotspringItem", FemaleHotSpring},
    {"AddExitHotspringItem", LeaveHotSpring},
    {"AddManagerSalaryDlg", ManageSalary, kThreeTexts},
    {"AddManagerTicketDlg", ManageTickets, kThreeTexts},
    {"AddManagerChongzhiDlg", ManageTopUp, kThreeTexts},
    {"AddQuestOccupierList", ListOccupiers, kLabelAndTwoDigits},
    {"AddFubenOpen", OpenInstance, kSigned},
    {"AddFubenEnter", EnterInstance, kSigned},
    {"AddFubenLeave", LeaveInstance},
    {"AddModifyAttri", ModifyAttributes, kTwoTextsAndLabel},
    {"AddReBind", Rebind, kTwoTextsAndLabel},
    {"AddReMaker", ChangeMaker, kTwoTextsAndLabel},
    {"AddAddMaker", AddMaker, kTwoTextsAndLabel},
    {"AddModifySoulA", ModifySoul, kTwoTextsAndLabel},
    {"AddLVSoullineMD", LevelSoulChain, kTwoTextsAndLabel},
    {"AddModifyDxSoulA", ModifyGreatSoul, kTwoTextsAndLabel},
    {"AddMDSkillA", ModifySkill, kTwoTextsAndLabel},
    {"AddEquipRound", EquipRound, kTwoTextsAndLabel},
    {"OpenHorseEquipAttributeModify", ModifyHorseGear, kTwoTextsAndLabel},
    {"AddEquipLV", LevelGear, kTwoTextsAndLabel},
    {"StartBikeGame", JoinRace},
    {"DeleteBikeRance", WithdrawFromRace},
    {"NextBikeGame", NextRace, kText},
    {"AddExpGame", ExperienceGame, {Param::Text, Param::Text}, kNotInScripts},
    {"AddForTuneFundDlg", FortuneFund, {}, kNotInScripts},
};

// Makes the string that the option's record keeps. The numeric kinds use the argument's integer
// form and not its text, so a script's 7.9 is stored as "7".
std::string storedText(Param param, const OptionArgument& argument) {
  switch (param) {
    case Param::ShortText:
      return std::string(textIn(std::string_view(argument.text).substr(0, kShortTextBytes)));
    // A negative number wraps around to 32 unsigned bits: -1 is stored as "4294967295".
    case Param::Unsigned: return std::to_string(static_cast<uint32_t>(argument.number));
    case Param::Signed: return std::to_string(argument.number);
    // Keeps the first two characters, and a minus sign counts as one: 123 becomes "12", 5 stays
    // "5" and -45 becomes "-4".
    case Param::TwoDigits: return std::to_string(argument.number).substr(0, 2);
    // From addOption only Text gets here, because it handles Label itself and stops at None.
    default: return argument.text;
  }
}

}  // namespace

// The span covers a constant with static lifetime, so the addresses of rows may be kept, as the
// script's closures do.
std::span<const OptionBuilder> optionBuilders() { return kBuilders; }

// Compares whole names, including case. The result points into the static table, so the caller has
// nothing to free.
const OptionBuilder* findOptionBuilder(std::string_view name) {
  const OptionBuilder* found = std::ranges::find(kBuilders, name, &OptionBuilder::name);
  return found == std::end(kBuilders) ? nullptr : found;
}

// `arguments` begins behind the label. For AddDaojuGetBtn("Take", 7) the label is "Take" and the
// one argument is 7; the recipe Label, Signed then stores {"Take", "7"}, and the row's flag
// selects the quest colour.
int addOption(ZELGuiNpcDialog& dialog, const OptionBuilder& builder, const std::string& label,
              std::span<const OptionArgument> arguments) {
  // Returns a copy, so that an index past the end can yield an empty text and 0.
  const auto argumentAt = [&](size_t index) {
    return index < arguments.size() ? arguments[index] : OptionArgument();
  };
  std::vector<std::string> params;
  size_t taken = 0;
  for (const Param param : builder.params) {
    if (param == Param::None) break;
    // `taken` moves on for each parameter except Label, even when the script has left the argument
    // out. After the loop it is the number of arguments that the recipe asks for, which the next
    // check relies on.
    params.push_back(param == Param::Label ? label : storedText(param, argumentAt(taken++)));
  }
  // Tested before the page is touched, so a refused call leaves nothing behind. AddScriptButton
  // with just a label has taken 1 but got 0 arguments, and ends here.
  if ((builder.flags & kNeedsAllArguments) && taken > arguments.size()) return -1;

  // The deciding number is the first argument, whether or not the recipe stores it:
  // AddLaunchAttack stores no parameter, while QuerySeptAndUnionSort also keeps the number.
  const NpcAction action = builder.actionFor ? builder.actionFor(argumentAt(0).number) : builder.action;
  const uint32_t color =
      builder.flags & kQuestColor ? ZELGuiNpcDialog::kQuestColor : ZELGuiNpcDialog::kPlainColor;
  const int tag = dialog.AddActionItem(label, action, std::move(params), color);
  // AddActionItem has just appended the record, so back() is the one for this option. On a full
  // page the tag is -1 and back() would be an older record. Rows with actionFor are left out
  // because for them Trade only means that the number was unknown.
  if (tag >= 0 && action == Trade && !builder.actionFor) dialog.actions.back().labelText = label;
  return tag;
}
