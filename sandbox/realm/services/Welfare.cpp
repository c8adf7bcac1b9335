// Offline experience and the daily VIP reward.
#include "protocol/Welfare.h"

#include "model/welfare/WelfareRules.h"
#include "protocol/ScriptInput.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

// Turns time spent away into claimable experience, and VIP points into one reward item a day. Both
// halves keep their state in one Welfare record per player, reached through kWelfare. Leaving
// stamps the current minute, entering turns that stamp into waiting minutes, and a claim spends
// all of them at once. VIP points come from character creation and from the gift code; a request
// hands out the item for the level they reach, and using that item later changes it into silver.
constexpr uint32_t kMinutesPerDay = 24 * 60;
constexpr uint32_t kShortestAbsence = 30;  // minutes
constexpr uint32_t kPercent[kOfflineExpOptions] = {100, 150, 200},
                   kGoldPrice[kOfflineExpOptions] = {0, 5, 12};
constexpr char kGiftToken[] = "gift", kGiftCode[] = "XINCHAO";

struct Welfare {
  uint32_t vipPoints = 0, rewardDay = 0;
  uint32_t leftAtMinute = 0, offlineMinutes = 0;
  bool usedGiftCode = false;
};
constexpr Saved<Welfare> kWelfare{"welfare"};

uint32_t currentMinute() { return static_cast<uint32_t>(Clock::wallSeconds() / 60); }

void addAbsence(Player& player) {
  Welfare& welfare = kWelfare.of(player);
  // Taking the stamp out sets it to 0, which stands for no absence, so one departure can't be
  // counted twice.
  const uint32_t left = std::exchange(welfare.leftAtMinute, 0), now = currentMinute();
  const uint32_t away = left == 0 || now < left ? 0 : now - left;  // the clock may have been set back
  // A shorter absence is dropped, not saved up: 25 minutes add nothing. Longer ones add up to a
  // full day, so 1400 waiting minutes and 100 new ones give 1440.
  if (away >= kShortestAbsence)
    welfare.offlineMinutes = std::min(welfare.offlineMinutes + away, kMinutesPerDay);
}

// Minutes times level times percent, rounded down by the integer division. 90 minutes at level 20
// with option 1 give 90 * 20 * 150 / 100 = 2700.
uint32_t experienceOf(const Player& player, int option) {
  return kWelfare.of(player).offlineMinutes * player.character.level * kPercent[option] / 100;
}

// Uses the same formula as the claim, so the amounts shown are those paid out as long as level and
// minutes stay the same.
void sendReport(Player& player) {
  stOfflineExpInfoCmd report{.minutes = kWelfare.of(player).offlineMinutes,
                             .maxMinutes = kMinutesPerDay,
                             .sealed = player.character.level >= kMaxLevel};
  for (int option = 0; option < kOfflineExpOptions; ++option) {
    report.percent[option] = kPercent[option];
    report.price[option] = kGoldPrice[option];
    report.experience[option] = experienceOf(player, option);
  }
  player.send(report);
}

void claimExperience(Player& player, const OfflineExpClaim& claim) {
  if (claim.value >= kOfflineExpOptions || kWelfare.of(player).offlineMinutes == 0) return;
  // Option 0 is free and skips the payment. A failed payment leaves the minutes waiting for
  // another try.
  if (claim.value > 0 && !pay(player, kGoldPrice[claim.value], item::Gold)) return;
  gainExperience(player, experienceOf(player, claim.value));
  // Must follow experienceOf, which reads the minutes; the new report then shows the client that
  // nothing is left.
  kWelfare.of(player).offlineMinutes = 0;
  sendReport(player);
}

bool claimVipReward(Player& player) {
  Welfare& welfare = kWelfare.of(player);
  const uint32_t reward = rewardItemIdOf(vipLevelOf(welfare.vipPoints)), day = static_cast<uint32_t>(today());
  if (reward == 0) return refuse(player, "Bạn chưa đạt cấp VIP.");
  if (welfare.rewardDay == day) return refuse(player, "Hôm nay bạn đã nhận thưởng rồi.");
  if (!giveItem(player, reward)) return false;
  // Noted only once the item was handed over, so a player whose reward could not be given can ask
  // again on the same day.
  welfare.rewardDay = day;
  return true;
}

bool openReward(Player& player, _Object& item) {
  // Finds the VIP level by comparing the item with each level's reward. A level 3 reward pays 3000
  // silver; an item that matches none is left alone and gives false.
  for (int level = 1; level <= kMaxVipLevel; ++level) {
    if (item.baseId != rewardItemIdOf(level)) continue;
    consumeItem(player, item);
    giveItem(player, item::Silver, 1000 * level);
    return true;
  }
  return false;
}

void offerGiftCode(Dialog& dialog) {
  dialog.action("Nhập mã quà tặng", [](Player& player) {
    player.send(ScriptInput{.token = fixedText<200>(kGiftToken),
                            .text = fixedText<50>(std::string("Nhập mã (thử ") + kGiftCode + ")")});
  });
}

bool takeGiftCode(Player& player, const ScriptInput& input) {
  if (input.token.view() != kGiftToken || input.text.view() != kGiftCode)
    return refuse(player, "Mã không đúng.");
  // Tests and sets the flag in one step. A wrong code has returned before this, so it doesn't use
  // up the player's single turn.
  if (std::exchange(kWelfare.of(player).usedGiftCode, true)) return refuse(player, "Bạn đã dùng mã này rồi.");
  kWelfare.of(player).vipPoints += kVipPointsPerLevel;
  characterChanged(player);
  systemLine(player, "Bạn nhận được 10 điểm VIP. Máy chủ này mới có thưởng hàng ngày.");
  return true;
}

const Service kWelfareService{
    when(events::created,
         [](Player& player, Preset preset) {
           kWelfare.of(player).vipPoints = isExperienced(preset) ? 57 : 0;
         }),
    when(events::describingMainData,
         [](const Player& player, t_MainUserData& data) { data.vipPoints = kWelfare.of(player).vipPoints; }),
    on<VipRewardRequest>("vip-reward",
                         [](Player& player, const VipRewardRequest&) { claimVipReward(player); }),
    when(events::itemUsed, openReward),
    onTalk(npc::TempleKeeper, offerGiftCode, 1),
    on<ScriptInput>("script-input", takeGiftCode),

    when(events::entered, addAbsence),
    when(events::leaving, [](Player& player) { kWelfare.of(player).leftAtMinute = currentMinute(); }),
    on<OfflineExpRequest>("offline-report",
                          [](Player& player, const OfflineExpRequest&) { sendReport(player); }),
    on<OfflineExpClaim>("offline-claim", claimExperience),
    command("offline",
            [](Arguments& arguments) {
              Player& player = arguments.player();
              // Sets the waiting minutes directly, without an absence; a later claim pays out from
              // them.
              kWelfare.of(player).offlineMinutes = arguments.number();
              sendReport(player);
            }),
};

}  // namespace
}  // namespace realm
