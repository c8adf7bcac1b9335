/*
 * Turns values from a character's records into the Vietnamese texts on screen. Each function works
 * alone and keeps no state; a value without a text of its own gives an empty string or a fallback
 * phrase.
 */
#include "model/character/CharacterTexts.h"

#include <ctime>

#include "engine/base/Text.h"
#include "res/tables/ZELTableManager.h"

using engine::textf;

const char* attributeName(uint32_t attribute) {
  constexpr const char* kNames[] = {"Thể chất", "Sức mạnh", "Nhanh nhẹn", "Trí lực", "Tinh thần"};
  return attribute < std::size(kNames) ? kNames[attribute] : "";
}

ProfessionText professionText(uint32_t profession) {
  constexpr const char* kSchools[] = {"Chiến Sĩ",   "Cung Thủ",    "Pháp Sư", "Triệu Hồi",
                                      "Thiên Tiên", "Thích Khách", "Vệ Sĩ",   "Hệ Thương"};
  constexpr uint32_t kEverySchool = 9;
  // Must come before the lookup, as `kSchools` holds only the professions 1 to 8, with 1 at index
  // 0.
  if (profession == kEverySchool) return {"Đa hệ", {184, 0, 237}};
  if (profession == 0 || profession > kEverySchool) return {"Chưa có nghề", {255, 255, 255}};
  return {kSchools[profession - 1], {0, 255, 0}};
}

std::string observedMountName(uint32_t npcId, const t_HorseData* horse) {
  // The table's row wins over the horse's own record, which serves only if the id is 0 or has no
  // row.
  if (const _NpcBase* row = npcId != 0 ? ZELTableManager::getInstance()->getNpcBase(npcId) : nullptr)
    return textf("%s (Cấp %u)", row->name.text().c_str(), +row->level);
  if (horse) return textf("%s (Cấp %u)", horse->name.text().c_str(), +horse->level);
  // An id with neither row nor record is a mount of unknown name; id 0 without a record means no
  // mount.
  return npcId != 0 ? "Không rõ thú cưỡi" : "Chưa có thú cưỡi";
}

std::vector<std::string> observedMountLines(const t_HorseData& horse) {
  const struct {
    const char* prefix;
    unsigned value;
    const char* unit = "";
  } bonuses[] = {
      {"Sức mạnh +", horse.strength},
      {"Trí lực +", horse.intelligence},
      {"Nhanh nhẹn +", horse.agility},
      {"Tinh thần +", horse.spirit},
      {"Thể chất +", horse.constitution},
      {"Tốc độ +", horse.speed},
      {"Vật công +", horse.attackPercent, "%"},
      {"Vật phòng +", horse.defencePercent, "%"},
      {"Ma công +", horse.magicAttackPercent, "%"},
      {"Ma phòng +", horse.magicDefencePercent, "%"},
      {"Sinh mệnh +", horse.life},
      {"Ma pháp +", horse.innerForce},
      {"Kháng giảm tốc +", horse.slow},
      {"Kháng mù lòa +", horse.blindness},
      {"Kháng hóa thạch +", horse.petrification},
      {"Kháng đóng băng +", horse.freeze},
      {"Kháng hỗn loạn +", horse.confusion},
      {"Kháng choáng +", horse.stun},
      {"Kháng tê liệt +", horse.paralysis},
      {"Kháng độc +", horse.poison},
  };
  std::vector<std::string> lines;
  // For example, an `attackPercent` of 5 gives "Vật công +5%", and a `speed` of 5 gives "Tốc độ
  // +5".
  for (const auto& bonus : bonuses)
    if (bonus.value != 0) lines.push_back(bonus.prefix + std::to_string(bonus.value) + bonus.unit);
  return lines;
}

std::string titleExpiryText(const TitleEntry& title) {
  if (!title.isActivated()) return {};
  // 0 means that the title doesn't expire, so it must be caught before it is converted to a date.
  if (title.expiry == 0) return "Vĩnh viễn";
  const std::time_t expiry = title.expiry;
  std::tm date{};
  if (!localtime_r(&expiry, &date)) return {};
  // `tm_mon` counts from 0 and `tm_year` from 1900: 0 and 125 print as 01 and 2025.
  return textf("Ngày hết hạn: %02d/%02d/%04d", date.tm_mday, date.tm_mon + 1, date.tm_year + 1900);
}
