/*
 * Formats the data of horses, pets and bodyguards as captioned lines, and converts between
 * seconds, text and gold. The functions keep no state and don't call each other, so each result
 * depends on the arguments alone. Out-of-range input is caught before it is used: an unknown tier
 * falls back to 0, the highest HP is clamped, negative seconds give an empty text, and too much
 * gold gives no value.
 */
#include "model/mounts/CompanionTexts.h"

#include "engine/base.h"
#include "protocol/CartoonPets.h"

HorseInfoLines horseInfoLines(const t_HorseData& horse) {
  constexpr int kSpeedBonusOfTier[] = {0, 10, 20, 30, 50};
  // A tier past the table counts as 0 in both lines: tier 7 is shown as "Bậc: 0" with a speed
  // bonus of 0.
  const unsigned tier = horse.tier < std::size(kSpeedBonusOfTier) ? horse.tier : 0;
  // Widened to 64 bits first, so the 59 can't wrap a value near the 32-bit limit. 3601 seconds
  // become 3660, shown as 0 days, 1 hour and 1 minute.
  const uint64_t left = uint64_t{horse.secondsLeft} + 59;  // minutes are rounded up
  // Split after the rounding, so a carry reaches the days: 86341 seconds become 86400, which is 1
  // day, 0 hours and 0 minutes.
  const int seconds = static_cast<int>(left % 86400), days = static_cast<int>(left / 86400);
  return {.tier = textf("Bậc: %u", tier),
          .timeLeft = horse.secondsLeft == 0 ? ""  // for ever
                                             : textf("Thời gian còn lại: %d ngày %d giờ %d phút", days,
                                                     seconds / 3600, seconds % 3600 / 60),
          .speedBonus = textf("Tăng tốc độ di chuyển: %d", kSpeedBonusOfTier[tier])};
}

std::vector<std::string> horseStatLines(const t_HorseData& horse) {
  const struct {
    const char* caption;
    unsigned value;
    const char* unit = "";
  } stats[] = {
      {"Sức mạnh:", horse.strength},
      {"Trí lực:", horse.intelligence},
      {"Nhanh nhẹn:", horse.agility},
      {"Tinh thần:", horse.spirit},
      {"Thể chất:", horse.constitution},
      {"Tốc độ:", horse.speed},
      {"Vật công:", horse.attackPercent, "%"},
      {"Vật phòng:", horse.defencePercent, "%"},
      {"Ma công:", horse.magicAttackPercent, "%"},
      {"Ma phòng:", horse.magicDefencePercent, "%"},
      {"Sinh lực:", horse.life},
      {"Nội lực:", horse.innerForce},
      {"Kháng giảm tốc:", horse.slow},
      {"Kháng mù lòa:", horse.blindness},
      {"Kháng hóa thạch:", horse.petrification},
      {"Kháng đóng băng:", horse.freeze},
      {"Kháng hỗn loạn:", horse.confusion},
      {"Kháng choáng:", horse.stun},
      {"Kháng tê liệt:", horse.paralysis},
      {"Kháng độc:", horse.poison},
  };
  std::vector<std::string> lines;
  // Keeps the order of the table and puts no blank after the caption: an attack percentage of 15
  // gives "Vật công:15%". If all values are 0, the result is empty.
  for (const auto& stat : stats)
    if (stat.value != 0) lines.push_back(stat.caption + std::to_string(stat.value) + stat.unit);
  return lines;
}

std::array<PetStatLine, kPetStatCount> petStatLines(int kind, const t_PetData& pet) {
  // A bodyguard's attack bonus also raises its magic attack.
  const bool bodyguard = kind == CompanionKind::Bodyguard;
  // For a bodyguard the pet's own magic bonus is ignored, in the sum as well as in the mark. With
  // a magic attack of 100 and an attack bonus of 40, the line starts at 140 and counts as raised.
  const unsigned magicMinBonus = bodyguard ? +pet.attackMinBonus : +pet.magicAttackMinBonus;
  const unsigned magicMaxBonus = bodyguard ? +pet.attackMaxBonus : +pet.magicAttackMaxBonus;
  // Added as signed 64-bit numbers and then clamped, so a sum below 0 is shown as 0 and one above
  // 4294967295 as that limit, instead of wrapping.
  const auto maxHp =
      static_cast<uint32_t>(std::clamp<int64_t>(int64_t{pet.maxHp} + pet.maxHpBonus, 0, UINT32_MAX));
  // Where the second value is left out, hasBonus stays false. The attack lines are marked if
  // either end of the range has a bonus. The number of entries has to match kPetStatCount: a
  // missing one would leave an empty line at the end.
  return {{
      {textf("HP: %u/%u", pet.hp, maxHp), pet.maxHpBonus != 0},
      {textf("Sức mạnh: %u", pet.strength)},
      {textf("Trí lực: %u", pet.intelligence)},
      {textf("Nhanh nhẹn: %u", pet.agility)},
      {textf("Tinh thần: %u", pet.spirit)},
      {textf("Thể chất: %u", pet.constitution)},
      {textf("Kinh nghiệm: %u/%u", pet.exp, pet.nextLevelExp)},
      {textf("Công kích: %u-%u", pet.attackMin + pet.attackMinBonus, pet.attackMax + pet.attackMaxBonus),
       pet.attackMinBonus != 0 || pet.attackMaxBonus != 0},
      {textf("Ma công: %u-%u", pet.magicAttackMin + magicMinBonus, pet.magicAttackMax + magicMaxBonus),
       magicMinBonus != 0 || magicMaxBonus != 0},
      {textf("Vật phòng: %u", pet.defence + pet.defenceBonus), pet.defenceBonus != 0},
      {textf("Ma phòng: %u", pet.magicDefence + pet.magicDefenceBonus), pet.magicDefenceBonus != 0},
      {textf("Bạo kích: %u", pet.critical)},
  }};
}

std::string Second2String(int32_t seconds) {
  if (seconds < 0) return {};
  if (seconds < 60) return textf("%d giây", seconds);
  if (seconds < 3600) return textf("%d phút %d giây", seconds / 60, seconds % 60);
  // The division by 60 gives all minutes and the remainder takes the full hours off: 15125 seconds
  // are 4 hours, 252 % 60 = 12 minutes and 5 seconds. Exactly 3600 gives 1 hour with both zeros
  // written out.
  return textf("%d giờ %d phút %d giây", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::optional<int32_t> trainingSecondsFor(uint64_t gold) {
  constexpr uint32_t kRate = BuyTrainingTimeRequest::kSecondsPerDong;
  // Compared by division before anything is multiplied, so even the largest gold amount can't
  // overflow. At a rate of 4, for example, 536870911 gold would still pass, as it gives 2147483644
  // seconds, and one more would give none.
  if (gold > INT32_MAX / kRate) return std::nullopt;
  return static_cast<int32_t>(gold * kRate);
}
